#include "battle/hud/messages/BattlePartyLifeUI.h"

#include <algorithm>

#include "battle/hud/BattleAnim.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"

/// One life: its frame stays when it is lost.
class BattlePartyLifeUIObj : public Tavro::CustomBehaviour {
public:
    void SetAlive(bool isAlive) { body->Object()->SetActive(isAlive); }

private:
    PART(engine::Image, frame);
    PART(engine::Image, body);
};

/// Of a life that goes or comes back.
class BattleLifeAnim : public BattleAnim {};

REGISTER_TEMPLATE("UI/Battle/BattlePartyLifeUI", BattlePartyLifeUI)
REGISTER_TEMPLATE("UI/Battle/BattlePartyLifeUIObj", BattlePartyLifeUIObj)
REGISTER_TEMPLATE("UI/Battle/LifeFrame", BattleLifeAnim)
REGISTER_TEMPLATE("UI/Battle/LifeLastOneAnim", BattleLifeAnim)
REGISTER_TEMPLATE("UI/Battle/LifeRevivalAnim", BattleLifeAnim)

void BattlePartyLifeUI::Init(BattleSceneManager& bsm) {
    constexpr int mostLives = 20;  // the number comes from a sheet
    constexpr float spacings[] = {0, 0, -5, -15, -25};
    const int partyLifeMax = std::clamp(bsm.PartyLifeMax(), 0, mostLives);
    for (int i = 0; i < partyLifeMax; ++i) {
        auto* life = OstravinsBattleUtil::InstantiateObj<BattlePartyLifeUIObj>(
            "UI/Battle/BattlePartyLifeUIObj", objRoot->Object(), true);
        if (!life) return;
        life->Object()->SetName("lifeObj" + std::to_string(i + 1));
        life->Object()->SetAsFirstSibling();
        lifeObjList.push_back(life);
        const auto makeAnim = [this](const char* resource) {
            auto* anim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(resource, effectRoot, false);
            anim->Init();
            return anim;
        };
        animList.push_back(makeAnim(i == 0 ? "UI/Battle/LifeLastOneAnim" : "UI/Battle/LifeFrame"));
        revivalAnimList.push_back(makeAnim("UI/Battle/LifeRevivalAnim"));
    }
    const auto spacing =
        static_cast<std::size_t>(std::clamp(partyLifeMax, 1, static_cast<int>(std::size(spacings))) - 1);
    objRoot->spacing = {spacings[spacing], 0};
}

void BattlePartyLifeUI::SetLife(int partyLife) {
    for (std::size_t i = 0; i < lifeObjList.size(); ++i) lifeObjList[i]->SetAlive(static_cast<int>(i) < partyLife);
}

void BattlePartyLifeUI::Play(BattleAnim& anim, const BattlePartyLifeUIObj& life, bool hidesAtEnd) {
    anim.Object()->SetPosition(life.Object()->Position());
    anim.RestartAnim(hidesAtEnd);
}

void BattlePartyLifeUI::DecreaseLife(int partyLife) {
    const auto index = static_cast<std::size_t>(partyLife);
    if (index >= lifeObjList.size()) return;
    lifeObjList[index]->SetAlive(false);
    Play(*animList[index], *lifeObjList[index], true);
}

void BattlePartyLifeUI::ResetLife() {
    for (std::size_t i = 0; i < lifeObjList.size(); ++i)
        engine::After(static_cast<double>(i) * RsetTimerInterval,
                      engine::Bind(this,
                                   [this, i] {
                                       lifeObjList[i]->SetAlive(true);
                                       Play(*revivalAnimList[i], *lifeObjList[i], false);
                                   }),
                      true);
}
