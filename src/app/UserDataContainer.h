#pragma once

#include <cstdint>

#include "framework/Singleton.h"

namespace Ostravins {
/// Where a story leads when it ends.
enum class AdventureEndActionType : int { None, ToHome, Tutorial };
}  // namespace Ostravins
enum class OstravinsSystemUtil_FacilityAdvType : int;

/// Flags that the scenes hand to one another within one run. Nothing here is stored.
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
    PROPERTY(std::uint32_t, ReleaseWorldId, 0)  // announced by the town's top screen
    PROPERTY(std::int64_t, HomeRoutineConnectTicks, 0)
    PROPERTY(bool, IsDeliveryRefused, false)  // the server kept back what was paid

public:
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
