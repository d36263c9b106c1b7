/*
 * Shows the total and the single parameters of the current deck, with the name, level and points
 * of its job. Init has to come first, as it stores the scene from which UpdateParam reads, and it
 * ends with a first UpdateParam without animation. Later animated calls count from the total on
 * screen to the new one. The tap hint runs apart from this, as a repeating fade.
 */
#include "home/myroom/HomeMyRoomSimpleStatus.h"

#include "battle/actors/ActorParamContainer.h"
#include "engine/Translated.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeUIController.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomSimpleStatus", HomeMyRoomSimpleStatus)

using Ostravins::DeckManager, Ostravins::OstravinsSystemUtil;

void HomeMyRoomSimpleStatus::Init(SceneHome* homeScene) {
    home = homeScene;
    jobTitle->SetText(MessageText("Msg_Public_10032700"));
    tapAdviceText->SetText(MessageText("Msg_MyRoom_10021200"));
    spName->SetText(MessageText("Msg_Guild_10030000"));
    totalParamText->SetText(MessageText("Msg_Public_10001500"));
    // The callback is looked up at the press, so it can be set or replaced after Init.
    tapBtn->Setup(engine::Bind(this, [this] { statusButtonCallBack(); }));
    const DeckManager& decks = *home->DeckManager();
    paramController->SetParmater(home->DeckManager()->GetActorParameter(decks.Index()), false);
    UpdateParam(false);
}

void HomeMyRoomSimpleStatus::SetButtonEnable(bool enable) { tapBtn->SetEnabled(enable); }

void HomeMyRoomSimpleStatus::UpdateParam(bool isAnim) {
    DeckManager& decks = *home->DeckManager();
    const bool isGuard = OstravinsSystemUtil::IsUseShield(*home->TableContainer(), decks.GetCurrentDeckEquip());
    SetTotalParamText(decks.GetTotalParameter(), isAnim);
    paramController->UpdateParmater(decks.GetActorParameter(decks.Index()), isGuard, isAnim);
    SetJob(decks.Job());
}

void HomeMyRoomSimpleStatus::SetTotalParamText(std::uint32_t value, bool isAnim) {
    // A count still running would write its old numbers over the new total.
    engine::Stop(counting);
    // A totalParam of 0 means that no total has been shown yet, so there is nothing to count from.
    if (!isAnim || totalParam == 0) return ShowTotal(value);
    if (value == totalParam) return;
    // Starts from the number last shown: a count from 100 to 200 that was stopped at 150 goes on
    // from 150.
    counting = OstravinsSystemUtil::NumberUpdate(
        static_cast<int>(totalParam), static_cast<int>(value),
        engine::Bind(this, [this](int number) { ShowTotal(static_cast<std::uint32_t>(number)); }), ParamUpdateTime,
        nullptr);
}

void HomeMyRoomSimpleStatus::ShowTotal(std::uint32_t value) {
    totalParam = value;
    totalParamValue->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, std::to_string(value)));
}

void HomeMyRoomSimpleStatus::SetJob(const Ostravins::WebApi::Container::Job& job) {
    spValue->SetText(MessageText("Msg_Public_10014300", job.sPoint));
    const TableContainer& tables = *home->TableContainer();
    Ostravins::Master::JobList row{};
    // Without a row the old jobName stays, while the points above are already new.
    if (!tables.GetJobList(job.jID, row)) return;
    const std::string name = OstravinsSystemUtil::GetDataName(
        tables, Ostravins::DataCategory::Job, row.NameMsgID, Ostravins::MsgAttribute::None);
    if (!name.empty())
        jobName->SetText(
            engine::FormatText(engine::Translated("{0} <size={1}>LV</size> {2}"), name, JobLvFontSize, job.jLV));
}

void HomeMyRoomSimpleStatus::UIMove(int type) { uiMove->MovePosition(type, 0, engine::Ease::Linear); }

void HomeMyRoomSimpleStatus::ShowTapAdvice() {
    // Ends an earlier loop, so that two fades do not work on one canvas. It also sets alpha to 0,
    // so the 1 has to come after it.
    HideTapAdvice();
    tapAdviceCanvas->alpha = 1;
    tapAdviceLoop = engine::Play(engine::Fade(tapAdviceCanvas, 0, TapAdviceDuration)
                                     .SetEase(engine::Ease::InCubic)
                                     .Repeat(-1, engine::Loop::Yoyo));
}

void HomeMyRoomSimpleStatus::HideTapAdvice() {
    engine::Stop(tapAdviceLoop);
    tapAdviceCanvas->alpha = 0;
}
