#pragma once

#include "webapi/WebApi.h"

namespace Ostravins::WebApi {

/// Whether the game server itself has answered, whatever it says. A network that wants its user to sign in first
/// answers everything with a page of its own, and a connection may end half-way.
bool IsEnvelope(const Quon::WebApi::Bytes& received);

}  // namespace Ostravins::WebApi
