// Battle messages from other members.
// needs src/realtime/*Messages.cpp
// needs src/realtime/{ActorSocketType,DamageCommand,ElementSocketType,ShortVector2,SpecialStateCommand}.cpp
// needs src/gameplay_common/{GameMessageUtil,OstravinsSharedUtil}.cpp
// needs src/engine/{ByteReader,Clock,List,Log,Math,Strings}.cpp

#include "realtime/SyncBlob.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const auto handle = [](const Ostravins::ElementSocketType& element) {
        engine::ByteWriter writer;
        element.Serialize(writer);
    };
    Ostravins::SyncBlob::ReadAsClient({data, size}, handle);
    Ostravins::SyncBlob::ReadAsRoom({data, size}, handle);
    return 0;
}
