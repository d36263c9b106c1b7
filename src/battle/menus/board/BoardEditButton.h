#pragma once

#include "battle/menus/buttons/SkillButtonBase.h"

/// An action on the board. What stands on a shortcut already is grey and has a badge.
class BoardEditButton : public SkillButtonBase {
public:
    using LongPressCallback = engine::Callback<void(BoardEditButton*)>;

    void SetSkillLevel(int level, int maxLevel);
    void UpdateNumText();
    void DisableNumText() { numTextTM->SetText(""); }
    void SetGray();
    /// What can't be used stays grey.
    void UnsetGray();
    void Enable(bool isShown) { Object()->SetActive(isShown); }
    void OnReserve() { SetGray(); }
    void OnCancelReserve() { UnsetGray(); }
    void SetDragMode() { SetGray(); }
    void SetNoDragMode() { UnsetGray(); }
    void SetShortCut() { MarkShortCut(true); }
    void UnsetShortCut() { MarkShortCut(false); }
    void SetLongPressCallback(LongPressCallback callback);
    /// Of a skill that an ailment forbids.
    void SealActivate();
    void SealInactivate();

private:
    void MarkShortCut(bool isSet);

    PART(ChangeSpriteImage, levelBg, "button/");
    PART(engine::Text, levelText, "levelBg/");
    PART(engine::Image, setLabel, "button/");
};
