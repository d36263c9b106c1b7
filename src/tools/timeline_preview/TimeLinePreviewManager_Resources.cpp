// What can be shown, and how it is loaded.

#include <fmt/format.h>

#include <algorithm>

#include "app/AssetBundleManager.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/TimeLineData.h"
#include "battle/enemies/Enemy.h"
#include "battle/enemies/EnemyManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/Player.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/world/BattleBuilding.h"
#include "battle/world/BattleBuildingManager.h"
#include "battle/world/BulletManager.h"
#include "battle/world/SummonMonster.h"
#include "battle/world/SummonMonsterManager.h"
#include "engine/Storage.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

namespace {

/// In the order in which Init takes them.
const std::vector<Quon::AssetFileInfo> preLoadAssetFileInfos{
    {"character", "Assets/AssetBundle/Character/PlayerRootPrefab.prefab"},
    {"character", "Assets/AssetBundle/Character/EnemyRootPrefab.prefab"},
    {"character", "Assets/AssetBundle/Character/SummonMonsterRootPrefab.prefab"},
    {"character", "Assets/AssetBundle/Character/BattleBuildingRootPrefab.prefab"}};

/// By the motion type of a player's timelines.
constexpr const char* avatarJsonFileNames[] = {
    "PreviewAvatarData_Swd.json", "PreviewAvatarData_Swd.json", "PreviewAvatarData_Ths.json",
    "PreviewAvatarData_Spr.json", "PreviewAvatarData_Axe.json", "PreviewAvatarData_Bow.json",
    "PreviewAvatarData_Wnd.json", "PreviewAvatarData_Twn.json"};

/// By the type of a piece of equipment.
constexpr const char* equipTypeNames[] = {
    "なし", "片手剣", "両手剣", "槍",   "斧",           "弓",   "杖",   "盾",        "ローブ",
    "帽子", "服",     "重鎧",   "重兜", "サークレット", "軽鎧", "軽兜", "アクセサリ"};
// The first entry does double duty: it labels the empty choice of a slot and stands in for an
// equipment type outside the table.
constexpr const char *nothing = equipTypeNames[0], *unknownName = "名称不明";

// Walks a master sheet and hands over each row that could be read. A missing sheet yields no rows,
// and a row that fails to read is skipped. The same Row object is filled again each time, so take
// has to copy what it wants to keep. The sheet goes along because text fields are read through it.
template <class Row, class F>
void ForRows(std::uint32_t sheetId, F&& take) {
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Row>(sheetId);
    Row row;
    for (int i = 0; sheet && i < sheet->NumOfRows(); ++i)
        if (sheet->GetRow(i, row)) take(row, *sheet);
}

/// "" when nobody has given it one.
std::string JapaneseText(std::uint32_t sheetId, std::uint32_t id) {
    // A missing sheet gives the same empty text as a missing row. Callers put their own words in
    // its place: the enemy list shows the bare id, the avatar list 名称不明.
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Master::Message>(sheetId);
    Master::Message row;
    return sheet && sheet->FindUInt32(id, row) ? std::string(row.jaValue(*sheet)) : std::string();
}

/// Several rows may share their timelines: the first one stands for them.
template <class Resource>
bool Contains(const std::vector<Resource>& entries, const std::string& timeLineName) {
    // Compares by timeline name alone, so a later row with another model or id still counts as a
    // duplicate.
    return std::ranges::find(entries, timeLineName, &Resource::TimeLineName) != entries.end();
}

}  // namespace

// The three kinds differ only in the manager that knows their folder. LoadActor looks the finished
// model up by this path, so it has to be the asset name under which GetModelAssetFileInfo asks for
// it.
std::string TimeLinePreviewManager::EnemyResourceData::GetModelPath() const {
    return EnemyManager::GetModelPath(ModelName());
}
std::string TimeLinePreviewManager::SummonMonsterResourceData::GetModelPath() const {
    return SummonMonsterManager::GetModelPath(ModelName());
}
std::string TimeLinePreviewManager::BuildingResourceData::GetModelPath() const {
    return BattleBuildingManager::GetModelPath(ModelName());
}

// --- loading

void TimeLinePreviewManager::PreLoadAssetBundles() {
    // Only starts the loads. TakeRootActors can run once IsDoneLoad says yes, and has to run
    // before UnloadAssetBundles empties the map it reads.
    AddLoadAssetBundles(preLoadAssetFileInfos);
    AddLoadAssetBundles(BulletManager::AssetFileInfos());
}

// Starts the loads and notes their bundles. The map is keyed by asset name, while the list gets
// one bundle name per request, repeats included: the four root prefabs enter "character" four
// times.
void TimeLinePreviewManager::AddLoadAssetBundles(const std::vector<Quon::AssetFileInfo>& files) {
    for (const auto& file : files) {
        // The argument is evaluated before try_emplace looks at the key, so a load starts even
        // when the asset is already in the map. Its bundle name is noted below in that case too,
        // which keeps one unload for each load.
        loadAssetBundles.try_emplace(
            file.AssetName,
            AssetBundles::AssetBundleManager::LoadAssetAsync(file.AssetBundleName, file.AssetName, file.Type));
        loadAssetBundleNames.push_back(file.AssetBundleName);
    }
}

// Gives back each bundle as often as it was asked for, then forgets the requests. What
// AddModelResource took stays in its dictionaries, so anything still needed must have been taken
// before this call.
void TimeLinePreviewManager::UnloadAssetBundles() {
    for (const std::string& name : loadAssetBundleNames) AssetBundles::AssetBundleManager::UnloadAssetBundle(name);
    loadAssetBundles.clear();
    loadAssetBundleNames.clear();
}

// A request without an operation counts as done, or a load that never began would be waited for
// without end. With no requests the answer is true as well, so a choice whose parts are all cached
// doesn't wait. Done doesn't mean found: callers still check what they got.
bool TimeLinePreviewManager::IsDoneLoad() const {
    return std::ranges::all_of(
        loadAssetBundles, [](const auto& load) { return !load.second || load.second->IsDone(); });
}

// The folder is the kind of actor: "Enemy" and a timeline "abc" give
// Assets/AssetBundle/timeline/Enemy/abc.asset. The result is both what is requested and the key by
// which the load is found again.
std::string TimeLinePreviewManager::GetTimeLinePath(const std::string& folderName, const std::string& timeLineName) {
    return fmt::format("Assets/AssetBundle/timeline/{}/{}.asset", folderName, timeLineName);
}

Quon::AssetFileInfo TimeLinePreviewManager::GetTimeLineAssetFileInfo(const std::string& path) {
    return {"timeline", path, engine::IsA<TimeLineGroup>};
}

// Moves finished loads into the caches that outlive UnloadAssetBundles. A part not found among the
// loads leaves its entry alone, so a timeline cached earlier survives when only the model had to
// be loaded.
void TimeLinePreviewManager::AddModelResource(const std::string& timeLinePath, const std::string& timeLineName,
                                              const std::string& modelPath, const std::string& modelName) {
    if (auto group = FindLoaded<TimeLineGroup>(loadAssetBundles, timeLinePath)) timeLineDict[timeLineName] = group;
    if (auto model = FindLoaded<engine::Template>(loadAssetBundles, modelPath)) loadModelDict[modelName] = model;
}

// Null tells the caller that the timeline couldn't be had, and the load states then give up.
std::shared_ptr<TimeLineGroup> TimeLinePreviewManager::FindTimeLine(const std::string& name) const {
    const auto group = timeLineDict.find(name);
    return group == timeLineDict.end() ? nullptr : group->second;
}

// A file in the persistent folder wins over the built-in one, so texts and looks can be replaced
// without a new build. The result is empty if neither is there, which LoadAvatar treats as a
// failure.
std::string TimeLinePreviewManager::LoadTextFile(const std::string& fileName) {
    if (const auto own = engine::ReadFile(engine::Folders::Persistent() + settingDirPath + fileName))
        return {own->begin(), own->end()};
    // The directory is stored so that it can follow the persistent folder directly. Its first
    // character is dropped for the built-in path: "/a/" would become "a/".
    const auto built = engine::Resources::Load<engine::BytesAsset>(std::string(settingDirPath).substr(1) + fileName);
    return built ? std::string(built->Text()) : std::string();
}

// --- actors

void TimeLinePreviewManager::TakeRootActors() {
    // The index picks the prefab from preLoadAssetFileInfos and the actor type comes from the
    // reference passed in, so the calls below have to match the order of that list.
    const auto take = [&]<class Actor>(std::size_t index, engine::Ref<Actor>& actor, const char* name) {
        const auto root = FindLoaded<engine::Template>(loadAssetBundles, preLoadAssetFileInfos[index].AssetName);
        engine::SceneObject* object = root ? root->Make() : nullptr;
        actor = object ? object->Get<Actor>() : nullptr;
        // One check covers three failures: the template wasn't loaded, no object came of it, or
        // the object lacks this actor. The lines after it can then rely on both object and actor.
        if (!actor) throw std::runtime_error(std::string("there is no template for ") + name);
        // The roots are made once and reused. They stay hidden until a preview needs them.
        object->SetActive(false);
        object->SetName(name);
        actor->SetAreaId(0);  // all in one place, so that each is seen and heard
    };
    take(0, playerRoot, playerObjName);
    take(1, enemyRoot, enemyObjName);
    take(2, sMonsterRoot, sMonsterObjName);
    take(3, buildingRoot, buildingObjName);
}

// The table has eight names, so motion types 0 to 7 are valid, and 0 and 1 share the first file.
// An 8, or a file without text, returns false before avatarData is touched.
bool TimeLinePreviewManager::LoadAvatar(std::uint32_t motionType) {
    if (motionType >= std::size(avatarJsonFileNames)) return false;
    const std::string looks = LoadTextFile(avatarJsonFileNames[motionType]);
    if (looks.empty()) return false;
    avatarData.CreateFromJson(looks);
    // Passes the values just read from the file back in, so it has to follow CreateFromJson.
    avatarData.SetBaseParts("timeline", avatarData.Gender, avatarData.FaceId, avatarData.HairId, avatarData.HairColorId,
                            avatarData.SkinColorId, avatarData.EyeId, avatarData.VoiceId, *TableContainer());
    return true;
}

// Sets up the root at the origin and starts building its avatar. The model arrives through the
// callback, so callers poll IsAvatarLoaded before they set up collision. Both callers run
// avatarData.Recreate first, as avatarData is passed on here.
void TimeLinePreviewManager::CreatePlayer() {
    Ostravins::ActorParameter parameter;
    parameter.Hp = 1;
    playerRoot->SetupPreview(*this, parameter);
    playerRoot->SetPlayerData(avatarData);
    playerRoot->SetupInitPos({0, 0, 0}, 0);
    playerRoot->AnimationController()->Setup();
    // Who is chosen while another is still being built takes his place.
    const auto dress = [player = playerRoot, this,
                        build = ++avatarBuild](engine::SceneObject* model, const AvatarPartsContainer& parts) {
        // Each call captures its own number. If build 3 is still under way when build 4 starts,
        // the model of 3 finds avatarBuild at 4 and is destroyed instead of being put on. Either
        // way the model is dealt with here and none is left over in the scene.
        if (build == avatarBuild) player->SetAvatarPartsForPreview(model, parts);
        else engine::Destroy(model);
    };
    AvatarFactory()->CreatePlayer(
        GroupAccessorManager(), playerRoot->GetPlayerData(), false, false, false, engine::Bind(this, dress));
}

void TimeLinePreviewManager::Hide(ActorBase& actor) {
    actor.Clear();
    actor.Object()->SetActive(false);
}

/// Also while he is still being built.
void TimeLinePreviewManager::HidePlayer() {
    // Ends the dummy's load state first, which would otherwise go on waiting for an avatar that no
    // longer comes.
    subUpdateLogicFSM.Transition(nullptr);
    // Makes every build under way outdated, so its callback destroys the model rather than
    // dressing a hidden player.
    ++avatarBuild;
    Hide(*playerRoot);
}

// Clears all four roots, whichever was shown, because an enemy preview may have the dummy player
// standing beside it.
void TimeLinePreviewManager::ClearRootObjects() {
    HidePlayer();
    Hide(*enemyRoot), Hide(*sMonsterRoot), Hide(*buildingRoot);
}

// --- lists

void TimeLinePreviewManager::SetupPlayerList() {
    // One generic function for three row types, which need only have a timeline file field. Rows
    // without a name are left out, and a name found in several sheets is listed once, where it
    // first came up.
    const auto add = [this](const auto& row, const auto& sheet) {
        const std::string name = row.TimeLineGroupFileValue(sheet);
        if (!name.empty() && std::ranges::find(playerTlNameList, name) == playerTlNameList.end())
            playerTlNameList.push_back(name);
    };
    ForRows<Master::PlayerAttackMasterList>(TableDefines::PlayerAttackListNameCrc32, add);
    ForRows<Master::SkillMasterData>(TableDefines::SkillDataNameCrc32, add);
    ForRows<Master::BattleItemMasterData>(TableDefines::BattleItemDataNameCrc32, add);
}

void TimeLinePreviewManager::SetupEnemyList() {
    ForRows<Master::EnemyList>(
        TableDefines::EnemyListDataNameCrc32, [this](const Master::EnemyList& row, const auto& sheet) {
            const std::string timeLine = OstravinsBattleUtil::GetEnemyTimeLineFileName(row.TimeLineGroupId);
            // Leaves only this row; ForRows goes on with the next. Since the check comes before
            // both lists are filled, entries and labels keep the same index.
            if (Contains(enemyTlNameList, timeLine)) return;
            enemyTlNameList.emplace_back(timeLine, row.ModelNameValue(sheet), row.ID);
            const std::string name = JapaneseText(TableDefines::MessageNameEnemyNameCrc32, row.MsgNameId);
            // Enemy 12 is shown as "12 : name", or as plain "12" if its name has no Japanese text.
            enemyTlLabels.push_back(name.empty() ? std::to_string(row.ID) : fmt::format("{} : {}", row.ID, name));
        });
}

// As with the enemies, entries and labels grow together. The model name comes from an id here, not
// from a text field of the row.
void TimeLinePreviewManager::SetupSummonMonsterList() {
    ForRows<Master::SummonMonsterMasterData>(
        TableDefines::SummonMonsterDataNameCrc32, [this](const auto& row, const auto&) {
            const std::string timeLine = SummonMonsterManager::GetTimeLineName(row.TimeLineNameId);
            if (Contains(summonTlNameList, timeLine)) return;
            summonTlNameList.emplace_back(timeLine, SummonMonsterManager::GetModelName(row.ModelId), row.SMonsterId);
            summonTlLabels.push_back(fmt::format("SummonMonster : {}", row.SMonsterId));
        });
}

void TimeLinePreviewManager::SetupBuildingList() {
    ForRows<Master::BuildingMasterData>(
        TableDefines::BuildingDataNameCrc32, [this](const auto& row, const auto& sheet) {
            const std::string timeLine = BattleBuildingManager::GetTimeLineName(row.TimeLineNameId);
            // A timeline id of 0 means the building has none to show. The other rows are kept once
            // per timeline.
            if (row.TimeLineNameId == 0 || Contains(buildingTlNameList, timeLine)) return;
            buildingTlNameList.emplace_back(timeLine, row.ModelNameValue(sheet), row.BuildingId);
            buildingTlLabels.push_back(fmt::format("Building : {}", row.BuildingId));
        });
}

void TimeLinePreviewManager::SetupAvatarList() {
    // Id 0 goes in first, before the rows, because LabelOf falls back to the first entry and
    // DrawAvatarPage takes id 0 as wearing nothing. The names below need the same order. The right
    // hand gets no such entry, so its list starts with the first piece of equipment.
    for (AvatarIds* ids : {&hacsIds, &bodyIds, &leftWeaponIds}) ids->push_back(0);
    for (Labels* names : {&hacsNames, &bodyNames, &leftWeaponNames}) names->push_back(nothing);
    ForRows<Master::EquipList>(TableDefines::EquipmentListNameCrc32, [this](const Master::EquipList& row, const auto&) {
        const std::string name = JapaneseText(TableDefines::MessageNameEquipmentCrc32, row.NameMsgId);
        // The table covers types 0 to 16; a 17 is labelled like type 0 instead of being read past
        // the end.
        const char* type = row.EquipType < std::size(equipTypeNames) ? equipTypeNames[row.EquipType] : nothing;
        const std::string label = fmt::format("{} : {}", type, name.empty() ? unknownName : name);
        // Fills both lists in one go, which keeps each id and its label at the same index.
        const auto add = [&](AvatarIds& ids, Labels& names) { ids.push_back(row.Id), names.push_back(label); };
        // Stands before the switch, so each piece is listed for the right hand whatever its type.
        add(rightWeaponIds, rightWeaponNames);
        // The numbers are indices into equipTypeNames: 7 is the shield for the left hand, 8, 10,
        // 11 and 14 are robe, clothes and armour for the body, and 9, 12, 13 and 15 are hat,
        // helmets and circlet for the head. Other types appear in the right hand list alone.
        switch (row.EquipType) {
            case 7: return add(leftWeaponIds, leftWeaponNames);
            case 8:
            case 10:
            case 11:
            case 14: return add(bodyIds, bodyNames);
            case 9:
            case 12:
            case 13:
            case 15: return add(hacsIds, hacsNames);
            default: return;
        }
    });
}
