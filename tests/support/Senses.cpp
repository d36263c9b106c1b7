#include "tests/support/Senses.h"

#include "engine/Media.h"
#include "framework/Fx.h"
#include "framework/SoundManager.h"
#include "framework/Voice.h"

namespace {

float LoudnessOfSong(const engine::SoundClip* song);

/// The player of music tells nobody how loud it plays; only what names a template's argument may look into it.
template <auto Tracks>
struct MusicEar {
    friend float LoudnessOfSong(const engine::SoundClip* song) {
        for (const auto& track : engine::MusicPlayer::Get().*Tracks)
            if (track.intro.get() == song && !track.paused)
                return track.volume * static_cast<float>(track.fadeLeft < 0 ? 1 : track.fadeLeft / track.fadeTime);
        return 0;
    }
};
template struct MusicEar<&engine::MusicPlayer::tracks>;

}  // namespace

float LoudnessOf(const Quon::Snd::Voice& voice) {
    return voice.IsEnableLeadInLoop() ? LoudnessOfSong(voice.LeadInLoopAudio.get()) : voice.AudioSource->volume;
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
