/*
 * Fills the room's storage menu: Init wires each button to the screen it opens, reads how much the
 * account holds, and gives the five counted boxes a held/capacity text through SetBox. Amounts
 * held come from the client database, while capacities are looked up per box category inside
 * SetBox. It all happens once, in Init, so the figures stay as they were on entry until Init runs
 * again.
 */
#include "home/myroom/storage/HomeMyRoomStorageTop.h"

#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeUIMyRoomGroup.h"
#include "home/town/SceneHome.h"
#include "home/town/ScreenModes.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomStorageTop", HomeMyRoomStorageTop)

using Ostravins::EquipGroup, Ostravins::ItemCategory, Ostravins::StorageMenuType;

HomeMyRoomStorageTopCtrl::HomeMyRoomStorageTopCtrl()
    : HomeScreenCtrl({.Place = GroupType::MyRoom,
                      .MainUI = "HomeMyRoomStorageTop",
                      .BgState = 1,
                      .Title = "Msg_MyRoom_10003800"}) {}

void HomeMyRoomStorageTop::Init(SceneHome* home) {
    SetHeaderProfileActive();
    // GetCurGroup can yield null when another group is current; the status display is then left
    // alone.
    if (auto* room = home->GetUIManager()->GetCurGroup<HomeUIMyRoomGroup>()) room->SetSimpleStatusUI(false);
    // The init-capture `group = group` stores the value in the action, which runs long after the
    // loop and its pairs are gone. The item buttons below do the same with `category`.
    for (const auto& [button, group] :
         {std::pair(weaponButton.Get(), EquipGroup::Weapon), std::pair(armorButton.Get(), EquipGroup::Armor),
          std::pair(accessoryButton.Get(), EquipGroup::Accessory)})
        button->Setup(engine::Bind(
            home, [home, group = group] { home->ToMyRoomStorageEquip(Ostravins::EquipFuncType::Detail, group); }));
    for (const auto& [button, category] :
         {std::pair(itemButton.Get(), ItemCategory::All), std::pair(specialButton.Get(), ItemCategory::Special)})
        button->Setup(engine::Bind(
            home, [home, category = category] { home->ToItemStorage(category, StorageMenuType::Detail); }));
    runeButton->Setup(engine::Bind(home, [home] { home->ToSkillRuneStorage(StorageMenuType::Detail); }));

    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    std::uint32_t weapons = 0, armors = 0, accessories = 0, items = 0;
    account->GetWeaponFrameCount(weapons);
    account->GetArmorFrameCount(armors);
    account->GetAccessoryFrameCount(accessories);
    account->GetItemFrameCount(items);
    // For runes the whole list is fetched and its size serves as the count.
    engine::List<Ostravins::WebApi::Container::SkillRune> runes;
    account->GetSkillRunes(runes);
    SetBox(weaponButton, weaponCount, "Msg_MyRoom_10004800", BoxCategory::Weapon, weapons);
    SetBox(armorButton, armorCount, "Msg_MyRoom_10004900", BoxCategory::Armor, armors);
    SetBox(accessoryButton, accessoryCount, "Msg_MyRoom_10005000", BoxCategory::Accessary, accessories);
    SetBox(
        runeButton, runeCount, "Msg_MyRoom_10005100", BoxCategory::SkillRune, static_cast<std::uint32_t>(runes.size()));
    SetBox(itemButton, itemCount, "Msg_MyRoom_10005200", BoxCategory::Item, items);
    // The special button gets a label only; it has no count text to fill.
    specialButton->SetButtonText(MessageText("Msg_MyRoom_10005300"));
    SetSideInStartPosition();
}

void HomeMyRoomStorageTop::SetBox(FlipButton* button, engine::Text* count, const char* name, BoxCategory box,
                                  std::uint32_t held) {
    constexpr int heldSize = 30, roomSize = 25;
    const std::uint32_t room = Ostravins::OstravinsSystemUtil::GetNowBoxStorage(box);
    button->SetButtonText(MessageText(name));
    count->SetText(GameMessageUtil::GetFractionMessage(std::to_string(held), heldSize, std::to_string(room), roomSize));
    // The comparison is strict: a full box, say 100 of 100, stays white, and 101 of 100 turns red.
    // White is set explicitly so that an earlier red does not linger.
    count->SetColor(held > room ? engine::Color(1, 0, 0, 1) : engine::White);
}
