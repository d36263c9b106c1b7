#pragma once

#include "engine/Record.h"

namespace Ostravins {

void StoreAnswer(const engine::RecordTable& table, const void* answer, bool isWhole);

/// Writes all that an answer says of the player, his friends, quests and worlds into the client database: records as
/// the answer marks them as sent, lists whole or merged, without what it names as deleted.
template <class Answer>
void Store(const Answer& answer) {
    StoreAnswer(Answer::Table(), &answer, false);
}
/// For one that was asked for everything: a list that it leaves out is empty.
template <class Answer>
void StoreWhole(const Answer& answer) {
    StoreAnswer(Answer::Table(), &answer, true);
}

}  // namespace Ostravins
