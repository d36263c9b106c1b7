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

void BattleGuideArrow::OnGround(engine::PictureArea& area) { BattlePicture::DrawArrow(area, *Object(), 0.8f, 1.6f); }
