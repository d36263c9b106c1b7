#pragma once

#include "platform_sdk/binding/GraphRecords.h"

namespace Morvath {

enum class NetworkRequest_Method : int { HEAD = 1, GET, PUT, POST, DELETE_ };
enum class NetworkResponse_ConnectionType : int {
    UNKNOWN, HTTP1, DEPRECATED_SPDY2, SPDY3, HTTP2, QUIC1_SDPY3, HTTP2_14, HTTP2_15
};
using Body = std::vector<std::uint8_t>;

namespace native {
struct NetworkRequest {
    static constexpr std::int32_t DefaultTimeout = 30;
    NetworkRequest_Method Method = NetworkRequest_Method::GET;
    std::string Url, CustomCacheKey;
    std::map<std::string, std::string> Headers;
    Morvath::Body Body;
    std::int64_t Timeout = DefaultTimeout;  // seconds
    Morvath::CacheLoadControl CacheLoadControl{};
    bool StreamResponse = false, ChunkedUpload = false;
    std::string PreferedCacheKey() const { return CustomCacheKey.empty() ? Url : CustomCacheKey; }
};
struct NetworkResponse {
    std::int32_t Status = 0;
    std::map<std::string, std::string> Headers;
    Morvath::Body Body;
    std::string ErrorMessage;
    bool IsCached = false, IsSucceed = false;
    NetworkResponse_ConnectionType ConnectionType{};
};
}  // namespace native

/// What requests and responses have in common.
template <class Held>
class NetworkMessage : public Record<Held> {
public:
    using Record<Held>::Record;
    using Record<Held>::Native;
    /// A copy; none of them is the message's own.
    StringStringMap getHeaders() const {
        StringStringMap copy;
        copy.Native() = Native().Headers;
        return copy;
    }
    /// "" when it is not there. Names are compared as HTTP does.
    std::string getHeader(const std::string& name) const;
    /// None for an empty one.
    std::optional<Body> getBody() const {
        if (Native().Body.empty()) return std::nullopt;
        return Native().Body;
    }

protected:
    void PutHeader(const std::string& name, const std::string& value);
    void DropHeader(const std::string& name);
};
extern template class NetworkMessage<native::NetworkRequest>;
extern template class NetworkMessage<native::NetworkResponse>;

#define NETWORK_REQUEST_FIELDS(F)                                                 \
    F(NetworkRequest_Method, Method) F(std::string, Url) F(std::int64_t, Timeout) \
    F(std::string, CustomCacheKey) F(Morvath::CacheLoadControl, CacheLoadControl)
#define NETWORK_RESPONSE_FIELDS(F) \
    F(std::int32_t, Status) F(std::string, ErrorMessage) F(NetworkResponse_ConnectionType, ConnectionType)
#define SDK_FLAG_(Name, reader)                   \
    bool reader() const { return Native().Name; } \
    Self set##Name(bool value) { return Native().Name = value, Self(&Native(), false); }

class NetworkRequest : public NetworkMessage<native::NetworkRequest> {
public:
    using Self = NetworkRequest;
    using Method = NetworkRequest_Method;
    using NetworkMessage::NetworkMessage;
    explicit NetworkRequest(const std::string& url) { setUrl(url); }
    static constexpr std::int32_t DEFAULT_TIMEOUT_SECONDS = Held::DefaultTimeout;

    NETWORK_REQUEST_FIELDS(SDK_CHAIN_)
    SDK_FLAG_(StreamResponse, isStreamResponse)
    SDK_FLAG_(ChunkedUpload, isChunkedUpload)
    /// No data leave the body as it is.
    Self setBody(const Body& data) {
        if (!data.empty()) Native().Body = data;
        return Self(&Native(), false);
    }
    Self appendHeader(const std::string& name, const std::string& value) {
        return PutHeader(name, value), Self(&Native(), false);
    }
    Self removeHeader(const std::string& name) { return DropHeader(name), Self(&Native(), false); }
    Self clearHeaders() { return Native().Headers.clear(), Self(&Native(), false); }
    std::string getPreferedCacheKey() const { return Native().PreferedCacheKey(); }
    bool hasCustomCacheKey() const { return !Native().CustomCacheKey.empty(); }
};

class NetworkResponse : public NetworkMessage<native::NetworkResponse> {
public:
    using Self = NetworkResponse;
    using ConnectionType = NetworkResponse_ConnectionType;
    using NetworkMessage::NetworkMessage;
    NETWORK_RESPONSE_FIELDS(SDK_CHAIN_)
    SDK_FLAG_(IsCached, isCached)
    SDK_FLAG_(IsSucceed, isSucceed)
    Self addHeader(const std::string& name, const std::string& value) {
        return PutHeader(name, value), Self(&Native(), false);
    }
};

}  // namespace Morvath
