#pragma once

#include "home/blacksmith/forge/HomeBlacksmithForgeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithForgeEffectCtrl.h"

/// The lizardman strengthens a piece in the fire.
class HomeBlacksmithEquipPowerupEffect : public HomeBlacksmithForgeEffect {
public:
    HomeBlacksmithEquipPowerupEffect();
    void SetFontAnimResource(Resource value) { FontAnimResource = std::move(value); }
    PROPERTY(Ostravins::WebApi::Container::Equipment, PowerupEquipment)

protected:
    const Ostravins::WebApi::Container::Equipment& Piece() const override { return PowerupEquipment(); }
    engine::SceneObject* Ingot() const override;
    void Prepare() override;
    void RestSmiths() override;
    void StartBeat() override;
    bool OnForgeEvent(std::string_view name, int number) override;
    void StartResultEquipment() override;
    void ShowResult() override;
    bool Leave() override;

private:
    void StartPowerEffect();
    void FurnaceExpansion(int num);
    void ShowAwakeText();
    void ShowLevelIcon();

    PART(engine::SceneObject, levelIcon, "frontUI/");
    PART(engine::Text, levelText, "levelIcon/");
    Resource FontAnimResource;
    engine::Ref<ResultAnim> fontAnim;
};

class HomeBlacksmithEquipPowerupEffectCtrl : public HomeBlacksmithForgeEffectCtrl<HomeBlacksmithEquipPowerupEffect> {
public:
    HomeBlacksmithEquipPowerupEffectCtrl();
    void HandOver(HomeBlacksmithEquipPowerupEffect& ui) override;
    PROPERTY(Ostravins::WebApi::Container::Equipment, PowerupEquipment)
};
