#pragma once

#include <deque>

#include "battle/hud/messages/InstanceWindowData.h"
#include "framework/CustomBehaviour.h"

class BattleSceneManager;

/// Shows one small window at a time; the others wait in the order in which they came.
class BattleInstanceWindowController : public Tavro::CustomBehaviour {
public:
    using InstanceWindowData = ::InstanceWindowData;
    using WindowType = ::InstanceWindowData::Type;
    using BGType = ::InstanceWindowData::Background;

    void Init(BattleSceneManager& bsm);
    /// Outside battles, with normal windows only.
    void HomeInit();
    bool IsInitialized() const { return isInitialized; }
    void RegisterWindow(const InstanceWindowData& data);
    /// Forgets what waits and what is open; a stopped one stays stopped.
    void Reset();
    void Stop();
    bool IsWndActivating() const;
    void OnBackKey();

private:
    bool isInitialized = false;
};
