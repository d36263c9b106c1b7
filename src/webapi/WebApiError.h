#pragma once

#include <cstdint>

#include "engine/Callback.h"

namespace Ostravins::WebApi {

/// What the client does when the game server refuses: codes that a screen handles itself show nothing here, the others
/// a dialog that leads back to the title.
class WebApiError {
public:
    enum class Supported : int {
        InputNone,
        NgWord,
        NgTakeoverCode,
        LoginAtOtherDevices,
        NotQuestRelease,
        RoomNone,
        RoomLimit,
        RoomPassNot,
        RoomAlready,
        RoomContinue,
        WorldFriendRoomNone,
        WorldFriendRoomLimit,
        WorldMissionTimeLimit,
        FriendSendNone,
        ShopOutTerm,
        PackLimitOver,
        FriendMyLimit,
        FriendYourLimit,
        NgLimit
    };
    static constexpr const char* TitleSceneName = "Title";

    static void ClientDeserializeError(std::int32_t errorCode);
    static void RetryDialog(engine::Action btnCallback);
    static void ErrorDialog(engine::Action btnCallback);
    /// For a refusal that nobody has a word for; the player stays where he is.
    static void RefusalDialog(std::int32_t errorCode);
    static void RetryCurrentVersionDialog(engine::Action btnCallback) { RetryDialog(std::move(btnCallback)); }
    /// From wherever the player is: a battle has its own way out.
    static void GoTitle();
    static void JumpToTitle();
    /// The title alone, from its beginning, also when it is there.
    static void LoadTitle();
    /// A battle's own way out, in the place of the jump to the title; none ends that.
    static void SetGoTitleAction(engine::Action action) { goTitleAction = std::move(action); }

    static bool IsSupported(std::int32_t errorCode);
    static std::uint32_t GetSupportedErrorCode(Supported key);
    /// Whether the server's last refusal was that one.
    static bool WasRefusedFor(Supported reason);

private:
    static inline engine::Action goTitleAction;
};

}  // namespace Ostravins::WebApi
