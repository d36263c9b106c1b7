#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/quest/rooms/BattleRoomEntry.h"
#include "ui/HomeBaseUI.h"
#include "ui/HomeUIDialog.h"

class ChangeSpriteImage;
namespace Ostravins::Master {
struct RaidBattleList;
}

/// What the player says to those who may join his raid.
class HomeRaidConfigUI : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;
    FlipButton* ReturnButton() const { return returnButton; }
    /// His own, or the usual one.
    std::string Comment() const;

private:
    void OpenComment();

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    PART(engine::Text, warningWord, "bg/");
    PART(engine::Text, commentTitle, "bg/");
    PART(FlipButton, commentButton, "bg/");
    PART(engine::Text, defaultComment, "commentButton/");
    PART(engine::Text, inputComment, "commentButton/");
    PART(FlipButton, returnButton, "bg/");
    PART(FlipButton, recruitButton, "bg/");
};

/// The last look at a raid, and the way into its battle.
class HomeRaidDetailUI : public HomeBaseUI {
public:
    /// A raid of the player's own, by its place among the bosses, or the room of somebody else's.
    void SetCreate(int bossIndex, std::string comment);
    void SetJoin(std::uint32_t room, std::uint32_t raid);

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { battleRoom.UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    FlipButton* ReturnButton() const { return returnButton; }

private:
    /// Who is to be felled, and for how long he stays.
    void SetQuest(const Ostravins::Master::RaidBattleList& raid);
    /// What calls the boss; 0 for somebody else's raid.
    std::uint32_t CallItem() const;
    /// Whether the player has it.
    void ShowStart();
    void AskAndStart();
    void Start();
    void EnterRoom(std::uint32_t room, std::uint32_t raidID);
    /// Nobody got there, but the call was paid.
    void GiveUpRoom(std::uint32_t room);
    void TellRefusal();

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    PART(ChangeSpriteImage, icon, "bg/");
    PART(engine::Text, targetName, "bg/");
    PART(engine::Text, members, "bg/");
    PART(engine::Text, timeText, "bg/");
    PART(engine::Text, time, "bg/");
    PART(engine::Text, callItem, "bg/");
    PART(FlipButton, returnButton, "bg/");
    PART(FlipButton, goQuestButton, "bg/");

    engine::Ref<SceneHome> home;
    int selectIndex = -1;
    std::uint32_t rNum = 0, raidId = 0;  // of somebody else's
    std::uint32_t level = 0;             // from which on one is a match for the boss
    std::string greeting;
    HomeUIDialog::Question question;
    ServerCall starting;
    BattleRoomEntry battleRoom;
};
