#include "tests/support/Pictures.h"

#include <algorithm>
#include <cstdlib>

#include "engine/Canvas.h"

std::vector<const engine::SceneObject*> PartsOf(const engine::SceneObject& object) {
    std::vector<const engine::SceneObject*> parts;
    for (std::size_t i = 0; i < object.ChildCount(); ++i) parts.push_back(object.Child(i));
    std::ranges::stable_sort(
        parts, {}, [](const engine::SceneObject* part) { return std::atoi(part->Name().c_str()); });
    return parts;
}

namespace {

void FindPictures(const engine::SceneObject& object, std::string& pictures) {
    if (!object.IsActive()) return;
    const auto* image = object.Get<engine::Image>();
    const std::string picture = image && image->IsEnabled() && image->GetSprite() ? image->GetSprite()->Name() : "";
    const bool isGround = picture.starts_with('#') || picture.starts_with("card") || picture.starts_with("frame ");
    if (!picture.empty() && !isGround) pictures += (pictures.empty() ? "" : ", ") + picture;
    for (const engine::SceneObject* part : PartsOf(object)) FindPictures(*part, pictures);
}

}  // namespace

std::string PicturesOf(const engine::SceneObject& object) {
    std::string pictures;
    FindPictures(object, pictures);
    return pictures;
}
