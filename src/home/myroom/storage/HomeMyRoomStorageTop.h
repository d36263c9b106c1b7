/*
 * Declares the storage menu screen and the controller that enters it. The screen does its work in
 * Init and has no per-frame logic.
 */
#pragma once

#include "engine/Canvas.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;
enum class BoxCategory : int;

/// A button for each of the player's storage boxes, with how full it is.
class HomeMyRoomStorageTop : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome*) override { SetOriginalPosition(); }

private:
    // `name` is a message id, not the finished text. `held` may exceed the box's capacity, which
    // SetBox looks up itself from `box`.
    void SetBox(FlipButton* button, engine::Text* count, const char* name, BoxCategory box, std::uint32_t held);

    PART(FlipButton, weaponButton);
    // Each count text lies beneath its button in the template, hence the path.
    PART(engine::Text, weaponCount, "weaponButton/");
    PART(FlipButton, armorButton);
    PART(engine::Text, armorCount, "armorButton/");
    PART(FlipButton, accessoryButton);
    PART(engine::Text, accessoryCount, "accessoryButton/");
    PART(FlipButton, runeButton);
    PART(engine::Text, runeCount, "runeButton/");
    PART(FlipButton, itemButton);
    PART(engine::Text, itemCount, "itemButton/");
    PART(FlipButton, specialButton);
};

class HomeMyRoomStorageTopCtrl : public HomeScreenCtrl<HomeMyRoomStorageTop> {
public:
    HomeMyRoomStorageTopCtrl();
};
