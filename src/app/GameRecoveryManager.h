#pragma once

#include "engine/Callback.h"
#include "webapi/SocialRecords.h"

namespace Ostravins::WebApi::Player {
struct PlayerCheckResponse;
}

/// Asks the server for battles that were left unfinished.
class GameRecoveryManager {
public:
    using QuestBody = Ostravins::WebApi::Container::QuestBody;
    using WorldBody = Ostravins::WebApi::Container::WorldBody;

    /// The callback hears whether there is one, and which. The other one runs when the answer can't be read.
    static void CheckUnfinishedQuestBattle(engine::Callback<void(bool, const QuestBody&)> callback, engine::Action errorCallback);
    static void CheckUnfinishedWorldBattle(engine::Callback<void(bool, const WorldBody&)> callback, engine::Action errorCallback);

    /// What the title and the download remember of it, for whoever takes the player back. A battle that is already known
    /// stays, and the tutorial's world is never gone back to.
    static void Remember(bool isFound, const QuestBody& quest);
    static void Remember(bool isFound, const WorldBody& world);

    /// A whole account, as the server tells it after a sign-in.
    static void StorePlayer(const Ostravins::WebApi::Player::PlayerCheckResponse& answer);
};
