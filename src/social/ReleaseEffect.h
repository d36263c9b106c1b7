#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "ui/OpenWindow.h"

class CommonAchieveWindowAnim;
class FlipButton;
class IconSetAnim;
class ReleaseLight;
class ResultAnim;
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
    // --- each queues a page. Another kind takes the place of what was queued before
    void SetFirstJobData(const TableContainer& container, std::uint32_t id, const SpriteTable& jobImages);
    void SetFirstMedalData(const TableContainer& container, std::uint8_t id, const SpriteTable& medalImages);
    void SetReleaseWorldData(const TableContainer& container, std::uint32_t id, const SpriteTable& worldImages);
    /// Nothing without a page.
    void EffectStart();
    void UpdateLogic();
    void OnBackKey();

private:
    struct ReleaseData {
        std::uint32_t id;
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        std::string title, text, message;  // message: what it is called
    };
    void Queue(Ostravins::FirstViewType type, ReleaseData page, const SpriteTable& pictures, std::string_view picture);
    void ShowPage();
    void OnTapAction();
    void ClearFirstViewApi();
    void EffectEnd();

    PART(engine::Image, blackMask);
    PART(engine::CanvasGroup, canvas);
    PART(ReleaseLight, startAnim, "canvas/");
    PART(ResultAnim, backLight, "canvas/");
    PART(CommonAchieveWindowAnim, window, "canvas/");
    PART(IconSetAnim, iconAnim, "canvas/");
    PART(FlipButton, tapButton);

    std::vector<ReleaseData> releaseData;
    std::size_t exeCnt = 0;
    bool isPageOpening = false;
    OpenWindow open;
    ServerCall clearing;
};
