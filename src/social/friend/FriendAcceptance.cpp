#include "social/friend/FriendAcceptance.h"

#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/MessageText.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Friend.h"
#include "webapi/WebApiError.h"

namespace Friend = Ostravins::WebApi::Friend;
using Ostravins::WebApi::WebApiError;

void FriendAcceptance::Send(std::uint32_t uID, engine::Action done) {
    const engine::Action update = engine::Bind(this, [this, done = std::move(done)] {
        call.SendAndStore<Friend::FriendListResponse>(this, Friend::List, [done](const auto* answer) {
            if (answer) done();
        });
    });
    call.SendAndStore<Friend::FriendSendResponse>(
        this,
        [uID](auto received, auto failed) {
            Friend::Send(uID, static_cast<std::uint32_t>(Ostravins::FriendSendType::Agreement), received, failed);
        },
        [this, update](const auto* answer) {
            if (answer) Tell("Msg_Friend_10003101", update);
        },
        [this, update] {
            const bool isGone = WebApiError::WasRefusedFor(WebApiError::Supported::FriendSendNone);
            const char* text = isGone ? "Msg_Friend_10007600" : FriendLimitText(false);
            if (text) Tell(text, isGone ? update : engine::Action());
            return text != nullptr;
        });
}

void FriendAcceptance::Tell(const char* text, engine::Action closed) const {
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
        MessageText("Msg_Friend_10003100"), MessageText(text), MessageText("Msg_Public_10000100"), std::move(closed));
}
