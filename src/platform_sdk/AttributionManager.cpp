#include "platform_sdk/AttributionManager.h"

#include <cmath>
#include <cstdlib>

#include "engine/Device.h"
#include "engine/Log.h"
#include "engine/Strings.h"

namespace {

constexpr const char* eventTypes[] = {
    "registration",    "complete_making_character", "complete_tutorial", "complete_drink", "clear_1st_quest",
    "open_quest_area", "achieve_level10",           "clear_OR1",         "pay_user"};

struct LevelUpEventInfo {
    int TargetLevel;
    AttributionManager::EventType EventType;
};
constexpr LevelUpEventInfo levelupEventTypes[] = {
    {5, AttributionManager::EventType::JobLevel5}, {10, AttributionManager::EventType::JobLevel10}};

/// Stores group the digits of a price as its country does: "1,200". What is no price is 0.
double Revenue(std::string price) {
    for (std::size_t at = price.find(','); at != price.npos; at = price.find(',', at)) {
        const std::size_t end = std::min(price.find_first_not_of("0123456789", at + 1), price.size());
        if (at == 0 || end - at != 4) return 0;
        price.erase(at, 1);
    }
    double value = 0;
    return engine::ParseNumber(price, value) && std::isfinite(value) ? value : 0;
}

/// The account belongs to a deployment.
std::string Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}
std::string AdvertiserId() { return Setting("OSTRAVINS_ATTRIBUTION_ID"); }
std::string ConversionKey() { return Setting("OSTRAVINS_ATTRIBUTION_KEY"); }
std::string PackageName() { return engine::Device::Get().packageName; }

}  // namespace

void AttributionManager::Report(Event event) {
    engine::LogInfo("attribution: " + event.name);
    if (service) service->MeasureEvent(event);
}

void AttributionManager::Init() {
    engine::LogInfo("attribution: start");
    if (service) {
        service->Start(AdvertiserId(), ConversionKey());
        service->SetPackageName(PackageName());
    }
    MeasureSession();
}

void AttributionManager::MeasureSession() {
    engine::LogInfo("attribution: session");
    if (service) service->MeasureSession();
}

void AttributionManager::MeasureEvent(EventType eventType) {
    const auto index = static_cast<std::size_t>(eventType);
    if (index < std::size(eventTypes)) Report({eventTypes[index]});
}

void AttributionManager::MeasureLevelup(int level, int prevLevel) {
    engine::LogInfo("attribution: level " + std::to_string(level) + " after " + std::to_string(prevLevel));
    for (const LevelUpEventInfo& info : levelupEventTypes) {
        if (level < info.TargetLevel) return;
        if (prevLevel < info.TargetLevel) MeasureEvent(info.EventType);
    }
}

void AttributionManager::MeasurePurchaseEvent(const std::string& payValue, const std::string& currencyCode) {
    Report({"purchase", Revenue(payValue), currencyCode});
    MeasureEvent(EventType::Billing);
}
