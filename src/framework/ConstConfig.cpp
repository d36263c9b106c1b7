/*
 * Reads the boot configuration's JSON into a list of server entries and works out the values in
 * effect. The constructor parses all entries and applies "Default"; Apply then starts afresh and
 * lays a named entry over it. The field lists below are macros shared by reading and overlaying,
 * so a field added to one of them takes part in both. The base address and key are kept apart, in
 * one deployment that all instances share.
 */
#include "framework/ConstConfig.h"

#include <cstdlib>
#include <limits>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/Strings.h"

namespace Quon {

namespace {

using Json = nlohmann::json;
using Body = ConstConfig::Body;

// A value of another type than the field's reads as missing, and so does a number that it can't hold.
void Read(const Json& object, const char* key, std::string& value) {
    if (const auto it = object.find(key); it != object.end() && it->is_string()) value = it->get<std::string>();
}
void Read(const Json& object, const char* key, std::optional<std::string>& value) {
    if (const auto it = object.find(key); it != object.end() && it->is_string()) value = it->get<std::string>();
}
template <class T>
requires std::is_arithmetic_v<T>
void Read(const Json& object, const char* key, T& value) {
    const auto it = object.find(key);
    if (it == object.end() || !it->is_number()) return;
    // Checked as a double because casting one that is out of range is undefined. For an int field
    // 2147483648 leaves the old value, while 2.9 is cut to 2.
    const double number = it->template get<double>();
    constexpr double lowest = std::numeric_limits<T>::lowest(), largest = std::numeric_limits<T>::max();
    if (number >= lowest && number <= largest) value = static_cast<T>(number);
}

// Text fields, then numbers of which 0 never clears a default.
// clang-format off
#define BODY_TEXTS(F) \
    F(Name) F(User) F(ApiServerURI) F(BillingURI) F(RelayMasterURI) F(HtmlURI) F(InviteUrl) F(PartyRecruitUrlFormat) \
    F(HelpTopUrliOS) F(HelpUrliOS) F(HelpTopUrlAndroid) F(HelpUrlAndroid) F(AppStoreURI) F(GooglePlayStoreURI) \
    F(VEMOToSId) F(VEMOEBIZRuleId) F(VEMOAoSId) F(VEMOToSUrl) F(VEMOEBIZRuleUrl) F(VEMOAoSUrl)
#define BODY_NUMBERS(F) \
    F(RelayMasterPort) F(AppVer) \
    F(WebApiTimeout) F(WebApiTimeoutInterval) F(WebApiRetryCount) \
    F(DownloadTimeout) F(DownloadTimeoutInterval) F(DownloadRetryCount)
#define BODY_DELAYS(F) F(WebApiDelayTimeMinAfterMaintenance) F(WebApiDelayTimeMaxAfterMaintenance)
// clang-format on

Body ReadBody(const Json& object) {
    Body body;
// The field's name is also its JSON key, so renaming a field changes what is read.
#define READ(name) Read(object, #name, body.name);
    BODY_TEXTS(READ);
    BODY_NUMBERS(READ);
    BODY_DELAYS(READ);
    READ(AssetBundleURI);
    if (const auto it = object.find("ForceUpdateInfo"); it != object.end() && it->is_object()) {
        ForceUpdateInfo info;
        Read(*it, "NeedVersion", info.NeedVersion);
        Read(*it, "AppStoreUrl", info.AppStoreUrl);
        Read(*it, "GooglePlayUrl", info.GooglePlayUrl);
        Read(*it, "TitleText", info.TitleText);
        Read(*it, "BodyText", info.BodyText);
        Read(*it, "ButtonText", info.ButtonText);
        // Made even from an empty object; only without an object does the pointer stay null.
        // Copies of a Body share it, hence const.
        body.ForceUpdateInfo = std::make_shared<const ForceUpdateInfo>(std::move(info));
    }
    return body;
}

// The match is exact and the first of equal names wins. The pointer leads into the vector and
// lasts only until that changes.
const Body* FindServer(const std::vector<Body>& servers, std::string_view name) {
    for (const Body& body : servers)
        if (body.Name == name) return &body;
    return nullptr;
}

struct Deployment {
    std::string baseUrl, key;
};
Deployment& CurrentDeployment() {
    // The environment is read once, at the first call; later changes to it have no effect, and
    // SetDeployment replaces both values.
    static Deployment deployment = [] {
        const auto setting = [](const char* name) {
            const char* value = std::getenv(name);
            return std::string(value ? value : "");
        };
        return Deployment{setting("OSTRAVINS_BOOT_URL"), setting("OSTRAVINS_BOOT_KEY")};
    }();
    return deployment;
}

}  // namespace

void ConstConfig::Body::Overwrite(const Body& other) {
#define TAKE_TEXT(name) \
    if (!other.name.empty()) name = other.name;
// A negative number replaces the value here, but not in TAKE_DELAY, which wants more than 0.
#define TAKE_NUMBER(name) \
    if (other.name != 0) name = other.name;
#define TAKE_DELAY(name) \
    if (other.name > 0) name = other.name;
    BODY_TEXTS(TAKE_TEXT);
    BODY_NUMBERS(TAKE_NUMBER);
    BODY_DELAYS(TAKE_DELAY);
    // Being optional, it tells an empty text from a missing one: an entry can blank the default
    // here, which the texts above don't allow.
    if (other.AssetBundleURI) AssetBundleURI = other.AssetBundleURI;
    // Taken whole: texts that the other's notice lacks are not filled from the earlier one.
    if (other.ForceUpdateInfo) ForceUpdateInfo = other.ForceUpdateInfo;
}

ConstConfig::ConstConfig(std::string_view json) {
    // With false, a syntax error gives a discarded value instead of an exception; that is no
    // object, so the check below rejects it.
    const Json document = Json::parse(json, nullptr, false);
    // Without a list of servers there is nothing to walk: as bad as no document.
    if (!document.is_object() || !document.contains("Servers") || !document["Servers"].is_array())
        throw std::runtime_error("the boot configuration has no servers");
    for (const Json& server : document["Servers"])
        if (server.is_object()) servers.push_back(ReadBody(server));
    for (const Body& body : servers)
        if (body.Name != "Default") {
            defaultServerName = body.Name;
            break;
        }
    Apply("");
}

void ConstConfig::Apply(std::string_view env) {
    // Starting blank keeps values of the environment applied before from lingering. If "Default"
    // has a retry count of 3 and the entry has 0 or none, 3 stays.
    current = Body();
    OverwriteCurrent("Default");
    if (!env.empty()) OverwriteCurrent(env);
}

bool ConstConfig::OverwriteCurrent(std::string_view env) {
    const Body* body = FindServer(servers, env);
    // An unknown name leaves the current values alone, so Apply ends with plain "Default" values.
    if (body) current.Overwrite(*body);
    return body != nullptr;
}

static constexpr const char* ConstConfigURL = "/WXPELDO/production/boot/ConstConfig{0}.bin";

std::string ConstConfig::GetConstConfigURL(std::string_view version) {
    // The dots go: version "1.2.3" asks for ConstConfig123.bin.
    return CurrentDeployment().baseUrl + engine::FormatText(ConstConfigURL, engine::ReplaceAll(version, ".", ""));
}

const std::string& ConstConfig::ConstConfigKey() { return CurrentDeployment().key; }

void ConstConfig::SetDeployment(std::string baseUrl, std::string key) {
    CurrentDeployment() = {std::move(baseUrl), std::move(key)};
}

}  // namespace Quon
