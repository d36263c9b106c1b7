#include "home/shop/draw/GachaObjects.h"

#include <cmath>

#include "engine/Assets.h"
#include "engine/Clock.h"
#include "framework/Fx.h"
#include "framework/FxParam.h"
#include "gameplay_common/GameEffectPlayer.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(GachaArrowDrag)
REGISTER_COMPONENT(GachaArrow)
REGISTER_COMPONENT(GachaCrystalObject)
REGISTER_COMPONENT(GachaCamera)
REGISTER_TEMPLATE("UI/GachaPullFontAnim", GachaPullFontAnim)

namespace {
enum Trigger : std::uint32_t { CrashTrigger = 7, PromotionTrigger, IdleStartTrigger };
constexpr std::uint32_t RCrystalEffectId = 501, SRCrystalEffectId = 503, SSRCrystalEffectId = 505;
constexpr float CrystalUpPosValue = 2;
constexpr double slowScale = 0.1;
}  // namespace

void GachaArrowDrag::OnDrag(engine::PointerEvent& event) {
    const float pulled = event.pressPosition.y - event.position.y;
    if (pulled < 0) {
        Init();
        return;
    }
    move = pulled < dragLength ? std::nearbyint(100 * pulled / dragLength) / 100 : 1;
    if (move > 0) isDrag = true;
}

void GachaCrystalObject::Init(int number) {
    index = number;
    crystalAnimator->SetInt("Type", number);
}

void GachaCrystalObject::SetCrystal(Ostravins::GameEffectPlayer& effects, std::uint32_t rarity, bool isIdleStart) {
    Quon::FX::FxExpression idleStart;
    idleStart.SetTrigger(IdleStartTrigger);
    const std::uint32_t effect = rarity == 4 ? SRCrystalEffectId : rarity == 5 ? SSRCrystalEffectId : RCrystalEffectId;
    crystalHandle =
        effects.Play(effect, static_cast<std::uint32_t>(index), crystalPosition, engine::Up * CrystalUpPosValue, true,
                     false, false, isIdleStart ? &idleStart : nullptr);
}

void GachaCrystalObject::Crash(Ostravins::GameEffectPlayer& effects, bool isPromotion) {
    // What is left of it stays where it broke.
    if (Quon::FX::Fx* effect = nullptr; effects.TryGetFx(effect, crystalHandle)) effect->Coord.TracePosition = false;
    effects.KickTriggerHandleID(crystalHandle, isPromotion ? PromotionTrigger : CrashTrigger);
}

void GachaCrystalObject::Remove(Ostravins::GameEffectPlayer& effects) { effects.StopHandleID(crystalHandle); }

void GachaCrystalObject::Run() {
    Object()->SetLocalPosition({0, 0, 0});
    crystalAnimator->SetInt("State", 10);
    ToNext();
}

void GachaCamera::StartSlowLogic() {
    if (isSlowState) engine::Clock::Get().SetScale(slowScale);
}

void GachaCamera::EndSlowLogic() { engine::Clock::Get().SetScale(1); }

void GachaCamera::OnClipEvent(const engine::ClipEvent& event) {
    if (event.name == "StartSlowLogic") StartSlowLogic();
    if (event.name == "EndSlowLogic") EndSlowLogic();
}

void GachaPullFontAnim::ChangeSprite(FontImageType type) { fontImg->SetImageSprite(static_cast<int>(type)); }
