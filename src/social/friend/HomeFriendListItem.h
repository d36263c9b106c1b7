#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/SocialRecords.h"

class ChangeSpriteImage;
class FlipButton;
class NewMark;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class FriendDispType : std::uint32_t;
}

/// A friend, somebody who would like to be one, or somebody who is blocked.
class HomeFriendListItem : public LimitedScrollItem {
public:
    using User = Ostravins::WebApi::Container::UserData;

    void FriendDataUpdate(const User& user, Ostravins::FriendDispType type, const TableContainer& tables,
                          const std::shared_ptr<SpriteScriptableObject>& jobSprites);
    /// Told 0 when he is to be looked at, else with what a request is to be answered.
    void SetButtonAction(engine::Callback<void(std::uint32_t request)> action);

    /// Its mark blinks on.
    void OnEnabled();

private:
    void ShowFriendship(std::uint32_t points, const TableContainer& tables);

    PART(FlipButton, button, ".");
    PART(ChangeSpriteImage, bg);
    PART(ChangeSpriteImage, icon);
    PART(engine::Text, nameText);
    PART(engine::Text, level);
    PART(engine::Text, gr);
    PART(engine::Text, powerText);
    PART(engine::Text, power);
    PART(engine::Text, lastPlayTime);
    PART(NewMark, newAnime);
    PART(engine::Image, vemoIcon);
    PART(engine::SceneObject, pointRoot);
    PART(engine::Text, pointText, "pointRoot/");
    PART(engine::Text, point, "pointRoot/");
    PART(engine::Image, bar, "pointRoot/");
    PART(ChangeSpriteImage, star, "pointRoot/");
    PART(engine::Text, nextPoint, "pointRoot/");
    PART(engine::SceneObject, requestRoot);
    PART(FlipButton, okButton, "requestRoot/");
    PART(FlipButton, ngButton, "requestRoot/");
};
