/*
 * Each Extra in the hall joins one master data row to one player's data and carries the model,
 * name plate and movement state that go with them. HomeExtraManager makes the Extra first and
 * gives SetCreatedAvatar to the avatar factory as callback. It asks IsWaitSetup until the avatars
 * are there, then calls SetupAvatar with the paths and the plate, and from then on UpdateLogic in
 * each pass. The listener beside it is put on the same model and keeps the things for the hands.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/Animation.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "masterdata/StoryRows.h"
#include "webapi/SocialRecords.h"

class HomeExtraMovePath;
class HomeFloating;
class PlayerAnimationController;
class PlayerHomeAnimationController;
struct AvatarPartsContainer;

/// Shows what somebody holds while his clips say so.
class HomeExtraAnimEventListener : public Tavro::CustomBehaviour {
public:
    void CreateAttachment(const engine::Template& thing, engine::SceneObject* hand);
    void OnClipEvent(const engine::ClipEvent& event);

private:
    std::vector<engine::Ref<engine::SceneObject>> things;
};

/// Another player in the guild hall: he sits at a table, stands about, or walks from place to place.
class Extra : public engine::Referable {
public:
    using UserData = Ostravins::WebApi::Container::UserData;
    using Paths = std::vector<engine::Ref<HomeExtraMovePath>>;

    // Takes copies of the row and the player's data, so neither argument has to outlive the call.
    Extra(const Ostravins::Master::HomeExtraData& role, const UserData& user) : role(role), userData(user) {}
    ~Extra() override;

    const Ostravins::Master::HomeExtraData& Role() const { return role; }
    // Writable, because HomeExtraManager stores a changed fState here; the change stays in this
    // extra's copy.
    UserData& User() { return userData; }
    // Only the path decides: with MovePathID 0 he counts as seated whatever his MotionId is, and
    // his weapons are put away before the avatar is built.
    bool IsSeated() const { return role.MovePathID == 0; }
    bool IsWaitSetup() const { return !isCreated; }
    engine::SceneObject* Model() const { return model; }
    HomeFloating* Floating() const { return floating; }

    void SetCreatedAvatar(engine::SceneObject* made, const AvatarPartsContainer& parts);
    void SetupAvatar(const Paths& paths, HomeFloating* plate);
    void UpdateLogic();
    void Suspend();
    void Resume();

private:
    // Needs a path and no fixed motion: MovePathID 3 with MotionId 0 makes a mover, while
    // MovePathID 3 with MotionId 7 is neither mover nor seated.
    bool IsMover() const { return role.MovePathID != 0 && role.MotionId == 0; }
    void SetupMover();
    void SetupStanding();
    static std::vector<engine::Vec3> GetRoutePath(const HomeExtraMovePath& route);
    void StartMove();
    void StartStand();
    void SetRandOneShotWaitTime();

    const Ostravins::Master::HomeExtraData role;
    UserData userData;
    bool isCreated = false;
    engine::Ref<engine::SceneObject> model, body;
    std::uint32_t motionType = 0;
    engine::Ref<HomeFloating> floating;
    engine::Ref<PlayerHomeAnimationController> sitterAC;
    engine::Ref<PlayerAnimationController> walkerAC;
    Paths moveRoutes;
    std::size_t routeIndex = 0;
    engine::TweenHandle tweener;
    bool isStanding = false;
    float standWaitTime = 0, oneShotWaitTime = 0;
};
