#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/AnimSynchroManager.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/ItemRows.h"
#include "ui/DetailWindow.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/ProgressRecords.h"

class FlipButton;
class LimitedScrollListGrid;
class ResultAnim;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
class itemSetIcon;

/// A medal as the profile shows it: one that its player doesn't have says nothing of itself.
struct ProfileMedalsList_MedalData {
    std::uint8_t MedalID = 0;
    engine::SpritePtr Sprite;
    engine::MaterialPtr Material;
    std::string Name, Desc;
    bool isCleared = false, isUntaken = false;
    Ostravins::Master::ItemSetData ItemSet{};
};

class ProfileMedalItem : public LimitedScrollItem {
public:
    void UpdateView(const ProfileMedalsList_MedalData& medal, AnimSynchroManager& glows);
    /// Without an action it can't be pressed.
    void SetTap(engine::Action action);

private:
    PART(FlipButton, button, ".");
    PART(engine::ClipPlayer, effAnimation);  // shines behind the medal
    PART(engine::Image, icon);
    PART(engine::Text, nameText);
    PART(engine::Text, untakenText);
};

/// One medal with its reward, which is taken here.
class ProfileMedalDialog : public DetailWindow {
public:
    void Init(engine::Action take);
    void Setup(const SceneHome* home, const ProfileMedalsList_MedalData& medal);
    /// Its reward was taken.
    void UpdateView();

private:
    void TakeBtnCallback();

    PART(engine::Text, titleText, "rect/");
    PART(ResultAnim, effAnim, "rect/");  // behind a medal that was won
    PART(engine::Image, effLight, "rect/effAnim");
    PART(engine::Image, icon, "rect/");
    PART(engine::Text, descText, "rect/");
    PART(engine::Text, rewardText, "rect/");
    PART(engine::SceneObject, rewardIconRoot, "rect/");
    PART(engine::Text, valueText, "rect/");
    PART(engine::Image, takedIcon, "rect/");
    PART(FlipButton, takeButton, "rect/");
    PART(FlipButton, closeButton, "rect/");
    engine::Action takeCallback;
    engine::Ref<itemSetIcon> rewardIcon;
    engine::TweenHandle stamping;
};

/// All medals there are.
class ProfileMedalsList : public Tavro::CustomBehaviour {
public:
    using MedalData = ProfileMedalsList_MedalData;
    using Medals = engine::List<Ostravins::WebApi::Container::Medal>;

    static std::vector<MedalData> MakeMedalDatas(const TableContainer& container, const Medals& userMedals,
                                                 const std::shared_ptr<SpriteScriptableObject>& icons);

    /// With a town, the player looks at his own ones there and takes his rewards.
    void Init(const TableContainer& container, const Medals& userMedals,
              const std::shared_ptr<SpriteScriptableObject>& icons, SceneHome* home);
    LimitedScrollListGrid* ScrollList() const { return scrollList; }
    bool IsOpenDialog() const { return dialog->IsOpen(); }
    void CloseDialog() { dialog->Close(); }

private:
    static const Ostravins::WebApi::Container::Medal* FindApiMedalData(const Medals& userMedals, std::uint32_t id);
    void UpdateAllItemView();
    void OnItemTap(std::size_t index);
    void CallGetRewardApi();

    PART(engine::Text, titleText);
    PART(LimitedScrollListGrid, scrollList);
    PART(ProfileMedalDialog, dialog);
    std::vector<MedalData> medalDatas;
    std::size_t shownMedal = 0;  // in the dialog
    engine::Ref<SceneHome> home;
    AnimSynchroManager effAnimSynchroManager;
    ServerCall reward;
};
