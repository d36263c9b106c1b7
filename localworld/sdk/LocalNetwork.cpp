#include "localworld/sdk/LocalNetwork.h"

#include "engine/Strings.h"

namespace localworld {

using Morvath::CacheLoadControl;
using Method = Morvath::NetworkRequest_Method;

namespace {

const char* NameOf(Method method) {
    switch (method) {
        case Method::HEAD: return "HEAD";
        case Method::PUT: return "PUT";
        case Method::POST: return "POST";
        case Method::DELETE_: return "DELETE";
        case Method::GET: break;
    }
    return "GET";
}

bool IsWebAddress(const std::string& url) {
    const std::string scheme = engine::ToLower(url.substr(0, url.find("://")));
    return scheme == "http" || scheme == "https";
}

Morvath::native::NetworkResponse Failure(const char* message) {
    Morvath::native::NetworkResponse response;
    response.ErrorMessage = message;
    return response;
}

}  // namespace

std::int32_t LocalNetwork::send(const Request& request, Answer answer) {
    thread.Note("send");
    const auto exchange = std::make_shared<Exchange>(Exchange{++lastId, request, answer, nullptr});
    const auto known = cache.find(request.PreferedCacheKey());
    const bool isCacheFirst = request.CacheLoadControl >= CacheLoadControl::PreferCache;
    if (!IsWebAddress(request.Url)) {
        Deliver(*exchange, Failure("it is no web address"));
    } else if (isCacheFirst && request.Method == Method::GET && known != cache.end()) {
        Deliver(*exchange, known->second);
    } else if (request.CacheLoadControl == CacheLoadControl::AlwaysCache) {
        Deliver(*exchange, Failure("it is not in the cache"));
    } else {
        exchange->http = std::make_shared<engine::HttpRequest>(NameOf(request.Method), request.Url);
        for (const auto& [name, value] : request.Headers) exchange->http->SetHeader(name, value);
        exchange->http->SetBody(request.Body);
        const bool hasOwn = request.Timeout != Request::DefaultTimeout;
        exchange->http->SetTimeout(static_cast<double>(hasOwn ? request.Timeout : timeout));
        exchange->http->Send();
        Await(exchange);
    }
    return static_cast<std::int32_t>(exchange->id);
}

void LocalNetwork::Await(std::shared_ptr<const Exchange> exchange) {
    engine::Dispatcher::Post([this, exchange, isHere = std::weak_ptr(life)] {
        if (isHere.expired()) return;
        const engine::HttpRequest& http = *exchange->http;
        if (!http.IsDone()) return Await(exchange);  // looks again in the next frame
        Response response{.Status = http.Status(),
                          .Body = http.Body(),
                          .ErrorMessage = http.Error(),
                          .IsSucceed = !http.IsNetworkError() && !http.IsHttpError(),
                          .ConnectionType = Morvath::NetworkResponse_ConnectionType::HTTP1};
        for (const auto& [name, value] : http.AllHeaders()) response.Headers[name] = value;
        const Request& request = exchange->request;
        if (request.Method == Method::GET) {
            const std::string cacheKey = request.PreferedCacheKey();
            const auto known = cache.find(cacheKey);
            if (response.IsSucceed) Keep(cacheKey, response);
            else if (request.CacheLoadControl == CacheLoadControl::PreferNetwork && known != cache.end())
                response = known->second;
        }
        Deliver(*exchange, std::move(response));
    });
}

void LocalNetwork::Deliver(const Exchange& exchange, Response response) {
    const bool isStreamed = exchange.request.StreamResponse && delegate.onStream;
    thread.Run([id = exchange.id, answer = exchange.answer, isStreamed, listener = delegate,
                response = std::move(response)]() mutable {
        if (isStreamed) listener.onStream(id, std::exchange(response.Body, {}));
        if (listener.onResponse) listener.onResponse(id, &response);
        answer(&response);
    });
}

std::int64_t LocalNetwork::CacheSize() const {
    std::int64_t size = 0;
    for (const auto& [cacheKey, response] : cache) size += static_cast<std::int64_t>(response.Body.size());
    return size;
}

void LocalNetwork::SetMaxCacheSize(std::int64_t bytes) {
    maxCacheSize = bytes;
    while (CacheSize() > maxCacheSize) cache.erase(cache.begin());
}

void LocalNetwork::Keep(const std::string& cacheKey, const Response& response) {
    if (static_cast<std::int64_t>(response.Body.size()) > maxCacheSize) return;
    Response& kept = cache[cacheKey] = response;
    kept.IsCached = true;
    SetMaxCacheSize(maxCacheSize);
}

}  // namespace localworld
