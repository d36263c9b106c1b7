#include "ui/HomeBaseUI.h"

#include <algorithm>

#include "gameplay_common/BaseParameter.h"
#include "gameplay_common/EquipmentType.h"
#include "home/blacksmith/parts/HomeEquipParamater.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"
#include "ui/LimitedScrollItem.h"
#include "ui/LimitedScrollList.h"
#include "ui/UIControllerBase.h"
#include "ui/UIScrollRectEx.h"

namespace {
CommonUIHeader& Header() { return *CommonUI::Instance()->CommonHeader(); }
}  // namespace

void HomeBaseUI::SetHeaderProfileActive() {
    CommonUI::Instance()->Header()->SetPlayerInfoActive(viewLeftUpperPlayerInfo);
}

void HomeBaseUI::CloseWindow(engine::SceneObject* window, bool isEffectActive) {
    (void)isEffectActive;
    window->SetAnchoredPosition({canvasRefarenceResolutionX, 0});
}

void HomeBaseUI::DialogSetParent(SceneHome* homeScene) {
    if (dialogRoot) homeScene->DialogSetParent(dialogRoot);
}
void HomeBaseUI::ScrollMaskSetParent(SceneHome* homeScene) {
    if (scrollMaskRoot) homeScene->ScrollMaskSetParent(scrollMaskRoot);
}
void HomeBaseUI::SetScrollMask(SceneHome* homeScene) {
    if (scrollMaskTop) homeScene->SetScrollMask(scrollMaskTop);
}

void HomeBaseUI::ButtonActive(FlipButton* button, bool enable) { CommonUIHeader::SetButtonEnable(button, enable); }

void HomeBaseUI::SetController(UIControllerBase* value) { controller = value; }
engine::Referable* HomeBaseUI::Stay() const { return controller; }

void HomeBaseUI::SetParent(engine::SceneObject* parent) {
    engine::SceneObject* own = Object();
    own->SetParent(parent, false);
    own->SetAnchoredPosition({0, 0});
    own->SetLocalScale({1, 1, 1});
    own->SetLocalPosition({0, 0, 0});
    own->SetSizeDelta({0, 0});
}

void HomeBaseUI::InObjects(engine::Action callback) {
    if (slide.IsOut()) Slide(false, std::move(callback));
    else callback();
}
void HomeBaseUI::OutObjects(engine::Action callback) {
    if (!slide.IsOut()) Slide(true, std::move(callback));
    else callback();
}

void HomeBaseUI::Slide(bool out, engine::Action callback) {
    if (leftSideObj.empty() && rightSideObj.empty()) {
        slide.SetIsOut(out);
        return callback();
    }
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    slide.Slide(this, leftSideObj, rightSideObj, out, engine::Bind(this, [lock, callback] {
                    lock->Release();
                    callback();
                }));
}

void HomeBaseUI::Add(Objects& list, const Objects& added) { list.insert(list.end(), added.begin(), added.end()); }

void HomeBaseUI::Remove(Objects& list, const Objects& removed) {
    if (removed.size() > list.size()) return;
    std::erase_if(list, [&](engine::SceneObject* object) {
        return std::find(removed.begin(), removed.end(), object) != removed.end();
    });
}

void HomeBaseUI::ChangeSideOutOrder(const LimitedScrollList& list, Objects& scrollItems) {
    RemoveLeftSideObjects(scrollItems);
    const auto& rows = list.ScrollItems();
    for (std::size_t i = 0; i < std::min(rows.size(), scrollItems.size()); ++i) scrollItems[i] = rows[i]->Object();
    AddLeftSideObjects(scrollItems);
}

void HomeBaseUI::SetScrollListSize(engine::SceneObject* maskRect, engine::SceneObject* scrollRect,
                                   const engine::SceneObject* maskTop, const engine::SceneObject* scrollTop,
                                   const engine::SceneObject* maskBottom, const engine::SceneObject* scrollBottom) {
    const auto fit = [](engine::SceneObject* rect, const engine::SceneObject* top, const engine::SceneObject* bottom) {
        rect->SetSizeDelta({0, (top->LocalPosition().y - bottom->LocalPosition().y) / rect->LocalScale().y});
    };
    const engine::Vec2 top = scrollTop->AnchoredPosition();
    scrollRect->SetAnchoredPosition({top.x, top.y - maskTop->AnchoredPosition().y});
    fit(scrollRect, scrollTop, scrollBottom);
    fit(maskRect, maskTop, maskBottom);
}

float HomeBaseUI::GetVerticalNomalizePos(const UIScrollRectEx& scroll) {
    return std::clamp(scroll.Normalized().y, 0.0f, 1.0f);
}

void HomeBaseUI::SetParamater(Ostravins::EquipGroup group, const std::vector<engine::Ref<HomeEquipParamater>>& rows,
                              const Ostravins::BaseParameter& now, const Ostravins::BaseParameter& next,
                              const Ostravins::BaseParameter& max) {
    using Value = std::int32_t Ostravins::BaseParameter::*;
    using P = Ostravins::BaseParameter;
    static constexpr Value base[] = {&P::Str, &P::Def, &P::Int, &P::Tec, &P::Cri};
    static constexpr Value attacks[] = {
        &P::FireAttack, &P::WaterAttack, &P::WindAttack, &P::EarthAttack, &P::LightAttack, &P::DarkAttack};
    static constexpr Value resists[] = {
        &P::FireResist, &P::WaterResist, &P::WindResist, &P::EarthResist, &P::LightResist, &P::DarkResist};
    const bool isWeapon = group == Ostravins::EquipGroup::Weapon;
    constexpr std::size_t baseRows = std::size(base), lastNumber = 3;  // after it come parts of a hundred
    for (std::size_t i = 0; i < std::min(rows.size(), baseRows + std::size(attacks)); ++i) {
        const bool isBase = i < baseRows;
        const Value value = isBase ? base[i] : isWeapon ? attacks[i - baseRows] : resists[i - baseRows];
        // Only elements show what changes.
        rows[i]->Setup(now.*value, (isBase ? now : next).*value, max.*value, i > lastNumber ? "{0}%" : "{0}");
    }
}

// Through the controller, which keeps the value for when the screen resumes; without one straight to the header.
#define HEADER_CALL(call, direct) \
    if (controller) controller->call; \
    else direct

void HomeBaseUI::SetHeaderTitleActive(bool active, CommonHeaderTitle_TitleType type) {
    HEADER_CALL(SetHeaderTitleActive(active, type), Header().SetTitleActive(active, type));
}
void HomeBaseUI::SetHeaderReturnActive(bool active) {
    HEADER_CALL(SetHeaderReturnActive(active), Header().SetReturnButtonActive(active));
}
void HomeBaseUI::SetHeaderUIActive(bool active) {
    SetHeaderTitleActive(active, CommonHeaderTitle::TitleType::Normal);
    SetHeaderReturnActive(active);
}
void HomeBaseUI::SetHeaderSortActive(bool active) {
    HEADER_CALL(SetHeaderSortActive(active), Header().SetSortButtonActive(active));
}
void HomeBaseUI::SetHeaderInfoActive(bool active) {
    HEADER_CALL(SetHeaderInfoActive(active), Header().SetInfoButtonActive(active));
}
void HomeBaseUI::SetHeaderAttachmentActive(bool active) {
    HEADER_CALL(SetHeaderAttachmentActive(active), Header().Title()->SetAttachmentActive(active));
}
void HomeBaseUI::SetHeaderSortEnable(bool enable) {
    HEADER_CALL(SetHeaderSortEnable(enable), Header().SetSortButtonEnable(enable));
}
void HomeBaseUI::SetHeaderTitleMsg(const std::string& msg) {
    HEADER_CALL(SetHeaderTitleMsg(msg), Header().Title()->SetText(msg));
}
void HomeBaseUI::SetHeaderTitleLabelType(CommonHeaderTitle_TitleLabelType type) {
    HEADER_CALL(SetHeaderTitleLabelType(type), Header().Title()->SetTitleLabelType(type));
}
void HomeBaseUI::SetHeaderSortBtnMsg(CommonUIHeader_SortBtnMsgType type) {
    HEADER_CALL(SetHeaderSortBtnMsg(type), Header().SetSortBtnMsg(type));
}

#define ATTACHMENT_CALL(Info, call, direct) \
    if (controller) controller->call; \
    else if (auto* info = Header().Title()->GetActiveAttachment<Info>()) info->direct

void HomeBaseUI::SetHeaderAlignmentType(HomeHeaderSortInfo_AlignType type) {
    ATTACHMENT_CALL(HomeHeaderSortInfo, SetHeaderAlignmentType(type), SetAlignType(type));
}
void HomeBaseUI::SetHeaderSortMsg(const std::string& msg) {
    ATTACHMENT_CALL(HomeHeaderSortInfo, SetHeaderSortMsg(msg), SetSortText(msg));
}
void HomeBaseUI::SetHeaderRefineOn(bool isOn) {
    ATTACHMENT_CALL(HomeHeaderSortInfo, SetHeaderRefineOn(isOn), SetRefineActive(isOn));
}
void HomeBaseUI::SetHeaderOstravinsRank(std::uint32_t rank) {
    ATTACHMENT_CALL(HomeHeaderOstravinsRankInfo, SetHeaderOstravinsRank(rank), SetRank(rank));
}
void HomeBaseUI::SetHeaderOstravinsPoint(std::uint32_t point) {
    ATTACHMENT_CALL(HomeHeaderOstravinsRankInfo, SetHeaderOstravinsPoint(point), SetPoint(point));
}
