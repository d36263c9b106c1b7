#include "social/GameInvitation.h"

#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/ServerCall.h"
#include "home/quest/rooms/RoomGuest.h"
#include "home/town/HomeShare.h"
#include "ui/CommonUI.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Quest.h"
#include "webapi/WebApiError.h"

using namespace Ostravins::WebApi;

namespace {

constexpr float fadeInTime = 0.2f, fadeToLobby = 0.5f;

void Uncover(float duration) { CommonUI::Instance()->FadeCtrl()->FadeIn(duration); }

}  // namespace

void GameInvitation::SetUp(SceneHome* homeScene) {
    home = homeScene;
    GetMyQuest();
}

void GameInvitation::GetMyQuest() {
    ServerCall::AskAndStore<Quest::QuestCheckResponse>(this, Quest::Check, [this](const auto* answer) {
        if (!home) return;
        answer ? GetRoom() : GiveUp();
    });
}

void GameInvitation::GetRoom() {
    ServerCall::Ask<Quest::QuestCheckroomResponse>(
        this, [this](auto received, auto failed) { Quest::QuestCheckroom(rNum(), received, failed); },
        [this](const Quest::QuestCheckroomResponse* answer) {
            if (!home) return;
            if (answer && !answer->partyC.empty()) Join(answer->partyC[0]);
            else NotRoom();
        });
}

void GameInvitation::Join(const Container::QuestRoom& room) {
    if (!QuestData::CreateQuestData(room.qID, *HomeShare::Tables())) return NotRoom();  // newer than this game
    ServerCall::Ask<Quest::QuestJoinResponse>(
        this, [this](auto received, auto failed) { Quest::Join(rNum(), pass(), received, failed); },
        [this, room](const Quest::QuestJoinResponse* answer) {
            if (!home) {  // the town has gone, and nobody will come
                if (answer) Quest::Leave(answer->room.rNum, nullptr, nullptr);
                return;
            }
            if (!answer)
                return WebApiError::WasRefusedFor(WebApiError::Supported::NotQuestRelease) ? NotRelease() : NotRoom();
            Uncover(fadeToLobby);
            RoomGuest::ToLobby(home, room, answer->room.rNum, pass());
            NoneInvitation(true);
        });
}

void GameInvitation::NotRelease() { NotJoin("Msg_Guild_10030400"); }
void GameInvitation::NotRoom() { NotJoin("Msg_Guild_10011200"); }

void GameInvitation::NotJoin(const char* word) {
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialog(
        MessageText("Msg_Guild_10011000"), MessageText(word), MessageText("Msg_Public_10000100"), 0, DialogKey::None);
    GiveUp();
}

void GameInvitation::GiveUp() {
    if (!home) return;  // the next town takes it up
    Uncover(fadeInTime);
    NoneInvitation(false);
}

void GameInvitation::NoneInvitation(bool isSuccess) {
    Init(false, 0, "");
    if (isSuccess) return;
    CommonUI::Instance()->SetHeaderActive(true);
    CommonUI::Instance()->SetFooterActive(true);
}
