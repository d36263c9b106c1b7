// Messages of the game server.
// needs src/webapi/{Message,PlayerRecords,SocialRecords,VersionRecords}.cpp src/engine/{List,Strings}.cpp

#include "webapi/Message.h"
#include "webapi/SocialRecords.h"
#include "webapi/VersionRecords.h"

using namespace Quon::Serialization;
using namespace Ostravins::WebApi::Container;

// The same bytes are tried twice, as a packed message and as JSON text. Most results are dropped:
// what counts is that no call crashes.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::span bytes(data, size);
    const auto message = Message::Parse(bytes);
    if (message) {
        const MessageValue root = message->Root();
        UserData user;
        TransferData envelope;
        List<UserData> users{};
        // A record that could be read must be written in a form that parses again; the trap
        // reports it if not.
        if (ReadMap(root, UserData::Table(), &user) && !Message::Parse(WriteMap(UserData::Table(), &user)))
            __builtin_trap();
        ReadMap(root, TransferData::Table(), &envelope);
        ReadTable(root, UserData::Table(), users);
        for (const UserData& read : users) read.DebugString();
        const Stamp stamps[] = {{"sk", "key", {}}, {"uvID", "", 1}};
        // Restamp may refuse the bytes, but what it does return has to be a message that parses.
        if (const auto stamped = Restamp(bytes, stamps); stamped && !Message::Parse(*stamped)) __builtin_trap();
        ToJson(bytes);
    }
    if (const auto packed = FromJson({reinterpret_cast<const char*>(data), size})) Message::Parse(*packed);
    return 0;
}
