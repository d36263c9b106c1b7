/*
 * Plays the scene in which both smiths awaken a piece. The controller hands over the title
 * template and the piece, which has its new level already; Prepare then places the smiths, makes
 * the hidden title and works out the gains against the level before. After that OnForgeEvent
 * drives the scene: named events set the smiths to work, start, kick and stop the effects, and
 * bring up title and gains. Leave returns to the awakening screen while the rarity allows more
 * levels, and otherwise opens the equipment list.
 */
#include "home/blacksmith/forge/HomeBlacksmithEquipAwakeEffect.h"

#include "engine/Assets.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/blacksmith/forge/BlacksmithGainsUI.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/town/SceneHome.h"
#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipAwakeEffect", HomeBlacksmithEquipAwakeEffect)

using namespace Ostravins;

namespace {
constexpr const char* fontName = "UI/BlacksmithAwakeFont";
constexpr int SmithBeatState = 2;
// These are the numbers by which an effect is started, kicked and stopped. StartResultEquipment
// stops all three, so a new lasting effect needs a place in its list too.
enum EffectReqNo : std::uint32_t { DwarfCharge = 774, LizardmanPower = 779, IngotLightEffect = 781 };
enum SoundReqNo : std::uint32_t { AwakeFontAnim = 1100260, Hammer = 1100530, WonderPower = 1100580 };
enum IngotLightTrigger : std::uint32_t { FadeOut = 7, Concentration = 8, Powerup = 10 };
}  // namespace

HomeBlacksmithEquipAwakeEffectCtrl::HomeBlacksmithEquipAwakeEffectCtrl()
    : HomeBlacksmithForgeEffectCtrl("HomeBlacksmithEquipAwakeEffect", {fontName}) {}

void HomeBlacksmithEquipAwakeEffectCtrl::HandOver(HomeBlacksmithEquipAwakeEffect& ui) {
    HomeBlacksmithForgeEffectCtrl::HandOver(ui);
    // Prepare makes the title from this template and reads the piece, so both must be handed over
    // before it runs.
    ui.SetFontAnimResource(Template(fontName));
    ui.SetAwakeEquipment(AwakeEquipment());
}

HomeBlacksmithEquipAwakeEffect::HomeBlacksmithEquipAwakeEffect()
    : HomeBlacksmithForgeEffect(
          {.frontUIName = "AwakeEffectUI",
           .cameraType = 2,
           .ingot = 786,
           .resultFlash = 777,
           .backLight = 783,
           .resultDelay = 0.5f}) {}

engine::SceneObject* HomeBlacksmithEquipAwakeEffect::Ingot() const { return background->PurpleIngotPosition(); }

void HomeBlacksmithEquipAwakeEffect::Prepare() {
    background->SetAwakeMode();
    // The title is made once and used again; it stays hidden until ShowAwakeText.
    if (!fontAnim) fontAnim = FontAnimResource->Make<ResultAnim>(fontAnimRoot);
    fontAnim->Object()->SetActive(false);

    const auto& piece = AwakeEquipment();
    const bool isAccessory = static_cast<EquipGroup>(equipData.EquipGroup) == EquipGroup::Accessory;
    // Gives the piece's base values at some syLV. For an accessory with syLV 3 the two calls below
    // pass 2 and 2, then 3 and 3, as its two levels move together; other pieces keep their own eLV
    // in both calls, so just the awakening shows.
    const auto valuesAt = [&](std::uint32_t syLV) {
        EquipParameter values;
        // What awakens an accessory also powers it up.
        OstravinsSharedUtil::GetEquipParameter(
            *home->TableContainer(), piece.iID, isAccessory ? syLV : piece.eLV, syLV, piece.coLV, values);
        return values.BaseParameter;
    };
    // The piece comes here awakened, so its syLV is the level after the work. It must be at least
    // 1, since the level before is one less and the parameter is unsigned.
    const BaseParameter before = valuesAt(piece.syLV - 1), after = valuesAt(piece.syLV);
    gains->SetParameterText(equipData, before, after);
    gains->SetElemParamText(equipData, before, after);
    if (isAccessory) gains->SetSkillText(home, equipData, piece.syLV);
    else gains->SetAwakeText(equipData, piece.syLV);
}

void HomeBlacksmithEquipAwakeEffect::RestSmiths() {
    background->SetDwarfState(0);
    background->SetLizardManState(0);
}

// Answers false for a name it doesn't know. StartPowerEffect is step 0 of PowerEffect whatever its
// number says.
bool HomeBlacksmithEquipAwakeEffect::OnForgeEvent(std::string_view name, int number) {
    if (name == "StartLizardmanBeat") background->SetLizardManState(SmithBeatState);
    else if (name == "StartDwarfBeat") background->SetDwarfState(SmithBeatState);
    else if (name == "OnChargeEffectStart") {
        Quon::FX::FxCoord coord = On(background->DwarfHammer(), 1);
        coord.TraceRotation = coord.TraceOffset = true;
        PlayEffect(DwarfCharge, 0, coord);
    } else if (name == "OnChargeEffectEnd") StopEffectReqNo(DwarfCharge);
    else if (name == "HitEffect") HitEffect(number);
    else if (name == "StartPowerEffect") PowerEffect(0);
    else if (name == "PowerEffect") PowerEffect(number);
    else if (name == "IngotLight") IngotLight(number);
    else if (name == "ShowAwakeText") ShowAwakeText();
    else if (name == "ShowInfo") gains->ShowInfo();
    else return false;
    return true;
}

void HomeBlacksmithEquipAwakeEffect::HitEffect(int num) {
    // The number of the blow is the id of both effect and sound, so blows with different numbers
    // are requested under different ids.
    const auto thisId = static_cast<std::uint32_t>(num);
    PlayEffect(Hit, thisId, {.Position = Ingot()->Position()});
    PlaySound(Hammer, thisId);
}

// Takes the lizardman's power through its steps: 0 starts it in his left hand, 1 kicks it, 2 puts
// a new one in the hand, 3 kicks that, and 4 starts the last at his awakening place. All starts
// share one request number and id, so steps 2 and 4 stop the running effect first. Other numbers
// do nothing.
void HomeBlacksmithEquipAwakeEffect::PowerEffect(int num) {
    const Quon::FX::FxCoord inHand = On(background->LizardmanLeftHand(), EffectResize);
    switch (num) {
        case 0: PlayEffect(LizardmanPower, 1, inHand, 8); return PlaySound(WonderPower);
        case 1: return KickEffect(LizardmanPower, 7);
        case 2:
            StopEffectReqNo(LizardmanPower);
            PlayEffect(LizardmanPower, 1, inHand, 11);
            return PlaySound(WonderPower, 1);
        case 3: return KickEffect(LizardmanPower, 10);
        case 4:
            StopEffectReqNo(LizardmanPower);
            return PlayEffect(LizardmanPower, 1, {.Position = background->LizardmanAwakeEffectTransform()}, 9);
        default: return;
    }
}

// Step 1 starts the light at the ingot. Steps 2 to 4 only send it triggers, so they count on step
// 1 having come before.
void HomeBlacksmithEquipAwakeEffect::IngotLight(int num) {
    switch (num) {
        case 1: return PlayEffect(IngotLightEffect, 0, On(Ingot(), EffectResize));
        case 2: return KickEffect(IngotLightEffect, Concentration);
        case 3: return KickEffect(IngotLightEffect, Powerup);
        case 4: return KickEffect(IngotLightEffect, FadeOut);
        default: return;
    }
}

void HomeBlacksmithEquipAwakeEffect::StartResultEquipment() {
    HomeBlacksmithForgeEffect::StartResultEquipment();
    // The work may be cut short between a start and its stop event, so whatever still burns is
    // ended here.
    for (const std::uint32_t reqNo : {IngotLightEffect, LizardmanPower, DwarfCharge}) StopEffectReqNo(reqNo);
}

void HomeBlacksmithEquipAwakeEffect::ShowAwakeText() {
    ShowTitle(*fontAnim);
    PlaySound(AwakeFontAnim);
}

// Shows at once what the events ShowAwakeText and ShowInfo bring one by one.
void HomeBlacksmithEquipAwakeEffect::ShowResult() {
    ShowAwakeText();
    gains->ShowInfo();
}

bool HomeBlacksmithEquipAwakeEffect::Leave() {
    EquipRarityDefineMng rules;
    rules.Init(*home->TableContainer(), equipData.Rarity);
    // With a limit of 4, a piece at syLV 3 goes back to be awakened again, and one at 4 leads to
    // the list.
    if (AwakeEquipment().syLV < rules.SynthesisLvMax()) home->ToBlacksmithEquipAwake(AwakeEquipment(), {}, {});
    else HomeBlacksmithWorkUI::ToEquipmentList(home);
    return true;
}
