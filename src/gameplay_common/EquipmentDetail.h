/*
 * Declares the page for a single piece of equipment, and a small component that shows the picture
 * of an equipment type. The page is set up from a SceneHome, from a SceneBattleResult, or from
 * tables, sprites and a status list handed in directly. It keeps its own Equipment, and the
 * private helpers draw from one master row passed to them by reference. UpdateLogic is called
 * while the page is up, and OnBack or Finish ends it.
 */
#pragma once

#include "engine/List.h"
#include "gameplay_common/EquipmentViewBase.h"
#include "gameplay_common/ServerCall.h"

class ChangeImageData;
class ChangeSpriteImage;
class EquipSkillDetailDialog;
class EquipmentModelController;
class FrontCanvasManager;
class SceneBattleResult;
class SceneHome;
class WearableMark;
namespace Ostravins {
class DeckManager;
class EquipRarityDefineMng;
class SubEquipManager;
// Naming the underlying type lets the enum be passed by value here without its full definition.
// Both declarations must agree on int.
enum class EquipmentType : int;
namespace Master {
struct EquipList;
}
}  // namespace Ostravins

/// One piece of equipment on a whole page, with its model. Its screen steps it each frame and ends it with OnBack or
/// Finish.
class EquipmentDetail : public EquipmentViewBase {
public:
    static constexpr const char *EquipDetailUIName = "EquipmentDetailUI",
                                *InfoButtonUIName = "EquipmentDetailInfoButtonUI",
                                *EquipSkillDetailName = "EquipSkillDetailDialog";
    using EquipmentAction = engine::Callback<void(const Equipment&)>;
    // The five members share one type, so an initialiser that lists them in the wrong order still
    // compiles. Keep the order when adding a table, or change the places that fill the struct by
    // position.
    struct SpriteTables {
        SpriteTable equipIcon, skillIcon, accessory, jobIcon, equipTypeIcon;
    };

    /// Once, after it was made.
    void Init();
    /// In the town.
    void Setup(SceneHome* home, const Equipment& shown, EquipmentAction callback, bool isCreateModel);
    /// After a battle.
    void SetUpResult(SceneBattleResult& scene, const Equipment& shown, EquipmentAction callback, bool isCreateModel);
    void Setup(const Equipment& shown, TableContainer& tables, bool isCreateModel, const SpriteTables& sprites,
               const engine::List<std::int32_t>& sruneStatus, EquipmentAction callback);
    void IsBackground(bool isActive);
    void IsLockButton(bool isActive);
    // This callback takes no argument, unlike the EquipmentAction of the setups, which is handed
    // the piece.
    void SetReturnCallback(engine::Action callback, bool isBackBtn);
    void UpdateLogic();
    void OnBack();
    void Finish();
    void LockApi(bool isLock);

private:
    using EquipList = Ostravins::Master::EquipList;
    void SetLockButtonImg();
    // The row is passed in rather than looked up from the member equipment, so row and equipment
    // must belong to the same piece.
    void SetTexts(const EquipList& row);
    void CreateModel(bool isCreateModel, const EquipList& row, const SpriteTable& accessories);
    void ShowJobs(const EquipList& row, const SpriteTable& jobIcons);
    void ShowComposite(const EquipList& row, const Ostravins::EquipRarityDefineMng& rules);
    void SetSkill(const EquipList& row, const SpriteTable& skillIcons);
    void SetFrontCanvas(FrontCanvasManager* canvas);
    void WakeUpUI();

    PART(engine::Image, bg);
    PART(FlipButton, backBtn);
    PART(FlipButton, returnButton);
    PART(engine::SceneObject, leftObj);
    PART(engine::SceneObject, rightObj);
    PART(engine::Text, equipDesc);
    PART(ChangeImageData, pageTitleImages);
    PART(FlipButton, lockButton);
    PART(ChangeSpriteImage, lockButtonImg, "lockButton/");
    PART(engine::Text, lockButtonText, "lockButton/");
    PART(engine::SceneObject, jobPictogramIconRoot);
    PART(engine::Image, jobPictogramIcon, "jobPictogramIconRoot/");
    PART(engine::SceneObject, modelRoot);
    PART(engine::Image, accImg);
    PART(engine::SceneObject, frontUI);
    PART(engine::Text, statusTitle);
    PART(engine::SceneObject, runeSlotRoot);
    PART(ChangeSpriteImage, typeIcon);
    PART(engine::Text, typeName);
    PART(WearableMark, wearable);
    PART(engine::SceneObject, upgradeRoot);
    PART(engine::SceneObject, awakeRoot);
    PART(engine::SceneObject, expGaugeRoot);
    PART(engine::Slider, expGauge, "expGaugeRoot/");
    PART(engine::SceneObject, infoBtnRoot);

    engine::Ref<TableContainer> container;
    Equipment equipment;
    // Members are destroyed in reverse order, so the Ref in deckMng below goes before the manager
    // owned here. Keep this one declared first.
    engine::Own<Ostravins::DeckManager> ownDeckMng;  // where no town has one
    engine::Ref<Ostravins::DeckManager> deckMng;
    engine::Ref<Ostravins::SubEquipManager> subEquipMng;
    std::vector<engine::Ref<engine::Image>> jobPictogramIconObjects;
    // Shared ownership keeps the template loaded at least as long as the page holds it.
    std::shared_ptr<engine::Template> skillIconResources;
    engine::Ref<EquipmentModelController> equipModelCtrl;
    engine::Ref<EquipSkillDetailDialog> esDialog;
    engine::Ref<FrontCanvasManager> frontCanvasMng;
    EquipmentAction backCallback;
    bool isSetup = false, isModelSetup = false, isModelLightRotation = false;
    int pages = 0;  // a fade-in that ends late must not wake the next page
    // Declared before leaving, so on destruction the input lock is let go first and this call
    // after it.
    ServerCall locking;
    InputMask::Lock leaving;  // held when he has pressed "Back" before the answer
};

/// A picture that stands for a type of equipment.
class EquipmentDetailImage : public Tavro::CustomBehaviour {
public:
    void SetImage(Ostravins::EquipmentType type);

private:
    PART(ChangeSpriteImage, image, ".");
};
