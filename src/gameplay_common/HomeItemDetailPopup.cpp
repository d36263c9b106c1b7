#include "gameplay_common/HomeItemDetailPopup.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Srune.h"

REGISTER_TEMPLATE("UI/Home/HomeItemDetailPopup", HomeItemDetailPopup)

using Ostravins::DataCategory, Ostravins::MsgAttribute, Ostravins::OstravinsSystemUtil, Ostravins::RewardCategory;
using Ostravins::Database::ClientDatabase;
using Ostravins::WebApi::Container::Item;
namespace Master = Ostravins::Master;

namespace {

constexpr double OpenTime = 0.2;

}  // namespace

void HomeItemDetailPopup::OnMade() {
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    sourceListRoot->SetActive(false);
    battleButtonRoot->SetActive(false);
}

void HomeItemDetailPopup::Open() {
    if (std::exchange(isOpen, true)) return;
    engine::StopTweensOf(bgRect);
    open = OpenWindow(Object(), engine::Bind(this, &HomeItemDetailPopup::OnBackKey));
    Object()->SetActive(true);
    bgRect->SetLocalScale({0, 0, 0});
    engine::Play(engine::Scale(bgRect, {1, 1, 1}, OpenTime));
}
void HomeItemDetailPopup::Close() {
    if (!std::exchange(isOpen, false)) return;
    engine::StopTweensOf(bgRect);
    open.Leave(engine::Play(engine::Scale(bgRect, {0, 0, 0}, OpenTime).OnComplete(engine::Bind(this, [this] {
        if (!isOpen) Object()->SetActive(false);
    }))));
}
void HomeItemDetailPopup::OnBackKey() {
    closeCallback();
    Close();
}

void HomeItemDetailPopup::SetKind(Kind kind) {
    nameBg->SetImageSprite(static_cast<int>(kind));
    bg->SetImageSprite(static_cast<int>(kind));
}

/// Entry 0 of the images stands for what has no picture.
void HomeItemDetailPopup::SetIcon(const std::string& name, const SpriteTable& sprites, bool isRune) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (sprites) sprites->GetSpriteAndMaterial(name, sprite, material);
    itemIconImage->Object()->SetActive(!isRune);
    runeRect->SetActive(isRune);
    if (isRune) {
        if (sprite) runeIcon->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
        else runeIcon->SetImageSprite(0);
    } else if (sprite) {
        itemIconImage->Image()->SetSprite(std::move(sprite));
        itemIconImage->Image()->material = std::move(material);
        itemIconImage->Image()->SetNativeSize();
    } else {
        itemIconImage->ChangeSprite(0);
    }
}

void HomeItemDetailPopup::ShowWithoutLock() {
    lockButton->Object()->SetActive(false);
    closeButton->Setup(engine::Bind(this, &HomeItemDetailPopup::Close));
    closeCallback = nullptr;
    Open();
}

// --- items

void HomeItemDetailPopup::SetItemDetail(std::uint32_t itemId, const TableContainer& table,
                                        const SpriteTable& spriteImage, Ostravins::ItemCategory category,
                                        bool isStorage, std::uint32_t itemNum) {
    using Ostravins::ItemCategory;
    engine::List<Item> owned;
    ClientDatabase::MyAccount()->GetItems(owned);
    const Kind kind = category == ItemCategory::Material  ? Kind::Material
                      : category == ItemCategory::Special ? Kind::Special
                                                          : Kind::Consumable;
    SetItem(itemId, table, spriteImage, kind, owned, itemNum, isStorage, true);
}
void HomeItemDetailPopup::SetMaterialItem(std::uint32_t itemId, const TableContainer& table,
                                          const SpriteTable& spriteImage, bool isStorage, std::uint32_t itemNum) {
    engine::List<Item> owned;
    ClientDatabase::MyAccount()->GetMaterialItems(owned);
    SetItem(itemId, table, spriteImage, Kind::Material, owned, itemNum, isStorage, false);
}

void HomeItemDetailPopup::SetItem(std::uint32_t itemId, const TableContainer& table, const SpriteTable& spriteImage,
                                  Kind kind, const engine::List<Item>& owned, std::uint32_t itemNum, bool isStorage,
                                  bool hasLimit) {
    constexpr int limitSize = 24;
    Master::ItemList row{};
    Master::Message desc{};
    const auto descs = table.ItemListDescAccessor();
    if (!table.GetItemList(itemId, row) || !descs || !descs->FindUInt32(row.DescMsgId, desc)) return;
    const auto found = std::ranges::find(owned, itemId, &Item::iID);
    const std::uint32_t count = isStorage && found != owned.end() ? found->num : itemNum;
    possessionText->Object()->SetActive(true);
    possessionText->SetText(
        MessageText(isStorage ? "Msg_MyRoom_10001301" : "Msg_Battle_10023600", engine::FormatText("{0, 4}", count)));
    SetKind(kind);
    SetIcon(row.ThumbnailValue(table.ItemListAccessor()), spriteImage, false);
    nameText->SetText(OstravinsSystemUtil::GetDataName(table, DataCategory::Item, row.NameMsgId, MsgAttribute::Indent));
    std::string text = desc.jaValue(*descs);
    if (hasLimit && row.BringLimit != 0) text += "\n" + MessageText("Msg_MyRoom_10001300", row.BringLimit, limitSize);
    descText->SetText(text);
    ShowWithoutLock();
}

void HomeItemDetailPopup::SetItemDetailWithUnknownCheck(const TableContainer& container, std::uint32_t itemId,
                                                        RewardCategory category, bool isUnknown,
                                                        const SpriteTable& spriteImage) {
    Master::ItemList row{};
    if (!container.GetItemList(itemId, row)) return;
    possessionText->Object()->SetActive(false);
    nameText->SetText(
        OstravinsSystemUtil::GetDataName(container, DataCategory::Item, row.NameMsgId, MsgAttribute::Indent));
    descText->SetText(OstravinsSystemUtil::GetDataDesc(container, DataCategory::Item, row.DescMsgId));
    if (category == RewardCategory::Material) SetKind(Kind::Material);
    if (category == RewardCategory::Special) SetKind(Kind::Special);
    if (category == RewardCategory::ConsumableItem) SetKind(Kind::Consumable);
    SetIcon(row.ThumbnailValue(container.ItemListAccessor()), isUnknown ? nullptr : spriteImage, false);
    sourceListRoot->SetActive(true);
    sourceTitle->SetText(MessageText("Msg_Collection_10001500"));
    sourceListText->SetText(GameMessageUtil::FormatColorMessage(
        MsgColorCode::Green, OstravinsSystemUtil::GetMaterialItemSourceInfo(container, itemId)));
    ShowWithoutLock();
}

// --- runes

void HomeItemDetailPopup::SetSkillRune(const SkillRune& rune, const TableContainer& table,
                                       const SpriteTable& spriteImage,
                                       engine::Callback<void(const SkillRune&)> callback) {
    isInit = false;
    srune = rune;
    possessionText->Object()->SetActive(false);
    Master::SkillRuneList row{};
    table.GetSkillRune(srune.iID, row);
    nameText->SetText(
        OstravinsSystemUtil::GetDataName(table, DataCategory::SkillRune, row.NameMsgID, MsgAttribute::Indent));
    std::string text, picture;
    constexpr int active = 1, passive = 2;
    if (Master::PassiveUpgradeData skill{};
        row.SkillType == passive && table.GetPassiveUpgradeData(row.UniqueSkill, row.SkillLevel, skill)) {
        text = OstravinsSystemUtil::GetPassiveDesc(table, skill);
        picture = skill.IconImageNameValue(table.PassiveUpgradeAccessor());
    }
    if (Master::SkillUpgradeData skill{};
        row.SkillType == active && table.GetSkillUpgradeData(row.UniqueSkill, row.SkillLevel, skill)) {
        text = OstravinsSystemUtil::GetSkillDesc(table, skill);
        picture = skill.IconImageNameValue(table.SkillUpgradeAccessor());
    }
    descText->SetText(text);
    SetKind(Kind::SkillRune);
    SetIcon(picture, spriteImage, true);

    lockText->SetText(MessageText("Msg_Public_10012900"));
    lockText->Object()->SetActive(IsLocked());
    lockButton->Object()->SetActive(true);
    lockButton->OnValueChanged().Clear();
    lockButton->OnValueChanged().Add(engine::Bind(this, [this](bool) { OnLockToggle(); }));
    lockButton->SetIsOn(IsLocked());
    closeCallback = engine::Bind(this, [this, callback = std::move(callback)] { callback(srune); });
    closeButton->Setup(engine::Bind(this, &HomeItemDetailPopup::OnBackKey));
    Open();
    isInit = true;
}

void HomeItemDetailPopup::OnLockToggle() {
    using Ostravins::GameSound;
    constexpr std::uint32_t lockSE = 1100130;
    if (!isInit) return;
    if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) sounds->Request(lockSE);
    LockApi(!IsLocked());
}

void HomeItemDetailPopup::LockApi(bool isLock) {
    using namespace Ostravins::WebApi;
    locking.SendAndStore<Srune::SruneLockResponse>(
        this, [&](auto received, auto failed) { Srune::Lock(srune.srAid, isLock, received, failed); },
        [this](const Srune::SruneLockResponse* answer) {
            if (answer)  // it may hold other runes as well
                for (const auto& changed : answer->srunes)
                    if (changed.srAid == srune.srAid) srune = changed;
            lockText->Object()->SetActive(IsLocked());
            lockButton->SetIsOnQuietly(IsLocked());
        });
}

// --- in a battle

void HomeItemDetailPopup::InitBattle(engine::Action discardCallback, bool isViewOnly) {
    itemIconImage->Object()->SetActive(false);
    runeRect->SetActive(false);
    closeButton->Object()->SetActive(false);
    lockButton->Object()->SetActive(false);
    closeCallback = nullptr;
    battleButtonRoot->SetActive(true);
    battleCloseBtn->SetButtonText(MessageText("Msg_Public_10001700"));
    battleCloseBtn->SetClickSE(1100010);
    battleCloseBtn->Setup(engine::Bind(this, &HomeItemDetailPopup::Close));
    battleDiscardBtn->Object()->SetActive(!isViewOnly);
    battleDiscardBtn->SetButtonText(MessageText("Msg_Battle_10012700"));
    battleDiscardBtn->SetClickSE(1100120);
    battleDiscardBtn->Setup(engine::Bind(this, [this, discardCallback = std::move(discardCallback)] {
        Close();
        discardCallback();
    }));
}

void HomeItemDetailPopup::SetBattleReward(const TableContainer& tableContainer, const SpriteTable& itemSprite,
                                          const SpriteTable& equipTypeSprite, const RewardUtil::RewardData& reward) {
    if (!itemIcon) itemIcon = engine::Build<itemSetIcon>(itemIconRoot, engine::Form::Full);
    itemIcon->SetIcon(tableContainer, itemSprite, equipTypeSprite, reward.ItemId, reward.Category, 1);
    itemIcon->SetActiveFrame(reward.Category == RewardCategory::SkillRune);
    nameText->SetText(OstravinsSystemUtil::Attibute(reward.Name, MsgAttribute::Indent, 0));
    possessionText->Object()->SetActive(true);
    possessionText->SetText(MessageText("Msg_MyRoom_10001301", reward.Amount));
    std::string text = reward.Desc;
    switch (reward.Category) {
        case RewardCategory::Weapon:
        case RewardCategory::Armor:
        case RewardCategory::Accessory: {
            constexpr int lineLength = 15;
            SetKind(Kind::Equipment);
            if (!GameMessageUtil::HasWideLetters(text)) break;
            text.clear();
            for (const std::string& line :
                 GameMessageUtil::SubstringByLength(engine::ReplaceAll(reward.Desc, "\n", ""), lineLength))
                text += (text.empty() ? "" : "\r\n") + line;
            break;
        }
        case RewardCategory::Material: SetKind(Kind::Material); break;
        case RewardCategory::SkillRune: SetKind(Kind::SkillRune); break;
        case RewardCategory::Special: SetKind(Kind::Special); break;
        default: SetKind(Kind::Consumable);
    }
    descText->SetText(text);
}
