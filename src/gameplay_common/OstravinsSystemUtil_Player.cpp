// The signed-in player and what is new for him.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Clock.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeUIFooter.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/MorvathUtil.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Home.h"

namespace Ostravins {

using Database::ClientDatabase;
using engine::List;
using namespace WebApi;

namespace {

/// The records of one user, made into others.
template <class To, class From, class Make>
engine::List<To> Pick(std::uint32_t userId, const engine::List<From>& all, Make make) {
    if (all.IsAbsent()) return engine::Absent;
    std::vector<To> found;
    for (const From& record : all)
        if (record.uID == userId) found.push_back(make(record));
    return found;
}

/// What ends a clearing, whatever the answer: input is free again, then its caller goes on.
std::function<void()> LockUntilDone(engine::Action callback) {
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::ConnectingImage);
    return [lock, callback] {
        lock->Release();
        engine::RunGuarded("news cleared", callback);
    };
}

}  // namespace

std::uint32_t OstravinsSystemUtil::GetUserId() {
    const AppDelegator* app = AppDelegator::Instance();
    return app ? static_cast<std::uint32_t>(app->ConfigInstance()->ViewerID()) : 0;
}

bool OstravinsSystemUtil::IsVemoFriend(std::string_view userKey) {
    const auto& friends = MorvathUtil::Instance()->GameFriendUserKeys();
    return std::ranges::find(friends, userKey) != friends.end();
}

void OstravinsSystemUtil::SpinCircle(engine::SceneObject& circle) {
    engine::Vec3 angles = circle.LocalEuler();
    angles.z += CircleSpinSpeed * engine::Clock::Get().DeltaSeconds();
    circle.SetLocalEuler(angles);
}

std::uint32_t OstravinsSystemUtil::GetNowBoxStorage(BoxCategory category) {
    Container::UserInfo info;
    ClientDatabase::MyAccount()->GetUserInfo(info);
    switch (category) {
        case BoxCategory::Weapon: return info.maxC1;
        case BoxCategory::Armor: return info.maxC2;
        case BoxCategory::Accessary: return info.maxC3;
        case BoxCategory::Item: return info.maxC4;
        case BoxCategory::SkillRune: return info.maxC6;
    }
    return 0;
}

std::string OstravinsSystemUtil::GetBoxCategoryFullText(BoxCategory category) {
    switch (category) {
        case BoxCategory::Weapon: return MessageText("Msg_Shop_10006100");
        case BoxCategory::Armor: return MessageText("Msg_Shop_10006200");
        case BoxCategory::Accessary: return MessageText("Msg_Shop_10006300");
        case BoxCategory::Item: return MessageText("Msg_Shop_10006500");
        case BoxCategory::SkillRune: return MessageText("Msg_Shop_10006400");
    }
    return "";
}

List<Container::UserJob> OstravinsSystemUtil::FindUserIdJobDatas(std::uint32_t userId,
                                                                 const List<Container::UserJob>& jobs) {
    return Pick<Container::UserJob>(userId, jobs, std::identity());
}

List<Container::UserSkill> OstravinsSystemUtil::FindUserIdSkillDatas(std::uint32_t userId,
                                                                     const List<Container::UserSkill>& skills) {
    return Pick<Container::UserSkill>(userId, skills, std::identity());
}

List<Container::Medal> OstravinsSystemUtil::FindUserIdMedalDatas(std::uint32_t userId,
                                                                 const List<Container::UserMedal>& medals) {
    return Pick<Container::Medal>(
        userId, medals, [](const auto& medal) { return Container::Medal{.mdID = medal.mdID}; });
}

List<Container::Equipment> OstravinsSystemUtil::FindUserIdSubEquipDatas(std::uint32_t userId,
                                                                        const List<Container::UserSubDeck>& subDecks) {
    // A piece that no level is told of has the first: one without any adds nothing to its owner.
    return Pick<Container::Equipment>(userId, subDecks, [](const auto& piece) {
        return Container::Equipment{
            .iID = piece.iID, .eLV = piece.eLV, .syLV = std::max(piece.syLV, 1u), .coLV = std::max(piece.coLV, 1u)};
    });
}

List<Container::Skill> OstravinsSystemUtil::GetFittingJobSkill(const TableContainer& tables, std::uint32_t jID) {
    List<Container::Skill> skills{};
    if (!ClientDatabase::MyAccount()->GetSkills(skills) || skills.IsAbsent()) return engine::Absent;
    std::vector<Container::Skill> fitting;
    for (const Container::Skill& skill : skills) {
        Master::PassiveMasterData passive;
        if (skill.jID == jID || (tables.GetPassive(skill.sID, passive) && passive.TargetJobs == 0))
            fitting.push_back(skill);
    }
    return fitting;
}

List<Container::UserSkill> OstravinsSystemUtil::GetUserSkills() {
    List<Container::Skill> skills{};
    ClientDatabase::MyAccount()->GetSkills(skills);
    std::vector<Container::UserSkill> learned;
    for (const Container::Skill& skill : skills)
        if (skill.sLV != 0) learned.push_back({.jID = skill.jID, .sID = skill.sID, .sLV = skill.sLV});
    return learned;
}

std::uint32_t OstravinsSystemUtil::GetSubDeckCount(const TableContainer& tables, std::uint32_t jID, std::uint32_t jLV) {
    Master::JobLevelTable row;
    return tables.GetJobLevelData(jID, jLV, row) ? row.SubDeckSlotNum : 0;
}

std::uint32_t OstravinsSystemUtil::GetNewBatch(NewsCategory category) {
    using enum NewsCategory;
    List<Container::News> news{};
    if (!ClientDatabase::MyAccount()->GetNews(news)) return 0;
    const auto sum = [](NewsCategory a, NewsCategory b) { return std::min(GetNewBatch(a) + GetNewBatch(b), 99u); };
    switch (category) {
        case Temple: return sum(Job, Skill);
        case Shop: return GetNewBatch(ShopOrb);
        case Friend: return sum(NewFriend, RequestFriend);
        case Battle: return sum(Party, Raid);
        case AllMision: return sum(Mission, DailyMission);
        default: break;
    }
    std::uint32_t count = 0;
    const auto id = static_cast<std::uint32_t>(category);
    if (id == 0 || id == 16 || id > static_cast<std::uint32_t>(Announce)) return 0;
    for (const Container::News& entry : news)
        if (entry.naID == id) count = entry.num;  // the last one counts
    return std::min(count, 99u);
}

void OstravinsSystemUtil::ClearNewsApi(NewsCategory category, engine::Action callback, std::uint32_t jID,
                                       const List<std::uint32_t>& msID, const List<std::uint32_t>& anID) {
    if (GetNewBatch(category) == 0) return engine::RunGuarded("news cleared", callback), void();
    if (category == NewsCategory::Announce) return ClearAnnounce(anID, std::move(callback));
    ServerCall::AskAndStore<Home::HomeClearNewsResponse>(
        AppDelegator::Instance(),
        [&](auto received, auto failed) {
            const auto id = static_cast<std::uint32_t>(category);
            if (category == NewsCategory::Mission) Home::ClearNews(id, msID, received, failed);
            else if (category == NewsCategory::Skill) Home::ClearNews(id, jID, received, failed);
            else Home::ClearNews(id, received, failed);
        },
        [finish = LockUntilDone(std::move(callback))](const auto*) { finish(); });
}

void OstravinsSystemUtil::ClearAnnounce(const List<std::uint32_t>& anID, engine::Action callback) {
    const auto finish = LockUntilDone(std::move(callback));
    AppDelegator* app = AppDelegator::Instance();
    // The title shows notices, too, and there may be nobody signed in.
    if (anID.empty() || app->ConfigInstance()->ViewerID() <= 0) return finish();
    ServerCall::AskAndStore<Home::HomeClearAnnounceNewsResponse>(
        app, [&](auto received, auto failed) { Home::ClearAnnounceNews(anID, received, failed); },
        [finish](const auto*) { finish(); });
}

bool OstravinsSystemUtil::IsBannerAttributeType(BannerAttribute type, std::uint32_t attribute) {
    const std::uint32_t own = type == BannerAttribute::Home ? 1 : 2;
    return (type == BannerAttribute::Home || type == BannerAttribute::Shop) &&
           (attribute == own || attribute == 3 || attribute == 7);
}

}  // namespace Ostravins
