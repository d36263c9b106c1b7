#pragma once

#include <functional>
#include <vector>

#include "engine/Ref.h"
#include "looks/Eye.h"

namespace engine {
class Animator;
class SceneObject;
}

namespace looks {

/// What a material says of a model: its texture, which is a colour here, and of one that fades how much is left.
inline constexpr const char *MainTexture = "_MainTex", *FadingMaterial = "KX/Character/StandardTransparent",
                            *Transparency = "_Transparency";

/// How a model shows from where one looks at the world; one in a window of the interface is drawn into the plane of the
/// screen, as large as the window has it. False for what nobody sees. `tilt` is that of Eye::ViewOf, `body` its width
/// and height in metres.
bool IsSeen(const engine::SceneObject& model, float tilt, View& view, Vec2 body = {0.6f, 1.2f});
/// Until the next frame whoever stands before that body, by so many metres, is seen through. Asked for on the ground,
/// before others are drawn.
void KeepInSight(Vec3 feet, float width, float height, float before);
/// How clear something of that size on the screen must be for it: the less, the more it hides.
float AlphaBefore(Vec2 feet, Vec2 size, float depth);

/// How an actor is shown, with all that hangs on him, where bodies would cover each other.
struct Staging {
    engine::Ref<engine::SceneObject> actor;
    float reach = 0;        // of his body: what bursts there goes with him
    Vec3 aside{0, 0, 0};    // from where he stands
    float turn = 0;         // degrees
    Color rim{1, 1, 1, 0};  // a line around him
};
/// All who are shown so, until the next call. They glide to their places, and back when they are missing.
void Stage(std::vector<Staging> all);
/// Of whom that model belongs to.
const Staging& StagingOf(const engine::SceneObject& model);
/// How far a place is shown from where it is.
Vec3 AsideAt(Vec3 place);

/// With its shadow, if it stands in the world.
void DrawShadow(engine::PictureArea& area, const View& view, float radius);

/// What its animator does just now, and the game's time.
struct Moment {
    std::uint32_t state = 0;
    float progress = 0, time = 0;
    const engine::Animator* whose = nullptr;
    bool isMine = false;  // the player's own, whom he watches: drawn anew in each frame
};
Moment MomentOf(const engine::Animator* animator);
/// In seconds, for what moves by itself.
float TimeNow();

/// Draws somebody or something that moves. In a crowd each is a picture that is made anew a few times a second, and
/// those who look and do the same share it; so `who` must tell all that `draw` does not learn from the moment.
void DrawMoving(engine::PictureArea& area, const View& view, std::uint64_t who, const Moment& moment,
                const std::function<void(const Pen&, const Moment&)>& draw);

}  // namespace looks
