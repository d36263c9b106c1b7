#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Record.h"
#include "webapi/Reply.h"
#include "webapi/VersionRecords.h"
#include "webapi/WebApi.h"

namespace Ostravins::WebApi {

using engine::List;
using engine::MaybeText;
using Quon::WebApi::Bytes;
using Quon::WebApi::ErrorAction;
using Quon::WebApi::ReceivedAction;

/// Makes requests out of records and records out of answers, and keeps what the server says beside them: the session
/// key, notices, error codes.
class WebApiClient {
public:
    enum class Method : int { Get, Post };
    enum class DevelopMode : int {
        Plain,  // JSON, for development
        Cipher
    };

    // --- requests
    /// Fills in viewer and session where the record has them, and queues it.
    template <class T>
    static void SendRequest(const std::string& route, T requestObj, ReceivedAction receivedAction,
                            ErrorAction errorAction) {
        SendRequest(route, T::Table(), &requestObj, std::move(receivedAction), std::move(errorAction));
    }
    /// Only what is posted is sent.
    template <class T>
    static void SendRequest(Method method, const std::string& route, T requestObj, ReceivedAction receivedAction,
                            ErrorAction errorAction) {
        if (method == Method::Post)
            SendRequest(route, std::move(requestObj), std::move(receivedAction), std::move(errorAction));
    }
    /// Stamps what only counts when the request's turn comes, and puts the whole into its envelope.
    static bool Serialize(Bytes& outData, const Bytes& inData, const std::string& sessionKey);
    static Bytes MakeInitialVector();
    static std::int64_t GetUserSessionID();
    static const std::string& GetUserSessionKey() { return sessionKey; }
    static const std::string& LastSessionKey() { return sessionKey; }

    // --- answers
    /// None if it isn't the game server that has answered, whatever it says. A network that wants its user to sign in
    /// first answers everything with a page of its own, and a connection may end half-way.
    static std::optional<Reply> Open(const Bytes& received);
    /// For every answer as it comes, whoever waits for it: takes session key, server time, notices and errors.
    static void TakeNotices(Reply& reply);
    /// False for a refusal, or an answer that lacks something: the record is cleared.
    template <class T>
    static bool Deserialize(T& outData, const Reply& reply) {
        outData = T{};
        if (Deserialize(T::Table(), &outData, reply)) return true;
        outData = T{};
        return false;
    }
    template <class T>
    static std::string MakeDebugString(const T& record) {
        return MakeDebugString(T::Table(), &record);
    }
    /// Why the last request that came to nothing was refused; 0 if it failed otherwise.
    static std::int32_t LastErrorCode() { return errorCode; }
    static void OnUnanswered() { errorCode = 0; }
    static const Container::Maintenance& LastMaintenanceInfo() { return maintenance; }
    static void VersionUpDialog(std::uint32_t verup);

    /// 32 digits that this client and its game server share; a setting of the build, given by the environment as
    /// OSTRAVINS_API_KEY or by the local world. False, and nothing changes, for a text of another form.
    static bool SetCipherKey(std::string_view key);
    static void SetDevelopMode(DevelopMode mode) { CurrentDevelopMode = mode; }

private:
    static void SendRequest(const std::string& route, const engine::RecordTable& table, void* record,
                            ReceivedAction receivedAction, ErrorAction errorAction);
    static bool IsServed(Reply& reply, std::int32_t& refusal);
    static bool Deserialize(const engine::RecordTable& table, void* record, const Reply& reply);
    static std::string MakeDebugString(const engine::RecordTable& table, const void* record);

    static inline DevelopMode CurrentDevelopMode = DevelopMode::Cipher;
    static inline std::int32_t errorCode = 0;
    static inline std::string sessionKey;
    static inline Container::Maintenance maintenance;
};

}  // namespace Ostravins::WebApi

// Requests and answers are records with what all of them share.
#define REQUEST_COMMON_FIELDS(F) F(int64_t, viewerID) F(MaybeText, sk) F(int32_t, uvID) F(int32_t, appver)

/// An answer's fields: an entry a field, named as its key in the answer, `Required` if the answer is refused without
/// it; then companions, named after an entry: responsed... (1: it came), updated... (1: only what changed), deleted...
/// (keys).
#define ANSWER(Name, FIELDS)                                                                                        \
    RECORD(Name, FIELDS)                                                                                            \
    static bool Deserialize(Name& outData, const ::Ostravins::WebApi::Reply& reply) {                               \
        return ::Ostravins::WebApi::WebApiClient::Deserialize(outData, reply);                                      \
    }                                                                                                               \
    std::string DebugString() const { return ::Ostravins::WebApi::WebApiClient::MakeDebugString(*this); }
