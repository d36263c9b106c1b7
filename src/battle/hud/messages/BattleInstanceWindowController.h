#pragma once

#include <deque>

#include "battle/hud/messages/InstanceWindowData.h"
#include "framework/CustomBehaviour.h"

class BattleInstanceWindow;
class BattleSceneManager;
class PartyPlayerInfo;

/// Shows one small window at a time; the others wait in the order in which they came.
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

private:
    BattleInstanceWindow* CreateWindow(const char* resourceName);
    /// False when there is nothing to show of it.
    bool OpenWindow(const InstanceWindowData& data);
    bool ShowParty(std::uint32_t actorId);
    void OpenNext();

    std::deque<InstanceWindowData> dataQueue;
    engine::Ref<BattleInstanceWindow> activeWnd, normalWindow, partylWindow, achievementlWindow;
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
    engine::Ref<BattleSceneManager> bsm;
    bool isActive = false;
};
