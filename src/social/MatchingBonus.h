#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/LimitedScrollItem.h"
#include "ui/ScalingWindow.h"

class FlipButton;
class LimitedScrollList;
class ResultAnim;
class SpriteScriptableObject;
class TableContainer;
class itemSetIcon;
namespace engine {
class Template;
}
namespace Ostravins {
enum class IconCategory : int;
namespace Master {
struct ItemSetData;
}
namespace WebApi::Container {
struct MatchingPoint;
}
}  // namespace Ostravins

/// Where the widgets of the matching bonus find tables and pictures.
struct MatchingSource {
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    engine::Ref<TableContainer> container;
    const engine::Template* iconPrefab = nullptr;
    engine::Callback<SpriteTable(Ostravins::IconCategory)> getSprite;

    itemSetIcon* MakeIcon(engine::SceneObject* root) const;
    /// The first entry of the set. False, and nothing changes, when there is no such set.
    bool Show(std::uint32_t itemSetId, itemSetIcon* icon, Ostravins::Master::ItemSetData& row, int& quantity) const;
};

/// What playing with others gives each day or each week: a reward at each of these points.
struct MatchingLadder {
    std::vector<std::uint16_t> MPoint;
    std::vector<std::uint32_t> ItemSetDataId;

    MatchingLadder() = default;
    MatchingLadder(const TableContainer& tables, bool isDayily, std::uint32_t id);
    std::uint32_t Max() const { return MPoint.empty() ? 0 : MPoint.back(); }
};

/// One reward on the way.
class ResultMatchingItem : public Tavro::CustomBehaviour {
public:
    void SetUp(std::uint32_t itemSetId, const MatchingSource& source);
    /// How many points it waits at.
    void SetNeed(std::uint32_t points);
    /// It was received before.
    void SetGetAnimDone();
    /// It is received now.
    void GetAnim();
    void Finish() { SetGet(false); }
    PROPERTY(float, Point, 0)  // where on the way, 0 to 1
    PROPERTY(bool, IsGet, false)

private:
    void SetGet(bool isGet);

    PART(engine::SceneObject, iconRoot);
    PART(engine::Text, numText);
    PART(engine::Image, mask);
    PART(engine::Text, numMask);  // over the mask
    PART(engine::Text, needText);
    PART(ResultAnim, getStamp);
    engine::Ref<itemSetIcon> icon;
};

/// How far the player has come today, or this week.
class MatchinBonus : public Tavro::CustomBehaviour {
public:
    using MatchingPoint = Ostravins::WebApi::Container::MatchingPoint;
    void SetUpDayily(const MatchingPoint& before, const MatchingPoint& after, const MatchingSource& source);
    void SetUpWeekly(const MatchingPoint& before, const MatchingPoint& after, const MatchingSource& source);
    void SetDetailBtn(const engine::Callback<void(bool isDayily)>& openDetail);
    /// From the points before to those after.
    void PageAction(engine::Action callback);
    void HomeFinish();

private:
    void SetUp(std::uint32_t before, std::uint32_t after, std::uint32_t ladderId, const MatchingSource& source);
    void Draw(float points);

    PART(engine::Text, nowPointText);
    PART(engine::Text, nowPoint);
    PART(engine::Text, nextPointText);
    PART(engine::Text, nextPoint);
    PART(FlipButton, detailBtn);
    PART(engine::ScrollRect, scroll);
    PART(engine::SceneObject, strip, "scroll/Viewport/Content/");
    PART(engine::Slider, pointSlider, "strip/");
    PARTS(ResultMatchingItem, bonusItems, "strip/");
    MatchingLadder ladder;
    bool isDayily = false;
    float beforeP = 0, afterP = 0;
};

class ResultMatchingBonus : public Tavro::CustomBehaviour {
public:
    void SetUp(const Ostravins::WebApi::Container::MatchingPoint& before,
               const Ostravins::WebApi::Container::MatchingPoint& after, const MatchingSource& source);
    void PageAction(engine::Action callback);
    /// Its rewards are put away.
    void HomeFinish();
    engine::Callback<void(bool isDayily)> OpenDetailCallback;

private:
    PART(MatchinBonus, dayilyBonus);
    PART(MatchinBonus, weeklyBonus);
};

class MatchingDetailItem : public LimitedScrollItem {
public:
    void SetUp(const MatchingLadder& ladder, std::uint32_t nowPoint, const MatchingSource& source);
    void UpdateItem(int index) override;

private:
    PART(engine::Text, title);
    PART(engine::Text, word);
    PART(engine::SceneObject, iconRoot);
    PART(engine::SceneObject, stamp);
    engine::Ref<itemSetIcon> itemSet;
    MatchingLadder ladder;
    MatchingSource source;
    std::uint32_t nowPoint = 0;
};

/// All rewards of the day or the week.
class MatchingDetailWindow : public Tavro::CustomBehaviour {
public:
    void OnInit(MatchingSource source);
    void Open(bool isDayily);
    void Close(engine::Action callback);
    void UpdateLogic();
    PROPERTY(engine::Action, CloseCallback)

private:
    void Fill(bool isDayily);

    PART(engine::SceneObject, bg);
    PART(engine::Text, title, "bg/");
    PART(engine::Text, nowPointText, "bg/");
    PART(engine::Text, nowPoint, "bg/");
    PART(engine::Text, warningText, "bg/");
    PART(LimitedScrollList, scrollList, "bg/");
    PART(MatchingDetailItem, listItem, "bg/");
    PART(FlipButton, closeBtn, "bg/");
    ScalingWindow window;
    MatchingSource source;
};
