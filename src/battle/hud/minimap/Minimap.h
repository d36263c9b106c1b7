#pragma once

#include <map>
#include <vector>

#include "battle/scene/BattleDataContainer.h"
#include "battle/world/WorldMapEffect.h"
#include "engine/Routine.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/ChangeSpriteImage.h"

class ActorBase;
class BattleSceneManager;
class FlipButton;
class MapRoot;
namespace Ostravins {
enum class ActorType : int;
namespace Master {
struct QuestMinimap;
}
}  // namespace Ostravins

/// A mark on the map. Its sprites lie in the order of Minimap::MinimapObjectType.
class MinimapPointer : public ChangeSpriteImage {
public:
    void Show(int type);
    void OnPicture(engine::PictureArea& area);

private:
    int shown = 0;
};

enum class Minimap_MiniMapState : int { Mini, Full, Num };

/// The map of a battle: a small one in the corner, which keeps the player in its middle, and a large one of the whole.
class Minimap : public Tavro::CustomBehaviour {
public:
    using MiniMapState = Minimap_MiniMapState;
    using ActorType = Ostravins::ActorType;
    /// The first four are players by colour, buildings have one for each of them, too.
    enum class MinimapObjectType : int {
        Player = 0,
        PlayerArchitecture = 4,
        Boss = 8,
        Monster = 9,
        Base = 10,
        PlayerArrow = 11,
        PlayerArchitectureRipple = 15,
        BossSearchRipple = 19,
        PlayerSearch = 20,
        LockMark = 21,
        None = 255
    };
    enum class PointerTypeRoot : int { Monster, Building, Other, Boss, LockMark, Player, Num };
    /// Keys of marks that are no actors: no actor's id with its type looks like these.
    static constexpr std::uint32_t BaseKey = 0xFFFFFF0Au, LockKey = 0xFFFFFF15u;

    Minimap();
    ~Minimap() override;
    void Init(bool isWorldMode, MapRoot* mapRoot, std::uint32_t minimapId, engine::Vec3 basePoint,
              std::uint8_t baseArea, std::uint32_t baseMapId, engine::Action openMapCallback);
    PROPERTY(bool, IsInit, false)
    PROPERTY(bool, IsLoadComplete, false)
    MiniMapState MapState() const { return minimapState; }
    /// Not forced, it goes to the other state.
    void ChangeState(bool isForceChange, MiniMapState toState);
    void Hide();
    void HideLargeMap();

    void AddMyPlayer(std::uint32_t playerId, int playerIndex);
    void AddPlayer(std::uint32_t playerId, int playerIndex);
    void SetMyPlayerIndex(std::uint32_t playerId, int index);
    void AddEnemy(std::uint32_t id, bool isBoss);
    void LockEnemy();
    void UnlockEnemy() { RemoveActor(LockKey); }
    void AddBuilding(std::uint32_t id, bool isAreaEffectBuilding, std::uint32_t ownerId);
    void AddSearchPlayer(std::uint32_t id);
    void RemoveActor(std::uint32_t key);
    void ShowPointer(std::uint32_t id, ActorType type) { SetPointerActive(id, type, true); }
    void HidePointer(std::uint32_t id, ActorType type) { SetPointerActive(id, type, false); }
    /// Of all that have a pointer, whether there was a plate left for them or not.
    void UpdateActorPositions(const BattleSceneManager& bsm, float deltaTime, std::uint32_t controlPlayer);
    void UpdateActorPosition(std::uint32_t key, const ActorBase& actor, float deltaTime, bool isControlPlayer);
    void UpdatePointerPosition(std::uint32_t key, int areaId, engine::Vec3 position);
    engine::Vec2 GetMinimapPosition(int areaIndex, engine::Vec3 actorPos) const;
    void UpdateLogic();

    std::int32_t GetWorldMapComplete() const { return worldMapEffect ? worldMapEffect->GetComplete() : 0; }
    /// Whether it changed since the last call.
    bool GetWorldMapPassData(std::vector<std::int64_t>& passData);
    void UpdateMapEffectPass();
    void SetWorldMimimapMode(bool flag);

private:
    static constexpr float OpenCloseDuration = 0.1f, scaleMaxSize = 2, scaleTime = 1;
    enum class SubObjectAnimationType { None, Rotate, Scale, ScaleOneTime };
    struct PointerData {
        engine::Ref<MinimapPointer> object, subObject;  // the second lies below the first
        SubObjectAnimationType subObjectType{};
        float AnimationTime = 0;
    };
    struct AreaSetting {
        engine::Vec2 centerPixel{0, 0};
        engine::Vec3 areaPosition{0, 0, 0};
        float diameter = 1;  // pixels of the picture for each metre
    };
    using Types = MinimapObjectType;

    engine::Routine SetUp(engine::Ref<MapRoot> mapRoot, std::uint32_t minimapId);
    void SetAreas(const MapRoot* mapRoot, const Ostravins::Master::QuestMinimap& row);
    void SetUpWorldMap(const Ostravins::Master::QuestMinimap& row, engine::SpritePtr map, engine::SpritePtr lines);
    void ChangeMap(bool hideEnemy, float playerScale);
    void ScalePlayer(const PointerData& player) const;
    PointerData* AddPointer(std::uint32_t key, PointerTypeRoot root, Types type, Types subType, int offset = 0,
                            bool isFirst = false);
    MinimapPointer* MakePointer(PointerTypeRoot root, int type);
    int ColourOf(std::uint32_t playerId) const;
    void ColourPlayers();
    void SetPointerActive(std::uint32_t id, ActorType type, bool isActive);
    void AnimateSubObject(PointerData& pointer, const ActorBase& actor, float deltaTime);
    engine::SceneObject* Root(PointerTypeRoot root) const { return mapTypeRoots[static_cast<std::size_t>(root)]; }

    // The large one lies above the small one.
    PART(engine::SceneObject, smallRoot);
    PART(FlipButton, smallBgButton, "smallRoot/");  // behind the map, which lets presses through
    PART(engine::Mask, smallView, "smallRoot/");
    PART(engine::Image, beyondMap, "smallView/");
    PART(engine::Image, smallMapImage, "smallView/");
    PART(engine::SceneObject, mapObjRootMini, "smallView/");
    PART(engine::SceneObject, largeRoot);
    PART(FlipButton, largeBgButton, "largeRoot/");
    PART(engine::Image, beyondLargeMap, "largeRoot/");         // also what nobody has explored
    PART(engine::Image, smallLineMapImage, "smallMapImage/");  // moves with it
    PART(engine::Image, largeMapImage, "largeRoot/");
    PART(engine::Image, largeLineMapImage, "largeRoot/");
    PART(::WorldMapEffect, worldMapEffect, "largeRoot/");
    PART(::WorldMapEffect, worldMapLine, "largeRoot/");
    PART(engine::SceneObject, mapObjRoot, "largeRoot/");
    PART(engine::Text, mapName, "largeRoot/");
    PART(ChangeSpriteImage, worldMapRateBg, "largeRoot/");
    PART(engine::Text, worldMapRateText, "worldMapRateBg/");
    PART(MinimapPointer, actorObject);  // of which the marks are made
    PARTS(engine::SceneObject, mapTypeRoots);

    std::map<std::uint32_t, PointerData> pointers;  // by actor id with type
    std::uint32_t myPointer = 0;
    std::vector<std::uint32_t> playerActorIds;  // sorted; a player's colour is his place
    std::map<std::uint32_t, int> partyColours;  // of those who have a place in the party
    std::vector<AreaSetting> areas;
    engine::Vec2 mapSpriteSize{1, 1}, imageSize{1, 1}, mapCenterPos{0, 0};
    engine::Ref<engine::SceneObject> mapImageObj;
    float playerObjScale = 1;
    bool isWorldMode = false, isWorldMapPassUpdated = false;
    std::int32_t worldMapRate = -1;
    MiniMapState minimapState = MiniMapState::Mini;
    engine::Vec3 basePoint{0, 0, 0};
    int baseAreaId = 0;
    engine::Action openMapCallback;
    engine::TweenHandle tweener;
};
