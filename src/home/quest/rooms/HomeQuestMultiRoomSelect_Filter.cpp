// The filter: by ranks, by power or by one quest. One of them holds at a time.

#include "gameplay_common/MessageText.h"
#include "gameplay_common/QuestData.h"
#include "gameplay_common/QuestType.h"
#include "home/quest/rooms/HomeQuestMultiRoomSelect.h"
#include "home/town/SceneHome.h"
#include "social/party/RoomFilterToggle.h"
#include "ui/FlipButton.h"
#include "ui/LongPressButton.h"

void HomeQuestMultiRoomSelect::FilterTogglesInit() {
    rankText->SetText(GameMessageUtil::GetAccsentMessage(MessageText("Msg_Guild_10011500")));
    levelText->SetText(GameMessageUtil::GetAccsentMessage(MessageText("Msg_Guild_10011600")));
    myScore->SetText(MessageText("Msg_Guild_10028800", myUser.score));
    filterLeftButton->SetButtonText(MessageText("Msg_Guild_10012300"));
    filterLeftButton->Setup(engine::Bind(this, [this] {
        isFillterOn = false;
        FilterTogglesClear();
    }));
    filterRightButton->SetButtonText(MessageText("Msg_Public_10013800"));
    filterRightButton->Setup(engine::Bind(this, &HomeQuestMultiRoomSelect::ApplyFilter));

    for (std::size_t i = 0; i < gRankToggles.size(); ++i) {
        gRankToggles[i]->SetWord(MessageText("Msg_Guild_10011800", i + 1));
        gRankToggles[i]->SetCallback(engine::Bind(this, [this](int, bool isOn) {
            if (!isOn) return;
            questSelectTgl->SetIsOn(false);
            levelToggle->SetIsOn(false);
            isQuestSwich = true;
        }));
    }
    levelToggle->SetWord(MessageText("Msg_Guild_10028700"));
    levelToggle->SetCallback(engine::Bind(this, [this](int, bool isOn) {
        if (!isOn) return;
        ClearRanks();
        questSelectTgl->SetIsOn(false);
        isQuestSwich = true;
    }));
    questSelectTgl->SetWord(MessageText("Msg_Guild_10011900"));
    questSelectTgl->SetCallback(engine::Bind(this, [this](int, bool isOn) { QuestSelectCallback(isOn); }));
    questSelectButton->Setup(
        engine::Bind(this, [this] { home->ToQuestChapterSelect(Ostravins::QuestType::Main, true, false); }));

    if (fillterScore.empty()) {
        const std::uint32_t step = myUser.score / scoreValue;
        defultMinScore = std::min(step > 1 ? (step - 1) * scoreValue : 0, maxScore - scoreValue);
        defultMaxScore = std::min(step * scoreValue + scoreValue, maxScore);
        ResetScore();
    }
    const auto setStep = [this](LongPressButton& button, auto change, bool isMax) {
        button.SetEnableLongPress(false);
        button.SetPushAction(engine::Bind(this, [this, change, isMax] { (this->*change)(isMax); }));
        button.SetPressedAction(engine::Bind(this, [this, change, isMax] { (this->*change)(isMax); }));
    };
    setStep(*minDec, &HomeQuestMultiRoomSelect::ScoreDecCalc, false);
    setStep(*minAdd, &HomeQuestMultiRoomSelect::ScoreAddCalc, false);
    setStep(*maxDec, &HomeQuestMultiRoomSelect::ScoreDecCalc, true);
    setStep(*maxAdd, &HomeQuestMultiRoomSelect::ScoreAddCalc, true);
    ShowFilterQuest();
}

void HomeQuestMultiRoomSelect::FilterTogglesClear() {
    ClearRanks();
    levelToggle->SetIsOn(false);
    ResetScore();
    quest = nullptr;
    questSelectTgl->SetIsOn(false);
    ShowFilterQuest();
}

void HomeQuestMultiRoomSelect::ClearRanks() {
    for (const ToggleRef& rank : gRankToggles) rank->SetIsOn(false);
}

bool HomeQuestMultiRoomSelect::IsAnyRank() const {
    return std::ranges::any_of(gRankToggles, [](const ToggleRef& rank) { return rank->IsOn(); });
}
bool HomeQuestMultiRoomSelect::IsFilterQuest() const { return quest && questSelectTgl->IsOn(); }
bool HomeQuestMultiRoomSelect::IsOnFliter() const { return IsAnyRank() || levelToggle->IsOn() || IsFilterQuest(); }

// --- the power of a room's leader: both ends push each other on

void HomeQuestMultiRoomSelect::ScoreDecCalc(bool isMax) {
    std::uint32_t &value = fillterScore[isMax ? 1 : 0], &other = fillterScore[isMax ? 0 : 1];
    if (isMax && value == scoreValue) return;
    if (value < scoreValue) {
        value = 0;
    } else {
        if (value - scoreValue == other) other -= std::min(other, scoreValue);
        value -= scoreValue;
    }
    SetFillterMinMax();
}

void HomeQuestMultiRoomSelect::ScoreAddCalc(bool isMax) {
    std::uint32_t &value = fillterScore[isMax ? 1 : 0], &other = fillterScore[isMax ? 0 : 1];
    if (!isMax && value == maxScore - scoreValue) return;
    if (value + scoreValue > maxScore) {
        value = maxScore;
    } else {
        if (value + scoreValue == other) other = std::min(other + scoreValue, maxScore);
        value += scoreValue;
    }
    SetFillterMinMax();
}

void HomeQuestMultiRoomSelect::SetFillterMinMax() {
    minScoreText->SetText(std::to_string(fillterScore[0]));
    maxScoreText->SetText(std::to_string(fillterScore[1]));
    levelToggle->SetIsOn(true);
}

void HomeQuestMultiRoomSelect::ResetScore() {
    fillterScore = {defultMinScore, defultMaxScore};
    minScoreText->SetText(std::to_string(defultMinScore));
    maxScoreText->SetText(std::to_string(defultMaxScore));
}

// --- one quest

void HomeQuestMultiRoomSelect::QuestSelectCallback(bool isOn) {
    if (!isOn) ShowFilterQuest();
    else if (quest) SetFilterQuestSelect(quest, false);
    else home->ToQuestChapterSelect(Ostravins::QuestType::Main, true, false);
}

void HomeQuestMultiRoomSelect::SetFilterQuestSelect(const Quest& data, bool isOpen) {
    quest = data;
    isQuestSwich = true;
    ClearRanks();
    levelToggle->SetIsOn(false);
    if (!questSelectTgl->IsOn()) questSelectTgl->SetIsOn(true);
    ShowFilterQuest();
    if (isOpen) OpenFilter();
}

void HomeQuestMultiRoomSelect::ShowFilterQuest() {
    questSelectButton->SetTint(IsFilterQuest() ? engine::White : engine::Color(0.5f, 0.5f, 0.5f, 1));
    questSelectName->SetText(quest ? quest->Name : "");
}

// --- its window

void HomeQuestMultiRoomSelect::OnSort() {
    if (isOpenFilter) CloseFilter();
    else OpenFilter();
}

void HomeQuestMultiRoomSelect::OpenFilter() {
    isOpenFilter = true;
    OpenWindow(filterWindow);
    filter.OpenOver(filterWindow, filterBg->Object(), engine::Bind(this, &HomeQuestMultiRoomSelect::CloseFilter));
}

void HomeQuestMultiRoomSelect::CloseFilter() {
    if (!std::exchange(isOpenFilter, false)) return;
    filter.Close();
}

void HomeQuestMultiRoomSelect::ApplyFilter() {
    CloseFilter();
    isFillterOn = IsOnFliter();
    SetHeaderRefineOn(isFillterOn);
    if (IsFilterQuest()) isQuestSwich = true;
    LeavesTab() ? Research("") : SearchAgain();
}
