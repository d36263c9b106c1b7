#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Media.h"

namespace Quon::Snd {

/// What requesting an element does.
enum class SoundCommand : int { None, Play, Stop, Pause, Resume, FadeIn, FadeOut, MoveVol, MAX };
/// Each has its group in the mixer, with a volume of its own; None is the whole.
enum class SoundCategory : int { None, Bgm, Se, System, Voice, Event, Ambient, Movie, MAX };

/// Matches every cue sheet, request number and tag; as a group id, 255 matches every one.
inline constexpr std::uint32_t WildCard = 0xFFFFFFFF;
inline constexpr std::uint8_t WildCardByte = 255;

/// What one request changes of its element.
struct SoundExpression {
    float VolumeGain = 1, VolumeOffset = 0;
    float PitchGain = 0;  // so that one made only for a delay leaves the element's own pitch out
    int PitchOffset = 0;  // cents
    bool IsSetDelayTime = false;

    float DelayTime() const { return delayTime; }
    void SetDelayTime(float value) {
        delayTime = value;
        IsSetDelayTime = true;
    }
    void Clear() { *this = SoundExpression(); }

private:
    float delayTime = 0;
};

/// One sound of a cue sheet.
struct SoundElement {
    std::uint32_t ReqNo = 0;
    SoundCommand Command = SoundCommand::None;
    SoundCategory Category = SoundCategory::None;
    std::uint32_t Tag = 0, LinkReqNo = 0;
    std::uint8_t GlobalID = 0, ID1 = 0, ID2 = 0, ID3 = 0;  // groups; a global one spans cue sheets
    float Volume = 0;
    int Pitch = 0;               // cents
    float Pan = 0;               // -1 to 1
    std::uint32_t Limits = 0;    // voices of its group at once; 0: any number
    std::uint32_t Priority = 0;  // the largest is stolen first, 0 never
    std::uint32_t PrioMode = 0;  // 1: at the limit a new sound is refused
    float SpatialBlend = 0;
    float FadeTime = 0, DelayTime = 0;  // seconds
    float BookingTime = 0;              // for so long the same sound is not started again
    std::uint32_t DistanceCurveID = 0;
    float MaxDistance = 0, DopplerLevel = 0, Spread = 0;
    bool IsLoop = false;
    std::uint32_t LoopCount = 0;
    float LoopBegin = 0, LoopEnd = 0;
    bool IsRandomPitch = false;
    int RandomPitchMax = 0, RandomPitchMin = 0;
    std::string AssetBundleName;  // empty: it comes with the program
    std::string AudioClipName;
    engine::SoundClipPtr Audioclip;
    bool IsLeadInLoop = false;  // music whose first part is played once
    engine::SoundClipPtr LeadInLoopAudio;
    std::string LeadInLoopName;

    bool IsReady() const;
    /// None clears the name as well, so that nobody waits for it.
    void AttachAudioclip(engine::SoundClipPtr clip);
    void AttachLeadInLoopAudio(engine::SoundClipPtr asset);
    void Unload();
};

/// A cue sheet: sounds by request number, from one row of the master data each. It is ready when all its clips are
/// there.
class SoundRequest {
public:
    using Element = SoundElement;
    using ElementPtr = std::shared_ptr<Element>;

    /// The request numbers must differ.
    SoundRequest(std::string name, std::vector<Element> elements);
    void AddElements(std::vector<Element> adds, bool isOverwrite);
    /// False, and an empty element, when there is none. The wildcard finds an element that does nothing.
    bool TryGetElement(std::uint32_t reqNo, ElementPtr& output) const;
    bool CheckReadyCompleted();
    bool IsReady() const { return isReady; }
    const std::string& Name() const { return name; }
    std::uint32_t HandleID() const { return handleID; }
    std::uint32_t Crc32() const { return handleID; }
    int Count() const { return static_cast<int>(elements.size()); }
    /// In their order, behind the one for the wildcard.
    const std::vector<ElementPtr>& Elements() const { return elements; }
    void Destroy();

private:
    std::string name;
    std::uint32_t handleID;
    std::vector<ElementPtr> elements;
    std::unordered_map<std::uint32_t, std::size_t> requestIndexMap;
    std::size_t missing = 0;  // the first element that was not ready when last asked
    bool isReady = false;
};
using SoundRequestPtr = std::shared_ptr<SoundRequest>;

}  // namespace Quon::Snd
