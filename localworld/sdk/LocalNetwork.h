#pragma once

#include "engine/Http.h"
#include "localworld/sdk/SdkThread.h"

namespace localworld {

/// The SDK's HTTP, over the engine's. The main thread asks and looks for what has come; answers go out on the
/// publisher's thread.
class LocalNetwork : public Morvath::native::NetworkManager {
    using Request = Morvath::native::NetworkRequest;
    using Response = Morvath::native::NetworkResponse;
    using Answer = Morvath::native::Answer<const Response*>;

public:
    explicit LocalNetwork(SdkThread& thread) : thread(thread) {}
    void setTimeout(std::int32_t seconds) override { timeout = seconds; }
    std::int32_t send(const Request& request, Answer answer) override;
    void setDataDelegate(Morvath::native::DataDelegate value) override { delegate = std::move(value); }
    void setDebugLevel(Morvath::DebugLevel level) override { thread.SetDebugLevel(level); }

    std::int64_t CacheSize() const;
    std::int64_t MaxCacheSize() const { return maxCacheSize; }
    void SetMaxCacheSize(std::int64_t bytes);
    void ClearCache() { cache.clear(); }

private:
    struct Exchange {
        std::uint32_t id = 0;
        Request request;
        Answer answer{};
        engine::HttpRequestPtr http;
    };
    void Await(std::shared_ptr<const Exchange> exchange);
    void Deliver(const Exchange& exchange, Response response);
    void Keep(const std::string& cacheKey, const Response& response);

    SdkThread& thread;
    Morvath::native::DataDelegate delegate;
    std::map<std::string, Response> cache;  // by the requests' own keys
    std::int64_t maxCacheSize = Morvath::native::NetworkConfiguration().MaximumCacheSize;
    std::int32_t timeout = Request::DefaultTimeout;
    std::uint32_t lastId = 0;
    /// Ends what still waits when this goes.
    const std::shared_ptr<int> life = std::make_shared<int>();
};

}  // namespace localworld
