#include "masterdata/MessageRows.h"

namespace Ostravins::Master {

ROW_TABLE(Message, MESSAGE_COLUMNS, 16, 0, 4, 8)
ROW_TABLE(BuiltinWebApiErrorMessage, BUILTIN_WEB_API_ERROR_MESSAGE_COLUMNS, 20, 0, 4, 8, 12)

}  // namespace Ostravins::Master
