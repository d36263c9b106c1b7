#include "localworld/game/Account.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/Storage.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/data/SheetWriter.h"
#include "localworld/game/SheetNumbers.h"
#include "webapi/Message.h"

namespace localworld {

RECORD_TABLE(Account, ACCOUNT_FIELDS, nullptr)

namespace {

/// A message of the wire, written so that people can read it.
std::string Readable(const Account& account) {
    return nlohmann::ordered_json::from_msgpack(Quon::Serialization::WriteMap(Account::Table(), &account)).dump(1);
}

bool Read(const std::string& path, Account& account) {
    const auto file = engine::ReadFile(path);
    const auto bytes = file ? Quon::Serialization::FromJson(engine::AsText(*file)) : std::nullopt;
    const auto message = bytes ? Quon::Serialization::Message::Parse(*bytes) : std::nullopt;
    return message && Quon::Serialization::ReadMap(message->Root(), Account::Table(), &account);
}

/// Free ones go first, as players expect of a currency they also buy.
bool Pay(std::uint32_t& freeOnes, std::uint32_t& paidOnes, std::uint32_t amount) {
    if (std::uint64_t{freeOnes} + paidOnes < amount) return false;
    const std::uint32_t fromFree = std::min(freeOnes, amount);
    freeOnes -= fromFree;
    paidOnes -= amount - fromFree;
    return true;
}

}  // namespace

std::uint32_t Account::Count(std::uint32_t itemId) const {
    const auto* item = Find(items, [&](const auto& owned) { return owned.iID == itemId; });
    return item ? item->num : 0;
}

bool Account::TakeItem(std::uint32_t itemId, std::uint32_t count) {
    if (count == 0) return true;
    auto* item = Find(items, [&](const auto& owned) { return owned.iID == itemId; });
    if (!item || item->num < count) return false;
    item->num -= count;
    if (item->num == 0) Remove(items, [&](const auto& owned) { return owned.iID == itemId; });
    return true;
}

bool Account::PayGold(std::uint32_t amount) { return Pay(golds.goldF, golds.goldP, amount); }
bool Account::PayGems(std::uint32_t amount) { return Pay(gems.gemF, gems.gemP, amount); }

std::int64_t Account::Give(std::uint32_t category, std::uint32_t id, std::uint32_t count,
                           EquipmentLevels levels) {
    const auto next = [](const auto& list, auto field) {
        std::int64_t last = 0;
        for (const auto& record : list) last = std::max(last, record.*field);
        return last + 1;
    };
    using enum Ostravins::RewardCategory;
    switch (static_cast<Ostravins::RewardCategory>(category)) {
        case Gold: golds.goldF += count; return 0;
        case FreeCrystal: gems.gemF += count; return 0;
        case Orb: user.sOrb += count; return 0;
        case Exp: Learn(count); return 0;
        case SkillPoint:
            if (Container::Job* job = PresentJob()) job->sPoint += count;
            return 0;
        case Recipe: Get(recipes, [&](const auto& known) { return known.rcID == id; }, {.rcID = id}); return 0;
        case SkillRune:
            for (; count > 0; --count)
                Append(srunes, {.srAid = next(srunes, &Container::SkillRune::srAid), .iID = id, .srLV = 1});
            return srunes.back().srAid;
        case Weapon:
        case Armor:
        case Accessory:
            for (; count > 0; --count)
                Append(equipments, {.eAid = next(equipments, &Container::Equipment::eAid),
                                    .iID = id,
                                    .eLV = levels.upgrade,
                                    .syLV = levels.synthesis,
                                    .coLV = levels.composite});
            return equipments.back().eAid;
        default: Get(items, [&](const auto& owned) { return owned.iID == id; }, {.iID = id}).num += count; return 0;
    }
}

void Account::GiveItemSet(std::uint32_t itemSetId) {
    const auto column = [&](const char* name) { return SheetNumbers("ItemSetData", {itemSetId}, name); };
    const auto categories = column("Category"), ids = column("ItemId"), counts = column("ItemQuantity"),
               upgrades = column("UpgradeLV"), syntheses = column("SynthesisLV"), composites = column("CompositeLV");
    for (std::size_t i = 0; i < std::min({categories.size(), ids.size(), counts.size()}); ++i) {
        const auto number = [i](const std::vector<std::int64_t>& numbers) {
            return static_cast<std::uint32_t>(i < numbers.size() ? numbers[i] : 1);
        };
        Give(number(categories), number(ids), number(counts), {number(upgrades), number(syntheses), number(composites)});
    }
}

Container::Job* Account::PresentJob() {
    return Find(jobs, [&](const auto& job) { return job.jID == user.jID; });
}

void Account::Learn(std::uint32_t experience) {
    Container::Job* job = PresentJob();
    if (!job) return;
    const auto level = [&](const char* column) { return Number("JobLevelTable", {job->jID, job->jLV}, column); };
    job->jExp += experience;
    for (std::uint32_t needed = level("RequestExp"); needed > 0 && job->jExp >= needed; needed = level("RequestExp")) {
        ++job->jLV;
        job->sPoint += level("SPointAtLvup");
    }
}

void Account::GatherSkills() {
    std::vector<Container::Skill> all = askills.Copy();
    all.insert(all.end(), pskills.begin(), pskills.end());
    skills = all;
}

Accounts::Accounts(std::string folder) : folder(std::move(folder)) {
    std::filesystem::create_directories(this->folder);
    for (const auto& file : std::filesystem::directory_iterator(this->folder)) {
        if (file.path().extension() != ".json") continue;
        auto account = std::make_unique<Account>();
        if (Read(file.path(), *account)) all.push_back(std::move(account));
        else engine::LogError("the game server cannot read its player " + file.path().filename().string());
    }
}

Account& Accounts::Create(std::int64_t installID) {
    auto account = std::make_unique<Account>();
    if (!Read(SheetFolder() + "/../game/newplayer.json", *account))
        throw std::runtime_error("there is no new player to copy");
    account->viewerID = 10000001;
    for (const auto& other : all) account->viewerID = std::max(account->viewerID, other->viewerID + 1);
    while (std::filesystem::exists(PathOf(*account))) ++account->viewerID;  // a player who cannot be read is kept
    account->installID = installID;
    account->info.uCode = std::to_string(account->viewerID);
    for (const std::int64_t quest : SheetKeys("QuestBattleList"))
        Append(account->quests, {.qID = static_cast<std::uint32_t>(quest), .qState = 1});
    all.push_back(std::move(account));
    return *all.back();
}

std::string Accounts::PathOf(const Account& account) const {
    return folder + "/" + std::to_string(account.viewerID) + ".json";
}

bool Accounts::Save(const Account& account) const {
    return engine::WriteFileWhole(PathOf(account), Readable(account), true);
}

void Accounts::Restore(Account& account) const {
    Account saved;
    if (Read(PathOf(account), saved)) account = saved;
}

}  // namespace localworld
