#pragma once

#include <vector>

#include "battle/menus/BattleWindowBase.h"

class CustomToggle;
struct PlayerManager_UserInfo;
namespace Ostravins {
enum class PartyPlayStyle : int;
}

/// The party of a battle in the open world: whether others may invite the player, and the ways to members, players and
/// requests.
class PartyMenu : public BattleWindowBase {
public:
    using PartyPlayStyle = Ostravins::PartyPlayStyle;
    using BattleWindowBase::Init;

    void Init(BattleSceneManager& hub, engine::Callback<void(PartyPlayStyle)> onStyleChanged);
    void Open(bool doImmediate, engine::Action backCallback) override;
    /// Tells of another style.
    void Close(bool doImmediate) override;
    void SwitchLayout(const PlayerManager_UserInfo& userInfo);

private:
    using Toggles = std::vector<engine::Ref<CustomToggle>>;
    void SetToggles(const Toggles& toggles, const char* const* captions);
    void SetPlayStyle(PartyPlayStyle style);
    void BackCallback() { Open(true, nullptr); }
    void OnPartyInfoBtn();
    void SearchPlayerBtnCallback();
    void UpdateFriendListCallback();
    void OnPartyLeave();

    PART(engine::Text, leaderLabel, "bgRect/");
    PART(engine::Text, playStyleText, "bgRect/");
    PART(engine::ToggleGroup, soloRow, "bgRect/");
    PARTS(CustomToggle, soloToggles, "soloRow/");  // each stands for the style of its number
    PART(engine::ToggleGroup, partyRow, "bgRect/");
    PARTS(CustomToggle, partyToggles, "partyRow/");
    PART(engine::Text, curPlayStyeText, "bgRect/");
    PART(engine::Text, memberAtenttionText, "bgRect/");
    PART(FlipButton, partyInfoBtn, "bgRect/");
    PART(FlipButton, playerSearchBtn, "bgRect/");
    PART(FlipButton, friendRequestBtn, "bgRect/");
    PART(FlipButton, leavePartyBtn, "bgRect/");

    engine::Callback<void(PartyPlayStyle)> changeStyleCallback;
    PartyPlayStyle lastPlayStyle{}, curPlayStyle{};
};
