#include "webapi/VersionRecords.h"

namespace Ostravins::WebApi::Container {

RECORD_TABLE(Maintenance, MAINTENANCE_FIELDS,
             "pStart:{pStart}/ tStart:{tStart}/ tEnd:{tEnd}/ msgID:{msgID}/ msgP:{msgP} \n")
RECORD_TABLE(VersionShortID, VERSION_SHORT_ID_FIELDS, "group:{group}/ num:{num}\n")
RECORD_TABLE(VersionID, VERSION_ID_FIELDS,
             "name:{name}/ group:{group}/ num:{num}/ size:{size}/ hash:{hash}/"
             " detail:{detail} cipherMode:{cipherMode} cipherSalt:{cipherSalt} cipherIV:{cipherIV} compression:{co"
             "mpression}\n")
RECORD_TABLE(Header, HEADER_FIELDS, nullptr)
RECORD_TABLE(TransferData, TRANSFER_DATA_FIELDS, nullptr)

}  // namespace Ostravins::WebApi::Container
