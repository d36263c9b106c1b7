// What the start of the game may have to tell before the master data are there: all texts are built-in ones.

#include <filesystem>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/AssetBundleVirtualStorage.h"
#include "app/BuiltinText.h"
#include "app/Config.h"
#include "app/MaintenanceUI.h"
#include "app/SceneDownloading.h"
#include "engine/Device.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "engine/World.h"
#include "framework/AndroidPluginHelper.h"
#include "framework/CRC32.h"
#include "framework/ConstConfig.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/WebApiError.h"
#include "webapi/WebApiManager.h"

using Ostravins::WebApi::WebApiError;

namespace {

HomeUIDialog* SystemDialogOnTop() {
    CommonUI::Instance()->SetSystemDialogRoot();
    return CommonUI::Instance()->SystemDialog();
}

void ToTitle() {
    if (!engine::World::Get().IsLoaded(WebApiError::TitleSceneName)) WebApiError::JumpToTitle();
}

}  // namespace

std::string BuiltinText(std::uint32_t id) {
    const AppDelegator* app = AppDelegator::Instance();
    return app ? app->BuiltinMessage(id) : "";
}

std::string AppDelegator::BuiltinMessage(std::uint32_t id) const {
    return builtinMessage ? OstravinsAccessorUtil::GetMessage(id, *builtinMessage) : "";
}

bool AppDelegator::IsNeedVersionUp(std::string_view curVersion, std::string_view needVersion) {
    if (curVersion.empty() || needVersion.empty()) return false;
    const auto current = engine::Split(curVersion, '.'), needed = engine::Split(needVersion, '.');
    if (current.size() != needed.size()) return false;
    for (std::size_t i = 0; i < current.size(); ++i) {
        int have = 0, need = 0;
        if (needed[i] == "*" || !engine::ParseNumber(current[i], have) || !engine::ParseNumber(needed[i], need))
            return false;
        if (have != need) return have < need;
    }
    return false;
}

bool AppDelegator::CheckAndForceUpdate() {
    const auto info = constConfig ? constConfig->Current().ForceUpdateInfo : nullptr;
    if (!info || !IsNeedVersionUp(appVersion, info->NeedVersion)) return false;
    ForceUpdate(*info);
    return true;
}

void AppDelegator::ForceUpdate(const Quon::ForceUpdateInfo& forceUpdateInfo) {
    const auto text = [&](const std::string& own, std::uint32_t builtin) {
        return own.empty() ? BuiltinMessage(builtin) : own;
    };
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        text(forceUpdateInfo.TitleText, Tavro::NameId("Msg_Buildin_10005600")),
        text(forceUpdateInfo.BodyText, Tavro::NameId("Msg_Buildin_10005800")),
        text(forceUpdateInfo.ButtonText, Tavro::NameId("Msg_Buildin_10005900")),
        engine::Bind(this, [address = forceUpdateInfo.GooglePlayUrl] {
            engine::Device::Get().OpenPage(address);
            ToTitle();
        }));
}

void AppDelegator::Maintenance() {
    CommonUI::Instance()->SystemDialog()->CloseMessageDialog();
    if (constConfig)
        Quon::WebApiManager::SetDelayTime(constConfig->Current().WebApiDelayTimeMinAfterMaintenance,
                                          constConfig->Current().WebApiDelayTimeMaxAfterMaintenance);
    ToTitle();
}

bool AppDelegator::IsNoticeOpen() {
    CommonUI* common = CommonUI::Instance();
    return common->SystemDialog()->IsOpen() || common->MaintenanceUI()->IsDialogOpen();
}

void AppDelegator::SpecErrorDialog() {
    SystemDialogOnTop()->OpenMessageNoneDialog(
        BuiltinText("Msg_Buildin_10006200"), BuiltinText("Msg_Buildin_10006300"));
}

void AppDelegator::DownloadRetryDialog(engine::Action btnCallback) {
    std::uint32_t title = Tavro::NameId("Msg_Buildin_10006800");
    std::string text = BuiltinText("Msg_Buildin_10006900");
    // Whoever has no room, or may not write, would look to his connection in vain.
    if (const auto* storage = AssetBundles::AssetBundleManager::VirtualStorage()) {
        std::int64_t left = 0, total = 0, required = 0;
        const std::string probe = storage->RootDir() + "/probe";
        if (!SceneDownloading::HasEnoughSpace(storage, SceneDownloading::SectorSize, left, total, required) &&
            required > 0) {
            title = Tavro::NameId("Msg_Buildin_10006500");
            text = SceneDownloading::SpaceText(required);
        } else if (!engine::WriteFileWhole(probe, "it can be written")) {
            title = Tavro::NameId("Msg_Buildin_10006000");
            text = BuiltinText("Msg_Buildin_10006100");
        }
        std::error_code ignored;
        std::filesystem::remove(probe, ignored);
    }
    SystemDialogOnTop()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText(title), text, BuiltinText("Msg_Buildin_10007000"), std::move(btnCallback));
}

void AppDelegator::WhenSaved(bool isSaved, engine::Action then) {
    if (isSaved) return then();
    SystemDialogOnTop()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10006000"), BuiltinText("Msg_Buildin_10006100"), BuiltinText("Msg_Buildin_10007000"),
        engine::Bind(this, [this, then] { WhenSaved(config->Save(), then); }));
}

void AppDelegator::ApplicationQuitDialog() {
    SystemDialogOnTop();
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10007700"), BuiltinText("Msg_Buildin_10007800"), BuiltinText("Msg_Public_10000200"),
        engine::Bind(this, [] { engine::World::Get().Quit(); }), BuiltinText("Msg_Public_10000300"), nullptr);
}

bool AppDelegator::CheckAndAndroidStoragePermission(const Accessor<Ostravins::Master::Message>& msgAccessor) {
    if (AndroidPermissionManager::IsPermittedStorage()) return false;
    const auto text = [&](std::uint32_t id) { return OstravinsAccessorUtil::GetMessage(id, *msgAccessor); };
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialog(
        text(Tavro::NameId("Msg_Buildin_10006000")), text(Tavro::NameId("Msg_Buildin_10006100")),
        text(Tavro::NameId("Msg_Buildin_10005000")), engine::Bind(this, [] { engine::World::Get().Quit(); }));
    return true;
}
