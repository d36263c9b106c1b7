#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "battle/hud/palette/BattleActionDatas.h"
#include "battle/menus/board/BoardEditButton.h"

class BoardEditUI;
class SpriteScriptableObject;
class UIScrollRectEx;

/// A part of the action board.
class BoardEditUIArea : public Tavro::CustomBehaviour {
public:
    using Buttons = std::span<const engine::Ref<BoardEditButton>>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    virtual ~BoardEditUIArea() = default;
    /// Marks what stands on one of these. Only the number counts, not the kind.
    void CheckShortcut(Buttons shortCutButtons);
    void SetShortcut(const BattleActionButtonData& checkData);
    void UnsetShortcut(const BattleActionButtonData& checkData);
    void SetSeal(bool isActive) { isSeal = isActive; }
    void SetSilence(bool isActive) { isSilence = isActive; }
    /// Shows what an ailment forbids.
    void ChangeSeal();

protected:
    virtual Buttons AllButtons() const = 0;
    bool IsBlocked(const BattleActionButtonData& data) const;
    void ShowSeal(BoardEditButton& button) const;

private:
    bool isSeal = false, isSilence = false;
};

/// All skills, in rows of five.
class BoardEditUISkillArea : public BoardEditUIArea {
public:
    void Init();
    void SetSkillIcons(const BattleActionButtonDatas& skillDatas, const SpriteTable& sprites,
                       const BoardEditButton::LongPressCallback& longPressCallback);
    void EnableScrollView(bool isEnabled);

private:
    static constexpr int SkillIconXNum = 5;
    static constexpr float SkillIconWidth = 78, SkillIconHeight = 100, SkillIconAdjustScale = 0.6f;
    Buttons AllButtons() const override { return skillButtons; }

    PART(UIScrollRectEx, skillScrollView);
    std::vector<engine::Ref<BoardEditButton>> skillButtons;
};

/// The items that the player carries.
class BoardEditUIItemArea : public BoardEditUIArea {
public:
    void SetItemIcons(const BattleActionButtonDatas& itemDatas, const SpriteTable& sprites,
                      const BoardEditButton::LongPressCallback& longPressCallback);

private:
    static constexpr float ItemIconAjustScale = 0.66f;
    Buttons AllButtons() const override { return itemButtons; }

    PARTS(BoardEditButton, itemButtons);
};

/// The four shortcuts, and how they are arranged now.
class BoardEditUIShortCutArea : public BoardEditUIArea {
public:
    using ShortCuts = std::array<BattleActionShortCutData, BattleActionDatas::ShortCutNum>;

    void SetShortCutIcons(BoardEditUI& rootUI, const BattleActionButtonDatas& skillList,
                          const BattleActionButtonDatas& portableList, const ShortCuts& shortCutDatas);
    /// None empties it.
    void SetData(BoardEditUI& rootUI, const SkillButtonBase::Data& sourceData, int index);
    void SwapShortCut(BoardEditUI& rootUI, int dropIndex, int sourceIndex);
    /// The shortcut at that place of the board, which turns grey; -1 for none that can be changed.
    int CheckOnDropIndexChanged(int prevIndex, engine::Vec2 checkPosition);
    const SkillButtonBase::Data& GetShortCutDataByIndex(int index) const { return Button(index).SkillData(); }
    const ShortCuts& GetShortcutDatas() const { return afterShortCutDatas; }
    Buttons GetShortcutButtons() const { return shortCutButtons; }

private:
    Buttons AllButtons() const override { return shortCutButtons; }
    BoardEditButton& Button(int index) const { return *shortCutButtons[static_cast<std::size_t>(index)]; }

    PARTS(BoardEditButton, shortCutButtons);
    ShortCuts afterShortCutDatas;
};

/// A small panel with what an action does.
class BoardEditDetailWindow : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 SpawnAjust{0, 92};  // from the place that it is given

    void Set(const engine::SpritePtr& imageSprite, const engine::MaterialPtr& imageMaterial,
             const engine::SpritePtr& nameSprite, const engine::MaterialPtr& nameMaterial, const std::string& desc);
    void Open(engine::Vec2 pos);
    void Move(engine::Vec2 pos) { Object()->SetAnchoredPosition(pos + SpawnAjust); }
    void Close() { Object()->SetActive(false); }

private:
    PART(engine::Image, image);
    PART(engine::Image, nameImage);
    PART(engine::Text, descText);
};
