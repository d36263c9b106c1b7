#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "framework/StateMachine.h"
#include "ui/OpenWindow.h"

class FlipButton;

/// A banner that slides in from time to time and tells of the coming maintenance.
class MaintenanceAnnounce : public Tavro::CustomBehaviour {
public:
    static constexpr float TweenDuration = 0.5f;
    static constexpr int DisplayTime = 8;

    /// Until there is something to tell it must not lie over other controls.
    void OnMade() { Hide(); }
    /// While one runs, nothing.
    void AnnounceStart(std::uint32_t seconds, const std::string& text);
    void AnnounceEnd();
    void Updatelogic() { fsm.UpdateLogic(); }
    bool IsRunning() const { return static_cast<bool>(fsm.Current()); }

private:
    void AnnounceLogic(Quon::FiniteStateMachine::Signal signal);
    void Hide() { background->SetLocalScale({1, 0, 1}); }

    PART(engine::SceneObject, background);
    PART(engine::Text, message, "background/");
    Quon::FiniteStateMachine fsm;
    engine::TweenHandle sequence;
    std::uint32_t interval = 0;
    std::int64_t intervalTime = 0;
};

class MaintenanceDialog : public Tavro::CustomBehaviour {
public:
    void Init();
    void Open(const std::string& titleText, const std::string& messageText, const std::string& time);
    void Close();
    void SetCloseCallback(engine::Action action) { callback = std::move(action); }

private:
    static constexpr float tweenDuration = 0.2f;
    PART(engine::Image, dialogRect);
    PART(engine::Text, title, "dialogRect/");
    PART(engine::Text, message, "dialogRect/");
    PART(engine::Text, endTimeFixedMsg, "dialogRect/");
    PART(engine::Text, endTime, "dialogRect/");
    PART(FlipButton, okBtn, "dialogRect/");
    engine::Action callback;
    engine::TweenHandle scaling;
    OpenWindow open;
};

/// Keeps the maintenance that the game server announced, and tells the player of it.
class MaintenanceUI : public Tavro::CustomBehaviour {
public:
    enum class MaintenanceMessageType : int { Announce, Title, Message, Unknown, Max };

    struct MaintenanceData {
        bool isSuperUser = false;                                        // the server still serves this player
        std::int64_t startTime = 0, endTime = 0, announceStartTime = 0;  // local, in ticks
        std::uint32_t interval = 0;
        engine::List<engine::MaybeText> msgP{};  // absent: no schedule

        MaintenanceData() = default;
        MaintenanceData(bool isSuperUser, std::uint32_t pStart, std::uint32_t tStart, std::uint32_t tEnd,
                        std::uint32_t interval, engine::List<engine::MaybeText> msgP);
        bool IsSetData() const { return !msgP.IsAbsent(); }
        bool IsAnnounce() const;
        bool IsMaintenance() const;
        std::string GetEndTimeText() const;
        std::string GetMsg(MaintenanceMessageType type) const;
    };

    void Init();
    void SetMaintenanceData(bool isSuperUser, std::uint32_t pStart, std::uint32_t tStart, std::uint32_t tEnd,
                            std::uint32_t interval, engine::List<engine::MaybeText> msgP);
    void ResetMaintenance();
    bool IsMaintenance() const { return !mData.isSuperUser && mData.IsMaintenance(); }
    void DialogOpen();
    bool IsDialogOpen() const { return dialog->Object()->IsActiveSelf(); }
    void SetSceneTitleDialogCloseCallback(engine::Action callback) { sceneTitleCallback = std::move(callback); }
    void UpdateLogic();
    void CheckParent();

private:
    PART(MaintenanceAnnounce, announce);
    PART(MaintenanceDialog, dialog);
    MaintenanceData mData;
    engine::Action sceneTitleCallback;
};
