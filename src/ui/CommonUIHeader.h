/*
 * Two components share the work: the title switches between a picture with text and a plain label,
 * and the header around it owns the buttons and the sliding. Screens store their actions in the
 * header, which runs the stored one when its button is pressed. The title's enum values double as
 * picture indices, and the kind of attachment is chosen at compile time by its type.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/HomeHeaderTitleAttachment.h"
#include "ui/SideSlide.h"

class ChangeSpriteImage;
class FlipButton;
class UIMoveController;

// The values up to ClanRoom are picture indices for topTitleLabelImg, so GachaTop picks number 4.
// Normal must stay last, since SetTitle ignores whatever is above it.
enum class CommonHeaderTitle_TitleType : int {
    QuestSelectTop,
    MyRoomTop,
    BlacksmithTop,
    TempleTop,
    GachaTop,
    ShopTop,
    ClanRoom,
    Normal
};
// Passed as the picture index to labelBg: 0 or 1.
enum class CommonHeaderTitle_TitleLabelType : int { Default, Sell };
enum class CommonUIHeader_SortBtnMsgType : int { Sort, Refine };

/// Shows a place's title or a plain text, with at most one attachment below.
class CommonHeaderTitle : public Tavro::CustomBehaviour {
public:
    using TitleType = CommonHeaderTitle_TitleType;
    using TitleLabelType = CommonHeaderTitle_TitleLabelType;

    void Init();
    void ClearAttachment();
    void SetTitle(TitleType type);
    void SetTopLabelType(TitleType type);
    void SetTitleLabelType(TitleLabelType type);
    void SetText(const std::string& value);
    void SetAttachmentActive(bool active);
    template <class T>
    T* ActivateAttachment() {
        // The former attachment is hidden first, so that two kinds don't show at once. Asking for
        // the same kind again hides and reshows it.
        if (activeAttachment) activeAttachment->Hide();
        // The null pointer only carries the type: overload resolution picks the part, and a T
        // without an overload doesn't compile.
        T* attachment = Attachment(static_cast<T*>(nullptr));
        activeAttachment = attachment;
        attachment->Show();
        return attachment;
    }
    template <class T>
    T* GetActiveAttachment() const {
        // Null if the active one is of another kind; one hidden by SetAttachmentActive still
        // counts as active.
        return dynamic_cast<T*>(activeAttachment.Get());
    }

private:
    // A new kind of attachment needs an overload here, a part below and a Hide call in
    // ClearAttachment.
    HomeHeaderSortInfo* Attachment(HomeHeaderSortInfo*) const { return sortInfo; }
    HomeHeaderOstravinsRankInfo* Attachment(HomeHeaderOstravinsRankInfo*) const { return ostravinsRankInfo; }

    PART(engine::SceneObject, topTitleObj);
    PART(ChangeSpriteImage, topTitleLabelImg, "topTitleObj/");
    PART(engine::Text, topTitleText, "topTitleObj/");
    PART(engine::SceneObject, titleObj);
    PART(ChangeSpriteImage, labelBg, "titleObj/");
    PART(engine::Text, text, "titleObj/");
    PART(HomeHeaderSortInfo, sortInfo);
    PART(HomeHeaderOstravinsRankInfo, ostravinsRankInfo);
    engine::Ref<HomeHeaderTitleAttachmentBase> activeAttachment;
};

/// The strip at the top of the home screens: title, return, sort and info. Screens configure it through their header
/// setting; it slides out and in when they change.
class CommonUIHeader : public Tavro::CustomBehaviour {
public:
    using SortBtnMsgType = CommonUIHeader_SortBtnMsgType;
    using TitleType = CommonHeaderTitle_TitleType;
    enum class PositionType : int { Default, Top };

    void Init();
    void HomeInit();
    void Clear();
    CommonHeaderTitle* Title() const { return title; }
    void SetTitleActive(bool isActive, TitleType type);
    void SetReturnButtonActive(bool isActive);
    void SetSortButtonActive(bool isActive);
    void SetInfoButtonActive(bool isActive);
    void SetReturnButtonEnable(bool enable) { SetButtonEnable(returnButton, enable); }
    void SetSortButtonEnable(bool enable) { SetButtonEnable(sortButton, enable); }
    void SetInfoButtonEnable(bool enable) { SetButtonEnable(infoButton, enable); }
    static void SetButtonEnable(FlipButton* btn, bool enable);
    // Replaces the former action. Clear hides the buttons but leaves the three actions in place.
    void SetReturnButtonAction(engine::Action action) { returnAction = std::move(action); }
    void SetSortButtonAction(engine::Action action) { sortAction = std::move(action); }
    void SetInfoButtonAction(engine::Action action) { infoAction = std::move(action); }
    void SetSortBtnMsg(SortBtnMsgType type);
    void InSortButton(float duration, engine::Ease ease);
    void OutSortButton(float duration, engine::Ease ease);
    void ChangeSceneAllObjActive(bool isActive);
    void SetPositionY(PositionType type);

    // Jumps and slides pass the same two lists, so a part keeps its side in all of them.
    void SetSideInStartPosition() { slide.JumpOut(leftSideObjs, rightSideObjs); }
    void SetOriginalPosition() { slide.JumpIn(leftSideObjs, rightSideObjs); }
    void InObjects();
    void OutObjects();
    bool IsAnimaFinish() const { return slide.IsFinished(); }

private:
    PART(CommonHeaderTitle, title);
    PART(FlipButton, returnButton);
    PART(FlipButton, sortButton);
    PART(FlipButton, infoButton);
    PART(UIMoveController, srtBtnMvCtrl, "sortButton");
    PARTS(engine::SceneObject, rightSideObjs);
    PARTS(engine::SceneObject, leftSideObjs);
    engine::Action returnAction, sortAction, infoAction;
    SideSlide slide{0.01};
};
