#include "battle/hud/messages/BattleLevelUp.h"

#include "battle/hud/BattleAnim.h"
#include "battle/hud/BattleUI.h"
#include "battle/hud/messages/LevelUpSlideObjController.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/JobRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"

REGISTER_COMPONENT(BattleLevelUp)

using Ostravins::TableDefines, Tavro::NameId;
namespace Master = Ostravins::Master;

namespace {

template <class Row>
bool Find(std::uint32_t sheet, std::uint32_t id, Row& row) {
    const auto* master = Quon::MasterManager::Instance()->Current();
    const auto rows = master ? master->GetAccessor<Row>(sheet) : nullptr;
    return rows && rows->FindUInt32(id, row);
}

/// In one line; false when there is none.
bool FindName(std::uint32_t sheet, std::uint32_t id, std::string& name) {
    const auto* master = Quon::MasterManager::Instance()->Current();
    const auto messages = master ? master->GetAccessor<Master::Message>(sheet) : nullptr;
    Master::Message row{};
    if (!messages || !messages->FindUInt32(id, row)) return false;
    name = Ostravins::OstravinsSystemUtil::Attibute(row.jaValue(*messages), Ostravins::MsgAttribute::Indent, 0);
    return true;
}

}  // namespace

BattleLevelUp::BattleLevelUp() = default;
BattleLevelUp::~BattleLevelUp() = default;

void BattleLevelUp::Init() {
    const auto make = [this](const char* resource, engine::SceneObject* root, auto onStep) {
        auto* anim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(resource, root, false);
        if (anim) anim->SetStepEventCallback(engine::Bind(this, onStep));
        return anim;
    };
    if (paramRoot) {
        paramObjController = engine::MakeOwn<LevelUpSlideObjController>();
        paramObjController->Init(paramRoot, engine::Bind(this, &BattleLevelUp::ParamViewEndCallback));
    }
    levelUpAnim = make("UI/Battle/LevelUpAnim", levelUpAnimRoot, &BattleLevelUp::MainAnimStepCallback);
    if (battlePowerAnimRoot)
        battlePowerAnim =
            make("UI/Battle/FightPowerAnim", battlePowerAnimRoot, &BattleLevelUp::BattlePowerAnimStepCallback);
    if (battlePower) battlePower->Object()->SetActive(false);
}

void BattleLevelUp::StartSequence(const LevelUpParam& param, BattleUI* ui, engine::Action finished) {
    Tell();  // of the last level, whose gains are still on their way
    isToTell = true;
    onFinished = std::move(finished);
    curParam = param;
    battleUI = ui;
    if (battlePower)
        battlePower->SetText(MessageText("Msg_Public_10001501", param.CurBp) + ' ' +
                             MessageText("Msg_Public_10003001", param.CurBp - param.LastBp));
    OstravinsBattleUtil::PlaySE(OstravinsBattleUtil::LevelUpSoundReqId, Ostravins::GameSound::PlayerType::Battle);
    StartMiniSequence();
}

void BattleLevelUp::StartMiniSequence() {
    Object()->SetActive(true);
    if (levelUpAnim) levelUpAnim->RestartAnim(true);  // the last level's may still play
}

void BattleLevelUp::OnFrame() {
    if (paramObjController) paramObjController->UpdateLogic();
}

void BattleLevelUp::MainAnimStepCallback(int step) {
    if (!battlePowerAnim) return;
    if (static_cast<MainAnimStep>(step) == MainAnimStep::BattlePowerAnimStart) battlePowerAnim->RestartAnim(true);
    if (static_cast<MainAnimStep>(step) == MainAnimStep::ParamViewStart) ShowParams();
}

void BattleLevelUp::BattlePowerAnimStepCallback(int step) {
    battlePower->Object()->SetActive(static_cast<BattlePowerAnimStep>(step) == BattlePowerAnimStep::TextViewStart);
}

void BattleLevelUp::ShowParams() {
    constexpr const char* names[] = {"Msg_Public_10001801", "Msg_Public_10001802", "Msg_Public_10001803",
                                     "Msg_Public_10001804", "Msg_Public_10001805", "Msg_Public_10001806"};
    paramObjController->Reset();
    for (std::size_t i = 0; i < std::size(names); ++i)
        paramObjController->RegisterParam(MessageText(names[i]), curParam.MainParams[i]);
    paramObjController->RegisterParam(MessageText("Msg_Public_10000900"), curParam.SkillPoint);
}

void BattleLevelUp::Hide() {
    Object()->SetActive(false);
    Tell();
}

void BattleLevelUp::ParamViewEndCallback() { Tell(); }

/// What the level has brought, once: also when the banner has to go before it is over.
void BattleLevelUp::Tell() {
    if (!std::exchange(isToTell, false)) return;
    TellSkills();
    std::exchange(onFinished, nullptr)();
    TellJobs();
    for (const std::uint8_t slot : curParam.OpenedAccSlotIds)
        battleUI->RegisterInstanceMessage(MessageText("Msg_Battle_10024600", slot + 1), nullptr);
    if (curParam.IsOpenSubEquipment) battleUI->RegisterInstanceMessage(MessageText("Msg_Battle_10024700"), nullptr);
}

void BattleLevelUp::TellSkills() const {
    constexpr std::uint8_t active = 1, passive = 2;
    if (curParam.LearningSkillTypes.size() != curParam.LearningSkillIDs.size()) return;
    for (std::size_t i = 0; i < curParam.LearningSkillIDs.size(); ++i) {
        const std::uint32_t id = curParam.LearningSkillIDs[i];
        std::string name;
        if (Master::PassiveMasterData row{};
            curParam.LearningSkillTypes[i] == passive && Find(TableDefines::PassiveDataNameCrc32, id, row) &&
            FindName(TableDefines::MessageNamePassiveNameCrc32, id, name))
            battleUI->RegisterInstanceSkillMsg(
                Ostravins::IconCategory::PassiveSkill, id, MessageText("Msg_Battle_10023400", name), nullptr);
        if (Master::SkillMasterData row{};
            curParam.LearningSkillTypes[i] == active && Find(TableDefines::SkillDataNameCrc32, id, row) &&
            FindName(TableDefines::MessageNameSkillNameCrc32, row.NameId, name))
            battleUI->RegisterInstanceSkillMsg(
                Ostravins::IconCategory::ActiveSkill, id, MessageText("Msg_Battle_10022300", name), nullptr);
    }
}

void BattleLevelUp::TellJobs() const {
    for (const std::uint32_t id : curParam.OpendJobIds) {
        Master::JobList row{};
        std::string name;
        if (Find(TableDefines::JobListCrc32, id, row) &&
            FindName(TableDefines::MessageNameJobCrc32, row.NameMsgID, name))
            battleUI->RegisterInstanceJobMsg(id, curParam.GenderId, MessageText("Msg_Battle_10024300", name), nullptr);
    }
}
