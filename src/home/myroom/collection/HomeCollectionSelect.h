/*
 * Declares the list of one kind of collection page, the cell it is made of and the controller that
 * opens it. The kind goes from the controller to the screen in HandOver, and the screen reads the
 * pages and entries for it in Init. The screen matches pages with entries and looks up their rows,
 * while a cell is merely told what to display through one of its four filling methods.
 */
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/Canvas.h"
#include "home/myroom/collection/CollectionBook.h"
#include "home/town/HomeScreenCtrl.h"
#include "ui/LimitedScrollItem.h"

class ChangeSpriteImage;
class LimitedScrollListGrid;
class LongPressButton;
class itemSetIcon;

/// A page of the book in small; blank when the player has not met what it is about.
class HomeCollectionListItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{130, 150};
    void SetTap(engine::Callback<void(int)> action);
    void SetCollectionEquip(engine::SpritePtr sprite, engine::MaterialPtr material, engine::SpritePtr typeSprite,
                            engine::MaterialPtr typeMaterial, std::uint32_t number, int rarity);
    void SetCollectionItem(SceneHome& home, Ostravins::CollectionType type, std::uint32_t itemId, std::uint32_t number,
                           const engine::Template& iconPrefab);
    void SetCollectionEnemy(engine::SpritePtr sprite, engine::MaterialPtr material, std::uint32_t number, bool isBoss);
    void SetNotReleasedButton(std::uint32_t number, bool isEnemy);

    void SetCollectionNumber(std::uint32_t number);

private:
    /// Backgrounds of equipment by its rarity, then of others.
    enum class Look : int { Item = 5, Enemy, Boss, Blank, BlankEnemy };
    // The look reaches the background as a plain number. Enemy is 6, Boss 7, Blank 8 and
    // BlankEnemy 9, while 0 to 4 have no names because they stand for rarities 1 to 5. A new look
    // must therefore not be put before Item.
    void Show(Look look, std::uint32_t number);
    void ShowIcon(engine::SpritePtr sprite, engine::MaterialPtr material);

    PART(LongPressButton, button, ".");
    PART(ChangeSpriteImage, commonBg);
    PART(engine::Image, icon);
    PART(engine::SceneObject, itemRoot);
    PART(engine::Image, equipTypeIcon);
    PART(engine::Text, collectionNumber);
    // Empty until the cell first shows an item, and used again for later ones.
    engine::Ref<itemSetIcon> itemSet;
};

/// All pages of one kind.
class HomeCollectionSelect : public HomeBaseUI {
public:
    using Templates = std::pair<std::shared_ptr<engine::Template>, std::shared_ptr<engine::Template>>;
    // The cell comes first and the item icon second. Both have the same type, so the compiler does
    // not notice when they are swapped.
    void SetTemplates(Templates cellAndIcon) { templates = std::move(cellAndIcon); }
    // Init reads the value, so a later call has no effect on a list that is already filled.
    void SetCltType(Ostravins::CollectionType value) { cltType = value; }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

private:
    void SetCollectionData(HomeCollectionListItem& cell, int index);
    bool ShowRegistered(HomeCollectionListItem& cell, const CollectionPage& page, const CollectionEntry& entry);

    PART(LimitedScrollListGrid, scrollContent);
    Templates templates;
    Ostravins::CollectionType cltType{};
    // The position in this vector is the cell's index, and for blank cells it also gives the
    // number shown.
    std::vector<CollectionPage> collectionDatas;
    // A page whose id is missing here counts as not met.
    std::unordered_map<std::uint32_t, CollectionEntry> userCollectionDatas;  // by page
    engine::Ref<SceneHome> home;
};

class HomeCollectionSelectCtrl : public HomeScreenCtrl<HomeCollectionSelect> {
public:
    HomeCollectionSelectCtrl();
    void SetCltType(Ostravins::CollectionType value) { cltType = value; }
    void HandOver(HomeCollectionSelect& ui) override;

private:
    Ostravins::CollectionType cltType{};
};
