#include "engine/Assets.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>

#include <fnmatch.h>
#include <nlohmann/json.hpp>

#include "engine/ByteReader.h"
#include "engine/Clock.h"
#include "engine/FrameParts.h"
#include "engine/Log.h"
#include "engine/Media.h"
#include "engine/ObjectTree.h"
#include "engine/Storage.h"
#include "engine/TemplateBuilder.h"

namespace engine {

using Json = nlohmann::json;

// --- kinds of assets

Template::Template(std::string name, std::unique_ptr<SceneObject> root)
    : Asset(std::move(name)), root(std::move(root)) {}
Template::~Template() = default;
SceneObject* Template::Make(SceneObject* parent) const { return Instantiate(root.get(), parent); }

Color Material::GetColor(std::string_view name) const {
    const auto found = std::ranges::find(values, name, &std::pair<std::string, Color>::first);
    return found == values.end() ? Clear : found->second;
}
void Material::SetColor(std::string_view name, Color value) {
    const auto found = std::ranges::find(values, name, &std::pair<std::string, Color>::first);
    if (found == values.end()) values.emplace_back(name, value);
    else found->second = value;
}
float Material::Float(std::string_view name) const { return GetColor(name).r; }
void Material::SetFloat(std::string_view name, float value) { SetColor(name, {value, 0, 0, 0}); }
std::shared_ptr<Material> Material::Copy() const { return std::make_shared<Material>(*this); }

namespace {

std::map<std::string, DataAssetMaker, std::less<>>& DataAssets() {
    static auto& makers = *new std::map<std::string, DataAssetMaker, std::less<>>;
    return makers;
}

AssetPtr MakeMixer(std::string name, const std::string& description) {
    const Json about = Json::parse(description);
    std::vector<SoundMixer::Yield> yields;
    for (const Json& yield : about.value("yields", Json::array()))
        yields.push_back({yield.at("group"), yield.at("to"), yield.at("share")});
    return std::make_shared<SoundMixer>(std::move(name), about.value("groups", std::vector<std::string>()),
                                        about.value("within", SoundMixer::Within()), std::move(yields));
}
const DataAssetRegistration soundMixer{"SoundMixer", MakeMixer};

std::string_view LastPart(std::string_view name) { return name.substr(name.rfind('/') + 1); }
std::string_view WithoutEnding(std::string_view name) {
    const auto dot = name.rfind('.');
    return dot == name.npos || dot < name.rfind('/') + 1 ? name : name.substr(0, dot);
}

AssetPtr MakeTemplate(const std::string& name, std::string registered) {
    std::string look = TakeLook(registered);
    const bool mayBeUnknown = registered.ends_with('?');
    if (mayBeUnknown) registered.pop_back();
    if (auto found = FindTemplate(name, registered, look)) return found;
    if (!mayBeUnknown) LogWarning("nobody registered the template " + registered + " of " + name);
    if (!mayBeUnknown) return nullptr;
    auto stand = ObjectTree::MakeLoose(std::string(NameOfAsset(name)));
    if (!look.empty()) Dress(*stand, std::move(look));
    return std::make_shared<Template>(name, std::move(stand));
}

/// As they stand there, or as a text.
std::string NotesOf(const Json& about) {
    const auto notes = about.find("notes");
    if (notes == about.end()) return "";
    return notes->is_string() ? notes->get<std::string>() : notes->dump();
}

/// `text` is what `about` was read from, if that is at hand: data assets read it themselves.
AssetPtr MakeFromDescription(AssetKind kind, const std::string& name, const Json& about, const std::string& text = "") {
    switch (kind) {
        case AssetKind::Template: return MakeTemplate(name, about.value("template", ""));
        case AssetKind::Sprite: {
            const auto size = about.value("size", std::vector<float>{100, 100});
            return std::make_shared<Sprite>(name, size.size() == 2 ? Vec2(size[0], size[1]) : Vec2(100, 100),
                                            about.contains("look") ? about["look"].dump() : "");
        }
        case AssetKind::Sound:
            return std::make_shared<SoundClip>(name, about.value("length", 1.0f), about.value("channels", 1),
                                               about.value("streams", false), NotesOf(about));
        case AssetKind::Video:
            return std::make_shared<VideoClip>(name, about.value("length", 1.0), about.value("frameRate", 30.0));
        case AssetKind::Material: {
            auto material = std::make_shared<Material>(name);
            for (const auto& [key, value] : about.items())
                if (value.is_number()) material->SetFloat(key, value.get<float>());
            return material;
        }
        case AssetKind::Data: {
            const auto className = about.value("class", "");
            const auto found = DataAssets().find(className);
            if (found == DataAssets().end())
                throw std::runtime_error("nobody registered the data asset class \"" + className + '"');
            return found->second(name, text.empty() ? about.dump() : text);
        }
        case AssetKind::Bytes:
        case AssetKind::Scene: break;
    }
    return nullptr;
}

/// None, with a log line, when the description is damaged.
AssetPtr MakeAsset(AssetKind kind, const std::string& name, const std::vector<std::uint8_t>& bytes) {
    if (kind == AssetKind::Bytes) return std::make_shared<BytesAsset>(name, bytes);
    const std::string text(bytes.begin(), bytes.end());
    if (kind == AssetKind::Template) return MakeTemplate(name, text);
    AssetPtr asset;
    Guard(name.c_str(),
          [&] { asset = MakeFromDescription(kind, name, text.empty() ? Json::object() : Json::parse(text), text); });
    return asset;
}

}  // namespace

std::string_view NameOfAsset(std::string_view path) { return WithoutEnding(LastPart(path)); }

DataAssetRegistration::DataAssetRegistration(const char* className, DataAssetMaker make) {
    DataAssets()[className] = make;
}

// --- loads

struct AssetLoads {
    struct Pending {
        std::uint64_t askedIn;
        std::function<void()> finish;
    };
    struct Folder {
        std::filesystem::path path;
        Json listed = Json::object();
    };
    std::vector<Pending> pending;
    std::vector<Folder> folders;  // the one asked first last
    std::map<std::string, AssetPtr, std::less<>> loaded;
    std::vector<std::weak_ptr<Bundle>> bundles;

    static AssetLoads& Get() {
        static AssetLoads& loads = *new AssetLoads;
        return loads;
    }

    static void Later(std::function<void()> finish) {
        Get().pending.push_back({Clock::Get().FrameCount(), std::move(finish)});
    }

    static AssetRequestPtr Ask(std::function<AssetPtr()> load) {
        auto request = std::make_shared<AssetRequest>();
        Later([request, load = std::move(load)] {
            Guard("asset load", [&] { request->asset = load(); });
            request->done = true;
        });
        return request;
    }

    static void Finish() {
        auto& pending = Get().pending;
        const std::uint64_t now = Clock::Get().FrameCount();
        const auto firstNew = std::ranges::find_if(pending, [now](const Pending& load) { return load.askedIn >= now; });
        std::vector<Pending> due(std::make_move_iterator(pending.begin()), std::make_move_iterator(firstNew));
        pending.erase(pending.begin(), firstNew);
        for (const Pending& load : due) load.finish();
    }

    void AddFolder(std::filesystem::path path) {
        Folder folder{std::move(path)};
        if (std::ifstream list(folder.path / "assets.json"); list) {
            folder.listed = Json::parse(list, nullptr, false, true);
            if (!folder.listed.is_object())
                throw std::runtime_error((folder.path / "assets.json").string() + " is damaged");
        }
        folders.push_back(std::move(folder));
    }

    static AssetPtr LoadFile(const Folder& folder, const std::string& name) {
        namespace fs = std::filesystem;
        std::error_code failed;
        fs::path found = folder.path / name;
        if (!fs::is_regular_file(found, failed)) {
            std::vector<fs::path> candidates;
            for (const auto& entry : fs::directory_iterator(found.parent_path(), failed))
                if (entry.path().stem() == found.filename() && entry.is_regular_file(failed))
                    candidates.push_back(entry.path());
            if (candidates.empty()) return nullptr;
            found = *std::ranges::min_element(candidates);
        }
        auto bytes = ReadFile(found);
        return bytes ? std::make_shared<BytesAsset>(name, std::move(*bytes)) : nullptr;
    }

    static AssetPtr LoadListed(const Folder& folder, const std::string& name) {
        auto entry = folder.listed.find(name);
        for (auto at = folder.listed.begin(); entry == folder.listed.end() && at != folder.listed.end(); ++at)
            if (fnmatch(at.key().c_str(), name.c_str(), 0) == 0) entry = at;
        if (entry == folder.listed.end()) return nullptr;
        static const std::map<std::string, AssetKind, std::less<>> kinds{
            {"Template", AssetKind::Template}, {"Sprite", AssetKind::Sprite},     {"Sound", AssetKind::Sound},
            {"Video", AssetKind::Video},       {"Material", AssetKind::Material}, {"Data", AssetKind::Data}};
        AssetPtr asset;
        Guard(name.c_str(),
              [&] { asset = MakeFromDescription(kinds.at(entry->at("kind").get<std::string>()), name, *entry); });
        return asset;
    }

    AssetPtr LoadResource(const std::string& name) {
        // Names come from downloaded sheets, too: none leads out of the folders.
        const std::filesystem::path path = name;
        if (name.empty() || path.is_absolute() || std::ranges::find(path, "..") != path.end()) return nullptr;
        if (folders.empty()) AddFolder(ProgramFolder() + "/data/builtin");
        for (std::size_t i = folders.size(); i-- > 0;) {
            if (i == 0)
                if (auto found = FindTemplate(name)) return found;
            if (auto found = LoadFile(folders[i], name)) return found;
            if (auto found = LoadListed(folders[i], name)) return found;
        }
        return nullptr;
    }

    static std::shared_ptr<Bundle> ReadBundle(const std::vector<std::uint8_t>& bytes, const std::string& from);
};

void FinishLoads() { AssetLoads::Finish(); }
bool HasLoads() { return !AssetLoads::Get().pending.empty(); }

void ResetAssets() {
    AssetLoads::Get() = AssetLoads();
    ForgetTemplates();
}

AssetPtr Resources::Load(std::string_view path) {
    auto& loaded = AssetLoads::Get().loaded;
    if (const auto found = loaded.find(path); found != loaded.end()) return found->second;
    AssetPtr asset = AssetLoads::Get().LoadResource(std::string(path));
    if (!asset) LogWarning("there is no resource " + std::string(path));
    loaded.emplace(path, asset);
    return asset;
}

AssetRequestPtr Resources::LoadAsync(std::string_view path) {
    return AssetLoads::Ask([path = std::string(path)] { return Load(path); });
}

void Resources::AddFolder(std::string folder) {
    AssetLoads& loads = AssetLoads::Get();
    if (loads.folders.empty()) loads.AddFolder(ProgramFolder() + "/data/builtin");
    loads.AddFolder(std::move(folder));
    loads.loaded.clear();
}

// --- bundles

struct Bundle::Entry {
    AssetKind kind;
    std::vector<std::uint8_t> bytes;
    AssetPtr asset;
};

std::shared_ptr<Bundle> AssetLoads::ReadBundle(const std::vector<std::uint8_t>& bytes, const std::string& from) {
    ByteReader reader(bytes);
    const auto signature = reader.ReadBytes(Bundle::Signature.size());
    auto bundle = std::make_shared<Bundle>();
    if (!std::ranges::equal(signature, Bundle::Signature)) reader.Fail();
    const auto count = reader.Read<std::uint32_t>();
    constexpr std::size_t smallest = 6;  // an empty name, a kind, a length
    if (count > 0) reader.Holds(count, smallest);
    for (std::uint32_t i = 0; i < count && !reader.Failed(); ++i) {
        const std::string_view name = reader.ReadText();
        const auto kind = reader.Read<std::uint8_t>();
        const auto content = reader.ReadBytes(reader.Read<std::uint32_t>());
        if (kind > static_cast<std::uint8_t>(AssetKind::Data)) reader.Fail();
        if (reader.Failed()) break;
        bundle->names.emplace_back(name);
        bundle->entries.push_back(std::make_shared<Bundle::Entry>(
            Bundle::Entry{static_cast<AssetKind>(kind), {content.begin(), content.end()}, nullptr}));
    }
    if (reader.Failed()) {
        LogWarning(from + " is no bundle, or a damaged one");
        return nullptr;
    }
    auto& open = Get().bundles;
    std::erase_if(open, [](const auto& other) { return other.expired(); });
    open.push_back(bundle);
    return bundle;
}

std::size_t Bundle::Find(std::string_view name) const {
    const auto find = [&](auto shorten) {
        return static_cast<std::size_t>(
            std::ranges::find_if(names, [&](std::string_view known) { return shorten(known) == name; }) -
            names.begin());
    };
    std::size_t at = find([](std::string_view known) { return known; });
    if (at == names.size()) at = find(LastPart);
    if (at == names.size()) at = find(NameOfAsset);
    return at;
}

bool Bundle::Contains(std::string_view name) const { return Find(name) < names.size(); }

AssetPtr Bundle::Load(std::string_view name) {
    const std::size_t at = Find(name);
    if (at == names.size()) return nullptr;
    Entry& entry = *entries[at];
    if (!entry.asset) entry.asset = MakeAsset(entry.kind, names[at], entry.bytes);
    return entry.asset;
}

AssetRequestPtr Bundle::LoadAsync(std::string_view name) {
    return AssetLoads::Ask([self = shared_from_this(), name = std::string(name)] { return self->Load(name); });
}

void Bundle::Close(bool alsoAssets) {
    // Who still holds an asset keeps it; a template that goes takes its prototype with it.
    if (alsoAssets)
        for (const auto& entry : entries) entry->asset = nullptr;
    names.clear();
    entries.clear();
}

std::string SceneOfBundles(std::string_view name) {
    for (const auto& open : AssetLoads::Get().bundles)
        if (const auto bundle = open.lock())
            if (std::string registered = bundle->SceneName(name); !registered.empty()) return registered;
    return {};
}

std::string Bundle::SceneName(std::string_view name) const {
    const std::size_t at = Find(name);
    if (at == names.size() || entries[at]->kind != AssetKind::Scene) return {};
    const auto& bytes = entries[at]->bytes;
    return bytes.empty() ? std::string(NameOfAsset(names[at])) : std::string(bytes.begin(), bytes.end());
}

std::shared_ptr<Bundle> BundleRequest::OpenNow(const std::string& path) {
    if (const auto bytes = ReadFile(path)) return AssetLoads::ReadBundle(*bytes, path);
    LogWarning("the bundle " + path + " can't be read");
    return nullptr;
}

std::shared_ptr<BundleRequest> BundleRequest::Open(std::string path) {
    auto request = std::make_shared<BundleRequest>();
    AssetLoads::Later([request, path = std::move(path)] {
        Guard("bundle", [&] { request->bundle = OpenNow(path); });
        request->done = true;
    });
    return request;
}

std::shared_ptr<BundleRequest> BundleRequest::Open(std::unique_ptr<std::istream> stream) {
    auto request = std::make_shared<BundleRequest>();
    AssetLoads::Later([request, stream = std::shared_ptr<std::istream>(std::move(stream))] {
        Guard("bundle", [&] {
            const std::vector<std::uint8_t> bytes(std::istreambuf_iterator<char>(*stream), {});
            request->bundle = AssetLoads::ReadBundle(bytes, "a stream");
        });
        request->done = true;
    });
    return request;
}

void BundleWriter::Add(std::string name, AssetKind kind, std::span<const std::uint8_t> bytes) {
    entries.push_back({std::move(name), kind, {bytes.begin(), bytes.end()}});
}
void BundleWriter::Add(std::string name, AssetKind kind, std::string_view text) {
    entries.push_back({std::move(name), kind, {text.begin(), text.end()}});
}

std::vector<std::uint8_t> BundleWriter::Finish() const {
    ByteWriter writer;
    writer.bytes.assign(Bundle::Signature.begin(), Bundle::Signature.end());
    writer.Write(static_cast<std::uint32_t>(entries.size()));
    for (const Entry& entry : entries) {
        writer.WriteText(entry.name);
        writer.Write(static_cast<std::uint8_t>(entry.kind));
        writer.Write(static_cast<std::uint32_t>(entry.bytes.size()));
        writer.WriteBytes(entry.bytes);
    }
    return std::move(writer.bytes);
}

}  // namespace engine
