#pragma once
// What is loaded by name. A load never finishes inside the call that started it: it is done one frame later at the
// earliest. A missing asset is done, with none as its result.

#include <cstdint>
#include <functional>
#include <istream>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/Ref.h"

namespace engine {

class SceneObject;

/// "Lamp" of "Assets/Models/Lamp.prefab".
std::string_view NameOfAsset(std::string_view path);

class Asset {
public:
    explicit Asset(std::string name) : name(std::move(name)) {}
    virtual ~Asset() = default;
    const std::string& Name() const { return name; }

private:
    std::string name;
};
using AssetPtr = std::shared_ptr<Asset>;

/// The class that an asset must have, as a load restricts it: IsA<Sprite>. None takes any.
using AssetType = bool (*)(const Asset&);
template <class T>
bool IsA(const Asset& asset) {
    return dynamic_cast<const T*>(&asset) != nullptr;
}

class BytesAsset : public Asset {
public:
    BytesAsset(std::string name, std::vector<std::uint8_t> bytes) : Asset(std::move(name)), bytes(std::move(bytes)) {}
    const std::vector<std::uint8_t> bytes;
    std::string_view Text() const { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }
};

/// A scene object that waits to be copied. It takes no part in anything itself.
class Template : public Asset {
public:
    Template(std::string name, std::unique_ptr<SceneObject> root);
    ~Template() override;
    SceneObject* Root() const { return root.get(); }
    /// A copy in the scene, see Instantiate.
    SceneObject* Make(SceneObject* parent = nullptr) const;
    template <class T>
    T* Make(SceneObject* parent = nullptr) const;

private:
    std::unique_ptr<SceneObject> root;
};

/// A name, a size, and the data that say how it looks, see Look.h. Without any it looks as its name does in the
/// program's own list.
class Sprite : public Asset {
public:
    explicit Sprite(std::string name, Vec2 size = {100, 100}, std::string look = "")
        : Asset(std::move(name)), size(size), look(std::move(look)) {}
    const Vec2 size;
    const std::string look;
};
using SpritePtr = std::shared_ptr<Sprite>;

/// Values that somebody set, to be read back.
class Material : public Asset {
public:
    using Asset::Asset;
    float Float(std::string_view name) const;
    void SetFloat(std::string_view name, float value);
    Color GetColor(std::string_view name) const;
    void SetColor(std::string_view name, Color value);
    std::shared_ptr<Material> Copy() const;

private:
    std::vector<std::pair<std::string, Color>> values;
};
using MaterialPtr = std::shared_ptr<Material>;

/// An asset on its way.
class AssetRequest {
public:
    bool IsDone() const { return done; }
    float Progress() const { return done ? 1.0f : 0.0f; }
    const AssetPtr& Result() const { return asset; }
    template <class T>
    std::shared_ptr<T> As() const {
        return std::dynamic_pointer_cast<T>(asset);
    }

private:
    friend struct AssetLoads;
    bool done = false;
    AssetPtr asset;
};
using AssetRequestPtr = std::shared_ptr<AssetRequest>;

/// What comes with the program, by path without ending: templates that classes registered, and files of data/builtin.
/// What has no file of its own stands in the folder's assets.json, by its path or a pattern:
///   { "Movie/opening": { "kind": "Video", "length": 3 }, "Chr_ply_*": { "kind": "Template", "template": "PlayerModel"
///   },
///     "Icons/Items": { "kind": "Data", "class": "IconTable", ... } }
/// A "?" behind a template's name lets an empty object stand in where nobody registered it.
struct Resources {
    static AssetPtr Load(std::string_view path);
    template <class T>
    static std::shared_ptr<T> Load(std::string_view path) {
        return std::dynamic_pointer_cast<T>(Load(path));
    }
    static AssetRequestPtr LoadAsync(std::string_view path);
    /// Tests and the local world put files in front of the built-in ones.
    static void AddFolder(std::string folder);
};

/// A bundle of assets under names. The container is our own: the signature "OBUNDLE1", then the number of entries, and
/// for each its name, its kind and its bytes; texts and bytes behind their length.
class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    static constexpr std::string_view Signature = "OBUNDLE1";

    const std::vector<std::string>& Names() const { return names; }
    bool Contains(std::string_view name) const;
    /// By its full name or its last part; a scene's name loads through World.
    AssetRequestPtr LoadAsync(std::string_view name);
    AssetPtr Load(std::string_view name);
    /// The name under which the scene of that name is registered; empty when it holds none.
    std::string SceneName(std::string_view name) const;
    /// Afterwards every load gives none. With `alsoAssets` what was loaded from it goes as well.
    void Close(bool alsoAssets);

private:
    friend struct AssetLoads;
    friend class BundleRequest;
    struct Entry;
    std::size_t Find(std::string_view name) const;  // how many there are, when there is none
    std::vector<std::string> names;
    std::vector<std::shared_ptr<Entry>> entries;
};

/// A bundle being opened. A file that is none ends as done, without a bundle.
class BundleRequest {
public:
    static std::shared_ptr<BundleRequest> Open(std::string path);
    /// From a readable and seekable stream, such as one that deciphers.
    static std::shared_ptr<BundleRequest> Open(std::unique_ptr<std::istream> stream);
    static std::shared_ptr<Bundle> OpenNow(const std::string& path);

    bool IsDone() const { return done; }
    float Progress() const { return done ? 1.0f : 0.0f; }
    const std::shared_ptr<Bundle>& Result() const { return bundle; }

private:
    friend struct AssetLoads;
    bool done = false;
    std::shared_ptr<Bundle> bundle;
};

/// What a file is, judged by signature and lengths alone: hundreds are looked at when the game starts.
enum class BundleFile { Other, Whole, Damaged, Unreadable };
BundleFile CheckBundleFile(const std::string& path);

/// Kinds of entries. A template's bytes are the name under which its class is registered, if that is not its own name;
/// a scene's likewise; a look may follow on a line of its own. Of the others but Bytes they are nothing, or a text as
/// in assets.json: { "length": 3 }.
enum class AssetKind : std::uint8_t { Bytes, Template, Scene, Sprite, Sound, Video, Material, Data };

class BundleWriter {
public:
    void Add(std::string name, AssetKind kind, std::span<const std::uint8_t> bytes);
    void Add(std::string name, AssetKind kind, std::string_view text);
    std::vector<std::uint8_t> Finish() const;

private:
    struct Entry { std::string name; AssetKind kind; std::vector<std::uint8_t> bytes; };
    std::vector<Entry> entries;
};

/// Data assets are classes of the game, made from their name and the JSON text that describes them.
using DataAssetMaker = AssetPtr (*)(std::string name, const std::string& description);
struct DataAssetRegistration {
    DataAssetRegistration(const char* className, DataAssetMaker make);
};
#define REGISTER_DATA_ASSET(Type)                                                           \
    static const ::engine::DataAssetRegistration dataAssetRegistration##Type{               \
        #Type, [](std::string name, const std::string& description) -> ::engine::AssetPtr { \
            return std::make_shared<Type>(std::move(name), description);                    \
        }};

/// The folder that holds the program's own data files, found from where the program stands.
const std::string& ProgramFolder();

template <class T>
T* Template::Make(SceneObject* parent) const {
    const auto find = [](auto* made) { return made ? made->template Get<T>() : nullptr; };
    return find(Make(parent));
}

}  // namespace engine
