/*
 * Ties the clan navigation calls of SceneHome to the controllers of their screens. Apart from
 * ToClan, they enter through EntryUI with InvisibleSuspend, so a new clan screen needs a call of
 * that form here.
 */
#include "home/clan/HomeClanEntry.h"
#include "home/clan/HomeClanMaking.h"
#include "home/clan/HomeClanManage.h"
#include "home/clan/HomeClanRoom.h"
#include "home/clan/HomeClanSearch.h"
#include "home/clan/HomeClanShop.h"
#include "home/clan/HomeClanSkillSelect.h"
#include "home/town/SceneHome.h"

// Opens the same controller as ToClanRoom, but through EntryTop instead of EntryUI.
void SceneHome::ToClan() { EntryTop<HomeClanRoomCtrl>(); }
void SceneHome::ToClanEntry() { EntryUI<HomeClanEntryCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanMaking() { EntryUI<HomeClanMakingCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanSearch() { EntryUI<HomeClanSearchCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanRoom() { EntryUI<HomeClanRoomCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanInfo() { EntryUI<HomeClanInfoCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanManage() { EntryUI<HomeClanManageCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanSkill() { EntryUI<HomeClanSkillSelectCtrl>(UIControllType::InvisibleSuspend); }
// The shop opens on its top screen; the goods list is reached from there through ToClanShopSelect.
void SceneHome::ToClanShop() { EntryUI<HomeClanShopTopCtrl>(UIControllType::InvisibleSuspend); }
void SceneHome::ToClanShopSelect() { EntryUI<HomeClanShopCtrl>(UIControllType::InvisibleSuspend); }
