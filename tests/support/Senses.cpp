#include "tests/support/Senses.h"

#include "engine/Media.h"
#include "framework/Fx.h"
#include "framework/SoundManager.h"
#include "framework/Voice.h"

float LoudnessOf(const Quon::Snd::Voice& voice) {
    return voice.IsEnableLeadInLoop() ? engine::MusicPlayer::Get().VolumeOf(voice.LeadInLoopAudio.get())
                                      : voice.AudioSource->volume;
}

std::vector<std::uint32_t> Ears::Listen(bool withMusic) {
    std::vector<std::uint32_t> heard;
    const auto* sounds = Quon::Sys::SoundManager::Instance();
    for (const auto* pool : {sounds->GetOnMemoryVoicePool(), sounds->GetStreamVoicePool()}) {
        if (pool != sounds->GetOnMemoryVoicePool() && !withMusic) break;
        for (int i = 0; pool && i < pool->ActiveCount(); ++i) {
            const auto& voice = *pool->AtActive(i);
            if (voice.GetStatus() == Quon::Snd::Voice::Status::Play && known.insert(voice.HandleId).second)
                heard.push_back(voice.ReqNo);
        }
    }
    return heard;
}

std::string TellEffect(const Quon::FX::Fx& effect) {
    std::string line = std::to_string(effect.ReqNo);
    for (const int trigger : effect.FxSource()->Triggers())
        if (trigger != 0) line += " " + std::to_string(trigger);
    return line;
}
