#include "battle/menus/buttons/SkillPanel.h"

#include <algorithm>
#include <cmath>

#include "battle/menus/buttons/SkillButton.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Assets.h"
#include "framework/AppManager.h"
#include "ui/LongPressButton.h"
#include "ui/UISelectableAnimation.h"

REGISTER_TEMPLATE("UI/Battle/SkillPaneButton", SkillPaneButton)
REGISTER_TEMPLATE("UI/Battle/SkillContentsPanel", SkillContentsPanel)
REGISTER_TEMPLATE("UI/Battle/SkillContentsPaneProt", SkillContentsPaneProt)
REGISTER_TEMPLATE("UI/Battle/SkillPanel", SkillPanel)

using Quon::UI::UIEventType, Quon::UI::UISelectableAnimation;

static constexpr const char* actionNames[] = {"Normal", "Open", "Close"};

// --- a button

void SkillPaneButton::SetSkillInfo(const Data& action, const Picture& icon, const Picture& name) {
    skillData = action;
    nameText->SetText("");
    for (const auto& [image, picture] : {std::pair(skillImg.Get(), &icon), std::pair(nameImage.Get(), &name)}) {
        image->SetSprite(picture->sprite);
        image->material = picture->material;
        image->SetNativeSize();
    }
}
void SkillPaneButton::SetPushAction(PushAction callback) {
    button->SetPushAction(
        engine::Bind(this, [this, callback] { callback(skillData, skillImg->GetSprite(), nameImage->GetSprite()); }));
}
void SkillPaneButton::SetLongPressAction(LongPressAction callback) {
    button->SetLongPressAction(engine::Bind(this, [this, callback] { callback(skillData); }));
}

// --- the buttons together

void SkillContentsPanelUI::Clear() {
    for (const auto& button : std::exchange(skillPaneButtons, {}))
        if (button) engine::Destroy(button->Object());
}
SkillPaneButton* SkillContentsPanelUI::Find(int number) const {
    const auto index = static_cast<std::size_t>(number);
    return index < skillPaneButtons.size() ? skillPaneButtons[index].Get() : nullptr;
}
void SkillContentsPanelUI::SetSkillPaneButtonInfo(int number, const SkillPaneButton::Data& action,
                                                  const SkillPaneButton::Picture& icon,
                                                  const SkillPaneButton::Picture& name) {
    if (auto* found = Find(number)) found->SetSkillInfo(action, icon, name);
}
void SkillContentsPanelUI::SetSkillPaneButtonPushAction(int number, SkillPaneButton::PushAction callback) {
    if (auto* found = Find(number)) found->SetPushAction(std::move(callback));
}
void SkillContentsPanelUI::SetSkillPaneButtonLongPressAction(int number, SkillPaneButton::LongPressAction callback) {
    if (auto* found = Find(number)) found->SetLongPressAction(std::move(callback));
}

void SkillContentsPanel::SetupSkillPaneButtons(const engine::Template& button, int count) {
    if (columns == 0) columns = std::max(1, static_cast<int>(Object()->Size().x / buttonDistance.x));
    Clear();
    for (int i = 0; i < count; ++i) {
        auto* made = OstravinsBattleUtil::InstantiateObj<SkillPaneButton>(button.Root(), buttonRoot, true);
        made->Object()->SetAnchoredPosition(engine::Vec2(i % columns - columns / 2, i / columns) * buttonDistance);
        skillPaneButtons.push_back(made);
    }
    Object()->SetSizeDelta({0, static_cast<float>(count / columns + 1) * std::abs(buttonDistance.y)});
}

void SkillContentsPaneProt::SetupSkillPaneButtons(const engine::Template& button, int count) {
    if (count >= static_cast<int>(buttonsAnchor.size())) return;
    Clear();
    for (int i = 0; i < count; ++i)
        skillPaneButtons.push_back(
            OstravinsBattleUtil::InstantiateObj<SkillPaneButton>(button.Root(), GetButtonAnchor(i), true));
}
engine::SceneObject* SkillContentsPaneProt::GetButtonAnchor(int number) const {
    const auto index = static_cast<std::size_t>(number);
    return index < buttonsAnchor.size() ? buttonsAnchor[index].Get() : nullptr;
}

// --- the panel

void SkillPanel::OnMade() {
    const auto growTo = [this](const char* name, engine::Vec3 scale) {
        UISelectableAnimation::AnimTarget target{.target = baseObject};
        target.animScale.enable = true;
        target.animScale.scale = scale;
        return UISelectableAnimation::Anime{.name = name, .time = 0.1f, .targets = {target}};
    };
    anime->SetPresets(
        {{.name = actionNames[0]}, growTo(actionNames[1], {1, 1, 1}), growTo(actionNames[2], {0.1f, 0.1f, 1})});
}
void SkillPanel::startAnime(ActionType type, engine::Action onEnd) {
    anime->StartAnime(actionNames[static_cast<std::size_t>(type)], std::move(onEnd));
}
void SkillPanel::stopAnime(ActionType type) {
    anime->StopAnime(UISelectableAnimation::GetID(actionNames[static_cast<std::size_t>(type)]));
}

SkillContentsPanelUI* SkillPanel::SetupContentsPane(const engine::Template& contents) {
    if (skillContentsPaneBase)
        skillContents =
            OstravinsBattleUtil::InstantiateObj<SkillContentsPanelUI>(contents.Root(), skillContentsPaneBase, true);
    return skillContents;
}

void SkillPanel::DoOpen(SkillButton* button) {
    Object()->SetActive(true);
    if (!button || !baseObject) return;
    baseObject->SetPosition(button->Object()->Position());
    baseObject->SetLocalScale({0.1f, 0.1f, 1});
    startAnime(ActionType::Open);
    pushedSkillButton = button;
}

void SkillPanel::DoClose() {
    if (!baseObject) return;
    startAnime(ActionType::Close, engine::Bind(this, [this] { Object()->SetActive(false); }));
    pushedSkillButton = nullptr;
}

/// One touch closes it once, however long it is held.
void SkillPanel::OnUIEvent(const Quon::UI::UIEvent& ev) {
    if (ev.Type() == UIEventType::POINTERUP || ev.Type() == UIEventType::POINTEREXIT) isTouching = false;
    else if (ev.Type() == UIEventType::POINTERDOWN && !std::exchange(isTouching, true)) DoClose();
}

void SkillPanel::OnFrame() { anime->update(Quon::Sys::AppManager::GetLimitedDeltaTime(2)); }
