#pragma once

#include <cstdint>
#include <string>

#include "engine/Clock.h"

namespace Quon {

enum class SignalType : std::uint32_t {
    Unknown, SysReset, SysPause, SysResume, SysEscape, SceneJump, SceneAdd, ChangeFullScreen, ChangeResolution
};

/// Something that the application root tells all system modules at once.
class Signal {
public:
    Signal() : Signal(engine::Clock::Get().LocalTicks()) {}
    explicit Signal(std::int64_t time) : TimeStamp(time) {}
    virtual ~Signal() = default;
    virtual std::uint32_t GetID() const = 0;
    /// Local date and time at which it was made, in ticks.
    const std::int64_t TimeStamp;
};

/// A kind of signal, with its number and the name of its class.
#define SIGNAL_KIND(Class, Type)                                                  \
    static constexpr const char* NAME = #Class;                                   \
    static constexpr std::uint32_t ID = static_cast<std::uint32_t>(SignalType::Type); \
    using Signal::Signal;                                                         \
    std::uint32_t GetID() const override { return ID; }

struct SigSystemReset : Signal { SIGNAL_KIND(SigSystemReset, SysReset) };
struct SigSystemPause : Signal { SIGNAL_KIND(SigSystemPause, SysPause) };
struct SigSystemResume : Signal { SIGNAL_KIND(SigSystemResume, SysResume) };
struct SigSystemEscape : Signal { SIGNAL_KIND(SigSystemEscape, SysEscape) };
struct SigSceneJump : Signal {
    SIGNAL_KIND(SigSceneJump, SceneJump)
    explicit SigSceneJump(std::string sceneName) : SceneName(std::move(sceneName)) {}
    std::string SceneName;
};
struct SigSceneAdd : Signal {
    SIGNAL_KIND(SigSceneAdd, SceneAdd)
    explicit SigSceneAdd(std::string sceneName) : SceneName(std::move(sceneName)) {}
    std::string SceneName;
};
struct SigChangeFullScreen : Signal {
    SIGNAL_KIND(SigChangeFullScreen, ChangeFullScreen)
    explicit SigChangeFullScreen(bool isFullScreen) : IsFullScreen(isFullScreen) {}
    bool IsFullScreen = false;
};
struct SigChangeResolution : Signal {
    SIGNAL_KIND(SigChangeResolution, ChangeResolution)
    SigChangeResolution(int width, int height) : Width(width), Height(height) {}
    int Width = 0, Height = 0;
};
#undef SIGNAL_KIND

}  // namespace Quon
