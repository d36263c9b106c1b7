/*
 * Loads the characters of a story, keeps their names and models, and puts them at the places of a
 * background. Other characters come from an asset bundle and get their models in Instanciate,
 * while the player's avatar is built by a factory that reports back through CreatedAvatarCallback.
 * The order is Init, Load, waiting until IsFinishLoadModel is true, Instanciate, and then showing
 * and hiding. A character's PositionId and the map of occupied places describe the same fact from
 * two sides and are changed together.
 */
#include "story/AdvCharacterManager.h"

#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Animation.h"
#include "engine/Assets.h"
#include "engine/Media.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "webapi/ClientDatabase.h"

namespace {
// The character id that stands for the player; Load and ShowModel treat it apart from the rest.
constexpr std::uint32_t avatarId = Tavro::NameId("Avatar");
constexpr const char* npcBundle = "npc";
}  // namespace

AdvCharacterManager::~AdvCharacterManager() {
    // One unload for every load that was started. The list is never emptied before this, so the
    // numbers match.
    for (const auto& load : operations)
        if (load.Operation) AssetBundles::AssetBundleManager::UnloadAssetBundle(npcBundle);
}

// Needed before Load, which uses the tables and the factory without checking them.
void AdvCharacterManager::Init(TableContainer& container, engine::SceneObject* root) {
    tables = &container;
    modelRoot = root;
    avatarFactory = AvatarFactory::CreateInstance(root);
}

void AdvCharacterManager::Load(const std::vector<std::uint32_t>& characterIds) {
    for (const std::uint32_t id : characterIds) {
        // The entry is made before any lookup, so an id without a row is still known: its label is
        // empty and not "Not Found". References into a std::map survive later insertions, so data
        // stays valid.
        CharacterData& data = charDataDict[id];
        if (id == avatarId) {
            LoadAvatar(data);
            continue;
        }
        Ostravins::Master::AdvCharacterData row;
        if (!tables->Find(id, row)) continue;
        const std::string model = row.ModelValue(tables->Sheet<Ostravins::Master::AdvCharacterData>());
        // A row without a model name starts no load, but the character still gets his name below.
        if (!model.empty())
            operations.push_back({id, AssetBundles::AssetBundleManager::LoadAssetAsync(
                                          npcBundle, model, engine::IsA<engine::Template>)});
        const auto names = Quon::MasterManager::Instance()->Current()->GetAccessor<Ostravins::Master::Message>(
            Ostravins::TableDefines::MessageNameNpcCrc32);
        if (names) data.NameLabel = GameMessageUtil::GetMessage(*names, row.NameID);
    }
}

void AdvCharacterManager::LoadAvatar(CharacterData& data) {
    // Set before the factory is called: if the callback came at once, setting it afterwards would
    // leave it true and IsFinishLoadModel would never succeed.
    isCreatingAvatar = true;
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    data.NameLabel = user.uName.Get();
    avatarFactory->CreatePlayer(nullptr, SceneHome::MakeMyAvatarData(*tables), false, false, false,
                                engine::Bind(this, &AdvCharacterManager::CreatedAvatarCallback));
}

void AdvCharacterManager::CreatedAvatarCallback(engine::SceneObject* model, const AvatarPartsContainer& parts) {
    isCreatingAvatar = false;
    CharacterData& data = charDataDict[avatarId];
    // Hidden until ShowModel, just as Instanciate does with the other models.
    model->SetActive(false);
    model->SetParent(modelRoot, false);
    data.Model = model;
    data.AnimationController = model->Add<PlayerAnimationController>();
    data.AnimationController->Setup();
    data.AnimationController->SetBody(model, parts.MotionType);
}

bool AdvCharacterManager::IsFinishLoadModel() const {
    // With no operations the second half is true, so a cast of only the player waits for the
    // avatar alone. Before Load the answer is true as well.
    return !isCreatingAvatar &&
           std::ranges::all_of(operations, [](const auto& load) { return load.Operation->IsDone(); });
}

// Needs finished operations. Each call makes new models for all of them, so it belongs once after
// loading.
void AdvCharacterManager::Instanciate() {
    for (const LoadAssetOperationData& load : operations) {
        const auto model = load.Operation->GetAsset<engine::Template>();
        if (!model) continue;  // he stays a voice
        engine::SceneObject* made = model->Make(modelRoot);
        made->SetActive(false);
        charDataDict[load.CharacterId].Model = made;
    }
}

// Frees the place on both sides and hides the model. The entry and the model are kept, so he can
// be shown again.
void AdvCharacterManager::Leave(CharacterData& character) {
    if (character.Model) character.Model->SetActive(false);
    if (character.PositionId != 0) layoutDict.erase(character.PositionId);
    character.PositionId = 0;
}

// The pointer leads into the background's own map, so it is used within ShowModel and not stored.
const AdvTransformData* AdvCharacterManager::GetTransformData(std::uint32_t positionId, const AdvBgDataContainer& bg) {
    const auto place = bg.TransformDataDict.find(positionId);
    return place == bg.TransformDataDict.end() ? nullptr : &place->second;
}

void AdvCharacterManager::ShowModel(std::uint32_t characterId, std::uint32_t positionId, const AdvBgDataContainer& bg) {
    const auto known = charDataDict.find(characterId);
    if (known == charDataDict.end()) return;
    CharacterData& data = known->second;
    const AdvTransformData* place = GetTransformData(positionId, bg);
    // With A at place 1 and B at place 2, showing B at 1 first makes A leave, then frees place 2
    // and enters B at 1. If he already stands there himself, he leaves and is put back below.
    if (const auto standing = layoutDict.find(positionId); standing != layoutDict.end())
        Leave(charDataDict[standing->second]);
    // Before the first background, or at a place that there isn't, he is where he was.
    if (place) {
        // If the old place stayed entered, the next one to arrive there would make him leave his
        // new place.
        if (data.PositionId != 0) layoutDict.erase(data.PositionId);
        data.PositionId = positionId;
        layoutDict[positionId] = characterId;
    }
    // Someone without a model has taken his place by now, so he still displaces whoever stood
    // there.
    if (!data.Model) return;
    data.Model->SetActive(true);
    if (data.AnimationController) data.AnimationController->Stand();
    // The background's flags say when to ignore probes, hence the negation; the player has a flag
    // of his own.
    for (auto* renderer : data.Model->AllInChildren<engine::Renderer>(true))
        renderer->usesProbes = !(characterId == avatarId ? bg.AvatarIgnoreProbe : bg.NpcIgnoreProbe);
    if (!place) return;
    data.Model->SetLocalPosition(place->Position);
    data.Model->SetLocalRotation(place->Rotation);
}

void AdvCharacterManager::HideModel(std::uint32_t characterId) {
    if (const auto known = charDataDict.find(characterId); known != charDataDict.end()) Leave(known->second);
}

std::string AdvCharacterManager::GetNameLabel(std::uint32_t characterId) const {
    const auto known = charDataDict.find(characterId);
    return known == charDataDict.end() ? "Not Found" : known->second.NameLabel;
}

bool AdvCharacterManager::IsCharActive(std::uint32_t characterId) const {
    const auto known = charDataDict.find(characterId);
    return known != charDataDict.end() && known->second.Model && known->second.Model->IsActiveSelf();
}

void AdvCharacterManager::PlayAnim(std::uint32_t characterId, std::uint32_t animId) {
    // 0 is refused because it is the value written in between to restart an animation.
    // IsCharActive also guarantees that the entry and its model exist for the next line.
    if (animId == 0 || !IsCharActive(characterId)) return;
    auto* animator = charDataDict[characterId].Model->GetInChildren<engine::Animator>();
    if (!animator) return;
    animator->SetInt("state", 0);  // the same one again begins anew
    animator->SetInt("state", static_cast<int>(animId));
}

// An unknown character or one without a model gives the origin, which can't be told from really
// standing there.
engine::Vec3 AdvCharacterManager::GetCharLocalPosition(std::uint32_t characterId) const {
    const auto known = charDataDict.find(characterId);
    return known != charDataDict.end() && known->second.Model
               ? known->second.Model->LocalPosition()
               : engine::Vec3(0, 0, 0);
}
