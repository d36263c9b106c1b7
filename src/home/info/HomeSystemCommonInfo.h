#pragma once

#include "home/town/ListScreenCtrl.h"
#include "ui/LimitedScrollItem.h"

class FlipButton;

class HomeSystemCommonInfoItem : public LimitedScrollItem {
public:
    void Setup(const std::string& text, engine::Action action);

private:
    PART(FlipButton, button);
};

/// Terms, credits and rights; or where the game tells its news.
class HomeSystemCommonInfo : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome*) override {}
    void CommonInfoInit();
    void NewsInit();
    void ToCredit();
    void ToCopywriter();
    void ToTwitter();
    void ToYouTube();
    LimitedScrollList* ScrollList() const { return scrollList; }
    PROPERTY(bool, IsCommonInfo, false)

private:
    struct Entry {
        const char* label;
        engine::Action action;
    };
    void FillList(const char* title, std::vector<Entry> entries);

    PART(HomeSystemCommonInfoItem, baseButton);
    PART(LimitedScrollList, scrollList);
    engine::Ref<SceneHome> home;
};

class SystemHomeCommonInfoCtrl : public ListScreenCtrl<HomeSystemCommonInfo> {
public:
    SystemHomeCommonInfoCtrl()
        : ListScreenCtrl(
              {.Place = GroupType::Common, .MainUI = "HomeSystemCommonInfo", .Title = "Msg_System_10000601"}) {}
    PROPERTY(bool, IsCommonInfo, false)

private:
    void HandOver(HomeSystemCommonInfo& ui) override { ui.SetIsCommonInfo(IsCommonInfo()); }
};
