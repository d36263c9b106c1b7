#pragma once

#include <cstdint>

#include "framework/Singleton.h"

namespace Ostravins {
/// Where a story leads when it ends.
enum class AdventureEndActionType : int { None, ToHome, Tutorial };
}  // namespace Ostravins
enum class OstravinsSystemUtil_FacilityAdvType : int;

/// What the scenes hand to one another, within one run unless it says otherwise.
class UserDataContainer : public Tavro::Singleton<UserDataContainer> {
public:
    PROPERTY(std::uint32_t, AdvId, 0)  // the story to play next
    PROPERTY(Ostravins::AdventureEndActionType, AdvEndActionType, Ostravins::AdventureEndActionType::None)
    PROPERTY(OstravinsSystemUtil_FacilityAdvType, HomeReturnType, OstravinsSystemUtil_FacilityAdvType(0))
    PROPERTY(bool, IsTutorialPlaying, false)
    PROPERTY(bool, IsTutorialStarted, false)
    PROPERTY(bool, IsTutorialSequencing, false)
    PROPERTY(bool, IsTutorialBattle, false)
    PROPERTY(bool, IsSkipTutorial, false)
    PROPERTY(bool, isGuideWorldMode, false)
    PROPERTY(bool, IsSkipNews, false)
    PROPERTY(bool, IsCheckJobLv, false)
    PROPERTY(bool, IsTutorialBackKeyEnable, false)
    PROPERTY(std::int64_t, HomeRoutineConnectTicks, 0)
    PROPERTY(bool, IsDeliveryRefused, false)  // the server kept back what was paid

public:
    /// A world that has opened, until the town's top screen announces it: at the next start, if the game is closed on
    /// the pages after the victory.
    std::uint32_t ReleaseWorldId() const;
    void SetReleaseWorldId(std::uint32_t id);

    /// Another player may follow, and his tutorial begins anew.
    void ResetTutorial() {
        SetIsTutorialPlaying(false);
        SetIsTutorialStarted(false);
        SetIsTutorialSequencing(false);
        SetIsTutorialBattle(false);
        SetisGuideWorldMode(false);
        SetIsSkipNews(false);
        SetIsTutorialBackKeyEnable(false);
    }
};
