/*
 * Declares the awakening scene, which fills in the steps of the common forge effect, and the
 * controller that passes it the piece and the title. Both hold the piece as it is after the
 * awakening, so the level before has to be worked out from it.
 */
#pragma once

#include "home/blacksmith/forge/HomeBlacksmithForgeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithForgeEffectCtrl.h"

/// Both smiths awaken a piece.
class HomeBlacksmithEquipAwakeEffect : public HomeBlacksmithForgeEffect {
public:
    HomeBlacksmithEquipAwakeEffect();
    void SetFontAnimResource(Resource value) { FontAnimResource = std::move(value); }
    PROPERTY(Ostravins::WebApi::Container::Equipment, AwakeEquipment)

protected:
    const Ostravins::WebApi::Container::Equipment& Piece() const override { return AwakeEquipment(); }
    // The icon starts from the level before the work: a piece with syLV 3 gives 2.
    std::uint32_t IconLevel() const override { return Piece().syLV - 1; }
    engine::SceneObject* Ingot() const override;
    void Prepare() override;
    void RestSmiths() override;
    // The clip goes on at once, and the smiths begin to beat later, at their own events.
    void StartBeat() override { NextClip(); }
    bool OnForgeEvent(std::string_view name, int number) override;
    void StartResultEquipment() override;
    void ShowResult() override;
    bool Leave() override;

private:
    void HitEffect(int num);
    void PowerEffect(int num);
    void IngotLight(int num);
    void ShowAwakeText();

    Resource FontAnimResource;
    engine::Ref<ResultAnim> fontAnim;
};

class HomeBlacksmithEquipAwakeEffectCtrl : public HomeBlacksmithForgeEffectCtrl<HomeBlacksmithEquipAwakeEffect> {
public:
    HomeBlacksmithEquipAwakeEffectCtrl();
    void HandOver(HomeBlacksmithEquipAwakeEffect& ui) override;
    PROPERTY(Ostravins::WebApi::Container::Equipment, AwakeEquipment)
};
