#include "social/party/PartyRecruitPlayerInfo.h"

#include "battle/players/AvatarPicture.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "social/FriendMark.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "webapi/SocialRecords.h"

REGISTER_COMPONENT(PartyRecruitPlayerInfo)

using namespace Ostravins;

namespace {
constexpr std::int64_t neverCame = 9999999999999999;
constexpr std::uint32_t levelSize = 16;
}  // namespace

void PartyRecruitPlayerInfo::Init(int placeIndex, std::shared_ptr<SpriteScriptableObject> jobIcons,
                                  TableContainer* tables, bool isSearching) {
    index = placeIndex;
    jobSprite = std::move(jobIcons);
    container = tables;
    isAnimActive = isSearching;
    SetRecruitText(jobType);
    if (!friendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendMarkRoot);
    if (friendMark) friendMark->Object()->SetActive(false);
}

void PartyRecruitPlayerInfo::SetUserData(const UserData& data, bool isLeader) {
    slot = static_cast<int>(data.slot);
    joined = data.tStart;
    user = data.uID;
    info->SetActive(true);
    for (engine::SceneObject* free : {button->Object(), noneMember->Object(), search.Get()}) free->SetActive(false);
    userName->SetText(GameMessageUtil::GetReplaceRichTextString(data.uName.Get(), ""));
    level->SetText(MessageText("Msg_Public_10031300", levelSize, data.jLV));
    SetJob(data);
    face->Show(data, *container);
    const bool isFriend = IsFriend(data.uID);
    friendBg->SetImageSprite(OstravinsSystemUtil::IsVemoFriend(data.userKey.Get()) ? 1 : 0);
    friendBg->Object()->SetActive(isFriend);
    if (friendMark) {
        friendMark->Object()->SetActive(isFriend);
        friendMark->SetRank(OstravinsSharedUtil::GetFriendRank(*container, data.fPoint), data.userKey.Get());
    }
    leaderIcon->Object()->SetActive(isLeader);
}

void PartyRecruitPlayerInfo::SetJob(const UserData& data) {
    Master::JobList job;
    if (!container->GetJobList(data.jID, job)) return;
    OstravinsSystemUtil::SetJobIcon(*icon, jobSprite, *container, data.jID, static_cast<GenderType>(data.geID));
    userJob->SetText(GameMessageUtil::GetHigtAccsentMessage(job.developNameValue(*container->JobAccessor())));
}

void PartyRecruitPlayerInfo::SetNotUserData(int freeSlot) {
    slot = freeSlot;
    joined = neverCame;
    user = 0;
    info->SetActive(false);
    button->Object()->SetActive(true);
    noneMember->Object()->SetActive(true);
    search->SetActive(isAnimActive);
    frame->Object()->SetActive(!isAnimActive);
    noneMember->SetText(MessageText(isAnimActive ? "Msg_Guild_10029300" : "Msg_Guild_10000821"));
}

void PartyRecruitPlayerInfo::ChangeType(RecruitJobType wanted) {
    jobType = wanted;
    SetRecruitText(wanted);
}

void PartyRecruitPlayerInfo::SetRecruitText(RecruitJobType type) {
    std::string text;
    switch (type) {
        case RecruitJobType::Tank: text = MessageText("Msg_Guild_10000823"); break;
        case RecruitJobType::Attacker: text = MessageText("Msg_Guild_10000824"); break;
        case RecruitJobType::Healer: text = MessageText("Msg_Guild_10000825"); break;
        case RecruitJobType::All: text = MessageText("Msg_Guild_10000822"); break;
        default: break;
    }
    button->SetButtonText(text);
    popText->SetText(text);
}

void PartyRecruitPlayerInfo::SetButtonAction(engine::Callback<void(int)> action) {
    button->Setup(engine::Bind(this, [this, action = std::move(action)] { action(index); }));
}

void PartyRecruitPlayerInfo::SetSlotParent(engine::SceneObject* rect) {
    Object()->SetParent(rect, false);
    Object()->SetAnchoredPosition({0, 0});
}

void PartyRecruitPlayerInfo::OnFrame() { OstravinsSystemUtil::SpinCircle(*circle->Object()); }
