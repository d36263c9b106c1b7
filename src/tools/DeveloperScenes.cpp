#include "tools/DeveloperScenes.h"

std::span<const DeveloperScene> DeveloperScenes() {
    static constexpr DeveloperScene scenes[] = {
        {"Develop", "an empty stage with a free camera"},
        {"TimeLineTool", "plays the actions of players, enemies, summoned monsters and buildings"},
        {"BossStaging", "how the bosses enter, on any map"},
        {"StoryPreview", "lists all stories and plays any of them"},
        {"ModelViewer", "a character in three looks that moves, strikes and avoids"},
        {"HomeModelSettings", "the models of weapons and armour, as the town shows them"},
        {"WebApiTest", "sends any call to the game server and shows the answer"},
        {"WebViewSandBox", "shows a web page anywhere on the screen"},
        {"SoundTest", "plays a piece of music and a sound"},
        {"EffectTest", "plays five effects in turn"},
        {"CameraTest", "makes the battle's camera shake, turn, zoom and change its target"},
        {"CollisionTest", "a marker that slides along what stands in its way"},
        {"DamageTest", "the numbers that a battle shows over an actor"},
        {"AilmentTest", "poisons an actor that nobody sees"},
        {"EquipmentTest", "nodes of a model that sway by themselves"},
        {"QuestAnimTest", "what a battle's interface shows over a quest"},
        {"ResultAnimTest", "the animations of the pages of a result"},
    };
    return scenes;
}
