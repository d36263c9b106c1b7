#include "social/chat/ChatStampList.h"

#include "battle/scene/OstravinsBattleUtil.h"
#include "social/chat/ChatRecord.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/UIScrollRectEx.h"

REGISTER_COMPONENT(ChatStampButton)
REGISTER_COMPONENT(ChatStampCategoryToggle)
REGISTER_COMPONENT(ChatStampList)

namespace {

constexpr std::uint32_t selectSound = 1100120;
constexpr const char* clockIconName = "kx_common_chat_bar_icon_recently";

void ShowPicture(engine::Image& image, const ChatStampTable::Picture& picture) {
    image.SetEnabled(picture.sprite != nullptr);
    image.SetSprite(picture.sprite);
    image.material = picture.material;
}

}  // namespace

void ChatStampButton::SetCallback(engine::Callback<void(std::uint32_t)> callback) {
    button->Setup(engine::Bind(this, [this, callback] {
        if (id != 0) callback(id);
    }));
}

void ChatStampButton::SetStamp(std::uint32_t stampId, const ChatStampTable::Picture& picture) {
    id = stampId;
    ShowPicture(*image, picture);
    Object()->SetActive(picture.sprite != nullptr);
}

void ChatStampButton::SetEmpty() { SetStamp(0, {}); }

void ChatStampCategoryToggle::Setup(engine::ToggleGroup* group, const ChatStampTable::Picture& picture, bool isOn) {
    ToggleComponent->SetGroup(group);
    ToggleComponent->SetIsOn(isOn);
    ShowPicture(*image, picture);
}

void ChatStampCategoryToggle::SetOnToggleCallback(engine::Action callback) {
    ToggleComponent->OnValueChanged().Add(engine::Bind(this, [callback](bool isOn) {
        if (!isOn) return;
        OstravinsBattleUtil::PlaySE(selectSound, Ostravins::GameSound::PlayerType::Common);
        callback();
    }));
}

void ChatStampList::Init(std::shared_ptr<const ChatStampTable> stampTable,
                         engine::Callback<void(std::uint32_t)> sendStamp) {
    table = std::move(stampTable);
    pages = table->Categories();
    toggleBaseObject->Object()->SetActive(false);
    stampBtnObject->Object()->SetActive(false);
    const bool hasRecord = CommonUI::Instance()->ChatRecord()->StampRecord().front() != 0;
    AddToggle(0, clockIconName, hasRecord);
    std::size_t most = ChatRecord::stampRecordCount;
    for (const ChatStampTable::Category& page : pages) {
        AddToggle(page.id, page.icon, !hasRecord && page.id == pages.front().id);
        most = std::max(most, page.stamps.size());
    }
    while (stampButtons.size() < most) {
        auto* stamp =
            OstravinsBattleUtil::InstantiateObj<ChatStampButton>(stampBtnObject->Object(), stamps->Object(), true);
        stamp->SetCallback(engine::Bind(this, [sendStamp](std::uint32_t id) {
            CommonUI::Instance()->ChatRecord()->AddStampRecord(id);
            sendStamp(id);
        }));
        stampButtons.push_back(stamp);
    }
    SetStamp(hasRecord || pages.empty() ? 0 : pages.front().id);
}

void ChatStampList::AddToggle(std::uint32_t category, const std::string& icon, bool isOn) {
    auto* toggle = OstravinsBattleUtil::InstantiateObj<ChatStampCategoryToggle>(
        toggleBaseObject->Object(), categories->Object(), true);
    toggle->Setup(toggleGroup, table->Icon(icon), isOn);
    toggle->SetOnToggleCallback(engine::Bind(this, [this, category] { SetStamp(category); }));
}

void ChatStampList::SetStamp(std::uint32_t category) {
    const auto& record = CommonUI::Instance()->ChatRecord()->StampRecord();
    std::vector<std::uint32_t> shown(record.begin(), record.end());
    for (const ChatStampTable::Category& page : pages)
        if (page.id == category) shown = page.stamps;
    for (std::size_t i = 0; i < stampButtons.size(); ++i) {
        if (i < shown.size()) stampButtons[i]->SetStamp(shown[i], table->StampPicture(shown[i]));
        else stampButtons[i]->SetEmpty();
    }
}
