#pragma once

#include "home/town/TownPlace.h"

class HomeExtraManager;

/// The guild hall, where the player arrives and meets others.
class HomeUIGuildGroup : public TownPlace {
public:
    enum class BgState : std::uint32_t { Idle, ZoomGuildMaster, ZoomChef, ZoomLobby, Pause };

    HomeUIGuildGroup();
    ~HomeUIGuildGroup() override;
    /// The other players in the hall.
    HomeExtraManager* GetExtraManager() const { return extraManager.Get(); }
    void SuspendExtra();
    void ResumeExtra();

    void OnInitialize() override;
    void OnLoadStart() override;
    bool OnLoading() override;
    void OnLoadFinish() override;
    void OnMain() override;
    void OnFinalize() override;
    void OnStartBgState(std::uint32_t state) override;
    void OnFinishBgState(std::uint32_t state) override;

private:
    engine::Own<HomeExtraManager> extraManager;
    bool isExtraUpdate = false;
};
