#pragma once

#include <memory>

#include "engine/Animation.h"
#include "home/hall/HomeBaseBackground.h"

class TownNpc;
namespace Ostravins {
class GameSoundPlayer;
}

/// The forge, where a dwarf and a lizardman work. After a piece was improved they leave their posts for the ingot that
/// it is made of.
class HomeBlacksmithBackground : public HomeBaseBackground {
public:
    using Model = std::shared_ptr<engine::Template>;

    void Init(SceneHome* home) override;
    void SetDwarfPrefab(Model model) { dwarfPrefab = std::move(model); }
    void SetLizardmanPrefab(Model model) { lizardmanPrefab = std::move(model); }
    /// Called again, it only brings them back to rest.
    void CreateNpc();
    void FadeOutSE();

    void ZoomComposite() { Zoom(0); }
    void ZoomPowerup() { Zoom(1); }
    void ZoomAwake() { Zoom(2); }

    // --- what the scenes at the ingots move
    void SetCompositeMode() { WorkAt(dwarfEffectTransform, nullptr); }
    void SetPowerUpMode() { WorkAt(nullptr, lizardmanEffectTransform); }
    void SetAwakeMode() { WorkAt(dwarfAwakeEffectTransform, lizardmanAwakeEffectTransform); }
    /// Both are back at their posts and go on with their work.
    void FinishMode();
    void SetHardeningMaterial(bool isShown);
    void SetDwarfAnimIdleWork();
    void SetLizardManAnimIdleWork();
    void SetFurnaceAnim(std::string_view trigger) { furnaceAnim->SetTrigger(trigger); }
    void SetDwarfState(int state);
    void SetLizardManState(int state);
    engine::SceneObject* GoldIngotPosition() const { return goldIngot; }
    engine::SceneObject* SilverIngotPosition() const { return silverIngot; }
    engine::SceneObject* PurpleIngotPosition() const { return purpleIngot; }
    void ChangeEnableGoldIngot(bool isActive) { goldIngot->SetActive(isActive); }
    void ChangeEnableSilverIngot(bool isActive) { silverIngot->SetActive(isActive); }
    void ChangeEnablePurpleIngot(bool isActive) { purpleIngot->SetActive(isActive); }
    engine::SceneObject* DwarfHammer() const { return dwarfHammer; }
    engine::SceneObject* LizardmanLeftHand() const { return lizardmanLeftHand; }
    engine::Vec3 LizardmanEffectTransform() const { return lizardmanEffectTransform->Position(); }
    engine::Vec3 LizardmanAwakeEffectTransform() const { return lizardmanAwakeEffectTransform->Position(); }

    void OnDestroy();

private:
    void Zoom(int index);
    /// Whoever has no place there isn't seen.
    void WorkAt(engine::SceneObject* dwarfPlace, engine::SceneObject* lizardmanPlace);

    PART(HomeActorPoint, dwarf);
    PART(HomeActorPoint, lizardman);
    PART(engine::SceneObject, dwarfEffectTransform);
    PART(engine::SceneObject, lizardmanEffectTransform);
    PART(engine::SceneObject, dwarfAwakeEffectTransform);
    PART(engine::SceneObject, lizardmanAwakeEffectTransform);
    PART(engine::SceneObject, goldIngot);
    PART(engine::SceneObject, silverIngot);
    PART(engine::SceneObject, purpleIngot);
    PART(engine::Animator, furnaceAnim);
    PART(engine::SceneObject, hardeningMaterial);

    engine::Ref<Ostravins::GameSoundPlayer> sndHomePlayer;
    Model dwarfPrefab, lizardmanPrefab;
    engine::Ref<TownNpc> dwarfNpc, lizardmanNpc;
    engine::Ref<engine::SceneObject> dwarfHammer, lizardmanLeftHand;
};
