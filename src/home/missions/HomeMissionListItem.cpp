/*
 * Fills one row of the mission list from a MissionData: state marks, texts, gauge, reward and
 * lock. The reward icon belongs to the row and is reused on later fills. MissionData::ShowReward
 * switches that icon on or off and returns the amount, so the reward texts can only be set after
 * that call.
 */
#include "home/missions/HomeMissionListItem.h"

#include <algorithm>

#include "battle/hud/NewMark.h"
#include "engine/Assets.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "home/missions/MissionData.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeMissionListItem", HomeMissionListItem)

void HomeMissionListItem::SetMissionListUI(const MissionData& mission, const SceneHome& home,
                                           const engine::Template& iconPrefab) {
    constexpr std::uint32_t numSize = 24, limitSize = 17;
    using State = MissionData::State;
    const bool isReceived = mission.Status == State::Received, isAchieved = mission.HasRewardWaiting();
    newIcon->Show(mission.Status == State::Open && mission.IsNew);
    notReceivedText->Object()->SetActive(isAchieved);
    completeIcon->Object()->SetActive(isAchieved || isReceived);
    receivedIcon->Object()->SetActive(isReceived);
    typeText->SetText(mission.Type);
    missionText->SetText(mission.Name);
    notReceivedText->SetText(MessageText("Msg_Guild_10005800"));

    // The casts avoid an integer division, which would give 0 until the goal is reached.
    // MissionData::Make keeps NumMax at 1 or more, so the divisor is not zero. Only the text below
    // is capped: with Num 7 and NumMax 5 it reads 5 of 5.
    gaugeSlider->fillAmount = static_cast<float>(mission.Num) / static_cast<float>(mission.NumMax);
    statusText->SetText(MessageText("Msg_Guild_10021000"));
    statusValue->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(std::min(mission.Num, mission.NumMax)), numSize, std::to_string(mission.NumMax), limitSize));
    if (!icon) icon = iconPrefab.Make<itemSetIcon>(itemSetIconRoot);
    rewardName->SetText(MessageText("Msg_Guild_10005900"));
    const std::uint32_t count = mission.ShowReward(*icon, home);
    // ShowReward has just set this flag. A daily mission without crystals leaves the icon off, and
    // then the bare amount stands beside expIcon.
    const bool isThing = icon->Object()->IsActiveSelf();
    rewardCount->SetText(isThing ? MessageText("Msg_Guild_10006000", count)
                                 : GameMessageUtil::GetDigitSeparator(count));  // "EXP" stands before it
    expIcon->Object()->SetActive(!isThing);

    // The mask, its message and the dead button all follow from LockMessage, so they cannot
    // disagree.
    blackMask->Object()->SetActive(mission.IsLocked());
    message->SetText(mission.LockMessage);
    button->SetControllable(!mission.IsLocked());
}

void HomeMissionListItem::SetPushCallback(engine::Action callback) {
    button->Setup(engine::Bind(this, [callback] { callback(); }));
}
