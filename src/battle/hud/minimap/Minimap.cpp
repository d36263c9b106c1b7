#include "battle/hud/minimap/Minimap.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/AssetBundleLoadOperation.h"
#include "app/AssetBundleManager.h"
#include "battle/actors/ActorBase.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/world/MapRoot.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/MessageRows.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableDefines.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(MinimapPointer)
REGISTER_COMPONENT(Minimap)

using AssetBundles::AssetBundleManager;
using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

namespace {

/// Keeps the bundle of the maps' pictures open until all have come, or nobody waits for them any more.
class Pictures {
public:
    ~Pictures() {
        while (loads-- > 0) AssetBundleManager::UnloadAssetBundle(bundle);
    }
    auto Load(const std::string& name) {
        ++loads;
        return AssetBundleManager::LoadAssetAsync(bundle, name, engine::IsA<engine::Sprite>);
    }

private:
    static constexpr const char* bundle = "minimap";
    int loads = 0;
};

}  // namespace

// --- marks

void MinimapPointer::Show(int type) {
    SetImageSprite(type);
    shown = type;
}

/// What the sprites' art would tell: players as arrows in their colours, enemies red, ripples as rings.
void MinimapPointer::OnPicture(engine::PictureArea& area) {
    using Type = Minimap::MinimapObjectType;
    using engine::Vec2;
    constexpr std::array<engine::Color, 4> players{
        {{0.16f, 0.42f, 0.95f, 1}, {0.95f, 0.55f, 0.05f, 1}, {0.15f, 0.6f, 0.3f, 1}, {0.6f, 0.3f, 0.8f, 1}}};
    constexpr engine::Color enemy{0.88f, 0.16f, 0.12f, 1}, search{0.1f, 0.7f, 0.7f, 1}, aim{1, 0.72f, 0.12f, 1};
    const Vec2 middle = area.place.Center();
    const float radius = area.place.width / 2, edge = radius * 0.16f;
    const auto isOf = [this](Type first) {
        return shown >= static_cast<int>(first) && shown < static_cast<int>(first) + 4;
    };
    const auto colour = [&](Type first) { return players[static_cast<std::size_t>(shown - static_cast<int>(first))]; };
    const auto disc = [&](float size, engine::Color color) {
        area.Disc(middle, size + edge, engine::White);
        area.Disc(middle, size, color);
    };
    if (isOf(Type::Player)) disc(radius * 0.42f, colour(Type::Player));
    else if (isOf(Type::PlayerArchitecture)) area.Round(area.place, edge, colour(Type::PlayerArchitecture));
    else if (isOf(Type::PlayerArrow)) {
        const engine::Vec3 up = Object()->Up();
        const Vec2 ahead = Vec2(up.x, up.y) * radius, aside(-ahead.y, ahead.x);
        for (const auto& [wider, color] : {std::pair(1.3f, engine::White), std::pair(1.0f, colour(Type::PlayerArrow))})
            area.Polygon(std::array{middle + ahead * (1.1f * wider), middle + aside * (0.62f * wider),
                                    middle - ahead * (0.5f * wider), middle - aside * (0.62f * wider)},
                         color);
    } else if (isOf(Type::PlayerArchitectureRipple))
        area.Ring(middle, Vec2(radius), edge, colour(Type::PlayerArchitectureRipple));
    else if (shown == static_cast<int>(Type::Boss)) {
        disc(radius * 0.9f, enemy);
        area.Write("!", middle, {0.5f, 0.5f}, radius * 1.5f, engine::White, engine::Weight::Heavy);
    } else if (shown == static_cast<int>(Type::Monster)) disc(radius * 0.36f, enemy);
    else if (shown == static_cast<int>(Type::Base)) area.Draw(engine::Look::Named("🏠"), area.place);
    else if (shown == static_cast<int>(Type::PlayerSearch)) disc(radius * 0.8f, search);
    else area.Ring(middle, Vec2(radius), 2 * edge, shown == static_cast<int>(Type::LockMark) ? aim : enemy);
}

// --- set-up

Minimap::Minimap() = default;
Minimap::~Minimap() = default;

void Minimap::Init(bool isWorld, MapRoot* mapRoot, std::uint32_t minimapId, engine::Vec3 basePlace,
                   std::uint8_t baseArea, std::uint32_t baseMapId, engine::Action onOpen) {
    Object()->SetActive(true);
    SetIsInit(true);
    SetIsLoadComplete(false);
    isWorldMode = isWorld;
    basePoint = basePlace;
    baseAreaId = baseArea;
    openMapCallback = std::move(onOpen);
    isWorldMapPassUpdated = false;
    const auto toggle = engine::Bind(this, [this](const std::any&) { ChangeState(false, MiniMapState::Mini); });
    smallBgButton->Setup(toggle);
    largeBgButton->Setup(toggle);
    const auto maps =
        BattleSceneManager::TableAccessorManager()->GetAccessor<Master::MapList>(TableDefines::MapListDataCrc32);
    const auto names =
        BattleSceneManager::TableAccessorManager()->GetAccessor<Master::Message>(TableDefines::MessageNameMapNameCrc32);
    Master::MapList map;
    mapName->SetText(maps && names && maps->FindUInt32(baseMapId, map)
                         ? OstravinsAccessorUtil::GetMessage(map.MsgNameId, *names)
                         : "");
    StartRoutine(SetUp(mapRoot, minimapId));
}

engine::Routine Minimap::SetUp(engine::Ref<MapRoot> mapRoot, std::uint32_t minimapId) {
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Master::QuestMinimap>(
        TableDefines::QuestMinimapNameCrc32);
    Master::QuestMinimap row;
    std::array<engine::SpritePtr, 2> sprites;
    // The battle waits for the map, so one without a picture is ready, too.
    if (sheet && sheet->FindUInt32(minimapId, row)) {
        const auto pictures = row.MapImageNameValue(*sheet);
        Pictures loads;
        for (std::size_t i = 0; i < std::min(pictures.size(), isWorldMode ? sprites.size() : 1); ++i) {
            const auto load = loads.Load(pictures[i]);
            co_await engine::Until(load);
            sprites[i] = load->GetAsset<engine::Sprite>();
        }
    } else {
        co_await engine::NextFrame();
    }
    if (sprites[0]) mapSpriteSize = sprites[0]->size;
    smallMapImage->SetSprite(sprites[0]);
    largeMapImage->SetSprite(sprites[0]);
    const engine::Vec2 room = largeRoot->Size();
    largeMapImage->Object()->SetSize(mapSpriteSize * std::min(room.x / mapSpriteSize.x, room.y / mapSpriteSize.y));
    smallMapImage->Object()->SetSize(mapSpriteSize * (isWorldMode ? 2.0f : 0.5f));
    mapImageObj = smallMapImage->Object();
    pointers.clear();
    playerActorIds.clear();
    partyColours.clear();
    SetAreas(mapRoot, row);
    AddPointer(BaseKey, PointerTypeRoot::Other, Types::Base, Types::None);
    SetUpWorldMap(row, sprites[0], sprites[1]);
    SetIsLoadComplete(true);
    ChangeState(true, MiniMapState::Mini);
}

void Minimap::SetAreas(const MapRoot* mapRoot, const Master::QuestMinimap& row) {
    areas.clear();
    const engine::Vec2 middle = mapSpriteSize / 2.0f;
    if (!mapRoot) return;
    if (isWorldMode) {
        const auto& all = mapRoot->GetMapArea();
        areas.push_back({middle, all.empty() ? engine::Vec3(0, 0, 0) : all[0]->Object()->Position(),
                         mapSpriteSize.x / MappingManager::MapSize});
        return;
    }
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Master::QuestMinimap>(
        TableDefines::QuestMinimapNameCrc32);
    if (!sheet) return;
    const auto x = row.AreaCenterXValue(*sheet), y = row.AreaCenterYValue(*sheet);
    for (std::size_t i = 0; i < mapRoot->GetMapArea().size(); ++i) {
        AreaSetting area{middle, mapRoot->GetMapArea()[i]->Object()->Position(), 1};
        if (i < std::min(x.size(), y.size())) {
            area.centerPixel = {x[i], y[i]};
            area.diameter = static_cast<float>(row.AreaDiamater) / 1000;
        }
        areas.push_back(area);
    }
}

void Minimap::SetUpWorldMap(const Master::QuestMinimap& row, engine::SpritePtr map, engine::SpritePtr lines) {
    worldMapRateBg->Object()->SetActive(isWorldMode);
    worldMapEffect->Object()->SetActive(false);
    worldMapLine->Object()->SetActive(false);
    smallLineMapImage->Object()->SetActive(isWorldMode && lines);
    largeLineMapImage->Object()->SetActive(false);
    if (!isWorldMode) return;
    smallLineMapImage->SetSprite(lines);
    smallLineMapImage->Object()->SetSize(smallMapImage->Object()->Size());
    largeLineMapImage->SetSprite(lines);
    largeLineMapImage->Object()->SetSize(largeMapImage->Object()->Size());
    const auto sheet = BattleSceneManager::TableAccessorManager()->GetAccessor<Master::QuestMinimap>(
        TableDefines::QuestMinimapNameCrc32);
    const auto notPass = sheet ? row.MimimapNotPassValue(*sheet) : decltype(row.MimimapNotPassValue(*sheet))();
    std::array<std::uint8_t, MappingManager::BitCnt * MappingManager::BitCnt / 8> closed{};
    if (notPass.size() == closed.size()) std::ranges::copy(notPass, closed.begin());
    for (WorldMapEffect* effect : {worldMapEffect.Get(), worldMapLine.Get()}) {
        const bool isMap = effect == worldMapEffect.Get();
        effect->Create(isMap ? map : lines, isMap ? lines : map, true);
        effect->Object()->SetSize(largeMapImage->Object()->Size());
        effect->SetNotPass(closed);
    }
    SetWorldMimimapMode(true);
    UpdateMapEffectPass();
}

// --- small and large

void Minimap::Hide() {
    if (minimapState == MiniMapState::Full && IsLoadComplete()) ChangeState(false, MiniMapState::Mini);
}

void Minimap::HideLargeMap() { largeRoot->SetActive(false); }

void Minimap::ChangeState(bool isForceChange, MiniMapState toState) {
    minimapState = isForceChange                        ? toState
                   : minimapState == MiniMapState::Mini ? MiniMapState::Full
                                                        : MiniMapState::Mini;
    engine::Stop(tweener);
    Object()->SetActive(true);
    if (minimapState == MiniMapState::Mini) {
        tweener =
            engine::Play(engine::Scale(largeRoot, {0, 0, 1}, OpenCloseDuration).OnComplete(engine::Bind(this, [this] {
                largeRoot->SetActive(false);
                smallBgButton->Object()->SetActive(true);
            })));
        mapImageObj = smallMapImage->Object();
        ChangeMap(false, 1);
        return;
    }
    largeRoot->SetActive(true);
    smallBgButton->Object()->SetActive(false);
    largeRoot->SetLocalScale({0, 0, 1});
    tweener = engine::Play(engine::Scale(largeRoot, {1, 1, 1}, OpenCloseDuration).OnComplete(engine::Bind(this, [this] {
        mapImageObj = largeMapImage->Object();
        ChangeMap(true, 1);
    })));
    openMapCallback();
}

void Minimap::ChangeMap(bool hideEnemy, float playerScale) {
    imageSize = mapImageObj->Size();
    engine::SceneObject* root = minimapState == MiniMapState::Full ? mapObjRoot : mapObjRootMini;
    for (std::size_t i = 0; i < mapTypeRoots.size(); ++i) {
        const auto type = static_cast<PointerTypeRoot>(i);
        const bool isHidden = hideEnemy && (type == PointerTypeRoot::Monster || type == PointerTypeRoot::LockMark);
        mapTypeRoots[i]->SetParent(root, false);
        mapTypeRoots[i]->SetAnchoredPosition({0, 0});
        mapTypeRoots[i]->SetLocalScale(engine::Vec3(isHidden ? 0 : 1));
    }
    playerObjScale = playerScale;
    for (const std::uint32_t id : playerActorIds) ScalePlayer(pointers[id]);
    UpdatePointerPosition(BaseKey, baseAreaId, basePoint);
}

void Minimap::ScalePlayer(const PointerData& player) const {
    for (const auto& mark : {player.object, player.subObject})
        if (mark) mark->Object()->SetLocalScale(engine::Vec3(playerObjScale));
}

void Minimap::SetWorldMimimapMode(bool flag) {
    if (!isWorldMode || !worldMapEffect) return;
    worldMapEffect->Object()->SetActive(flag);
    worldMapLine->Object()->SetActive(flag && worldMapLine->HasTexture());
    largeMapImage->Object()->SetActive(!flag);
    largeLineMapImage->Object()->SetActive(!flag && worldMapLine->HasTexture());
}

// --- who is on it

MinimapPointer* Minimap::MakePointer(PointerTypeRoot root, int type) {
    auto* pointer = engine::Instantiate(actorObject->Object(), Root(root))->Get<MinimapPointer>();
    pointer->Object()->SetActive(true);
    pointer->Object()->SetAnchoredPosition({0, 0});
    pointer->Show(type);
    return pointer;
}

Minimap::PointerData* Minimap::AddPointer(std::uint32_t key, PointerTypeRoot root, Types type, Types subType,
                                          int offset, bool isFirst) {
    if (pointers.contains(key) || mapTypeRoots.size() < static_cast<std::size_t>(PointerTypeRoot::Num)) return nullptr;
    PointerData& pointer = pointers[key];
    if (subType != Types::None) {
        pointer.subObject = MakePointer(root, static_cast<int>(subType) + offset);
        pointer.subObjectType =
            subType == Types::BossSearchRipple ? SubObjectAnimationType::ScaleOneTime
            : subType == Types::PlayerArchitectureRipple
                ? SubObjectAnimationType::Scale
                : SubObjectAnimationType::Rotate;
    }
    pointer.object = MakePointer(root, static_cast<int>(type) + offset);
    if (isFirst) {
        pointer.object->Object()->SetAsFirstSibling();
        if (pointer.subObject) pointer.subObject->Object()->SetAsFirstSibling();
    }
    return &pointer;
}

void Minimap::AddMyPlayer(std::uint32_t playerId, int playerIndex) {
    AddPlayer(playerId, playerIndex);
    myPointer = playerId;
}

void Minimap::AddPlayer(std::uint32_t playerId, int playerIndex) {
    const PointerData* player =
        AddPointer(playerId, PointerTypeRoot::Player, Types::Player, Types::PlayerArrow, 0, true);
    if (!player) return;
    ScalePlayer(*player);
    playerActorIds.insert(std::ranges::upper_bound(playerActorIds, playerId), playerId);
    if (playerIndex > 0) partyColours[playerId] = playerIndex - 1;
    ColourPlayers();
}

void Minimap::SetMyPlayerIndex(std::uint32_t playerId, int index) {
    if (!pointers.contains(playerId)) return;
    partyColours[playerId] = index;
    ColourPlayers();
}

/// By his place in the party, else by his place among all.
int Minimap::ColourOf(std::uint32_t playerId) const {
    constexpr int colours = 4;
    const auto place = partyColours.find(playerId);
    const auto among = std::ranges::find(playerActorIds, playerId) - playerActorIds.begin();
    const int colour = place != partyColours.end()          ? place->second
                       : among < std::ssize(playerActorIds) ? static_cast<int>(among)
                                                            : 0;
    return std::clamp(colour, 0, colours - 1);
}

void Minimap::ColourPlayers() {
    for (const std::uint32_t id : playerActorIds) {
        const PointerData& pointer = pointers[id];
        if (pointer.object) pointer.object->Show(static_cast<int>(Types::Player) + ColourOf(id));
        if (pointer.subObject) pointer.subObject->Show(static_cast<int>(Types::PlayerArrow) + ColourOf(id));
    }
}

void Minimap::AddEnemy(std::uint32_t id, bool isBoss) {
    const std::uint32_t key = OstravinsSharedUtil::ConvertActorIdToWithType(id, ActorType::Enemy);
    if (isBoss) AddPointer(key, PointerTypeRoot::Boss, Types::Boss, Types::BossSearchRipple);
    else AddPointer(key, PointerTypeRoot::Monster, Types::Monster, Types::None);
}

void Minimap::LockEnemy() { AddPointer(LockKey, PointerTypeRoot::LockMark, Types::LockMark, Types::None); }

void Minimap::AddBuilding(std::uint32_t id, bool isAreaEffectBuilding, std::uint32_t ownerId) {
    AddPointer(OstravinsSharedUtil::ConvertActorIdToWithType(id, ActorType::Building), PointerTypeRoot::Building,
               Types::PlayerArchitecture, isAreaEffectBuilding ? Types::PlayerArchitectureRipple : Types::None,
               ColourOf(ownerId));
}

void Minimap::AddSearchPlayer(std::uint32_t id) {
    AddPointer(id, PointerTypeRoot::Other, Types::PlayerSearch, Types::None);
}

void Minimap::RemoveActor(std::uint32_t key) {
    const auto pointer = pointers.find(key);
    if (pointer == pointers.end()) return;
    for (const auto& mark : {pointer->second.object, pointer->second.subObject})
        if (mark) engine::Destroy(mark->Object());
    pointers.erase(pointer);
    partyColours.erase(key);
    if (std::erase(playerActorIds, key) > 0) ColourPlayers();
}

void Minimap::SetPointerActive(std::uint32_t id, ActorType type, bool isActive) {
    const auto pointer = pointers.find(OstravinsSharedUtil::ConvertActorIdToWithType(id, type));
    if (pointer == pointers.end()) return;
    for (const auto& mark : {pointer->second.object, pointer->second.subObject})
        if (mark) mark->Object()->SetActive(isActive);
}

// --- where they are

engine::Vec2 Minimap::GetMinimapPosition(int areaIndex, engine::Vec3 actorPos) const {
    if (areaIndex < 0 || static_cast<std::size_t>(areaIndex) >= areas.size()) return {0, 0};
    const AreaSetting& area = areas[static_cast<std::size_t>(areaIndex)];
    const engine::Vec3 way = (actorPos - area.areaPosition) * area.diameter;
    return mapCenterPos +
           (area.centerPixel + engine::Vec2(way.x, way.z) - mapSpriteSize / 2.0f) * (imageSize / mapSpriteSize);
}

void Minimap::UpdateActorPositions(const BattleSceneManager& bsm, float deltaTime, std::uint32_t controlPlayer) {
    for (const auto& [key, pointer] : pointers)
        if (const ActorBase* actor = bsm.GetActor(key))
            UpdateActorPosition(key, *actor, deltaTime, key == controlPlayer);
}

void Minimap::UpdateActorPosition(std::uint32_t key, const ActorBase& actor, float deltaTime, bool isControlPlayer) {
    if (!Object()->IsActive() || !IsLoadComplete()) return;
    const engine::Vec3 place = actor.Position();
    if (isControlPlayer && isWorldMode)
        worldMapEffect->UpdateMapping(engine::ToInt(place.x), engine::ToInt(place.z), engine::Bind(this, [this] {
                                          worldMapLine->SetMappingData(BattleDataContainer::WorldMapWayData);
                                          isWorldMapPassUpdated = true;
                                      }));
    const auto found = pointers.find(key);
    if (found != pointers.end()) {
        PointerData& pointer = found->second;
        if (!pointer.object || pointer.object->Object()->WorldScale().x == 0) return;
        const engine::Vec2 at = GetMinimapPosition(isWorldMode ? 0 : actor.AreaId() - 1, place);
        pointer.object->Object()->SetAnchoredPosition(at);
        if (pointer.subObject) {
            pointer.subObject->Object()->SetAnchoredPosition(at);
            AnimateSubObject(pointer, actor, deltaTime);
        }
    }
    const auto mine = pointers.find(myPointer);
    if (minimapState != MiniMapState::Mini || mine == pointers.end() || !mine->second.object) return;
    const engine::Vec2 middle = -mine->second.object->Object()->AnchoredPosition();
    smallMapImage->Object()->SetAnchoredPosition(middle);
    mapObjRootMini->SetAnchoredPosition(middle);
}

void Minimap::AnimateSubObject(PointerData& pointer, const ActorBase& actor, float deltaTime) {
    engine::SceneObject& object = *pointer.subObject->Object();
    const auto scale = [&](float time) { object.SetLocalScale(engine::Vec3(time * scaleMaxSize)); };
    switch (pointer.subObjectType) {
        case SubObjectAnimationType::Rotate: {
            const engine::Vec3 forward = actor.Forward();
            object.SetLocalEuler({0, 0, -glm::degrees(std::atan2(forward.x, forward.z))});
            break;
        }
        case SubObjectAnimationType::Scale:
            scale(std::fmod(pointer.AnimationTime, scaleTime));
            pointer.AnimationTime += deltaTime;
            break;
        case SubObjectAnimationType::ScaleOneTime:
            scale(pointer.AnimationTime);
            if (pointer.AnimationTime > scaleTime) engine::Destroy(&object), pointer.subObject = nullptr;
            pointer.AnimationTime += deltaTime;
            break;
        case SubObjectAnimationType::None: break;
    }
}

void Minimap::UpdatePointerPosition(std::uint32_t key, int areaId, engine::Vec3 position) {
    const auto pointer = pointers.find(key);
    if (!Object()->IsActive() || pointer == pointers.end() || !pointer->second.object) return;
    pointer->second.object->Object()->SetAnchoredPosition(GetMinimapPosition(areaId - 1, position));
}

// --- the part of a world that is known

void Minimap::UpdateLogic() {
    constexpr std::int32_t all = 100;
    if (!isWorldMode || !IsLoadComplete() || worldMapRate >= all) return;
    const std::int32_t rate = GetWorldMapComplete();
    if (std::exchange(worldMapRate, rate) == rate) return;
    worldMapRateText->SetText(MessageText("Msg_Battle_10025100", rate));
    if (rate < all) return;
    worldMapRateBg->SetImageSprite(1);
    worldMapRateText->SetColor({0x43 / 255.0f, 0xC5 / 255.0f, 0, 1});
}

bool Minimap::GetWorldMapPassData(std::vector<std::int64_t>& passData) {
    passData.resize(MappingManager::DataArrayLength);
    if (worldMapEffect) worldMapEffect->GetPass(passData);
    return std::exchange(isWorldMapPassUpdated, false);
}

void Minimap::UpdateMapEffectPass() {
    if (!isWorldMode) return;
    for (WorldMapEffect* effect : {worldMapEffect.Get(), worldMapLine.Get()})
        if (effect) effect->SetMappingData(BattleDataContainer::WorldMapWayData);
}
