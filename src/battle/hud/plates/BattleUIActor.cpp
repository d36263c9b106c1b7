#include "battle/hud/plates/BattleUIActor.h"

#include "battle/hud/plates/HpBar.h"
#include "engine/Strings.h"
#include "ui/LongPressButton.h"

REGISTER_COMPONENT(BattleUIActor)
REGISTER_COMPONENT(BattleUIBoss)
REGISTER_COMPONENT(BattleUIItemButton)
REGISTER_COMPONENT(BattleUIPlayerCoolTimeMarker)

static constexpr const char* nameTextFormat = "{0}x{1}";

void BattleUIActor::Init(std::uint32_t actorId, const std::string& name, int hp, int maxHp) {
    SetName(name);
    hpBar->Init();
    InitHp(hp, maxHp);
    ailmentBuffIcons->Init();
    SetActorId(actorId);
}
void BattleUIActor::SetName(const std::string& name) { playerName->SetText(name); }
void BattleUIActor::UpdateHp(int hp) { hpBar->UpdateHp(hp, nullptr); }
void BattleUIActor::InitHp(int hp, int maxHp) { hpBar->InitMaxHp(hp, maxHp, nullptr); }
void BattleUIActor::UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables) {
    if (ailmentBuffIcons->Object()->IsActiveSelf()) ailmentBuffIcons->UpdateStatus(actor, tables);
}
void BattleUIActor::SetStatusIconSprite(std::shared_ptr<SpriteScriptableObject> sprites) {
    ailmentBuffIcons->SetSpriteData(std::move(sprites));
}

void BattleUIBoss::Init(std::uint32_t actorId, std::uint32_t, int maxHp, int hp, const std::string& name) {
    SetIsDeath(false);
    Object()->SetActive(true);
    BattleUIActor::Init(actorId, name, hp, maxHp);
}
void BattleUIBoss::SetPortrait(engine::SpritePtr sprite) { portrait->SetSprite(std::move(sprite)); }
void BattleUIBoss::UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables) {
    if (!IsDeath()) BattleUIActor::UpdateStatusIcon(actor, tables);
}

void BattleUIItemButton::SetItemButton(std::uint32_t, const std::string& itemName, int itemAmount,
                                       const engine::SpritePtr& sprite, const engine::MaterialPtr& material) {
    itemImg->SetSprite(sprite);
    itemImg->SetNativeSize();
    itemImg->material = material;
    itemImg->SetColor(engine::White);
    nameText->SetText(engine::FormatText(nameTextFormat, itemName, itemAmount));
    button->SetEnableClick(true);
    button->SetEnableLongPress(true);
    if (itemAmount == 0) CantUseItem();
}
void BattleUIItemButton::CantUseItem() {
    itemImg->SetColor(engine::Grey);
    button->SetEnableClick(false);
    button->SetEnableLongPress(false);
}
void BattleUIItemButton::SetEmpty() {
    itemImg->Object()->SetSize({0, 0});
    CantUseItem();
}

void BattleUIPlayerCoolTimeMarker::Enable(bool on) {
    isEnabled = on;
    Object()->SetLocalPosition(on ? dispPosition : outPosition);
}
void BattleUIPlayerCoolTimeMarker::UpdateCoolTime(float ratio) {
    frameImage->fillAmount = 1 - ratio;
    if (isEnabled != ratio > 0) Enable(ratio > 0);
}
