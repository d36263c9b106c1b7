/*
 * Declares the level that holds the town's icon atlases and banner collections and the requests
 * that bring them. Requests and results sit in arrays of equal length, so one IconScriptableType
 * value finds both; a request's slot goes null when its result is taken over.
 */
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <set>
#include <string>

#include "framework/Level.h"
#include "home/town/HomeIconType.h"

class SpriteScriptableObject;
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}
namespace Ostravins {
enum class IconCategory : int;
}
namespace Tavro::UI {
class SpriteCollection;
}

/// Loads the icons and banners that all screens of the town draw from.
class LevelHome : public Quon::Level {
public:
    using IconScriptableType = LevelHome_IconScriptableType;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using Collection = std::shared_ptr<Tavro::UI::SpriteCollection>;

    /// None before it is loaded.
    const SpriteTable& GetIconScriptable(IconScriptableType type) const {
        // The type isn't checked, so it must be below Num.
        return iconScriptables[static_cast<std::size_t>(type)];
    }
    static IconScriptableType ConvertIcon(Ostravins::IconCategory category);
    // Null until its own request has finished; after that, pictures in it may still be loading.
    const Collection& HomeBannerScriptable() const { return homeBanners.collection; }
    const Collection& LoginImageCollection() const { return loginImages.collection; }

protected:
    void OnLoadStart() override;
    void OnLoading() override;
    void OnFinalize() override;

private:
    static constexpr std::size_t Count = static_cast<std::size_t>(IconScriptableType::Num);
    using Load = std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>;
    // Holds first the request and then the collection that it brought; Update leads from one to
    // the other and has to be called until it returns true.
    struct CollectionLoad {
        Load load;
        Collection collection;
        /// True once it is there with every picture that is named.
        bool Update(const std::function<std::set<std::string, std::less<>>()>& keys);
    };

    std::array<Load, Count> iconLoads;
    std::array<SpriteTable, Count> iconScriptables;
    CollectionLoad homeBanners, loginImages;
};
