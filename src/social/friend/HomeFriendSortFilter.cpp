#include "social/friend/HomeFriendSortFilter.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/BaseToggle.h"

REGISTER_COMPONENT(HomeFriendSortFilter)

using Ostravins::FriendSortType;
using User = Ostravins::WebApi::Container::UserData;

namespace {
constexpr const char* sortCaptions[] = {"Msg_Friend_10006000", "Msg_Friend_10006100", "Msg_Friend_10006200"};
constexpr const char* headerCaptions[] = {"Msg_Friend_10005700", "Msg_Friend_10005800", "Msg_Friend_10005900"};
constexpr std::uint32_t User::*sortedBy[] = {&User::tOL, &User::score, &User::jLV};
enum Filter : std::size_t { Others, OfMessenger };
}  // namespace

void HomeFriendSortFilter::Init() {
    HomeSortFilter::Init();
    SetUpModes([this] { return GetIsOnFilter(); });
    sortTypeText->SetText(MessageText("Msg_Friend_10007400"));
    if (!titleTexts.empty()) titleTexts[0]->SetText(MessageText("Msg_Friend_10006400"));
    for (std::size_t i = 0; i < std::min(sort.size(), std::size(sortCaptions)); ++i) {
        const auto type = static_cast<FriendSortType>(i);
        sort[i]->SetText(MessageText(sortCaptions[i]));
        sort[i]->SetGroup(sortGroup);
        sort[i]->SetCallback(nullptr);
        sort[i]->SetIsOn(type == sortType);
        sort[i]->SetCallback(engine::Bind(this, [this, type](int, bool isOn) {
            if (isOn) sortType = type;
        }));
    }
    for (std::size_t i = 0; i < refine.size(); ++i) {
        refine[i]->SetText(MessageText(i == Others ? "Msg_Friend_10006500" : "Msg_Friend_10006600"));
        refine[i]->SetCallback(engine::Bind(this, [this] {
            RefineFriends();
            UpdateResetButton(GetIsOnFilter());
        }));
    }
}

void HomeFriendSortFilter::SetFriends(Users value) {
    friends = std::move(value);
    RefineFriends();
}

bool HomeFriendSortFilter::GetIsOnFilter() const {
    return std::ranges::any_of(refine, [](const auto& toggle) { return toggle->IsOn(); });
}

void HomeFriendSortFilter::RefineFriends() {
    constexpr std::uint32_t countSize = 20;
    shown = friends;
    if (GetIsOnFilter())
        std::erase_if(shown, [this](const User& user) {
            const bool isOfMessenger = Ostravins::OstravinsSystemUtil::IsVemoFriend(std::string(user.userKey));
            return !refine[isOfMessenger ? OfMessenger : Others]->IsOn();
        });
    num->SetText(MessageText("Msg_Friend_10006300",
                             GameMessageUtil::GetFractionMessage(
                                 std::to_string(shown.size()), countSize, std::to_string(friends.size()), countSize)));
}

HomeFriendSortFilter::Users HomeFriendSortFilter::SortFriends() const {
    Users sorted = shown;
    const auto key = sortedBy[static_cast<std::size_t>(sortType)];
    std::ranges::sort(
        sorted, [key](const User& a, const User& b) { return a.*key != b.*key ? a.*key > b.*key : a.uID < b.uID; });
    return sorted;
}

std::string HomeFriendSortFilter::SortText() const {
    return MessageText(headerCaptions[static_cast<std::size_t>(sortType)]);
}

void HomeFriendSortFilter::OnExecute() {
    Close(nullptr);
    friendsList(SortFriends());
}

void HomeFriendSortFilter::OnReset() {
    for (const auto& toggle : refine) toggle->SetIsOn(false);
}
