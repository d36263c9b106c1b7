#include "battle/hud/plates/BattleTargetMarker.h"

#include "battle/hud/BattleAnim.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Clock.h"
#include "looks/Standing.h"

REGISTER_TEMPLATE("UI/Battle/BattleTargetMarker", BattleTargetMarker)
REGISTER_TEMPLATE("UI/Battle/TargetAutoAnimSprite", BattleAnim)
REGISTER_TEMPLATE("UI/Battle/TargetLockOnAnimSprite", BattleAnim)

namespace {

constexpr float RotationSpeed = -120;              // degrees a second
constexpr engine::Vec3 InitialRotation{90, 0, 0};  // flat on the ground

}  // namespace

void BattleTargetMarker::Init() {
    const auto make = [this](const char* resource) {
        auto* clip = OstravinsBattleUtil::InstantiateObj<BattleAnim>(resource, Object(), false);
        clip->Object()->SetRotation(engine::FromEuler(InitialRotation));
        clip->Object()->SetLocalScale({0.5f, 0.5f, 0.5f});
        clip->Init();
        clip->SetStopEventCallback(engine::Bind(this, [this] { curState = State::Lock; }));
        return clip;
    };
    autoAnim = make("UI/Battle/TargetAutoAnimSprite");
    lockAnim = make("UI/Battle/TargetLockOnAnimSprite");
    curType = Type::None;
    curState = State::End;
}

void BattleTargetMarker::InitType(Type type) {
    if (type == Type::None) {
        if (curType == Type::None) return;
        if (curState == State::Start && curAnim) curAnim->StopAnim(true);
        else if (curAnim) curAnim->ResumeAnim();  // its closing part
        targetTransform = nullptr;
        curState = State::End;
    } else {
        SetTarget(type == Type::Lock ? lockAnim : autoAnim);
    }
    curType = type;
}

void BattleTargetMarker::SetTarget(BattleAnim* clip) {
    curState = State::Start;
    if (curAnim) curAnim->StopAnim(true);
    curAnim = clip;
    clip->Object()->SetRotation(engine::FromEuler(InitialRotation));
    clip->RestartAnim(false);
}

void BattleTargetMarker::SetTargetParams(engine::SceneObject* target, std::uint8_t sizeRank) {
    targetTransform = target;
    const float scale =
        std::max(OstravinsBattleUtil::TargetMarkerMinScale,
                 OstravinsBattleUtil::GetEffectAdjustScale(sizeRank) / OstravinsBattleUtil::TargetMarkerBaseScale);
    if (curAnim) curAnim->Object()->SetLocalScale({scale, scale, scale});
}

void BattleTargetMarker::UpdatePosition() {
    if (!targetTransform) return;
    Object()->SetPosition(targetTransform->Position() + engine::Vec3(0, 0.1f, 0));
    if (curState != State::Lock || !curAnim) return;
    engine::SceneObject* ring = curAnim->Object();
    const float turn = RotationSpeed * engine::Clock::Get().DeltaSeconds();
    ring->SetLocalRotation(ring->LocalRotation() * engine::AngleAxis(turn, engine::Forward));
}

/// Doubled while it is locked.
void BattleTargetMarker::OnGround(engine::PictureArea& area) {
    constexpr float width = 1.3f, gap = 1.15f;
    if (!targetTransform || !curAnim) return;
    const engine::Vec3 middle = Object()->Position() + looks::StagingOf(*targetTransform).aside;
    looks::KeepInSight(middle, 1, 1, 0.25f);
    const float radius = width * curAnim->Object()->LocalScale().x;
    BattlePicture::DrawRing(area, middle, radius, BattlePicture::Pointing);
    if (curType == Type::Lock) BattlePicture::DrawRing(area, middle, radius * gap, BattlePicture::Pointing);
}
