#include "home/quest/QuestPicture.h"

#include "engine/Canvas.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ISpriteCollection.h"

void QuestPicture::Show(ChangeSpriteImage& image, const Pictures* pictures, std::string_view name) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (pictures && pictures->GetSpriteAndMaterial(name, sprite, material)) {
        image.SetImageSpriteAndMaterial(sprite, material);
    } else {
        image.SetImageSprite(0);
        image.Image()->material = nullptr;
    }
}

void QuestPicture::ShowMonster(ChangeSpriteImage& image, const Pictures* pictures, std::string_view name, bool isNew) {
    image.Image()->SetColor(
        isNew ? Ostravins::OstravinsSystemUtil::QuestMonsterHideColor() : engine::Color{1, 1, 1, 1});
    Show(image, pictures, name);
}

void QuestPicture::ShowStars(const std::vector<engine::Ref<engine::Image>>& stars, int difficulty) {
    for (std::size_t i = 0; i < stars.size(); ++i) stars[i]->Object()->SetActive(static_cast<int>(i) < difficulty);
}
