#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"

/// One thing that a character can wear or carry, with its pieces.
class AvatarPart {
public:
    struct ModelDataSet {
        std::shared_ptr<engine::Template> renderer;
    };
    std::string Name, PartName;
    std::shared_ptr<engine::Template> Skeleton;  // of the part that is a body's skeleton
    std::vector<ModelDataSet> ModelDatas;
};

/// The asset of a part:
///   { "class": "AvatarData", "partName": "hair", "skeleton": "Avatar/Skeleton", "pieces": ["Avatar/Piece"] }
/// What it leaves out is one plain piece on the plain skeleton.
class AvatarData : public engine::Asset {
public:
    AvatarData(std::string name, const std::string& description);
    /// Its templates are found when they are first asked for.
    const ::AvatarPart& AvatarPart() const;

private:
    const std::string skeleton;
    const std::vector<std::string> pieces;
    mutable ::AvatarPart part;
    mutable bool isFound = false;
};
