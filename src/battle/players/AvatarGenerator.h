#pragma once

#include <span>

#include "engine/Animation.h"
#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

class AvatarPart;
class EquipmentController;
class NodeData;
class UpperBodyControler;
struct PlayerAvatarData;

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
               std::uint8_t motionType);
    const ColorData& AvatarColorData() const { return colorData; }
    /// Colours what is there already, too.
    void SetAvatarColorData(const ColorData& colors);
    void SetAvatarColorData(const PlayerAvatarData& looks);

    engine::SceneObject* Head() const { return head; }
    engine::SceneObject* Neck() const { return neck; }
    engine::SceneObject* LeftHand() const { return leftHand; }
    engine::SceneObject* RightHand() const { return rightHand; }
    ::NodeData* Nodes() const { return nodeData; }

    void OnMade();
    void OnLateFrame();
    void OnPicture(engine::PictureArea& area);

private:
    void AddBones(const AvatarPart& part);
    bool AddBone(engine::SceneObject& addBone);
    static void AddBone(engine::SceneObject& baseBone, engine::SceneObject& addBone);
    void SetColor();

    PART(engine::Animator, animator, ".");
    PART(engine::SceneObject, upperBody);
    PART(engine::SceneObject, neck, "upperBody/");
    PART(engine::SceneObject, head, "neck/");
    PART(engine::SceneObject, leftHand, "upperBody/");
    PART(engine::SceneObject, rightHand, "upperBody/");
    PART(::NodeData, nodeData, ".");
    PART(UpperBodyControler, upperBodyController, ".");
    ColorData colorData;
    std::vector<engine::Ref<EquipmentController>> equipmentControllers;
};
