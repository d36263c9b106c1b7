#include "webapi/WebApiError.h"

#include <algorithm>
#include <iterator>
#include <optional>
#include <utility>

#include "app/AppDelegator.h"
#include "app/BuiltinText.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/CRC32.h"
#include "framework/LevelManager.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiClient.h"

namespace Ostravins::WebApi {

namespace {

constexpr std::uint32_t currentVersionNone = 29001, sessionIsOver = 20002, playsElsewhere = 20003;
constexpr float soundFadeOutTime = 0.2f;
// In the order of Supported.
constexpr std::uint32_t errorsSupportedCode[] = {12001, 12002, 20006, 20009, 21001, 21102, 21103, 21105, 21106, 21110,
                                                 22102, 22103, 22003, 24001, 33102, 33104, 34001, 34002, 34011};

using Tavro::NameId;
constexpr std::uint32_t ErrorTitle = NameId("Msg_Buildin_10007400"), ErrorText = NameId("Msg_Buildin_10007500"),
                        ErrorButton = NameId("Msg_Buildin_10007600");

void OpenDialog(std::uint32_t title, const std::string& text, std::uint32_t button, engine::Action action) {
    CommonUI::Instance()->SetSystemDialogRoot();
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText(title), text, BuiltinText(button), std::move(action));
}

}  // namespace

void WebApiError::ClientDeserializeError(std::int32_t errorCode) {
    if (errorCode == static_cast<std::int32_t>(currentVersionNone)) return RetryCurrentVersionDialog(nullptr);
    if (IsSupported(errorCode)) return;
    // Each call that was on its way is refused likewise, also when the player has read it.
    static std::optional<std::string> toldSession;
    const std::string& session = WebApiClient::LastSessionKey();
    if ((errorCode == sessionIsOver || errorCode == playsElsewhere) && std::exchange(toldSession, session) == session)
        return;
    Master::BuiltinWebApiErrorMessage row{};
    const auto& rows = AppDelegator::Instance()->BuiltinWebApiErrorMsgAccessor();
    if (!rows || !rows->FindUInt32(static_cast<std::uint32_t>(errorCode), row)) row = {};
    const bool isKnown = row.TitleId != 0;
    OpenDialog(isKnown ? row.TitleId : ErrorTitle,
               engine::FormatText(BuiltinText(isKnown ? row.BodyId : ErrorText), errorCode),
               isKnown ? row.ButtonId : ErrorButton, engine::Bind(AppDelegator::Instance(), [] {
                   if (engine::World::Get().IsLoaded(TitleSceneName)) return;
                   GoTitle();
               }));
}

void WebApiError::RetryDialog(engine::Action btnCallback) {
    OpenDialog(NameId("Msg_Buildin_10007100"), BuiltinText("Msg_Buildin_10007200"), NameId("Msg_Buildin_10007300"),
               std::move(btnCallback));
}

void WebApiError::RefusalDialog(std::int32_t errorCode) {
    OpenDialog(
        ErrorTitle, engine::FormatText(BuiltinText(ErrorText), errorCode), NameId("Msg_Public_10000100"), nullptr);
}

void WebApiError::ErrorDialog(engine::Action btnCallback) {
    OpenDialog(ErrorTitle, engine::FormatText(BuiltinText(ErrorText), 0), ErrorButton,
               engine::Bind(AppDelegator::Instance(), [btnCallback] {
                   btnCallback();
                   GoTitle();
               }));
}

void WebApiError::GoTitle() {
    if (goTitleAction.IsAlive()) goTitleAction();
    else JumpToTitle();
    CommonUI::Instance()->OnError();
}

void WebApiError::JumpToTitle() {
    for (const auto type : {GameSound::PlayerType::BuildinBgm, GameSound::PlayerType::Bgm})
        if (auto player = GameSound::FindSoundPlayer(type)) player->FadeOut(soundFadeOutTime);
    LoadTitle();
}

void WebApiError::LoadTitle() {
    using Quon::Sys::LevelManager;
    // No jump leads to the scene that is there, and a title whose call failed has no way on.
    if (LevelManager::CurrentSceneName() == TitleSceneName) engine::World::Get().LoadScene(TitleSceneName);
    else LevelManager::JumpScene(TitleSceneName, false, true, false);
}

bool WebApiError::IsSupported(std::int32_t errorCode) {
    return errorCode >= 0 && std::ranges::find(errorsSupportedCode, static_cast<std::uint32_t>(errorCode)) !=
                                 std::end(errorsSupportedCode);
}

std::uint32_t WebApiError::GetSupportedErrorCode(Supported key) {
    const auto index = static_cast<std::size_t>(key);
    return index < std::size(errorsSupportedCode) ? errorsSupportedCode[index] : 0;
}

bool WebApiError::WasRefusedFor(Supported reason) {
    return WebApiClient::LastErrorCode() == static_cast<std::int32_t>(GetSupportedErrorCode(reason));
}

}  // namespace Ostravins::WebApi
