#include "social/friend/FriendAnswer.h"

#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Friend.h"
#include "webapi/WebApiError.h"

namespace Friend = Ostravins::WebApi::Friend;
using Ostravins::WebApi::WebApiError;

void FriendAnswer::Send(std::uint32_t uID, bool isYes, engine::Action done) {
    const engine::Action update = engine::Bind(this, [this, done = std::move(done)] {
        call.SendAndStore<Friend::FriendListResponse>(this, Friend::List, [done](const auto* answer) {
            if (answer) done();
        });
    });
    const auto action = isYes ? Ostravins::FriendSendType::Agreement : Ostravins::FriendSendType::Rejection;
    call.SendAndStore<Friend::FriendSendResponse>(
        this,
        [uID, action](auto received, auto failed) {
            Friend::Send(uID, static_cast<std::uint32_t>(action), received, failed);
        },
        [this, isYes, update](const auto* answer) {
            if (answer) Tell(isYes ? "Msg_Friend_10003101" : "Msg_Friend_10003107", update);
        },
        [this, action, update] {
            const bool isGone = WebApiError::WasRefusedFor(WebApiError::Supported::FriendSendNone);
            const char* text = FriendRefusalText(action);
            if (text) Tell(text, isGone ? update : engine::Action());
            return text != nullptr;
        });
}

void FriendAnswer::Tell(const char* text, engine::Action closed) const {
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Friend_10003100"), MessageText(text), MessageText("Msg_Public_10000100"), std::move(closed));
}
