#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "battle/result/BattleResultReward.h"
#include "engine/Camera.h"
#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class BattleResultRewardPanel;
class FrontCanvasManager;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
class GameSoundPlayer;
namespace Master {
struct WorldBattleList;
}
namespace WebApi::Container {
struct QuestBody;
}
}  // namespace Ostravins

namespace Ostravins::WebApi::Quest {
struct QuestEndResponse;
}
namespace Ostravins::WebApi::World {
struct WorldEndResponse;
}

/// After a battle: tells the game server that it is over, shows what it has brought, and goes on to the town or to a
/// story.
class SceneBattleResult : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    BattleResultRewardPanel* Brrp() const { return resultPanel; }
    engine::Camera* UICamera() const { return uiCamera; }
    engine::Camera* ModelCamera() const { return modelCamera; }
    FrontCanvasManager* FCM() const { return fcm; }
    ::TableContainer* TableContainer() const;
    const SpriteTable& MonsterIconScriptable() const { return IconsOf(Icons::Monster); }
    const SpriteTable& MaterialIconScriptable() const { return IconsOf(Icons::Material); }
    const SpriteTable& ConsumIconScriptable() const { return IconsOf(Icons::Consum); }
    const SpriteTable& EquipIconScriptable() const { return IconsOf(Icons::Equip); }
    const SpriteTable& AccessoryScriptable() const { return IconsOf(Icons::Accessory); }
    const SpriteTable& EquipTypeIconScriptable() const { return IconsOf(Icons::EquipType); }
    const SpriteTable& SkillIconScriptable() const { return IconsOf(Icons::Skill); }
    const SpriteTable& JobIconScriptable() const { return IconsOf(Icons::Job); }
    const SpriteTable& CommonIconScriptable() const { return IconsOf(Icons::Common); }
    const SpriteTable& MedalIocnScriptable() const { return IconsOf(Icons::Medal); }
    const SpriteTable& MapScriptable() const { return IconsOf(Icons::Map); }
    /// The cameras and the light for the model of an equipment.
    void ShowModelView(bool isActive);
    void SetModelLightActive(bool isActive);
    void ToNextScene();
    void TellBrokenOff();

    void OnMade();
    void OnStart();
    void OnFrame();

private:
    using Quests = engine::List<Ostravins::WebApi::Container::QuestBody>;
    enum class Icons : int {
        Monster,
        Material,
        Consum,
        Equip,
        Accessory,
        EquipType,
        Skill,
        Job,
        Common,
        Medal,
        Map,
        Num
    };
    const SpriteTable& IconsOf(Icons type) const { return icons[static_cast<std::size_t>(type)]; }

    engine::Routine StartUp();
    engine::Routine Leave();
    void Report();
    void OnQuestEnd(const Ostravins::WebApi::Quest::QuestEndResponse& answer);
    void OnWorldEnd(const Ostravins::WebApi::World::WorldEndResponse& answer);
    void OnQuestCleared();
    static std::uint32_t GetQuestClearCount(const Quests& quests, std::uint32_t questId);
    /// The first world that this clear has opened.
    bool CheckReleaseWorld(std::uint32_t nowQuestId, const Quests& quests,
                           Ostravins::Master::WorldBattleList& row) const;
    void CheckPlayAdventure(std::uint32_t questId, bool isFirst);

    PART(BattleResultRewardPanel, resultPanel);
    PART(engine::Camera, uiCamera);
    PART(engine::Camera, modelCamera);
    PART(FrontCanvasManager, fcm);
    PART(engine::SceneObject, detailRoot);
    PART(engine::SceneObject, stampRoot);
    std::array<SpriteTable, static_cast<std::size_t>(Icons::Num)> icons;
    engine::Ref<engine::SceneObject> questDetail, stamp, modelLight;
    engine::Ref<Ostravins::GameSoundPlayer> sndBgmPlayer;
    BattleResultReward reward;
    std::uint32_t playEventStoryId = 0;  // 0: none
    std::uint32_t clearTime = 0, gPoint = 0, gTotalPoint = 0;
    bool isClear = false, isNewRecode = false, isQuestClearAtFirstTime = false;
    bool questEndApiFinish = false, isStarted = false, isNextScene = false;
};
