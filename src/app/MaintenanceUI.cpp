#include "app/MaintenanceUI.h"

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "engine/World.h"
#include "gameplay_common/GameMessageUtil.h"
#include "realtime/RelayManager.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "webapi/WebApiError.h"

REGISTER_COMPONENT(MaintenanceAnnounce)
REGISTER_COMPONENT(MaintenanceDialog)
REGISTER_TEMPLATE("Common/720x1280/MaintenanceUI", MaintenanceUI)

namespace {

constexpr const char* DataTimeFormat = "{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}";

std::int64_t Now() { return engine::Clock::ToLocalTicks(AppDelegator::Instance()->ServerTime()); }

std::int64_t LocalTime(std::uint32_t unixTime) {
    return engine::Clock::ToLocalTicks(engine::TicksAtUnixEpoch + std::int64_t{unixTime} * engine::TicksPerSecond);
}

}  // namespace

void MaintenanceAnnounce::AnnounceStart(std::uint32_t seconds, const std::string& text) {
    if (IsRunning()) return;
    interval = seconds;
    message->SetText(GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, text));
    fsm.Transition({this, &MaintenanceAnnounce::AnnounceLogic});
}

void MaintenanceAnnounce::AnnounceEnd() { fsm.Transition(nullptr); }

void MaintenanceAnnounce::AnnounceLogic(Quon::FiniteStateMachine::Signal signal) {
    using Signal = Quon::FiniteStateMachine::Signal;
    if (signal == Signal::Enter) {
        Hide();
        intervalTime = Now() + std::int64_t{interval} * engine::TicksPerSecond;
    } else if (signal == Signal::Execute) {
        if (sequence.IsPlaying() || intervalTime > Now()) return;
        intervalTime += (std::int64_t{interval} + DisplayTime) * engine::TicksPerSecond;
        sequence = engine::Play(engine::Sequence()
                                    .Append(engine::Scale(background, {1, 1, 1}, TweenDuration))
                                    .Wait(DisplayTime)
                                    .Append(engine::Scale(background, {1, 0, 1}, TweenDuration)));
    } else {
        engine::Stop(sequence);
        Hide();
    }
}

void MaintenanceDialog::Init() {
    Object()->SetActive(false);
    dialogRect->Object()->SetLocalScale({0, 0, 0});
    endTimeFixedMsg->SetText(engine::Translated("終了予定時刻"));
    okBtn->SetButtonText("OK");
    okBtn->Setup(engine::Bind(this, [this] { Close(); }));
}

void MaintenanceDialog::Open(const std::string& titleText, const std::string& messageText, const std::string& time) {
    Object()->SetActive(true);
    open = OpenWindow(Object(), engine::Bind(this, &MaintenanceDialog::Close));
    title->SetText(titleText);
    message->SetText(messageText);
    endTime->SetText(time);
    engine::Stop(scaling);  // the end of a closing would take the new notice away
    scaling = engine::Play(engine::Scale(dialogRect->Object(), {1, 1, 1}, tweenDuration));
}

void MaintenanceDialog::Close() {
    engine::Stop(scaling);
    scaling = engine::Play(
        engine::Scale(dialogRect->Object(), {0, 0, 0}, tweenDuration).OnComplete(engine::Bind(this, [this] {
            std::exchange(callback, nullptr)();
            Object()->SetActive(false);
        })));
    open.Leave(scaling);
}

MaintenanceUI::MaintenanceData::MaintenanceData(bool isSuperUser, std::uint32_t pStart, std::uint32_t tStart,
                                                std::uint32_t tEnd, std::uint32_t interval,
                                                engine::List<engine::MaybeText> msgP)
    : isSuperUser(isSuperUser),
      startTime(LocalTime(tStart)),
      endTime(LocalTime(tEnd)),
      announceStartTime(LocalTime(pStart)),
      interval(interval),
      msgP(std::move(msgP)) {}

bool MaintenanceUI::MaintenanceData::IsAnnounce() const {
    // Only those in a room are told: everybody else sees the notice at the next call.
    const auto* client = Quon::Sys::RelayManager::Client();
    if (!client || !client->HasPlace()) return false;
    const std::int64_t now = Now();
    return announceStartTime <= now && now < startTime;
}

bool MaintenanceUI::MaintenanceData::IsMaintenance() const { return IsSetData() && startTime <= Now(); }

std::string MaintenanceUI::MaintenanceData::GetEndTimeText() const {
    if (Now() >= endTime) return GetMsg(MaintenanceMessageType::Unknown);
    const engine::Date end = engine::ToDate(endTime);
    return engine::FormatText(DataTimeFormat, end.year, end.month, end.day, end.hour, end.minute);
}

std::string MaintenanceUI::MaintenanceData::GetMsg(MaintenanceMessageType type) const {
    const auto index = static_cast<std::size_t>(type);
    const bool isKnown = msgP.size() <= static_cast<std::size_t>(MaintenanceMessageType::Max) && index < msgP.size();
    return isKnown ? msgP[index].Get() : "";  // the server may send fewer than all
}

void MaintenanceUI::Init() {
    dialog->Init();
    mData = MaintenanceData();
}

void MaintenanceUI::SetMaintenanceData(bool isSuperUser, std::uint32_t pStart, std::uint32_t tStart, std::uint32_t tEnd,
                                       std::uint32_t interval, engine::List<engine::MaybeText> msgP) {
    const MaintenanceData next(isSuperUser, pStart, tStart, tEnd, interval, std::move(msgP));
    // The running banner keeps its text and pause, so another notice needs another run.
    if (next.interval != mData.interval ||
        next.GetMsg(MaintenanceMessageType::Announce) != mData.GetMsg(MaintenanceMessageType::Announce))
        announce->AnnounceEnd();
    mData = next;
}

void MaintenanceUI::ResetMaintenance() {
    if (!mData.IsSetData()) return;
    mData = MaintenanceData();
    announce->AnnounceEnd();
}

void MaintenanceUI::DialogOpen() {
    if (!mData.IsMaintenance()) return;
    CommonUI::Instance()->InputMask()->AllUnLockToTitle();
    CheckParent();
    const bool isTitle = engine::World::Get().IsLoaded(Ostravins::WebApi::WebApiError::TitleSceneName);
    dialog->SetCloseCallback(
        isTitle ? sceneTitleCallback : engine::Bind(this, [] { Ostravins::WebApi::WebApiError::JumpToTitle(); }));
    dialog->Open(mData.GetMsg(MaintenanceMessageType::Title), mData.GetMsg(MaintenanceMessageType::Message),
                 mData.GetEndTimeText());
}

void MaintenanceUI::UpdateLogic() {
    if (!mData.IsSetData()) return;
    if (mData.IsAnnounce()) announce->AnnounceStart(mData.interval, mData.GetMsg(MaintenanceMessageType::Announce));
    else if (announce->IsRunning()) announce->AnnounceEnd();
    announce->Updatelogic();
}

void MaintenanceUI::CheckParent() {
    CommonUI* common = CommonUI::Instance();
    engine::SceneObject* root = common->GetUiRoot(
        common->CommonProfileUI()->IsOpen() ? CommonUI::UIRoot::ProfileFront : CommonUI::UIRoot::SystemRoot);
    if (Object()->Parent() != root) Object()->SetParent(root, false);
}
