#pragma once

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

class DemoCamera;
namespace Ostravins {
enum class GenderType : int;
}
namespace engine {
class Camera;
}

/// Films how a player celebrates his victory; each weapon has its own way.
class ClearCamera : public Tavro::CustomBehaviour {
public:
    void Play(std::uint32_t motionType, Ostravins::GenderType gender);

private:
    PART(::DemoCamera, demoCamera);
    PART(engine::Animator, myAnimator, ".");
    PART(engine::Camera, myCamera);
};
