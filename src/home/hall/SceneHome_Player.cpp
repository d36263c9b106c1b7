// The player as the town knows him: his decks, what he is worth, his looks, and his place in a party.

#include <algorithm>
#include <functional>

#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/ActorUtility.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAvatarData.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "realtime/OstravinsSocket.h"
#include "webapi/ClientDatabase.h"

namespace Container = Ostravins::WebApi::Container;
using Ostravins::Database::ClientDatabase;

void SceneHome::SetDeckManager() {
    if (!deckManager) deckManager = engine::MakeOwn<Ostravins::DeckManager>();
    Ostravins::WebApi::Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    if (deckManager->HasEdits() && deckManager->Job().jID == user.jID) return;
    deckManager->Set(user.jID, *TableContainer());
}

void SceneHome::SetActorParameter() {
    const auto* account = ClientDatabase::MyAccount();
    Container::UserMain user;
    Container::Job job;
    engine::List<Container::Equipment> fitted{};
    engine::List<Container::Skill> passives{};
    account->GetUserMain(user);
    account->GetFittingJob(user.jID, job);
    account->GetFittingEquipments(fitted);
    account->GetPassiveSkills(passives);

    const auto deckSrunes = account->GetDeckSrune(job.jID, job.dID);
    engine::List<engine::List<Container::SkillRune>> runes(deckSrunes.size());
    std::ranges::transform(deckSrunes, runes.begin(), [&](const auto& entry) { return account->GetSkillRune(entry); });

    engine::List<std::int64_t> ids{};
    account->GetSubDeckIds(
        job.jID, job.dID, Ostravins::OstravinsSystemUtil::GetSubDeckCount(*TableContainer(), job.jID, job.jLV), ids);
    engine::List<Container::Equipment> subEquips{};
    account->GetFittingEquipments(ids, subEquips);

    paramContainer = ActorUtility::CreateActorParameterFromUserData(
        job.jID, job.jLV, static_cast<std::uint16_t>(user.fmID), fitted, subEquips, runes, passives, *TableContainer());
    paramContainer->Calculation(false);
}

void SceneHome::SetMyData() {
    const auto* client = dynamic_cast<Ostravins::Relay::OstravinsSocket*>(Quon::Sys::RelayManager::Client());
    if (!client || !client->HasPlace()) return;
    const auto* account = ClientDatabase::MyAccount();
    Container::UserData user;
    account->GetMyUserData(user);
    Container::Job job;
    account->GetFittingJob(user.jID, job);
    engine::List<Container::Deck> decks{};
    account->GetDecks(decks);
    const auto deck = std::ranges::find_if(
        decks, [&](const Container::Deck& each) { return each.jID == job.jID && each.dID == job.dID; });
    user.hidehelm = deck != decks.end() && deck->IsHideHacs();
    engine::List<Container::Equipment> subEquips{};
    account->GetSubEquips(job.jID, job.dID, subEquips);
    engine::List<Container::Medal> medals{};
    account->GetMedals(medals);
    engine::List<Container::Skill> skills{};
    account->GetPassiveSkills(skills);
    std::vector<std::int64_t> levels;
    for (const Container::Skill& skill : skills)
        if (skill.sLV != 0)
            levels.push_back(
                static_cast<std::int64_t>(OstravinsSharedUtil::GenerateIdFromGroupAndLevel(skill.sID, skill.sLV)));
    if (!levels.empty()) user.pskills = levels;

    auto player = std::make_shared<Ostravins::Database::DBPartyPlayer>(client->MyActorNr());
    player->SetUsersData(user, subEquips, medals);
    ClientDatabase::PartyPlayerGroup()->SetMember(player);
}

SceneHome::UserData SceneHome::MakeUserData(const Job& job, const List<Equipment>& equipments, bool isHideHelm) {
    UserData look;
    look.hidehelm = isHideHelm;
    if (equipments.size() < 4) return look;
    const auto worn = [&](std::size_t place) {
        const Equipment& piece = equipments[place];
        return List<std::uint32_t>{piece.iID, piece.eLV, piece.syLV};
    };
    look.slot1 = worn(0);
    if (equipments[1].iID != 0) look.slot2 = worn(1);
    look.slot3 = List<std::uint32_t>{equipments[2].iID, equipments[2].eLV};
    look.slot4 = List<std::uint32_t>{equipments[3].iID, equipments[3].eLV};
    Container::UserMain user;
    if (!ClientDatabase::MyAccount()->GetUserMain(user)) return look;
    look.geID = user.geID, look.hID = user.hID, look.hcID = user.hcID;
    look.scID = user.scID, look.ecID = user.ecID, look.voID = user.voID;
    look.jID = job.jID, look.jLV = job.jLV;
    return look;
}

PlayerAvatarData SceneHome::GetAvatarData(const ::TableContainer& tables, const Job& job,
                                          const List<Equipment>& equipments, bool isHideHelm) {
    return AvatarFactory::CreateAvatarData(MakeUserData(job, equipments, isHideHelm), tables);
}

PlayerAvatarData SceneHome::GetAvatarData(const Job& job, const List<Equipment>& equipments, bool isHideHelm) const {
    return GetAvatarData(*TableContainer(), job, equipments, isHideHelm);
}

namespace {
PlayerAvatarData MakeAvatar(const ::TableContainer& tables,
                            const std::function<bool(std::uint32_t jobId)>& isHideHelm) {
    const auto* account = ClientDatabase::MyAccount();
    Container::UserMain user;
    Container::Job job;
    engine::List<Container::Equipment> fitted{};
    account->GetUserMain(user);
    account->GetFittingJob(user.jID, job);
    account->GetFittingEquipments(fitted);
    return SceneHome::GetAvatarData(tables, job, fitted, isHideHelm(job.jID));
}
}  // namespace

PlayerAvatarData SceneHome::CreateMyAvatarData() const {
    return MakeAvatar(*TableContainer(), [this](std::uint32_t) { return deckManager->GetCurrentDeck().IsHideHacs(); });
}

PlayerAvatarData SceneHome::MakeMyAvatarData(const ::TableContainer& tables) {
    return MakeAvatar(tables, [](std::uint32_t jobId) {
        engine::List<Container::Deck> decks{};
        ClientDatabase::MyAccount()->GetDecks(decks);
        bool isHideHelm = false;
        for (const Container::Deck& deck : decks)
            if (deck.jID == jobId) isHideHelm = deck.IsHideHacs();
        return isHideHelm;
    });
}

PlayerAvatarData SceneHome::CreateJobAvatarData(const Job& job) const {
    const auto* account = ClientDatabase::MyAccount();
    List<Container::Deck> decks{};
    account->GetDecks(decks);
    const auto deck = std::ranges::find(decks, job.jID, &Container::Deck::jID);
    if (deck == decks.end()) return GetAvatarData(job, engine::Absent, false);
    return GetAvatarData(job, account->GetDeckEquipments(*deck), deck->IsHideHacs());
}
