/*
 * Declares the screen for one page of the collection book and the controller that opens it. The
 * controller is told only a kind and a page id, while the screen takes the page itself together
 * with templates for an equipment model and an enemy. HandOver, which receives the screen, is the
 * point where the two meet.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "home/myroom/collection/CollectionBook.h"
#include "home/town/HomeScreenCtrl.h"

class ChangeImageData;
class ChangeSpriteImage;
class EquipmentModelController;

/// One page of the collection book, with a model of what it is about.
class HomeCollectionDetail : public HomeBaseUI {
public:
    using TemplatePtr = std::shared_ptr<engine::Template>;
    /// Without a page, or with one whose subject is unknown, it stays empty.
    void SetPage(Ostravins::CollectionType type, CollectionPage shown, TemplatePtr equipmentModel, TemplatePtr enemy);
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

private:
    /// False when something is missing.
    bool ShowEquipment();
    bool ShowItem();
    bool ShowEnemy();
    void HideAll();
    bool SetName(const std::string& name, int plate);

    PART(ChangeSpriteImage, background);
    PART(engine::SceneObject, modelRoot);
    PART(engine::SceneObject, enemyModelRoot);
    PART(engine::SceneObject, frontUI);
    // The third argument repeats the name of another part, here frontUI, so renaming that part
    // means changing these strings as well.
    PART(ChangeImageData, pageTitleImages, "frontUI/");
    PART(engine::Text, pageTitleName, "pageTitleImages/");
    PART(engine::Text, number, "frontUI/");
    PART(engine::Image, accIcon, "frontUI/");
    PART(engine::SceneObject, itemRoot, "frontUI/");
    PART(engine::Image, itemIcon, "itemRoot/");
    PART(engine::Text, simpleDesc, "itemRoot/");
    PART(engine::SceneObject, enemyInfoRoot, "frontUI/");
    PART(engine::Text, tribe, "enemyInfoRoot/");
    PART(engine::Text, size, "enemyInfoRoot/");
    PART(engine::Text, habitat, "enemyInfoRoot/");
    PART(engine::Text, description, "frontUI/");
    PART(engine::SceneObject, sourceListRoot, "frontUI/");
    PART(engine::Text, sourceTitle, "sourceListRoot/");
    PART(engine::Text, sourceListText, "sourceListRoot/");

    Ostravins::CollectionType cltType{};
    CollectionPage page;
    // Shared ownership keeps a template alive while the screen holds it, even when the others who
    // held it have let go.
    TemplatePtr modelPrefab, EnemyModelResource;
    engine::Ref<SceneHome> home;
    engine::Ref<EquipmentModelController> equipModelCtrl;
    engine::Ref<engine::SceneObject> enemyModel;
    bool isBossEnemy = false;
};

class HomeCollectionDetailCtrl : public HomeScreenCtrl<HomeCollectionDetail> {
public:
    HomeCollectionDetailCtrl();
    // SceneHome::ToCollectionDetail calls this in the function it gives to EntryUI. It takes just
    // the id, unlike the screen's SetPage, which wants the whole page and both templates.
    void SetPage(Ostravins::CollectionType type, std::uint32_t id);
    void OnLoadStart() override;
    void HandOver(HomeCollectionDetail& ui) override;
    void OnDelete() override;

private:
    Ostravins::CollectionType cltType{};
    // Zero until SetPage has been called.
    std::uint32_t pageId = 0;
    CollectionPage page;
    std::string enemyModelResourceName;
};
