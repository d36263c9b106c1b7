#include "battle/hud/palette/BattlePaletteItemUI.h"

#include "battle/hud/palette/BattlePaletteItemPortableSlot.h"
#include "battle/hud/palette/BattlePaletteItemSlot.h"

REGISTER_COMPONENT(BattlePaletteItemUI)

void BattlePaletteItemUI::Restart(engine::ClipPlayer& player, std::string_view clip) {
    player.Stop();
    player.SetTime(0);
    player.Play(clip);
}

void BattlePaletteItemUI::PlayPortable(std::string_view portable, std::string_view name) {
    Restart(*portableAnim, portable);
    Restart(*nameAnim, name);
}
