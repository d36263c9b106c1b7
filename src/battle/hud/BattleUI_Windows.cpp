#include "battle/hud/BattleUI.h"
#include "engine/List.h"
#include "engine/Unbuilt.h"
#include "webapi/PlayerRecords.h"
#include "webapi/SocialRecords.h"

using engine::Unbuilt;

void BattleUI::CloseCommonWindow(engine::Action closeCallback) {
    Unbuilt();
    closeCallback();
}
void BattleUI::OpenWorldBackWindow(engine::Action, engine::Action cancelCallback) {
    Unbuilt();
    cancelCallback();
}
void BattleUI::OpenQuestRetireConfirmWindow(engine::Action, engine::Action cancelCallback) {
    Unbuilt();
    cancelCallback();
}
void BattleUI::OpenLeavePartyConfirmWindow(engine::Action) { Unbuilt(); }
void BattleUI::OpenRespondPartyInviteWindow(const std::string&, engine::Action, engine::Action cancelCallback) {
    Unbuilt();
    cancelCallback();
}
void BattleUI::OpenChangeSearchTargetWindow(const std::string&, const std::string&, engine::Action,
                                            engine::Action cancelCallback) {
    Unbuilt();
    cancelCallback();
}
void BattleUI::OpenTwoButtonWindow(const std::string&, const std::string&, const std::string&, engine::Action,
                                   engine::Action cancelCallback, const std::string&, bool) {
    Unbuilt();
    cancelCallback();
}
void BattleUI::OpenPartyInviteWindow(const std::string&, engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::OpenPartyInviteTargetNotExistWindow(const std::string&, engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::OpenSearchTargetNotExistWindow(const std::string&, engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::OpenFinishPlayerSearchWindow(const std::string&, engine::Action callback) {
    Unbuilt();
    callback();
}
void BattleUI::OpenOneButtonWindow(const std::string&, const std::string&, engine::Action closeCallback,
                                   const std::string&, bool) {
    Unbuilt();
    closeCallback();
}
void BattleUI::OpenNoButtonWindow(const std::string&, const std::string&, bool) { Unbuilt(); }
void BattleUI::RetireQuestBattle() { Unbuilt(); }
void BattleUI::ToHomeCallback() { Unbuilt(); }
void BattleUI::OpenOfflineWindow(engine::Action closeCallback, std::int64_t) {
    Unbuilt();
    closeCallback();
}
void BattleUI::QuestContinueFlow(std::uint8_t, engine::Action, engine::Action noCrystalReviceCallback, engine::Action,
                                 bool) {
    Unbuilt();
    noCrystalReviceCallback();
}
void BattleUI::WorldReviveFlow(std::uint8_t, engine::Action, engine::Action noCrystalCallback, engine::Action, bool) {
    Unbuilt();
    noCrystalCallback();
}
