#pragma once

#include <string>

#include "engine/Ref.h"

class ActorBase;
namespace engine {
class SceneObject;
}

/// Watches somebody in a battle, frame by frame, for as long as the battle's scene is there.
class Witness {
public:
    explicit Witness(ActorBase& actor);
    ~Witness();
    Witness(const Witness&) = delete;
    /// What has begun since the last question: his motions, what shines near him, with the triggers that it got, what
    /// is heard of the fight, and whether the camera shakes: "Wince, Idle; reads hit 30; shines 744; sounds 43;
    /// shakes". "118..." goes on until somebody ends it.
    std::string Tell();
    /// What still goes on near him until somebody ends it.
    std::string Lasting() const;

private:
    engine::Ref<engine::SceneObject> eyes;
};

/// The music that plays, how loud if not fully, and in brackets what waits to be heard again: "(3100030), 3100060 at
/// 50%".
std::string Music();
