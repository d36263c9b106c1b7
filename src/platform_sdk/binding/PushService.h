/*
 * Passes push requests of the game to the SDK's push service. A request wraps its callback with
 * AwaitAnswer, where the delivery chooses the thread of the answer, and hands the result to the
 * native service; the device token and the version are returned directly instead. DeviceTokenExtra
 * gathers a limited number of texts and numbers to send with a registration.
 */
#pragma once

#include "platform_sdk/binding/ServiceManager.h"

namespace Morvath {

// The values are explicit because they are not continuous: after -1538 comes -1552.
enum class PushError : int {
    PushInvalidParameterError = -1536,
    PushInternalServerError = -1537,
    PushServiceUnavailableError = -1538,
    PushInvalidResponseFormatError = -1552
};

/// Values that go with the registration of a device.
class DeviceTokenExtra : public Record<native::DeviceTokenExtra> {
public:
    using Record::Record;
    SDK_COMPARISON(DeviceTokenExtra)
    static constexpr std::int32_t TEXT_SIZE = 10, VALUE_SIZE = 10;

    // A view of the record's own vector, not a copy; it must not be used after the record is gone.
    StringList texts() const { return StringList(&Native().Texts, false); }
    IntList values() const { return IntList(&Native().Values, false); }
    /// False: there are as many as can be.
    bool setText(const std::string& value) { return Put(Native().Texts, value, TEXT_SIZE); }
    // Appends, in spite of its name: after ten values the eleventh call returns false and changes
    // nothing. Texts are counted apart from values.
    bool setValue(std::int32_t value) { return Put(Native().Values, value, VALUE_SIZE); }
    // Writes into the native object that this proxy already points at, so other views of it see
    // the change. Assignment would turn the proxy to another object instead. The result is a view
    // of this same object.
    DeviceTokenExtra CopyData(const DeviceTokenExtra& rhs) {
        Native() = rhs.Native();
        return DeviceTokenExtra(&Native(), false);
    }
    // One static object stands for null, and each call returns a view of it. Don't fill it: the
    // content would show in every later Null().
    static DeviceTokenExtra Null() {
        static native::DeviceTokenExtra null;
        return DeviceTokenExtra(&null, false);
    }
    // Compares addresses, not content. A newly made, empty DeviceTokenExtra is not null, and
    // neither is a copy of a null one, because copying makes a new native object.
    bool isNull() const { return getCPtr(this) == getCPtr(&static_cast<const DeviceTokenExtra&>(Null())); }

private:
    template <class T>
    static bool Put(std::vector<T>& list, const T& value, std::int32_t room) {
        // Checked before the push, so the list never grows past room by this way: at size 10 with
        // room 10 the value is refused.
        if (list.size() >= static_cast<std::size_t>(room)) return false;
        list.push_back(value);
        return true;
    }
};

/// Messages to the device while the game is closed.
class PushService : public ServiceOf<native::PushService, ServiceType::ServicePush> {
public:
    enum class PushServiceErrors : int { EmptyDeviceTokenError = -62976, InvalidCredentialError = -62977 };
    using RegisterDeviceTokenCallbackDelegate = DoneDelegate;
    using SetPushStatusCallbackDelegate = DoneDelegate;
    using GetPushStatusCallbackDelegate = CallbackDelegate<bool, PushStatus, std::optional<Error>>;
    using GetPushExtendedStatusCallbackDelegate =
        CallbackDelegate<bool, PushStatus /* status */, PushStatus /* nightStatus */, std::optional<Error>>;

    using ServiceOf::ServiceOf;
    // Throws when extras was released, since Native() finds no object behind it.
    void registerDeviceToken(RegisterDeviceTokenCallbackDelegate callback, const DeviceTokenExtra& extras,
                             Delivery delivery) {
        Native().registerDeviceToken(AwaitAnswer<PushService>(std::move(callback), delivery), &extras.Native());
        // The module must be named: by default ThrowPending looks into the slot of Morvath, and an
        // error of the push plugin would stay behind in its own.
        ThrowPending(Module::MorvathPushPlugin);
    }
    void registerDeviceToken(RegisterDeviceTokenCallbackDelegate callback, Delivery delivery) {
        Native().registerDeviceToken(AwaitAnswer<PushService>(std::move(callback), delivery), nullptr);
    }
    void setPushStatus(PushStatus status, SetPushStatusCallbackDelegate callback, Delivery delivery) {
        Native().setPushStatus(status, AwaitAnswer<PushService>(std::move(callback), delivery));
    }
    void setPushNightStatus(PushStatus status, SetPushStatusCallbackDelegate callback, Delivery delivery) {
        Native().setPushNightStatus(status, AwaitAnswer<PushService>(std::move(callback), delivery));
    }
    void getPushStatus(GetPushStatusCallbackDelegate callback, Delivery delivery) {
        Native().getPushStatus(AwaitAnswer<PushService>(std::move(callback), delivery));
    }
    void getPushExtendedStatus(GetPushExtendedStatusCallbackDelegate callback, Delivery delivery) {
        Native().getPushExtendedStatus(AwaitAnswer<PushService>(std::move(callback), delivery));
    }
    /// Whoever has it can send to this device: never log it.
    std::string getDeviceToken() const { return Native().getDeviceToken(); }
    std::string moduleVersion() const { return Native().moduleVersion(); }
};

}  // namespace Morvath
