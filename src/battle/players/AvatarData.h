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
    /// Where nobody draws art, a texture is a colour. Without a name it is the main one.
    struct TextureSet {
        std::string propName;
        engine::Color texture;
    };
    struct ModelDataSet {
        std::string name;
        std::shared_ptr<engine::Template> renderer;
        std::vector<TextureSet> textureDatas;
    };
    std::string Name, PartName;                  // PartName is its category
    std::string Look;                            // what it changes in a figure, as looks/Data.h has it
    std::shared_ptr<engine::Template> Skeleton;  // of the part that is a body's skeleton
    std::vector<ModelDataSet> ModelDatas;
    std::vector<std::string> AnimatorControllers;  // names of motions that come with it
    std::vector<ExclusionPart> ExclusionParts;
    std::vector<std::shared_ptr<engine::Template>> AddBones;  // what sways
    std::vector<std::shared_ptr<engine::Template>> Effects;   // that a weapon can show in its hand
};

/// The asset of a part:
///   { "class": "AvatarData", "partName": "hacs", "skeleton": "Avatar/Skeleton", "pieces": ["Avatar/Piece"],
///     "textures": { "": [0.5, 0.3, 0.2, 1] }, "hides": { "hair": ["hair_00"] }, "bones": ["Avatar/Cape"],
///     "effects": ["Avatar/Glow"], "motions": ["Dance"], "look": {"hat": "felt"} }
/// What it leaves out is one plain piece on the plain skeleton, which hides nothing.
class AvatarData : public engine::Asset {
public:
    AvatarData(std::string name, const std::string& description);
    /// Its templates are found when they are first asked for.
    const ::AvatarPart& AvatarPart() const;

private:
    std::string skeleton;
    std::vector<std::string> pieces, bones, effects;
    std::vector<::AvatarPart::TextureSet> textures;  // of each piece
    mutable ::AvatarPart part;
    mutable bool isFound = false;
};
