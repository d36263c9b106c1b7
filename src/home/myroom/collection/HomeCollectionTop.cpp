/*
 * Leads from the first page of the collection book to the list of one kind. Init ties each button
 * to its kind, and a press makes CollectionApi ask the server for what was met. The answer is
 * written into the client's collection, and after that the list screen is opened.
 */
#include "home/myroom/collection/HomeCollectionTop.h"

#include "gameplay_common/MessageText.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

REGISTER_TEMPLATE("UI/Home/HomeCollectionTop", HomeCollectionTop)

using Ostravins::CollectionType;
using namespace Ostravins::WebApi::Home;

void HomeCollectionTop::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    // One row holds a button, its text and its kind together, so a further kind needs its button
    // and a row here.
    const struct {
        FlipButton* button;
        const char* text;
        CollectionType type;
    } buttons[] = {{weapon, "Msg_Collection_10000200", CollectionType::Weapon},
                   {armor, "Msg_Collection_10000300", CollectionType::Armor},
                   {accessary, "Msg_Collection_10000400", CollectionType::Accessary},
                   {battleItem, "Msg_Collection_10000500", CollectionType::ConsumptionItem},
                   {materialItem, "Msg_Collection_10000600", CollectionType::MaterialItem},
                   {monster, "Msg_Collection_10000700", CollectionType::Enemy}};
    for (const auto& entry : buttons) {
        entry.button->SetButtonText(MessageText(entry.text));
        // The kind is copied into the action, because the table is gone by the time a button is
        // pressed.
        entry.button->Setup(engine::Bind(this, [this, type = entry.type] { CollectionApi(type); }));
    }
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void HomeCollectionTop::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void HomeCollectionTop::CollectionApi(CollectionType type) {
    asking.Send<HomeCollectionResponse>(
        this, [type](auto received, auto failed) { Collection({static_cast<std::uint32_t>(type)}, received, failed); },
        [this, type](const HomeCollectionResponse* answer) {
            // Without an answer the collection stays unchanged and the player remains on this
            // page.
            if (!answer) return;
            auto* book = Ostravins::Database::ClientDatabase::MyCollection();
            // Each list is tested by itself, since the answer may leave some out. Storing an
            // absent one would replace what the collection already holds of that kind.
            if (!answer->weapons.IsAbsent()) book->SetCollectionWeapons(answer->weapons);
            if (!answer->armors.IsAbsent()) book->SetCollectionArmors(answer->armors);
            if (!answer->accessories.IsAbsent()) book->SetCollectionAccessories(answer->accessories);
            if (!answer->items.IsAbsent()) book->SetCollectionItems(answer->items);
            if (!answer->materials.IsAbsent()) book->SetCollectionMaterials(answer->materials);
            if (!answer->enemies.IsAbsent()) book->SetCollectionEnemies(answer->enemies);
            // Comes last, so that the new screen does not start before the collection has taken in
            // the answer.
            home->ToCollectionSelect(type);
        },
        nullptr, InputMask::LockType::NoneImage);
}
