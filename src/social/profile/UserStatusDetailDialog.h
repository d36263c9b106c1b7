/*
 * Declares the status dialog and the list item that it repeats for the places skills come from.
 * The owner calls Init once, SetStatusDialog whenever the deck or job may have changed, and
 * StatusOpen to show the result. From there the dialog's own buttons move between the pages
 * through the private methods.
 */
#pragma once

#include <array>
#include <tuple>

#include "social/profile/ProfileSkillList.h"
#include "ui/ScalingWindow.h"

class AvatarFace;
class ChangeSpriteImage;
class ElementUIController;
class FlipButton;
class HomeSkillDetailItem;
class HomeUserEquipments;
class ParameterUIController;
class SceneHome;

/// The skills from one place, each with its description.
class SkillDetailListItem : public Tavro::CustomBehaviour {
public:
    // Can be called again on the same item with another kind or number of skills.
    void Set(const SceneHome& home, Ostravins::SkillPlaceType placeType, Ostravins::SkillKind skillKind,
             const std::vector<ProfileSkillList::Skill>& skills);

private:
    PART(engine::LayoutGroup, rootRect, ".");
    PART(engine::ContentSizeFitter, rootSize, ".");
    PART(engine::Text, title);
    // Grows to the longest list shown so far; surplus rows are hidden, not removed.
    std::vector<engine::Ref<HomeSkillDetailItem>> skillDetailListItem;
};

/// All that the player is in his present job: what he is worth, wears and can do.
class UserStatusDetailDialog : public Tavro::CustomBehaviour {
public:
    void Init(SceneHome* homeScene);
    /// As the deck is now, though the server may not know it yet.
    void SetStatusDialog();
    // Shows what SetStatusDialog last wrote and doesn't refresh it.
    void StatusOpen();
    // True on either page, so a caller needn't know which one is up.
    bool IsOpen() const { return statusWindow.IsOpen() || skillWindow.IsOpen(); }

private:
    // The part of SetStatusDialog that depends on the job and not on the dressed user.
    void SetJob();
    void SkillOpen(Ostravins::SkillKind kind);
    void SkillClose();
    void StatusClose();

    PART(engine::SceneObject, statusDialogRect);
    PART(engine::Image, statusBg, "statusDialogRect");
    PART(ChangeSpriteImage, jobIcon, "statusDialogRect/");
    PART(AvatarFace, face, "jobIcon/");
    PART(engine::Text, jobName, "statusDialogRect/");
    PART(engine::Text, nextExpText, "statusDialogRect/");
    PART(engine::Image, expGauge, "statusDialogRect/");
    PART(engine::Text, spName, "statusDialogRect/");
    PART(engine::Text, spValue, "statusDialogRect/");
    PART(engine::Text, subEquipName, "statusDialogRect/");
    PART(engine::Text, subEquipNum, "statusDialogRect/");
    PART(engine::Text, totalParam, "statusDialogRect/");
    PART(engine::Text, totalParamValue, "statusDialogRect/");
    PART(ParameterUIController, paramController, "statusDialogRect/");
    PART(engine::Text, elemText, "statusDialogRect/");
    PART(ElementUIController, elemController, "statusDialogRect/");
    PART(HomeUserEquipments, equipmentParamater, "statusDialogRect/");
    // The index is the bit tested in the job's EquipmentType, so the order of the images matters.
    PARTS(engine::Image, compatibilityImages, "statusDialogRect/");  // a kind of equipment each
    PART(FlipButton, activeBtn, "statusDialogRect/");
    PART(FlipButton, passiveBtn, "statusDialogRect/");
    PART(FlipButton, statusCloseBtn, "statusDialogRect/");

    PART(engine::SceneObject, skillDialogRect);
    PART(engine::Image, skillBg, "skillDialogRect");
    PART(engine::Text, skillDialogTitle, "skillDialogRect/");
    PART(UIScrollRectEx, skillScrollRect, "skillDialogRect/");
    PART(engine::LayoutGroup, content, "skillScrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, contentSize, "skillScrollRect/Viewport/Content");
    PART(engine::Text, skillNotDataText, "skillDialogRect/");
    PART(FlipButton, skillCloseBtn, "skillDialogRect/");

    // Set by Init and used without a check when the pages are filled.
    engine::Ref<SceneHome> home;
    // Written by SetStatusDialog and read by SkillOpen; until the first call they are empty.
    ProfileSkillList::Places activeSkills, passiveSkills;
    // One item per place, indexed by place type and empty until SkillOpen first needs it.
    std::array<engine::Ref<SkillDetailListItem>, std::tuple_size_v<ProfileSkillList::Places>> skillDetailList;
    // SkillOpen and SkillClose close the one window before they open the other.
    ScalingWindow statusWindow, skillWindow;
};
