#include "framework/SoundEngine.h"

#include <algorithm>
#include <cmath>
#include <random>

namespace Quon::Snd {

namespace {

constexpr float SilentDecibel = -80, LoudestDecibel = 20;
constexpr int MostCents = 3600;

const char* GroupName(SoundCategory category) {
    static constexpr const char* MasterVolumeGroupNames[] = {
        "Master", "Bgm", "Se", "System", "Voice", "Event", "Ambient", "Movie"};
    const auto index = static_cast<std::size_t>(category);
    return index < std::size(MasterVolumeGroupNames) ? MasterVolumeGroupNames[index] : nullptr;
}

int RandomPitch(const SoundRequest::Element& element) {
    static std::minstd_rand random;  // its first use must not shift what else is left to chance
    if (!element.IsRandomPitch) return 0;
    return std::uniform_int_distribution(
        element.RandomPitchMin, std::max(element.RandomPitchMax - 1, element.RandomPitchMin))(random);
}

}  // namespace

void SoundEngine::Setup(Transform* parent, int nEntry, int nStream, int nOnMemory,
                        std::shared_ptr<engine::SoundMixer> mixer) {
    notes.Setup(nEntry);
    streamNode = engine::SceneObject::Make("Stream", parent);
    bgm = std::make_unique<VoicePool>(*this, streamNode, nStream);
    onMemoryNode = engine::SceneObject::Make("OnMemory", parent);
    se = std::make_unique<VoicePool>(*this, onMemoryNode, nOnMemory);
    tmpWorkVoices.reserve(static_cast<std::size_t>(std::max(nStream, nOnMemory)));
    audioMixer = std::move(mixer);
    engine::MusicPlayer::Get().output = GroupOf(SoundCategory::Bgm);
    for (int category = 0; category < static_cast<int>(SoundCategory::MAX); ++category)
        SetCategoryMasterVolume(static_cast<SoundCategory>(category), 0, true);
}

void SoundEngine::Destroy() {
    for (auto* pool : {&bgm, &se}) {
        if (*pool) (*pool)->Destroy();
        pool->reset();
    }
    engine::Destroy(streamNode.Get());
    engine::Destroy(onMemoryNode.Get());
    notes.Clear();
    audioMixer.reset();
}

// --- noting

std::uint32_t SoundEngine::Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId,
                                   Expression expression, SoundComplete cbSoundComplete) {
    return NotePlay({request, reqNo, thisId}, {}, expression, std::move(cbSoundComplete));
}
std::uint32_t SoundEngine::Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId,
                                   engine::Vec3 position, Expression expression, SoundComplete cbSoundComplete) {
    return NotePlay({request, reqNo, thisId}, {SoundPositionType::Point, position, nullptr}, expression,
                    std::move(cbSoundComplete));
}
std::uint32_t SoundEngine::Request(const SoundRequestPtr& request, std::uint32_t reqNo, std::uint32_t thisId,
                                   Transform* trans, Expression expression, SoundComplete cbSoundComplete) {
    return NotePlay({request, reqNo, thisId}, {SoundPositionType::Follow, {0, 0, 0}, trans}, expression,
                    std::move(cbSoundComplete));
}

SoundEngine::Key SoundEngine::KeyOf(std::uint32_t soundId) const {
    if (const Voice* voice = Find(soundId)) return {voice->Request, voice->ReqNo, voice->ThisId};
    const Entry* entry = notes.FindNoted(soundId);
    return entry ? entry->key : Key{};
}

SoundEngine::Entry* SoundEngine::Append(Key key, EntryCommand command) {
    Entry* entry = key.request ? notes.Append() : nullptr;
    if (!entry) return nullptr;
    entry->Command = command;
    entry->RequestId = key.request->HandleID();
    entry->key = std::move(key);
    return entry;
}

std::uint32_t SoundEngine::Note(Key key, EntryCommand command) {
    SoundRequest::ElementPtr element;
    if (!key.request || !key.request->TryGetElement(key.reqNo, element) || !Append(std::move(key), command)) return 0;
    return notes.GiveHandle("SoundEngine", [this](std::uint32_t id) { return Find(id) != nullptr; });
}

std::uint32_t SoundEngine::NotePlay(Key key, Coord coord, Expression expression, SoundComplete complete) {
    const std::uint32_t handle = Note(std::move(key), EntryCommand::Request);
    if (!handle) return 0;
    Entry& entry = notes.Last();
    entry.coord = std::move(coord);
    if (expression) entry.Expression = *expression;
    entry.CallbackSoundComplete = std::move(complete);
    return handle;
}

void SoundEngine::Control(Key key, ControlCommand control, ControlParam param) {
    if ((control == ControlCommand::Pause || control == ControlCommand::Resume) && param.flag == 0) return;
    if (Entry* entry = Append(std::move(key), EntryCommand::Control)) {
        entry->Control = control;
        entry->CtrlParam = std::move(param);
    }
}

// --- carrying out

void SoundEngine::OnUpdate(float deltaTime) {
    notes.CarryOut([this](const Entry& entry) {
        if (entry.Command == EntryCommand::Request) return ExtractRequest(entry);
        ForEachVoice([&](Voice& voice) {
            if (!voice.IsRequestKeyMatching(entry.RequestId, entry.key.reqNo, entry.key.thisId)) return;
            if (entry.Command == EntryCommand::Stop) voice.SetCommand(Voice::Command::Stop);
            else Apply(entry, voice);
        });
    });
    for (VoicePool* pool : {bgm.get(), se.get()})
        if (pool) pool->ForEachActive([deltaTime](Voice& voice) { voice.OnMove(deltaTime); });
    for (VoicePool* pool : {bgm.get(), se.get()})
        if (pool) pool->ForEachActive([pool](Voice& voice) { voice.OnSync(*pool); });
}

void SoundEngine::Apply(const Entry& entry, Voice& voice) {
    const ControlParam& param = entry.CtrlParam;
    switch (entry.Control) {
        case ControlCommand::Pause: voice.SetPauseFlag(param.flag); break;
        case ControlCommand::Resume: voice.ClrPauseFlag(param.flag); break;
        case ControlCommand::FadeIn: {
            SoundRequest::ElementPtr element;
            const bool isOwn =
                entry.key.reqNo != WildCard && entry.key.request->TryGetElement(entry.key.reqNo, element);
            voice.StartFade(param.time, 0, isOwn ? element->Volume : voice.Volume.Cur, false, nullptr);
            break;
        }
        case ControlCommand::FadeOut: voice.StartFade(param.time, voice.Volume.Cur, 0, true, nullptr); break;
        case ControlCommand::MoveVol:
            voice.StartFade(param.time, voice.Volume.Cur, std::clamp(param.volume, 0.0f, 1.0f), false, param.complete);
            break;
        case ControlCommand::None: break;
    }
}

void SoundEngine::ExtractRequest(const Entry& entry) {
    SoundRequest::ElementPtr element;
    if (entry.key.reqNo == WildCard || !entry.key.request->TryGetElement(entry.key.reqNo, element)) return;
    if (element->Command == SoundCommand::Play || element->Command == SoundCommand::FadeIn) return Play(entry, element);
    ForEachVoice([&](Voice& voice) {
        if (!voice.IsRequestIdsMatching(entry.RequestId, entry.key.thisId, *element)) return;
        const float now = voice.Volume.Cur;
        if (element->Command == SoundCommand::Stop) voice.SetCommand(Voice::Command::Stop);
        if (element->Command == SoundCommand::FadeOut) voice.TurnFade(element->FadeTime, now, 0, true);
        if (element->Command == SoundCommand::MoveVol)
            voice.TurnFade(element->FadeTime, now, std::clamp(element->Volume, 0.0f, 1.0f), false);
    });
}

void SoundEngine::Play(const Entry& entry, const SoundRequest::ElementPtr& element) {
    if (!entry.key.request->IsReady()) return;
    VoicePool& pool = element->Audioclip && element->Audioclip->isStreaming ? *bgm : *se;

    float volume = element->Volume, delay = element->DelayTime;
    int pitch = element->Pitch;
    if (const auto& expression = entry.Expression) {
        volume = element->Volume * expression->VolumeGain + expression->VolumeOffset;
        pitch = engine::ToInt(static_cast<float>(element->Pitch) * expression->PitchGain) + expression->PitchOffset;
        if (expression->IsSetDelayTime) delay = expression->DelayTime();
    }

    tmpWorkVoices.clear();
    bool isBooked = false;
    pool.ForEachActive([&](Voice& voice) {
        if (!voice.IsActivating()) return;
        if (voice.IsRequestKeyMatching(entry.RequestId, entry.key.reqNo))
            isBooked |= (voice.DelayTimer > 0 && delay <= voice.DelayTimer &&
                         voice.DelayTimer <= delay + element->BookingTime) ||
                        (voice.BookingTimer > 0 && delay <= voice.BookingTimer);
        if (voice.IsRequestIdsMatching(entry.RequestId, entry.key.thisId, *element)) tmpWorkVoices.push_back(&voice);
    });
    if (isBooked) return;
    if (!MakeRoom(tmpWorkVoices, element->Limits, element->PrioMode,
                  [](const Voice* voice) { return voice->Element->Priority; }))
        return;
    Voice* voice = pool.Pop(pool);
    if (!voice) return;

    voice->Clear();
    voice->HandleId = entry.HandleId;
    voice->Request = entry.key.request;
    voice->RequestId = entry.RequestId;
    voice->ReqNo = entry.key.reqNo;
    voice->ThisId = entry.key.thisId;
    voice->Element = element;
    voice->AudioClip = element->Audioclip;
    voice->LeadInLoopAudio = element->LeadInLoopAudio;
    voice->PositionType = entry.coord.PositionType;
    voice->Position = entry.coord.Position;
    voice->TargetTrans = entry.coord.TargetTrans;
    const int cents = std::clamp(pitch + RandomPitch(*element), -MostCents, MostCents);
    const float rate = Cent2Float(static_cast<float>(cents));
    voice->Volume = {volume, volume, volume};
    voice->Pitch = {rate, rate, rate};
    voice->Pan = {element->Pan, element->Pan, element->Pan};
    voice->DelayTimer = delay;
    voice->BookingTimer = element->BookingTime;
    voice->CallbackSoundComplete = entry.CallbackSoundComplete;
    if (element->Command == SoundCommand::FadeIn) voice->StartFade(element->FadeTime, 0, volume, false, nullptr);
    voice->SetCommand(Voice::Command::Play);
}

void SoundEngine::StopVoices(const SoundRequestPtr& request) {
    ForEachVoice([&](Voice& voice) {
        if (voice.Request == request) voice.SetCommand(Voice::Command::Stop);
    });
}

// --- volumes

std::shared_ptr<engine::MixerGroup> SoundEngine::GroupOf(SoundCategory category) const {
    const char* name = GroupName(category);
    if (!name || !audioMixer) return nullptr;
    const auto groups = audioMixer->FindGroups(name);
    return groups.empty() ? nullptr : groups.front();
}

bool SoundEngine::SetCategoryMasterVolume(SoundCategory category, float volume, bool byDecibel) {
    const char* name = GroupName(category);
    if (!name || !audioMixer) return false;
    const float decibel = byDecibel ? volume : Float2Decibel(volume);
    return audioMixer->SetFloat(std::string(name) + "Volume", std::clamp(decibel, SilentDecibel, LoudestDecibel));
}

float SoundEngine::GetCategoryMasterVolume(SoundCategory category, bool byDecibel) const {
    const char* name = GroupName(category);
    float decibel = 0;
    if (!name || !audioMixer || !audioMixer->GetFloat(std::string(name) + "Volume", decibel)) return 0;
    return byDecibel ? decibel : Decibel2Float(decibel);
}

float SoundEngine::Float2Decibel(float volume) { return volume <= 0 ? SilentDecibel : 20 * std::log10(volume); }
float SoundEngine::Decibel2Float(float volume) { return volume <= SilentDecibel ? 0 : std::pow(10.0f, volume / 20); }
float SoundEngine::Float2Cent(float pitch) { return 1200 * std::log2(pitch); }
float SoundEngine::Cent2Float(float pitch) { return std::exp2(pitch / 1200); }

}  // namespace Quon::Snd
