/*
 * Holds the scene's ways into the three collection screens. The kind and page id are set on a
 * screen's controller through the function given to EntryUI.
 */
#include "home/myroom/collection/HomeCollectionDetail.h"
#include "home/myroom/collection/HomeCollectionSelect.h"
#include "home/myroom/collection/HomeCollectionTop.h"
#include "home/town/SceneHome.h"

void SceneHome::ToCollectionTop() { EntryUI<HomeCollectionTopCtrl>(UIControllType::InvisibleSuspend); }

void SceneHome::ToCollectionSelect(Ostravins::CollectionType cltType) {
    EntryUI<HomeCollectionSelectCtrl>(
        UIControllType::InvisibleSuspend, [cltType](HomeCollectionSelectCtrl& screen) { screen.SetCltType(cltType); });
}

// Goes back with ReturnUI and passes no kind, unlike ToCollectionSelect, which enters the list
// with a chosen one.
void SceneHome::ResumeCollectionSelect() { ReturnUI<HomeCollectionSelectCtrl>(); }

void SceneHome::ToCollectionDetail(Ostravins::CollectionType cltType, std::uint32_t id) {
    EntryUI<HomeCollectionDetailCtrl>(UIControllType::InvisibleSuspend,
                                      [cltType, id](HomeCollectionDetailCtrl& screen) { screen.SetPage(cltType, id); });
}
