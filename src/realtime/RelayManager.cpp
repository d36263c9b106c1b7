#include "realtime/RelayManager.h"

namespace Quon::Sys {
void RelayManager::Init() {}
}  // namespace Quon::Sys
