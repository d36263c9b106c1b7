#pragma once

#include <string>
#include <vector>

#include "home/town/ListScreenCtrl.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ShopRows.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/ResultRecords.h"

class FlipButton;
class LimitedScrollList;
class UIScrollRectEx;
namespace Tavro::UI {
class SpriteCollection;
}

/// A gacha in the list: its banner, and until when it is offered.
class HomeGachaListItem : public LimitedScrollItem {
public:
    using PushAction = engine::Callback<void(int index)>;
    using DataAction = engine::Callback<void(HomeGachaListItem*)>;

    void Init(int maxItemCount) override;
    void UpdateItem(int index) override;
    void SetFunc(PushAction push, DataAction setData);
    void SetGachaList(engine::SpritePtr sprite, engine::MaterialPtr material, std::uint32_t start, std::uint32_t end);
    PROPERTY(int, Index, 0)

private:
    PART(FlipButton, button);
    PART(engine::Image, banner, "button/");
    PART(engine::Text, durationTime, "durationRoot/");
    PushAction toPushCallback;
    DataAction setDataCallback;
    std::string durationFormat;
};

/// Everything that can be drawn at the moment.
class HomeGachaTop : public HomeBaseUI {
public:
    void Init(SceneHome* home) override;
    void UpdateLogic() override;
    void Finish(SceneHome* home) override;
    void ToPushCallback(int index);
    void SetGachaListData(HomeGachaListItem* listItem);
    LimitedScrollList* ScrollList() const { return gachaScrollList; }
    PROPERTY(Ostravins::WebApi::Container::GachaMenu, GachaMenu)

private:
    PART(UIScrollRectEx, gachaListScrollRect);
    PART(LimitedScrollList, gachaScrollList, "gachaListScrollRect/Viewport/Content");
    PART(HomeGachaListItem, baseGachaListItemObj);
    PART(engine::Text, noneText);
    engine::Ref<SceneHome> homeScene;
    std::vector<Ostravins::Master::GachaNormalSetting> gachaDatas;
    Ostravins::Master::SystemDefinesMaster sysDef;
};

class HomeGachaTopCtrl : public ListScreenCtrl<HomeGachaTop> {
public:
    HomeGachaTopCtrl()
        : ListScreenCtrl({.Place = GroupType::Gacha,
                          .MainUI = "HomeGachaTop",
                          .Title = "Msg_Gacha_10000100",
                          .HasReturn = false}) {}
    void OnLoadStart() override;
    void OnDelete() override;
    void OnBackKey() override;

private:
    bool IsWaiting() override;
    void HandOver(HomeGachaTop& ui) override { ui.SetGachaMenu(gachaMenu); }
    void LoadBanners();

    bool isFinishApi = false, isBannerLoad = false, isBannerLoadFinish = false;
    std::shared_ptr<Tavro::UI::SpriteCollection> bannerSprites;  // the town's: what has come stays
    Ostravins::WebApi::Container::GachaMenu gachaMenu;
};

/// The tutorial's way in: straight to the first gacha that is offered.
class HomeTutorialGachaLoad : public UIControllerBase {
public:
    GroupType GetGroupType() override { return GroupType::Gacha; }
    void OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) override;
    void OnLoadStart() override { Ask(); }
    bool OnLoading() override { return !isFinishApi; }
    void OnMain() override;

private:
    void Ask();
    bool isDone = false, isFinishApi = false;
    Ostravins::WebApi::Container::GachaMenu resGacha;
};
