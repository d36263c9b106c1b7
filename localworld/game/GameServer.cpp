#include "localworld/game/GameServer.h"

#include <nlohmann/json.hpp>

#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/ServerClock.h"
#include "localworld/content/ContentServer.h"
#include "localworld/data/JsonFile.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/Members.h"
#include "localworld/game/Progress.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Message.h"

namespace localworld {

using engine::FieldInfo;
using engine::FieldKind;
using engine::RecordTable;
using Json = nlohmann::json;

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BattleReport::Thing, category, id, count)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(BattleReport, viewerID, isWorld, battleID, isWon, seconds, experience,
                                                gold, gathered, used, partners, continues, boxes, maps, beaten,
                                                missions, missionsEnd)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TransferCode, passHash, end, viewerID, isUsed)

namespace {

constexpr std::int32_t sessionIsOver = 20002, playsElsewhere = 20003;  // the client tells it, and goes to the title
constexpr std::size_t remembered = 64;                                 // answers to devices that have no player yet

Json ToJson(const RecordTable& table, const void* record) {
    return Json::from_msgpack(Quon::Serialization::WriteMap(table, record));
}

/// Lists of records travel as column names and rows.
Json ToTable(const RecordTable& table, const engine::ListBase& list) {
    Json columns = Json::array(), rows = Json::array();
    for (const FieldInfo& field : table.fields) columns.push_back(field.name);
    for (std::size_t i = 0; i < list.size(); ++i) {
        const Json record = ToJson(table, static_cast<const std::byte*>(list.Data()) + i * table.element->size);
        Json row = Json::array();
        for (const FieldInfo& field : table.fields) {
            const Json& cell = record[field.name];
            row.push_back(cell.is_null() ? field.type.isList ? Json::array() : Json("") : cell);
        }
        rows.push_back(std::move(row));
    }
    return {{"cols", std::move(columns)}, {"rows", std::move(rows)}};
}

const FieldInfo* Companion(const RecordTable& table, const std::string& prefix, const FieldInfo& entry) {
    return table.Find(prefix + entry.name);
}

bool IsCompanion(const RecordTable& table, std::string_view name) {
    for (const std::string_view prefix : {"responsed", "updated", "deleted"})
        if (name.starts_with(prefix) && table.Find(name.substr(prefix.size()))) return true;
    return false;
}

/// The entries of an answer: what the rule filled in, and the player's own records under their names.
Json ToResult(const RecordTable& table, const void* answer, const Account* player) {
    Json result = Json::object();
    for (const FieldInfo& entry : table.fields) {
        if (IsCompanion(table, entry.name)) continue;
        const bool isRequired = entry.option == engine::FieldOption::Required;
        const void* record = answer;
        const FieldInfo* from = &entry;
        const bool isFilled = entry.type.isList && !entry.In<engine::ListBase>(answer)->IsAbsent();
        const FieldInfo* own = player && !isFilled ? Account::Table().Find(entry.name) : nullptr;
        if (own && own->type.kind == FieldKind::Record && entry.type.record && own->type.record == entry.type.record &&
            own->type.isList == entry.type.isList) {
            record = player;
            from = own;
        }
        if (entry.type.kind != FieldKind::Record) {
            result[entry.name] = ToJson(table, answer)[entry.name];
        } else if (entry.type.isList) {
            const auto& list = *from->In<engine::ListBase>(record);
            const FieldInfo* updated = Companion(table, "updated", entry);
            const FieldInfo* deleted = Companion(table, "deleted", entry);
            const bool hasDeleted = deleted && !deleted->In<engine::ListBase>(answer)->IsAbsent();
            if (list.IsAbsent() && !isRequired && !hasDeleted && record == answer) continue;
            Json& shown = result[entry.name] = ToTable(entry.type.record(), list);
            if (updated && *updated->In<std::uint32_t>(answer) != 0)
                shown["updated"] = *updated->In<std::uint32_t>(answer);
            if (hasDeleted) shown["deleted"] = ToJson(table, answer)[deleted->name];
        } else {
            const RecordTable& element = entry.type.record();
            const engine::ListBase nothing(*element.element, 1);
            Json shown = ToJson(element, from->In<>(record));
            if (isRequired || record != answer || shown != ToJson(element, nothing.Data()))
                result[entry.name] = std::move(shown);
        }
    }
    return result;
}

}  // namespace

std::uint32_t Now() { return static_cast<std::uint32_t>(engine::ServerSeconds()); }

GameServer::GameServer(const std::string& folder, std::string key, const ContentServer& content, int port)
    : key(std::move(key)),
      content(content),
      accounts(folder),
      reports(folder + "/reports.json"),
      door([this](const auto& request) { return Hear(request); }, port, false) {
    const std::lock_guard lock(mutex);
    town.announces = MakeAnnounces();
    reports.Read([this](std::span<const std::uint8_t> text) {
        try {
            const Json kept = Json::parse(engine::AsText(text));
            const bool hasCodes = kept.is_object();  // older ones are the reports alone
            (hasCodes ? kept.at("reports") : kept).get_to(town.reports);
            if (hasCodes) kept.at("transfers").get_to(town.transfers);
            return true;
        } catch (const Json::exception&) {
            return false;
        }
    });
}

/// A disk that was full may have room by now.
GameServer::~GameServer() {
    const std::lock_guard lock(mutex);
    if (!areReportsKept) SaveReports();
}

void GameServer::SaveReports() {
    areReportsKept = reports.Write(Json{{"reports", town.reports}, {"transfers", town.transfers}}.dump(1));
}

std::optional<HttpAnswer> GameServer::Hear(const engine::NearRequest& request) {
    if (request.method != "POST") return HttpAnswer{.status = 404};
    // The publisher's store comes by another door: it has no session, but it can prove who it is.
    if (request.path == "/purchase/receive") {
        const bool isTaken = Receive({request.body.begin(), request.body.end()}, request.Header("Proof"));
        return HttpAnswer{.status = isTaken ? 200 : 403};
    }
    {
        const std::lock_guard lock(mutex);
        if (day == Day::Silent) return std::nullopt;
        if (day == Day::Busy) return HttpAnswer{.status = 503};
        if (day == Day::Rubbish) {
            constexpr std::string_view rubbish = "\x93\xc6\xff\xff\xff\xff rubbish";
            return HttpAnswer{.body = std::make_shared<Bytes>(rubbish.begin(), rubbish.end())};
        }
    }
    const auto answer = std::make_shared<Bytes>(Answer(request.path.substr(1), request.body));
    const auto flow = [this, size = answer->size()](std::size_t gone) -> std::size_t {
        const std::lock_guard lock(mutex);
        if (day != Day::Slow) return size - gone;
        return letThrough > 0 ? --letThrough, 1 : HttpAnswer::None;
    };
    return HttpAnswer{.body = answer, .flow = flow};
}

Bytes GameServer::Answer(const std::string& route, const Bytes& body) {
    const std::lock_guard lock(mutex);
    // A client that heard nothing sends the same bytes again. It gets the same answer, and pays once.
    for (const auto& [viewerID, answers] : recent)
        for (const Answered& before : answers)
            if (before.request == body) return ++repeats, before.answer;

    Container::TransferData transfer;
    const auto message = Quon::Serialization::Message::Parse(body);
    std::optional<engine::Bytes> plain;
    const auto view = [](const List<std::uint8_t>& list) {
        return std::span<const std::uint8_t>(list.begin(), list.size());
    };
    if (message && Quon::Serialization::ReadMap(message->Root(), Container::TransferData::Table(), &transfer))
        plain = engine::DecryptAes(view(transfer.tBody), engine::AsBytes(key), view(transfer.tHeader.iv));
    if (!plain) return {};  // not one of ours

    const Bytes result = Result(route, *plain);
    Tell(route, *plain, result);
    const engine::Bytes iv = engine::RandomBytes(16);
    Container::TransferData sealed;
    sealed.tHeader = {.iv = iv, .st = Now()};
    sealed.tBody = *engine::EncryptAes(result, engine::AsBytes(key), iv);
    Bytes answer = Quon::Serialization::WriteMap(Container::TransferData::Table(), &sealed);
    if (!Quon::Serialization::Message::Parse(result)->Root().Find("res")) return answer;
    std::int64_t viewerID = 0;
    if (const auto asked = Quon::Serialization::Message::Parse(*plain)) asked->Root().Find("viewerID").Get(viewerID);
    // A player has one call under way at a time, but may take long to ask again.
    auto& answers = recent[viewerID];
    answers.push_back({body, answer});
    if (answers.size() > (viewerID != 0 ? 1 : remembered)) answers.pop_front();
    return answer;
}

Bytes GameServer::Result(const std::string& name, const Bytes& body) {
    constexpr std::size_t mostCalls = 10000;  // in a world that nobody tests they would grow for ever
    if (calls.size() >= mostCalls) calls.clear();
    calls.push_back(name);
    lastRequest = body;
    Json answer = Json::object();
    const auto refuse = [&](std::int32_t code) { return answer["error"] = code, Json::to_msgpack(answer); };
    if (maintenance) {
        answer["maintenance"] = ToJson(Container::Maintenance::Table(), &*maintenance);
        if (maintenance->tStart <= Now()) return Json::to_msgpack(answer);  // until then it is only announced
    }
    if (verup != 0) return answer["verup"] = verup, Json::to_msgpack(answer);
    if (const auto refusal = refusals.find(name); refusal != refusals.end()) {
        const std::int32_t code = refusal->second;
        refusals.erase(refusal);
        return refuse(code);
    }
    const Route* route = routes.Named(name);
    const auto message = Quon::Serialization::Message::Parse(body);
    if (!route || !message) {
        engine::LogError("the game server has no answer to " + name);
        return refuse(notPossible);
    }
    const engine::ListBase request(*route->request->element, 1);
    if (!Quon::Serialization::ReadMap(message->Root(), *route->request, request.Data())) return refuse(notPossible);

    town.versions = content.Versions();
    Visit visit{nullptr, accounts, town, Now()};
    accounts.Begin();
    const Gatherings before = town;
    if (route->needsPlayer) {
        const std::int64_t viewerID = *route->request->Find("viewerID")->In<std::int64_t>(request.Data());
        const auto session = sessions.find(viewerID);
        if (session == sessions.end()) return refuse(sessionIsOver);
        const MaybeText& given = *route->request->Find("sk")->In<MaybeText>(request.Data());
        if (session->second != given.Get()) return refuse(playsElsewhere);
        visit.player = accounts.ById(viewerID);
    }
    static const RecordTable empty{"", {}, &engine::elementType<char>, nullptr};
    const RecordTable& table = route->answer ? *route->answer : empty;
    const engine::ListBase filled(*table.element, 1);
    const auto takeBack = [&](std::int32_t code) {
        if (visit.player) accounts.Restore(*visit.player);
        accounts.Undo();
        static_cast<Gatherings&>(town) = before;
        return refuse(code);
    };
    try {
        if (visit.player) CatchUp(*visit.player, visit.now);
        route->rule(visit, request.Data(), filled.Data());
        if (visit.player) {
            CatchUp(*visit.player, visit.now);
            visit.player->news = CountNews(*visit.player, town);
            visit.player->user.score = PowerOf(*visit.player);
            if (!accounts.Save(*visit.player)) throw Refusal(notKept);  // not done if it is forgotten
        }
    } catch (const Refusal& refusal) {
        return takeBack(refusal.code);
    } catch (...) {
        engine::ReportCaught(name.c_str());
        return takeBack(notPossible);  // or he would have paid for what he never got
    }
    if (!areReportsKept || town.reports.size() != before.reports.size() || town.transfers != before.transfers)
        SaveReports();
    if (visit.isSigningIn) answer["sk"] = sessions[visit.player->viewerID] = RandomText(32);
    answer["res"] = ToResult(table, filled.Data(), visit.player);
    return Json::to_msgpack(answer);
}

void GameServer::SetDay(Day value) {
    const std::lock_guard lock(mutex);
    day = value;
}

void GameServer::LetThrough(int bytes) {
    const std::lock_guard lock(mutex);
    letThrough += bytes;
}

void GameServer::SetMaintenance(std::optional<Container::Maintenance> value) {
    const std::lock_guard lock(mutex);
    maintenance = std::move(value);
}

void GameServer::RefuseOnce(const std::string& route, std::int32_t code) {
    const std::lock_guard lock(mutex);
    refusals[route] = code;
}

void GameServer::RequireVersion(std::uint32_t value) {
    const std::lock_guard lock(mutex);
    verup = value;
}

void GameServer::Recover() {
    SetDelay(nullptr);
    const std::lock_guard lock(mutex);
    day = Day::Good;
    maintenance = std::nullopt;
    verup = 0;
    refusals.clear();
}

std::vector<std::string> GameServer::TakeCalls() {
    const std::lock_guard lock(mutex);
    return std::exchange(calls, {});
}

void GameServer::Watch(Watcher value) {
    const std::lock_guard lock(mutex);
    watcher = std::move(value);
}

int GameServer::Repeats() {
    const std::lock_guard lock(mutex);
    return repeats;
}

std::vector<std::uint8_t> GameServer::LastRequest() {
    const std::lock_guard lock(mutex);
    return lastRequest;
}

bool GameServer::Receive(const std::string& receipt, const std::string& proof) {
    const std::lock_guard lock(mutex);
    if (!town.isReceipt || !town.isReceipt(receipt, proof)) return false;
    const Json paid = Json::parse(receipt, nullptr, false);
    const std::string orderID = paid.is_object() ? paid.value("shop_order_id", "") : "";
    for (const auto& account : accounts.All())
        if (Order* order = Find(account->orders, [&](const Order& one) { return one.orderID == orderID; })) {
            if (order->state == Order::Started) order->state = Order::Paid;
            const bool isSaved = accounts.Save(*account);
            Tell("the store tells of a payment");
            return isSaved;
        }
    return false;
}

std::vector<Container::Announce> GameServer::MakeAnnounces() const {
    constexpr std::uint32_t firstBanner = 1000, bannerOnly = 6;
    std::vector<Container::Announce> announces;
    constexpr std::int64_t day = 24 * 60 * 60;
    const std::int64_t now = engine::ServerSeconds();
    for (const auto& one : ReadJson(SheetFolder() + "/../game/announces.json")) {
        const Bytes bytes = Json::to_msgpack(one);
        const auto message = Quon::Serialization::Message::Parse(bytes);
        if (!Quon::Serialization::ReadMap(message->Root(), Container::Announce::Table(), &announces.emplace_back()))
            throw std::runtime_error("an announcement cannot be read");
        if (auto& since = announces.back().tStart; since == 0) since = static_cast<std::uint32_t>(now - now % day);
    }
    // A banner hangs in the town as long as it is announced, by its news or else by itself.
    for (const std::int64_t banner : SheetKeys("BannerData"))
        if (std::ranges::find(announces, banner, &Container::Announce::baID) == announces.end())
            announces.push_back({.anAid = firstBanner + static_cast<std::uint32_t>(banner),
                                 .anType = bannerOnly,
                                 .baID = static_cast<std::uint32_t>(banner),
                                 .sort = Number("BannerData", {banner}, "SortNo")});
    return announces;
}

bool GameServer::ReportMission(std::int64_t viewerID, std::uint32_t dmID) {
    const std::lock_guard lock(mutex);
    Account* player = accounts.ById(viewerID);
    auto* mission = player ? Find(player->dmissions, [&](const auto& one) { return one.dmID == dmID; }) : nullptr;
    // Who fights past midnight hears nothing more of yesterday's: he would ask for a reward that is gone.
    if (!mission || mission->dmState != Running || mission->tEnd <= Now()) return false;
    mission->dmState = Done, mission->num = mission->nummax, mission->nu = 1;
    accounts.Save(*player);
    Tell("the room tells of a daily mission");
    return true;
}

std::vector<BattleReport::Thing> GameServer::Report(BattleReport report, bool isOver) {
    const std::lock_guard lock(mutex);
    const std::int64_t viewerID = report.viewerID;
    Visit visit{accounts.ById(viewerID), accounts, town, Now()};
    const auto prizes = visit.player ? PayRaid(visit, report) : std::nullopt;
    if (prizes) {
        accounts.Save(*visit.player);
    } else {
        town.reports[viewerID] = std::move(report);
        SaveReports();
    }
    if (isOver) Tell("the room tells how a battle ended");
    return prizes.value_or(std::vector<BattleReport::Thing>());
}

void GameServer::Change(const std::function<void(Accounts&, Town&)>& change) {
    const std::lock_guard lock(mutex);
    change(accounts, town);
    for (const auto& account : accounts.All())
        if (!account->IsResident()) accounts.Save(*account);
    Tell("");
}

}  // namespace localworld
