#include "home/town/TownTopUI.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/TableContainer.h"

void TownTopUI::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    HomeShare::Tables()->GetSystemDefines(sysDef);
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void TownTopUI::UpdateLogic() { Ostravins::OstravinsSystemUtil::CheckSessionKeyRoutine(sysDef); }

void TownTopUI::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}
