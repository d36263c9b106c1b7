#pragma once
// What the operator hears of the game: its troubles, and what players do. Never give them a token or a receipt.

#include "platform_sdk/binding/ServiceManager.h"

enum class DolmServiceLogType : int {
    DolmServiceLogInfo,
    DolmServiceLogWarn,
    DolmServiceLogDebug,
    DolmServiceLogError,
    DolmServiceLogFatal
};

namespace Morvath {

class DolmService : public ServiceOf<native::DolmService, ServiceType::ServiceDolm> {
public:
    using ServiceOf::ServiceOf;
    bool sendDolmLog(DolmServiceLogType logType, const std::string& stabilityValue, const std::string& errorCode,
                     const std::string& message, const std::string& location) {
        return Checked(Native().sendDolmLog({static_cast<int>(logType), stabilityValue, errorCode, message, location}));
    }
};

/// Events are gathered until they are flushed.
class VintrekService : public ServiceOf<native::VintrekService, ServiceType::ServiceVintrek> {
    using Text = const std::string&;
    using Kind = Instance::Kind;

public:
    using ServiceOf::ServiceOf;
    static constexpr const char* VINTREK_MODULE_VERSION = "1.0.0";
    std::string moduleVersion() const { return Native().moduleVersion(); }

    /// The SDK starts, stops and follows the program by itself.
    void startService() {}
    void stopService() {}
    void appTurningForeground() {}
    void appTurningBackground() {}

    std::int32_t getUserState() const { return Native().getUserState(); }
    void setUserState(std::int32_t state) { Native().setUserState(state); }
    void sendProfile(Text aProfile, bool aIsUpdated) {
        Track(Kind::Profile, {aProfile, aIsUpdated ? "true" : "false"});
    }
    void trackCustomizedEvent(Text aEvent, Text aName) { Track(Kind::Customized, {aEvent, aName}); }
    void trackSequentialEvent(Text aSeqValue, Text aSeqName, const StringStringMap& extra = {}) {
        Track(Kind::Sequential, {aSeqValue, aSeqName}, extra.Native());
    }
    void trackPresentSentEvent(Text aContent, Text aMid, Text aTags) {
        Track(Kind::PresentSent, {aContent, aMid, aTags});
    }
    void trackPresentReceivedEventFromUser(Text aContent, Text aMid, Text aTags) {
        Track(Kind::PresentReceivedFromUser, {aContent, aMid, aTags});
    }
    void trackPresentReceivedEventFromAdmin(Text aContent, Text aTags) {
        Track(Kind::PresentReceivedFromAdmin, {aContent, aTags});
    }
    void flushCustomizedEvents() { Native().flush({Kind::Customized}); }
    void flushSequentialEvents() { Native().flush({Kind::Sequential}); }
    void flushPresentSentEvents() { Native().flush({Kind::PresentSent}); }
    void flushPresentReceivedEvents() {
        Native().flush({Kind::PresentReceivedFromUser, Kind::PresentReceivedFromAdmin});
    }
    void flushAllEvents() { Native().flush({}); }

private:
    void Track(Kind kind, std::vector<std::string> values, std::map<std::string, std::string> extra = {}) {
        Native().track({kind, std::move(values), std::move(extra)});
        ThrowPending(Module::Vintrek);
    }
};

}  // namespace Morvath
