#include "battle/players/AvatarFactory.h"

#include "app/AssetBundleManager.h"
#include "battle/players/AvatarData.h"
#include "battle/players/AvatarGenerator.h"
#include "battle/players/AvatarPartList.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAnimationEventTrigger.h"
#include "battle/players/PlayerAnimatorContainer.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/players/WeaponModelController.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Log.h"
#include "webapi/SocialRecords.h"

REGISTER_COMPONENT(AvatarFactory)

using engine::SceneObject, engine::Template, Ostravins::WeaponType;
using Kind = AvatarGenerator::AvatarPartsKind;

namespace {

constexpr const char *SkeletonPartName = "Chr_ply_man_skeleton", *WeaponEffectAssetBundleName = "equipmenteffects";

auto LoadEffect(const std::string& name) {
    return name.empty() ? nullptr
                        : AssetBundles::AssetBundleManager::LoadAssetAsync(
                              WeaponEffectAssetBundleName, name, engine::IsA<Template>);
}

/// None for two weapons and for empty hands.
WeaponModelController* FindWeapons(AvatarPartsContainer& container, const AvatarGenerator& generator) {
    const auto find = [](const SceneObject* hand) { return hand->GetInChildren<WeaponModelController>(); };
    WeaponModelController* weapon = nullptr;
    switch (static_cast<WeaponType>(container.MotionType)) {
        case WeaponType::Sword:
        case WeaponType::Blade:
        case WeaponType::Lance:
        case WeaponType::Rod:
            weapon = find(generator.RightHand());
            container.RightWeapon = weapon ? weapon->Object() : nullptr;
            if (container.LeftWeaponType == WeaponType::Shield) container.LeftWeapon = generator.LeftHand()->Child(0);
            break;
        case WeaponType::Axe:
        case WeaponType::Bow:
            weapon = find(generator.LeftHand());
            container.LeftWeapon = weapon ? weapon->Object() : nullptr;
            break;
        default: break;
    }
    return weapon;
}

}  // namespace

AvatarFactory* AvatarFactory::CreateInstance(SceneObject* parent) {
    return SceneObject::Make("AvatarFactory", parent)->Add<AvatarFactory>();
}

PlayerAvatarData AvatarFactory::CreateAvatarData(const Ostravins::WebApi::Container::UserData& data,
                                                 const TableContainer& tableContainer) {
    PlayerAvatarData looks;
    looks.CreateFromAPIDatas(data, tableContainer);
    return looks;
}

void AvatarFactory::CreateHeadParts(GameResourceManager::ModelType modelType, Ostravins::GenderType gender,
                                    std::uint32_t id, SceneObject* neckParent, SceneObject* headParent,
                                    const engine::Callback<void(bool)>& callback) {
    // It calls back at once.
    const auto take = [&](std::shared_ptr<Template> prefab) {
        const auto* nodes = prefab ? CreateModel(*prefab, headParent)->Get<NodeData>() : nullptr;
        if (nodes)
            for (const auto& [part, parent] :
                 {std::pair(nodes->NeckRoot.Get(), neckParent), std::pair(nodes->HeadRoot.Get(), headParent)}) {
                if (!part) continue;
                part->SetParent(parent, false);
                part->SetLocalPosition({0, 0, 0});
            }
        callback(nodes != nullptr);
    };
    GameResourceManager::Instance()->LoadPlayerModel(modelType, gender, id, engine::Bind(headParent, take));
}

void AvatarFactory::CreateWeaponEffectModel(const Template& prefab, SceneObject* parent) {
    CreateModel(prefab, parent)->SetLocalRotation(engine::NoRotation);
}

SceneObject* AvatarFactory::CreateModel(const Template& prefab, SceneObject* parent) {
    SceneObject* model = prefab.Make(parent);
    model->SetLocalPosition({0, 0, 0});
    return model;
}

void AvatarFactory::CreatePlayer(const Quon::BinarySheet::GroupAccessorManager*, const PlayerAvatarData& avatarData,
                                 bool isUseSilhouette, bool isUseHomeMotion, bool isIgnoreProbe, Callback callback) {
    StartRoutine(CreatePlayerAvatar(std::make_shared<PlayerAvatarData>(avatarData), isUseSilhouette, isUseHomeMotion,
                                    isIgnoreProbe, std::move(callback)));
}

/// One part after the other, so that there is one request at a time. What can't be loaded is left out: whoever waits
/// for the model always gets one.
engine::Routine AvatarFactory::CreatePlayerAvatar(std::shared_ptr<const PlayerAvatarData> avatarData,
                                                  bool isUseSilhouette, bool isUseHomeMotion, bool isIgnoreProbe,
                                                  Callback callback) {
    const PlayerAvatarData& looks = *avatarData;
    AvatarPartsContainer container;
    container.LeftWeaponType = looks.LeftWeaponType;
    container.RightWeaponType = looks.RightWeaponType;
    container.MotionType =
        OstravinsBattleUtil::GetMotionTypeFromWeaponType(looks.RightWeaponType, looks.LeftWeaponType);

    const auto effect = LoadEffect(looks.RightWeaponEffectName);
    while (effect && !effect->IsDone()) co_await engine::NextFrame();
    auto load = AvatarPartFile{AvatarPartFile::OwnBundle, SkeletonPartName, Kind::None}.Load();
    while (!load->IsDone()) co_await engine::NextFrame();
    const auto skeleton = load->GetAsset<AvatarData>();

    std::vector<std::shared_ptr<AvatarData>> loaded;
    std::vector<const AvatarPart*> parts;
    std::vector<Kind> kinds;
    for (const AvatarPartFile& part : ListAvatarParts(looks)) {
        load = part.Load();
        while (!load->IsDone()) co_await engine::NextFrame();
        if (auto asset = load->GetAsset<AvatarData>()) {
            parts.push_back(&asset->AvatarPart());
            kinds.push_back(part.kind);
            loaded.push_back(std::move(asset));
        } else {
            engine::LogWarning("an avatar lacks its part " + part.name);
        }
    }
    if (!playerAnimatorContainer) {
        load = AssetBundles::AssetBundleManager::LoadAssetAsync(
            "playermotion", "PlayerAnimatorContainer", engine::IsA<PlayerAnimatorContainer>);
        while (!load->IsDone()) co_await engine::NextFrame();
        playerAnimatorContainer = load->GetAsset<PlayerAnimatorContainer>();
    }
    if (!callback.IsAlive()) co_return;  // nobody would take the model

    auto base = skeleton ? skeleton->AvatarPart().Skeleton : nullptr;
    if (!base || !base->Root()->Get<AvatarGenerator>())
        base = engine::Resources::Load<Template>(AvatarGenerator::TemplateName);
    SceneObject* body = base->Make();
    auto* generator = body->Get<AvatarGenerator>();
    generator->Build(parts, kinds, static_cast<std::uint8_t>(container.MotionType), isUseSilhouette, isIgnoreProbe);
    body->Add<PlayerAnimationEventTrigger>();
    if (auto* animator = body->Get<engine::Animator>())
        animator->controller = ChooseMotions(container.MotionType, looks.Gender, isUseHomeMotion);
    generator->SetAvatarColorData(looks);
    const WeaponModelController* weapon = FindWeapons(container, *generator);
    const auto aura = effect ? effect->GetAsset<Template>() : nullptr;
    if (weapon && aura) CreateWeaponEffectModel(*aura, weapon->Object());

    container.Body = body;
    container.NodeData = generator->Nodes();
    callback(body, container);
}

/// Empty hands and two weapons have no motions of their own: without the sword's, none of theirs would ever end.
std::string AvatarFactory::ChooseMotions(std::uint32_t motionType, Ostravins::GenderType gender,
                                         bool isUseHomeMotion) const {
    if (!playerAnimatorContainer) return {};
    if (isUseHomeMotion && motionType == 0) return playerAnimatorContainer->GetHomeBodyAnimatorController(gender);
    const std::string own = playerAnimatorContainer->GetBodyAnimatorController(motionType, gender);
    return own.empty() ? playerAnimatorContainer->GetBodyAnimatorController(
                             static_cast<std::uint32_t>(WeaponType::Sword), gender)
                       : own;
}
