/*
 * Declares the panels that show a skill rune before and after a change, and the popup that sets
 * two of them with an arrow between and asks for a yes or no. The rune storage calls Init with the
 * panel template and its pattern cell, then Setup with both runes and the two actions, then Open.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class FlipButton;
class SceneHome;
class SkillRuneListItem;
namespace engine {
class Template;
}

/// A rune with what it does and where it fits.
class HomeSkillRuneSmallDetail : public Tavro::CustomBehaviour {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;
    // Setup and SetChangeUI both take it, so a panel can be given another role without being
    // filled again.
    enum class ChangeType : int { None, Before, After };
    enum class UIColorType : int { Gray, Green };

    void Setup(SceneHome* home, const SkillRune& rune, ChangeType changeType,
               const SkillRuneListItem* baseSkillRuneListItemObj);
    void SetChangeUI(ChangeType type);
    void ChangeUIColor(UIColorType type);

private:
    PARTS(ChangeSpriteImage, changeSpriteList);
    PART(ChangeSpriteImage, runeNameBg);
    PART(engine::SceneObject, titleBg);
    PART(engine::Text, titleText, "titleBg/");
    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, runeName);
    PART(engine::Text, runeDesc);
    engine::Ref<SkillRuneListItem> runeListItem;
};

/// Asks before a rune is put into a slot, changed for another, or taken out.
class HomeSkillRuneChangePopup : public Tavro::CustomBehaviour {
public:
    using SkillRune = Ostravins::WebApi::Container::SkillRune;

    // Setup has to run first, since the runes and the actions come in there and not here.
    virtual void Open(engine::Action callback);
    virtual void Close(engine::Action callback);
    // The storage calls it again at each entry with the same hidden cell, so repeated calls have
    // to be fine.
    void Init(const engine::Template& baseSkillRuneSmallDetailObj, SkillRuneListItem* baseSkillRuneListItem);
    /// A rune without `srAid` is none.
    void Setup(SceneHome* home, const SkillRune& prevRune, const SkillRune& nextRune, engine::Action okAction,
               engine::Action cancelAction);

private:
    void Confirm(const SkillRune& nextRune, const engine::Action& okAction, const engine::Action& cancelAction);

    PART(engine::Image, background);
    PART(engine::CanvasGroup, canvas);
    PART(engine::LayoutGroup, panels, "canvas/");
    PART(engine::Image, arrow, "panels/");
    PART(engine::Text, message, "canvas/");
    PART(FlipButton, cancelButton, "canvas/");
    PART(FlipButton, okButton, "canvas/");
    FIELD(float, tweenDuration, 0.2f);

    engine::Ref<SceneHome> home;
    // Belongs to the storage, which keeps it inactive as the pattern for its list cells.
    engine::Ref<SkillRuneListItem> baseSkillRuneListItemObj;
    engine::Ref<HomeSkillRuneSmallDetail> prevRuneSmallDetail, nextRuneSmallDetail;
    engine::TweenHandle fading;
    InputMask::Lock lock;
    engine::Action cancel;
    OpenWindow open;
    bool isOpen = false;
};
