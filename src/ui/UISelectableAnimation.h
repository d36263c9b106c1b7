#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/Curve.h"
#include "engine/Fields.h"
#include "engine/Math.h"

namespace engine {
class CanvasGroup;
class Graphic;
class SpriteRenderer;
}  // namespace engine

namespace Quon::UI {

/// Gives a control its looks: named presets that move and tint parts of it. Its owner steps it once a frame.
class UISelectableAnimation : public engine::Component {
public:
    static constexpr int WorkBufferSize = 8;
    enum class ActionType : int { Disable, OneShot, Repeat };

    /// A part of a preset that may be switched off, and may follow a curve.
    struct AnimBase {
        bool enable = false;
        engine::Curve curve;
    };
    struct AnimRotate : AnimBase {
        engine::Vec3 rot{0, 0, 0};  // degrees
        bool relative = false;
    };
    struct AnimScale : AnimBase {
        engine::Vec3 scale{1, 1, 1};
        bool relative = false;  // added, not multiplied
    };
    struct AnimTrans : AnimBase {
        engine::Vec3 trans{0, 0, 0};
        bool relative = false;
    };
    struct AnimColor : AnimBase {
        engine::Color color{1, 1, 1, 1};
    };
    struct AnimTarget {
        engine::Ref<engine::SceneObject> target;
        bool isGrayOut = false;
        AnimRotate animRot;
        AnimScale animScale;
        AnimTrans animTrans;
        AnimColor animColor;
    };
    struct Anime {
        std::string name;
        ActionType actType = ActionType::OneShot;
        float time = 0;  // seconds of one pass
        std::vector<AnimTarget> targets;
    };

    static std::uint32_t GetID(std::string_view name);

    /// False, and the action is dropped, without such a preset or while eight others run. One that runs starts anew
    /// from where its targets are; its former action is dropped.
    bool StartAnime(std::uint32_t id, engine::Action cbEnd = nullptr);
    bool StartAnime(std::string_view name, engine::Action cbEnd = nullptr) {
        return StartAnime(GetID(name), std::move(cbEnd));
    }
    /// At its next step: it moves once more, then its action runs.
    void StopAnime(std::uint32_t id);
    void StopAnime(std::string_view name) { StopAnime(GetID(name)); }
    void StopAll();
    void update(float deltaTime);

    bool IsValid() const { return isValid; }
    int BusyCount() const { return static_cast<int>(animWorksLL.size()); }
    bool IsPlaying() const { return !animWorksLL.empty(); }

    const std::vector<Anime>& GetAnimePresets() const { return presets; }
    const Anime* GetAnimePriset(std::string_view name) const;
    void SetPresets(std::vector<Anime> value);
    /// A control without presets gets one for each of its actions that ends at once, since callers wait for ends.
    void FillPresets(std::span<const char* const> names);
    void ColorSet(int presetIndex, int targetIndex, engine::Color color);
    static engine::Color MakeGrayOut(engine::Color base) { return {base.r * 0.5f, base.g * 0.5f, base.b * 0.5f, 1}; }

    FIELD(bool, isValid, true);

private:
    struct RSTC {
        engine::Vec3 rot{0, 0, 0}, scale{1, 1, 1}, trans{0, 0, 0};
        engine::Color color{1, 1, 1, 1};
    };
    struct WorkElem {
        AnimTarget animT;
        engine::Ref<engine::Graphic> graphic;  // or one of the others
        engine::Ref<engine::SpriteRenderer> sprite;
        engine::Ref<engine::CanvasGroup> cgroup;
        RSTC src, dst;
    };
    struct AnimWork {
        std::uint32_t id = 0;
        float elapsedTime = 0;
        ActionType actType = ActionType::Disable;
        float time = 0;
        std::vector<WorkElem> elements;
        engine::Action cbEndAction;
        bool isWork = false, stopReq = false;
    };

    AnimWork* FindWork(std::uint32_t id);
    static WorkElem MakeElement(const AnimTarget& target);
    static void moveAnimation(AnimWork& work, float rate);
    /// True at its end.
    static bool Step(AnimWork& work, float deltaTime);

    std::vector<Anime> presets;
    std::map<std::uint32_t, std::size_t> animPreset;
    std::array<AnimWork, WorkBufferSize> animWorks;
    std::vector<AnimWork*> animWorksLL;  // running, in the order in which they started
};

}  // namespace Quon::UI
