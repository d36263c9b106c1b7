#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

class TableContainer;

namespace Ostravins {

namespace Master {
struct GachaNormalSetting;
}

enum class GachaType : std::uint8_t { Normal, SelectGacha };
enum class GachaViewType : std::uint8_t { Avatar, Equipment, Top };

/// The number under which the server offers a menu: its gacha, and its place there.
struct GachaMenuId {
    std::uint32_t gachaId;
    std::uint16_t menuId;
    explicit constexpr GachaMenuId(std::int64_t gmID)
        : gachaId(static_cast<std::uint32_t>(gmID >> 16)), menuId(static_cast<std::uint16_t>(gmID & 15)) {}
};

/// A page that praises what can be drawn.
struct GachaViewData {
    std::uint8_t ViewType = 0;
    std::uint32_t AvaterImage = 0;
    std::uint8_t ItemCategory = 0;
    std::uint32_t ItemId = 0;
    std::uint8_t FrameUiIndex = 0;
    std::string BgUiName;
    bool IsType(GachaViewType type) const { return ViewType == static_cast<std::uint8_t>(type); }
};

/// A way to draw and its price.
struct GachaExecuteButtonData {
    std::int64_t GachaId = 0;  // as the server names the menu
    std::uint8_t GachaType = 0;
    std::uint8_t ExecuteCount = 0;
    std::uint32_t NeedCount = 0;
    std::uint32_t RequireTicketID = 0;  // 0: it costs crystals
    std::uint8_t SpeechBalloonColorId = 0;
    std::string SpeechBalloonMessage;
    bool IsEnable = false;
};

/// What a gacha shows together: pages and buttons.
struct GachaData {
    std::int64_t Id = 0;
    std::uint32_t GachaId = 0;
    std::uint16_t MenuId = 0;
    std::int16_t SortNo = 0;
    std::string InformationPath, ProbabilityPath;
    std::uint8_t SelectButtonID = 0, TitleColorID = 0;
    std::int8_t IsPaymentRestrict = 0, IsDailyFreePass = 0;
    std::uint32_t MsgCaptionID = 0, HeadlineMessageID = 0, EventStartDateTime = 0, EventEndDateTime = 0;
    std::vector<GachaViewData> ViewDatas;
    std::vector<GachaExecuteButtonData> ButtonDatas;
    bool IsEnable = true;
};

/// One gacha, from its rows: a normal one has a single selection, the others one for each that the player may choose.
class GachaDataMng {
public:
    void Add(const TableContainer& container, const Master::GachaNormalSetting& addData);
    bool IsSelect() const { return gachaType == static_cast<std::uint8_t>(GachaType::SelectGacha); }
    std::uint8_t Type() const { return gachaType; }
    int Count() const { return static_cast<int>(data.size()); }
    /// An empty one for a number that isn't there.
    const GachaData& Get(int index) const;

private:
    std::map<int, GachaData> data;
    std::uint8_t gachaType = 0;
};

}  // namespace Ostravins
