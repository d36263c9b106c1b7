// Signing in, the character, and moving to another device.

#include <cctype>

#include "engine/Crypto.h"
#include "engine/Strings.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Routes.h"
#include "localworld/game/SheetNumbers.h"
#include "localworld/sdk/LocalAccounts.h"
#include "platform_sdk/binding/GraphRecords.h"
#include "webapi/Master.h"
#include "webapi/Morvath.h"
#include "webapi/Player.h"
#include "webapi/Title.h"
#include "webapi/Version.h"

namespace localworld {

using namespace Ostravins::WebApi::Player;
using namespace Ostravins::WebApi::Title;
using namespace Ostravins::WebApi::Version;
using Ostravins::WebApi::WebApiError;

std::string HashPass(std::string_view pass) { return engine::ToHex(engine::Sha256(engine::AsBytes(pass))); }

std::string RandomText(int length) {
    static constexpr char letters[] = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";  // 32 that are not mistaken for one another
    std::string text;
    for (const std::uint8_t byte : engine::RandomBytes(static_cast<std::size_t>(length))) text += letters[byte % 32];
    return text;
}

namespace {

/// A new pass, since only its hash is kept.
std::string RenewPass(Account& account) {
    const std::string pass = RandomText(16);
    account.passHash = HashPass(pass);
    return pass;
}

Account* PlayerOf(Visit& visit, const std::string& userKey) {
    return visit.accounts.Find([&](const Account& other) { return other.publisherID == userKey; });
}

/// A publisher's account has one player.
void Link(Visit& visit, Account& account, const std::string& userKey) {
    if (Account* former = PlayerOf(visit, userKey)) {
        former->publisherID = "";
        visit.accounts.Save(*former);
    }
    account.publisherID = userKey;
}

Account& SignIn(Visit& visit, const PlayerLoginOrCreateRequest& request, PlayerLoginOrCreateResponse& answer) {
    const bool isPublished = !request.userKey.empty() && visit.town.isSignedIn &&
                             visit.town.isSignedIn(request.userKey, request.accessToken);
    if (!request.pcode.empty()) {
        Account* account = visit.accounts.Find([&](const Account& other) { return other.pcode == request.pcode; });
        if (account && account->passHash == HashPass(request.pass.Get())) {
            // The game may have ended between the messenger's yes to a link and ours.
            const bool isUnfinishedLink =
                request.providerID == static_cast<std::int32_t>(Morvath::AuthProvider::AuthProviderVemo) &&
                !PlayerOf(visit, request.userKey);
            if (isPublished && (account->publisherID.empty() || isUnfinishedLink))
                Link(visit, *account, request.userKey);
            std::erase_if(visit.town.transfers, [&](const auto& code) {
                return code.second.isUsed && code.second.viewerID == account->viewerID;
            });
            return *account;
        }
        // Whoever signed in to the player's own account has lost the pass; the others have lost the player. Without a
        // pass it is this device that has lost something, and it asks before it begins anew.
        const bool isElsewhere =
            account && isPublished && account->publisherID != request.userKey && !request.pass.empty();
        throw Refusal(
            isElsewhere ? WebApiError::Supported::LoginAtOtherDevices : WebApiError::Supported::NgTakeoverCode);
    }
    if (request.installID != 0)
        if (Account* account =
                visit.accounts.Find([&](const Account& other) { return other.installID == request.installID; }))
            return *account;
    Account* account = isPublished ? PlayerOf(visit, request.userKey) : nullptr;
    if (!account) {
        const auto bytes = engine::RandomBytes(7);
        std::int64_t installID = request.installID;
        if (installID == 0)
            for (const std::uint8_t byte : bytes) installID = installID << 8 | byte;
        account = &visit.accounts.Create(installID);
        account->pcode = RandomText(12);
        if (visit.town.hasTutorial && !LocalAccounts::BeginsInTown(request.userKey.Get()))
            account->stories = List<Container::Story>::Empty();
        constexpr std::size_t longestName = 8;
        const std::string name = engine::Utf16Part(LocalAccounts::NameInTown(request.userKey.Get()), 0, longestName);
        if (!name.empty()) account->user.uName = name;
        if (isPublished) account->publisherID = request.userKey;
    }
    answer.pcode = account->pcode;
    answer.pass = RenewPass(*account);
    return *account;
}

Container::RcodeResult HandOver(Account& account) {
    return {.installID = account.installID,
            .viewerID = account.viewerID,
            .pcode = account.pcode,
            .pass = RenewPass(account)};
}

Container::RcodeResult Transfer(Visit& visit, const std::string& rcode, const std::string& pass) {
    const auto code = visit.town.transfers.find(rcode);
    if (code == visit.town.transfers.end() || code->second.end < visit.now || code->second.passHash != HashPass(pass))
        throw Refusal(WebApiError::Supported::NgTakeoverCode);
    Account* account = visit.accounts.ById(code->second.viewerID);
    if (!account) throw Refusal(WebApiError::Supported::NgTakeoverCode);  // codes outlive a player whose file is lost
    code->second.isUsed = true;
    visit.player = account;
    account->publisherID = "";  // it follows the player to the new device
    return HandOver(*account);
}

Container::RcodeResult LoadPublished(Visit& visit, const std::string& userKey, const std::string& accessToken) {
    if (!visit.town.isSignedIn || !visit.town.isSignedIn(userKey, accessToken)) throw Refusal(notPossible);
    Account* account = PlayerOf(visit, userKey);
    if (!account) throw Refusal(notPossible);
    visit.player = account;
    return HandOver(*account);
}

/// The rows that this server goes by.
void ShowMaster(Ostravins::WebApi::Master::MasterCheckResponse& answer) {
    std::vector<Ostravins::WebApi::Master::JobList> jobs;
    for (const std::int64_t id : SheetKeys("JobList")) {
        const auto cell = [&](const char* column) { return Number("JobList", {id}, column); };
        const auto before = SheetNumbers("JobList", {id}, "RequiredJob"),
                   levels = SheetNumbers("JobList", {id}, "RequiredLv");
        jobs.push_back({.jID = static_cast<std::uint32_t>(id),
                        .NameMsgID = cell("NameMsgID"),
                        .DescMsgID = cell("DescMsgID"),
                        .Tier = cell("Tier"),
                        .PreviousJob = before.empty() ? 0 : static_cast<std::uint32_t>(before[0]),
                        .JobChangeLv = levels.empty() ? 0 : static_cast<std::uint32_t>(levels[0])});
    }
    std::vector<Ostravins::WebApi::Master::QuestBattleList> quests;
    for (const std::int64_t id : SheetKeys("QuestBattleList")) {
        const auto cell = [&](const char* column) { return Number("QuestBattleList", {id}, column); };
        quests.push_back(
            {.qID = static_cast<std::uint32_t>(id),
             .Chapter = static_cast<std::uint8_t>(cell("Chapter")),
             .SortId = static_cast<std::uint16_t>(cell("SortId")),
             .MsgNameId = cell("MsgNameId"),
             .MsgDescId = cell("MsgDescId"),
             .QuestType = static_cast<std::uint8_t>(cell("QuestType")),
             .Difficulty = static_cast<std::uint8_t>(cell("Difficulty")),
             .LimitTime = static_cast<std::int32_t>(cell("LimitTime")),
             .QuestStageId = cell("QuestStageId")});
    }
    answer.JobList = jobs, answer.QuestBattleList = quests;
}

}  // namespace

void CheckWords(std::string text) {
    std::ranges::transform(text, text.begin(), [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
    for (const char* word : {"admin", "moderator", "operator"})
        if (text.find(word) != std::string::npos) throw Refusal(WebApiError::Supported::NgWord);
}

void Routes::AddAccount() {
    Add<PlayerLoginOrCreateRequest, PlayerLoginOrCreateResponse>(
        "player/loginorcreate", [](Visit& visit, const auto& request, auto& answer) {
            visit.player = &SignIn(visit, request, answer);
            visit.isSigningIn = true;
            LeaveLobby(visit);
            answer.viewerID = visit.player->viewerID;
            answer.installID = visit.player->installID;
        });
    Add<PlayerLoginRequest, PlayerLoginResponse>("player/login", [](Visit& visit, const auto& request, auto& answer) {
        visit.player = visit.accounts.Find([&](const Account& other) {
            return request.installID != 0 && other.installID == request.installID;
        });
        if (!visit.player) throw Refusal(notPossible);
        visit.isSigningIn = true;
        answer.viewerID = visit.player->viewerID;
        answer.installID = visit.player->installID;
    });
    Add<PlayerInitRequest, PlayerInitResponse>("player/init", [](Visit& visit, const auto& request, auto&) {
        visit.player->user.geID = request.geID;
        if (request.hID != 0) visit.player->user.hID = request.hID;  // nobody asks to be bald
    });
    Add<PlayerSetRequest, PlayerSetResponse>("player/set", [](Visit& visit, const auto& request, auto&) {
        if (request.uName.empty()) throw Refusal(WebApiError::Supported::InputNone);
        CheckWords(request.uName.Get());
        CheckWords(request.greeting.Get());
        Container::UserMain& user = visit.player->user;
        user.uName = request.uName, user.greeting = request.greeting;
        const auto change = [](std::uint32_t& look, std::uint32_t wanted) { look = wanted != 0 ? wanted : look; };
        change(user.geID, request.geID), change(user.hID, request.hID), change(user.hcID, request.hcID);
        change(user.scID, request.scID), change(user.ecID, request.ecID), change(user.voID, request.voID);
    });
    Add<PlayerChangeRequest, PlayerChangeResponse>("player/change", [](Visit& visit, const auto& request, auto&) {
        if (!Find(visit.player->jobs, [&](const auto& job) { return job.jID == request.jID; })) {
            if (!visit.player->MayBegin(request.jID)) throw Refusal(notPossible);
            visit.player->Begin(request.jID);
        }
        visit.player->user.jID = request.jID;
    });
    Add<PlayerCheckRequest, PlayerCheckResponse>("player/check");
    Add<PlayerStorageRequest, PlayerStorageResponse>("player/storage", [](Visit& visit, const auto& request, auto&) {
        Container::UserInfo& info = visit.player->info;
        std::uint32_t* const boxes[] = {
            nullptr, &info.maxC1, &info.maxC2, &info.maxC3, &info.maxC4, nullptr, &info.maxC6};
        std::uint32_t* box = request.storage < std::size(boxes) ? boxes[request.storage] : nullptr;
        const auto setting = [&](const char* column) {
            return static_cast<std::uint32_t>(SheetNumber("StorageSettings", {request.storage}, column));
        };
        const std::uint32_t stages = std::max(request.expand, 1u);
        const std::uint64_t size = box ? std::uint64_t{*box} + std::uint64_t{setting("ExpandSize")} * stages : 0;
        if (!box || size > setting("MaximumCapacity") || !visit.player->PayGems(setting("ExpandCost") * stages))
            throw Refusal(notPossible);
        *box = static_cast<std::uint32_t>(size);
    });
    Add<PlayerCheckRcodeRequest, PlayerCheckRcodeResponse>(
        "player/checkrcode", [](Visit& visit, const auto& request, auto& answer) {
            // Not as the world begins: the machine's clock may be wrong for one start.
            std::erase_if(visit.town.transfers, [&](const auto& one) { return one.second.end < visit.now; });
            const std::string code = RandomText(10);
            const std::uint32_t end = visit.now + 7 * 24 * 3600;
            visit.town.transfers[code] = {HashPass(request.pass.Get()), end, visit.player->viewerID};
            answer.rcodeInfo = {.rcode = code, .pass = request.pass, .tEnd = end};
        });
    Add<PlayerApplyRcodeRequest, PlayerApplyRcodeResponse>(
        "player/applyrcode", [](Visit& visit, const auto& request, auto& answer) {
            answer.rcodeResult = Transfer(visit, request.rcode, request.pass);
        });
    Add<Ostravins::WebApi::Player::PlayerLoadUserDataRequest, Ostravins::WebApi::Player::PlayerLoadUserDataResponse>(
        "player/loaduserdata", [](Visit& visit, const auto& request, auto& answer) {
            answer.rcodeResult = LoadPublished(visit, request.userKey, request.accessToken);
        });
    Add<PlayerMigrationUserRequest, PlayerMigrationUserResponse>(
        "player/migrationuser", [](Visit& visit, const auto& request, auto& answer) {
            if (!visit.town.isSignedIn || !visit.town.isSignedIn(request.userKey, request.accessToken))
                throw Refusal(notPossible);
            Link(visit, *visit.player, request.userKey);
            // The pass stays: this device goes on with it.
            answer.rcodeResult = {
                .installID = visit.player->installID, .viewerID = visit.player->viewerID, .pcode = visit.player->pcode};
        });

    Add<TitleAnnounceRequest, TitleAnnounceResponse>(
        "title/announce", [](Visit& visit, const auto&, auto& answer) { answer.announces = visit.town.announces; });
    Add<TitleApplyRcodeRequest, TitleApplyRcodeResponse>(
        "title/applyrcode", [](Visit& visit, const auto& request, auto& answer) {
            answer.rcodeResult = Transfer(visit, request.rcode, request.rcPass);
        });
    Add<Ostravins::WebApi::Title::PlayerLoadUserDataRequest, Ostravins::WebApi::Title::PlayerLoadUserDataResponse>(
        "title/loaduserdata", [](Visit& visit, const auto& request, auto& answer) {
            answer.rcodeResult = LoadPublished(visit, request.userKey, request.accessToken);
        });

    const auto unified = [](const Town& town) {
        std::int32_t sum = 0;
        for (const auto& version : town.versions) sum = std::max(sum, version.num);
        return sum;
    };
    Add<VersionGetCurrentRequest, VersionGetCurrentResponse>(
        "version/getcurrent", [unified](Visit& visit, const auto&, auto& answer) {
            std::vector<Container::VersionShortID> groups;
            for (const auto& version : visit.town.versions)
                if (std::ranges::none_of(groups, [&](const auto& group) { return group.group == version.group; }))
                    groups.push_back({.group = version.group, .num = version.num});
            answer.Versions = groups;
            answer.UnifiedVersion = unified(visit.town);
        });
    Add<VersionGetCurrentAllRequest, VersionGetCurrentAllResponse>(
        "version/getcurrentall", [unified](Visit& visit, const auto&, auto& answer) {
            answer.Versions = visit.town.versions;
            answer.UnifiedVersion = unified(visit.town);
        });
    Add<Ostravins::WebApi::Master::MasterCheckRequest, Ostravins::WebApi::Master::MasterCheckResponse>(
        "master/check", [](Visit&, const auto&, auto& answer) { ShowMaster(answer); });
    using namespace Ostravins::WebApi::Morvath;
    Add<MorvathCheckTokenExpireRequest, MorvathCheckTokenExpireResponse>(
        "morvath/checktokenexpire",
        [](Visit& visit, const auto& request, auto& answer) { answer.result = request.accessTokenExpire > visit.now; });
}

}  // namespace localworld
