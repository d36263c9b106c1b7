#include "home/blacksmith/forge/HomeBlacksmithEquipPowerupEffect.h"

#include "engine/Assets.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/blacksmith/forge/BlacksmithGainsUI.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/town/SceneHome.h"
#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipPowerupEffect", HomeBlacksmithEquipPowerupEffect)

using namespace Ostravins;

namespace {
constexpr const char* fontName = "UI/BlacksmithStrengthenFont";
constexpr std::uint32_t LizardmanPower = 778, IngotLight = 780;
constexpr std::uint32_t PowerupFontAnim = 1100250, WonderPower = 1100580, PotBig = 1100590;
constexpr std::uint32_t IngotLightFadeOutTrigger = 7, IngotLightConcentrationTrigger = 8, IngotLightPowerupTrigger = 9,
                        PowerTrigger = 8;
}  // namespace

HomeBlacksmithEquipPowerupEffectCtrl::HomeBlacksmithEquipPowerupEffectCtrl()
    : HomeBlacksmithForgeEffectCtrl("HomeBlacksmithEquipPowerupEffect", {fontName}) {}

void HomeBlacksmithEquipPowerupEffectCtrl::HandOver(HomeBlacksmithEquipPowerupEffect& ui) {
    HomeBlacksmithForgeEffectCtrl::HandOver(ui);
    ui.SetFontAnimResource(Template(fontName));
    ui.SetPowerupEquipment(PowerupEquipment());
}

HomeBlacksmithEquipPowerupEffect::HomeBlacksmithEquipPowerupEffect()
    : HomeBlacksmithForgeEffect(
          {.frontUIName = "PowerupEffectUI",
           .cameraType = 1,
           .ingot = 785,
           .resultFlash = 776,
           .backLight = 782,
           .resultDelay = 0.3f,
           .vignetteDepth = -1}) {}

engine::SceneObject* HomeBlacksmithEquipPowerupEffect::Ingot() const { return background->SilverIngotPosition(); }

void HomeBlacksmithEquipPowerupEffect::Prepare() {
    background->SetPowerUpMode();
    if (!fontAnim) fontAnim = FontAnimResource->Make<ResultAnim>(fontAnimRoot);
    fontAnim->Object()->SetActive(false);
    levelIcon->SetActive(false);
    const auto& piece = PowerupEquipment();
    levelText->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Green, std::to_string(piece.eLV)));

    EquipParameter before, after;
    const TableContainer& tables = *home->TableContainer();
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV - 1, piece.syLV, piece.coLV, before);
    OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, piece.syLV, piece.coLV, after);
    gains->SetRowGap(0);
    gains->SetParameterText(equipData, before.BaseParameter, after.BaseParameter);
    if (static_cast<EquipGroup>(equipData.EquipGroup) != EquipGroup::Accessory)
        gains->SetElemParamText(equipData, before.BaseParameter, after.BaseParameter);
    gains->SetSkillText(home, equipData, piece.eLV);
}

void HomeBlacksmithEquipPowerupEffect::RestSmiths() {
    background->SetLizardManState(0);
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Home)) player->FadeOut(WonderPower, 0, 0.5f);
}

void HomeBlacksmithEquipPowerupEffect::StartBeat() {
    Later(0.5, engine::Bind(this, [this] {
              background->SetLizardManState(1);
              NextClip();
              background->SetFurnaceAnim("Start");
          }));
}

bool HomeBlacksmithEquipPowerupEffect::OnForgeEvent(std::string_view name, int number) {
    if (name == "StartPowerEffect") StartPowerEffect();
    else if (name == "FurnaceExpansion") FurnaceExpansion(number);
    else if (name == "ShowAwakeText") ShowAwakeText();
    else if (name == "ShowLevelIcon") ShowLevelIcon();
    else if (name == "ShowInfo") gains->ShowInfo();
    else return false;
    return true;
}

void HomeBlacksmithEquipPowerupEffect::StartPowerEffect() {
    PlayEffect(LizardmanPower, 1, On(background->LizardmanLeftHand(), EffectResize), PowerTrigger);
    PlaySound(WonderPower);
}

void HomeBlacksmithEquipPowerupEffect::FurnaceExpansion(int num) {
    switch (num) {
        case 1: {
            Quon::FX::FxCoord coord = On(Ingot(), EffectResize);
            coord.Position.z = -0.01f;
            PlayEffect(IngotLight, 0, coord);
            break;
        }
        case 2: KickEffect(IngotLight, IngotLightConcentrationTrigger); break;
        case 3: KickEffect(IngotLight, IngotLightPowerupTrigger); break;
        case 4: return KickEffect(IngotLight, IngotLightFadeOutTrigger);
        default: break;
    }
    PlaySound(PotBig);
}

void HomeBlacksmithEquipPowerupEffect::StartResultEquipment() {
    HomeBlacksmithForgeEffect::StartResultEquipment();
    StopEffectReqNo(LizardmanPower);
    StopEffectReqNo(IngotLight);
}

void HomeBlacksmithEquipPowerupEffect::ShowAwakeText() {
    ShowTitle(*fontAnim);
    PlaySound(PowerupFontAnim);
}

void HomeBlacksmithEquipPowerupEffect::ShowLevelIcon() {
    levelIcon->SetActive(true);
    levelIcon->SetLocalScale({2, 2, 2});
    engine::Play(engine::Scale(levelIcon, {1, 1, 1}, 0.2));
}

void HomeBlacksmithEquipPowerupEffect::ShowResult() {
    ShowAwakeText();
    ShowLevelIcon();
    gains->ShowInfo();
}

bool HomeBlacksmithEquipPowerupEffect::Leave() {
    const auto& piece = PowerupEquipment();
    EquipRarityDefineMng rules;
    rules.Init(*home->TableContainer(), equipData.Rarity);
    if (piece.eLV < rules.GetUpgradeMaxLevel(piece.syLV))
        home->ToBlacksmithEquipPowerup(piece, static_cast<EquipGroup>(equipData.EquipGroup));
    else HomeBlacksmithWorkUI::ToEquipmentList(home);
    return true;
}
