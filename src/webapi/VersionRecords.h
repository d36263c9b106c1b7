#pragma once

#include "webapi/WireRecord.h"

namespace Ostravins::WebApi::Container {

#define MAINTENANCE_FIELDS(F) \
    F(uint32_t, pStart) F(uint32_t, tStart) F(uint32_t, tEnd) F(uint32_t, interval) F(List<uint32_t>, msgID) \
    F(List<MaybeText>, msgP)
struct Maintenance {
    WIRE_RECORD(Maintenance, MAINTENANCE_FIELDS)
};

#define VERSION_SHORT_ID_FIELDS(F) \
    F(MaybeText, group) F(int32_t, num)
struct VersionShortID {
    WIRE_RECORD(VersionShortID, VERSION_SHORT_ID_FIELDS)
};

#define VERSION_ID_FIELDS(F) \
    F(MaybeText, group) F(int32_t, num) F(MaybeText, name) F(MaybeText, hash) F(uint32_t, size) F(MaybeText, detail) \
    F(uint32_t, cipherMode) F(MaybeText, cipherSalt) F(MaybeText, cipherIV) F(uint32_t, compression)
struct VersionID {
    WIRE_RECORD(VersionID, VERSION_ID_FIELDS)
};

/// The envelope of every request and answer: the body is enciphered, the header carries its vector and the server's
/// time.
#define HEADER_FIELDS(F) F(List<uint8_t>, iv) F(uint32_t, st)
struct Header {
    RECORD(Header, HEADER_FIELDS)
};

#define TRANSFER_DATA_FIELDS(F) F(Header, tHeader) F(List<uint8_t>, tBody)
struct TransferData {
    RECORD(TransferData, TRANSFER_DATA_FIELDS)
};

}  // namespace Ostravins::WebApi::Container
