#pragma once

#include <cstdint>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;
class FunctionRestrictionManager;

/// Six buttons to the places of the town. One is usable when its feature is released and the present screen allows it.
class HomeUIFooter : public Tavro::CustomBehaviour {
public:
    enum class ButtonFlg : std::uint8_t {
        None = 0,
        Guild = 1,
        MyRoom = 2,
        Blacksmith = 4,
        Temple = 8,
        Gacha = 16,
        Shop = 32,
        All = 255
    };

    void Init();
    void SetFooterActive(ButtonFlg flags);
    void SetButtonLock(const FunctionRestrictionManager& frMng);
    void SetNewsBatch();
    void SetTempleNewBatch(bool isActive);
    void UpdateView();
    void OnFrame();

    FlipButton* ToAdventure() const { return toAdventure; }
    FlipButton* ToMyRoom() const { return toMyRoom; }
    FlipButton* ToBlacksmith() const { return toBlacksmith; }
    FlipButton* ToTemple() const { return toTemple; }
    FlipButton* ToGacha() const { return toGacha; }
    FlipButton* ToFriend() const { return toFriend; }

private:
    PART(FlipButton, toAdventure);
    PART(FlipButton, toMyRoom);
    PART(FlipButton, toBlacksmith);
    PART(FlipButton, toTemple);
    PART(FlipButton, toGacha);
    PART(FlipButton, toFriend);  // leads to the shop
    PART(engine::Text, templeBatch, "toTemple/badge/");
    PART(engine::SceneObject, blacksmithLockImage, "toBlacksmith/");
    PART(engine::SceneObject, templeLockImage, "toTemple/");
    PART(engine::SceneObject, shopLockImage, "toFriend/");
    std::uint8_t lockFlg = 0, activeFlg = 255;
    std::uint32_t shownChanges = 0;
};
