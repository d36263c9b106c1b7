#include "battle/hud/palette/BattlePaletteItemPortableSlot.h"

#include "battle/hud/BattleAnim.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(BattlePaletteItemPortableSlot)

void BattlePaletteItemPortableSlot::Init() {
    button->Setup(engine::Bind(this, [this] { pushCallback(myIndex); }));
    emptyText->SetText(MessageText("Msg_MyRoom_10018200"));
}

void BattlePaletteItemPortableSlot::InstantiateAnim(const char* recastAnimResource) {
    recastAnim = OstravinsBattleUtil::InstantiateObj<BattleAnim>(recastAnimResource, effectRoot, false);
}
void BattlePaletteItemPortableSlot::PlayRecastAnim() { recastAnim->StartAnim(true, true); }

void BattlePaletteItemPortableSlot::SetItemActive(bool isActive) {
    for (const engine::Component* part :
         std::initializer_list<const engine::Component*>{icon, timerIcon, valueText, nameText})
        part->Object()->SetActive(isActive);
    emptyText->Object()->SetActive(!isActive);
}

void BattlePaletteItemPortableSlot::SetIcon(const engine::SpritePtr& sprite, const engine::MaterialPtr& material) {
    for (engine::Image* image : {icon.Get(), timerIcon.Get()}) {
        image->SetSprite(sprite);
        image->material = material;
    }
}

engine::SceneObject* BattlePaletteItemPortableSlot::ButtonObject() const { return button->Object(); }
