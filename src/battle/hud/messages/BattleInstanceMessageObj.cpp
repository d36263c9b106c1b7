#include "battle/hud/messages/BattleInstanceMessageObj.h"

REGISTER_TEMPLATE("UI/Battle/BattleInstanceMessageObj", BattleInstanceMessageObj)
REGISTER_TEMPLATE("UI/Battle/BattleInstanceSkillObj", BattleInstanceSkillObj)
REGISTER_TEMPLATE("UI/Battle/BattleInstanceJobObj", BattleInstanceJobObj)

void BattleInstanceMessageObj::EmitMessage(const std::string& message, float slideTime, float viewTime,
                                           float screenWidth, engine::Action getOutCallback, engine::Action endCallback,
                                           bool fixBgSize) {
    text->SetText(message);
    if (fixBgSize) {
        engine::SceneObject* background = bgRect->Object();
        background->SetSize({background->Size().x, text->PreferredHeight() + MarginHeight});
    }
    engine::SceneObject* rect = Object();
    const float start = (rect->Size().x + screenWidth) / 2 + OffsetWidth;
    const engine::Vec3 place = rect->LocalPosition();
    rect->SetLocalPosition({start, place.y, place.z});
    rect->SetActive(true);

    const float height = rect->AnchoredPosition().y;
    engine::Stop(sequese);
    sequese = engine::Play(
        engine::Sequence()
            .Append(engine::MoveAnchored(rect, {0, height}, slideTime))
            .Wait(viewTime)
            .Then(std::move(getOutCallback))
            .Append(engine::MoveAnchored(rect, {-start, height}, slideTime))
            .Then(engine::Bind(this, [this, end = std::move(endCallback)] {
                Object()->SetActive(false);
                end();
            })));
}
