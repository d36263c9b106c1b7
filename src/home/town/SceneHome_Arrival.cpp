// What the town asks of the game server each time the player arrives, one request after the other.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "gameplay_common/StoreAnswer.h"
#include "home/town/SceneHome.h"
#include "webapi/Friend.h"
#include "webapi/Home.h"
#include "webapi/Player.h"
#include "webapi/User.h"
#include "webapi/World.h"

using namespace Ostravins;
using namespace Ostravins::WebApi;

namespace {

/// Asks and waits for the answer. A call that failed for good has led the player back to the title by then, so the wait
/// ends with the scene.
template <class Answer>
engine::Routine Ask(SceneHome* home, ServerCall::Request send, void (*take)(const Answer&)) {
    auto isAnswered = std::make_shared<bool>(false);
    ServerCall::Ask<Answer>(home, send, [isAnswered, take](const Answer* answer) {
        *isAnswered = true;
        if (answer) take(*answer);
    });
    while (!*isAnswered) co_await engine::NextFrame();
}

}  // namespace

engine::Routine SceneHome::LogIn() {
    co_await Ask<Player::PlayerLoginOrCreateResponse>(
        this,
        [](auto received, auto failed) {
            Player::LoginOrCreate(AppDelegator::Instance()->ConfigInstance()->InstallID(),
                                  OstravinsSystemUtil::GetPlatform(), "", "", 0, "", received, failed);
        },
        [](const Player::PlayerLoginOrCreateResponse& answer) {
            if (answer.viewerID <= 0) return;  // an empty answer must not wipe the account's identity
            Config* config = AppDelegator::Instance()->ConfigInstance();
            config->SetViewerID(answer.viewerID);
            if (answer.installID == config->InstallID()) return;
            config->SetInstallID(answer.installID);
            config->Save();
        });
}

engine::Routine SceneHome::AskServer() {
    co_await Ask<Player::PlayerCheckResponse>(this, Player::CheckAll, &StoreWhole);
    co_await Ask<Friend::FriendListResponse>(this, Friend::List, &Store);
    co_await Ask<User::UserNglistResponse>(this, User::Nglist, &Store);
    co_await Ask<Home::HomeCheckMissionResponse>(this, Home::CheckMission, &Store);
    co_await Ask<World::WorldCheckResponse>(this, World::Check, &Store);
    co_await Ask<User::UserActivesResponse>(this, User::Actives, &Store);
}
