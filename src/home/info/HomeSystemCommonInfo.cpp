#include "home/info/HomeSystemCommonInfo.h"

#include "engine/Assets.h"
#include "engine/Device.h"
#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(HomeSystemCommonInfoItem)
REGISTER_TEMPLATE("UI/Home/HomeSystemCommonInfo", HomeSystemCommonInfo)

namespace {
constexpr const char *messagesText = "Msg_System_10011600", *videosText = "Msg_System_10011700";
}

void HomeSystemCommonInfoItem::Setup(const std::string& text, engine::Action action) {
    button->SetButtonText(text);
    button->Setup(engine::Bind(this, [action] { action(); }));
}

void HomeSystemCommonInfo::Init(SceneHome* homeScene) {
    home = homeScene;
    IsCommonInfo() ? CommonInfoInit() : NewsInit();
    baseButton->Object()->SetActive(false);
    SetSideInStartPosition();
    scrollList->SetListOutPos();
}

void HomeSystemCommonInfo::CommonInfoInit() {
    MorvathUtil* sdk = MorvathUtil::Instance();
    FillList("Msg_System_10000601",
             {{"Msg_System_10000602", engine::Bind(sdk, &MorvathUtil::ToAoS)},
              {"Msg_System_10000603", engine::Bind(sdk, &MorvathUtil::ToEBIZRule)},
              {"Msg_System_10000604", engine::Bind(sdk, &MorvathUtil::ToToS)},
              {"Msg_System_10000605", engine::Bind(this, &HomeSystemCommonInfo::ToCredit)},
              {"Msg_System_10000606", engine::Bind(this, &HomeSystemCommonInfo::ToCopywriter)}});
}

void HomeSystemCommonInfo::NewsInit() {
    FillList("Msg_System_10011500", {{messagesText, engine::Bind(this, &HomeSystemCommonInfo::ToTwitter)},
                                     {videosText, engine::Bind(this, &HomeSystemCommonInfo::ToYouTube)}});
}

void HomeSystemCommonInfo::FillList(const char* title, std::vector<Entry> entries) {
    SetHeaderTitleMsg(MessageText(title));
    baseButton->Object()->SetActive(true);
    scrollList->Init();
    scrollList->Setup(baseButton->Object(), static_cast<int>(entries.size()), 0);
    const auto& cells = scrollList->ScrollItems();
    for (std::size_t i = 0; i < cells.size(); ++i) {
        cells[i]->UpdateItem(static_cast<int>(i));
        if (i < entries.size())
            static_cast<HomeSystemCommonInfoItem*>(cells[i].Get())
                ->Setup(MessageText(entries[i].label), std::move(entries[i].action));
    }
}

namespace {
/// The channels stand in the master data: a page outside of the game, or one of the publisher's notices by its name.
/// Without either nothing opens.
template <class Column>
void OpenChannel(const TableContainer& tables, const char* label, Column address) {
    Ostravins::Master::SystemDefinesMaster defines;
    if (!tables.GetSystemDefines(defines)) return;
    const std::string page = address(defines);
    if (page.find("://") != std::string::npos) engine::Device::Get().OpenPage(page);
    else if (!page.empty()) MorvathUtil::Instance()->ShowNotice(page, MessageText(label));
}
}  // namespace

void HomeSystemCommonInfo::ToCredit() { home->ToSystemCredit(); }
void HomeSystemCommonInfo::ToCopywriter() { home->ToSystemCopywriter(); }
void HomeSystemCommonInfo::ToTwitter() {
    const auto& tables = *home->TableContainer();
    OpenChannel(
        tables, messagesText, [&](const auto& row) { return row.TwitterAddressValue(tables.SystemDefinesAccessor()); });
}
void HomeSystemCommonInfo::ToYouTube() {
    const auto& tables = *home->TableContainer();
    OpenChannel(
        tables, videosText, [&](const auto& row) { return row.YoutubeAddressValue(tables.SystemDefinesAccessor()); });
}
