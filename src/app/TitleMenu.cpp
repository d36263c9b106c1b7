#include "app/TitleMenu.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "app/BuiltinText.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Storage.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/system/HomeSystemDataTransfer.h"
#include "home/town/HomeAnnounce.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Title.h"
#include "webapi/WebApiError.h"

REGISTER_COMPONENT(TitleMenu)
REGISTER_COMPONENT(TitleMenuItem)

namespace {

constexpr std::uint32_t commonTapSeRequestId = 1100120, cancelSeRequestId = 1100010;

/// Input waits while something opens or closes.
void Scale(engine::SceneObject* window, float to, float duration, engine::Action then) {
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    engine::Play(engine::Scale(window, {to, to, to}, duration).OnComplete(engine::Bind(window, [lock, then] {
        lock->Release();
        engine::RunGuarded("title menu", then);
    })));
}

}  // namespace

void TitleMenuItem::Create(const TitleMenuItemData& itemData) {
    button->SetButtonText(itemData.Label);
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*button, itemData.IsActive);
    onPushCallback = itemData.OnPushCallback;
    button->Setup(
        engine::Bind(this, [this](const std::any&) { engine::RunGuarded("title menu entry", onPushCallback); }));
}

void TitleMenu::Init() {
    if (std::exchange(isCreated, true)) return;
    titleText->SetText(BuiltinText("Msg_Buildin_10001900"));
    const TitleMenuItemData titleItemMenuData[] = {
        {ItemType::Notice, Tavro::NameId("Msg_Buildin_10002100"), "", true, nullptr},
        {ItemType::Help, Tavro::NameId("Msg_Buildin_10002200"), "", true, nullptr},
        {ItemType::DataTransfer, Tavro::NameId("Msg_Buildin_10000300"), "", true, nullptr},
        {ItemType::CacheClear, Tavro::NameId("Msg_Buildin_10000200"), "", true, nullptr}};
    for (TitleMenuItemData entry : titleItemMenuData) {
        engine::SceneObject* object = engine::Instantiate(titleMenuItemTemplate->Object(), content);
        object->SetActive(true);
        object->SetLocalPosition({0, -static_cast<float>(titleMenuItemInstance.size()) * itemHeightIncludeSpan, 0});
        entry.Label = BuiltinText(entry.MessageId);
        entry.OnPushCallback = ActionOf(entry.ItemType);
        object->Get<TitleMenuItem>()->Create(entry);
        titleMenuItemInstance.push_back(object->Get<TitleMenuItem>());
    }
    titleMenuItemTemplate->Object()->SetActive(false);
    closeButton->SetButtonText(BuiltinText("Msg_Buildin_10000100"));
    closeButton->Setup(engine::Bind(this, [this](const std::any&) {
        Close();
        PlaySe(cancelSeRequestId);
    }));
    MakeWindows();
    maskBg->Object()->SetActive(false);
    windowRoot->Object()->SetLocalScale({0, 0, 0});
}

void TitleMenu::MakeWindows() {
    announce = engine::Resources::Load<engine::Template>("UI/Home/HomeAnnounce")->Make<HomeAnnounce>(announceRoot);
    announce->Object()->SetActive(false);
    dataTransferCloseButton->SetButtonText(BuiltinText("Msg_Buildin_10000100"));
    dataTransferCloseButton->Setup(engine::Bind(this, [this] {
        CloseDataTransfer();
        PlaySe(cancelSeRequestId);
    }));
    dataTransfer = engine::Resources::Load<engine::Template>("UI/Home/HomeSystemDataTransfer")
                       ->Make<HomeSystemDataTransfer>(dataTransferWindowRoot->Object());
    // Its own windows come over the button.
    dataTransferCloseButton->Object()->SetParent(dataTransfer->Object(), false);
    dataTransferCloseButton->Object()->SetSiblingIndex(1);
    dataTransferRoot->SetActive(false);
}

engine::Action TitleMenu::ActionOf(ItemType type) {
    switch (type) {
        case ItemType::Notice: return engine::Bind(this, &TitleMenu::AnnounceOpen);
        case ItemType::Help: return engine::Bind(this, &TitleMenu::OnPushedHelpSupportButton);
        case ItemType::DataTransfer: return engine::Bind(this, &TitleMenu::OpenDataTransfer);
        case ItemType::CacheClear: return engine::Bind(this, &TitleMenu::CacheClear);
    }
    return nullptr;
}

void TitleMenu::OnFrame() {
    if (dataTransfer) dataTransfer->UpdateLogic();
}

void TitleMenu::Open(engine::Action onFinishedCallback) {
    open = OpenWindow(Object(), engine::Bind(this, &TitleMenu::Close));
    maskBg->Object()->SetActive(true);
    onFinished = std::move(onFinishedCallback);
    windowRoot->Object()->SetLocalScale({0, 0, 0});
    windowRoot->Object()->SetLocalPosition(windowRootPosition);
    Scale(windowRoot->Object(), 1, WindowOpenDuration, nullptr);
}

void TitleMenu::Close() {
    open.Leave();
    maskBg->Object()->SetActive(false);
    Scale(windowRoot->Object(), 0, WindowCloseDuration, std::exchange(onFinished, nullptr));
}

void TitleMenu::Clear() {
    for (const auto& item : titleMenuItemInstance)
        if (item) item->Clear();
}

void TitleMenu::PlaySe(std::uint32_t requestId) {
    if (sePlayer) sePlayer->Request(requestId);
}

void TitleMenu::AnnounceOpen() {
    using Answer = Ostravins::WebApi::Title::TitleAnnounceResponse;
    announces.Send<Answer>(this, Ostravins::WebApi::Title::AnnounceTop, [this](const Answer* answer) {
        if (!answer) return;
        Ostravins::Database::ClientDatabase::MyAccount()->SetAnnounce(answer->announces);
        announce->SetAnnounce(answer->announces);
        announce->InitTitle(CommonUI::Instance()->CmnCamera(), Object());
        announce->Open(nullptr);
    });
    PlaySe(commonTapSeRequestId);
}

void TitleMenu::OpenDataTransfer() {
    dataTransfer->InitFromTitleMenu(engine::Bind(this, &TitleMenu::CloseDataTransfer));
    dataTransferRoot->SetActive(true);
    openTransfer = OpenWindow(dataTransferRoot, engine::Bind(this, &TitleMenu::CloseDataTransfer));
    dataTransferWindowRoot->Object()->SetLocalScale({0, 0, 0});
    Scale(dataTransferWindowRoot->Object(), 1, WindowOpenDuration, nullptr);
    PlaySe(commonTapSeRequestId);
}

void TitleMenu::CloseDataTransfer() {
    openTransfer.Leave();
    dataTransfer->StopVemoLoad();
    Scale(dataTransferWindowRoot->Object(), 0, WindowCloseDuration,
          engine::Bind(this, [this] { dataTransferRoot->SetActive(false); }));
}

void TitleMenu::OnPushedHelpSupportButton() {
    MorvathUtil::Instance()->ShowHelp();
    PlaySe(commonTapSeRequestId);
}

void TitleMenu::CacheClear() {
    CommonUI::Instance()->SystemDialog()->OpenMessageDoubleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10000400"), BuiltinText("Msg_Buildin_10000500"), BuiltinText("Msg_Public_10000200"),
        engine::Bind(this, &TitleMenu::ExecuteCacheClear), BuiltinText("Msg_Public_10000300"), nullptr);
    PlaySe(commonTapSeRequestId);
}

void TitleMenu::ExecuteCacheClear() {
    const bool isCleared = AssetBundles::AssetBundleManager::ClearCache(engine::Folders::Cache());
    using Type = Ostravins::GameSound::PlayerType;
    for (std::uint32_t type = 0; type < static_cast<std::uint32_t>(Type::BuildinBgm); ++type)
        Ostravins::GameSound::RemoveSoundPlayer(static_cast<Type>(type));
    if (!isCleared) return Ostravins::WebApi::WebApiError::ErrorDialog(nullptr);
    CommonUI::Instance()->SystemDialog()->OpenMessageSingleDialogAfterCloseMessage(
        BuiltinText("Msg_Buildin_10000400"), BuiltinText("Msg_Buildin_10000600"), BuiltinText("Msg_Buildin_10005000"),
        nullptr);
}
