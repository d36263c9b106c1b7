// What the town asks of the game server each time the player arrives, one request after the other.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "gameplay_common/OstravinsSystemUtil.h"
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

/// Sends a call and waits for its answer; `store` gets it if it can be read. A call that failed for good has led the
/// player back to the title by then, so the wait ends with the scene.
template <class Response, class Send, class Store>
engine::Routine Ask(SceneHome* home, Send send, Store store) {
    auto isAnswered = std::make_shared<bool>(false);
    send(engine::Bind(home, [isAnswered, store](const Bytes& bytes) {
        *isAnswered = true;
        Response response;
        if (Response::Deserialize(response, bytes)) store(response);
    }));
    while (!*isAnswered) co_await engine::NextFrame();
}

}  // namespace

engine::Routine SceneHome::LogIn() {
    Config* config = AppDelegator::Instance()->ConfigInstance();
    co_await Ask<Player::PlayerLoginOrCreateResponse>(
        this,
        [config](ReceivedAction received) {
            Player::LoginOrCreate(config->InstallID(), OstravinsSystemUtil::GetPlatform(), "", "", 0, "", received,
                                  nullptr);
        },
        [config](const Player::PlayerLoginOrCreateResponse& answer) {
            if (answer.viewerID <= 0) return;  // an empty answer must not wipe the account's identity
            config->SetViewerID(answer.viewerID);
            if (answer.installID == config->InstallID()) return;
            config->SetInstallID(answer.installID);
            config->Save();
        });
}

engine::Routine SceneHome::AskServer() {
    co_await Ask<Player::PlayerCheckResponse>(
        this, [](ReceivedAction received) { Player::CheckAll(received, nullptr); },
        &StoreWhole<Player::PlayerCheckResponse>);
    co_await Ask<Friend::FriendListResponse>(
        this, [](ReceivedAction received) { Friend::List(received, nullptr); }, &Store<Friend::FriendListResponse>);
    co_await Ask<User::UserNglistResponse>(
        this, [](ReceivedAction received) { User::Nglist(received, nullptr); }, &Store<User::UserNglistResponse>);
    co_await Ask<Home::HomeCheckMissionResponse>(
        this, [](ReceivedAction received) { Home::CheckMission(received, nullptr); },
        &Store<Home::HomeCheckMissionResponse>);
    co_await Ask<World::WorldCheckResponse>(
        this, [](ReceivedAction received) { World::Check(received, nullptr); }, &Store<World::WorldCheckResponse>);
    co_await Ask<User::UserActivesResponse>(
        this, [](ReceivedAction received) { User::Actives(received, nullptr); }, &Store<User::UserActivesResponse>);
}
