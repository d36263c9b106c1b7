/*
 * Declares the present box with its rows, its detail window and the controller that feeds it. The
 * controller keeps the server's list and hands it over with the templates, and the box turns it
 * into PresentListData entries, which the rows and the window read. Rows refer to presents by
 * index, so the vectors of the box must be kept in step.
 */
#pragma once

#include "gameplay_common/ServerCall.h"
#include "home/missions/PresentListData.h"
#include "home/missions/RewardListCtrl.h"
#include "ui/DetailWindow.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/ResultRecords.h"

class BaseToggle;
class ChangeSpriteImage;
class FlipButton;
class HelpButton;
class NewMark;
class UIMoveController;
class itemSetIcon;
namespace Ostravins::WebApi::Pbox {
struct PboxReceiveResponse;
}

class HomePresentListItem : public LimitedScrollItem {
public:
    void Show(const PresentListData& present, const SceneHome& home, const engine::Template& iconPrefab);
    void SetOnClickButton(engine::Action callback);
    // Valid only after the first Show, which makes the icon.
    itemSetIcon& Icon() const { return *icon; }

private:
    PART(FlipButton, button, ".");
    PART(engine::SceneObject, iconRoot);
    PART(PresentLevels, levels);
    PART(NewMark, newIcon);
    PART(engine::Text, titleText);
    PART(engine::Text, itemNameText);
    PART(engine::Text, timeText);
    PART(ChangeSpriteImage, stateImage);
    PART(engine::Text, stateText, "stateImage/");
    engine::Ref<itemSetIcon> icon;
};

/// One present in full, or all that were received at once.
class HomePresentBoxDetailWindow : public DetailWindow {
public:
    // Comes before either mode. Calling it again keeps the icon that is already there.
    void Init(const TableContainer& tables, const engine::Template& iconPrefab);
    void SetSingleMode(const PresentListData& present, const itemSetIcon& look, const TableContainer& tables,
                       bool isFirst);
    void SetAllMode(const std::string& received);

private:
    // Both modes end here, so their texts are in place before the window opens.
    void OpenWith(bool isOk);

    PART(engine::Text, title, "rect/");
    PART(engine::SceneObject, singleRoot, "rect/");
    PART(engine::Text, receivedText, "rect/singleRoot/");
    PART(engine::SceneObject, iconRoot, "rect/singleRoot/");
    PART(PresentLevels, levels, "rect/singleRoot/");
    PART(engine::Text, itemName, "rect/singleRoot/");
    PART(engine::Text, singleTitle, "rect/singleRoot/");
    PART(engine::Text, singleDetail, "rect/singleRoot/");
    PART(engine::Text, footerText, "rect/singleRoot/");
    PART(engine::SceneObject, allRoot, "rect/");
    PART(engine::Text, scrollTitle, "rect/allRoot/");
    PART(engine::ScrollRect, scrollView, "rect/allRoot/");
    PART(engine::Text, scrollText, "scrollView/Viewport/Content");
    PART(engine::ContentSizeFitter, scrollSize, "scrollView/Viewport/Content");
    PART(FlipButton, button, "rect/");
    engine::Ref<itemSetIcon> icon;
};

/// What the guild has put aside for the player.
class HomePresentBox : public HomeBaseUI {
public:
    using BoxList = engine::List<Ostravins::WebApi::Container::PboxBody>;
    // Names the tabs. ListSetUp compares this value with IsReceived to choose the presents.
    enum class ReceiveType : int { NotReceive, Received };

    void SetData(std::shared_ptr<engine::Template> icon, std::shared_ptr<engine::Template> row, const BoxList& list);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override { scrollList->UpdateLogic(); }
    void Finish(SceneHome* homeScene) override;
    LimitedScrollList* ScrollList() const { return scrollList; }

private:
    using Answer = Ostravins::WebApi::Pbox::PboxReceiveResponse;

    void ToggleCallback(ReceiveType value);
    void ListSetUp();
    void ShowRow(HomePresentListItem& row, int index);
    // `present` is an index into presentListDatas, not a row number.
    void ShowSingleDialog(std::size_t present, itemSetIcon& look);
    void ToMissions();
    void AllReceive();
    /// Those ids, or all for none. `done` runs only if the server gave them.
    void Receive(const std::vector<std::int64_t>& ids, std::function<void(const Answer&)> done);

    PART(engine::ToggleGroup, tabs);
    PART(BaseToggle, notReceivedTgl, "tabs/");
    PART(BaseToggle, receivedTgl, "tabs/");
    PART(LimitedScrollList, scrollList);
    PART(engine::Text, emptyText);
    PART(HelpButton, helpButton, "emptyText/");
    PART(FlipButton, allReceiveButton);
    // Sits on the same object as the button, so moving it moves the button.
    PART(UIMoveController, allReceiveCtrl, "allReceiveButton");  // away from what was received
    PART(HomePresentBoxDetailWindow, detailWindow);

    engine::Ref<SceneHome> home;
    // Shared ownership keeps the templates alive while the box makes rows and icons from them.
    std::shared_ptr<engine::Template> iconPrefab, rowPrefab;
    // The server's records as handed over. Init reads them only when presentListDatas is empty, so
    // what was received since is not overwritten.
    BoxList boxList{};
    // Its order must not change without a call of ListSetUp, because nowTypeDatas and the taps of
    // the rows hold indexes into it.
    std::vector<PresentListData> presentListDatas;
    std::vector<std::size_t> nowTypeDatas;  // those of the tab
    ReceiveType type = ReceiveType::NotReceive;
    // Single and full receiving share the first call, and the way to the missions has its own.
    ServerCall receive, missions;
};

// Keeps the list between SetPBoxList and HandOver, which copies it into the box.
class HomePresentBoxCtrl : public RewardListCtrl<HomePresentBox> {
public:
    HomePresentBoxCtrl();
    void SetPBoxList(const HomePresentBox::BoxList& value) { plist = value; }

protected:
    void HandOver(HomePresentBox& ui) override;

private:
    HomePresentBox::BoxList plist{};
};
