#include "localworld/World.h"

#include <httplib.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/Assets.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "framework/ConstConfig.h"
#include "localworld/content/ContentServer.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"
#include "localworld/sdk/LocalSdk.h"
#include "realtime/HomeQuestRelay.h"
#include "webapi/WebApiClient.h"

namespace localworld {

namespace {

constexpr std::string_view letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789";

/// The world keeps its keys from run to run, as long as players can use them.
void CompleteKey(std::string& key, std::string_view alphabet) {
    if (key.size() == 32 && key.find_first_not_of(alphabet) == key.npos) return;
    key.clear();
    while (key.size() < 32) key += alphabet[engine::RandomNumber() % alphabet.size()];
}

int PortOf(const std::string& url) {
    int port = 0;
    engine::ParseNumber(std::string_view(url).substr(url.rfind(':') + 1), port);
    return port;
}

std::string ConnectionPath(const std::string& folder) { return folder + "/connection.json"; }

/// Where a file lies, in letters that any name can be told with.
std::string PlaceOf(const std::string& path) {
    std::error_code ignored;
    const std::string folder = std::filesystem::weakly_canonical(path, ignored).parent_path();
    return engine::ToHex(engine::Sha256(engine::AsBytes(folder)));
}

/// By which the relay knows players of this world.
std::string RelayIdOf(const Connection& connection) {
    return engine::ToHex(engine::Sha256(engine::AsBytes("relay " + connection.sdkKey)));
}

}  // namespace

#define FOR_EACH_SETTING(F) F(bootUrl) F(bootKey) F(webApiKey) F(sdkKey) F(gameUrl) F(relayUrl)

bool Connection::Save(const std::string& path) const {
    nlohmann::ordered_json file;
#define WRITE(name) file[#name] = name;
    FOR_EACH_SETTING(WRITE)
#undef WRITE
    file["place"] = PlaceOf(path);
    return engine::WriteFileWhole(path, file.dump(1), true);
}

std::optional<Connection> Connection::Load(const std::string& path) {
    const auto bytes = engine::ReadFile(path);
    const auto file = nlohmann::json::parse(bytes ? engine::AsText(*bytes) : "", nullptr, false);
    if (!file.is_object()) return std::nullopt;
    Connection connection;
#define READ(name) \
    if (const auto value = file.find(#name); value != file.end() && value->is_string()) connection.name = *value;
    FOR_EACH_SETTING(READ)
#undef READ
    // A copied game has the same keys and players. Where the other one listens, they would go on in its world.
    if (file.value("place", nlohmann::json()) != PlaceOf(path))
        connection.bootUrl = connection.gameUrl = connection.relayUrl = "";
    return connection;
}

void Connection::Apply(const std::string& playerFolder) const {
    Quon::ConstConfig::SetDeployment(bootUrl, bootKey);
    Ostravins::WebApi::WebApiClient::SetCipherKey(webApiKey);
    std::filesystem::create_directories(playerFolder);
    Morvath::SdkLibrary::Set(
        std::make_shared<LocalSdk>(LocalSdk::Settings{playerFolder + "/publisher.json", sdkKey, gameUrl, bootUrl}));
    HomeQuestRelay::SetAppId(RelayIdOf(*this));
    AttributionManager::SetService(std::make_shared<LocalAttribution>());
}

World::World(std::string path, bool isNear) : folder(std::move(path)) {
    std::filesystem::create_directories(folder);
    connection = Connection::Load(ConnectionPath(folder)).value_or(Connection{});
    CompleteKey(connection.bootKey, letters);
    CompleteKey(connection.webApiKey, letters.substr(52));
    CompleteKey(connection.sdkKey, letters);

    const auto port = [isNear](const std::string& url) { return isNear ? engine::NearPort : PortOf(url); };
    content = engine::MakeOwn<ContentServer>(connection.bootKey, port(connection.bootUrl));
    game = engine::MakeOwn<GameServer>(folder + "/players", connection.webApiKey, *content, port(connection.gameUrl));
    game->Change([key = connection.sdkKey](Accounts&, Town& town) {
        town.isSignedIn = [key](const std::string& userKey, const std::string& token) {
            return LocalAccounts::IsToken(key, userKey, token);
        };
        town.isReceipt = [key](const std::string& receipt, const std::string& proof) {
            return proof == LocalStore::ProofOf(key, receipt);
        };
    });
    relay = engine::MakeOwn<RelayServer>(&*game, port(connection.relayUrl), isNear ? "" : RelayIdOf(connection));
    connection.relayUrl = relay->Address();
    content->SetAddresses({.api = game->Url(),
                           .billing = game->Url(),
                           .relayHost = connection.relayUrl.substr(0, connection.relayUrl.find(':')),
                           .relayPort = PortOf(connection.relayUrl)});
    connection.bootUrl = content->BootUrl();
    connection.gameUrl = game->Url();
    if (!connection.Save(ConnectionPath(folder))) throw std::runtime_error("nothing can be written in " + folder);

    // The sheets that come with the program are part of the sample data, too.
    InstallBuiltinSheets(folder + "/builtin");
}

World::~World() = default;

std::optional<Connection> World::Join(const std::string& folder) {
    const auto connection = Connection::Load(ConnectionPath(folder));
    if (!connection || connection->bootUrl.empty()) return std::nullopt;
    if (engine::NearPortOf(connection->bootUrl) == 0) {
        httplib::Client client(connection->bootUrl);
        client.set_connection_timeout(1);
        if (!client.Get("/")) return std::nullopt;  // any answer will do
    }
    engine::Resources::AddFolder(folder + "/builtin");
    return connection;
}

}  // namespace localworld
