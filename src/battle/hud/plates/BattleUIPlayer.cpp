#include "battle/hud/plates/BattleUIPlayer.h"

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/hud/BattleAnim.h"
#include "battle/hud/messages/BattleLevelUp.h"
#include "battle/hud/plates/HpBar.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "battle/players/AvatarPortrait.h"
#include "engine/Tween.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GenderType.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Battle/BattlePlayerUI", BattleUIPlayer)
REGISTER_TEMPLATE("UI/Battle/BattlePlayerOwnerUI", BattleUIPlayer)
REGISTER_TEMPLATE("UI/Battle/TargetLockOnPlayerAnim", BattleAnim)

namespace {

constexpr double activityWindowCloseTime = 1, activityWindowTweenTime = 0.2;
constexpr float TargetMarkAnimResumeTime = 0.211f;

}  // namespace

BattleUIPlayer::BattleUIPlayer() : jobData(engine::MakeOwn<Ostravins::Master::JobList>()) {}
BattleUIPlayer::~BattleUIPlayer() = default;

void BattleUIPlayer::Init(std::shared_ptr<SpriteScriptableObject> sprites, TableContainer* container) {
    tableContainer = container;
    ailmentBuffIcons->SetSpriteData(std::move(sprites));
    if (!bossTargetAnim && bossTargetMark) {
        bossTargetAnim =
            OstravinsBattleUtil::InstantiateObj<BattleAnim>("UI/Battle/TargetLockOnPlayerAnim", bossTargetMark, false);
        if (bossTargetAnim) bossTargetAnim->Init();
    }
    isBossTarget = false;
    activityWindowPlace = activityWindow->LocalPosition();
    if (levelup) levelup->Init();
}

void BattleUIPlayer::Setup(std::uint32_t actorId, int genderId, std::int64_t hp, std::int64_t maxHp,
                           std::uint32_t jobId, int playerIndex,
                           const std::shared_ptr<SpriteScriptableObject>& jobSprite, const std::string& playerName,
                           bool isControllPlayer, std::uint32_t level, std::uint32_t exp) {
    userNameText->SetText(playerName);
    hpBar->Init();
    hpBar->InitMaxHp(hp, maxHp, nullptr);
    ailmentBuffIcons->Init();
    SetActorId(actorId);
    SetIsControllPlayer(isControllPlayer);
    const auto& jobs = tableContainer->JobAccessor();
    if (jobs && jobs->FindUInt32(jobId, *jobData) && jobSprite)
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(
            *jobData, static_cast<Ostravins::GenderType>(genderId), *jobs, *jobSprite, *jobIcon, false);
    SetPlayerIndex(playerIndex);
    UpdateJoin(true);
    // What the last member did, and who was after him, is no business of this one.
    SetTargetFromBoss(false);
    activityWndMsgQueue.clear();
    activityWindow->SetActive(false);
    if (levelup) levelup->Hide();
    jobExp = exp;
    SetLevelText(level);
    UpdateExpGauge();
}

void BattleUIPlayer::SetActor(engine::SceneObject* actor) { portrait->SetOwner(actor); }

void BattleUIPlayer::UpdateJoin(bool join) {
    preparation->Object()->SetActive(!join);
    const engine::Color color = join ? engine::White : engine::Grey;
    jobIcon->SetColor(color);
    hpBar->SetColor(color);
}

void BattleUIPlayer::UpdateStatusIcon(const ActorBase& actor, const StatusEffectUi::Tables& tables) {
    if (const auto* numbers = actor.ParamContainer()) {
        hpBar->UpdateCurse(numbers->StAilmentController());
        if (numbers->Level() != jobLevel) SetLevelText(numbers->Level());
    }
    if (ailmentBuffIcons->Object()->IsActiveSelf()) ailmentBuffIcons->UpdateStatus(actor, tables);
}

void BattleUIPlayer::UpdateLogic(RoomFrame curRoomFrame) {
    if (activityWindow->IsActiveSelf() &&
        (engine::Clock::Get().Now() - activityWindowSince).InSeconds() > activityWindowCloseTime) {
        activityWindow->SetActive(false);
        if (!activityWndMsgQueue.empty()) {
            const ActivityWndMsg next = std::move(activityWndMsgQueue.front());
            activityWndMsgQueue.pop_front();
            UpdateActivityWindow(next);
        }
    }
    hpBar->UpdateLogic(curRoomFrame);
}

void BattleUIPlayer::RegisterActivityWindowMsg(const std::string& message, std::uint8_t rarity) {
    if (activityWindow->IsActiveSelf()) activityWndMsgQueue.push_back({message, rarity});
    else UpdateActivityWindow({message, rarity});
}

void BattleUIPlayer::UpdateActivityWindow(const ActivityWndMsg& message) {
    activityWindowText->SetText(message.Message);
    engine::SceneObject* text = activityWindowText->Object();
    const float width = activityWindowText->PreferredWidth();
    text->SetSize({width, activityWindowText->PreferredHeight()});
    const auto grow = [](engine::SceneObject* object) {
        object->SetLocalScale({0, 1, 1});
        engine::Play(engine::Scale(object, {1, 1, 1}, activityWindowTweenTime));
    };
    for (std::size_t i = 0; i < activityWindowPane.size(); ++i) {
        engine::SceneObject* pane = activityWindowPane[i]->Object();
        const float margins = i < activityWindowMargins.size() ? static_cast<float>(2 * activityWindowMargins[i]) : 0;
        pane->SetActive(i == message.Rarity);
        pane->SetSize({width + margins, pane->Size().y});
        if (i == message.Rarity && message.Rarity == 0) grow(pane);
    }
    if (message.Rarity == 0) {
        grow(text);
    } else {
        engine::SceneObject* balloon = activityWindow;
        engine::Play(engine::Shake(
            balloon,
            engine::Bind(balloon, [balloon, place = activityWindowPlace](
                                      engine::Vec3 by) { balloon->SetLocalPosition(place + by); }),
            {10, 10, 0}, 1));
    }
    activityWindowSince = engine::Clock::Get().Now();
    activityWindow->SetActive(true);
}

void BattleUIPlayer::SetTargetFromBoss(bool isTarget) {
    if (isTarget == isBossTarget || !bossTargetAnim) return;
    isBossTarget = isTarget;
    engine::SceneObject* ring = bossTargetAnim->Object();
    bossTargetAnim->SetIgnoreStopEvent(!isTarget);
    if (isTarget) {
        bossTargetAnim->RestartAnim(true);  // once it is over, not while it holds
        engine::Play(engine::Tween(ring, 2,
                                   engine::Bind(ring,
                                                [ring](float part) {
                                                    ring->SetLocalEuler({0, 0, -360 * part});
                                                }))
                         .SetEase(engine::Ease::Linear)
                         .Repeat(-1));
    } else {
        bossTargetAnim->ResumeAnim(TargetMarkAnimResumeTime);
        engine::StopTweensOf(ring);
    }
}

void BattleUIPlayer::SetPlayerIndex(int index) {
    playerIndex = index;
    playerIndexIcon->SetImageSprite(index - 1);
}

void BattleUIPlayer::UpdateExpGauge() {
    if (!expSlider) return;
    std::uint32_t current = 0, target = 0;
    if (jobLevel != jobData->MaxLevel)
        OstravinsAccessorUtil::GetJobExp(*jobData, jobExp, *tableContainer, current, target);
    expSlider->SetValue(target == 0 ? 1 : static_cast<float>(current) / static_cast<float>(target));
}

void BattleUIPlayer::SetExp(std::uint32_t exp) {
    jobExp = exp;
    UpdateExpGauge();
}

void BattleUIPlayer::SetLevelText(std::uint32_t level) {
    if (userLevleText) userLevleText->SetText(MessageText("Msg_Public_10001909", level));
    jobLevel = level;
    if (level == jobData->MaxLevel) UpdateExpGauge();
}

void BattleUIPlayer::StartLevelUpSequence() {
    if (levelup) levelup->StartMiniSequence();
}

void BattleUIPlayer::SetResultChatMode() {
    playerIndexIcon->Image()->SetEnabled(false);
    hpBar->Object()->SetActive(false);
    if (expSlider) expSlider->Object()->SetActive(false);
    if (userLevleText) userLevleText->SetText("");
}
