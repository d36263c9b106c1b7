#pragma once
// What the controllers of the town's screens have in common. One takes a few lines then:
//
//   class HomeMissionListCtrl : public HomeScreenCtrl<HomeMissionList> {
//   public:
//       HomeMissionListCtrl() : HomeScreenCtrl({.Place = GroupType::Guild, .MainUI = "HomeMissionList",
//                                               .Title = "Msg_Guild_10009700", .Templates = {"UI/Item/ItemSetIcon"}})
//                                               {}
//       void HandOver(HomeMissionList& ui) override { ui.SetIcon(Template("UI/Item/ItemSetIcon")); }
//   };

#include <memory>
#include <string>
#include <vector>

#include "home/town/HomeUIManager.h"
#include "ui/HomeBaseUI.h"
#include "ui/UIControllerBase.h"
#include "ui/UILayer.h"

namespace engine {
class Template;
}

class HomeScreenCtrlBase : public UIControllerBase {
public:
    /// For screens that stand in several places, which then say the state when they enter.
    static constexpr std::uint32_t BgStateOfEntry = ~0u;

    struct Setup {
        GroupType Place = GroupType::None;  // None: wherever the player is
        std::string MainUI;
        std::uint32_t BgState = 0;
        std::string Title;  // the name of its message
        bool HasReturn = true;
        MaskType Mask = MaskType::None;
        /// What else it is made of: names below "UI/Home/", or whole paths.
        std::vector<std::string> Templates;
    };

    GroupType GetGroupType() override { return setup.Place == GroupType::None ? overrideGroupType : setup.Place; }
    std::string GetMainUIName() override { return setup.MainUI; }
    std::uint32_t GetBgState() override { return setup.BgState == BgStateOfEntry ? overrideBgState : setup.BgState; }
    MaskType GetMaskType() override { return setup.Mask; }
    void OnInitializeHeaderSetting() override;
    void OnLoadStart() override;
    bool OnLoading() override;
    void OnInitializeObject() override;
    void OnDelete() override;

protected:
    explicit HomeScreenCtrlBase(Setup setup) : setup(std::move(setup)) {}
    SceneHome* Home() const { return UIManager->GetSceneHome(); }
    /// One of the templates, once the screen has loaded.
    std::shared_ptr<engine::Template> Template(const std::string& name) const;
    /// What the screen still waits for besides its templates, such as an answer of the server.
    virtual bool IsWaiting() { return false; }
    /// Gives the main interface what it needs before its Init.
    virtual void HandOverArguments() {}

    const Setup setup;
};

template <class UI>
class HomeScreenCtrl : public HomeScreenCtrlBase {
protected:
    using HomeScreenCtrlBase::HomeScreenCtrlBase;
    UI* MainUI() const { return static_cast<UI*>(mainUI.Get()); }
    virtual void HandOver(UI& ui) { (void)ui; }

private:
    void HandOverArguments() final { HandOver(*MainUI()); }
};
