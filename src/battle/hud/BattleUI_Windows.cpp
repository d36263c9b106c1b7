// What the player is asked and told in windows.

#include "app/UserDataContainer.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/BattleQuestions.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "realtime/OstravinsSocket.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

using Held = BattleQuestions::Held;

namespace {

constexpr const char *Yes = "Msg_Public_10000200", *No = "Msg_Public_10000300", *Ok = "Msg_Public_10000100",
                     *UseCrystals = "Msg_Battle_10001200", *AnotherLife = "Msg_Battle_10011700";

/// With the name of another player, who may have put tags into it.
std::string MessageOf(const char* name, const std::string& player) {
    return MessageText(name, GameMessageUtil::GetReplaceRichTextString(player, ""));
}

bool ReadCrystals(std::uint32_t& total) {
    Ostravins::WebApi::Container::Gem gem;
    const bool isKnown = Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gem);
    total = gem.gemP + gem.gemF;
    return isKnown;
}

/// While the line is broken nobody can pay, so the question comes back and says why.
std::string WithConnection(std::string question) {
    const auto* socket = BattleSceneManager::Socket();
    return !socket || socket->IsJoined() ? question : question + '\n' + MessageText("Msg_Battle_10028700");
}

}  // namespace

void BattleUI::CloseCommonWindow(engine::Action closeCallback) {
    questions->Close();
    closeCallback();
}

// --- questions

void BattleUI::OpenWorldBackWindow(engine::Action backCallback, engine::Action cancelCallback) {
    questions->Ask(
        Held::Wins, MessageText("Msg_Battle_10011600"), MessageText("Msg_Battle_10006400"),
        MessageText("Msg_Battle_10006101"), std::move(backCallback), MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenQuestRetireConfirmWindow(engine::Action yesCallback, engine::Action cancelCallback) {
    std::string question = MessageText("Msg_Battle_10006200");
    if (BattleDataContainer::battleType == Ostravins::BattleType::Raid) question += '\n' + MessageText("MsgRaidHorn");
    questions->Ask(Held::Wins, MessageText("Msg_Battle_10006000"), question, MessageText("Msg_Battle_10006100"),
                   std::move(yesCallback), MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenLeavePartyConfirmWindow(engine::Action leaveCallback) {
    questions->Ask(Held::Wins, MessageText("Msg_Battle_10014300"), MessageText("Msg_Battle_10003100"), MessageText(Yes),
                   std::move(leaveCallback), MessageText(No), nullptr);
}
void BattleUI::OpenRespondPartyInviteWindow(const std::string& name, engine::Action yesCallback,
                                            engine::Action cancelCallback) {
    questions->Ask(Held::Closes, "", MessageOf("Msg_Battle_10003000", name), MessageText(Yes), std::move(yesCallback),
                   MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenChangeSearchTargetWindow(const std::string& curName, const std::string& newName,
                                            engine::Action yesCallback, engine::Action cancelCallback) {
    const auto plain = [](const std::string& name) { return GameMessageUtil::GetReplaceRichTextString(name, ""); };
    questions->Ask(Held::Closes, MessageText("Msg_Battle_10014100"),
                   MessageText("Msg_Battle_10004200", plain(curName), plain(newName)), MessageText(Yes),
                   std::move(yesCallback), MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenTwoButtonWindow(const std::string& mainText, const std::string& yesText, const std::string& noText,
                                   engine::Action yesCallback, engine::Action cancelCallback,
                                   const std::string& titleText, bool isBtnInverse) {
    questions->Ask(Held::Closes, titleText, mainText, yesText, std::move(yesCallback), noText,
                   std::move(cancelCallback), isBtnInverse);
}

void BattleUI::RetireQuestBattle() { OpenQuestRetireConfirmWindow(retireCallback, nullptr); }
void BattleUI::ToHomeCallback() {
    OpenWorldBackWindow(UserDataContainer::Instance()->IsTutorialBattle() ? nullptr : toHomeCallback, nullptr);
}

// --- notices

void BattleUI::OpenPartyInviteWindow(const std::string& userName, engine::Action callback) {
    questions->Tell(Held::Stays, MessageText("Msg_Battle_10007700"), MessageOf("Msg_Battle_10002800", userName),
                    MessageText(Ok), std::move(callback));
}
void BattleUI::OpenPartyInviteTargetNotExistWindow(const std::string& userName, engine::Action callback) {
    questions->Tell(Held::Stays, MessageText("Msg_Battle_10004401"), MessageOf("Msg_Battle_10004400", userName),
                    MessageText(Ok), std::move(callback));
}
void BattleUI::OpenSearchTargetNotExistWindow(const std::string& userName, engine::Action callback) {
    questions->Tell(Held::Stays, MessageText("Msg_Battle_10004301"), MessageOf("Msg_Battle_10004300", userName),
                    MessageText(Ok), std::move(callback));
}
void BattleUI::OpenFinishPlayerSearchWindow(const std::string& userName, engine::Action callback) {
    questions->Tell(Held::Stays, MessageText("Msg_Battle_10014000"), MessageOf("Msg_Battle_10004100", userName),
                    MessageText(Ok), std::move(callback));
}
void BattleUI::OpenOneButtonWindow(const std::string& mainText, const std::string& buttonText,
                                   engine::Action closeCallback, const std::string& titleText, bool closeCommonWindow) {
    questions->Tell(
        closeCommonWindow ? Held::Closes : Held::Stays, titleText, mainText, buttonText, std::move(closeCallback));
}
void BattleUI::OpenNoButtonWindow(const std::string& mainText, const std::string& titleText, bool closeCommonWindow) {
    questions->Show(closeCommonWindow ? Held::Closes : Held::Stays, titleText, mainText);
}

void BattleUI::OpenOfflineWindow(engine::Action closeCallback, std::int64_t errorCode) {
    constexpr std::int64_t serverFault = 500;
    auto* overlay = CommonUI::Instance();
    overlay->FadeCtrl()->FadeIn(0);
    overlay->SystemDialog()->OpenMessageSingleDialog(
        "",
        errorCode == serverFault ? MessageText("Msg_Battle_10028400") : MessageText("Msg_System_10010200", errorCode),
        MessageText("Msg_Public_10032800"),
        // Told twice, it means nothing any more once the battle has gone.
        engine::Bind(this,
                     [overlay, closeCallback] {
                         overlay->CloseTips(false, 0);
                         overlay->ButtonFocusGuide()->ReleaseFucusObj();
                         overlay->ButtonFocusGuide()->Close();
                         overlay->FadeCtrl()->FadeOut(0);
                         overlay->SystemDialog()->CloseMessageDialog(closeCallback);
                     }),
        0, true);
}

// --- another life for crystals

void BattleUI::QuestContinueFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalReviceCallback,
                                 engine::Action cancelCallback, bool isReopen) {
    if (!isReopen) questions->StartTime();
    std::uint32_t total = 0;
    if (!ReadCrystals(total)) return noCrystalReviceCallback();  // the battle waits for an answer
    OpenQuestContinueConfirmWindow(
        cost, total, std::move(callback), std::move(noCrystalReviceCallback), std::move(cancelCallback));
}

void BattleUI::OpenQuestContinueConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                              engine::Action noCrystalReviceCallback, engine::Action cancelCallback) {
    const auto reopen = engine::Bind(
        this, [=, this] { QuestContinueFlow(cost, callback, noCrystalReviceCallback, cancelCallback, true); });
    questions->Ask(
        {AnotherLife, UseCrystals, No, false,
         [cost, total](auto seconds) {
             return WithConnection(MessageText("Msg_Battle_10024800", cost, total, total - cost, seconds));
         },
         engine::Bind(this, [=, this] { OnAcceptQuestContinue(callback, reopen, noCrystalReviceCallback); }),
         engine::Bind(this, [=, this] { OpenQuestGiveUpConfirmWindow(noCrystalReviceCallback, cancelCallback); }),
         noCrystalReviceCallback});
}
void BattleUI::OnAcceptQuestContinue(engine::Action callback, engine::Action reopen,
                                     engine::Action noCrystalReviceCallback) {
    questions->Ask(
        {AnotherLife, Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10024900", seconds); },
         std::move(callback), std::move(reopen), std::move(noCrystalReviceCallback)});
}
void BattleUI::OpenQuestGiveUpConfirmWindow(engine::Action noCrystalReviceCallback, engine::Action cancelCallback) {
    questions->Ask(
        {"Msg_Battle_10006000", Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10025000", seconds); },
         noCrystalReviceCallback, std::move(cancelCallback), noCrystalReviceCallback});
}

void BattleUI::WorldReviveFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalCallback,
                               engine::Action cancelCallback, bool isReopen) {
    const bool isTutorial = UserDataContainer::Instance()->IsTutorialBattle();
    std::uint32_t total = 0;
    ReadCrystals(total);
    if (isTutorial || total < cost)
        return questions->Tell(Held::Stays, MessageText("Msg_Battle_10015800"),
                               MessageText(isTutorial ? "Msg_Tutorial_10000600" : "Msg_Battle_10001400"),
                               MessageText(Ok), std::move(noCrystalCallback));
    OpenWorldReviveConfirmWindow(
        cost, total, std::move(callback), std::move(cancelCallback), std::move(noCrystalCallback), isReopen);
}

void BattleUI::OpenWorldReviveConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                            engine::Action cancelCallback, engine::Action noCrystalCallback,
                                            bool isReopen) {
    if (!isReopen) questions->StartTime();
    const auto reopen =
        engine::Bind(this, [=, this] { WorldReviveFlow(cost, callback, noCrystalCallback, cancelCallback, true); });
    questions->Ask({AnotherLife, UseCrystals, No, false,
                    [cost, total](auto seconds) {
                        return WithConnection(MessageText("Msg_Battle_10001100", cost, total, total - cost, seconds));
                    },
                    engine::Bind(this, [=, this] { OnAcceptWorldRevive(callback, reopen, noCrystalCallback); }),
                    engine::Bind(this, [=, this] { OpenWorldRetireConfirmWindow(noCrystalCallback, cancelCallback); }),
                    noCrystalCallback});
}
void BattleUI::OnAcceptWorldRevive(engine::Action callback, engine::Action reopen, engine::Action noCrystalCallback) {
    questions->Ask(
        {AnotherLife, Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10023300", seconds); },
         std::move(callback), std::move(reopen), std::move(noCrystalCallback)});
}
void BattleUI::OpenWorldRetireConfirmWindow(engine::Action noCrystalCallback, engine::Action cancelCallback) {
    questions->Ask({"Msg_Battle_10015800", "Msg_Battle_10015900", No, true,
                    [](auto seconds) { return MessageText("Msg_Battle_10006300", seconds); }, noCrystalCallback,
                    std::move(cancelCallback), noCrystalCallback});
}
