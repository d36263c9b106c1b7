#include "framework/UVAnimation.h"

#include <cmath>

#include "engine/Clock.h"
#include "engine/SceneObject.h"

REGISTER_COMPONENT(UVAnimation)

void UVAnimation::OnMade() {
    const auto* renderer = Object()->Get<engine::Renderer>();
    if (renderer && !renderer->materials.empty()) mat = renderer->materials.front();
    if (mat) mat->SetColor(mainTexturePropertyName, {0, 0, 0, 0});
}

void UVAnimation::OnFrame() {
    if (!mat) return;
    const double now = engine::Clock::Get().Now().InSeconds();
    const auto offset = [now](float speed) {
        const double way = now * speed;
        return static_cast<float>(way - std::floor(way));
    };
    mat->SetColor(mainTexturePropertyName, {offset(scrollSpeedX), offset(scrollSpeedY), 0, 0});
}
