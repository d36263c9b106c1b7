#pragma once

#include <span>

#include "engine/Media.h"
#include "framework/CustomBehaviour.h"

class AvatarPart;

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

    /// Places the pieces of each part: what is held in the hand of its kind, the rest on the body.
    void Build(std::span<const AvatarPart* const> parts, std::span<const AvatarPartsKind> kinds);

private:
    PART(engine::SceneObject, leftHand);
    PART(engine::SceneObject, rightHand);
};
