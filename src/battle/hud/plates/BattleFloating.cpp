#include "battle/hud/plates/BattleFloating.h"

#include <algorithm>
#include <utility>

#include "battle/enemies/Enemy.h"
#include "battle/hud/plates/BattleFloatingInfoObject.h"
#include "battle/hud/plates/HpBar.h"
#include "engine/Camera.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/PartyType.h"
#include "looks/Standing.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(BattleFloatingInfoObject)
REGISTER_TEMPLATE("UI/Battle/BattleFloatingPlayer", BattleFloating)
REGISTER_TEMPLATE("UI/Battle/BattleFloatingZako", BattleFloating)
REGISTER_TEMPLATE("UI/Battle/BattleFloatingBoss", BattleFloating)
REGISTER_TEMPLATE("UI/Battle/BattleFloatingOther", BattleFloating)
REGISTER_TEMPLATE("UI/Battle/BattleFloatingGO", BattleFloating)

using engine::Vec3;

namespace {

constexpr const char* enemyNameFormat = "{0} Lv{1}";

}  // namespace

void BattleFloating::Init(FloatingType kind, engine::Camera* ui, engine::Camera* battle, Vec3 scale,
                          engine::SceneObject* parent, float z,
                          const std::shared_ptr<SpriteScriptableObject>& sprites) {
    SetType(kind);
    uiCamera = ui;
    battleCamera = battle;
    uiPosZ = z;
    SetParent(parent);
    Object()->SetLocalScale(scale);
    canvas->camera = ui;
    if (ailmentBuffIcons) {
        ailmentBuffIcons->Init();
        ailmentBuffIcons->SetSpriteData(sprites);
    }
    infoRoot->Object()->Add<engine::CanvasGroup>();
    for (engine::SceneObject* part :
         {infoRoot->ailmentBuffIconRoot.Get(), infoRoot->messageRoot ? infoRoot->messageRoot->Object() : nullptr})
        if (part) overHead.emplace_back(part, part->LocalPosition());
}

void BattleFloating::SetUseInfoRoot() { infoRoot->Object()->SetActive(true); }

void BattleFloating::SetAilmentBuffIcons() {
    if (!ailmentBuffIcons) return;
    engine::SceneObject *icons = ailmentBuffIcons->Object(), *place = infoRoot->ailmentBuffIconRoot;
    icons->SetActive(place != nullptr);
    ailmentBuffIcons->ClearIcon();
    if (!place) return;
    icons->SetParent(place, false);
    icons->SetLocalScale({1, 1, 1});
    icons->Stretch();
}

void BattleFloating::SetPlayer(const std::string& name, std::int64_t hp, std::int64_t maxHp, engine::Color nameColor) {
    SetNameless(hp, maxHp);
    SetName(name);
    if (engine::Text* text = infoRoot->nameText)
        text->Object()->SetSize({text->PreferredWidth(), text->Object()->Size().y});
    SetNameColor(nameColor);
    if (infoRoot->icon) infoRoot->icon->Object()->SetActive(false);
}

void BattleFloating::SetEnemy(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level,
                              OstravinsBattleUtil::EnemyStrengthType strengthType) {
    SetBoss(name, hp, maxHp, level);
    SetNameColor(GetEnemyNameColor(strengthType));
}
engine::Color BattleFloating::GetEnemyNameColor(OstravinsBattleUtil::EnemyStrengthType strengthType) const {
    const auto strength = static_cast<std::size_t>(strengthType);
    return strength < enemyNameColors.size() ? enemyNameColors[strength] : engine::White;
}

void BattleFloating::SetBoss(const std::string& name, std::int64_t hp, std::int64_t maxHp, std::uint32_t level) {
    SetNameless(hp, maxHp);
    SetName(engine::FormatText(engine::Translated(enemyNameFormat), name, level));
}

void BattleFloating::SetNameless(std::int64_t hp, std::int64_t maxHp) {
    SetUseInfoRoot();
    if (infoRoot->hpBar) infoRoot->hpBar->Init();
    InitHp(hp, maxHp, nullptr);
    SetAilmentBuffIcons();
}

void BattleFloating::SetGateOstravin(const std::string& name, const std::string& message) {
    SetUseInfoRoot();
    SetName(name);
    SetMessage(message);
}

void BattleFloating::SetTarget(engine::SceneObject* target, engine::SceneObject* info, engine::SceneObject* marker,
                               float offsetHeight) {
    targetTransform = target;
    isNew = true;
    if (marker) markerRootSub = marker->Position() - target->Position();
    infoRootSub = (info ? info : target)->Position() - target->Position() + Vec3(0, offsetHeight, 0);
    UpdatePosition();
}

void BattleFloating::SetShows(Shows shows) {
    if (infoRoot->nameText) infoRoot->nameText->Object()->SetActive(shows == Shows::All);
    if (!infoRoot->hpBar) return;
    const float rate = infoRoot->hpBar->Rate(), least = shows == Shows::Danger ? 0.5f : 1;
    infoRoot->hpBar->Object()->SetActive(shows == Shows::All || (rate > 0 && rate < least));
}

bool BattleFloating::IsAlive() const { return !infoRoot->hpBar || infoRoot->hpBar->Rate() > 0; }

engine::Rect BattleFloating::ContentBox() const {
    const engine::SceneObject *name = infoRoot->nameText ? infoRoot->nameText->Object() : nullptr,
                              *bar = infoRoot->hpBar ? infoRoot->hpBar->Object() : nullptr;
    const bool hasName = name && name->IsActiveSelf(), hasBar = bar && bar->IsActiveSelf();
    if (!Object()->IsActiveSelf() || (!hasName && !hasBar)) return {0, 0, 0, 0};
    const float width = std::max(hasName ? infoRoot->nameText->PreferredWidth() : 0, hasBar ? bar->Size().x : 0);
    const Vec3 at = Object()->LocalPosition() + head;
    const float low = (hasBar ? bar : name)->LocalPosition().y - (hasBar ? bar : name)->Size().y / 2,
                high = (hasName ? name : bar)->LocalPosition().y + (hasName ? name : bar)->Size().y / 2;
    return {at.x - width / 2, at.y + low, width, high - low};
}

engine::Rect BattleFloating::Body() const {
    const float width = head.y * (Type() == FloatingType::Player ? 0.45f : 0.9f);
    return {Feet().x - width / 2, Feet().y, width, head.y * 0.9f};
}

void BattleFloating::MoveContent(engine::Vec2 aside) {
    constexpr float part = 0.25f;  // of the way in each frame
    moved += (aside - moved) * (std::exchange(isNew, false) ? 1 : part);
    infoRoot->Object()->SetLocalPosition(head + Vec3(moved, 0));
    for (const auto& [part, place] : overHead) part->SetLocalPosition(place - Vec3(moved, 0));
}

void BattleFloating::FadeContent(float alpha) {
    constexpr float part = 0.2f;  // of the way in each frame
    auto& group = *infoRoot->Object()->Get<engine::CanvasGroup>();
    group.alpha = isNew ? alpha : engine::Lerp(group.alpha, alpha, part);
}

constexpr float outOfSight = -100000;

void BattleFloating::HideContent() { infoRoot->Object()->SetPosition({outOfSight, 0, uiPosZ}); }

Vec3 BattleFloating::Aside() const { return targetTransform ? looks::StagingOf(*targetTransform).aside : Vec3(0); }

void BattleFloating::UpdatePosition() {
    const Vec3 target = targetTransform ? targetTransform->Position() + Aside() : Vec3(0);
    const bool isBehind = !targetTransform || IsBehindCamera(target);  // or gone
    const Vec3 away{outOfSight, 0, uiPosZ};
    Object()->SetPosition(isBehind ? away : WorldToCanvasPoint(target));
    infoRoot->Object()->SetPosition(isBehind ? away : WorldToCanvasPoint(target + infoRootSub));
    head = infoRoot->Object()->LocalPosition();
    if (ShowTargetMarker()) markerRoot->SetPosition(isBehind ? away : WorldToCanvasPoint(target + markerRootSub));
}

void BattleFloating::AddChildTargetMarker(engine::SceneObject& marker) {
    SetShowTargetMarker(true);
    UpdatePosition();
    marker.SetParent(markerRoot, false);
    marker.SetLocalPosition({0, 0, 0});
    marker.SetLocalScale({1, 1, 1});
}
void BattleFloating::RemoveChildTargetMarker(engine::SceneObject& marker, engine::SceneObject* newParent) {
    marker.SetParent(newParent, false);
    SetShowTargetMarker(false);
}

bool BattleFloating::IsBehindCamera(Vec3 position) const { return battleCamera->WorldToViewport(position).z <= 0; }

Vec3 BattleFloating::WorldToCanvasPoint(Vec3 position) const {
    const Vec3 at = uiCamera->ScreenToWorld(battleCamera->WorldToScreen(position));
    return {at.x, at.y, uiPosZ};
}

void BattleFloating::InitHp(std::int64_t hp, std::int64_t maxHp, const StAilmentController* ailments) {
    if (infoRoot->hpBar) infoRoot->hpBar->InitMaxHp(hp, maxHp, ailments);
}
void BattleFloating::UpdateHp(std::int64_t hp) {
    if (infoRoot->hpBar) infoRoot->hpBar->UpdateHp(hp, nullptr);
}
void BattleFloating::SetName(const std::string& name) {
    if (infoRoot->nameText) infoRoot->nameText->SetText(name);
}
void BattleFloating::SetNameColor(engine::Color color) {
    if (infoRoot->nameText) infoRoot->nameText->SetColor(color);
}
void BattleFloating::SetRelationFlag(std::uint16_t relation) {
    SetNameColor(OstravinsBattleUtil::GetUserNameColor(relation));
}

void BattleFloating::SetPlayStyle(Ostravins::PartyPlayStyle style, bool inParty) {
    using Style = Ostravins::PartyPlayStyle;
    if (!infoRoot->icon) return;
    int sprite = -1;
    if (style == Style::Closed) sprite = inParty ? ClosedPartyIconSpriteId : 0;
    else if (style == Style::PartyWisher) sprite = 1;
    else if (style == Style::AutoPartyWisher) sprite = 2;
    infoRoot->icon->Object()->SetActive(sprite >= 0);
    if (sprite >= 0) infoRoot->icon->SetImageSprite(sprite);
}

void BattleFloating::SetMessage(const std::string& text) {
    if (!infoRoot->messageRoot || !infoRoot->messageText) return;
    infoRoot->messageRoot->Object()->SetActive(true);
    infoRoot->messageText->SetText(text);
}
void BattleFloating::SetMessageActive(bool on) {
    if (infoRoot->messageRoot) infoRoot->messageRoot->Object()->SetActive(on);
}

void BattleFloating::UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables) {
    if (const auto* ailments = actor.StAilmentController(); ailments && infoRoot->hpBar)
        infoRoot->hpBar->UpdateCurse(*ailments);
    if (ailmentBuffIcons && ailmentBuffIcons->Object()->IsActiveSelf()) ailmentBuffIcons->UpdateStatus(actor, tables);
}

void BattleFloating::UpdateLogic(RoomFrame curRoomFrame) {
    if (infoRoot->hpBar) infoRoot->hpBar->UpdateLogic(curRoomFrame);
}

void BattleFloating::SetIsAreaChanging(const Enemy& enemy) {
    if (!enemy.IsHideFloating()) Object()->SetActive(!enemy.IsAreaChanging());
}
