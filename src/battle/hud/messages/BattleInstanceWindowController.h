#pragma once

#include <deque>

#include "battle/hud/messages/InstanceWindowData.h"
#include "framework/CustomBehaviour.h"

class BattleInstanceWindow;
class BattleLevelUp;
class BattleSceneManager;
class PartyPlayerInfo;

/// Shows one small window at a time; the others wait in the order in which they came, and all for a new level's banner.
class BattleInstanceWindowController : public Tavro::CustomBehaviour {
public:
    using InstanceWindowData = ::InstanceWindowData;
    using WindowType = ::InstanceWindowData::Type;
    using BGType = ::InstanceWindowData::Background;

    void Init(BattleSceneManager& bsm);
    /// Outside battles, with normal windows only.
    void HomeInit();
    bool IsInitialized() const { return normalWindow != nullptr; }
    void RegisterWindow(const InstanceWindowData& data);
    /// Forgets what waits and what is open; a stopped one stays stopped.
    void Reset();
    void Stop();
    bool IsWndActivating() const { return activeWnd != nullptr; }
    void OnBackKey();
    void OnFrame();

private:
    BattleInstanceWindow* CreateWindow(const char* resourceName);
    /// False when there is nothing to show of it.
    bool OpenWindow(const InstanceWindowData& data);
    bool ShowParty(std::uint32_t actorId);
    void OpenNext();
    bool IsLevelTold() const;

    std::deque<InstanceWindowData> dataQueue;
    engine::Ref<BattleInstanceWindow> activeWnd, normalWindow, partylWindow, achievementlWindow;
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    engine::Ref<BattleLevelUp> levelUp;
    engine::Ref<BattleSceneManager> bsm;
    bool isActive = false;
};
