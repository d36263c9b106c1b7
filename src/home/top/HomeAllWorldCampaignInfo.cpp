#include "home/top/HomeAllWorldCampaignInfo.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(HomeAllWorldCampaignObject)
REGISTER_COMPONENT(HomeAllWorldCampaignInfo)

using Quon::TimeBase;

namespace {
constexpr float showTime = 3;
constexpr float smallBaseHeight = 64;
constexpr int prefixSize = 14, timerSize = 16;

bool IsOpenCampaign(const HomeAllWorldCampaignInfo::Row& row, std::int64_t now) {
    return TimeBase::GetDateTimeFromUnixTime(row.StartTime) <= now;
}
bool IsClosedCampaign(const HomeAllWorldCampaignInfo::Row& row, std::int64_t now) {
    return TimeBase::GetDateTimeFromUnixTime(row.EndTime) < now;
}
}  // namespace

// --- a slot

void HomeAllWorldCampaignObject::Setup(const Row& row, const TableContainer& tables, InfoType type,
                                       const SpriteTable& iconSprites) {
    const bool isSmall = type == InfoType::Small;
    const auto* sheet = tables.Sheet<Row>();
    bg->SetImageSprite(row.bgNameValue(sheet) + (isSmall ? "_01" : "_02"));
    engine::SpritePtr sprite;
    if (iconSprites) iconSprites->GetSpriteAndMaterial(row.IconNameValue(sheet), sprite, icon->material);
    icon->SetSprite(sprite);
    if (const auto& texts = tables.CampaignDescAccessor())
        descText->SetText(GameMessageUtil::GetMessage(*texts, isSmall ? row.DescMsgId1 : row.DescMsgId2));
    if (isSmall)
        bg->Object()->SetSizeDelta({bg->Object()->SizeDelta().x, descText->PreferredHeight() + smallBaseHeight});
    limit = TimeBase::GetDateTimeFromUnixTime(row.EndTime);
}

void HomeAllWorldCampaignObject::UpdateTimer(std::int64_t nowTicks) {
    if (!timeText) return;
    timeText->Object()->SetActive(IsEndInSight(limit - nowTicks));
    timeText->SetText(GetTimerText(limit - nowTicks));
}

std::string HomeAllWorldCampaignObject::GetTimerText(std::int64_t restTicks) {
    const std::int64_t seconds = std::max<std::int64_t>(restTicks, 0) / engine::TicksPerSecond;
    const auto part = [](const char* name, std::int64_t value) { return MessageText(name, value); };
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    std::string rest;
    if (seconds >= day) rest = part("Msg_Guild_10009200", seconds / day);
    else if (seconds >= hour)
        rest = part("Msg_Guild_10009300", seconds / hour) + part("Msg_Guild_10009400", seconds % hour / minute);
    else if (seconds >= minute) rest = part("Msg_Guild_10009400", seconds / minute);
    else rest = part("Msg_Public_10002604", seconds);
    return GameMessageUtil::GetSizeAdjustMessage(MessageText("Msg_Guild_10009100"), prefixSize) +
           GameMessageUtil::GetSizeAdjustMessage(rest, timerSize);
}

// --- all of them

void HomeAllWorldCampaignInfo::SetCampaign(const TableContainer& tables, SpriteTable icons) {
    tableContainer = &tables;
    iconSprites = std::move(icons);
    openCampaigns.clear();
    scheduledOpenCampaigns = tables.All<Row>();
    std::erase_if(scheduledOpenCampaigns, [](const Row& row) { return row.UIFlags != 0 || row.IsActive != 1; });
    UpdateCampaigns(AppDelegator::Instance()->ServerTime());
    SetUpObjects();
}

void HomeAllWorldCampaignInfo::ShowCampaign() {
    Object()->SetActive(true);
    firstIndex = 0;
    UpdateLogic();
}

bool HomeAllWorldCampaignInfo::UpdateCampaigns(std::int64_t now) {
    bool hasChanged = false;
    for (std::size_t i = openCampaigns.size(); i-- > 0;) {
        if (!IsClosedCampaign(openCampaigns[i], now)) continue;
        // The slots go round, so one before the first may be in the last of them.
        const std::size_t slot = (i + openCampaigns.size() - firstIndex) % openCampaigns.size();
        if (slot < campaignObjects.size()) hasChanged = true;
        else if (i < firstIndex) --firstIndex;
        openCampaigns.erase(openCampaigns.begin() + static_cast<std::ptrdiff_t>(i));
        if (firstIndex >= openCampaigns.size()) firstIndex = 0;
    }
    std::erase_if(scheduledOpenCampaigns, [&](const Row& row) {
        if (IsClosedCampaign(row, now)) return true;
        if (!IsOpenCampaign(row, now)) return false;
        openCampaigns.push_back(row);
        return hasChanged = true;
    });
    return hasChanged;
}

void HomeAllWorldCampaignInfo::SetUpObjects() {
    std::ranges::stable_sort(openCampaigns, {}, &Row::EndTime);
    firstIndex = 0;
    timeDt = 0;
    for (std::size_t i = 0; i < campaignObjects.size(); ++i)
        campaignObjects[i]->Object()->SetActive(i < openCampaigns.size());
    SetupCampaignObject();
}

void HomeAllWorldCampaignInfo::SetupCampaignObject() {
    for (std::size_t i = 0; i < std::min(campaignObjects.size(), openCampaigns.size()); ++i)
        campaignObjects[i]->Setup(
            openCampaigns[(i + firstIndex) % openCampaigns.size()], *tableContainer, type, iconSprites);
}

void HomeAllWorldCampaignInfo::SwitchShowCampaign() {
    firstIndex = (firstIndex + 1) % openCampaigns.size();
    SetupCampaignObject();
}

void HomeAllWorldCampaignInfo::UpdateLogic() {
    if (!Object()->IsActive() || (openCampaigns.empty() && scheduledOpenCampaigns.empty())) return;
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    if (UpdateCampaigns(now)) {
        SetUpObjects();
    } else if (openCampaigns.size() > campaignObjects.size()) {
        timeDt += engine::Clock::Get().DeltaSeconds();
        if (timeDt > showTime) {
            timeDt = 0;
            SwitchShowCampaign();
        }
    }
    if (type == InfoType::Large && !campaignObjects.empty()) campaignObjects.front()->UpdateTimer(now);
}
