#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "masterdata/ItemRows.h"

class SceneHome;
class itemSetIcon;
namespace engine {
class Template;
}

/// One reward of the login bonus: a day of a week, today's box, or what many logins give.
class HomeLoginBonusItem : public Tavro::CustomBehaviour {
public:
    using ItemSetData = Ostravins::Master::ItemSetData;

    void Setup(const ItemSetData& itemSet, int index, const SceneHome* home, const engine::Template& iconPrefab);
    void SetAvciveName(bool active) { itemName->Object()->SetActive(active); }
    /// There is no reward on that day.
    void SetNoneMask() { Object()->SetActive(false); }
    void SetSelectFrame(bool active) { select->SetActive(active); }
    /// Stamped as received.
    void SetGetIcon();
    /// The stamp comes down after that time, and then the callback runs.
    void IconGetAction(float delay, engine::Action callback);
    void PopIcon();
    bool IsActive() const { return Object()->IsActiveSelf(); }
    PROPERTY(std::string, ItemName)
    PROPERTY(std::uint32_t, Num, 0)
    PROPERTY(ItemSetData, ItemSet)
    PROPERTY(bool, IsGetAnimEnd, false)

private:
    PART(engine::SceneObject, select);
    PART(engine::Text, day);
    PART(engine::SceneObject, itemSetRoot);
    PART(engine::Text, itemName);
    PART(engine::Text, num);
    PART(engine::Image, maskImage);
    PART(engine::SceneObject, maskRect, "maskImage");
    engine::Ref<itemSetIcon> icon;
};

/// The seven days of one week.
class HomeLoginBonusWeekPanel : public Tavro::CustomBehaviour {
public:
    PARTS(HomeLoginBonusItem, Items);
    PART(engine::Text, WeekTerm);
};
