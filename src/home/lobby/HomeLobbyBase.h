#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "home/lobby/HomeQuestLobbyPlayerFloating.h"
#include "ui/HomeBaseUI.h"
#include "ui/ScalingWindow.h"

class AvatarFactory;
class BattleUIActionMsgManager;
class HomeActorPoint;
class HomeQuestRelay;
class HomeTopBackground;
class PartyPlayerInfo;
struct PlayerAvatarData;
namespace engine {
class Template;
}

/// What the lobbies share: the party at its table in the guild hall with its name plates and meals, the window that
/// tells of the party, and the ways to palette, meals and profiles. Who is there is the lobbies' own to say.
class HomeLobbyBase : public HomeBaseUI {
public:
    using UserData = HomeQuestLobbyPlayerFloating::Data;
    using UserJobs = HomeQuestLobbyPlayerFloating::Jobs;
    using Medals = HomeQuestLobbyPlayerFloating::Medals;
    using TemplatePtr = std::shared_ptr<engine::Template>;
    static constexpr std::size_t PartyMax = 4;
    /// The numbers of the players' motions.
    enum class EatType : std::uint32_t { None, Food, Drink };
    /// Who is in another screen for a moment keeps his seat.
    enum class Away : int { No, Elsewhere, Dressing };
    /// How far a player is, as the room's members tell each other.
    enum class ReadyType : int { Reserve, Done, ChangeEquip };

    HomeLobbyBase();
    /// The player is still in its room while he dresses.
    bool IsVisitedFromAfar() const override { return true; }
    ~HomeLobbyBase() override;
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

    PROPERTY(TemplatePtr, IconPrefab)
    void SetFoodPefab(TemplatePtr prefab) { foodPrefab = std::move(prefab); }
    void SetDrinkPrefab(TemplatePtr prefab) { drinkPrefab = std::move(prefab); }

    /// The seat of that viewer; -1 for who isn't there.
    virtual int GetViewerIdToActorIndex(std::uint32_t viewerId) const = 0;
    virtual void AllButtonActive(bool isActive);
    virtual void SetMaskActive(bool isMaskActive);
    virtual void ToProfile(const UserData& userData, const UserJobs& userJobs, const Medals& medals);
    virtual void ToKick(std::uint32_t actorId) { (void)actorId; }
    /// From the profile of a player who was asked to be a friend.
    virtual void FrinedRequestAction(std::uint32_t viewerId) { (void)viewerId; }

    /// Whoever is in another screen doesn't come back.
    void GiveUpSeat() { away = Away::No; }
    void ClosePartyInfo();

protected:
    /// The player leads those who wait here.
    virtual bool IsHost() const { return false; }
    virtual void OnProfileClosed(const UserData& data) { (void)data; }
    virtual void OnDressing() {}
    /// The player's own records; he may have another name.
    virtual void OnMyselfChanged() = 0;
    static void SetUpButton(FlipButton* button, const char* text, engine::Action action);
    void PartyInfoCallback();
    void PlayerInfoUpdate();
    /// One window lies over the lobby at a time; its parent keeps touches off what lies behind.
    void OpenFooter(engine::SceneObject* window, engine::Action closeButton) {
        footer.OpenOver(window->Parent(), window, std::move(closeButton));
    }
    void CloseFooter(engine::Action callback = nullptr) { footer.Close(std::move(callback)); }
    /// Profile, palette and whatever else lies over the lobby closes; then it goes on.
    void CloseAbove(engine::Action then);
    engine::Routine CloseLayers(engine::Action then);
    void OnPushEditUI();
    /// Before the palette opens.
    virtual void OnSkillBtn() {}
    void OnPushedBoardEditCloseButton();

    // --- the party at its table (HomeLobbyBase_Players.cpp)
    void CreatePlayer(std::size_t seat, const PlayerAvatarData& avatarData, bool isNeedDrinkObject);
    void DeletePlayer(std::size_t seat);
    /// Though the model may still be on its way.
    bool IsSeated(std::size_t seat) const;
    void DeleteAllPlayers();
    /// A meal is eaten once a visit; one that was eaten before the player came in is not seen.
    void CheckRegistFoodActAppointment(std::uint32_t viewerId);
    static void SetFoodIcon(HomeQuestLobbyPlayerFloating& floating, std::uint32_t foodId) {
        floating.SetFood(foodId != 0);
    }

    PARTS(HomeQuestLobbyPlayerFloating, playerFloatings);
    PART(FlipButton, openBoardButton);
    PART(FlipButton, orderButton);
    PART(FlipButton, detailButton);
    PART(FlipButton, partyInfoButton);
    PART(FlipButton, recruitButton);
    PART(engine::SceneObject, partyInfoPage);
    PART(engine::Image, partyInfoRect, "partyInfoPage/");
    PART(engine::Text, partyInfoTitle, "partyInfoPage/partyInfoRect/");
    PART(engine::SceneObject, partyInfoRoot, "partyInfoPage/partyInfoRect/", engine::Optional);
    PART(FlipButton, partyInfoCloseButton, "partyInfoPage/partyInfoRect/");

    engine::Ref<SceneHome> sceneHome;
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    engine::Own<HomeQuestRelay> realtime;  // of a lobby that has a room
    std::uint32_t activeFoodId = 0;        // the player's own meal
    bool alreadyAte = false;
    ScalingWindow footer;
    Away away = Away::No;
    bool isCreateAvator = false;  // all of them anew, with the next roster
    bool isWorld = false;
    bool isEntered = false;  // the room's players were shown once

private:
    static constexpr std::uint32_t foodPopSeRequestId = 1100660, eatingSeRequestId = 1100670,
                                   drinkingSeRequestId = 1100680, foodEndSeRequestId = 1100760;
    static constexpr std::uint32_t foodEffectId = 410, foodEndEffectId = 411;

    void SetUpPartyInfo();
    HomeActorPoint* PointOf(std::size_t seat) const;
    void PlayAppointmentFoodAct();
    void PlayDrinkAction();
    /// False while the player's model isn't there.
    bool Act(std::size_t seat, EatType type, std::uint32_t sound);
    void ShowFood(std::size_t seat, bool isShown, std::uint32_t effect, std::uint32_t sound);
    void HideFood(std::size_t seat);
    /// Tells what the player's own meal does.
    void SetFoodEffectLog();

    std::uint32_t shownChanges = 0;
    PART(engine::SceneObject, foodLogRoot, engine::Optional);
    engine::Own<BattleUIActionMsgManager> msgManager;
    engine::Ref<AvatarFactory> avatarFactory;
    engine::Ref<HomeTopBackground> backGround;
    TemplatePtr foodPrefab, drinkPrefab;
    std::array<engine::Ref<engine::SceneObject>, PartyMax> foodInstances;
    std::vector<std::uint32_t> foodActedViewerIdList, foodActAppointmentList;
};
