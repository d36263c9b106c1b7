#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Ref.h"

namespace engine {
class SceneObject;
}

/// Watches what is flat, frame by frame: how it comes, moves and goes.
class Course {
public:
    /// All below that object, but what lies below one of these names.
    explicit Course(engine::SceneObject& watched, std::vector<std::string> except = {});
    ~Course();
    Course(const Course&) = delete;
    /// What has happened since the last question, by seconds since then:
    ///
    ///   0.0 shows StartPanel "Start!"
    ///   0.0..0.3 StartPanel/text slides 700 0, 0 0
    ///   0.5..1.7 StartPanel/frame fades 4 times between 0 and 100
    ///   1.9 hides StartPanel
    /// Places are told in units of the interface, sizes, colours and gauges in percents, turns in degrees.
    std::vector<std::string> Tell();

private:
    engine::Ref<engine::SceneObject> eyes;
};
