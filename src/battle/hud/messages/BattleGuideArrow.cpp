#include "battle/hud/messages/BattleGuideArrow.h"

#include "battle/hud/BattleAnim.h"
#include "battle/scene/BattlePicture.h"
#include "battle/scene/OstravinsBattleUtil.h"

REGISTER_TEMPLATE("UI/Battle/BattleGuideArrow", BattleGuideArrow)
REGISTER_TEMPLATE("UI/Battle/GuideArrowAnim", BattleAnim)

void BattleGuideArrow::Init() {
    guideAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>("UI/Battle/GuideArrowAnim", Object(), false);
    guideAnim->Object()->SetLocalEuler({90, 0, 0});
    guideAnim->SetFinishCallback(engine::Bind(this, [this] { guideAnim->RestartAnim(false); }));
    guideAnim->Init();
    isNavigating = false;
    Object()->SetActive(false);
}

void BattleGuideArrow::StartNavitate(engine::SceneObject* player, engine::Vec3 to) {
    playerTrans = player;
    destination = to;
    isNavigating = true;
    Object()->SetActive(true);
    guideAnim->RestartAnim(false);
}

void BattleGuideArrow::UpdateLogic() {
    if (!isNavigating || !playerTrans) return;
    const engine::Vec3 player = playerTrans->Position();
    Object()->SetPosition(player + engine::Vec3(0, 0.01f, 0));
    Object()->LookAt(destination);
    if (engine::Distance(player, destination) > FinishDistance) return;
    isNavigating = false;
    guideAnim->StopAnim(true);
    Object()->SetActive(false);
}

void BattleGuideArrow::OnPicture(engine::PictureArea& area) {
    constexpr float start = 1, length = 4, wing = 0.7f;
    constexpr engine::Color orange{0.95f, 0.5f, 0.1f, 1};
    const engine::Vec3 forward = Object()->Forward(), side = Object()->Right() * wing;
    const engine::Vec3 from = Object()->Position() + forward * start, tip = from + forward * length;
    for (const engine::Vec3 end : {from, tip - forward * wing + side, tip - forward * wing - side})
        BattlePicture::DrawLine(area, tip, end, orange);
}
