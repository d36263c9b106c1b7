#include "gameplay_common/EquipmentDetail.h"

#include <algorithm>

#include "battle/result/SceneBattleResult.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "framework/FadeController.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipSkillDetailDialog.h"
#include "gameplay_common/EquipmentListItem.h"
#include "gameplay_common/EquipmentModelController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "gameplay_common/ServerCall.h"
#include "gameplay_common/SkillItemUI.h"
#include "gameplay_common/WearableMark.h"
#include "home/myroom/SubEquipManager.h"
#include "home/temple/SkillRuneSlotManager.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeImageData.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/FrontCanvasManager.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Equipment.h"

REGISTER_TEMPLATE("UI/EquipmentDetail", EquipmentDetail)
REGISTER_COMPONENT(EquipmentDetailImage)

using namespace Ostravins;

namespace {

constexpr const char *EquipIconResName = "UI/Home/HomeEquipListItemObj",
                     *EquipSkillDetailDialogResName = "UI/Home/EquipSkillDetailDialog",
                     *SkillListItemResName = "UI/Home/HomeSkillListItemObj",
                     *SkillRuneSlotResName = "UI/Home/SkillRuneSlotUI", *EquipmentModelResName = "UI/EquipmentModel";
constexpr float FadeTime = 0.2f, WakeUpTime = 0.2f, JobSpacing = 85;
constexpr float WholeRow = 688, BesideSkills = 280;
constexpr std::size_t JobsOfAColumn = 5;
constexpr int StatusFontSize = 14, AccessoryTypeMark = 15;

std::shared_ptr<engine::Template> Resource(const char* name) { return engine::Resources::Load<engine::Template>(name); }

EquipGroup GroupOf(const Master::EquipList& row) { return static_cast<EquipGroup>(row.EquipGroup); }
bool IsAccessory(const Master::EquipList& row) { return GroupOf(row) == EquipGroup::Accessory; }

}  // namespace

void EquipmentDetail::Init() {
    bg->Object()->SetAsFirstSibling();
    skillIconResources = Resource(SkillListItemResName);
    MakeEquipIcon(Resource(EquipIconResName));
    if (!esDialog) {
        esDialog = Resource(EquipSkillDetailDialogResName)->Make<EquipSkillDetailDialog>(Object());
        esDialog->Object()->SetActive(false);
    }
    if (!slotMng) slotMng = Resource(SkillRuneSlotResName)->Make<SkillRuneSlotManager>(runeSlotRoot);
    equipModelCtrl = Resource(EquipmentModelResName)->Make<EquipmentModelController>(modelRoot);
}

void EquipmentDetail::SetFrontCanvas(FrontCanvasManager* canvas) {
    frontCanvasMng = canvas;
    if (!canvas) return;
    canvas->SetFrontUI(typeid(EquipmentDetail), frontUI, EquipDetailUIName);
    canvas->SetFrontUI(typeid(EquipmentDetail), infoBtn->Object(), InfoButtonUIName);
    canvas->SetDialogUI(typeid(EquipmentDetail), esDialog->Object(), EquipSkillDetailName);
    canvas->SetActiveUI(typeid(EquipmentDetail), true);
    esDialog->Object()->SetActive(false);
}

void EquipmentDetail::Setup(SceneHome* home, const Equipment& shown, EquipmentAction callback, bool isCreateModel) {
    using Icons = LevelHome::IconScriptableType;
    deckMng = home->DeckManager();
    subEquipMng = deckMng->GetCurrentSubEquipManager();
    isModelLightRotation = home->IsModelLightRotation();
    home->SetModelLight(false, true);
    SetFrontCanvas(home->FrontCanvasManager());
    const SpriteTables sprites{home->GetSpriteScriptable(Icons::Equipment), home->GetSpriteScriptable(Icons::Skill),
                               home->GetSpriteScriptable(Icons::Accessory), home->GetSpriteScriptable(Icons::JobIcon),
                               home->GetSpriteScriptable(Icons::EquipType)};
    Setup(shown, *home->TableContainer(), isCreateModel, sprites, deckMng->GetSruneStatus(shown.eAid),
          engine::Bind(home, [home, callback, wasBack = isModelLightRotation](const Equipment& now) {
              home->SetModelLight(wasBack, true);
              callback(now);
          }));
}

void EquipmentDetail::SetUpResult(SceneBattleResult& scene, const Equipment& shown, EquipmentAction callback,
                                  bool isCreateModel) {
    WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    ownDeckMng = engine::MakeOwn<Ostravins::DeckManager>();
    ownDeckMng->Set(user.jID, *scene.TableContainer());
    deckMng = ownDeckMng.Get();
    subEquipMng = deckMng->GetCurrentSubEquipManager();
    SetFrontCanvas(scene.FCM());
    Setup(shown, *scene.TableContainer(), isCreateModel,
          {scene.EquipIconScriptable(), scene.SkillIconScriptable(), scene.AccessoryScriptable(),
           scene.JobIconScriptable(), scene.EquipTypeIconScriptable()},
          engine::Absent, std::move(callback));
}

void EquipmentDetail::Setup(const Equipment& shown, TableContainer& tables, bool isCreateModel,
                            const SpriteTables& sprites, const engine::List<std::int32_t>& sruneStatus,
                            EquipmentAction callback) {
    ++pages;
    isSetup = isModelSetup = false;
    Object()->SetActive(true);
    equipment = shown;
    container = &tables;
    characteristicRoot->SetActive(false);
    skillRoot->SetActive(false);
    backCallback = std::move(callback);
    returnButton->SetButtonText(MessageText("Msg_Public_10002500"));
    returnButton->Setup(engine::Bind(this, &EquipmentDetail::OnBack));
    backBtn->Object()->SetActive(false);
    infoBtn->Object()->SetActive(false);
    lockButtonText->SetText(MessageText("Msg_Public_10012900"));
    SetLockButtonImg();
    lockButton->Setup(engine::Bind(this, [this] { LockApi(!equipment.IsLock()); }));

    Master::EquipList row{};
    Master::EquipUpgradeMaterial upgrade{};
    Master::MasterParameter master{};
    EquipParameter parameter;
    tables.GetEquipment(equipment.iID, row);
    tables.GetEquipmentUpgradeData(equipment.iID, equipment.eLV, upgrade);
    tables.GetMasterParameter(upgrade.Id, master);
    OstravinsSharedUtil::GetEquipParameter(
        tables, equipment.iID, equipment.eLV, equipment.syLV, equipment.coLV, parameter);
    const BaseParameter& values = parameter.BaseParameter;
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    const auto type = static_cast<EquipmentType>(row.EquipType);

    SetTexts(row);
    CreateModel(isCreateModel, row, sprites.accessory);
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (GroupOf(row) != EquipGroup::None)
        OstravinsSystemUtil::GetIcon(
            tables, sprites.equipIcon,
            OstravinsSystemUtil::ConvertToIconFromReward(static_cast<RewardCategory>(row.EquipGroup)), equipment.iID,
            sprite, material);
    ShowJobs(row, sprites.jobIcon);
    wearable->Show(tables, row);
    equipIcon->SetSimpleEquipIcon(sprite, material, row.Rarity);
    equipIcon->SetTypeIcon(equipment.iID, equipment.syLV, type, sprites.equipTypeIcon);
    equipIcon->SetButtonEnable(false);
    upgradeName->SetText(MessageText("Msg_Blacksmith_10014300"));
    upgradeLv->SetText(std::to_string(equipment.eLV));
    awakeName->SetText(MessageText("Msg_Blacksmith_10016200"));
    awakeIcon->SetTypeIcon(equipment.iID, equipment.syLV, type, sprites.equipTypeIcon);
    OstravinsSystemUtil::SetEquipParam(GroupOf(row), type, values, values, equipmentParams, false);
    ShowComposite(row, rules);
    ShowCharacteristic(GroupOf(row), values, values, static_cast<std::uint16_t>(master.Killer), true);
    SetSkill(row, sprites.skillIcon);
    isSetup = true;
    upgradeRoot->SetActive(!IsAccessory(row));
    expGaugeRoot->SetActive(!IsAccessory(row));
    const auto runeLevels =
        OstravinsSystemUtil::GetEquipSruneReleaseLevels(tables, equipment.iID, row.EquipGroup, row.Rarity);
    runeSlotRoot->SetActive(!runeLevels.empty());
    const bool isAlone = !skillRoot->IsActiveSelf();  // then it has the whole row
    runeSlotRoot->SetSizeDelta({isAlone ? WholeRow : BesideSkills, runeSlotRoot->SizeDelta().y});
    if (slotMng) slotMng->Setup(equipment.syLV, runeLevels, sruneStatus, false);
    // Both halves start outside of the page.
    const float width = Object()->Size().x;
    leftObj->SetLocalPosition({-width, 0, 0});
    rightObj->SetLocalPosition({width, 0, 0});
}

void EquipmentDetail::SetTexts(const EquipList& row) {
    std::string name, description;
    if (GroupOf(row) != EquipGroup::None) {
        const DataCategory category =
            OstravinsSystemUtil::ConvertToDataFromReward(static_cast<RewardCategory>(row.EquipGroup));
        name = OstravinsSystemUtil::GetDataName(*container, category, row.NameMsgId, MsgAttribute::None);
        description = OstravinsSystemUtil::GetDataDesc(*container, category, row.DescMsgId);
        typeIcon->SetImageSprite(IsAccessory(row) ? AccessoryTypeMark : row.EquipType - 1);
    }
    equipName->SetText(name);
    equipDesc->SetText(description);
    pageTitleImages->ChangeSprite(row.Rarity - 1);
    typeName->SetText(OstravinsSystemUtil::GetEquipmentTypeName(static_cast<EquipmentType>(row.EquipType)));
    statusTitle->SetText(MessageText("Msg_MyRoom_10011300"));
}

void EquipmentDetail::CreateModel(bool isCreateModel, const EquipList& row, const SpriteTable& accessories) {
    modelRoot->SetActive(false);
    accImg->Object()->SetActive(false);
    equipModelCtrl->Finish();  // one that is still being built belongs to an older page
    if (!isCreateModel || GroupOf(row) == EquipGroup::None) {
        isModelSetup = true;
    } else if (IsAccessory(row)) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetAccessoryLargeIcon(*container, accessories, row.Id, sprite, material);
        accImg->Object()->SetActive(true);
        accImg->SetSprite(sprite);
        accImg->material = material;
        accImg->SetNativeSize();
        isModelSetup = true;
    } else {
        modelRoot->SetActive(true);
        equipModelCtrl->Setup(
            *container, row, equipment.syLV, true,
            engine::Bind(this,
                         [this] {
                             modelRoot->SetActive(false);
                             isModelSetup = true;
                         }),
            false);
    }
}

void EquipmentDetail::ShowJobs(const EquipList& row, const SpriteTable& jobIcons) {
    jobPictogramIcon->Object()->SetActive(false);
    for (const auto& icon : jobPictogramIconObjects) icon->Object()->SetActive(false);
    std::size_t count = 0;
    const auto show = [&](std::uint32_t job) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetJobPictogramIcon(jobIcons, job, sprite, material);
        if (!sprite || !material) return;
        if (count == jobPictogramIconObjects.size())
            jobPictogramIconObjects.push_back(engine::Instantiate(jobPictogramIcon.Get(), jobPictogramIconRoot));
        engine::Image& icon = *jobPictogramIconObjects[count];
        icon.Object()->SetActive(true);
        icon.Object()->SetLocalPosition({static_cast<float>(count / JobsOfAColumn) * JobSpacing,
                                         static_cast<float>(count % JobsOfAColumn) * -JobSpacing, 0});
        icon.SetSprite(sprite);
        icon.material = material;
        icon.SetNativeSize();
        ++count;
    };
    if (IsAccessory(row)) return show(0);
    if (GroupOf(row) == EquipGroup::None || !container->JobAccessor()) return;
    for (const std::uint32_t id :
         container->JobAccessor()->GetAllIDs<std::uint32_t>(Quon::BinarySheet::DataType::UInt32)) {
        Master::JobList job{};
        if (container->GetJobList(id, job) && (job.EquipmentType >> (row.EquipType - 1) & 1)) show(job.Id);
    }
}

void EquipmentDetail::ShowComposite(const EquipList& row, const EquipRarityDefineMng& rules) {
    const std::uint32_t cap = rules.GetCompositeMaxLevel(equipment.syLV);
    const auto need = [&](std::uint32_t level) {
        Master::EquipCompositeRequireExpData data{};
        container->GetEquipCompositeRequireExpData(row.RequireCompositeExpType, level, data);
        return data.RequireExp;
    };
    const std::uint32_t upper = need(equipment.coLV), lower = equipment.coLV >= 2 ? need(equipment.coLV - 1) : 0;
    std::string level = std::to_string(equipment.coLV);
    if (equipment.coLV < cap) {
        const float gauge = static_cast<float>(equipment.coExp - lower) / static_cast<float>(upper - lower);
        expGauge->SetValue(gauge >= 0 ? gauge : 0);
        statusText->SetText(MessageText("Msg_MyRoom_10011800", StatusFontSize, upper - equipment.coExp));
    } else {
        expGauge->SetValue(1);
        statusText->SetText(MessageText("Msg_Temple_10004100"));
        level = GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, level);
    }
    ShowCompositeLevel(level, cap);
}

void EquipmentDetail::SetSkill(const EquipList& row, const SpriteTable& skillIcons) {
    esDialog->Init(*container, skillIcons, skillIconResources, nullptr);
    infoBtn->Setup(engine::Bind(this, [this] { esDialog->Open(nullptr); }));
    const std::uint32_t level = IsAccessory(row) ? equipment.syLV : equipment.eLV;
    std::vector<SkillData> skills;
    if (!ShowSkills(*container, equipment.iID, level, level, false, skillIcons, skills)) return;
    for (const SkillData& skill : skills) esDialog->Setup(skill.index, skill.id, skill.lv, skill.skillKind, false);
    infoBtn->Object()->SetActive(!skills.empty());
}

void EquipmentDetail::IsBackground(bool isActive) { bg->Object()->SetActive(isActive); }
void EquipmentDetail::IsLockButton(bool isActive) { lockButton->Object()->SetActive(isActive); }

void EquipmentDetail::SetReturnCallback(engine::Action callback, bool isBackBtn) {
    backBtn->Object()->SetActive(isBackBtn);
    returnButton->Object()->SetActive(!isBackBtn);
    (isBackBtn ? backBtn : returnButton)->Setup(engine::Bind(this, [callback] { callback(); }));
}

void EquipmentDetail::UpdateLogic() {
    if (isSetup && isModelSetup) {
        FadeController* fade = CommonUI::Instance()->FadeCtrl();
        if (fade->IsFadeState() == FadeController::FadeState::Fading && !fade->IsStandbyCallback()) {
            fade->FadeIn(FadeTime, engine::Bind(this, [this, page = pages] {
                             if (page == pages && isSetup) WakeUpUI();
                         }));
        } else {
            WakeUpUI();
        }
    }
    if (equipModelCtrl && modelRoot->IsActiveSelf()) equipModelCtrl->UpdateLogic();
    if (!frontCanvasMng) return;
    frontCanvasMng->SetTransform(typeid(EquipmentDetail), EquipDetailUIName, Object());
    frontCanvasMng->SetFrontTransform(typeid(EquipmentDetail), InfoButtonUIName, infoBtnRoot);
    frontCanvasMng->SetTransform(typeid(EquipmentDetail), EquipSkillDetailName, Object());
}

void EquipmentDetail::WakeUpUI() {
    isSetup = isModelSetup = false;
    engine::Sequence wait;
    wait.Wait(WakeUpTime).Then(engine::Bind(this, [this, page = pages] {
        if (page != pages) return;
        modelRoot->SetActive(true);
        equipModelCtrl->SetAnimation(EquipmentModelController::ModelAnimation, 0);
        equipModelCtrl->SetAutoRotate(true);
    }));
    engine::Play(wait.IgnoreTimeScale());
    for (engine::SceneObject* half : {leftObj.Get(), rightObj.Get()})
        engine::Play(engine::Move(half, {0, 0, 0}, WakeUpTime));
}

void EquipmentDetail::OnBack() {
    if (locking.IsWaiting()) {  // else the screens behind go on with the piece as it was
        leaving = InputMask::Lock(InputMask::LockType::ConnectingImage, VisitOf(this));
        return;
    }
    leaving.Release();
    const EquipmentAction callback = backCallback;
    const Equipment shown = equipment;
    Finish();
    callback(shown);
}

void EquipmentDetail::Finish() {
    ++pages;
    isSetup = false;
    deckMng = nullptr;
    subEquipMng = nullptr;
    if (equipModelCtrl) equipModelCtrl->Finish();
    Object()->SetActive(false);
    if (frontCanvasMng) frontCanvasMng->SetActiveUI(typeid(EquipmentDetail), false);
    frontCanvasMng = nullptr;
}

void EquipmentDetail::SetLockButtonImg() {
    lockButtonText->Object()->SetActive(equipment.IsLock());
    lockButtonImg->SetImageSprite(equipment.IsLock() ? 1 : 0);
}

void EquipmentDetail::LockApi(bool isLock) {
    using WebApi::Equipment::EquipmentLockResponse;
    if (locking.IsWaiting()) return;
    locking.SendAndStore<EquipmentLockResponse>(
        this, [&](auto received, auto failed) { WebApi::Equipment::Lock(equipment.eAid, isLock, received, failed); },
        [this](const EquipmentLockResponse* answer) {
            // Another piece may be shown by now.
            if (answer && !answer->equipments.empty() && answer->equipments[0].eAid == equipment.eAid) {
                equipment = answer->equipments[0];
                SetLockButtonImg();
                if (deckMng) deckMng->UpdateEquipment(equipment);
                if (subEquipMng) subEquipMng->UpdateEquipment(equipment);
            }
            if (leaving.IsHeld()) OnBack();
        },
        nullptr, InputMask::LockType::NoLock);
}

void EquipmentDetailImage::SetImage(EquipmentType type) {
    static constexpr const char* imageNames[] = {
        "item_wep_swd_11300100",          "item_wep_ths_12300100",          "item_wep_spr_14300100",
        "item_wep_axe_13300200",          "item_wep_bow_15300100",          "item_wep_wnd_16300100",
        "item_wep_shd_3090100",           "item_chr_ply_cmn_armo_37100100", "item_chr_ply_cmn_hacs_33300200",
        "item_chr_ply_cmn_armo_38300100", "item_chr_ply_cmn_armo_35300200", "item_chr_ply_cmn_hacs_31300200",
        "item_chr_ply_cmn_hacs_34300200", "item_chr_ply_cmn_armo_36300100", "item_chr_ply_cmn_hacs_32300300",
        "item_chr_ply_cmn_hacs_34300200"};
    const std::size_t index = static_cast<std::size_t>(type) - 1;
    if (index < std::size(imageNames)) image->SetImageSprite(imageNames[index]);
    else image->SetImageSprite(-1);
}
