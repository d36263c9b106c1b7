#pragma once

#include <map>
#include <span>

#include "engine/Animation.h"
#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

class AvatarPart;
class EquipmentController;
class NodeData;
class UpperBodyControler;
struct PlayerAvatarData;
namespace looks {
struct Person;
}

/// A piece of a model.
class AvatarPiece : public Tavro::CustomBehaviour {
public:
    static constexpr const char* TemplateName = "Avatar/Piece";

private:
    PART(engine::Renderer, renderer, ".");
};

/// Stands on a skeleton and dresses it.
class AvatarGenerator : public Tavro::CustomBehaviour {
public:
    static constexpr const char* TemplateName = "Avatar/Skeleton";
    enum class AvatarPartsKind : int { None, LeftWeapon, RightWeapon, Hacs, Body, Face, Hair };
    struct ColorData {
        engine::Color HairTint = engine::White, HairEmissive = engine::White, HairRim = engine::White;
        engine::Color SkinTint = engine::White, SkinEmissive = engine::White, SkinRim = engine::White,
                      Skin = engine::White;
    };

    /// Places the pieces of each part: what is held in the hand of its kind, the rest on the body. With the motions of
    /// axe and bow the right weapon lies in the left hand.
    void Build(std::span<const AvatarPart* const> parts, std::span<const AvatarPartsKind> kinds,
               std::uint8_t motionType, bool transparentBody = false, bool isIgnoreProbes = false);
    /// Doubles the body by one that shines through whatever hides it.
    void BuildTransparentBody();
    /// A placed piece; none beyond the last.
    engine::SceneObject* Item(int index) const;
    /// Without what copies have at their end.
    static std::string GetOriginalName(std::string name);
    /// The last but one of the words that "_" divides.
    static std::string GetModifier(const std::string& name);
    /// Of pieces named as "Chr_ply_man_hair_0010": "hair".
    static std::string GetCategory(const engine::SceneObject& piece);
    void RemoveCategory(std::string_view category);
    /// Takes off all that it wears and carries.
    void Clear();

    /// What glows in a hand: "wep" is the right one, "shd" the left. Without an effect the present one goes.
    void ShowEffect(std::string_view category, const engine::Template* effect);
    void ShowEffect(std::string_view category, int index);
    void ShowEffect(std::string_view category, std::string_view effectName);
    /// That the weapon in that hand offers.
    const std::vector<std::shared_ptr<engine::Template>>& LeftHandEffects() const { return left.all; }
    const std::vector<std::shared_ptr<engine::Template>>& RightHandEffects() const { return right.all; }
    engine::SceneObject* LeftHandEffect() const { return left.shown; }
    engine::SceneObject* RightHandEffect() const { return right.shown; }

    const ColorData& AvatarColorData() const { return colorData; }
    /// Colours what is there already, too.
    void SetAvatarColorData(const ColorData& colors);
    void SetAvatarColorData(const PlayerAvatarData& looks);

    /// All white, it shines through in its own colours.
    engine::Color TransparentBodyColor() const { return transparentBodyColor; }
    void SetTransparentBodyColor(engine::Color color);
    int PlayerBodyRenderQueueOffset() const { return playerBodyRenderQueueOffset; }
    int TransparentBodyRenderQueueOffset() const { return transparentBodyRenderQueueOffset; }

    /// All of the skeleton, by name.
    const std::map<std::string, engine::Ref<engine::SceneObject>>& Bones();
    engine::SceneObject* FindBone(std::string_view name) const;
    engine::SceneObject* Head() const { return head; }
    engine::SceneObject* Neck() const { return neck; }
    engine::SceneObject* LeftHand() const { return leftHand; }
    engine::SceneObject* RightHand() const { return rightHand; }
    ::NodeData* Nodes() const { return nodeData; }

    void OnMade();
    void OnLateFrame();
    void OnPicture(engine::PictureArea& area);
    void OnGround(engine::PictureArea& area);
    void DrawPortrait(engine::PictureArea& area, engine::Rect box);

private:
    struct HandEffects {
        std::vector<std::shared_ptr<engine::Template>> all;  // of the weapon that it holds
        engine::Ref<engine::SceneObject> shown;
    };
    HandEffects* EffectsOf(std::string_view category);
    static void Show(HandEffects& hand, const engine::Template* effect, engine::SceneObject* place);
    void AddBones(const AvatarPart& part);
    void SetEquipmentController(engine::SceneObject& chain);
    /// Places one piece; without a location on the body. None for what has nothing to show.
    engine::SceneObject* Replace(const AvatarPart& part, std::size_t index, AvatarPartsKind kind,
                                 engine::SceneObject* location);
    bool AddBone(engine::SceneObject& addBone);
    static void AddBone(engine::SceneObject& baseBone, engine::SceneObject& addBone);
    void SetColor();
    const looks::Person& Figure();

    PART(engine::Animator, animator, ".");
    PART(engine::SceneObject, upperBody);
    PART(engine::SceneObject, neck, "upperBody/");
    PART(engine::SceneObject, head, "neck/");
    PART(engine::SceneObject, leftHand, "upperBody/");
    PART(engine::SceneObject, rightHand, "upperBody/");
    PART(::NodeData, nodeData, ".");
    PART(UpperBodyControler, upperBodyController, ".");
    FIELD(engine::Color, transparentBodyColor, 1, 1, 1, 1);
    FIELD(int, playerBodyRenderQueueOffset, 0);
    FIELD(int, transparentBodyRenderQueueOffset, -5);
    ColorData colorData;
    std::map<std::string, engine::Ref<engine::SceneObject>> bones;
    std::vector<engine::Ref<engine::SceneObject>> partsObjects;
    std::vector<std::pair<engine::Ref<engine::SceneObject>, std::string>> worn;  // pieces and how they look
    engine::Own<looks::Person> figure;  // as it is dressed now, once somebody has looked; else none
    HandEffects left, right;
    std::vector<engine::Ref<EquipmentController>> equipmentControllers;
    std::vector<engine::Ref<engine::Renderer>> transparentBodyRenderer;
};
