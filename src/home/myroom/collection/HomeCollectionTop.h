#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;
namespace Ostravins {
enum class CollectionType : int;
}

/// The collection book's first page: one button for each kind of thing. What was met is asked for at each press.
class HomeCollectionTop : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

private:
    void CollectionApi(Ostravins::CollectionType type);

    PART(FlipButton, weapon);
    PART(FlipButton, armor);
    PART(FlipButton, accessary);
    PART(FlipButton, battleItem);
    PART(FlipButton, materialItem);
    PART(FlipButton, monster);
    engine::Ref<SceneHome> home;
    ServerCall asking;
};

class HomeCollectionTopCtrl : public HomeScreenCtrl<HomeCollectionTop> {
public:
    HomeCollectionTopCtrl()
        : HomeScreenCtrl(
              {.Place = GroupType::Common, .MainUI = "HomeCollectionTop", .Title = "Msg_Collection_10000100"}) {}
};
