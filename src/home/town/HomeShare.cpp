#include "home/town/HomeShare.h"

#include "app/AppDelegator.h"
#include "home/town/SceneHome.h"

namespace HomeShare {

::TableContainer* Tables() { return AppDelegator::Instance()->TableContainer(); }
HomeUIDialog* Dialog(const SceneHome& home) { return home.Dialog(); }
const SpriteTable& Icons(const SceneHome& home, IconType type) { return home.GetSpriteScriptable(type); }
const SpriteTable& Icons(const SceneHome& home, Ostravins::IconCategory category) {
    return home.GetSpriteIconCategory(category);
}
const Collection& HomeBanners(const SceneHome& home) { return home.GetHomeBannerScriptable(); }
const Collection& LoginImages(const SceneHome& home) { return home.GetLoginImageCollection(); }

}  // namespace HomeShare

template <>
engine::Ref<SceneHome>::Ref(SceneHome* target) : AnyRef{target ? target->GetLife() : Life(), target} {}
