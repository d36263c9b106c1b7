#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/QuestType.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;
class HomeMyRoomEquipPartsButton;
class HomeMyRoomEquipPartsChangeUI;
class HomeUIMyRoomGroup;
class UIMoveController;

/// The deck of the player's job: what he wears, the runes in it, and the way to the sub-equipment. He stands in the
/// middle, dressed as the deck says.
class HomeMyRoomEquip : public HomeBaseUI {
public:
    using EquipParts = Ostravins::EquipParts;
    using TemplatePtr = std::shared_ptr<engine::Template>;

    void SetTemplates(TemplatePtr equipmentIcon, TemplatePtr skillRuneIcon);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

    /// The deck, or its runes.
    PROPERTY(bool, IsDispType, true)
    void SetDisp(float duration);
    /// Out of the way of the player's model, and back.
    void MoveUIAction();

private:
    static constexpr float actionDuration = 0.2f;
    static constexpr int SubEquipMoleculeSize = 24, SubEquipDenominatorSize = 17;

    bool IsNotEquipped(EquipParts parts) const;
    void SetEquipmentData();
    void SetAccessoryButton();
    void ChangeEquipment(EquipParts parts);
    void OnChangedEquipment(EquipParts parts);
    void ChangeHacsEnable();
    void CreateDeckModelData();
    void AskRuneReset(const char* question, engine::Action reset);
    void ResetEquipPartsSkillRune(EquipParts parts);
    void ShowChangedRunes();
    void SetRuneResetAllButton();
    void SetRuneButtonLock(bool isLock);
    void SetSubEquipButtonLock(bool isLock);
    void OpenEquipPartsButton(float duration);
    void CloseEquipPartsButton(float duration);
    void InitMovingUIPos(float duration);

    PART(engine::Image, grayOutMask);
    PART(engine::SceneObject, rightUiRoot);
    PARTS(HomeMyRoomEquipPartsButton, accessorys, "rightUiRoot/");
    PART(UIMoveController, rightUiRootMoveCtrl, "rightUiRoot");
    PART(engine::SceneObject, equipmentRoot);  // its runes lie over the accessories
    PARTS(HomeMyRoomEquipPartsChangeUI, equipments, "equipmentRoot/");
    PART(UIMoveController, equipRootMoveCtrl, "equipmentRoot");
    PART(FlipButton, subEquipButton);
    PART(engine::Text, subEquipSetCount, "subEquipButton/");
    PART(engine::Image, subEquipLockImage, "subEquipButton/");
    PART(FlipButton, runeSetButton);
    PART(engine::Image, runeSetLockImage, "runeSetButton/");
    PART(UIMoveController, runeSetBtnMoveCtrl, "runeSetButton");
    PART(FlipButton, runeResetAllButton);
    PART(UIMoveController, runeResetAllBtnMoveCtrl, "runeResetAllButton");

    TemplatePtr EquipmentIconResource, SkillRuneIconResource;
    engine::Ref<SceneHome> home;
    engine::Ref<HomeUIMyRoomGroup> uiGroup;
    bool isShowUI = true;
    bool isHacesEnabled = true;    // the head part is drawn
    bool isChangedHacs = false;    // another one was chosen: it is to be seen
    bool isSetSruneCheck = false;  // another job's deck holds runes
};

class HomeMyRoomEquipCtrl : public HomeScreenCtrl<HomeMyRoomEquip> {
public:
    HomeMyRoomEquipCtrl();
    PROPERTY(bool, IsDispType, true)
    /// The lobby that the player came from and goes back to.
    void SetRelayData(Ostravins::QuestPlayMode lobbyMode) { playMode = lobbyMode; }

    void OnLoadStart() override;
    void HandOver(HomeMyRoomEquip& ui) override;
    void OnEnterAnimateStart() override;
    void OnEnterAnimateFinish() override;
    void OnExitAnimateFinish() override;
    void OnDelete() override;
    void OnBackKey() override;
    void OnTutorialEvent(std::uint32_t eventNo) override;

private:
    bool IsFromLobby() const { return playMode.has_value(); }
    static bool IsRoomJoined();
    void SetupChat();
    void PlayerClickAction();
    void ReturnToLobby();

    std::optional<Ostravins::QuestPlayMode> playMode;
};
