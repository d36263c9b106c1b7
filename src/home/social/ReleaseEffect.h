#pragma once

#include <cstdint>
#include <memory>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class SpriteScriptableObject;
class TableContainer;

namespace Ostravins {
enum class FirstViewType : std::uint32_t { Job = 1, Medal, WorldMap };
}

/// Celebrates new jobs, medals or stages of the world, a page each: queue them, then start it. The server hears at the
/// end that they were seen.
class ReleaseEffect : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;

    void Init();
    void SetPreantRoot(engine::SceneObject* parent);
    PROPERTY(engine::Action, CloseCallback)
    PROPERTY(Ostravins::FirstViewType, FirstViewType, Ostravins::FirstViewType::Job)
    void SetFirstJobData(const TableContainer& container, std::uint32_t id, const SpriteTable& jobImages);
    void SetFirstMedalData(const TableContainer& container, std::uint8_t id, const SpriteTable& medalImages);
    void SetReleaseWorldData(const TableContainer& container, std::uint32_t id, const SpriteTable& worldImages);
    /// Nothing without a page.
    void EffectStart();
    void UpdateLogic();
    void OnBackKey();
};
