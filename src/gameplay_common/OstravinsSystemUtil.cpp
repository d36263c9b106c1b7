#include "gameplay_common/OstravinsSystemUtil.h"

namespace Ostravins {

char32_t OstravinsSystemUtil::ValidateInput(const std::string&, int, char32_t addedChar) {
    const bool isSurrogate = addedChar > 0xFFFF || (addedChar >= 0xD800 && addedChar < 0xE000);
    return isSurrogate ? 0 : addedChar;
}

}  // namespace Ostravins
