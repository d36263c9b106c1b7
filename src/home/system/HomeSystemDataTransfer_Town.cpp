// The town's side: it gives a code under a password of the player's choice.

#include <algorithm>

#include "engine/Strings.h"
#include "gameplay_common/MessageText.h"
#include "home/system/HomeSystemDataTransfer.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Player.h"

void HomeSystemDataTransfer::Init(SceneHome*) {
    SetUp(false, Linkage(), passBg->Object());
    const std::pair<engine::Text*, const char*> texts[] = {
        {passTitle, "Msg_System_10000415"},   {passWord, "Msg_System_10000416"}, {passWarning, "Msg_System_10000417"},
        {codeTitle, "Msg_System_10000420"},   {codeWord, "Msg_System_10000421"}, {codeWarning, "Msg_System_10000422"},
        {codeText, "Msg_System_10000423"},    {passText, "Msg_System_10000424"},
        {expiredText, "Msg_System_10000425"},
    };
    for (const auto& [text, name] : texts) text->SetText(MessageText(name));
    passLeftButton->SetButtonText(MessageText("Msg_Public_10002500"));
    passLeftButton->Setup(engine::Bind(this, [this] { Close(passBg->Object()); }));
    passRightButton->SetButtonText(MessageText("Msg_Public_10013800"));
    passRightButton->Setup(engine::Bind(this, [this] {
        const PasswordCheckType result = CheckPassword();
        if (result != PasswordCheckType::Valid) return OpenPasswordErrorDialog(result);
        PublishCode(engine::Bind(this, [this] {
            Close(passBg->Object());
            Open(codeBg->Object());
        }));
    }));
    codeButton->SetButtonText(MessageText("Msg_Public_10000100"));
    codeButton->Setup(engine::Bind(this, [this] { Close(codeBg->Object()); }));
}

auto HomeSystemDataTransfer::CheckPassword() const -> PasswordCheckType {
    constexpr std::size_t shortest = 4, longest = 12;
    const std::string& text = input->GetText();
    if (text.empty()) return PasswordCheckType::EmptyPassword;
    const bool isPlain = std::ranges::all_of(
        text, [](char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); });
    const bool isGood = isPlain && text.size() >= shortest && text.size() <= longest;
    return isGood ? PasswordCheckType::Valid : PasswordCheckType::InvalidCodeOrPassword;
}

void HomeSystemDataTransfer::OpenPasswordErrorDialog(PasswordCheckType reason) {
    const bool isEmpty = reason == PasswordCheckType::EmptyPassword;
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_System_10000415"), MessageText(isEmpty ? "Msg_System_10000418" : "Msg_System_10000419"),
        MessageText("Msg_Public_10000100"), nullptr);
    ClearInputs();
}

void HomeSystemDataTransfer::PublishCode(engine::Action callback) {
    using Ostravins::WebApi::Player::PlayerCheckRcodeResponse;
    codeCall.Send<PlayerCheckRcodeResponse>(
        this,
        [this](auto received, auto failed) {
            Ostravins::WebApi::Player::CheckRcode(input->GetText(), received, failed);
        },
        [this, callback](const PlayerCheckRcodeResponse* answer) {
            if (!answer) return;
            const auto& issued = answer->rcodeInfo;
            code->SetText(issued.rcode.Get());
            pass->SetText(issued.pass.Get());
            const std::int64_t end = engine::TicksAtUnixEpoch + std::int64_t{issued.tEnd} * engine::TicksPerSecond;
            expired->SetText(engine::FormatDate(engine::Clock::ToLocalTicks(end), "yyyy/MM/dd HH:mm:ss"));
            callback();
        });
}

void HomeSystemDataTransferCtrl::OnBackKey() { Home()->ReturnUILevel(); }
