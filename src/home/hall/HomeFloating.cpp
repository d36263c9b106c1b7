#include "home/hall/HomeFloating.h"

#include "engine/Camera.h"
#include "gameplay_common/GameMessageUtil.h"

REGISTER_TEMPLATE("UI/Home/HomeFloating", HomeFloating)

void HomeFloating::Setup(engine::SceneObject* person, const std::string& name, engine::Action onTap) {
    target = person;
    nameText->SetText(GameMessageUtil::GetReplaceRichTextString(name, ""));
    clickAction = std::move(onTap);
}

void HomeFloating::UpdatePosition(const engine::Camera& camera) {
    constexpr float headHeight = 1.9f, touchWidth = 100;
    if (!target) return;
    const engine::Vec3 head = camera.WorldToScreen(target->PointToWorld({0, headHeight, 0})),
                       feet = camera.WorldToScreen(target->Position());
    distance = head.z;
    nameText->Object()->SetActive(distance > camera.nearPlane);
    touchRectImage->Object()->SetActive(distance > camera.nearPlane);
    const float scale = engine::Screen::UnitScale();
    const engine::Vec2 middle{engine::Screen::Width() / 2, engine::Screen::Height() / 2};
    Object()->SetAnchoredPosition((engine::Vec2(head) - middle) / scale);
    touchRectImage->Object()->SetSizeDelta({touchWidth, std::max((head.y - feet.y) / scale, 0.0f)});
}
