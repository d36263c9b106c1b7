/*
 * Declares a list screen of clans to join, its row type, and the controller that loads the clans.
 * The controller and the screen each keep a clan list and a server call of their own: the
 * controller searches, the screen joins. The controller overrides HandOver to pass things to the
 * screen.
 */
#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "home/clan/ClanScreen.h"
#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/SocialRecords.h"

/// A clan that the player could join.
class HomeClanSearchListItem : public LimitedScrollItem {
public:
    void ClanDataSet(const Ostravins::WebApi::Container::ClanList& clan, engine::Action onJoin);

private:
    PART(engine::Image, background);
    PART(engine::Text, clanName);
    PART(engine::Text, menberNum);
    PART(engine::Text, greeting);
    PART(FlipButton, joinBtn);
};

/// The clans there are.
class HomeClanSearch : public ClanScreen {
public:
    using ClanList = engine::List<Ostravins::WebApi::Container::ClanList>;

    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scroll->UpdateLogic(); }
    LimitedScrollList* ScrollList() const { return scroll; }
    // Only stores the list and redraws nothing itself.
    void SetClanList(const ClanList& list) { clanList = list; }
    PROPERTY(engine::Action, SearchAction)

public:
    void ShowClans();

private:
    void NoneActive();
    void SearchAgain();
    void OnJoin(std::uint32_t clAid);
    void OnJoinCallback();

    PART(LimitedScrollList, scroll);
    PART(engine::Image, nonePanel);
    // The prefix places this text under nonePanel, so it shows or hides with the panel.
    PART(engine::Text, noneText, "nonePanel/");
    PART(FlipButton, researchBtn);
    ClanList clanList;
    ServerCall join;
};

class HomeClanSearchCtrl : public ClanScreenCtrl<ListScreenCtrl<HomeClanSearch>> {
public:
    HomeClanSearchCtrl();
    void OnLoadStart() override;

protected:
    // Waiting depends on the search alone; the screen's join call has no say in it.
    bool IsWaiting() override { return search.IsWaiting(); }
    void HandOver(HomeClanSearch& ui) override;

private:
    void ClanSearch();

    HomeClanSearch::ClanList clanList;
    ServerCall search;
};
