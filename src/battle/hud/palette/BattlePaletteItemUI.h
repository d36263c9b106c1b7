#pragma once

#include <string_view>
#include <vector>

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

class BattlePaletteItemPortableSlot;
class BattlePaletteItemSlot;

/// The item at hand, and the row of the others.
class BattlePaletteItemUI : public Tavro::CustomBehaviour {
public:
    BattlePaletteItemSlot* MainSlot() const { return mainSlot; }
    const std::vector<engine::Ref<BattlePaletteItemPortableSlot>>& PortableSlots() const { return portableSlots; }
    void ActivatePortableRoot() { portableRoot->SetActive(true); }
    void InactivatePortableRoot() { portableRoot->SetActive(false); }
    void ActivateNameRoot() { nameRoot->SetActive(true); }
    void InactivateNameRoot() { nameRoot->SetActive(false); }
    void PlayOpenPortableAnim() { PlayPortable("BattleItemPaletteAnim", "BattleItemNameAnim"); }
    void PlayClosePortableAnim() { PlayPortable("BattleItemPaletteAnimRev", "BattleItemNameAnimRev"); }
    void PlayUpFlickAnim() { Restart(*flickAnim, "BattleItemPaletteFlickAnimRev"); }
    void PlayDownFlickAnim() { Restart(*flickAnim, "BattleItemPaletteFlickAnim"); }
    bool IsPlayFlickAnim() const { return flickAnim->IsPlaying(); }
    bool IsPlayPortableAnim() const { return portableAnim->IsPlaying() || nameAnim->IsPlaying(); }

private:
    void PlayPortable(std::string_view portable, std::string_view name);
    static void Restart(engine::ClipPlayer& player, std::string_view clip);

    PART(engine::SceneObject, portableRoot);
    PARTS(BattlePaletteItemPortableSlot, portableSlots, "portableRoot/");
    PART(engine::ClipPlayer, portableAnim, "portableRoot");
    PART(engine::SceneObject, nameRoot);
    PART(engine::ClipPlayer, nameAnim, "nameRoot");
    PART(BattlePaletteItemSlot, mainSlot);
    PART(engine::ClipPlayer, flickAnim, "mainSlot");
};
