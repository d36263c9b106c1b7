#pragma once
// A story is a list of commands in a sheet of its own. The player starts them in batches: one after another up to a row
// that waits, and on when all of the batch have ended, at once or after a tap. Times are frames of 1/300 second.

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Ref.h"

class AdvScenarioEventSound;
class AdvScenarioEventText;
class AdvScenarioPlayer;
class AdvScene;
namespace Ostravins {
class GameSoundPlayer;
namespace Master {
struct AdvScenarioMaster;
}
}  // namespace Ostravins
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}

/// One command of a story.
class AdvScenarioEventData {
public:
    using Sheet = Quon::BinarySheet::Accessor<Ostravins::Master::AdvScenarioMaster>;

    AdvScenarioEventData() = default;
    AdvScenarioEventData(const Sheet& sheet, const Ostravins::Master::AdvScenarioMaster& row);

    /// 1 to 5; any other is empty.
    std::string_view GetArg(int argId) const;
    /// 0 for what is no number.
    std::uint32_t GetUint(int argId) const;
    /// How characters are known; 0 for a narrator.
    std::uint32_t GetCrc32(int argId) const;

    std::uint32_t Command = 0, WaitType = 0;
    std::string Text;

private:
    std::array<std::string, 5> args;
};

class AdvScenario {
public:
    void Setup(const AdvScenarioEventData::Sheet& sheet);
    const AdvScenarioEventData& GetEvent(int index) const { return events.at(static_cast<std::size_t>(index)); }
    bool IsFinish(int index) const { return index >= static_cast<int>(events.size()); }
    const std::vector<std::uint32_t>& GetUseCharacterIds() const { return useCharacterIds; }

private:
    std::vector<AdvScenarioEventData> events;
    std::vector<std::uint32_t> useCharacterIds;
};

/// What a command does, from its start until it has ended.
class AdvScenarioEvent : public engine::Referable {
public:
    virtual void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) {
        senarioPlayer = &player;
        eventData = &data;
        startFrame = frame;
    }
    virtual void OnUpdate(int frame) { (void)frame; }
    virtual void OnFinish() {}
    virtual bool IsFinish() { return true; }
    virtual void OnTapEvent() {}
    virtual void OnStop() {}

protected:
    AdvScenarioPlayer* senarioPlayer = nullptr;
    const AdvScenarioEventData* eventData = nullptr;
    int startFrame = 0;
};

class AdvScenarioPlayer : public engine::Referable {
public:
    explicit AdvScenarioPlayer(::AdvScene& scene);
    ~AdvScenarioPlayer() override;

    void StartScenario(std::shared_ptr<const AdvScenario> value, int frame);
    void UpdateLogic(int frame);
    void OnInput();
    void OnSkip() { isSkip = true; }
    void OnFinish();
    bool IsFinish() const { return isFinish; }
    /// None for a command that there isn't.
    std::shared_ptr<AdvScenarioEvent> GetEvent(std::uint32_t command) const;
    ::AdvScene* AdvScene() const { return &scene; }

private:
    /// False when no row is left.
    bool TryStartEvent(int startFrame);
    void HandleTap();
    void RetireEvents(int frame);
    void WaitForTap(bool isWaiting);

    ::AdvScene& scene;
    std::shared_ptr<const AdvScenario> scenario;
    std::vector<std::shared_ptr<AdvScenarioEvent>> activeEventList;
    std::shared_ptr<AdvScenarioEventText> textEvent;
    std::shared_ptr<AdvScenarioEventSound> voiceEvent, bgmEvent;
    std::uint32_t finishWaitType = 0;  // of the row that ended the last batch
    int nextEventIndex = 0;
    bool isTap = false, isWaitTap = false, isSkip = false, isFinish = false;
    engine::Ref<Ostravins::GameSoundPlayer> sePlayer;
};
