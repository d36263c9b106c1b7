// Battle messages from other members. Run by hand:
//   clang++ -std=c++20 -g -O1 -fwrapv -fsanitize=fuzzer,address,undefined -I. -Isrc fuzz/SyncBlob.cpp
//       src/realtime/*.cpp src/gameplay_common/{OstravinsSharedUtil,GameMessageUtil}.cpp
//       src/engine/{ByteReader,Clock,List,Log,Math,Strings}.cpp -lfmt
//       -no-pie -fuse-ld=mold -Wl,--unresolved-symbols=ignore-all -o build/fuzz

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
