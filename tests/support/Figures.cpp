#include "tests/support/Figures.h"

#include <fmt/format.h>

#include "battle/players/AvatarGenerator.h"
#include "engine/Dressing.h"
#include "engine/Media.h"
#include "engine/Strings.h"
#include "engine/World.h"

using namespace engine;

namespace {

/// A piece says by its material whether it takes the colour of hair or skin. Clothes have their own.
std::string ColorOf(const Renderer& piece) {
    for (const MaterialPtr& material : piece.materials)
        for (const char* layer : {"_MainTex", "_SkinColor", "_TintColor"})
            if (const Color color = material->GetColor(layer); color.a > 0) {
                const auto part = [](float value) { return static_cast<int>(value * 255 + 0.5f); };
                return fmt::format(" #{:02x}{:02x}{:02x}", part(color.r), part(color.g), part(color.b));
            }
    return "";
}

/// Of a weapon or the like that is shown by itself.
bool IsPiece(const Renderer& renderer) {
    const SceneObject* place = renderer.Object()->Parent();
    return place && place->Name() == "equip_model";
}

std::string Tell(const AvatarGenerator& figure) {
    std::vector<std::string> pieces;
    for (const Renderer* piece : figure.Object()->AllInChildren<Renderer>()) {
        const SceneObject& object = *piece->Object();
        if (!piece->isVisible || object.Name().ends_with("_TransparentBody")) continue;
        const char* hand = object.Parent() == figure.LeftHand()    ? "left "
                           : object.Parent() == figure.RightHand() ? "right "
                                                                   : "";
        pieces.push_back(hand + object.Name() + ColorOf(*piece));
    }
    for (const SceneObject* glow : {figure.LeftHandEffect(), figure.RightHandEffect()})
        if (glow && glow->IsActive()) pieces.push_back(glow->Parent()->Name() + " glows " + glow->Name());
    const SceneObject* place = figure.Object()->Parent();
    return (place ? place : figure.Object())->Name() + ": " + Join(pieces, ", ");
}

}  // namespace

std::vector<std::string> FiguresSeen() {
    std::vector<std::string> seen;
    for (const SceneObject* root : World::Get().AllRoots()) {
        for (const AvatarGenerator* figure : root->AllInChildren<AvatarGenerator>()) seen.push_back(Tell(*figure));
        for (const Renderer* piece : root->AllInChildren<Renderer>())
            if (const auto* alone = piece->Object()->Get<Appearance>(); alone && IsPiece(*piece))
                seen.push_back(piece->Object()->Parent()->Name() + ": " + alone->look);
    }
    return seen;
}
