#include "social/friend/HomeFriendListItem.h"

#include "battle/hud/NewMark.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/ShopRows.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeFriendListItem", HomeFriendListItem)

using namespace Ostravins;

void HomeFriendListItem::FriendDataUpdate(const User& user, FriendDispType type, const TableContainer& tables,
                                          const std::shared_ptr<SpriteScriptableObject>& jobSprites) {
    constexpr int levelSize = 20, powerSize = 24;
    const bool isRequest = type == FriendDispType::Request;
    button->SetEnabled(!isRequest);
    requestRoot->SetActive(isRequest);
    okButton->SetButtonText(MessageText("Msg_Friend_10003030"));
    ngButton->SetButtonText(MessageText("Msg_Friend_10003040"));
    OstravinsSystemUtil::SetJobIcon(*icon, jobSprites, tables, user.jID, static_cast<GenderType>(user.geID));
    nameText->SetText(GameMessageUtil::GetReplaceRichTextString(user.uName.Get(), ""));
    level->SetText(MessageText("Msg_Public_10031300", levelSize, user.jLV));
    gr->SetText(MessageText("Msg_Guild_10011800", user.gRank));
    powerText->SetText(MessageText("Msg_Public_10001500"));
    power->SetText(GameMessageUtil::GetAccsentMessage(
        GameMessageUtil::GetSizeAdjustMessage(std::to_string(user.score), powerSize)));
    lastPlayTime->SetText(
        MessageText("Msg_Friend_10007200", OstravinsSystemUtil::GetDiffTimeTextFromLastLogin(user.tOL)));
    bg->SetImageSprite(isRequest ? 1 : type == FriendDispType::NG ? 2 : 0);
    newAnime->Object()->SetActive(user.nu == 1);
    OnEnabled();
    vemoIcon->Object()->SetActive(OstravinsSystemUtil::IsVemoFriend(std::string(user.userKey)));
    pointRoot->SetActive(type == FriendDispType::List);
    if (type == FriendDispType::List) ShowFriendship(user.fPoint, tables);
}

void HomeFriendListItem::OnEnabled() {
    if (newAnime->Object()->IsActiveSelf()) newAnime->RestartAnim(false);
}

void HomeFriendListItem::ShowFriendship(std::uint32_t points, const TableContainer& tables) {
    constexpr std::uint8_t best = 3;
    const Master::FriendRank rank = OstravinsSharedUtil::GetFriendRankData(tables, points);
    const bool isFull = rank.Rank >= best || rank.RequestPt <= points;
    pointText->SetText(MessageText("Msg_Friend_10006900"));
    point->SetText(std::to_string(points));
    star->SetImageSprite(std::min(rank.Rank, best));
    bar->fillAmount = isFull ? 1 : static_cast<float>(points) / rank.RequestPt;
    nextPoint->SetText(
        isFull ? MessageText("Msg_Friend_10007000") : MessageText("Msg_Friend_10007100", rank.RequestPt - points));
}

void HomeFriendListItem::SetButtonAction(engine::Callback<void(std::uint32_t)> action) {
    const auto setup = [&](FlipButton* pressed, std::uint32_t request) {
        pressed->Setup(engine::Bind(this, [action, request] { action(request); }));
    };
    setup(button, 0);
    setup(okButton, static_cast<std::uint32_t>(FriendDispType::Request));
    setup(ngButton, static_cast<std::uint32_t>(FriendDispType::RequestNG));
}
