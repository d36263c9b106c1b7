/*
 * Keeps the clips that were started through it and sets each newly played one to the time of the
 * first.
 */
#include "framework/AnimSynchroManager.h"

#include <algorithm>

void AnimSynchroManager::Play(engine::ClipPlayer* anim) {
    // Cleared references must go before front() is dereferenced.
    std::erase_if(activeAnimationList, [](const auto& other) { return !other; });
    const float time = activeAnimationList.empty() ? 0 : activeAnimationList.front()->Time();
    if (std::ranges::find(activeAnimationList, anim, &engine::Ref<engine::ClipPlayer>::Get) ==
        activeAnimationList.end())
        activeAnimationList.push_back(anim);
    // Time was read above, so the first clip, played again, resumes where it was.
    anim->Stop();
    anim->SetTime(time);
    anim->Play();
}

void AnimSynchroManager::Stop(engine::ClipPlayer* anim) {
    std::erase_if(activeAnimationList, [anim](const auto& other) { return other.Get() == anim; });
    anim->Stop();
}
