#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/RewardUtil.h"
#include "gameplay_common/ServerCall.h"
#include "ui/OpenWindow.h"
#include "webapi/PlayerRecords.h"

class ChangeImageData;
class ChangeSpriteImage;
class FlipButton;
class SpriteScriptableObject;
class TableContainer;
class itemSetIcon;
namespace Ostravins {
enum class ItemCategory : int;
}

/// Tells all of one item, skill rune or reward. A screen makes it once; each set-up shows something else in it.
class HomeItemDetailPopup : public Tavro::CustomBehaviour {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    virtual ~HomeItemDetailPopup() = default;
    virtual void Open();
    virtual void Close();
    bool IsOpen() const { return isOpen; }
    void OnBackKey();

    // --- these open it, if there is such a thing
    /// Storage screens show how many the player owns, others `itemNum`.
    void SetItemDetail(std::uint32_t itemId, const TableContainer& table, const SpriteTable& spriteImage,
                       Ostravins::ItemCategory category, bool isStorage, std::uint32_t itemNum);
    void SetMaterialItem(std::uint32_t itemId, const TableContainer& table, const SpriteTable& spriteImage,
                         bool isStorage, std::uint32_t itemNum);
    /// With where it can be found. What the player never had is only hinted at.
    void SetItemDetailWithUnknownCheck(const TableContainer& container, std::uint32_t itemId,
                                       Ostravins::RewardCategory category, bool isUnknown,
                                       const SpriteTable& spriteImage);
    /// The callback gets the rune as it is when the window is closed.
    void SetSkillRune(const SkillRune& srune, const TableContainer& table, const SpriteTable& spriteImage,
                      engine::Callback<void(const SkillRune&)> callback);

    // --- in a battle
    void InitBattle(engine::Action discardCallback, bool isViewOnly);
    void SetBattleReward(const TableContainer& tableContainer, const SpriteTable& itemSprite,
                         const SpriteTable& equipTypeSprite, const RewardUtil::RewardData& rewardData);

    void OnMade();

private:
    enum class Kind : int { Consumable, Material, Special, SkillRune, Equipment };

    void SetItem(std::uint32_t itemId, const TableContainer& table, const SpriteTable& spriteImage, Kind kind,
                 const engine::List<Ostravins::WebApi::Container::Item>& owned, std::uint32_t itemNum, bool isStorage,
                 bool hasLimit);
    void SetKind(Kind kind);
    void SetIcon(const std::string& name, const SpriteTable& sprites, bool isRune);
    void ShowWithoutLock();
    void OnLockToggle();
    void LockApi(bool isLock);
    bool IsLocked() const { return srune.flags & 1; }

    PART(engine::SceneObject, bgRect);
    PART(ChangeSpriteImage, bg, "bgRect/");
    PART(ChangeSpriteImage, nameBg, "bgRect/");
    PART(engine::Text, nameText, "bgRect/");
    PART(ChangeImageData, itemIconImage, "bgRect/");
    PART(engine::SceneObject, itemIconRoot, "bgRect/");
    PART(engine::SceneObject, runeRect, "bgRect/");
    PART(ChangeSpriteImage, runeIcon, "runeRect/");
    PART(engine::Text, possessionText, "bgRect/");
    PART(engine::Text, descText, "bgRect/");
    PART(engine::SceneObject, sourceListRoot, "bgRect/");
    PART(engine::Text, sourceTitle, "sourceListRoot/");
    PART(engine::Text, sourceListText, "sourceListRoot/");
    PART(engine::Toggle, lockButton, "bgRect/");
    PART(engine::Text, lockText, "lockButton/");
    PART(FlipButton, closeButton, "bgRect/");
    PART(engine::SceneObject, battleButtonRoot, "bgRect/");
    PART(FlipButton, battleCloseBtn, "battleButtonRoot/");
    PART(FlipButton, battleDiscardBtn, "battleButtonRoot/");
    engine::Ref<itemSetIcon> itemIcon;
    SkillRune srune;
    ServerCall locking;
    engine::Action closeCallback;
    OpenWindow open;
    bool isOpen = false;
    bool isInit = false;  // a toggle that is only being set sends nothing
};
