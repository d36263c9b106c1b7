#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "battle/hud/plates/StatusEffectUi.h"
#include "engine/Clock.h"
#include "gameplay_common/BattleTime.h"

class AvatarPortrait;
class BattleAnim;
class BattleLevelUp;
class ChangeSpriteImage;
class HpBar;
class TableContainer;
namespace Ostravins::Master {
struct JobList;
}

/// A member of the party in the list at the side: HP, job, level, what affects him, and what he just does.
class BattleUIPlayer : public Tavro::CustomBehaviour {
public:
    BattleUIPlayer();
    ~BattleUIPlayer() override;
    void Init(std::shared_ptr<SpriteScriptableObject> sprites, TableContainer* container);
    void Setup(std::uint32_t actorId, int genderId, std::int64_t hp, std::int64_t maxHp, std::uint32_t jobId,
               int playerIndex, const std::shared_ptr<SpriteScriptableObject>& jobSprite, const std::string& playerName,
               bool isControllPlayer, std::uint32_t level, std::uint32_t jobExp);
    /// Whose face it shows.
    void SetActor(engine::SceneObject* actor);
    void UpdateJoin(bool join);
    ::HpBar* HpBar() const { return hpBar; }
    void UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables);
    void UpdateLogic(RoomFrame curRoomFrame);
    /// Shown for a second each, one after another.
    void RegisterActivityWindowMsg(const std::string& message, std::uint8_t rarity);
    void SetTargetFromBoss(bool isTarget);
    void SetPlayerIndex(int index);
    void UpdateExpGauge();
    void AddExp(std::uint32_t exp) { SetExp(jobExp + exp); }
    void SetExp(std::uint32_t exp);
    void SetLevelText(std::uint32_t level);
    void StartLevelUpSequence();
    /// Only who he is, to chat with after the battle.
    void SetResultChatMode();
    engine::SceneObject* ChatBalloonPos() const { return chatBalloonPos; }
    PROPERTY(std::uint32_t, ActorId, 0)
    int PlayerIndex() const { return playerIndex; }  // from 1
    std::string UserName() const { return userNameText->PlainText(); }
    PROPERTY(bool, IsControllPlayer, false)

private:
    struct ActivityWndMsg {
        std::string Message;
        std::uint8_t Rarity;
    };
    void UpdateActivityWindow(const ActivityWndMsg& message);

    PART(engine::Canvas, canvas, ".");
    PART(engine::Image, background, ".");
    PART(AvatarPortrait, portrait);
    PART(engine::Image, jobIcon);
    PART(ChangeSpriteImage, playerIndexIcon);
    PART(engine::Text, userLevleText);
    PART(engine::Text, userNameText);
    PART(::HpBar, hpBar);
    PART(engine::Slider, expSlider);
    PART(StatusEffectUi, ailmentBuffIcons);
    PART(engine::Text, preparation);
    PART(engine::SceneObject, bossTargetMark);
    PART(BattleLevelUp, levelup);
    PART(engine::SceneObject, activityWindow);
    PARTS(engine::Image, activityWindowPane, "activityWindow/");  // one for each rarity
    PART(engine::Text, activityWindowText, "activityWindow/");
    PART(engine::SceneObject, chatBalloonPos);
    FIELD(std::vector<int>, activityWindowMargins, {20, 20, 20});  // left and right of the text, by rarity

    std::deque<ActivityWndMsg> activityWndMsgQueue;
    engine::Time activityWindowSince;
    engine::Vec3 activityWindowPlace{0, 0, 0};
    engine::Ref<BattleAnim> bossTargetAnim;
    int playerIndex = 0;
    bool isBossTarget = false;
    engine::Ref<TableContainer> tableContainer;
    engine::Own<Ostravins::Master::JobList> jobData;
    std::uint32_t jobExp = 0, jobLevel = 0;
};
