#include <algorithm>
#include <functional>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/Assets.h"
#include "localworld/content/ContentFile.h"
#include "localworld/content/NamedLooks.h"
#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"

namespace localworld {
namespace {

using Json = nlohmann::json;
using Values = std::map<std::string, std::string, std::less<>>;

std::string ToText(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

/// What one placeholder can stand for in a row; nothing for a column that is left out, 0 or empty.
std::vector<std::string> ValuesOf(const Json& row, std::string_view placeholder) {
    const bool isLeast = placeholder.ends_with(".least");
    const Json value =
        row.value(std::string(isLeast ? placeholder.substr(0, placeholder.size() - 6) : placeholder), Json());
    std::vector<std::string> texts;
    if (value.is_array() && isLeast && !value.empty()) texts.push_back(ToText(*std::ranges::min_element(value)));
    else if (value.is_array()) std::ranges::transform(value, std::back_inserter(texts), ToText);
    else if (!value.is_null()) texts.push_back(ToText(value));
    std::erase_if(texts, [](const std::string& text) { return text.empty() || text == "0"; });
    return texts;
}

std::string FillText(std::string_view text, const Values& values) {
    std::string filled;
    for (std::size_t open; (open = text.find('{')) != text.npos;) {
        const std::size_t close = text.find('}', open);
        filled.append(text.substr(0, open)).append(values.at(std::string(text.substr(open + 1, close - open - 1))));
        text.remove_prefix(close + 1);
    }
    return filled.append(text);
}

Json Fill(const Json& about, const Values& values) {
    if (about.is_string()) return FillText(about.get_ref<const std::string&>(), values);
    Json filled = about;
    if (about.is_array())
        std::ranges::transform(about, filled.begin(), [&](const Json& entry) { return Fill(entry, values); });
    if (!about.is_object()) return filled;
    filled.clear();
    for (const auto& [key, value] : about.items()) filled[FillText(key, values)] = Fill(value, values);
    return filled;
}

void CollectPlaceholders(const Json& part, std::vector<std::string>& names) {
    const auto collect = [&](std::string_view text) {
        for (std::size_t open = 0; (open = text.find('{', open)) != text.npos; ++open)
            if (std::string name(text.substr(open + 1, text.find('}', open) - open - 1));
                std::ranges::find(names, name) == names.end())
                names.push_back(std::move(name));
    };
    if (part.is_string()) collect(part.get_ref<const std::string&>());
    if (part.is_object())
        for (const auto& [key, value] : part.items()) collect(key);
    if (part.is_structured())
        for (const Json& inner : part) CollectPlaceholders(inner, names);
}

/// Calls `take` for each combination of values that the row has for the placeholders.
void EachFilling(const Json& row, const std::vector<std::string>& placeholders,
                 const std::function<void(const Values&)>& take) {
    Values values;
    const std::function<void(std::size_t)> next = [&](std::size_t at) {
        if (at == placeholders.size()) return take(values);
        for (const std::string& value : ValuesOf(row, placeholders[at])) {
            values[placeholders[at]] = value;
            next(at + 1);
        }
    };
    next(0);
}

std::vector<Json> RowsOf(const Json& rows, const std::string& sheetFolder) {
    std::vector<Json> all;
    if (rows.is_null()) return {Json::object()};
    for (const Json& source : rows.is_array() ? rows : Json::array({rows})) {
        if (source.is_object()) all.push_back(source);
        else
            for (const Json& row : Json(SheetRows(source.get<std::string>(), sheetFolder))) all.push_back(row);
    }
    return all;
}

engine::AssetKind KindOf(const std::string& name) {
    static const std::map<std::string, engine::AssetKind> kinds{
        {"Template", engine::AssetKind::Template}, {"Scene", engine::AssetKind::Scene},
        {"Sprite", engine::AssetKind::Sprite},     {"Sound", engine::AssetKind::Sound},
        {"Material", engine::AssetKind::Material}, {"Data", engine::AssetKind::Data}};
    return kinds.at(name);
}

std::vector<Json> ReadRules(const std::string& folder) {
    std::vector<Json> rules;
    EachJson(folder, "bundles", [&](const std::string& name, const Json& read) {
        if (!read.is_array()) throw std::runtime_error(name + " is no list of bundle rules");
        rules.insert(rules.end(), read.begin(), read.end());
    });
    if (rules.empty()) throw std::runtime_error("there are no bundle rules in " + folder);
    return rules;
}

struct AssetRule {
    engine::AssetKind kind;
    Json about;
    std::string Class() const { return about.is_object() ? about.value("template", "") : ""; }
    std::string Look() const { return about.contains("look") ? '\n' + about["look"].dump() : ""; }
    std::string Text() const {
        // An empty object stands in for a template that no class is registered for.
        if (kind == engine::AssetKind::Template) return Class() + '?' + Look();
        if (kind == engine::AssetKind::Scene) return Class() + Look();
        return about.is_null() ? std::string() : about.dump();
    }
};

}  // namespace

std::vector<ContentFilePtr> MakeContent(const std::string& folder, const std::string& sheetFolder) {
    constexpr ContentFile::Form packed{.isCompressed = true}, enciphered{.isEnciphered = true, .isCompressed = true};
    std::map<std::string, std::map<std::string, AssetRule>> bundles;
    std::vector<ContentFilePtr> files;

    for (const Json& rule : ReadRules(folder)) {
        Json made = rule;
        made.erase("rows");
        std::vector<std::string> placeholders;
        CollectPlaceholders(made, placeholders);
        // The game may open it although no row gives it an asset yet; a load of a missing bundle would never end.
        if (const std::string bundle = rule.value("bundle", ""); !bundle.empty() && bundle.find('{') == bundle.npos)
            bundles[bundle];
        for (const Json& row : RowsOf(rule.value("rows", Json()), sheetFolder)) {
            if (rule.contains("file")) {
                EachFilling(row, placeholders, [&](const Values& values) {
                    const std::string path = FillText(rule["file"].get<std::string>(), values);
                    files.push_back(std::make_shared<ContentFile>(
                        path.substr(path.rfind('/') + 1), rule.value("group", "Standard"), Bytes(64, 'v'),
                        ContentFile::Form()));
                });
                continue;
            }
            // Each asset by itself: one whose column is empty must not take the others with it.
            for (const Json& asset : rule.at("assets")) {
                placeholders.clear();
                const Json about = rule.value("about", Json());
                CollectPlaceholders({rule.at("bundle"), asset, about}, placeholders);
                EachFilling(row, placeholders, [&](const Values& values) {
                    const std::string bundle = FillText(rule.at("bundle").get<std::string>(), values),
                                      name = FillText(asset.get<std::string>(), values);
                    const bool isMore = !rule.contains("kind");
                    if (isMore && (!bundles.contains(bundle) || !bundles[bundle].contains(name))) return;
                    AssetRule& made = bundles[bundle][name];
                    if (!isMore) made.kind = KindOf(rule["kind"]);
                    if (!about.is_null()) made.about.merge_patch(Fill(about, values));
                });
            }
        }
    }

    std::vector<ManifestEntry> manifest;
    const auto add = [&](const std::string& name, const std::string& group, const engine::BundleWriter& writer,
                         ContentFile::Form form) {
        files.push_back(std::make_shared<ContentFile>(name, group, writer.Finish(), form));
        manifest.push_back({.name = name, .hash = files.back()->hash});
    };
    engine::BundleWriter master;
    for (const NamedSheet& sheet : MakeMasterSheets(sheetFolder))
        master.Add(sheet.name, engine::AssetKind::Bytes, sheet.bytes);
    add("master", "Master", master, enciphered);
    const NamedLooks looks(folder);
    for (auto& [name, assets] : bundles) {
        for (auto& [asset, rule] : assets) looks.FillAll(rule.about);
        engine::BundleWriter writer;
        for (const auto& [asset, rule] : assets) writer.Add(asset, rule.kind, rule.Text());
        // Some of each form, as a real network has them.
        add(name, "Standard", writer,
            name.starts_with("scenes") ? packed
            : name == "icon"           ? ContentFile::Form()
                                       : enciphered);
    }
    files.push_back(
        std::make_shared<ContentFile>("manifestheader.bin.bytes", "Standard", MakeManifest(manifest), packed));
    return files;
}

}  // namespace localworld
