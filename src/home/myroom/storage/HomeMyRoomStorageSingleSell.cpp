#include "home/myroom/storage/HomeMyRoomStorageSingleSell.h"

#include <algorithm>

#include "engine/Assets.h"
#include "engine/Translated.h"
#include "engine/Tween.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/CountSlider.h"
#include "home/myroom/storage/HomeStorageItemListItem.h"
#include "home/town/HomeShare.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Item.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomStorageSingleSell", HomeMyRoomStorageSingleSell)

using Ostravins::GameSound, Ostravins::OstravinsSystemUtil;

namespace {
constexpr int endSize = 25, chosenSize = 35;
std::string Sized(std::uint32_t number, int size) {
    return GameMessageUtil::GetSizeAdjustMessage(std::to_string(number), static_cast<std::uint32_t>(size));
}
void PlaySound(GameSound::PlayerType type, std::uint32_t sound) {
    if (auto* player = GameSound::FindSoundPlayer(type)) player->Request(sound);
}
}  // namespace

void HomeMyRoomStorageSingleSell::Init(SceneHome* homeScene, engine::Action refresh,
                                       const std::shared_ptr<engine::Template>& iconPrefab) {
    home = homeScene;
    initAction = std::move(refresh);
    ShowView(true);
    subTitle->SetText(MessageText("Msg_MyRoom_10007700"));
    sellItem->SellItemInit(iconPrefab);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gold, 0, sprite, material);
    coin->SetSprite(std::move(sprite));
    coin->material = std::move(material);
    CountSlider::Bind(slider, minus, plus, engine::Bind(this, &HomeMyRoomStorageSingleSell::OnChangeValue));
    cancelButton->SetButtonText(MessageText("Msg_Public_10008800"));
    cancelButton->Setup(engine::Bind(this, [this] { Close(nullptr); }));
    okButton->SetButtonText(MessageText("Msg_Public_10000100"));
    okButton->Setup(engine::Bind(this, [this] { ChangeWindow(false); }));
    yesButton->SetButtonText(MessageText("Msg_Public_10000200"));
    yesButton->Setup(engine::Bind(this, &HomeMyRoomStorageSingleSell::SellItem));
    noButton->SetButtonText(MessageText("Msg_Public_10000300"));
    noButton->Setup(engine::Bind(this, [this] { ChangeWindow(true); }));
}

bool HomeMyRoomStorageSingleSell::SetItemData(std::uint32_t itemId) {
    using Ostravins::ItemCategory;
    engine::List<Ostravins::WebApi::Container::Item> owned;
    Ostravins::Database::ClientDatabase::MyAccount()->GetItems(owned);
    const auto found = std::ranges::find(owned, itemId, &Ostravins::WebApi::Container::Item::iID);
    const TableContainer& tables = *HomeShare::Tables();
    if (found == owned.end() || found->num == 0 || !tables.GetItemList(itemId, itemRow)) return false;
    item = *found;
    ShowView(true);
    CountSlider::SetMost(slider, minus, plus, item.num);
    const auto end = [](std::uint32_t number) {
        return MessageText("Msg_MyRoom_10007901", GameMessageUtil::GetAccsentMessage(Sized(number, endSize)));
    };
    minText->SetText(end(1));
    maxText->SetText(end(item.num));
    selectText->SetText(MessageText("Msg_MyRoom_10007900", Sized(1, chosenSize)));
    SetTotalGold(itemRow.SellPrice, 1);
    const std::string name = OstravinsSystemUtil::GetDataName(
        tables, Ostravins::DataCategory::Item, itemRow.NameMsgId, Ostravins::MsgAttribute::Indent);
    sellItem->SetBgFrame(static_cast<ItemCategory>(itemRow.Category));
    sellItem->SetIconItem(home, itemId, static_cast<ItemCategory>(itemRow.Category), name);
    itemNameText->SetText(name);
    ownedText->SetText(MessageText("Msg_MyRoom_10007800", item.num));
    return true;
}

void HomeMyRoomStorageSingleSell::SetTotalGold(std::uint32_t price, std::uint32_t count) {
    num = count;
    gold = price * count;
    totalGold->SetText(engine::FormatText("{0:#,#}", gold));
}

void HomeMyRoomStorageSingleSell::OnChangeValue(std::uint32_t value) {
    if (!IsOpen()) return;
    selectText->SetText(MessageText("Msg_MyRoom_10007900", Sized(value, chosenSize)));
    SetTotalGold(itemRow.SellPrice, value);
    PlaySound(GameSound::PlayerType::Common, se);
}

void HomeMyRoomStorageSingleSell::ShowView(bool isSelect) {
    sellSelect->SetActive(isSelect);
    check->SetActive(!isSelect);
    subTitle->Object()->SetActive(isSelect);
    ownedText->Object()->SetActive(isSelect);
    bg->Object()->SetSizeDelta(isSelect ? bgDefSize : bgCompSize);
    title->SetText(MessageText(isSelect ? "Msg_MyRoom_10007600" : "Msg_MyRoom_10008100"));
    sellItem->Object()->SetAnchoredPosition(isSelect ? selectPos : checkPos);
    if (!isSelect) SetCheck();
}

void HomeMyRoomStorageSingleSell::SetCheck() {
    checkCount->SetText(MessageText("Msg_MyRoom_10008200", num, chosenSize));
    checkTop->SetText(MessageText("Msg_MyRoom_10008300"));
    checkGold->SetText(MessageText("Msg_MyRoom_10008301", gold));
    checkBottom->SetText(MessageText("Msg_MyRoom_10008302"));
}

void HomeMyRoomStorageSingleSell::Open(engine::Action onBackKey) {
    scaling.OpenOver(Object(), scaleObj, std::move(onBackKey));
}

void HomeMyRoomStorageSingleSell::Close(engine::Action callback) { scaling.Close(std::move(callback)); }

void HomeMyRoomStorageSingleSell::ChangeWindow(bool isSelect) {
    constexpr double duration = 0.1;
    engine::CompleteTweensOf(scaleObj);
    engine::Play(engine::Scale(scaleObj, {0, 0, 0}, duration).OnComplete(engine::Bind(this, [this, isSelect] {
        ShowView(isSelect);
        engine::Play(engine::Scale(scaleObj, {1, 1, 1}, duration));
    })));
}

void HomeMyRoomStorageSingleSell::SellItem() {
    using Answer = Ostravins::WebApi::Item::ItemSellResponse;
    if (sale.IsWaiting() || !IsOpen()) return;  // a second press while it closes would sell again
    sale.SendAndStore<Answer>(
        this,
        [this](auto received, auto failed) { Ostravins::WebApi::Item::Sell({item.iID}, {num}, received, failed); },
        [this](const Answer* answer) {
            if (!answer) return;
            PlaySound(GameSound::PlayerType::Battle, sellSE);
            Close(initAction);  // which sets it up anew
        },
        [] {
            CommonUI::Instance()->SetFixedDialogRoot();
            CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                engine::Translated("error"), engine::Translated("item/sell"), "OK", nullptr);
            return true;
        });
}
