#include "social/GameInvitation.h"

#include "framework/FadeController.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/StoreAnswer.h"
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
    Quest::Check(engine::Bind(this,
                              [this](const Bytes& bytes) {
                                  if (!home) return;
                                  Quest::QuestCheckResponse answer;
                                  if (!Quest::QuestCheckResponse::Deserialize(answer, bytes)) return GiveUp();
                                  Ostravins::Store(answer);
                                  GetRoom();
                              }),
                 engine::Bind(this, &GameInvitation::GiveUp));
}

void GameInvitation::GetRoom() {
    Quest::QuestCheckroom(
        rNum(),
        engine::Bind(this,
                     [this](const Bytes& bytes) {
                         if (!home) return;
                         Quest::QuestCheckroomResponse answer;
                         if (Quest::QuestCheckroomResponse::Deserialize(answer, bytes) && !answer.partyC.empty())
                             Join(answer.partyC[0]);
                         else NotRoom();
                     }),
        engine::Bind(this, &GameInvitation::GiveUp));
}

void GameInvitation::Join(const Container::QuestRoom& room) {
    if (!QuestData::CreateQuestData(room.qID, *HomeShare::Tables())) return NotRoom();  // newer than this game
    Quest::Join(rNum(), pass(),
                engine::Bind(this,
                             [this, room](const Bytes& bytes) {
                                 Quest::QuestJoinResponse answer;
                                 const bool isIn = Quest::QuestJoinResponse::Deserialize(answer, bytes);
                                 if (!home) {  // the town has gone, and nobody will come
                                     if (isIn) Quest::Leave(answer.room.rNum, nullptr, nullptr);
                                     return;
                                 }
                                 if (!isIn) {
                                     const bool isClosed =
                                         WebApiError::WasRefusedFor(WebApiError::Supported::NotQuestRelease);
                                     return isClosed ? NotRelease() : NotRoom();
                                 }
                                 Uncover(fadeToLobby);
                                 RoomGuest::ToLobby(home, room, answer.room.rNum, pass());
                                 NoneInvitation(true);
                             }),
                engine::Bind(this, &GameInvitation::GiveUp));
}

void GameInvitation::NotRelease() { NotJoin("Msg_Guild_10030400"); }
void GameInvitation::NotRoom() { NotJoin("Msg_Guild_10011200"); }

void GameInvitation::NotJoin(const char* word) {
    CommonUI::Instance()->Dialog()->OpenMessageSingleDialog(MessageText("Msg_Guild_10011000"), MessageText(word),
                                                            MessageText("Msg_Public_10000100"), 0, DialogKey::None);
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
