#pragma once

#include <memory>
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

    /// Where reports go.
    class Service {
    public:
        virtual ~Service() = default;
        virtual void Start(const std::string& advertiserId, const std::string& conversionKey) = 0;
        virtual void SetPackageName(const std::string& name) = 0;
        virtual void MeasureSession() = 0;
        virtual void MeasureEvent(const Event& event) = 0;
    };

    static void Init();
    static void MeasureSession();
    static void MeasureEvent(EventType eventType);
    /// Each threshold that was crossed.
    static void MeasureLevelup(int level, int prevLevel);
    static void MeasurePurchaseEvent(const std::string& payValue, const std::string& currencyCode);

    /// Without a service the reports end here.
    static void SetService(std::shared_ptr<Service> value) { service = std::move(value); }

private:
    static void Report(Event event);
    static inline std::shared_ptr<Service> service;
};
