#include "gameplay_common/Pouch.h"

#include <algorithm>
#include <vector>

#include "gameplay_common/ServerCall.h"
#include "home/town/HomeShare.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Item.h"

void Ostravins::FillPouch() {
    constexpr std::size_t mostSlots = 5;
    const auto* account = Database::ClientDatabase::MyAccount();
    engine::List<WebApi::Container::PortableItem> pouch;
    engine::List<WebApi::Container::Item> stock;
    if (!account->GetPortableItems(pouch) || !account->GetItems(stock)) return;
    std::vector<std::uint32_t> ids;
    bool hasRoom = false;
    for (const auto& packed : pouch) {
        if (packed.slot >= mostSlots) continue;
        ids.resize(std::max<std::size_t>(ids.size(), packed.slot + 1));
        ids[packed.slot] = packed.iID;
        const auto stored = std::ranges::find(stock, packed.iID, &WebApi::Container::Item::iID);
        Master::ItemList row;
        hasRoom |= stored != stock.end() && stored->num > 0 && HomeShare::Tables()->GetItemList(packed.iID, row) &&
                   packed.num < row.BringLimit;
    }
    if (!hasRoom) return;
    ServerCall::AskAndStore<WebApi::Item::ItemFullBagResponse>([&](auto received, auto failed) {
        WebApi::Item::FullBag(ids, received, failed);
    });
}
