// Questions and notices. One window waits for its answer at a time; each closes itself, and whoever was asked something
// is answered, whatever opened over it.

#include <algorithm>
#include <functional>

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "battle/hud/BattleUI.h"
#include "engine/Clock.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/ButtonFocusGuide.h"
#include "ui/CommonUI.h"
#include "ui/CommonWindow.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

/// What the player is asked while the time for another life runs.
struct BattleUI::TimedQuestion {
    const char *title, *yes, *no;
    bool isBtnInverse;
    std::function<std::string(std::int64_t seconds)> text;
    engine::Action onYes, onNo, onTimeLimit;
};
struct BattleUI::TimedFlow {
    TimedQuestion question;
    std::int64_t endTime;  // ticks of the server's time
    engine::Ref<CommonWindow> window = nullptr;
};

namespace {

constexpr const char *Yes = "Msg_Public_10000200", *No = "Msg_Public_10000300", *Ok = "Msg_Public_10000100",
                     *UseCrystals = "Msg_Battle_10001200", *AnotherLife = "Msg_Battle_10011700";

/// With the name of another player, who may have put tags into it.
std::string MessageOf(const char* name, const std::string& player) {
    return MessageText(name, GameMessageUtil::GetReplaceRichTextString(player, ""));
}

std::int64_t Now() { return AppDelegator::Instance()->ServerTime(); }

bool ReadCrystals(std::uint32_t& total) {
    Ostravins::WebApi::Container::Gem gem;
    const bool isKnown = Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gem);
    total = gem.gemP + gem.gemF;
    return isKnown;
}

}  // namespace

// --- the window that is held

void BattleUI::CloseWindow(CommonWindow* window) {
    if (window) window->Close();
    if (timedFlow && timedFlow->window.Get() == window) timedFlow->window = nullptr;
    if (commonWindow.Get() == window) commonWindow = timedFlow ? timedFlow->window : nullptr;
}

void BattleUI::TakeAwayWindow() {
    const engine::Ref<CommonWindow> window = commonWindow;
    CloseWindow(window);  // the answer finds none held
    if (window) window->TakeAway();
}

void BattleUI::Hold(CommonWindow* window) {
    std::erase_if(windows, [](const auto& open) { return !open; });
    windows.push_back(window);
    commonWindow = window;
}

/// Its openers have gone with the battle: nobody could close it any more.
void BattleUI::DropWindows() {
    timedFlow = nullptr;
    commonWindow = nullptr;
    for (const engine::Ref<CommonWindow>& window : std::exchange(windows, {}))
        if (window) engine::DestroyNow(window->Object());
}

void BattleUI::CloseCommonWindow(engine::Action closeCallback) {
    if (const auto flow = std::exchange(timedFlow, nullptr)) CloseWindow(flow->window);
    TakeAwayWindow();
    closeCallback();
}

/// The action of a button: it finds no window held.
engine::Action BattleUI::CloseThen(const std::shared_ptr<engine::Ref<CommonWindow>>& window, engine::Action action) {
    return engine::Bind(this, [this, window, action = std::move(action)] {
        CloseWindow(*window);
        action();
    });
}

void BattleUI::OpenQuestion(HeldWindow held, const std::string& title, const std::string& text,
                            const std::string& yesText, engine::Action yesCallback, const std::string& noText,
                            engine::Action cancelCallback, bool isBtnInverse) {
    if (held == HeldWindow::Closes) TakeAwayWindow();
    const auto window = std::make_shared<engine::Ref<CommonWindow>>();
    *window = CommonWindow::OpenWindowTwoButton(text, yesText, CloseThen(window, std::move(yesCallback)), noText,
                                                CloseThen(window, std::move(cancelCallback)),
                                                CommonUI::Instance()->GetFixedUiRoot(), title, isBtnInverse);
    Hold(*window);
}

void BattleUI::OpenNotice(HeldWindow held, const std::string& title, const std::string& text,
                          const std::string& buttonText, engine::Action callback) {
    if (held == HeldWindow::Closes) TakeAwayWindow();
    const auto window = std::make_shared<engine::Ref<CommonWindow>>();
    *window = CommonWindow::OpenWindowFixedSize(text, buttonText, CloseThen(window, std::move(callback)),
                                                CommonUI::Instance()->GetFixedUiRoot(), title);
    Hold(*window);
}

// --- questions

void BattleUI::OpenWorldBackWindow(engine::Action backCallback, engine::Action cancelCallback) {
    if (commonWindow) return;
    OpenQuestion(HeldWindow::Stays, MessageText("Msg_Battle_10011600"), MessageText("Msg_Battle_10006400"),
                 MessageText("Msg_Battle_10006101"), std::move(backCallback), MessageText(No),
                 std::move(cancelCallback));
}
void BattleUI::OpenQuestRetireConfirmWindow(engine::Action yesCallback, engine::Action cancelCallback) {
    if (commonWindow) return;
    OpenQuestion(HeldWindow::Stays, MessageText("Msg_Battle_10006000"), MessageText("Msg_Battle_10006200"),
                 MessageText("Msg_Battle_10006100"), std::move(yesCallback), MessageText(No),
                 std::move(cancelCallback));
}
void BattleUI::OpenLeavePartyConfirmWindow(engine::Action leaveCallback) {
    if (commonWindow) return;
    OpenQuestion(HeldWindow::Stays, MessageText("Msg_Battle_10014300"), MessageText("Msg_Battle_10003100"),
                 MessageText(Yes), std::move(leaveCallback), MessageText(No), nullptr);
}
void BattleUI::OpenRespondPartyInviteWindow(const std::string& name, engine::Action yesCallback,
                                            engine::Action cancelCallback) {
    OpenQuestion(HeldWindow::Closes, "", MessageOf("Msg_Battle_10003000", name), MessageText(Yes),
                 std::move(yesCallback), MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenChangeSearchTargetWindow(const std::string& curName, const std::string& newName,
                                            engine::Action yesCallback, engine::Action cancelCallback) {
    const auto plain = [](const std::string& name) { return GameMessageUtil::GetReplaceRichTextString(name, ""); };
    OpenQuestion(HeldWindow::Closes, MessageText("Msg_Battle_10014100"),
                 MessageText("Msg_Battle_10004200", plain(curName), plain(newName)), MessageText(Yes),
                 std::move(yesCallback), MessageText(No), std::move(cancelCallback));
}
void BattleUI::OpenTwoButtonWindow(const std::string& mainText, const std::string& yesText, const std::string& noText,
                                   engine::Action yesCallback, engine::Action cancelCallback,
                                   const std::string& titleText, bool isBtnInverse) {
    OpenQuestion(HeldWindow::Closes, titleText, mainText, yesText, std::move(yesCallback), noText,
                 std::move(cancelCallback), isBtnInverse);
}

void BattleUI::RetireQuestBattle() { OpenQuestRetireConfirmWindow(retireCallback, nullptr); }
void BattleUI::ToHomeCallback() {
    OpenWorldBackWindow(UserDataContainer::Instance()->IsTutorialBattle() ? nullptr : toHomeCallback, nullptr);
}

// --- notices

void BattleUI::OpenPartyInviteWindow(const std::string& userName, engine::Action callback) {
    OpenNotice(HeldWindow::Stays, MessageText("Msg_Battle_10007700"), MessageOf("Msg_Battle_10002800", userName),
               MessageText(Ok), std::move(callback));
}
void BattleUI::OpenPartyInviteTargetNotExistWindow(const std::string& userName, engine::Action callback) {
    OpenNotice(HeldWindow::Stays, MessageText("Msg_Battle_10004401"), MessageOf("Msg_Battle_10004400", userName),
               MessageText(Ok), std::move(callback));
}
void BattleUI::OpenSearchTargetNotExistWindow(const std::string& userName, engine::Action callback) {
    OpenNotice(HeldWindow::Stays, MessageText("Msg_Battle_10004301"), MessageOf("Msg_Battle_10004300", userName),
               MessageText(Ok), std::move(callback));
}
void BattleUI::OpenFinishPlayerSearchWindow(const std::string& userName, engine::Action callback) {
    OpenNotice(HeldWindow::Stays, MessageText("Msg_Battle_10014000"), MessageOf("Msg_Battle_10004100", userName),
               MessageText(Ok), std::move(callback));
}
void BattleUI::OpenOneButtonWindow(const std::string& mainText, const std::string& buttonText,
                                   engine::Action closeCallback, const std::string& titleText, bool closeCommonWindow) {
    OpenNotice(closeCommonWindow ? HeldWindow::Closes : HeldWindow::Stays, titleText, mainText, buttonText,
               std::move(closeCallback));
}
void BattleUI::OpenNoButtonWindow(const std::string& mainText, const std::string& titleText, bool closeCommonWindow) {
    if (closeCommonWindow) TakeAwayWindow();
    Hold(CommonWindow::OpenNoButtonWindow(mainText, titleText, CommonUI::Instance()->GetFixedUiRoot()));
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

void BattleUI::StartTimedFlow(bool isReopen) {
    if (!isReopen) continueConfirmStartTime = Now();
}

void BattleUI::Ask(TimedQuestion question) {
    CloseCommonWindow();
    timedFlow = engine::MakeOwn<TimedFlow>(
        TimedFlow{std::move(question), continueConfirmStartTime + continueConfirmLimitTime * engine::TicksPerSecond});
    ShowTimedQuestion();
}

void BattleUI::ShowTimedQuestion() {
    const TimedQuestion& question = timedFlow->question;
    const auto answer = [this](const engine::Action& action) {
        return engine::Bind(this, [this, action] {
            timedFlow = nullptr;
            action();
        });
    };
    const auto textOf = [this, text = question.text](std::int64_t ticks) {
        return text(std::min(continueConfirmLimitTime, ticks / engine::TicksPerSecond + 1));
    };
    const std::int64_t endTime = timedFlow->endTime;
    OpenQuestion(HeldWindow::Stays, MessageText(question.title), textOf(endTime - Now()), MessageText(question.yes),
                 answer(question.onYes), MessageText(question.no), answer(question.onNo), question.isBtnInverse);
    commonWindow->SetUpdateCallback(endTime, engine::Bind(this, textOf), nullptr);
    timedFlow->window = commonWindow;
}

void BattleUI::UpdateTimedFlow() {
    if (!timedFlow) return;
    if (Now() < timedFlow->endTime) {
        if (!timedFlow->window && !commonWindow) ShowTimedQuestion();  // again after whatever took its place
        return;
    }
    const engine::Action onTimeLimit = timedFlow->question.onTimeLimit;
    CloseWindow(std::exchange(timedFlow, nullptr)->window);
    onTimeLimit();
}

void BattleUI::QuestContinueFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalReviceCallback,
                                 engine::Action cancelCallback, bool isReopen) {
    StartTimedFlow(isReopen);
    std::uint32_t total = 0;
    if (!ReadCrystals(total)) return noCrystalReviceCallback();  // the battle waits for an answer
    OpenQuestContinueConfirmWindow(cost, total, std::move(callback), std::move(noCrystalReviceCallback),
                                   std::move(cancelCallback));
}

void BattleUI::OpenQuestContinueConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                              engine::Action noCrystalReviceCallback, engine::Action cancelCallback) {
    const auto reopen = engine::Bind(
        this, [=, this] { QuestContinueFlow(cost, callback, noCrystalReviceCallback, cancelCallback, true); });
    Ask({AnotherLife, UseCrystals, No, false,
         [cost, total](auto seconds) { return MessageText("Msg_Battle_10024800", cost, total, total - cost, seconds); },
         engine::Bind(this, [=, this] { OnAcceptQuestContinue(callback, reopen, noCrystalReviceCallback); }),
         engine::Bind(this, [=, this] { OpenQuestGiveUpConfirmWindow(noCrystalReviceCallback, cancelCallback); }),
         noCrystalReviceCallback});
}
void BattleUI::OnAcceptQuestContinue(engine::Action callback, engine::Action reopen,
                                     engine::Action noCrystalReviceCallback) {
    Ask({AnotherLife, Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10024900", seconds); },
         std::move(callback), std::move(reopen), std::move(noCrystalReviceCallback)});
}
void BattleUI::OpenQuestGiveUpConfirmWindow(engine::Action noCrystalReviceCallback, engine::Action cancelCallback) {
    Ask({"Msg_Battle_10006000", Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10025000", seconds); },
         noCrystalReviceCallback, std::move(cancelCallback), noCrystalReviceCallback});
}

void BattleUI::WorldReviveFlow(std::uint32_t cost, engine::Action callback, engine::Action noCrystalCallback,
                               engine::Action cancelCallback, bool isReopen) {
    const bool isTutorial = UserDataContainer::Instance()->IsTutorialBattle();
    std::uint32_t total = 0;
    ReadCrystals(total);
    if (isTutorial || total < cost)
        return OpenNotice(HeldWindow::Stays, MessageText("Msg_Battle_10015800"),
                          MessageText(isTutorial ? "Msg_Tutorial_10000600" : "Msg_Battle_10001400"), MessageText(Ok),
                          std::move(noCrystalCallback));
    OpenWorldReviveConfirmWindow(cost, total, std::move(callback), std::move(cancelCallback),
                                 std::move(noCrystalCallback), isReopen);
}

void BattleUI::OpenWorldReviveConfirmWindow(std::uint32_t cost, std::uint32_t total, engine::Action callback,
                                            engine::Action cancelCallback, engine::Action noCrystalCallback,
                                            bool isReopen) {
    StartTimedFlow(isReopen);
    const auto reopen =
        engine::Bind(this, [=, this] { WorldReviveFlow(cost, callback, noCrystalCallback, cancelCallback, true); });
    Ask({AnotherLife, UseCrystals, No, false,
         [cost, total](auto seconds) { return MessageText("Msg_Battle_10001100", cost, total, total - cost, seconds); },
         engine::Bind(this, [=, this] { OnAcceptWorldRevive(callback, reopen, noCrystalCallback); }),
         engine::Bind(this, [=, this] { OpenWorldRetireConfirmWindow(noCrystalCallback, cancelCallback); }),
         noCrystalCallback});
}
void BattleUI::OnAcceptWorldRevive(engine::Action callback, engine::Action reopen, engine::Action noCrystalCallback) {
    Ask({AnotherLife, Yes, No, true, [](auto seconds) { return MessageText("Msg_Battle_10023300", seconds); },
         std::move(callback), std::move(reopen), std::move(noCrystalCallback)});
}
void BattleUI::OpenWorldRetireConfirmWindow(engine::Action noCrystalCallback, engine::Action cancelCallback) {
    Ask({"Msg_Battle_10015800", "Msg_Battle_10015900", No, true,
         [](auto seconds) { return MessageText("Msg_Battle_10006300", seconds); }, noCrystalCallback,
         std::move(cancelCallback), noCrystalCallback});
}
