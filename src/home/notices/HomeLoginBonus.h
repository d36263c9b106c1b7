#pragma once

#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"
#include "webapi/PlayerRecords.h"
#include "webapi/ProgressRecords.h"

class FlipButton;
class HomeLoginBonusItem;
class HomeLoginBonusWeekPanel;
class ResultAnim;
class SceneHome;
namespace engine {
class Template;
}
namespace Ostravins::Master {
struct ItemSetData;
struct LoginBonus;
}  // namespace Ostravins::Master

/// The daily login bonus. On arrival today's day is stamped and its reward shown, then what many logins give, and on
/// the last day the next week. The system menu shows the same window without any of that.
class HomeLoginBonus : public Tavro::CustomBehaviour {
public:
    using LoginBonus = Ostravins::WebApi::Container::LoginBonus;
    using LoginData = Ostravins::WebApi::Container::LoginData;
    using Week = Ostravins::WebApi::Container::WeeklyLoginBonus;
    using Weeks = engine::List<Week>;
    using ItemSetData = Ostravins::Master::ItemSetData;
    /// A fraction ends in the middle of a week.
    enum class LoginCategory : int { Nomal = 1, Fraction = 3 };
    enum class ViewState : int { NowWeek, TotalItem, NextWeek, TotalPanel, Finish, Tweening };

    void SetResolutionScale(float scale);
    /// The panels of both weeks, once.
    void CreateWeeks(const engine::Template& weekPrefab);
    void Init(SceneHome* homeScene, std::shared_ptr<engine::Template> itemSetPrefab,
              const engine::Template& shinePrefab, const engine::Template& glitterPrefab);
    /// Opens it. The callback runs when it begins to close, or at once if there is nothing to show.
    void Setup(const LoginBonus& bonus, const LoginData& data, const Weeks& weekly, engine::Action onClosedCallback);
    /// The week as it stands, for the system menu.
    void SetupSystemMenu(const LoginBonus& bonus, const LoginData& data, const Weeks& weekly);
    void SetButtonActive(bool active);
    /// On to the next page, as the page's button does.
    void OnBackKey();

private:
    static constexpr std::uint32_t burstId = 1100760, stampId = 1100750;
    static constexpr float canvasSizeX = 1280, duration = 0.2f;

    bool IsCheckLast(const LoginBonus& bonus) const;
    bool FindWeek(std::uint32_t lbID, Ostravins::Master::LoginBonus& row) const;
    void SetWeekData(const Ostravins::Master::LoginBonus& login, const Week& weekly, HomeLoginBonusWeekPanel* week);
    void SetTotalData(const LoginData& data, bool isNext);
    /// The days up to there are stamped, and the one after `today` is framed.
    void MarkDays(std::size_t received, std::size_t today);
    void OpenBonus(std::size_t today);
    void SetGetItem(const ItemSetData& itemSet);
    void PlaySound(std::uint32_t id);
    void ShowTotalItem();
    void SlideWeekPanel();
    void SlideTotalPanel();
    void Finish();
    engine::Action ThenView(ViewState state);

    PARTS(engine::SceneObject, scaleObj);
    PART(engine::Image, background);
    PART(engine::SceneObject, bonusPanel);
    PART(engine::SceneObject, NowWeekRoot, "bonusPanel/");
    PART(HomeLoginBonusWeekPanel, NowWeek, "bonusPanel/NowWeekRoot/", engine::Optional);
    PART(engine::Text, totalTitle, "bonusPanel/");
    PART(engine::Text, nowTotalText, "bonusPanel/");
    PART(engine::Text, nextTotalText, "bonusPanel/");
    PART(engine::Text, totalRewardText, "bonusPanel/");
    PART(HomeLoginBonusItem, totalItem, "bonusPanel/");
    PART(engine::Text, totalItemName, "bonusPanel/");
    PART(FlipButton, nowWeekButton, "bonusPanel/");
    PART(engine::SceneObject, nextWeekRect);
    PART(engine::Text, nextWeekTableText, "nextWeekRect/");
    PART(engine::SceneObject, NextWeekRoot, "nextWeekRect/");
    PART(HomeLoginBonusWeekPanel, NextWeek, "nextWeekRect/NextWeekRoot/", engine::Optional);
    PART(FlipButton, nextWeekButton, "nextWeekRect/");
    PART(engine::SceneObject, getRect);
    PART(engine::SceneObject, shineRoot, "getRect/");
    PART(HomeLoginBonusItem, getItem, "getRect/");
    PART(engine::SceneObject, glitterRoot, "getRect/");
    PART(engine::Text, itemName, "getRect/");
    PART(engine::SceneObject, nextTotalPage);
    PART(engine::SceneObject, nextTotalRect, "nextTotalPage/");
    PART(engine::Text, nextTotalTitle, "nextTotalPage/nextTotalRect/");
    PART(HomeLoginBonusItem, nextTotalItem, "nextTotalPage/nextTotalRect/");
    PART(engine::Text, nextTotalWord, "nextTotalPage/nextTotalRect/");
    PART(FlipButton, nextTotalButton, "nextTotalPage/nextTotalRect/");

    engine::Ref<SceneHome> home;
    std::shared_ptr<engine::Template> itemPrefab;
    engine::Ref<ResultAnim> getShineAnim, getGlitterAnim;
    engine::Vec3 nextWeekPos{0, 0, 0};
    bool isLastDay = false;        // the next week follows
    bool isNextTotalDisp = false;  // today's login is one that gives something more
    engine::Action closedCallback;
    OpenWindow open;
    ViewState curViewState = ViewState::Finish;
};
