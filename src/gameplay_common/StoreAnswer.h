#pragma once

#include "engine/Record.h"

namespace Ostravins {

void StoreAnswer(const engine::RecordTable& table, const void* answer);

/// Writes all that an answer says of the player into the client database: his records as the answer marks them as sent,
/// his lists whole or merged, without what it names as deleted. The town's header counts to the new amounts.
template <class Answer>
void Store(const Answer& answer) {
    StoreAnswer(Answer::Table(), &answer);
}

}  // namespace Ostravins
