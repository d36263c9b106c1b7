/*
 * Declares the compositing scene and its controller. The controller collects the data and the
 * success grade and passes them on in HandOver; the scene keeps the data as it was before the
 * work, and beside it the result that Prepare works out and the level and gauge shown on the way
 * there.
 */
#pragma once

#include <array>
#include <optional>

#include "gameplay_common/EquipCompositeData.h"
#include "home/blacksmith/forge/HomeBlacksmithForgeEffect.h"
#include "home/blacksmith/forge/HomeBlacksmithForgeEffectCtrl.h"

/// The dwarf works others into a piece, whose composite level then rises before the player's eyes.
class HomeBlacksmithEquipCompositeEffect : public HomeBlacksmithForgeEffect {
public:
    using EquipCompositeData = Ostravins::EquipCompositeData;
    // The values serve as indexes. The first three are the success grades 0 to 2, the titles from
    // LevelUp on go under the level root, and Max is the size of the arrays, so it has to stay
    // last.
    enum class FontAnimType : int { Normal, Very, Hyper, LevelUp, LevelUpEff, Max };
    using Titles = std::array<Resource, static_cast<std::size_t>(FontAnimType::Max)>;

    HomeBlacksmithEquipCompositeEffect();
    void SetFontAnim(const Titles& titles);
    /// As it was before the work, with the materials.
    void SetEquipCompositeData(EquipCompositeData value) { equipCompositeData = std::move(value); }
    /// 0 as planned, 1 well, 2 very well.
    PROPERTY(std::uint32_t, Success, 0)

protected:
    // The piece lives inside the composite data, so it means something only after
    // SetEquipCompositeData.
    const Ostravins::WebApi::Container::Equipment& Piece() const override { return equipCompositeData.BaseEquip(); }
    std::uint32_t IconLevel() const override { return 1; }
    engine::SceneObject* Ingot() const override;
    void Prepare() override;
    void RestSmiths() override;
    void StartBeat() override;
    bool OnForgeEvent(std::string_view name, int number) override;
    void ShowResult() override;
    bool Leave() override;

private:
    // SetFontAnim must have run, since the reference is followed unchecked. Max is no title and
    // must not be passed.
    ResultAnim& Title(FontAnimType type) const { return *fontAnims[static_cast<std::size_t>(type)]; }
    void StartHitEffect(int num);
    void ShowSuccess();
    void ShowLevelUp(std::uint32_t level);
    void OnExpGaugeValue();
    void ShowLevelUpAction();
    void LevelUpLogic(Signal signal);
    void ShowLevel(bool isRisen);

    PART(engine::SceneObject, levelUpFontRoot, "frontUI/");
    PART(engine::SceneObject, expGaugeUIRoot, "frontUI/");
    PART(engine::Text, equipCompositeLevel, "expGaugeUIRoot/");
    PART(engine::Slider, expGauge, "expGaugeUIRoot/");
    std::array<engine::Ref<ResultAnim>, static_cast<std::size_t>(FontAnimType::Max)> fontAnims;
    EquipCompositeData equipCompositeData = EquipCompositeData({});
    EquipCompositeData::Result result;
    // nowLevel is the level on show, which climbs from the piece's coLV to result.level;
    // expGaugeSe numbers the gauge sounds.
    std::uint32_t nowLevel = 0, maxLevel = 0, expGaugeSe = 0;
    // Where the gauge comes to rest below the highest level.
    float resultExpValue = 0;
};

class HomeBlacksmithEquipCompositeEffectCtrl
    : public HomeBlacksmithForgeEffectCtrl<HomeBlacksmithEquipCompositeEffect> {
public:
    HomeBlacksmithEquipCompositeEffectCtrl();
    void HandOver(HomeBlacksmithEquipCompositeEffect& ui) override;
    void SetEquipCompositeData(const Ostravins::EquipCompositeData& value) { equipCompositeData = value; }
    PROPERTY(std::uint32_t, Success, 0)

private:
    Ostravins::EquipCompositeData equipCompositeData = Ostravins::EquipCompositeData({});
};
