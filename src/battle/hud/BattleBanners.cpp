// What plays over a battle and consists of words: its data file says which.

#include "battle/hud/BattleAnim.h"
#include "battle/hud/BattleAnimFailed.h"
#include "ui/ChangeSpriteImage.h"

namespace {

class BattleBanner : public Tavro::CustomBehaviour {
    PART(engine::Canvas, canvas, ".");
    PART(BattleAnim, anim, ".");
    PART(engine::Text, words);
};

class BattleFailedBanner : public Tavro::CustomBehaviour {
    PART(engine::Canvas, canvas, ".");
    PART(BattleAnim, anim, ".");
    PART(BattleAnimFailed, texts, ".");
};

}  // namespace

REGISTER_COMPONENT(BattleAnimFailed)
REGISTER_TEMPLATE("UI/Battle/StartAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/StartAnimWorld", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/ClearAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/TimeUpAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/MissionClearAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/LevelUpAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/FightPowerAnim", BattleBanner)
REGISTER_TEMPLATE("UI/Battle/FailedQuestAnim", BattleFailedBanner)
REGISTER_TEMPLATE("UI/Battle/RetireQuestAnim", BattleFailedBanner)
