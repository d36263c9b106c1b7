#pragma once

#include "home/town/HomeBaseIconButton.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;

/// A piece's slot for a skill rune.
class HomeBlacksmithRuneButton : public HomeBaseIconButton {
public:
    using Rune = Ostravins::WebApi::Container::SkillRune;

    void Setup(const Rune& skillRune, const std::string& name, engine::SpritePtr sprite, engine::MaterialPtr mat);
    /// It opens at that level.
    void SetupNotReleaseLv(std::uint32_t releaseLv);
    void SetupUnknown();
    void SetupEmpty() override;
    const Rune& SkillRune() const { return rune; }

private:
    void Show(const std::string& word, engine::Color wordColor, engine::Color slotColor, int picture);

    PART(engine::Text, text);
    PART(ChangeSpriteImage, slot, "button/image");
    Rune rune;
};
