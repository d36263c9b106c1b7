#include "home/myroom/storage/HomeMyRoomStoragePouchSelect.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "home/myroom/storage/HomeMyRoomItemStorage.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Item.h"

REGISTER_COMPONENT(HomeMyRoomStoragePouchSelect)

void HomeMyRoomStoragePouchSelect::Init(SceneHome* homeScene) {
    home = homeScene;
    entryButton->SetButtonText(MessageText("Msg_MyRoom_10004500"));
    entryButton->Setup(engine::Bind(this, [this] {
        std::vector<Item> items;
        for (const SelectPouchInItem& chosen : PouchInItems()) items.push_back(chosen.item);
        SetPouchItem(items);
    }));
    SetPouchInItems({});
    Reset();
}

void HomeMyRoomStoragePouchSelect::SetResetButton(engine::Action resetAction) {
    resetButton->SetButtonText(MessageText("Msg_MyRoom_10004600"));
    resetButton->Setup(engine::Bind(this, [resetAction = std::move(resetAction)] { resetAction(); }));
}

void HomeMyRoomStoragePouchSelect::SetSelectNum(int count) {
    constexpr int countSize = 25, mostSize = 20;
    selectNum->SetText(
        GameMessageUtil::GetFractionMessage(std::to_string(count), countSize, std::to_string(MaxSlot), mostSize));
}

void HomeMyRoomStoragePouchSelect::SetActiveResetbutton(int count) {
    for (FlipButton* button : {resetButton.Get(), entryButton.Get()})
        CommonUIHeader::SetButtonEnable(button, count > 0);
}

void HomeMyRoomStoragePouchSelect::Reset() {
    SetSelectNum(0);
    SetActiveResetbutton(0);
}

void HomeMyRoomStoragePouchSelect::SetPouchItem(const std::vector<Item>& items) {
    using Answer = Ostravins::WebApi::Item::ItemSetBagResponse;
    if (call.IsWaiting()) return;
    engine::List<Item> stock;
    Ostravins::Database::ClientDatabase::MyAccount()->GetItems(stock);
    engine::List<std::uint32_t> ids(std::size_t{MaxSlot}), counts(std::size_t{MaxSlot});
    for (std::size_t i = 0; i < std::min<std::size_t>(items.size(), MaxSlot); ++i) {
        const auto [id, count] = std::pair(items[i].iID, items[i].num);
        const auto stored = std::ranges::find(stock, id, &Item::iID);
        Ostravins::Master::ItemList row;
        if (id == 0 || stored == stock.end()) {  // all there is of it lies in the pouch already
            ids[i] = id, counts[i] = count;
        } else if (home->TableContainer()->GetItemList(id, row)) {
            const std::uint32_t limit = row.BringLimit;
            ids[i] = id;
            counts[i] = count >= limit ? limit : stored->num != 0 ? std::min(stored->num, limit) : count;
        }
    }
    call.SendAndStore<Answer>(
        this, [&](auto received, auto failed) { Ostravins::WebApi::Item::SetBag(ids, counts, received, failed); },
        [this](const Answer*) { home->ReturnUILevel(); });
}
