#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

class FlipButton;
class HomeShopPack;
class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct LoginPackageBonus;
}

/// A pack that was bought once and gives something each day.
class HomeLoginPackBonus : public Tavro::CustomBehaviour {
public:
    using Prefab = std::shared_ptr<engine::Template>;

    void SetResolutionScale(float scale);
    void Init(SceneHome* home, const Prefab& packPrefab, const Prefab& itemSetPrefab);
    /// To be looked at, or with today's reward, which was just taken. The callback runs when it has closed.
    void SetUp(const Ostravins::WebApi::Container::LoginPackageBonus& data, engine::Action onClosedCallback,
               bool isView);
    void UpdateLogic();

private:
    void SetGetItemData(const Ostravins::WebApi::Container::LoginPackageBonus& data);
    void GetItemOpen();
    void GetItemClose();

    PARTS(engine::SceneObject, scaleObj);
    PART(engine::SceneObject, packRoot);
    PART(engine::SceneObject, getRoot);
    PART(engine::Image, getBg, "getRoot/");
    PART(engine::SceneObject, iconRoot, "getBg/");
    PART(engine::Text, getTitle, "getBg/");
    PART(engine::Text, getWord, "getBg/");
    PART(engine::Text, getWarning, "getBg/");
    PART(FlipButton, getCloseBtn, "getBg/");
    engine::Ref<SceneHome> home;
    engine::Ref<HomeShopPack> pack;
    engine::Ref<itemSetIcon> icon;
    ScalingWindow getWindow;
};
