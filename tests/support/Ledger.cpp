#include "tests/support/Ledger.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <set>

#include <fmt/format.h>
#include <nlohmann/json.hpp>

#include "engine/Strings.h"
#include "localworld/data/SheetRows.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/GameServer.h"
#include "webapi/Message.h"

using engine::FieldInfo;
using engine::FieldKind;
using engine::RecordTable;
using localworld::Account;
using Json = nlohmann::ordered_json;

namespace {

/// Each request carries them; who asks is told otherwise.
const std::set<std::string, std::less<>> envelope = {"viewerID", "sk", "uvID", "appver"};
const std::set<std::string, std::less<>> secrets = {
    "installID", "pcode", "rcode", "pass", "passHash", "userKey", "orderID", "shop_order_id", "publisherID",
    "accessToken", "adid", "token", "pastUserKey", "transactionID", "signature", "receipt", "providerKey"};

bool IsMoment(std::string_view field) {
    return (field.size() > 1 && field[0] == 't' && std::isupper(field[1]) && field != "tAid" && field != "tID") ||
           std::ranges::count(std::array{"lastlogin", "lastpur", "lastParty", "accessTokenExpire"}, field) > 0;
}

/// Of items and equipment, as their pictures are called.
std::string NameOf(std::int64_t id) {
    static const auto names = [] {
        std::map<std::int64_t, std::string> all;
        for (const auto& [sheet, picture] : {std::pair("ItemList", "Thumbnail"), std::pair("EquipList", "UiIcon")})
            for (const Json& row : localworld::SheetRows(sheet, localworld::SheetFolder()))
                all[row["Id"]] = row.value(picture, "");
        return all;
    }();
    const auto name = names.find(id);
    return name == names.end() ? "" : " " + name->second;
}

std::string TellMoment(std::int64_t moment) {
    constexpr std::int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    if (moment == 0) return "none";
    const std::int64_t distance = moment - localworld::Now(), length = std::abs(distance);
    const auto round = [length](std::int64_t unit) { return (length + unit / 2) / unit; };
    const std::string lapse =
        length < 2 * hour  ? fmt::format("{} min", round(minute))
        : length < 2 * day ? fmt::format("{} h", round(hour))
                           : fmt::format("{} d", round(day));
    if (length > 1000 * day) return distance > 0 ? "for years" : "years ago";
    return length < 2 * minute ? "now" : distance > 0 ? "in " + lapse : lapse + " ago";
}

std::string Tell(const Json& record);

std::string Tell(std::string_view field, const Json& value) {
    if (secrets.contains(field)) return "(secret)";
    if (IsMoment(field) && value.is_number()) return TellMoment(value);
    if (field == "iID" && value.is_number()) return value.dump() + NameOf(value);
    if (field == "iID" && value.is_array()) {
        std::vector<std::string> things;
        for (const Json& thing : value) things.push_back(Tell(field, thing));
        return '[' + engine::Join(things, ", ") + ']';
    }
    if (value.is_array() && !value.empty() && value[0].is_object()) {
        std::vector<std::string> records;
        for (const Json& record : value) records.push_back(Tell(record));
        return '(' + engine::Join(records, "; ") + ')';
    }
    return value.is_string() ? '"' + engine::ReplaceAll(value.get<std::string>(), "\n", " / ") + '"' : value.dump();
}

bool IsNothing(const Json& value) {
    return value.is_null() || value == 0 || value == "" || value == false ||
           (value.is_structured() && std::ranges::all_of(value, IsNothing));
}

/// What it holds, but for what is empty.
std::string Tell(const Json& record) {
    std::vector<std::string> told;
    for (const auto& [field, value] : record.items())
        if (!IsNothing(value)) told.push_back(field + ' ' + Tell(field, value));
    return engine::Join(told, ", ");
}

std::string Difference(const Json& before, const Json& after) {
    std::vector<std::string> told;
    for (const auto& [field, value] : after.items()) {
        const std::string old = Tell(field, before.at(field)), now = Tell(field, value);
        if (old != now && !(IsNothing(before.at(field)) && IsNothing(value)))
            told.push_back(field + ' ' + old + " -> " + now);
    }
    return engine::Join(told, ", ");
}

/// By which a record is found again: its keys, or else what it tells first.
std::string KeyOf(const RecordTable& table, const Json& record) {
    std::vector<std::string> keys, others;
    for (const FieldInfo& field : table.fields)
        if (const Json& value = record.at(field.name); !IsNothing(value))
            (field.key != 0 ? keys : others).push_back(field.name + (' ' + Tell(field.name, value)));
    return keys.empty() ? others.empty() ? "" : others.front() : engine::Join(keys, ", ");
}

/// Each by its key; the second of the same key has a number.
std::vector<std::pair<std::string, Json>> Keyed(const RecordTable& table, const Json& list) {
    std::vector<std::pair<std::string, Json>> records;
    std::map<std::string, int> times;
    for (const Json& record : list) {
        const std::string key = KeyOf(table, record);
        const int time = ++times[key];
        records.emplace_back(time == 1 ? key : fmt::format("{} #{}", key, time), record);
    }
    return records;
}

void CompareLists(const FieldInfo& list, const Json& before, const Json& after, std::vector<std::string>& changes) {
    const auto old = Keyed(list.type.record(), before), now = Keyed(list.type.record(), after);
    std::map<std::string, Json> gone(old.begin(), old.end());
    for (const auto& [key, record] : now) {
        const auto former = gone.find(key);
        if (former == gone.end()) {
            changes.push_back(fmt::format("{} + {}", list.name, Tell(record)));
            continue;
        }
        if (const std::string told = Difference(former->second, record); !told.empty())
            changes.push_back(fmt::format("{} {}: {}", list.name, key, told));
        gone.erase(former);
    }
    for (const auto& [key, record] : gone) changes.push_back(fmt::format("{} - {}", list.name, Tell(record)));
}

std::vector<std::string> Compare(const Json& before, const Json& after) {
    std::vector<std::string> changes;
    for (const FieldInfo& field : Account::Table().fields) {
        const Json &old = before[field.name], &value = after[field.name];
        if (old == value || (IsNothing(old) && IsNothing(value))) continue;
        const bool isRecord = field.type.kind == FieldKind::Record;
        if (isRecord && field.type.isList) {
            CompareLists(field, old, value, changes);
            continue;
        }
        const std::string told =
            isRecord ? Difference(old, value) : Tell(field.name, old) + " -> " + Tell(field.name, value);
        if (!told.empty()) changes.push_back(fmt::format("{}{} {}", field.name, isRecord ? ":" : "", told));
    }
    return changes;
}

/// Of an entry of an answer: its one record, or those that travel as names and rows.
std::vector<std::string> TellEntry(const std::string& name, const Json& value) {
    if (!value.is_object()) return {Tell(name, value)};
    if (!value.contains("cols")) return {Tell(value)};
    std::vector<std::string> records;
    for (const Json& row : value["rows"]) {
        Json record;
        for (std::size_t i = 0; i < row.size(); ++i) record[value["cols"][i].get<std::string>()] = row[i];
        records.push_back(Tell(record));
    }
    return records;
}

std::vector<std::string> TellOwn(const std::string& name, const Json& value) {
    // A single record travels in the order of its names.
    if (value.is_object()) return {Tell(Json::parse(nlohmann::json::parse(value.dump()).dump()))};
    if (!value.is_array()) return {Tell(name, value)};
    std::vector<std::string> records;
    for (const Json& record : value) records.push_back(record.is_object() ? Tell(record) : Tell(name, record));
    return records;
}

}  // namespace

Ledger::Ledger(localworld::GameServer& server, const std::string& name, SignIn signIn, Answers answers)
    : server(server), transcript(name, "ledger"), signIn(signIn), answers(answers) {
    server.Watch([this](const auto& call, const auto& request, const auto& result, const auto& accounts) {
        Hear(call, request, result, accounts);
    });
    server.Change([this](const localworld::Accounts& accounts, const auto&) { Compare(accounts); });
}

Ledger::~Ledger() { server.Watch(nullptr); }

void Ledger::Hear(const std::string& call, const std::vector<std::uint8_t>& request,
                  const std::vector<std::uint8_t>& result, const localworld::Accounts& accounts) {
    std::vector<std::string> changes = Compare(accounts);
    if (call.empty()) return;  // by the test's own hand
    isSigningIn = isSigningIn || call == "player/loginorcreate" || call == "morvath/checktokenexpire";
    const bool isSkipped = isSigningIn && signIn == SignIn::Skipped;
    if (call == "home/check") isSigningIn = false;
    if (isSkipped) return;
    std::vector<std::string> fields;
    const Json asked = request.empty() ? Json::object() : Json::from_msgpack(request),
               answer = result.empty() ? Json::object() : Json::from_msgpack(result);
    for (const auto& [field, value] : asked.items())
        if (!envelope.contains(field)) fields.push_back(field + ' ' + Tell(field, value));
    std::string told = call + (fields.empty() ? "" : ": " + engine::Join(fields, ", "));
    if (answer.contains("error")) told += fmt::format(" (refused, {})", answer["error"].get<int>());
    if (answers == Answers::Told && answer.contains("res")) {
        TellAnswer(asked.value("viewerID", std::int64_t{0}), result, changes);
        return transcript.Write(told, changes);
    }
    // Many only look, again and again.
    if (looks.insert(told).second || !changes.empty()) transcript.Write(told, changes);
}

void Ledger::TellAnswer(std::int64_t viewerID, const std::vector<std::uint8_t>& result,
                        std::vector<std::string>& told) {
    const auto player = known.find(viewerID);
    const Json answer = Json::from_msgpack(result)["res"],
               own = player == known.end() ? Json::object() : Json::from_msgpack(player->second);
    for (const auto& [name, value] : answer.items()) {
        for (const char* mark : {"updated", "deleted"})
            if (value.is_object() && value.contains(mark))
                told.push_back(fmt::format("> {} {} {}", name, mark, value[mark].dump()));
        std::vector<std::string> entry = TellEntry(name, value);
        if (own.contains(name) && entry == TellOwn(name, own[name])) continue;
        std::vector<std::string>& before = answered[viewerID][name];
        for (const std::string& line : entry)
            if (std::ranges::count(before, line) == 0) told.push_back(fmt::format("> {}: {}", name, line));
        for (const std::string& line : before)
            if (value.contains("rows") && std::ranges::count(entry, line) == 0)
                told.push_back(fmt::format("> {} no more: {}", name, line));
        before = std::move(entry);
    }
}

std::vector<std::string> Ledger::Compare(const localworld::Accounts& accounts) {
    std::vector<std::string> all;
    for (const auto& account : accounts.All()) {
        std::vector<std::uint8_t> now = Quon::Serialization::WriteMap(Account::Table(), account.get());
        const auto [before, isNew] = known.try_emplace(account->viewerID, now);
        if (before->second == now) continue;
        const std::string who = account->viewerID == localworld::firstPlayer ? "" : account->user.uName.Get() + ": ";
        for (const std::string& change : ::Compare(Json::from_msgpack(before->second), Json::from_msgpack(now)))
            all.push_back(who + change);
        before->second = std::move(now);
    }
    return all;
}
