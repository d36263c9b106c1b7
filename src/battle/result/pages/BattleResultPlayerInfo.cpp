#include "battle/result/pages/BattleResultPlayerInfo.h"

#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/FriendSendType.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "social/FriendMark.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Friend.h"

REGISTER_COMPONENT(BattleResultPlayerInfo)

using Ostravins::FriendDispType;

void BattleResultPlayerInfo::SetFriendMark() {
    if (!friendMark) friendMark = OstravinsBattleUtil::CreateFriendMark(friendRoot);
    if (friendMark) friendMark->Object()->SetActive(false);
}

void BattleResultPlayerInfo::SetCallback(engine::Callback<PartyMemberData(int)> get, const SpriteTable& jobIcons,
                                         TableContainer& tables, engine::Callback<void(const UserData&)> toProfile,
                                         engine::Callback<void(const UserData&)> onChanged) {
    getUser = std::move(get);
    jobIcon = jobIcons;
    container = &tables;
    callback = std::move(onChanged);
    info->SetButtonText(MessageText("Msg_Battle_10011300"));
    info->Setup(engine::Bind(this, [this, toProfile = std::move(toProfile)] { toProfile(user.UserData()); }));
    reqruit->Setup(engine::Bind(this, &BattleResultPlayerInfo::SendFriendRequest));
}

void BattleResultPlayerInfo::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    user = getUser(index);
    Setup();
}

void BattleResultPlayerInfo::ShowPlayer() {
    constexpr int lvSize = 20;
    const auto& data = user.UserData();
    Object()->SetActive(true);
    playerName->SetText(GameMessageUtil::GetReplaceRichTextString(data.uName.Get(), ""));
    level->SetText(MessageText("Msg_Public_10031300", lvSize, data.jLV));
    Ostravins::Master::JobList job{};
    if (container->GetJobList(data.jID, job) && jobIcon)
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(
            job, static_cast<Ostravins::GenderType>(data.geID), *container->JobAccessor(), *jobIcon, *icon, false);
    jobName->SetText(Ostravins::OstravinsSystemUtil::GetDataName(
        *container, Ostravins::DataCategory::Job, job.NameMsgID, Ostravins::MsgAttribute::None));
}

void BattleResultPlayerInfo::ShowFriendMark() {
    const auto& data = user.UserData();
    const bool isFriend = IsFriend(data.uID);
    if (!friendMark) return;
    friendMark->Object()->SetActive(isFriend);
    if (isFriend) friendMark->SetRank(OstravinsSharedUtil::GetFriendRank(*container, data.fPoint), data.userKey.Get());
}

// --- job and power

void BattleResultPlayerInfo::Setup() {
    const FriendDispType state = FriendStateOf(user.ViewerId);
    contribution->SetActive(true);
    matching->SetActive(false);
    ShowPlayer();
    ShowFriendMark();
    jobText->SetText(MessageText("Msg_Guild_10016100"));
    powerText->SetText(MessageText("Msg_Public_10001800"));
    power->SetText(MessageText("Msg_Public_10011500", user.UserData().score));
    SetColorButton(state == FriendDispType() || state == FriendDispType::Request);
    reqruit->SetButtonText(MessageText(state == FriendDispType::Send ? "Msg_Battle_10015600" : "Msg_Battle_10011400"));
}

void BattleResultPlayerInfo::SetColorButton(bool isActive) {
    Ostravins::OstravinsSystemUtil::SetButtonEnabled(*reqruit, isActive);
}

void BattleResultPlayerInfo::SendFriendRequest() {
    constexpr auto request = static_cast<std::uint32_t>(Ostravins::FriendSendType::Request);
    using Answer = Ostravins::WebApi::Friend::FriendSendResponse;
    asking.SendAndStore<Answer>(
        this,
        [this](auto received, auto failed) {
            Ostravins::WebApi::Friend::Send(user.ViewerId, request, received, failed);
        },
        [this](const Answer* answer) {
            if (!answer) return;
            HomeUIDialog* dialog = CommonUI::Instance()->SystemDialog();
            dialog->OpenMessageSingleDialog(
                MessageText("Msg_Friend_10003100"),  // who had asked the player is his friend now
                MessageText(IsFriend(user.ViewerId) ? "Msg_Friend_10003101" : "Msg_Friend_10003102"),
                MessageText("Msg_Public_10000100"), engine::Bind(this, [this, dialog] {
                    callback(user.UserData());
                    dialog->CloseMessageDialog(nullptr);
                }));
        },
        TellRefusal);
}

bool BattleResultPlayerInfo::TellRefusal() {
    const char* text = FriendRefusalText(Ostravins::FriendSendType::Request);
    if (!text) return false;
    HomeUIDialog* dialog = CommonUI::Instance()->SystemDialog();
    dialog->OpenMessageSingleDialog(
        MessageText("Msg_Friend_10003100"), MessageText(text), MessageText("Msg_Public_10002500"),
        engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(nullptr); }));
    return true;
}

// --- what playing together has brought

void BattleResultPlayerInfo::SetMatchingData(std::uint32_t point, const PartyMemberData& member, TableContainer& tables,
                                             const SpriteTable& jobIcons) {
    constexpr int wordSize = 18, pointSize = 22;
    container = &tables;
    jobIcon = jobIcons;
    user = member;
    contribution->SetActive(false);
    matching->SetActive(true);
    ShowPlayer();
    ShowFriendMark();
    getPointText->SetText(point == 0 ? MessageText("Msg_Battle_10026700")
                                     : MessageText("Msg_Battle_10026800", wordSize, pointSize, point));
    fPointGroup->SetActive(IsFriend(user.ViewerId));
    if (IsFriend(user.ViewerId)) ShowFriendPoints();
}

void BattleResultPlayerInfo::ShowFriendPoints() {
    constexpr std::uint32_t topRank = 3;
    const std::uint32_t points = user.UserData().fPoint, rank = OstravinsSharedUtil::GetFriendRank(*container, points);
    fPointText->SetText(MessageText("Msg_Friend_10006900"));
    fPointNum->SetText(std::to_string(points));
    fPointMaxText->SetText(MessageText("Msg_Friend_10007000"));
    fPointMax->SetActive(rank >= topRank);
    if (rank >= topRank) return;
    star->SetImageSprite(static_cast<int>(rank));
    const auto needed = OstravinsSharedUtil::GetFriendRankData(*container, points).RequestPt;
    fPointSlider->SetValue(needed == 0 ? 0 : static_cast<float>(points) / static_cast<float>(needed));
}
