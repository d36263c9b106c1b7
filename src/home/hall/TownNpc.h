#pragma once

#include <cstdint>
#include <vector>

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

/// Somebody who works in the town.
class TownNpc : public Tavro::CustomBehaviour {
public:
    engine::Animator* GetAnimator() const { return animator; }
    /// By the animator's own numbers; 0 is idle.
    void PlayAction(int state);
    void ReturnIdle() { PlayAction(0); }
    void SetRequestHomeSE(std::uint32_t reqNo, std::uint32_t thisId);
    void FadeAllSE();
    void OnClipEvent(const engine::ClipEvent& event);

private:
    struct NpcSoundRequest {
        std::uint32_t ReqNo, ThisId;
        bool operator==(const NpcSoundRequest&) const = default;
    };
    PART(engine::Animator, animator, ".");
    std::vector<NpcSoundRequest> sndReqList;
};
