#include "battle/hud/messages/BattleBossStagingName.h"

#include "battle/hud/BattleAnim.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(BattleBossStagingName)

namespace {

void Show(engine::Image& image, const SpriteScriptableObject* atlas, const std::string& key) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (atlas) atlas->GetSpriteAndMaterial(key, sprite, material);
    image.SetSprite(std::move(sprite));
    image.material = std::move(material);
    image.SetNativeSize();
}

}  // namespace

void BattleBossStagingName::SetObject(const std::shared_ptr<SpriteScriptableObject>& atlas, const std::string& info,
                                      const std::string& name) {
    infoImage->Object()->SetActive(!info.empty());
    if (!info.empty()) Show(*infoImage, atlas.get(), info);
    nameImage->Object()->SetActive(true);
    Show(*nameImage, atlas.get(), name);
}

void BattleBossStagingName::StartAnim() { battleAnim->StartAnim(false, true); }
