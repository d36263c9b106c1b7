#include "social/FriendMark.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_TEMPLATE("UI/FriendMark", FriendMark)

void FriendMark::SetRank(std::uint32_t level, std::string_view userKey) {
    const int look = Ostravins::OstravinsSystemUtil::IsVemoFriend(userKey) ? 1 : 0;
    label->SetImageSprite(look);
    for (std::size_t i = 0; i < stars.size(); ++i) {
        stars[i]->SetImageSprite(look);
        stars[i]->Object()->SetActive(i < level);
    }
}
