#include "battle/result/pages/BattleResultResultPage.h"

#include <algorithm>

#include "battle/result/BattleResultReward.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Strings.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterManager.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ResultAnim.h"

REGISTER_COMPONENT(BattleResultResultPage)

using Ostravins::OstravinsSystemUtil;

namespace {

constexpr int MaxRank = 2;

std::string Points(std::uint32_t points) {
    return MessageText("Msg_Public_10014300", engine::FormatText("{0:#,#}", points));
}

}  // namespace

void BattleResultResultPage::Setup() {
    BattleResultPage::Setup();
    title->SetText(MessageText("Msg_Battle_10010100"));
    conquestTitle->SetText(MessageText("Msg_Battle_10010300"));
    goldWord->SetText(MessageText("Msg_Battle_10011100"));
    grpWord->SetText(MessageText("Msg_Battle_10023700"));
    totlaGrpWord->SetText(MessageText("Msg_Battle_10010900"));
    bonusTitle->SetText(MessageText("Msg_Battle_10010200"));
    timeBonusTitle->SetText(MessageText("Msg_Battle_10010600"));
    multiBonusTitle->SetText(MessageText("Msg_Battle_10010700"));
    noContBonusTitle->SetText(MessageText("Msg_Battle_10010800"));
}

void BattleResultResultPage::SetQuestResult(std::uint32_t questId, bool questClear, bool isNewRecord, std::int64_t time,
                                            std::uint32_t gPoint, std::uint32_t gTotalPoint) {
    constexpr int timeSize = 32;
    isNewRecode = isNewRecord;
    grpText->SetText(Points(gPoint));
    totalGrpText->SetText(Points(OstravinsSystemUtil::GetCalcUserGPoint(gTotalPoint)));
    if (questClear)
        questTime->SetText(MessageText("Msg_Battle_10010500", time / 60 % 60, timeSize, time % 60, timeSize));
    const int rank = ClearRank(questId, time);
    isMaxRank = rank == MaxRank;
    clearObject->SetImageSprite(rank);
    const engine::Component* hidden[] = {questTime, clearObject, clearShineAnim, clearObjAnim, newRecordObject,
                                         newFlash,  grpText,     totalGrpText,   goldText};
    for (const engine::Component* piece : hidden) piece->Object()->SetActive(false);
}

/// A time equal to the slower limit counts as the best.
int BattleResultResultPage::ClearRank(std::uint32_t questId, std::int64_t questTime) {
    using Ostravins::Master::QuestBattleList;
    const auto sheet = Quon::MasterManager::Instance()->Current()->GetAccessor<QuestBattleList>(
        Ostravins::TableDefines::QuestBattleListCrc32);
    QuestBattleList quest{};
    if (!sheet || !sheet->FindUInt32(questId, quest)) return 0;
    const auto limits = quest.ClearTimeLevelsValue(*sheet);
    if (limits.size() < 2 || questTime > limits[1]) return 0;
    return questTime == limits[1] || questTime <= limits[0] ? MaxRank : 1;
}

void BattleResultResultPage::SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                                       const engine::Template* itemIcon, const engine::Template* shine,
                                       BattleResultRewardPanel& panel) {
    constexpr std::uint32_t rankSE = 1100870;
    goldText->SetText(MessageText("Msg_Public_10002400", engine::FormatText("{0:#,#}", reward.RewardGold)));
    engine::SpritePtr gold;
    OstravinsSystemUtil::GetIcon(panel, Ostravins::IconCategory::Gold, 0, gold, goldIcon->material);
    goldIcon->SetSprite(std::move(gold));
    goldIcon->SetNativeSize();

    tresureObjs.clear();
    tresureObjs.push_back({questTimeObj.Get(), nullptr, nullptr});
    tresureObjs.push_back({clearObjectObj.Get(), engine::Bind(this, [this] { clearShineAnim->StartAnim(false); }),
                           engine::Bind(this, [this] {
                               if (sndCmnPlayer) sndCmnPlayer->Request(rankSE, 0);
                           })});
    if (isMaxRank) AddAnim(clearObjAnimObj, clearObjAnim);
    if (isNewRecode) {
        AddAnim(newFlashObj, newFlash);
        AddAnim(newRecordObjectObj, newRecordObject);
    }
    ResultTresureObj* const chests[] = {timeBonus, multiBonus, noContBonus};
    for (const auto& bonus : reward.BonusItems) {
        if (bonus.boID < 1 || bonus.boID > std::size(chests)) continue;
        ResultTresureObj* chest = chests[bonus.boID - 1];
        if (chest == noContBonus && !chest->Object()->IsActiveSelf()) continue;
        if (std::ranges::find(tresureObjs, chest, [](const Piece& piece) { return piece.object.Get(); }) !=
            tresureObjs.end())
            continue;  // it has room for one thing
        chest->SetReward(bonus, panel, rewardItem, itemIcon, shine);
        tresureObjs.push_back({chest, nullptr, nullptr});
    }
    for (ResultBaseObj* text : {goldTextObj.Get(), grpTextObj.Get(), totalGrpTextObj.Get()})
        tresureObjs.push_back({text, nullptr, nullptr});
}

void BattleResultResultPage::AddAnim(ResultBaseObj* object, ResultAnim* anim) {
    tresureObjs.push_back({object, nullptr, engine::Bind(anim, [anim] { anim->StartAnim(false); })});
}

void BattleResultResultPage::PageAction() {
    constexpr double step = 0.2;
    SetIsAction(!tresureObjs.empty());
    double delay = 0;
    for (const Piece& piece : tresureObjs)
        piece.object->Open(std::exchange(delay, delay + step),
                           engine::Bind(this,
                                        [this, onOpened = piece.onOpened] {
                                            onOpened();
                                            SetIsAction(IsAction());
                                        }),
                           piece.onStart);
}

bool BattleResultResultPage::IsAction() const {
    return !std::ranges::all_of(
        tresureObjs, [](const Piece& piece) { return piece.object->Object()->IsActive() && piece.object->IsSkip(); });
}

void BattleResultResultPage::SkipPageAction() {
    SetIsAction(false);
    for (const Piece& piece : tresureObjs) piece.object->SkipAction();
}

void BattleResultResultPage::ShineAnimeStop() {
    for (ResultTresureObj* chest : {timeBonus.Get(), multiBonus.Get(), noContBonus.Get()}) chest->ShineStop();
}
