/*
 * The hall is filled with other players, each built from a master data row and an active user.
 * Create orders the avatars and the things they hold, and CheckFinishCreating has to be true
 * before Setup puts them on their places with name plates and tap actions. UpdateLogic then moves
 * them and sorts the plates by distance. extraList owns the extras, while tap actions and
 * floatingOrder only point into it, and abOperationDict keeps one load for each thing.
 * ExecuteDestroy gives all of it back.
 */
#include "home/hall/HomeExtraManager.h"

#include <algorithm>
#include <ranges>

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarUtil.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/Extra.h"
#include "home/hall/HomeExtraTouchTrigger.h"
#include "home/hall/HomeFloating.h"
#include "home/hall/HomeFloatingButton.h"
#include "home/hall/HomeTopBackground.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIProfile.h"
#include "webapi/ClientDatabase.h"

using AssetBundles::AssetBundleManager;
using Ostravins::Database::ClientDatabase;
using Ostravins::Master::HomeExtraData;
using Ostravins::WebApi::Container::UserData;

namespace {

constexpr const char *attachmentAssetBundleName = "bar", *floatingName = "UI/Home/HomeFloating",
                     *floatingButtonName = "UI/Home/HomeFloatingButton";

engine::List<UserData> ActiveUsers() {
    engine::List<UserData> users{};
    ClientDatabase::MyHome()->GetActiveUsers(users);
    return users;
}

/// Who sits at a table has put his weapons away.
void PutAway(PlayerAvatarData& looks) {
    // Works on the looks made for the avatar, so the user's own data keeps its weapons.
    looks.LeftWeaponPartName.clear();
    looks.RightWeaponPartName.clear();
    looks.RightWeaponEffectName.clear();
    looks.LeftWeaponType = looks.RightWeaponType = {};
}

}  // namespace

HomeExtraManager::HomeExtraManager() = default;
// Defined where Extra is a complete type, which deleting the extras requires.
HomeExtraManager::~HomeExtraManager() = default;

void HomeExtraManager::Create() {
    const engine::List<UserData> users = ActiveUsers();
    const TableContainer& tables = *AppDelegator::Instance()->TableContainer();
    // With nobody active no factory is made and both lists stay empty, so CheckFinishCreating is
    // true straight away.
    if (users.empty()) return;
    avatarFactory = AvatarFactory::CreateInstance(nullptr);
    const auto* sheet = tables.Sheet<HomeExtraData>();
    for (const HomeExtraData& role : tables.All<HomeExtraData>()) {
        // The id counts from 1: with three users, 1 to 3 mean entries 0 to 2, while 0 and 4 leave
        // the role unfilled.
        if (role.UserDataId == 0 || role.UserDataId > users.size()) continue;
        const UserData& user = users[role.UserDataId - 1u];
        // A user who lacks one of these values gets no avatar, and his role stays empty.
        if (user.geID == 0 || user.jID == 0 || user.slot1.empty()) continue;
        // Each name is loaded once, however many people hold that thing; an empty name means an
        // empty hand.
        for (const std::string& thing : {role.RightAttachmentValue(sheet), role.LeftAttachmentValue(sheet)})
            if (!thing.empty() && !abOperationDict.contains(thing))
                abOperationDict[thing] =
                    AssetBundleManager::LoadAssetAsync(attachmentAssetBundleName, thing, engine::IsA<engine::Template>);
        // The list holds pointers, so an extra keeps its address while the list grows. The
        // factory's callback and the tap actions depend on that.
        Extra& extra = *extraList.emplace_back(std::make_unique<Extra>(role, user));
        PlayerAvatarData looks = AvatarFactory::CreateAvatarData(user, tables);
        if (extra.IsSeated()) PutAway(looks);
        // HomeActorPoint sets the same static detail to hd, so it is set anew before each of these
        // orders.
        AvatarUtil::SetAvatarDetail(AssetBundles::VariantNames::sd);
        avatarFactory->CreatePlayer(nullptr, looks, false, true, false, engine::Bind(&extra, &Extra::SetCreatedAvatar));
    }
}

bool HomeExtraManager::CheckFinishCreating() {
    // Both parts are needed, as Setup reads the models and the loaded things without waiting. An
    // extra without a model does not hold this up once his creation is over; Setup drops him.
    return std::ranges::none_of(extraList, &Extra::IsWaitSetup) &&
           std::ranges::all_of(abOperationDict, [](const auto& load) { return load.second->IsDone(); });
}

void HomeExtraManager::Setup(SceneHome* home, HomeTopBackground* hall) {
    background = hall;
    // Without a hall nothing is set up, and UpdateLogic stops at the same check.
    if (!background) return;
    SetupUiCamera(home->MainUiRoot());
    const auto plate = engine::Resources::Load<engine::Template>(floatingName);
    const auto& places = background->ExtraPoints();
    // Afterwards every extra left has a model and a place that exists, which the loop below takes
    // for granted. One with a good place goes if he has no model; one with a bad place goes
    // together with his model, which would otherwise stand about with no owner.
    std::erase_if(extraList, [&](const auto& extra) {
        const std::size_t place = extra->Role().PositionId;
        if (place > 0 && place <= places.size()) return !extra->Model();
        if (extra->Model()) engine::Destroy(extra->Model());
        return true;
    });
    for (const auto& extra : extraList) {
        // PositionId counts from 1, so place 1 is entry 0; the check above has ruled out 0, which
        // would wrap round here.
        HomeActorPoint& place = *places[extra->Role().PositionId - 1u];
        place.SetActor(extra->Model());
        GiveThings(*extra);
        if (place.HasTouchTrigger()) extra->Model()->Add<HomeExtraTouchTrigger>();
        auto* floating = plate->Make<HomeFloating>(floatingRoot);
        // Shared by the plate and the button. It reads the user at the moment of the tap, so it
        // passes on the latest fState, and it must not be called after extraList is cleared.
        const engine::Action onTap =
            engine::Bind(this, [this, home, who = extra.get()] { OpenUserDetailWindow(home, who->User()); });
        floating->SetupExtra(extra->Model(), extra->User().uName.Get(), onTap);
        if (place.HasFloatingButton())
            engine::Resources::Load<engine::Template>(floatingButtonName)
                ->Make<HomeFloatingButton>(floating->Name())
                ->Init(onTap);
        // Comes last, when the model is on its place and the plate is ready. UpdateLogic uses each
        // extra's plate without a check.
        extra->SetupAvatar(background->ExtraMovePaths(), floating);
    }
}

void HomeExtraManager::SetupUiCamera(engine::SceneObject* parent) {
    floatingRoot = engine::SceneObject::Make("floatingRoot", parent);
    // Fills the parent, so that the plates have the whole screen to be placed in.
    floatingRoot->Stretch();
    floatingRoot->Add<engine::Canvas>()->order = -1;  // under every screen and button, whenever those come
}

void HomeExtraManager::OpenUserDetailWindow(SceneHome* home, const UserData& user) {
    using Ostravins::OstravinsSystemUtil;
    const auto* town = ClientDatabase::MyHome();
    engine::List<Ostravins::WebApi::Container::UserJob> jobs{};
    engine::List<Ostravins::WebApi::Container::UserMedal> medals{};
    // Both calls fetch the entries of all active users; the ones for this user are picked out by
    // uID below.
    town->GetActiveUserJobs(jobs);
    town->GetActiveUserMedals(medals);
    // The profile gets UpdateExtraUserFState as its callback, through which the friend state kept
    // in the extras is brought up to date.
    CommonUI::Instance()->CommonProfileUI()->OpenHomeProfile(
        home, user, OstravinsSystemUtil::FindUserIdJobDatas(user.uID, jobs),
        OstravinsSystemUtil::FindUserIdMedalDatas(user.uID, medals), engine::Absent, false,
        engine::Bind(this, &HomeExtraManager::UpdateExtraUserFState));
}

std::shared_ptr<engine::Template> HomeExtraManager::GetPrefab(const std::string& name) const {
    const auto load = abOperationDict.find(name);
    // An unknown name, the empty one included, gives null, which GiveThings takes as nothing to
    // hold.
    return load == abOperationDict.end() ? nullptr : load->second->GetAsset<engine::Template>();
}

void HomeExtraManager::GiveThings(Extra& extra) {
    const auto* nodes = extra.Model()->GetInChildren<NodeData>();
    const auto* sheet = AppDelegator::Instance()->TableContainer()->Sheet<HomeExtraData>();
    // Without NodeData there are no hands to attach to, so not even the listener is added.
    if (!nodes) return;
    auto* listener = extra.Model()->Add<HomeExtraAnimEventListener>();
    const auto hold = [&](const std::string& name, engine::SceneObject* hand) {
        // A thing that did not load, or a missing hand, leaves only that hand empty.
        if (const auto thing = GetPrefab(name); thing && hand) listener->CreateAttachment(*thing, hand);
    };
    hold(extra.Role().RightAttachmentValue(sheet), nodes->RightHandRoot);
    hold(extra.Role().LeftAttachmentValue(sheet), nodes->LeftHandRoot);
}

void HomeExtraManager::UpdateLogic() {
    if (!background) return;
    // Built anew in each pass, because it holds plain pointers to extras that may be gone since
    // the last one.
    floatingOrder.clear();
    for (const auto& extra : extraList) {
        // The extra's own step comes before his plate is placed and its distance read, so the
        // order fits this pass.
        extra->UpdateLogic();
        extra->Floating()->UpdatePosition(*background->ModelCamera());
        // The nearest lies uppermost.
        const float distance = extra->Floating()->Distance();
        // Keeps the list falling by distance: 5, 9 and 7 coming in that order end as 9, 7, 5.
        // Equal distances stay in the order of extraList, so such plates do not swap places from
        // pass to pass.
        const auto further =
            std::ranges::upper_bound(floatingOrder, distance, std::greater(), &std::pair<float, Extra*>::first);
        floatingOrder.emplace(further, distance, extra.get());
    }
    // They are only moved when somebody has passed somebody.
    for (std::size_t i = 0; i < floatingOrder.size(); ++i) {
        engine::SceneObject* plate = floatingOrder[i].second->Floating()->Object();
        // A later sibling is drawn over an earlier one, so the nearest has to come last. Going up
        // from 0, a move only shifts plates at higher indexes and those already placed stay right.
        if (plate->SiblingIndex() != static_cast<int>(i)) plate->SetSiblingIndex(static_cast<int>(i));
    }
    namePlaces.clear();
    // Goes from the nearest to the furthest, so the nearest name is placed while namePlaces is
    // still empty.
    for (const auto& [distance, extra] : floatingOrder | std::views::reverse) extra->Floating()->PlaceName(namePlaces);
}

void HomeExtraManager::SuspendExtra() {
    for (const auto& extra : extraList) extra->Suspend();
}
void HomeExtraManager::ResumeExtra() {
    for (const auto& extra : extraList) extra->Resume();
}

void HomeExtraManager::UpdateExtraList() {
    for (const auto& extra : extraList) UpdateExtraUserFState(extra->User());
}

// All extras are searched, because several roles may name the same UserDataId and each holds its
// own copy of the user.
void HomeExtraManager::UpdateExtraUserFState(const UserData& userData) {
    const std::uint32_t uID = userData.uID;
    for (const auto& extra : extraList)
        if (extra->User().uID == uID) extra->User().fState = static_cast<std::uint32_t>(FriendStateOf(uID));
}

void HomeExtraManager::ExecuteDestroy() {
    // One unload for each load that Create began: three different things mean three calls. The
    // count comes from the dictionary, so this must run before it is cleared.
    for (std::size_t i = 0; i < abOperationDict.size(); ++i)
        AssetBundleManager::UnloadAssetBundle(attachmentAssetBundleName);
    abOperationDict.clear();
    extraList.clear();
    // It hangs under the main UI root, so it has to be removed here; the plates were made under it
    // and go with it.
    if (floatingRoot) engine::Destroy(floatingRoot);
    // The factory was made without an owner object. It is missing when Create found no users.
    if (avatarFactory) engine::Destroy(avatarFactory->Object());
}
