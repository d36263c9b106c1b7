#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

/// Lists every story that the master data names, and plays any of them.
class AdvPreviewScene : public Tavro::CustomBehaviour {
public:
    static void StartADV(std::uint32_t scenarioId);

    void OnMade();
    void OnStart();
    void OnGui();

private:
    engine::Routine StartUp();
    engine::Routine SignIn();
    void ListStories();

    static constexpr float menuSpaceSize = 4;
    engine::Vec2 menuAreaSize{300, 500};
    bool isInit = false;
    std::vector<std::uint32_t> advScenarioIdList;
    engine::Vec2 scrollPosition{0, 0};
    FIELD(std::string, inputId);
};
