// Tables of values from the relay.
// needs src/realtime/RelayValue.cpp src/engine/ByteReader.cpp

#include <cstdlib>

#include "realtime/RelayValue.h"

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    using namespace Ostravins::Relay;
    engine::ByteReader reader({data, size});
    const Parameters table = ReadParameters(reader);
    if (reader.Failed()) return 0;
    // What was read can be written and means the same again.
    engine::ByteWriter once, twice;
    Write(once, table);
    engine::ByteReader back(once.bytes);
    Write(twice, ReadParameters(back));
    if (back.Failed() || once.bytes != twice.bytes) std::abort();
    return 0;
}
