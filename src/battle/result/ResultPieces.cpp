#include "battle/result/ResultPieces.h"

#include "battle/result/BattleResultRewardItem.h"
#include "battle/result/BattleResultRewardPanel.h"
#include "engine/Assets.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/ResultAnim.h"
#include "webapi/ResultRecords.h"

REGISTER_COMPONENT(ResultDispObj)
REGISTER_COMPONENT(ResultScaleingObj)
REGISTER_COMPONENT(ResultSlideObj)
REGISTER_COMPONENT(ResultTresureObj)
REGISTER_TEMPLATE("UI/CommonShineScaleLoopAnim", ResultAnim)

/// What falls on the card of a quest that was won for the first time.
class ResultStampAnim : public ResultAnim {
    PART(engine::Text, words);
};
REGISTER_TEMPLATE("UI/Result/ResultStampAnim", ResultStampAnim)

using Ostravins::OstravinsSystemUtil;

void ResultBaseObj::Open(double delay, engine::Action onOpened, engine::Action startCallback) {
    callback = std::move(onOpened);
    startCallback();
    opening = Begin(delay);
}
void ResultBaseObj::SkipAction() {
    if (!isSkip) engine::Complete(opening);
}
void ResultBaseObj::Finish() {
    isSkip = true;
    callback();
}

engine::TweenHandle ResultDispObj::Begin(double delay) {
    return engine::After(
        delay,
        engine::Bind(this,
                     [this] {
                         Object()->SetActive(true);
                         Finish();
                     }),
        true);
}

engine::TweenHandle ResultScaleingObj::Begin(double delay) {
    Object()->SetActive(true);
    Object()->SetLocalScale({0, 0, 0});
    return engine::Play(
        engine::Scale(Object(), {1, 1, 1}, duration).Delay(delay).SetEase(ease).OnComplete(engine::Bind(this, [this] {
            Finish();
        })));
}

engine::TweenHandle ResultSlideObj::Begin(double delay) {
    constexpr float way = 1280;
    Object()->SetActive(true);
    const engine::Vec2 place = Object()->AnchoredPosition();
    Object()->SetAnchoredPosition({place.x + way, place.y});
    return engine::Play(engine::MoveAnchored(Object(), {0, place.y}, duration)
                            .Delay(delay)
                            .SetEase(ease)
                            .OnComplete(engine::Bind(this, [this] { Finish(); })));
}

// --- the chest

void ResultTresureObj::SetReward(const Ostravins::WebApi::Container::ResultRewardBonusNum& reward,
                                 BattleResultRewardPanel& panel, const engine::Template* rewardItem,
                                 const engine::Template* itemIcon, const engine::Template* shine) {
    constexpr std::uint32_t rareChest = 2;
    sndCmnPlayer = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Home);
    isSkip = isPopped = false;
    hint->Object()->SetActive(false);
    isRare = reward.bType == rareChest;
    Chest()->Object()->SetActive(true);
    (isRare ? tresureAnim : rareTresureAnim)->Object()->SetActive(false);
    if (!item && rewardItem) {
        item = rewardItem->Make<BattleResultRewardItem>(iconRoot);
        item->Init(itemIcon);
    }
    if (!shineAnim && shine) {
        shineAnim = shine->Make<ResultAnim>(effectRoot);
        shineAnim->SetFinishCallback(engine::Bind(this, [this] { shineAnim->StartAnimNomarizedTime(0.5f, false); }));
    }
    if (shineAnim) shineAnim->Object()->SetActive(false);
    for (ResultAnim* chest : {tresureAnim.Get(), rareTresureAnim.Get()}) {
        chest->SetNextCallback(engine::Bind(this, &ResultTresureObj::PopIcon));
        chest->SetFinishCallback(engine::Bind(this, [this] {
            PopIcon();
            if (!isSkip) Finish();
        }));
    }
    if (!item) return;
    const auto& tables = *panel.TableContainer();
    const auto category = static_cast<Ostravins::RewardCategory>(reward.cID);
    const auto data = OstravinsSystemUtil::ConvertToDataFromReward(category);
    const std::uint32_t nameId = OstravinsSystemUtil::GetDataNameID(tables, data, reward.iID);
    item->SetItem(panel, static_cast<int>(reward.num), reward.iID, category,
                  OstravinsSystemUtil::GetDataName(tables, data, nameId, Ostravins::MsgAttribute::None), false, true);
    item->ItemRect()->SetLocalScale({1, 1, 1});
    item->Object()->SetActive(false);
}

engine::TweenHandle ResultTresureObj::Begin(double delay) {
    constexpr std::uint32_t iconSE = 1100900;
    return engine::After(
        delay,
        engine::Bind(this,
                     [this] {
                         Chest()->StartAnim(false);
                         if (sndCmnPlayer) sndCmnPlayer->Request(iconSE, 0);
                     }),
        true);
}

void ResultTresureObj::PopIcon() {
    constexpr std::uint32_t tresureBoxSE = 1100910;
    if (std::exchange(isPopped, true) || !item) return;
    if (shineAnim) shineAnim->StartAnim(false);
    item->Object()->SetLocalScale({0, 0, 0});
    item->Object()->SetActive(true);
    engine::Play(engine::Scale(item->Object(), {1, 1, 1}, 0.1)
                     .SetEase(engine::Ease::OutBack)
                     .OnComplete(engine::Bind(this, [this] {
                         if (sndCmnPlayer) sndCmnPlayer->Request(tresureBoxSE, 0);
                     })));
}

void ResultTresureObj::SkipAction() {
    if (isSkip) return;
    engine::Stop(opening);  // a chest that still waits would come once more
    PopIcon();
    Finish();
    Chest()->Skip();
}

void ResultTresureObj::ShineStop() {
    if (shineAnim) shineAnim->Object()->SetActive(false);
}
