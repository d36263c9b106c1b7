#include "realtime/RelayManager.h"

#include "realtime/OstravinsSocket.h"

namespace Quon::Sys {
void RelayManager::Init() { SetClient(engine::MakeOwn<Ostravins::Relay::OstravinsSocket>()); }
}  // namespace Quon::Sys
