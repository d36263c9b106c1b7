/*
 * Runs the extra characters of the home scene, which sit, stand or walk. SetCreatedAvatar stores
 * the finished model, then SetupAvatar adds the fitting animation controller. Walkers switch
 * between StartMove and StartStand: a tween moves them along a route and its end starts a pause,
 * which UpdateLogic counts down before the next route. Seated ones replay a motion at random
 * intervals.
 */
#include "home/hall/Extra.h"

#include "battle/players/AvatarPartsContainer.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerHomeAnimationController.h"
#include "engine/Assets.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "home/hall/HomeFloating.h"
#include "home/hall/HomeTopBackground.h"

REGISTER_COMPONENT(HomeExtraAnimEventListener)

namespace {

// A walk lasts moveDuration whatever its length, so a longer route is walked faster.
constexpr float moveDuration = 30, standDuration = 5;

/// Between b and c, as the curve through all four goes.
engine::Vec3 CatmullRom(engine::Vec3 a, engine::Vec3 b, engine::Vec3 c, engine::Vec3 d, float t) {
    // A Catmull-Rom curve: t = 0 gives exactly b and t = 1 exactly c, so neighbouring pieces join
    // without a gap.
    return 0.5f * (2.0f * b + (c - a) * t + (2.0f * a - 5.0f * b + 4.0f * c - d) * t * t +
                   (3.0f * b - a - 3.0f * c + d) * t * t * t);
}

/// A smooth way through some places, at the same pace everywhere.
class WalkPath {
public:
    explicit WalkPath(const std::vector<engine::Vec3>& places) {
        constexpr int stepsBetween = 10;
        // Past the end the last place is repeated, as the curve needs a neighbour on both sides;
        // the first piece likewise repeats the first place.
        const auto at = [&](std::size_t i) { return places[std::min(i, places.size() - 1)]; };
        for (std::size_t i = 0; i + 1 < places.size(); ++i)
            for (int step = 0; step < stepsBetween; ++step)
                Add(CatmullRom(
                    at(i == 0 ? 0 : i - 1), at(i), at(i + 1), at(i + 2), static_cast<float>(step) / stepsBetween));
        // The loop stops short of each piece's end, so the last place is added here. Three places
        // give 2 * 10 + 1 = 21 points.
        if (!places.empty()) Add(places.back());
    }
    bool IsEmpty() const { return points.empty(); }
    // Must not be called on an empty path. The part is turned into a distance, which keeps the
    // pace even. With ways 0, 2 and 5, part 0.5 is distance 2.5, a sixth of the way from the
    // second point to the third.
    engine::Vec3 At(float part) const {
        const float way = std::clamp(part, 0.0f, 1.0f) * ways.back();
        // Finds the first point strictly farther than the distance. Points in the same spot are
        // thereby skipped, so the length below is never zero.
        const auto next = static_cast<std::size_t>(std::ranges::upper_bound(ways, way) - ways.begin());
        if (next == 0 || next == points.size()) return points[next == 0 ? 0 : next - 1];
        const float length = ways[next] - ways[next - 1];
        return glm::mix(points[next - 1], points[next], (way - ways[next - 1]) / length);
    }

private:
    void Add(engine::Vec3 point) {
        ways.push_back(points.empty() ? 0 : ways.back() + glm::distance(points.back(), point));
        points.push_back(point);
    }
    std::vector<engine::Vec3> points;
    std::vector<float> ways;  // from the beginning to each
};

}  // namespace

void HomeExtraAnimEventListener::CreateAttachment(const engine::Template& thing, engine::SceneObject* hand) {
    engine::SceneObject* held = thing.Make(hand);
    held->SetLocalPosition({0, 0, 0});
    // Stays hidden in the hand until a clip event shows it.
    held->SetActive(false);
    things.push_back(held);
}

void HomeExtraAnimEventListener::OnClipEvent(const engine::ClipEvent& event) {
    // Clips may send other events; without this check they would hide the things.
    if (event.name != "ShowAttachment" && event.name != "HideAttachment") return;
    for (const auto& thing : things) thing->SetActive(event.name == "ShowAttachment");
}

Extra::~Extra() {
    engine::Stop(tweener);
    // The plate is destroyed along with this object, while the model is left alone.
    if (floating) engine::Destroy(floating->Object());
}

void Extra::SetCreatedAvatar(engine::SceneObject* made, const AvatarPartsContainer& parts) {
    isCreated = true;
    model = made;
    body = parts.Body;
    motionType = parts.MotionType;
}

// Needs the model from SetCreatedAvatar, as the controllers are added to it.
void Extra::SetupAvatar(const Paths& paths, HomeFloating* plate) {
    floating = plate;
    moveRoutes = paths;
    if (IsSeated()) {
        sitterAC = model->Add<PlayerHomeAnimationController>();
        sitterAC->SetBody(body);
        SetRandOneShotWaitTime();
        constexpr std::uint32_t stand = 6;
        // This one motion starts at once; the others wait for the first timer to run out.
        if (role.MotionId == stand) sitterAC->PlayActionMotion(role.MotionId, 0);
        return;
    }
    walkerAC = model->Add<PlayerAnimationController>();
    walkerAC->Setup();
    walkerAC->SetBody(body, motionType);
    IsMover() ? SetupMover() : SetupStanding();
}

void Extra::SetupMover() {
    // Path ids count from 1 and wrap around: with three routes, id 1 gives index 0 and id 4 gives
    // 0 again.
    routeIndex = moveRoutes.empty() ? 0 : (role.MovePathID - 1u) % moveRoutes.size();
    StartMove();
}
void Extra::SetupStanding() { walkerAC->Stand(); }

std::vector<engine::Vec3> Extra::GetRoutePath(const HomeExtraMovePath& route) {
    std::vector<engine::Vec3> places;
    for (const auto& point : route.points) places.push_back(point->Position());
    return places;
}

void Extra::StartMove() {
    isStanding = false;
    walkerAC->Walk();
    const WalkPath path(moveRoutes.empty() ? std::vector<engine::Vec3>() : GetRoutePath(*moveRoutes[routeIndex]));
    // Without routes, or with a route that has no points, the walker just stands and tries again
    // after the pause.
    if (path.IsEmpty()) return StartStand();
    engine::SceneObject* walker = model;
    tweener = engine::Play(
        engine::Tween(walker, moveDuration,
                      engine::Bind(walker,
                                   [walker, path](float t) {
                                       constexpr float ahead = 0.01f;
                                       walker->SetPosition(path.At(t));
                                       // Looks a little ahead to find the direction. At the end
                                       // both points coincide, so the last rotation is kept.
                                       // Height is left out to keep the walker upright on slopes.
                                       const engine::Vec3 way = path.At(t + ahead) - path.At(t);
                                       if (way.x != 0 || way.z != 0)
                                           walker->SetRotation(engine::LookRotation({way.x, 0, way.z}));
                                   }))
            .SetEase(engine::Ease::Linear)
            .OnComplete(engine::Bind(this, &Extra::StartStand)));
}

void Extra::StartStand() {
    isStanding = true;
    standWaitTime = standDuration;
    walkerAC->Stand();
    // Already picks the route for the next walk, going back to the first after the last.
    if (!moveRoutes.empty()) routeIndex = (routeIndex + 1) % moveRoutes.size();
}

// Gives 5.00 to 9.99 seconds; a remainder of 237 makes 7.37.
void Extra::SetRandOneShotWaitTime() { oneShotWaitTime = 5 + static_cast<float>(engine::RandomNumber() % 500) / 100; }

void Extra::UpdateLogic() {
    const float passed = engine::Clock::Get().DeltaSeconds();
    // The timer is lowered inside the condition, so it only runs for seated characters.
    if (sitterAC && (oneShotWaitTime -= passed) <= 0) {
        sitterAC->PlayActionMotion(role.MotionId, 0);
        SetRandOneShotWaitTime();
    }
    // The pause only counts down while a mover stands, and StartMove ends that state.
    if (IsMover() && isStanding && (standWaitTime -= passed) <= 0) StartMove();
}

// May be called before there is a model or a plate.
void Extra::Suspend() {
    engine::Pause(tweener);
    if (model) model->SetActive(false);
    if (floating) floating->Object()->SetActive(false);
}

void Extra::Resume() {
    if (!model) return;
    model->SetActive(true);
    engine::Resume(tweener);
    // Picks the animation again from the current state, so a walker stopped midway goes on walking
    // while its tween continues.
    if (sitterAC) sitterAC->Restart();
    else if (isStanding || !IsMover()) walkerAC->Stand();
    else walkerAC->Walk();
    if (floating) floating->Object()->SetActive(true);
}
