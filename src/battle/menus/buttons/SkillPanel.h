#pragma once

#include <any>
#include <vector>

#include "battle/hud/palette/BattleActionButtonData.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/UIControl.h"

class LongPressButton;
class SkillButton;
namespace engine {
class Template;
}
namespace Quon::UI {
class UISelectableAnimation;
}

/// One of the skills on offer.
class SkillPaneButton : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{100, 100};
    using Data = std::shared_ptr<BattleActionButtonData>;
    using PushAction =
        engine::Callback<void(const Data&, const engine::SpritePtr& icon, const engine::SpritePtr& name)>;
    using LongPressAction = engine::Callback<void(const Data&)>;
    struct Picture {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
    };

    void SetSkillInfo(const Data& action, const Picture& icon, const Picture& name);
    void SetPushAction(PushAction callback);
    void SetLongPressAction(LongPressAction callback);

private:
    PART(LongPressButton, button, ".");
    PART(engine::Image, skillImg);
    PART(engine::Text, nameText);
    PART(engine::Image, nameImage);
    Data skillData;
};

/// How the buttons of a panel lie. A number that has no button is ignored.
class SkillContentsPanelUI : public Tavro::CustomBehaviour {
public:
    virtual ~SkillContentsPanelUI() = default;
    virtual void SetupSkillPaneButtons(const engine::Template& button, int count) = 0;
    void SetSkillPaneButtonInfo(int number, const SkillPaneButton::Data& action, const SkillPaneButton::Picture& icon,
                                const SkillPaneButton::Picture& name);
    void SetSkillPaneButtonPushAction(int number, SkillPaneButton::PushAction callback);
    void SetSkillPaneButtonLongPressAction(int number, SkillPaneButton::LongPressAction callback);

protected:
    void Clear();
    std::vector<engine::Ref<SkillPaneButton>> skillPaneButtons;

private:
    SkillPaneButton* Find(int number) const;
};

/// In rows.
class SkillContentsPanel : public SkillContentsPanelUI {
public:
    void SetupSkillPaneButtons(const engine::Template& button, int count) override;

private:
    PART(engine::SceneObject, buttonRoot);
    FIELD(engine::Vec2, buttonDistance, 110, -110);
    int columns = 0;  // before the panel takes the height of its rows
};

/// At fixed places, of which one stays free.
class SkillContentsPaneProt : public SkillContentsPanelUI {
public:
    void SetupSkillPaneButtons(const engine::Template& button, int count) override;
    engine::SceneObject* GetButtonAnchor(int number) const;

private:
    PARTS(engine::SceneObject, buttonsAnchor);
};

/// Opens at a skill button with other skills, and closes at the next touch.
class SkillPanel : public Quon::UI::UIPane {
public:
    enum class ActionType : int { Normal, Open, Close };

    SkillContentsPanelUI* SetupContentsPane(const engine::Template& contents);
    void DoOpen(SkillButton* button);
    void DoClose();
    SkillButton* PushedSkillButton() const { return pushedSkillButton; }
    void startAnime(ActionType type, engine::Action onEnd = nullptr);
    void stopAnime(ActionType type);

    void OnMade();
    void OnFrame();
    void OnUIEvent(const Quon::UI::UIEvent& ev) override;

private:
    PART(Quon::UI::UISelectableAnimation, anime, ".");
    PART(engine::SceneObject, baseObject);
    PART(engine::SceneObject, skillContentsPaneBase, "baseObject/");
    engine::Ref<SkillContentsPanelUI> skillContents;
    engine::Ref<SkillButton> pushedSkillButton;
    bool isTouching = false;
};
