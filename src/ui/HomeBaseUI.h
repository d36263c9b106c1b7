#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/SideSlide.h"
#include "ui/Visit.h"

class FlipButton;
class HomeEquipParamater;
class LimitedScrollList;
class SceneHome;
class UIControllerBase;
class UIScrollRectEx;
enum class CommonHeaderTitle_TitleLabelType : int;
enum class CommonHeaderTitle_TitleType : int;
enum class CommonUIHeader_SortBtnMsgType : int;
enum class HomeHeaderSortInfo_AlignType : int;
namespace Ostravins {
struct BaseParameter;
enum class EquipGroup : int;
}  // namespace Ostravins

/// Base of every home screen's main interface: its side objects slide out and in, and its header calls go through the
/// controller that owns it, so that the header can be restored.
class HomeBaseUI : public Visited {
public:
    static constexpr float canvasRefarenceResolutionX = SideSlide::Distance;
    using Objects = SideSlide::Objects;

    virtual void Init(SceneHome* homeScene) = 0;
    virtual void UpdateLogic() = 0;
    virtual void Finish(SceneHome* homeScene) = 0;
    virtual void SetHeaderProfileActive();
    virtual void OpenWindow(engine::SceneObject* window) { window->SetAnchoredPosition({0, 0}); }
    virtual void CloseWindow(engine::SceneObject* window, bool isEffectActive);
    virtual void DialogSetParent(SceneHome* homeScene);
    virtual void ScrollMaskSetParent(SceneHome* homeScene);
    virtual void SetScrollMask(SceneHome* homeScene);
    virtual void ButtonActive(FlipButton* button, bool enable);

    void SetController(UIControllerBase* value);
    /// That of the controller, which is new for each entry and goes when the screen leaves the stack.
    engine::Referable* Stay() const override;
    /// Whether a visit lasts while the player is on a screen that he comes back from.
    virtual bool IsVisitedFromAfar() const { return false; }
    /// The screen fills its new parent.
    void SetParent(engine::SceneObject* parent);
    engine::SceneObject* DialogRoot() const { return dialogRoot; }
    engine::SceneObject* ScrollMaskRoot() const { return scrollMaskRoot; }

    void SetIsSidePosition(bool value) { slide.SetIsOut(value); }
    void InObjects(engine::Action callback);
    void OutObjects(engine::Action callback);
    void SetSideInStartPosition() { slide.JumpOut(leftSideObj, rightSideObj); }
    void SetOriginalPosition() { slide.JumpIn(leftSideObj, rightSideObj); }
    void AddLeftSideObjects(const Objects& objects) { Add(leftSideObj, objects); }
    void RemoveLeftSideObjects(const Objects& objects) { Remove(leftSideObj, objects); }
    void AddRightSideObjects(const Objects& objects) { Add(rightSideObj, objects); }
    void RemoveRightSideObjects(const Objects& objects) { Remove(rightSideObj, objects); }

    /// The rows of a recycling list change their order as it scrolls: those that it shows now slide instead of
    /// `scrollItems`, which takes them.
    void ChangeSideOutOrder(const LimitedScrollList& list, Objects& scrollItems);
    /// Fits a list and its mask between the objects that mark their edges.
    static void SetScrollListSize(engine::SceneObject* maskRect, engine::SceneObject* scrollRect,
                                  const engine::SceneObject* maskTop, const engine::SceneObject* scrollTop,
                                  const engine::SceneObject* maskBottom, const engine::SceneObject* scrollBottom);
    static float GetVerticalNomalizePos(const UIScrollRectEx& scroll);
    /// The eleven rows of an equipment's parameter panel.
    static void SetParamater(Ostravins::EquipGroup group, const std::vector<engine::Ref<HomeEquipParamater>>& rows,
                             const Ostravins::BaseParameter& now, const Ostravins::BaseParameter& next,
                             const Ostravins::BaseParameter& max);

    void SetHeaderTitleActive(bool active, CommonHeaderTitle_TitleType type);
    void SetHeaderReturnActive(bool active);
    void SetHeaderUIActive(bool active);
    void SetHeaderSortActive(bool active);
    void SetHeaderInfoActive(bool active);
    void SetHeaderAttachmentActive(bool active);
    void SetHeaderSortEnable(bool enable);
    void SetHeaderTitleMsg(const std::string& msg);
    void SetHeaderTitleLabelType(CommonHeaderTitle_TitleLabelType type);
    void SetHeaderSortBtnMsg(CommonUIHeader_SortBtnMsgType type);
    void SetHeaderAlignmentType(HomeHeaderSortInfo_AlignType type);
    void SetHeaderSortMsg(const std::string& msg);
    void SetHeaderRefineOn(bool isOn);
    void SetHeaderOstravinsRank(std::uint32_t rank);
    void SetHeaderOstravinsPoint(std::uint32_t point);

protected:
    PARTS(engine::SceneObject, leftSideObj);
    PARTS(engine::SceneObject, rightSideObj);
    PART(engine::SceneObject, dialogRoot, engine::Optional);
    PART(engine::SceneObject, scrollMaskRoot, engine::Optional);
    PART(engine::SceneObject, scrollMaskTop, engine::Optional);
    FIELD(bool, viewLeftUpperPlayerInfo, true);
    engine::Ref<UIControllerBase> controller;

private:
    static void Add(Objects& list, const Objects& added);
    static void Remove(Objects& list, const Objects& removed);
    void Slide(bool out, engine::Action callback);
    SideSlide slide{0.05};
};
