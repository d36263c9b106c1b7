#include "home/blacksmith/parts/HomeBlacksmithRuneButton.h"

#include "engine/Strings.h"
#include "engine/Translated.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HomeBlacksmithRuneButton)

namespace {
constexpr engine::Color red{1, 0, 0, 1}, grey{0.5f, 0.5f, 0.5f, 1};
}

void HomeBlacksmithRuneButton::Show(const std::string& word, engine::Color wordColor, engine::Color slotColor,
                                    int picture) {
    text->SetText(word);
    text->SetColor(wordColor);
    slot->SetImageSprite(picture);
    image->SetColor(slotColor);
    image->Object()->SetActive(true);
}

void HomeBlacksmithRuneButton::Setup(const Rune& skillRune, const std::string& name, engine::SpritePtr sprite,
                                     engine::MaterialPtr mat) {
    rune = skillRune;
    Show(name, engine::White, engine::White, 0);
    if (sprite) slot->SetImageSpriteAndMaterial(std::move(sprite), std::move(mat));
}

void HomeBlacksmithRuneButton::SetupNotReleaseLv(std::uint32_t releaseLv) {
    Show(engine::FormatText(engine::Translated("Lv{0}解放"), releaseLv), red, grey, 0);
}

void HomeBlacksmithRuneButton::SetupUnknown() { Show("", engine::White, engine::White, 1); }

void HomeBlacksmithRuneButton::SetupEmpty() {
    text->SetText("");
    image->Object()->SetActive(false);
}
