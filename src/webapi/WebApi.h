#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/Callback.h"

namespace engine {
class HttpRequest;
}
namespace Ostravins::WebApi {
struct Reply;
}

namespace Quon::WebApi {

using Bytes = std::vector<std::uint8_t>;

/// Makes the bytes to post out of the queued record, when its turn comes. False drops the request.
using RequestSerializeAction = bool (*)(Bytes& outData, const Bytes& inData, const std::string& sessionKey);
using ReceivedAction = engine::Callback<void(const Ostravins::WebApi::Reply& reply)>;
/// The HTTP status, or 0 when no answer came.
using ErrorAction = engine::Callback<void(std::int64_t responseCode, const std::string& responseText)>;

struct ErrorHandling {
    float Timeout = 0;        // seconds without a new byte
    float RetryInterval = 0;  // seconds between the retry button and the resend
    int RetryLimit = 0;       // resends after the first send; below 1 there is no retry dialog
    int SecurityLv = 0;
};

struct RequestHeader {
    const char* Name;
    const char* Value;
};

enum class RequestMethod : int { Get, Post };

/// One request on its way through the queue.
struct ApiBody {
    enum class State : int { Ready, Busy, Timeout, RetryInterval, Succeed, Failed };

    std::shared_ptr<engine::HttpRequest> WebRequest;
    std::uint32_t RequestID = 0;
    std::string URL, API;
    Bytes PostRawData;  // as posted; a resend repeats it to the byte, so that the server knows the repeat
    Bytes PostRequest;
    RequestMethod Method = RequestMethod::Post;
    int SendCount = 0;
    ErrorHandling ErrorHandlingInfo;
    State StateValue = State::Ready;
    WebApi::RequestSerializeAction RequestSerializeAction = nullptr;
    WebApi::ReceivedAction ReceivedAction;
    WebApi::ErrorAction ErrorAction;
    std::uint32_t StartTick = 0;  // of the last send, retry or received byte
    std::uint64_t FirstTime = 0;  // of the first send: a notice may keep the next one waiting for long
    std::uint64_t OldDownloadBytes = 0;

    void Send();
    void Retry();
    /// Throws WebRequestErrorException when the transfer has failed or stands still.
    void TryUpdate();
    void SetPostRawData(Bytes data) { PostRawData = std::move(data); }
    void Dispose() { WebRequest = nullptr; }

private:
    float Elapsed() const;
    [[noreturn]] void Fail(State state, int errType);
};

class WebRequestErrorException : public std::exception {
public:
    enum class ErrorType : int { Timeout, System, Client, Server };

    WebRequestErrorException(const ApiBody& webapi, ErrorType errType);
    /// The message and the server's text.
    std::string ToString() const;
    const char* what() const noexcept override { return RawErrorMessage.c_str(); }

    std::uint32_t RequestID;
    ErrorType ErrType;
    std::string RawErrorMessage, Text;
    int StatusCode = 0;
    bool HasResponse = false;
};

}  // namespace Quon::WebApi
