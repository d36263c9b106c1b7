#pragma once

#include <functional>
#include <string>

/// Tells an install-attribution service of the milestones that players reach.
class AttributionManager {
public:
    enum class EventType : int {
        AppStart,
        CharaMakeFinish,
        WorldTutorialFinish,
        DrinkTutorialFinish,
        FirstQuestFinish,
        JobLevel5,
        JobLevel10,
        OR1Clear,
        Billing
    };
    struct Event {
        std::string name;
        double revenue = 0;
        std::string currencyCode;
    };

    static void Init();
    static void MeasureSession();
    static void MeasureEvent(EventType eventType);
    /// Each threshold that was crossed.
    static void MeasureLevelup(int level, int prevLevel);
    static void MeasurePurchaseEvent(const std::string& payValue, const std::string& currencyCode);

    /// Where reports go. Without a service they end here.
    static void SetService(std::function<void(const Event&)> value) { service = std::move(value); }

private:
    static void Report(Event event);
    static inline std::function<void(const Event&)> service;
};
