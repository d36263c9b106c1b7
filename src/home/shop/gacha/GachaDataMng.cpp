/*
 * Builds the selections of one gacha out of its setting rows. Add takes the rows one by one: the
 * first row of a selection makes it, with its texts, pages and buttons, and a later row for the
 * same number adds another crystal button. The pages are read before the buttons, because a page
 * can switch the selection off and the buttons copy that state. Get then finds a selection by its
 * number.
 */
#include "home/shop/gacha/GachaDataMng.h"

#include "gameplay_common/GameMessageUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"

namespace Ostravins {

namespace {

using Master::GachaNormalSetting;

// The 0 in the place of the ticket ID marks the price as crystals; the draw button and the
// confirmation both choose by it.
GachaExecuteButtonData CrystalButton(const GachaNormalSetting& row, bool isEnable) {
    return {static_cast<std::int64_t>(row.Id),
            row.GachaType,
            row.ExecuteCount,
            row.RequireCrystal,
            0,
            row.CrystalSpeechBalloonColorID,
            GameMessageUtil::GetMessage(row.CrystalSpeechBalloonMessageID),
            isEnable};
}

GachaExecuteButtonData TicketButton(const GachaNormalSetting& row, bool isEnable) {
    return {static_cast<std::int64_t>(row.Id),
            row.GachaType,
            row.ExecuteCount,
            row.RequireTicketNum,
            row.RequireTicketID,
            row.TicketSpeechBalloonColorID,
            GameMessageUtil::GetMessage(row.TicketSpeechBalloonMessageID),
            isEnable};
}

// The type column sets the number of pages. With three types and one background, the second and
// third page get an empty background name.
void AddPages(const TableContainer& container, const GachaNormalSetting& row, GachaData& selection) {
    // Columns may be shorter than the first.
    const auto at = [](const auto& column, std::size_t i) {
        return i < column.size() ? column[i] : typename std::decay_t<decltype(column)>::value_type{};
    };
    const auto& sheet = container.GachaNormalViewListAccessor();
    for (const std::uint32_t viewId : row.PageViewIDValue(container.GachaNormalSettingAccessor())) {
        Master::GachaNormalViewList view;
        // A view ID without a row is left out, and the pages after it move up.
        if (!container.GetGachaNormalViewList(viewId, view)) continue;
        const auto types = view.TypeValue(sheet), categories = view.RecommendItemCategoryValue(sheet),
                   frames = view.FrameUiImageValue(sheet);
        const auto avatars = view.AvaterImageValue(sheet), items = view.RecommendItemIDValue(sheet);
        const auto backgrounds = view.BackgroundUiImageValue(sheet);
        for (std::size_t i = 0; i < types.size(); ++i) {
            selection.ViewDatas.push_back(
                {types[i], at(avatars, i), at(categories, i), at(items, i), at(frames, i), at(backgrounds, i)});
            // One Top page is enough to switch the whole selection off, wherever it stands in the
            // list.
            if (selection.ViewDatas.back().IsType(GachaViewType::Top)) selection.IsEnable = false;
        }
    }
}

}  // namespace

void GachaDataMng::Add(const TableContainer& container, const GachaNormalSetting& addData) {
    gachaType = addData.GachaType;
    // IsSelect reads the gachaType set just above. A normal gacha puts its rows under 0, so they
    // share one selection; a SelectGacha with SelectNum 0, 1, 1 gets two, the second with an added
    // button.
    const int key = IsSelect() ? addData.SelectNum : 0;
    if (const auto known = data.find(key); known != data.end()) {
        // The pages, texts and ticket columns of such a row are not read.
        known->second.ButtonDatas.push_back(CrystalButton(addData, known->second.IsEnable));
        return;
    }
    GachaData selection{
        .Id = static_cast<std::int64_t>(addData.Id),
        .GachaId = addData.gachaId,
        .MenuId = addData.menuId,
        .SortNo = addData.SortNo,
        .InformationPath = addData.InformationPathValue(container.GachaNormalSettingAccessor()),
        .ProbabilityPath = addData.ProbabilityPathValue(container.GachaNormalSettingAccessor()),
        .SelectButtonID = addData.SelectButtonID,
        .TitleColorID = addData.TitleColorID,
        .IsPaymentRestrict = addData.IsPaymentRestrict,
        .IsDailyFreePass = addData.IsDailyFreePass,
        .MsgCaptionID = addData.MsgCaptionID,
        .HeadlineMessageID = addData.HeadlineMessageID,
        .EventStartDateTime = addData.EventStartDateTime,
        .EventEndDateTime = addData.EventEndDateTime};
    AddPages(container, addData, selection);
    const bool hasTicket = addData.RequireTicketID != 0 && addData.RequireTicketNum != 0;
    if (hasTicket) selection.ButtonDatas.push_back(TicketButton(addData, selection.IsEnable));
    // A ticket row that also has a crystal price gets both buttons, the ticket first. Without a
    // ticket the crystal button comes even at price 0, so a new selection has at least one button.
    if (!hasTicket || addData.RequireCrystal != 0)
        selection.ButtonDatas.push_back(CrystalButton(addData, selection.IsEnable));
    data.emplace(key, std::move(selection));
}

// The index is the map's key, not a position: a caller that counts from 0 to Count() - 1 finds
// every selection only if SelectNum runs that way too.
const GachaData& GachaDataMng::Get(int index) const {
    // Static, because a reference to it is returned and must outlive the call.
    static const GachaData none;
    const auto found = data.find(index);
    return found == data.end() ? none : found->second;
}

}  // namespace Ostravins
