#pragma once
// What most screens want of the town: tables, icons and the dialog. Only who needs more of it includes SceneHome.h.

#include <memory>

#include "engine/Ref.h"
#include "home/town/HomeIconType.h"

class HomeUIDialog;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class IconCategory : int;
}
namespace Tavro::UI {
class SpriteCollection;
}

namespace HomeShare {

using IconType = LevelHome_IconScriptableType;
using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
using Collection = std::shared_ptr<Tavro::UI::SpriteCollection>;

::TableContainer* Tables();
HomeUIDialog* Dialog(const SceneHome& home);
/// None before it is loaded.
const SpriteTable& Icons(const SceneHome& home, IconType type);
const SpriteTable& Icons(const SceneHome& home, Ostravins::IconCategory category);
const Collection& HomeBanners(const SceneHome& home);
const Collection& LoginImages(const SceneHome& home);

}  // namespace HomeShare

/// So that a screen can keep hold of the town without SceneHome.h.
template <>
engine::Ref<SceneHome>::Ref(SceneHome* target);
