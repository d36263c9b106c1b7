#include "battle/result/BattleResultRewardPanel.h"

#include <algorithm>
#include <set>

#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "battle/players/AvatarPicture.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardItem.h"
#include "battle/result/SceneBattleResult.h"
#include "battle/result/pages/BattleResultContributionPage.h"
#include "battle/result/pages/BattleResultFirstClearPage.h"
#include "battle/result/pages/BattleResultMatching.h"
#include "battle/result/pages/BattleResultResultPage.h"
#include "battle/result/pages/BattleResultTreasurePage.h"
#include "battle/scene/BattleDataContainer.h"
#include "framework/FadeController.h"
#include "gameplay_common/EquipmentDetail.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/HomeItemDetailPopup.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"

REGISTER_COMPONENT(BattleResultRewardPanel)

using Ostravins::IconCategory, Ostravins::TableDefines;
namespace Master = Ostravins::Master;

BattleResultRewardPanel::BattleResultRewardPanel() = default;
BattleResultRewardPanel::~BattleResultRewardPanel() = default;

void BattleResultRewardPanel::Init() {
    constexpr float screenWidth = 720;
    Object()->SetActive(false);
    nowPageType = ResultPageType::Start;
    const auto load = [](const char* name) { return engine::Resources::Load<engine::Template>(name); };
    rewardItem = load("UI/RewardItem");
    itemSetPrefab = load("UI/Item/ItemSetIcon");
    shinePrefab = load("UI/CommonShineScaleLoopAnim");
    if (const auto detail = load("UI/EquipmentDetail")) {
        equipmentDetail = detail->Make<EquipmentDetail>(equipRoot);
        equipmentDetail->Init();
        equipmentDetail->Object()->SetActive(false);
    }
    itemDetail = load("UI/Home/HomeItemDetailPopup")->Make<HomeItemDetailPopup>(equipRoot);
    itemDetail->Object()->SetActive(false);
    toNextPanelButton->Object()->SetActive(false);
    tapArea->OnClick().Add(engine::Bind(this, &BattleResultRewardPanel::Click));
    for (BattleResultPage* page :
         {PageOf(ResultPageType::Reward), PageOf(ResultPageType::Treasure), PageOf(ResultPageType::Matching),
          PageOf(ResultPageType::Contribution), static_cast<BattleResultPage*>(firstClearPage.Get())}) {
        page->Setup();
        page->Object()->SetActive(false);
    }
    systemMsg.clear();
    if (instanceMsgCtl->IsInitialized()) instanceMsgCtl->Reset();
    else instanceMsgCtl->Init(screenWidth);
}

void BattleResultRewardPanel::SetQuestDetail(engine::SceneObject* detail, engine::SceneObject* stampObject) {
    questDetail = detail;
    stamp = stampObject;
}
void BattleResultRewardPanel::SetSpriteScriptable(SpriteTable material, SpriteTable consum, SpriteTable equip,
                                                  SpriteTable equipType, SpriteTable skill, SpriteTable job,
                                                  SpriteTable common) {
    materialIcon = std::move(material), consumIcon = std::move(consum), equipIcon = std::move(equip);
    equipTypeIcon = std::move(equipType), skillIcon = std::move(skill), jobIcon = std::move(job);
    commonIcon = std::move(common);
}

BattleResultRewardPanel::SpriteTable BattleResultRewardPanel::GetSpriteScriptableObject(IconCategory category) const {
    switch (category) {
        case IconCategory::Gold:
        case IconCategory::Gem:
        case IconCategory::Orb:
        case IconCategory::SkillPoint: return commonIcon;
        case IconCategory::Recipe:
        case IconCategory::ConsumptionItem:
        case IconCategory::SpecialItem: return consumIcon;
        case IconCategory::ActiveSkill:
        case IconCategory::PassiveSkill:
        case IconCategory::SkillRune: return skillIcon;
        case IconCategory::Weapon:
        case IconCategory::Armor:
        case IconCategory::Accessory: return equipIcon;
        case IconCategory::MaterialItem: return materialIcon;
        case IconCategory::EquipTypeIcon: return equipTypeIcon;
        default: return nullptr;
    }
}

void BattleResultRewardPanel::SetQuestTitle(std::uint32_t questId, bool isWorldMode) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    const auto text = [&](std::uint32_t sheet, std::uint32_t id) {
        const auto messages = sheets->GetAccessor<Master::Message>(sheet);
        return messages ? OstravinsAccessorUtil::GetMessage(id, *messages) : "";
    };
    title->SetText("");
    if (!isWorldMode) {
        const auto quests = sheets->GetAccessor<Master::QuestBattleList>(TableDefines::QuestBattleListCrc32);
        if (BattleDataContainer::battleType == Ostravins::BattleType::Raid)
            title->SetText(OstravinsAccessorUtil::GetRaidName(questId, sheets));
        else if (Master::QuestBattleList quest{}; quests && quests->FindUInt32(questId, quest))
            title->SetText(text(TableDefines::MessageQuestCrc32, quest.MsgNameId));
        return;
    }
    const auto worlds = sheets->GetAccessor<Master::WorldBattleList>(TableDefines::WorldBattleListCrc32);
    const auto areas = sheets->GetAccessor<Master::WorldBattleAreaList>(TableDefines::WorldBattleAreaListCrc32);
    Master::WorldBattleList world{};
    Master::WorldBattleAreaList area{};
    if (worlds && areas && worlds->FindUInt32(questId, world) && areas->FindUInt32(world.AreaId, area))
        title->SetText(OstravinsAccessorUtil::GetWorldBattleQuestName(
            text(TableDefines::WorldBattleNameListCrc32, area.AreaName),
            text(TableDefines::WorldBattleNameListCrc32, world.NameMsg)));
}

void BattleResultRewardPanel::ShowWinners() {
    const auto& party = BattleDataContainer::GetPartyMembers();
    hero->Show(SceneHome::MakeMyAvatarData(*TableContainer()));
    for (std::size_t i = 0; i < std::min(party.size(), companions.size()); ++i)
        companions[i]->Show(party[i].UserData(), *TableContainer());
    fellows->SetActive(party.empty());
}

void BattleResultRewardPanel::Setup(SceneBattleResult& scene, bool isCleared, std::uint32_t questId, bool isNewRecord,
                                    std::int64_t questTime, std::uint32_t gPoint, std::uint32_t gTotalPoint,
                                    BattleResultReward& reward, const SpriteTable& questIcon, engine::Action onEnd,
                                    const SpriteTable& mapSprites) {
    Setsbr(&scene);
    isClear = isCleared;
    endCallback = std::move(onEnd);
    SetTableContainer(scene.TableContainer());
    // No answer tells how a raid went, but the battle has seen it.
    const bool isRaidWon =
        BattleDataContainer::battleType == Ostravins::BattleType::Raid && BattleDataContainer::IsClear;
    feast->SetActive(isClear || isRaidWon);
    if (isClear || isRaidWon) ShowWinners();
    sysDef = engine::MakeOwn<Master::SystemDefinesMaster>();
    TableContainer()->GetSystemDefines(*sysDef);

    const auto add = [](BattleResultReward& to, const auto& items) {
        for (const auto& item : items) to.AddReward(item.cID, item.iID, item.num, item.tAid);
    };
    reward.Init();
    add(reward, reward.GatheringItems);
    std::set<std::uint32_t> chests;  // each shows one thing
    for (const auto& bonus : reward.BonusItems)
        if (!chests.insert(bonus.boID).second) reward.AddReward(bonus.cID, bonus.iID, bonus.num, 0);
    BattleResultReward firstClear;
    add(firstClear, reward.FirstClearItems);
    nextStep = reward.FirstClearItems.empty() ? RewardStep::End
               : questDetail                  ? RewardStep::Stamp
                                              : RewardStep::FirstClear;
    hasGathered = reward.DropGold > 0 || !reward.GatheringItems.empty();
    hasMatched = !reward.matchings.empty();
    reward.RewardGold += firstClear.DropGold;

    treasurePage->NextCallback = engine::Bind(this, &BattleResultRewardPanel::OnToNextButton);
    treasurePage->SetReward(reward, rewardItem.get(), itemSetPrefab.get(), *this,
                            {engine::Bind(this, &BattleResultRewardPanel::ToEquipDetail),
                             engine::Bind(this, &BattleResultRewardPanel::ToItemDetail),
                             engine::Bind(this, &BattleResultRewardPanel::ToRuneDetail)});
    if (!BattleDataContainer::IsWorldMode()) {
        resultPage->SetQuestResult(questId, isClear, isNewRecord, questTime, gPoint, gTotalPoint);
        resultPage->SetReward(reward, rewardItem.get(), itemSetPrefab.get(), shinePrefab.get(), *this);
        firstClearPage->SetDetail(questDetail, stamp, questId, questIcon, title->text, mapSprites);
        firstClearPage->SetReward(firstClear, rewardItem.get(), itemSetPrefab.get(), *this);
        const auto& party = BattleDataContainer::GetPartyMembers();
        for (const auto& matching : reward.matchings)
            if (IsFriend(matching.uID))
                BattleDataContainer::UserOf(matching.uID).fPoint = FriendPointsOf(matching.uID) + matching.mPoint;
        matchingPage->NextCallback = contributionPage->NextCallback =
            engine::Bind(this, &BattleResultRewardPanel::OnToNextButton);
        matchingPage->SetUp(reward, party, itemSetPrefab.get(), *this);
        contributionPage->SetUsers(scene, jobIcon, party);
    }
    toNextPanelButton->Setup(engine::Bind(this, &BattleResultRewardPanel::OnToNextButton));
    ToNextPage();
}

void BattleResultRewardPanel::UpdateLogic() {
    if (sysDef) Ostravins::OstravinsSystemUtil::CheckSessionKeyRoutine(*sysDef);
    if (nowPage && nowPage->Object()->IsActive()) nowPage->UpdateLogic();
    if (equipmentDetail && equipmentDetail->Object()->IsActive()) equipmentDetail->UpdateLogic();
    instanceMsgCtl->UpdateLogic();
}

// --- from page to page

BattleResultPage* BattleResultRewardPanel::PageOf(ResultPageType type) const {
    switch (type) {
        case ResultPageType::Reward: return resultPage;
        case ResultPageType::Treasure: return treasurePage;
        case ResultPageType::Matching: return matchingPage;
        case ResultPageType::Contribution: return contributionPage;
        default: return nullptr;
    }
}

BattleResultRewardPanel::ResultPageType BattleResultRewardPanel::DecideNextPage() const {
    const bool isWorldMode = BattleDataContainer::IsWorldMode(),
               isAlone = BattleDataContainer::GetPartyMembers().empty();
    switch (nowPageType) {
        case ResultPageType::Start:
            if (!isWorldMode && isClear) return ResultPageType::Reward;
            if (isWorldMode || BattleDataContainer::IsBackHome || hasGathered) return ResultPageType::Treasure;
            return isAlone ? ResultPageType::Finish : ResultPageType::Contribution;
        case ResultPageType::Reward: return ResultPageType::Treasure;
        case ResultPageType::Treasure:
            if (isAlone || isWorldMode) return ResultPageType::Finish;
            return isClear || hasMatched ? ResultPageType::Matching : ResultPageType::Contribution;
        case ResultPageType::Matching: return ResultPageType::Contribution;
        default: return ResultPageType::Finish;
    }
}

void BattleResultRewardPanel::ToNextPage() {
    if (nowPageType == ResultPageType::Reward && ToNextStep()) return;
    firstClearPage->Object()->SetActive(false);
    isTurning = true;
    OutPage(engine::Bind(this, [this] { EnterPage(DecideNextPage()); }));
}

void BattleResultRewardPanel::OutPage(engine::Action completeAction) {
    if (!nowPage) return completeAction();
    nowPage->OutObject(engine::Bind(this, [this, completeAction = std::move(completeAction)] {
        nowPage->Object()->SetActive(false);
        completeAction();
    }));
}

void BattleResultRewardPanel::EnterPage(ResultPageType type) {
    if (type == ResultPageType::Finish) return EndResult();
    nowPageType = type;
    nowPage = PageOf(type);
    Object()->SetActive(true);
    hero->Expect();
    toNextPanelButton->Object()->SetActive(false);
    InPage(nowPage);
}

void BattleResultRewardPanel::InPage(BattleResultPage* page) {
    isTurning = true;
    page->Object()->SetActive(true);
    page->InObject(engine::Bind(this, [this, page] {
        isTurning = false;
        // The others have a button of their own.
        toNextPanelButton->Object()->SetActive(nowPageType == ResultPageType::Reward);
        page->PageAction();
    }));
}

bool BattleResultRewardPanel::ToNextStep() {
    switch (nextStep) {
        case RewardStep::Stamp:
            nextStep = RewardStep::FirstClear;
            resultPage->ShineAnimeStop();
            firstClearPage->Object()->SetActive(true);
            firstClearPage->PageDetailAction();
            return true;
        case RewardStep::FirstClear:
            nextStep = firstClearPage->IsMessage() ? RewardStep::Messages : RewardStep::End;
            resultPage->Object()->SetActive(false);  // both stand in the same place
            InPage(firstClearPage);
            return true;
        case RewardStep::Messages: return ShowSystemMessage();
        default: return false;
    }
}

bool BattleResultRewardPanel::ShowSystemMessage() {
    if (instanceMsgCtl->IsActiveObj()) instanceMsgCtl->EndSequenceComplete();
    if (systemMsg.empty()) {
        nextStep = RewardStep::End;
        instanceMsgCtl->Stop();
        return false;
    }
    const std::string message = std::move(systemMsg.front());
    systemMsg.pop_front();
    instanceMsgCtl->RegisterMessage(message, engine::Bind(this, [this, left = systemMsg.size()] {
                                        // The player may have gone on by hand since.
                                        if (left == systemMsg.size() && nextStep == RewardStep::Messages) ToNextPage();
                                    }));
    return true;
}

void BattleResultRewardPanel::EndResult() {
    nowPageType = ResultPageType::Finish;
    if (equipmentDetail && equipmentDetail->Object()->IsActive()) equipmentDetail->Finish();
    endCallback();
}

// --- input; none while a page turns

bool BattleResultRewardPanel::SkipPageAction() {
    BattleResultPage* page = firstClearPage->Object()->IsActive() ? firstClearPage.Get() : nowPage.Get();
    if (!page || !page->IsPageAction()) return false;
    page->SkipPageAction();
    return true;
}
void BattleResultRewardPanel::OnToNextButton() {
    if (!isTurning && !SkipPageAction()) ToNextPage();
}
void BattleResultRewardPanel::Click() {
    if (!isTurning) SkipPageAction();
}
void BattleResultRewardPanel::OnBackKey() {
    if (nowPageType != ResultPageType::Start && nowPageType != ResultPageType::Finish) OnToNextButton();
}

// --- details of what was won

/// Behind a covered screen.
void BattleResultRewardPanel::SwitchView(engine::Action action) {
    constexpr float fadeTime = 0.5f;
    auto* overlay = CommonUI::Instance();
    overlay->InputMask()->LockInput(InputMask::LockType::NoneImage);
    overlay->FadeCtrl()->FadeOut(fadeTime, engine::Bind(overlay, [overlay, action = std::move(action)] {
                                     action();
                                     overlay->FadeCtrl()->FadeIn(fadeTime);
                                     overlay->InputMask()->UnlockInput();
                                 }));
}

void BattleResultRewardPanel::ToEquipDetail(const Ostravins::WebApi::Container::Equipment& equipment) {
    if (!equipmentDetail) return;
    SwitchView(engine::Bind(this, [this, equipment] {
        sbr()->ShowModelView(true);
        equipmentDetail->SetUpResult(*sbr(), equipment, nullptr, true);
        equipmentDetail->IsBackground(true);
        equipmentDetail->IsLockButton(true);
        const auto back = engine::Bind(this, &BattleResultRewardPanel::ReturnFromEquipDetail);
        equipmentDetail->SetReturnCallback(back, false);
        openEquipment = OpenWindow(equipmentDetail->Object(), back);
    }));
}
void BattleResultRewardPanel::ReturnFromEquipDetail() {
    openEquipment.Leave();
    SwitchView(engine::Bind(this, [this] {
        sbr()->ShowModelView(false);
        equipmentDetail->Finish();
    }));
}

void BattleResultRewardPanel::ToItemDetail(const Ostravins::WebApi::Container::Item& item,
                                           Ostravins::RewardCategory category) {
    using Ostravins::ItemCategory, Ostravins::RewardCategory;
    const bool isMaterial = category == RewardCategory::Material, isSpecial = category == RewardCategory::Special;
    itemDetail->SetItemDetail(
        item.iID, *TableContainer(), isMaterial ? materialIcon : consumIcon,
        isMaterial  ? ItemCategory::Material
        : isSpecial ? ItemCategory::Special
                    : ItemCategory::Battle,
        false, item.num);
}
void BattleResultRewardPanel::ToRuneDetail(const Ostravins::WebApi::Container::SkillRune& rune) {
    itemDetail->SetSkillRune(rune, *TableContainer(), skillIcon, nullptr);
}
