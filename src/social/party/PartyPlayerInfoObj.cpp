#include "social/party/PartyPlayerInfoObj.h"

#include "battle/players/AvatarPicture.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "social/FriendMark.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/PartyPlayerInfoObj", PartyPlayerInfoObj)

using namespace Ostravins;

namespace {
constexpr std::uint32_t levelSize = 20;
}

void PartyPlayerInfoObj::Init(std::shared_ptr<SpriteScriptableObject> jobIcons, bool hasFriendMark) {
    jobSprite = std::move(jobIcons);
    if (const auto* sheets = Quon::MasterManager::Instance()->Current())
        jobTable = sheets->GetAccessor<Master::JobList>(TableDefines::JobListCrc32);
    playerPowerText->SetText(MessageText("Msg_Public_10001800"));
    recruitButton->SetButtonText(MessageText("Msg_Battle_10018300"));
    if (hasFriendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendMarkRoot);
    Clear();
}

void PartyPlayerInfoObj::InitFriendEffect() {
    for (engine::Text* title : {friendEffectTitle.Get(), friendEffectMemberTitle.Get()})
        title->SetText(MessageText("Msg_Public_10026500"));
}

void PartyPlayerInfoObj::SetRecruitCallback(engine::Action callback) {
    recruitButton->Setup(engine::Bind(this, [callback] { callback(); }));
}

/// Neither a member nor what shows in his place.
void PartyPlayerInfoObj::Clear() {
    curRecruitState = RecruitState::None;
    button->SetControllable(false);
    for (engine::SceneObject* object :
         {playerRoot.Get(), friendEffect.Get(), friendEffectMember.Get(), leaderTag->Object(), recruitRoot.Get(),
          recruitProgressCircle->Object(), recruitButton->Object(), recruitText->Object(), bottomText->Object(),
          ringObj->Object()})
        object->SetActive(false);
    if (kickButton) kickButton->Object()->SetActive(false);
    if (friendMark) friendMark->Object()->SetActive(false);
}

// --- a member

void PartyPlayerInfoObj::SetUser(const TableContainer* container, const PlayerDatas& user) {
    Clear();
    id = user.ID;
    button->SetControllable(true);
    playerRoot->SetActive(true);
    playerLevel->SetText(MessageText("Msg_Public_10031300", levelSize, user.jLV));
    playerName->SetText(GameMessageUtil::GetReplaceRichTextString(user.name, ""));
    playerPower->SetText(GameMessageUtil::GetAccsentMessage(std::to_string(user.score)));
    if (container && friendMark) {
        friendMark->Object()->SetActive(user.IsFriend());
        friendMark->SetRank(OstravinsSharedUtil::GetFriendRank(*container, user.fPoint), user.userKey);
    }
    SetJob(user);
}

void PartyPlayerInfoObj::SetJob(const PlayerDatas& user) {
    Master::JobList job;
    const bool isKnown = jobTable && jobTable->FindUInt32(user.jID, job);
    playerJob->Object()->SetActive(isKnown);
    playerJobName->SetText(isKnown ? GameMessageUtil::GetAccsentMessage(job.developNameValue(*jobTable)) : "");
    if (!isKnown || !jobSprite) return;
    const std::string key = OstravinsAccessorUtil::GetJobSpriteName(*jobTable, job, user.geType);
    playerJob->SetImageSpriteAndMaterial(jobSprite->GetSprite(key), jobSprite->GetMaterial(key));
}

void PartyPlayerInfoObj::ShowFace(const TableContainer& tables, const UserData& user) { face->Show(user, tables); }

void PartyPlayerInfoObj::SetActiveKickButton(bool isActive) {
    if (!kickButton) return;
    kickButton->Object()->SetActive(isActive);
    if (isActive) friendEffectMember->SetActive(false);
}

void PartyPlayerInfoObj::SetLeaderTag(bool isLeader) {
    leaderTag->Object()->SetActive(isLeader);
    if (isLeader) friendEffectMember->SetActive(false);
}

void PartyPlayerInfoObj::SetFriendEffect(bool isOwn, bool isFriend, std::uint32_t value) {
    const bool isShown = isOwn ? value != 0 : isFriend;
    engine::SceneObject* panel = isOwn ? friendEffect : friendEffectMember;
    if (!isOwn) friendEffect->SetActive(false);
    if (!isShown) return panel->SetActive(false);
    if (kickButton && kickButton->Object()->IsActiveSelf()) return;  // it stands in the same place
    friendEffect->SetActive(isOwn);
    friendEffectMember->SetActive(!isOwn);
    if (isOwn) {
        friendEffectValue->SetText(GameMessageUtil::GetGreenAccsentText(std::to_string(value) + "%"));
        friendEffectExp->SetText(GameMessageUtil::GetAccsentMessage("EXP"));
        friendEffectMark->SetText(GameMessageUtil::GetGreenAccsentText("▲"));
    } else {
        friendEffectMemberValue->SetText(MessageText("Msg_Public_10026700", value));
    }
}

void PartyPlayerInfoObj::SetUpButton(const UserData& user, const UserJobs& jobs, const Medals& medals) {
    button->Setup(engine::Bind(this, [this, user, jobs, medals] { toProfile(user, jobs, medals); }));
    if (!kickButton) return;
    kickButton->SetButtonText(MessageText("Msg_Public_10026900"));
    kickButton->Setup(engine::Bind(this, [this] { toKick(id); }));
}

void PartyPlayerInfoObj::SetBattleButton(std::uint32_t viewerId) {
    button->Setup(engine::Bind(this, [this, viewerId] { battleProfileCallback(viewerId); }));
}

// --- a free place

void PartyPlayerInfoObj::SetRecruit(RecruitState state) {
    if (state == curRecruitState) return;
    Clear();
    curRecruitState = state;
    recruitRoot->SetActive(true);
    recruitText->Object()->SetActive(state == RecruitState::Recruiting);
    recruitProgressCircle->Object()->SetActive(state == RecruitState::Recruiting);
    recruitButton->Object()->SetActive(state == RecruitState::Recruitable);
    bottomText->Object()->SetActive(state == RecruitState::Member);
}

void PartyPlayerInfoObj::SetRecruitText(const std::string& text) { recruitText->SetText(text); }

void PartyPlayerInfoObj::SetNoMember() {
    id = 0;
    Clear();
}

void PartyPlayerInfoObj::SetNoMemberQuest(bool isHost, bool isRecruiting, bool isNoTime) {
    SetNoMember();
    const bool isOpen = isRecruiting && !isNoTime;
    recruitRoot->SetActive(true);
    SetQuestRecruiting(isOpen, isOpen ? "Msg_Battle_10011900" : "Msg_Battle_10018400");
    bottomText->Object()->SetActive(!isHost || isNoTime);
    bottomText->SetText(MessageText(isHost ? "Msg_Battle_10020800" : "Msg_Battle_10018600"));
}

void PartyPlayerInfoObj::SetQuestRecruiting(bool isActive, const char* text) {
    recruitText->Object()->SetActive(true);
    recruitText->SetText(MessageText(text));
    recruitProgressCircle->Object()->SetActive(isActive);
    ringObj->Object()->SetActive(!isActive);
}

void PartyPlayerInfoObj::OnFrame() { OstravinsSystemUtil::SpinCircle(*recruitProgressCircle->Object()); }
