#include "home/hall/HomeFloating.h"

#include <algorithm>

#include "engine/Camera.h"
#include "engine/Shown.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/hall/HomeExtraTouchTrigger.h"

REGISTER_TEMPLATE("UI/Home/HomeFloating", HomeFloating)

void HomeFloating::SetupExtra(engine::SceneObject* person, const std::string& name, engine::Action onTap) {
    target = person;
    trigger = person->Get<HomeExtraTouchTrigger>();
    nameText->SetText(GameMessageUtil::GetReplaceRichTextString(name, ""));
    nameWidth = nameText->PreferredWidth();
    clickAction = std::move(onTap);
}

void HomeFloating::PlaceName(std::vector<engine::Rect>& taken) {
    if (!nameText->Object()->IsActive()) return;
    constexpr float aboveHead = 4, apart = 12;
    const engine::Vec2 head = Object()->AnchoredPosition();
    engine::Rect name{
        head.x - (nameWidth + apart) / 2, head.y + aboveHead, nameWidth + apart, nameText->Object()->SizeDelta().y};
    const auto isInTheWay = [&name](const engine::Rect& other) {
        const engine::Rect both = engine::Intersection(name, other);
        return both.width > 0 && both.height > 0;
    };
    auto other = taken.begin();
    while ((other = std::ranges::find_if(taken, isInTheWay)) != taken.end()) name.y = other->y + other->height;
    taken.push_back(name);
    nameText->Object()->SetAnchoredPosition({0, name.y - head.y});
}

void HomeFloating::UpdatePosition(const engine::Camera& camera) {
    constexpr float headHeight = 1.9f, narrow = 100;
    if (!target) return;
    const engine::Vec3 head = camera.WorldToScreen(target->PointToWorld({0, headHeight, 0})),
                       feet = camera.WorldToScreen(target->Position());
    distance = head.z;
    nameText->Object()->SetActive(distance > camera.nearPlane);
    touchRectImage->Object()->SetActive(distance > camera.nearPlane);
    const float scale = engine::Screen::UnitScale();
    const engine::Vec2 middle{engine::Screen::Width() / 2, engine::Screen::Height() / 2};
    Object()->SetAnchoredPosition((engine::Vec2(head) - middle) / scale);
    const float width = trigger ? std::max(trigger->Width(camera) / scale, narrow) : narrow;
    touchRectImage->Object()->SetSizeDelta({width, std::max((head.y - feet.y) / scale, 0.0f)});
}
