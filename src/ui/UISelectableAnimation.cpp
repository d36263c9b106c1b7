#include "ui/UISelectableAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Log.h"
#include "engine/Media.h"
#include "framework/CRC32.h"

REGISTER_COMPONENT(Quon::UI::UISelectableAnimation)

namespace Quon::UI {

std::uint32_t UISelectableAnimation::GetID(std::string_view name) {
    return name.empty() ? 0 : Tavro::CRC32::Compute(name, Tavro::CRC32::Crc32Mask);
}

void UISelectableAnimation::SetPresets(std::vector<Anime> value) {
    presets = std::move(value);
    animPreset.clear();
    for (std::size_t i = 0; i < presets.size(); ++i) {
        const std::uint32_t id = GetID(presets[i].name);
        // The others must go on working, or whoever waits for their ends waits for ever.
        if (id != 0 && !animPreset.try_emplace(id, i).second)
            engine::LogWarning("two presets of a control are named " + presets[i].name);
    }
}

void UISelectableAnimation::FillPresets(std::span<const char* const> names) {
    if (!presets.empty()) return;
    std::vector<Anime> plain;
    for (const char* name : names) plain.push_back({.name = name});
    SetPresets(std::move(plain));
}

const UISelectableAnimation::Anime* UISelectableAnimation::GetAnimePriset(std::string_view name) const {
    const auto found = std::ranges::find(presets, name, &Anime::name);
    return found == presets.end() ? nullptr : &*found;
}

void UISelectableAnimation::ColorSet(int presetIndex, int targetIndex, engine::Color color) {
    presets.at(static_cast<std::size_t>(presetIndex))
        .targets.at(static_cast<std::size_t>(targetIndex))
        .animColor.color = color;
}

UISelectableAnimation::AnimWork* UISelectableAnimation::FindWork(std::uint32_t id) {
    const auto found = std::ranges::find(animWorksLL, id, &AnimWork::id);
    return found == animWorksLL.end() ? nullptr : *found;
}

bool UISelectableAnimation::StartAnime(std::uint32_t id, engine::Action cbEnd) {
    const auto preset = animPreset.find(id);
    if (!isValid || preset == animPreset.end()) return false;
    const Anime& anime = presets[preset->second];
    if (anime.actType == ActionType::Disable) return false;
    AnimWork* work = FindWork(id);
    if (!work) {
        const auto free = std::ranges::find(animWorks, false, &AnimWork::isWork);
        if (free == animWorks.end()) return false;
        work = &*free;
        animWorksLL.push_back(work);
    }
    work->id = id;
    work->elapsedTime = 0;
    work->actType = anime.actType;
    work->time = anime.time;
    work->cbEndAction = std::move(cbEnd);
    work->isWork = true;
    work->stopReq = false;
    work->elements.clear();
    for (const AnimTarget& target : anime.targets)
        if (target.target) work->elements.push_back(MakeElement(target));
    return true;
}

UISelectableAnimation::WorkElem UISelectableAnimation::MakeElement(const AnimTarget& target) {
    const engine::SceneObject& object = *target.target;
    WorkElem element{.animT = target, .graphic = object.Get<engine::Graphic>()};
    element.src = {object.LocalEuler(), object.LocalScale(), object.LocalPosition()};
    RSTC& dst = element.dst;
    const auto from = [](bool relative, engine::Vec3 start) { return relative ? start : engine::Vec3(0, 0, 0); };
    dst.rot = from(target.animRot.relative, element.src.rot) + target.animRot.rot;
    dst.scale = from(target.animScale.relative, element.src.scale) + target.animScale.scale;
    dst.trans = from(target.animTrans.relative, element.src.trans) + target.animTrans.trans;
    dst.color = target.animColor.color;
    if (element.graphic) {
        element.src.color = element.graphic->GetColor();
    } else if (auto* sprite = object.Get<engine::SpriteRenderer>()) {
        element.sprite = sprite;
        element.src.color = sprite->color;
    } else if (auto* group = object.Get<engine::CanvasGroup>()) {
        element.cgroup = group;
        element.src.color.a = group->alpha;
    }
    return element;
}

void UISelectableAnimation::StopAnime(std::uint32_t id) {
    if (AnimWork* work = FindWork(id); work && isValid) work->stopReq = true;
}

void UISelectableAnimation::StopAll() {
    for (AnimWork* work : animWorksLL) work->stopReq = true;
}

void UISelectableAnimation::moveAnimation(AnimWork& work, float rate) {
    const auto rateOf = [rate](const AnimBase& part) {
        return part.curve.Keys().empty() ? rate : part.curve.Evaluate(rate);
    };
    for (WorkElem& element : work.elements) {
        const AnimTarget& part = element.animT;
        engine::SceneObject* object = part.target;
        if (!object) continue;
        const RSTC &src = element.src, &dst = element.dst;
        if (object->IsRect()) {
            if (part.animRot.enable) object->SetLocalEuler(engine::Lerp(src.rot, dst.rot, rateOf(part.animRot)));
            if (part.animScale.enable)
                object->SetLocalScale(engine::Lerp(src.scale, dst.scale, rateOf(part.animScale)));
            if (part.animTrans.enable)
                object->SetLocalPosition(engine::Lerp(src.trans, dst.trans, rateOf(part.animTrans)));
        }
        if (part.isGrayOut) {
            if (element.graphic) element.graphic->SetColor(MakeGrayOut(element.graphic->GetColor()));
            else if (element.sprite) element.sprite->color = MakeGrayOut(element.sprite->color);
        } else if (part.animColor.enable) {
            const engine::Color color = engine::Lerp(src.color, dst.color, rateOf(part.animColor));
            if (element.graphic) element.graphic->SetColor(color);
            else if (element.sprite) element.sprite->color = color;
            else if (element.cgroup) element.cgroup->alpha = color.a;
        }
    }
}

bool UISelectableAnimation::Step(AnimWork& work, float deltaTime) {
    work.elapsedTime += deltaTime;
    if (work.actType == ActionType::Repeat)
        work.elapsedTime = work.time > 0 ? std::fmod(work.elapsedTime, work.time) : 0;
    const float rate = work.time > 0 ? std::min(work.elapsedTime / work.time, 1.0f) : 1;
    moveAnimation(work, rate);
    return work.stopReq || (rate >= 1 && work.actType == ActionType::OneShot);
}

void UISelectableAnimation::update(float deltaTime) {
    if (!isValid) return;
    for (std::size_t i = 0; i < animWorksLL.size();) {
        AnimWork& work = *animWorksLL[i];
        const bool isLast = i + 1 == animWorksLL.size();  // what its end starts takes its first step in the next frame
        if (Step(work, deltaTime)) {
            // It ends after its action, so the action may start others, but not this one again.
            engine::RunGuarded("end of a control's animation", work.cbEndAction);
            work.isWork = false;
            work.elements.clear();
            work.cbEndAction = nullptr;
            animWorksLL.erase(animWorksLL.begin() + static_cast<std::ptrdiff_t>(i));
        } else {
            ++i;
        }
        if (isLast) break;
    }
}

}  // namespace Quon::UI
