#include "story/AdvScenario.h"

#include <algorithm>
#include <charconv>

#include "engine/Log.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameSound.h"
#include "masterdata/Accessor.h"
#include "masterdata/Keywords.h"
#include "masterdata/StoryRows.h"
#include "story/AdvMessageWindow.h"
#include "story/AdvScene.h"
#include "story/AdvStageEvents.h"

namespace Command = Ostravins::Master::AdvScenarioCommandEnumerate;
namespace WaitType = Ostravins::Master::AdvWaitTypeEnumerate;

namespace {
constexpr std::uint32_t tapSound = 1100120;
}

// --- the story

AdvScenarioEventData::AdvScenarioEventData(const Sheet& sheet, const Ostravins::Master::AdvScenarioMaster& row)
    : Command(row.Command),
      WaitType(row.WaitType),
      Text(row.TextValue(&sheet)),
      args{row.Arg1Value(&sheet), row.Arg2Value(&sheet), row.Arg3Value(&sheet), row.Arg4Value(&sheet),
           row.Arg5Value(&sheet)} {}

std::string_view AdvScenarioEventData::GetArg(int argId) const {
    const auto at = static_cast<std::size_t>(argId - 1);
    return at < args.size() ? std::string_view(args[at]) : "";
}

std::uint32_t AdvScenarioEventData::GetUint(int argId) const {
    const std::string_view text = GetArg(argId);
    std::uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

std::uint32_t AdvScenarioEventData::GetCrc32(int argId) const {
    const std::string_view text = GetArg(argId);
    return text.empty() ? 0 : Tavro::NameId(text);
}

void AdvScenario::Setup(const AdvScenarioEventData::Sheet& sheet) {
    std::vector<Ostravins::Master::AdvScenarioMaster> rows(static_cast<std::size_t>(sheet.NumOfRows()));
    for (std::size_t i = 0; i < rows.size(); ++i) sheet.CopyRow(static_cast<int>(i), &rows[i], sizeof rows[i]);
    std::ranges::sort(rows, {}, &Ostravins::Master::AdvScenarioMaster::CmdNo);
    for (const auto& row : rows) {
        const AdvScenarioEventData& data = events.emplace_back(sheet, row);
        if (data.Command != Command::Char && data.Command != Command::Text) continue;
        if (std::ranges::find(useCharacterIds, data.GetCrc32(1)) == useCharacterIds.end())
            useCharacterIds.push_back(data.GetCrc32(1));
    }
}

// --- its player

AdvScenarioPlayer::AdvScenarioPlayer(::AdvScene& scene)
    : scene(scene),
      textEvent(std::make_shared<AdvScenarioEventText>()),
      voiceEvent(std::make_shared<AdvScenarioEventSound>()),
      bgmEvent(std::make_shared<AdvScenarioEventSound>()) {
    textEvent->Init(*this);
}
AdvScenarioPlayer::~AdvScenarioPlayer() = default;

void AdvScenarioPlayer::StartScenario(std::shared_ptr<const AdvScenario> value, int frame) {
    using Ostravins::GameSound;
    scenario = std::move(value);
    nextEventIndex = 0;
    finishWaitType = WaitType::Wait;
    isTap = isWaitTap = isSkip = isFinish = false;
    sePlayer = GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    TryStartEvent(frame);
}

std::shared_ptr<AdvScenarioEvent> AdvScenarioPlayer::GetEvent(std::uint32_t command) const {
    switch (command) {
        case Command::Text: return textEvent;
        case Command::Voice: return voiceEvent;
        case Command::Bgm:
        case Command::BgmStop: return bgmEvent;
        case Command::Se: return std::make_shared<AdvScenarioEventSound>();
        case Command::Bg: return std::make_shared<AdvScenarioEventBg>();
        case Command::Char:
        case Command::CharHide: return std::make_shared<AdvScenarioEventChr>();
        case Command::Zoomin:
        case Command::Zoomout:
        case Command::Shake: return std::make_shared<AdvScenarioEventCamera>();
        case Command::Fadeout:
        case Command::Fadein: return std::make_shared<AdvScenarioEventScreenEffect>();
        case Command::Wait: return std::make_shared<AdvScenarioEventUtil>();
        default: return nullptr;
    }
}

bool AdvScenarioPlayer::TryStartEvent(int startFrame) {
    activeEventList.clear();
    bool isStarted = false;
    while (!scenario->IsFinish(nextEventIndex)) {
        const AdvScenarioEventData& row = scenario->GetEvent(nextEventIndex++);
        isStarted = true;
        if (const auto event = GetEvent(row.Command)) {
            event->OnStart(*this, row, startFrame);
            activeEventList.push_back(event);
        } else {
            engine::LogWarning("the story has an unknown command: " + std::to_string(row.Command));
        }
        if (row.WaitType != WaitType::Wait && row.WaitType != WaitType::Input) continue;
        finishWaitType = row.WaitType;
        return true;
    }
    return isStarted;
}

void AdvScenarioPlayer::WaitForTap(bool isWaiting) {
    isWaiting ? scene.GetMessageWindow()->ShowGlyph() : scene.GetMessageWindow()->HideGlyph();
    scene.SetLogButtonEnable(isWaiting);
}

void AdvScenarioPlayer::HandleTap() {
    if (!std::exchange(isTap, false)) return;
    if (textEvent->IsFinish()) {
        WaitForTap(false);
        isWaitTap = true;
    } else {
        textEvent->OnTapEvent();
    }
}

void AdvScenarioPlayer::RetireEvents(int frame) {
    std::vector<std::shared_ptr<AdvScenarioEvent>> ended;
    for (const auto& event : activeEventList) {
        event->OnUpdate(frame);
        if (event->IsFinish()) ended.push_back(event);
    }
    for (const auto& event : ended) {
        event->OnFinish();
        activeEventList.erase(std::ranges::find(activeEventList, event));
    }
    if (!ended.empty() && activeEventList.empty() && finishWaitType == WaitType::Input) WaitForTap(true);
}

void AdvScenarioPlayer::UpdateLogic(int frame) {
    if (!scenario) return;
    if (isSkip) {
        OnFinish();
        return;
    }
    HandleTap();
    RetireEvents(frame);
    if (!activeEventList.empty() || (finishWaitType == WaitType::Input && !isWaitTap)) return;
    voiceEvent->OnStop();  // it lasts until the next batch
    if (!TryStartEvent(frame)) OnFinish();
    isWaitTap = false;
}

void AdvScenarioPlayer::OnInput() {
    if (!isTap && !isWaitTap && sePlayer) sePlayer->Request(tapSound);
    isTap = true;
}

void AdvScenarioPlayer::OnFinish() {
    isFinish = true;
    voiceEvent->OnStop();
    bgmEvent->OnStop();
}
