#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"

/// One thing that a character can wear or carry, with its pieces.
class AvatarPart {
public:
    /// Pieces of other parts that this one hides: those of a category whose names contain one of the texts.
    struct ExclusionPart {
        std::string partName;
        std::vector<std::string> exclusionParts;
    };
    struct ModelDataSet {
        std::string name;
        std::shared_ptr<engine::Template> renderer;
    };
    std::string Name, PartName;                  // PartName is its category
    std::shared_ptr<engine::Template> Skeleton;  // of the part that is a body's skeleton
    std::vector<ModelDataSet> ModelDatas;
    std::vector<ExclusionPart> ExclusionParts;
    std::vector<std::shared_ptr<engine::Template>> AddBones;  // what sways
    std::vector<std::shared_ptr<engine::Template>> Effects;   // that a weapon can show in its hand
};

/// The asset of a part:
///   { "class": "AvatarData", "partName": "hacs", "skeleton": "Avatar/Skeleton", "pieces": ["Avatar/Piece"],
///     "hides": { "hair": ["hair_00"] }, "bones": ["Avatar/Cape"], "effects": ["Avatar/Glow"] }
/// What it leaves out is one plain piece on the plain skeleton, which hides nothing.
class AvatarData : public engine::Asset {
public:
    AvatarData(std::string name, const std::string& description);
    /// Its templates are found when they are first asked for.
    const ::AvatarPart& AvatarPart() const;

private:
    const std::string skeleton;
    const std::vector<std::string> pieces, bones, effects;
    mutable ::AvatarPart part;
    mutable bool isFound = false;
};
