#include "framework/Fx.h"

#include <algorithm>

#include "engine/SceneObject.h"
#include "framework/FxEngine.h"

namespace Quon::FX {

REGISTER_COMPONENT(Fx)
REGISTER_TEMPLATE("Effect", engine::EffectEmitter)  // for effects that nobody has made
REGISTER_TEMPLATE("LoopingEffect", engine::EffectEmitter)

/// By which whoever plays an effect tells it to fade; one that loops ends with its present round.
constexpr std::uint32_t lastTrigger = 7;

std::uint32_t FxPlays::Play(std::uint32_t reqNo, std::uint32_t thisId, Transform* transform, engine::Vec3 position,
                            engine::Quat rotation, engine::Vec3 scale, bool tracePosition, bool traceRotation,
                            bool traceOffset, Expression expression, FxComplete cb) {
    return Play(reqNo, thisId, FxCoord{position, rotation, scale, tracePosition, traceRotation, traceOffset, transform},
                expression, std::move(cb));
}

void Fx::KickTrigger(std::uint32_t value) {
    trigger = value;
    kickTriggerTrg = true;
}

void Fx::Clear() {
    ClearState();
    kickTriggerTrg = false;
    CallbackFxComplete = nullptr;
}

void Fx::OnMove(float deltaTime) {
    if (!IsWaiting(deltaTime)) ObeyCommand();
}

void Fx::OnSync(FxEngine& engine) {
    if (statusTrg && status == Status::Stop) {
        if (fxSource && fxSource->IsPlaying()) fxSource->Stop();  // which ends it, inside the call
        else End();
        statusTrg = kickTriggerTrg = false;
        if (engine.Pool()->Put(this)) {
            Object()->SetActive(false);
            engine.RemoveActiveHandle(HandleId);
        }
        return;
    }
    if (statusTrg && status == Status::Pause) {
        if (fxSource) fxSource->TogglePause();  // else it starts when it is resumed
        statusTrg = false;
    } else if (statusTrg) {
        if (fxSource && fxSource->IsPlaying()) fxSource->TogglePause();
        else if (!Start(engine)) return;
        statusTrg = false;
    }
    if (kickTriggerTrg && fxSource) {
        fxSource->Trigger(static_cast<int>(trigger));
        if (trigger == lastTrigger) fxSource->loops = false;
        kickTriggerTrg = false;
    }
    if (status == Status::Play) Follow();
}

/// False while its template is on its way. Without any, it ends.
bool Fx::Start(FxEngine& engine) {
    bool isLoading = false;
    const auto source = engine.SourceOf(ReqNo, isLoading);
    if (!source) {
        if (!isLoading) Toggle(Status::Stop);
        return false;
    }
    Object()->SetActive(true);
    engine.AddActiveHandle(HandleId, this);
    ::engine::SceneObject* made = source->Make(Object());
    made->SetActive(true);
    fxSourceObj = made;
    fxSource = made->GetInChildren<::engine::EffectEmitter>(true);
    if (!fxSource) fxSource = made->Add<::engine::EffectEmitter>();
    fxSource->Ended.Add(::engine::Bind(this, &Fx::End));
    made->SetPosition(Coord.Position);
    made->SetRotation(Coord.Rotation);
    made->SetLocalScale(Coord.Scale);
    fxSource->SetSpeed(PlaySpeed);
    fxSource->Play();
    return true;
}

void Fx::Follow() {
    engine::SceneObject* target = Coord.TargetTrans;
    engine::SceneObject* shown = FxSourceObj();
    if (!target || !shown) return;
    const engine::Quat rotation = target->Rotation();
    if (Coord.TracePosition)
        shown->SetPosition(
            target->Position() + (Coord.TraceOffset ? engine::Rotate(rotation, Coord.Position) : Coord.Position));
    if (Coord.TraceRotation) shown->SetRotation(rotation * Coord.Rotation);
}

/// The next synchronisation returns it to the pool.
void Fx::End() {
    fxSource = nullptr;
    if (engine::SceneObject* shown = std::exchange(fxSourceObj, nullptr)) {
        shown->SetActive(false);
        engine::Destroy(shown);
    }
    Toggle(Status::Stop);
    engine::RunGuarded("end of an effect", std::exchange(CallbackFxComplete, nullptr));
}

void Fx::Destroy() {
    CallbackFxComplete = nullptr;
    if (fxSource) fxSource->Stop();
}

}  // namespace Quon::FX
