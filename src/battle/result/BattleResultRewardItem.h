#pragma once

#include "battle/result/BattleResultPage.h"
#include "engine/Tween.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;
class itemSetIcon;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct Equipment;
struct Item;
struct SkillRune;
}  // namespace Ostravins::WebApi::Container

/// Something that was won, as an icon that pops in. A press tells more of it.
class BattleResultRewardItem : public LimitedScrollItem {
public:
    using RewardData = BattleResultPage::RewardData;
    struct Details {
        engine::Callback<void(const Ostravins::WebApi::Container::Equipment&)> equipment;
        engine::Callback<void(const Ostravins::WebApi::Container::Item&, Ostravins::RewardCategory)> item;
        engine::Callback<void(const Ostravins::WebApi::Container::SkillRune&)> rune;
    };

    using LimitedScrollItem::Init;
    void Init(const engine::Template* iconTemplate);
    /// A negative amount leaves the one that stands there.
    void SetItem(const BattleResultRewardPanel& panel, int amount, std::uint32_t id, Ostravins::RewardCategory category,
                 const std::string& name, bool isOnece, bool isBgActive);
    void SetButtonCallback(Details details);
    void SetCallback(engine::Callback<RewardData(int index)> dataFunc, BattleResultRewardPanel& panel);
    void UpdateItem(int index) override;
    /// One after the other by their index.
    void Open(int index, engine::Action callback);
    void SkipOpenAction();
    bool IsSkip() const { return isSkip; }
    engine::SceneObject* ItemRect() const { return itemRect; }

private:
    void ShowDetail(const Details& details) const;

    PART(engine::SceneObject, bg);
    PART(FlipButton, btn);
    PART(engine::SceneObject, itemRect);
    PART(engine::CanvasGroup, itemGroup, "itemRect");  // leaves presses to the button
    PART(engine::SceneObject, itemRoot, "itemRect/");
    PART(engine::Text, itemAmountText, "itemRect/");
    PART(engine::Text, itemName, "itemRect/");
    engine::Ref<itemSetIcon> item;
    RewardData data;
    engine::Callback<RewardData(int)> getItemDataFunc;
    engine::Ref<BattleResultRewardPanel> brrp;
    engine::TweenHandle sequense;
    bool isSkip = false;  // its pop-in is over
};
