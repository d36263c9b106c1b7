/*
 * Plays the scene in which the dwarf works materials into a piece and its composite level climbs
 * on a gauge. The controller hands over the titles, the data and the success grade; Prepare works
 * out the whole result from them, and what follows only shows it. Events bring the blows, the
 * success title and the climb, which LevelUpLogic runs step by step as a state machine until the
 * gauge stands at the result. Leave then opens the next screen, or hands over to the tutorial.
 */
#include "home/blacksmith/forge/HomeBlacksmithEquipCompositeEffect.h"

#include <algorithm>

#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "engine/Strings.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/MessageText.h"
#include "home/blacksmith/forge/BlacksmithGainsUI.h"
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"
#include "home/blacksmith/forge/HomeBlacksmithWorkUI.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/ResultAnim.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipCompositeEffect", HomeBlacksmithEquipCompositeEffect)

using namespace Ostravins;

namespace {

// The order is that of FontAnimType, by whose values the titles are picked. The number of names
// must match too, since HandOver writes them into an array of Max entries without a check of its
// own.
constexpr std::array titleNames{
    "UI/BlacksmithSyntheticFontAnim", "UI/BlacksmithSyntheticFontVeryAnim", "UI/BlacksmithSyntheticFontHyperAnim",
    "UI/BlacksmithLevelupAnim", "UI/BlacksmithLevelupEffAnim"};
constexpr std::uint32_t CompositeDefineId = 100;
// Picked by the success grade, like the first three titles.
constexpr std::uint32_t successSounds[] = {1100220, 1100230, 1100240};
constexpr std::uint32_t ExpGauge = 1100270, LevelUp = 1100280, Hammer = 1100530;
constexpr int LevelFontSize = 30;
// An empty gauge takes about 25 steps to fill.
constexpr float GaugeStep = 0.04f;  // a frame

}  // namespace

HomeBlacksmithEquipCompositeEffectCtrl::HomeBlacksmithEquipCompositeEffectCtrl()
    : HomeBlacksmithForgeEffectCtrl("HomeBlacksmithEquipCompositeEffect", {titleNames.begin(), titleNames.end()}) {}

void HomeBlacksmithEquipCompositeEffectCtrl::HandOver(HomeBlacksmithEquipCompositeEffect& ui) {
    HomeBlacksmithForgeEffectCtrl::HandOver(ui);
    HomeBlacksmithEquipCompositeEffect::Titles titles;
    std::ranges::transform(titleNames, titles.begin(), [this](const char* name) { return Template(name); });
    ui.SetFontAnim(titles);
    ui.SetEquipCompositeData(equipCompositeData);
    ui.SetSuccess(Success());
}

HomeBlacksmithEquipCompositeEffect::HomeBlacksmithEquipCompositeEffect()
    : HomeBlacksmithForgeEffect(
          {.frontUIName = "CompositeEffectUI",
           .cameraType = 0,
           .ingot = 784,
           .resultFlash = 775,
           .backLight = 767,
           .resultDelay = 0.3f}) {}

// The success titles hang under one root and the two level titles under another. Each is made
// once, and a later call only hides them all again.
void HomeBlacksmithEquipCompositeEffect::SetFontAnim(const Titles& titles) {
    for (std::size_t i = 0; i < titles.size(); ++i) {
        const bool isLevelUp = i >= static_cast<std::size_t>(FontAnimType::LevelUp);
        if (!fontAnims[i]) fontAnims[i] = titles[i]->Make<ResultAnim>(isLevelUp ? levelUpFontRoot : fontAnimRoot);
        fontAnims[i]->Object()->SetActive(false);
    }
}

engine::SceneObject* HomeBlacksmithEquipCompositeEffect::Ingot() const { return background->GoldIngotPosition(); }

void HomeBlacksmithEquipCompositeEffect::Prepare() {
    background->SetCompositeMode();
    expGaugeUIRoot->SetActive(false);
    const TableContainer& tables = *home->TableContainer();
    Master::EquipCompositeDefine define;
    tables.GetEquipCompositeDefine(CompositeDefineId, define);
    EquipRarityDefineMng rules;
    rules.Init(tables, equipData.Rarity);
    maxLevel = rules.GetCompositeMaxLevel(Piece().syLV);
    // Worked out before anything is shown, as LevelUpLogic needs to know the level and the gauge
    // at which to stop.
    result = equipCompositeData.Calculation(tables, define, maxLevel, Success());
    // The part of the next level that is filled: 30 of 120 gives 0.25. When nothing more is needed
    // it is 0, which also avoids a division by zero.
    resultExpValue =
        result.nextNeed == 0 ? 0 : static_cast<float>(result.impound) / static_cast<float>(result.nextNeed);
    if (equipCompositeData.IsLevelUp())
        gains->SetParameterText(
            equipData, equipCompositeData.BaseParam().BaseParameter, equipCompositeData.AfterParam().BaseParameter);
}

void HomeBlacksmithEquipCompositeEffect::RestSmiths() { background->SetDwarfState(0); }

void HomeBlacksmithEquipCompositeEffect::StartBeat() {
    // State and clip are set off in the same callback, so the half second delays them alike and
    // they stay in step.
    Later(0.5, engine::Bind(this, [this] {
              background->SetDwarfState(1);
              NextClip();
          }));
}

bool HomeBlacksmithEquipCompositeEffect::OnForgeEvent(std::string_view name, int number) {
    if (name == "StartHitEffect") StartHitEffect(number);
    else if (name == "ResultFlashEffect") StartResultFlash();
    else if (name == "ShowSuccess") ShowSuccess();
    else if (name == "ShowLevelUpAction") ShowLevelUpAction();
    else return false;
    return true;
}

// Any number sounds the hammer, but just 1 and 2 show a hit. The second blow also ends 784, the
// ingot effect that the constructor names.
void HomeBlacksmithEquipCompositeEffect::StartHitEffect(int num) {
    PlaySound(Hammer);
    if (num == 1 || num == 2) PlayEffect(Hit, static_cast<std::uint32_t>(num), {.Position = Ingot()->Position()});
    if (num == 2) StopEffectReqNo(784);
}

void HomeBlacksmithEquipCompositeEffect::ShowSuccess() {
    // A grade above 2 counts as 2. That keeps the index inside successSounds and off the level
    // titles, which come next in FontAnimType.
    const std::uint32_t grade = std::min<std::uint32_t>(Success(), std::size(successSounds) - 1);
    ShowTitle(Title(static_cast<FontAnimType>(grade)));
    PlaySound(successSounds[grade]);
}

// --- the level

void HomeBlacksmithEquipCompositeEffect::ShowLevelUpAction() {
    // A new machine takes the place of the old one, and the Enter branch puts level and gauge back
    // to their start, so the climb can be begun again.
    fsm = Quon::FiniteStateMachine({this, &HomeBlacksmithEquipCompositeEffect::LevelUpLogic});
}

// A risen level is wrapped in a message of its own before it goes into the line. The experience
// after it is the total from the materials and stays the same through the climb.
void HomeBlacksmithEquipCompositeEffect::ShowLevel(bool isRisen) {
    const std::string level = std::to_string(nowLevel);
    equipCompositeLevel->SetText(
        MessageText("Msg_Public_10031300", LevelFontSize, isRisen ? MessageText("Msg_Public_10011600", level) : level) +
        "  " + MessageText("Msg_Public_10027900", "+" + std::to_string(result.materialExp)));
}

// From level 4 to level 5 with an end value of 0.5, the gauge climbs to 1, the level turns to 5,
// the gauge drops to 0 and climbs past 0.5, and the last branch sets it to 0.5.
void HomeBlacksmithEquipCompositeEffect::LevelUpLogic(Signal signal) {
    if (signal == Signal::Enter) {
        expGaugeUIRoot->SetActive(true);
        nowLevel = Piece().coLV;
        ShowLevel(false);
        expGauge->SetValue(result.baseGauge);
    } else if (signal == Signal::Exit) {
        gains->ShowInfo();
    } else if (nowLevel < result.level ||
               (nowLevel == result.level && nowLevel < maxLevel && expGauge->Value() < resultExpValue)) {
        expGauge->SetValue(expGauge->Value() + GaugeStep);
        OnExpGaugeValue();
        if (expGauge->Value() < 1 || nowLevel == result.level) return;
        // The old level goes to the sound as its id, and the number is raised before ShowLevel
        // reads it.
        ShowLevelUp(nowLevel++);
        expGauge->SetValue(0);
        ShowLevel(true);
    } else {
        // Steps overshoot: from 0, an end value of 0.5 is passed at about 0.52. This puts the
        // gauge on the exact value, or full at the highest level.
        expGauge->SetValue(result.level >= maxLevel ? 1 : resultExpValue);
        // The level title is up only if a level was gained, so a climb within one level ends
        // without this effect.
        if (Title(FontAnimType::LevelUp).Object()->IsActive()) ShowTitle(Title(FontAnimType::LevelUpEff));
        fsm.Transition(nullptr);
    }
}

void HomeBlacksmithEquipCompositeEffect::ShowLevelUp(std::uint32_t level) {
    ShowTitle(Title(FontAnimType::LevelUp));
    PlaySound(LevelUp, level);
}

// The count goes up with each step, so every tick is requested under an id of its own.
void HomeBlacksmithEquipCompositeEffect::OnExpGaugeValue() { PlaySound(ExpGauge, ++expGaugeSe); }

// Starts together what the events ShowSuccess and ShowLevelUpAction start one after the other.
void HomeBlacksmithEquipCompositeEffect::ShowResult() {
    ShowSuccess();
    ShowLevelUpAction();
}

bool HomeBlacksmithEquipCompositeEffect::Leave() {
    // In the tutorial no screen is opened here; the tutorial gets the event instead, and the
    // answer is false.
    if (UserDataContainer::Instance()->IsTutorialSequencing()) {
        TutorialManager::Instance()->OnLogicEvent(Tavro::NameId("FinishCompositeEffect"));
        return false;
    }
    engine::List<WebApi::Container::Equipment> pieces{};
    // The held data shows the piece as it was before the work, so the present one is looked up by
    // its eAid.
    Database::ClientDatabase::MyAccount()->GetEquipments(pieces);
    const auto* piece = std::ranges::find(pieces, Piece().eAid, &WebApi::Container::Equipment::eAid);
    // The test for a missing piece must stay ahead of the other branch, which reads through the
    // pointer.
    if (equipCompositeData.IsMaxLevel() || piece == pieces.end()) HomeBlacksmithWorkUI::ToEquipmentList(home);
    else home->ToBlacksmithEquipComposite(std::make_shared<EquipCompositeData>(*piece));
    return true;
}
