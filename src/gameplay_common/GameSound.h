#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/Math.h"

namespace engine {
class SceneObject;
}
namespace Quon {
namespace BinarySheet {
template <class T>
class Accessor;
}
namespace Snd {
struct SoundElement;
struct SoundExpression;
class SoundRequest;
}  // namespace Snd
namespace Sys {
class SoundManager;
}
}  // namespace Quon

namespace Ostravins {
namespace Master {
struct SoundRequest;
}

using SoundRequestAccessor = std::shared_ptr<Quon::BinarySheet::Accessor<Master::SoundRequest>>;

/// Plays the rows of a sound sheet by their numbers. It is ready when all its clips have come.
class GameSoundPlayer : public engine::Referable {
public:
    using Tags = std::vector<std::uint32_t>;
    using SoundComplete = engine::Callback<void()>;
    using SoundFadeComplete = engine::Callback<void(std::uint32_t)>;

    /// Takes the rows of the sheet that have one of the tags or none; without tags, all.
    GameSoundPlayer(Quon::Sys::SoundManager* manager, std::string_view name, const SoundRequestAccessor& accessor,
                    const Tags& tags);
    /// More rows; numbers that are there already keep their sound.
    void AddRequest(const SoundRequestAccessor& accessor, const Tags& tags);
    /// All rows anew if that is another sheet than before: the master data were loaded again.
    void Follow(const SoundRequestAccessor& accessor, const Tags& tags);
    bool IsReady() const;
    const std::shared_ptr<Quon::Snd::SoundRequest>& SoundRequest() const { return sndreq; }

    /// The sound's id, 0 if nothing plays. `thisId` tags whom it is for.
    std::uint32_t Request(std::uint32_t reqNo, std::uint32_t thisId = 0,
                          const Quon::Snd::SoundExpression* expression = nullptr,
                          SoundComplete cbSoundComplete = nullptr);
    std::uint32_t Request(std::uint32_t reqNo, std::uint32_t thisId, engine::Vec3 position,
                          const Quon::Snd::SoundExpression* expression = nullptr,
                          SoundComplete cbSoundComplete = nullptr);
    /// Follows the object.
    std::uint32_t Request(std::uint32_t reqNo, std::uint32_t thisId, engine::SceneObject* trans,
                          const Quon::Snd::SoundExpression* expression, SoundComplete cbSoundComplete);

    static std::vector<Quon::Snd::SoundElement> ExtractRequestElements(const SoundRequestAccessor& accessor,
                                                                       const Tags& tags);
    /// Numbers without a row are left out.
    static std::vector<Quon::Snd::SoundElement> ExtractRequestElementsFromReqNo(
        const SoundRequestAccessor& accessor, const std::vector<std::uint32_t>& reqNos);
    static Quon::Snd::SoundElement MakeElement(const Master::SoundRequest& row,
                                               const Quon::BinarySheet::Accessor<Master::SoundRequest>& accessor);

    // --- all sounds of the player, those of one number and tag, or whatever has the number and tag of a sound's id
    void Stop();
    void Stop(std::uint32_t reqNo, std::uint32_t thisId);
    void Stop(std::uint32_t soundId);
    void FadeIn(float fadetime);
    void FadeIn(std::uint32_t reqNo, std::uint32_t thisId, float fadetime);
    void FadeIn(std::uint32_t soundId, float fadetime);
    void FadeOut(float fadetime);
    void FadeOut(std::uint32_t reqNo, std::uint32_t thisId, float fadetime);
    void FadeOut(std::uint32_t soundId, float fadetime);
    void MoveVol(float fadetime, float targetVolume, SoundFadeComplete cbFadeComplete);
    void MoveVol(std::uint32_t reqNo, std::uint32_t thisId, float fadetime, float targetVolume,
                 SoundFadeComplete cbFadeComplete);
    void MoveVol(std::uint32_t soundId, float fadetime, float targetVolume, SoundFadeComplete cbFadeComplete);
    void Pause();
    void Pause(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag);
    void Pause(std::uint32_t soundId, std::uint32_t pauseFlag);
    void Resume();
    void Resume(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag);
    void Resume(std::uint32_t soundId, std::uint32_t pauseFlag);

private:
    /// The rows by which new sounds play: the former ones, until all clips of the present ones have come.
    const std::shared_ptr<Quon::Snd::SoundRequest>& Heard();

    Quon::Sys::SoundManager* sndman;  // lives for the whole run
    SoundRequestAccessor sheet;
    std::shared_ptr<Quon::Snd::SoundRequest> sndreq, before;
};

/// The game's sound players, one a type.
class GameSound {
public:
    enum class PlayerType : std::uint32_t { Bgm, Common, Voice, Battle, Enemy, Home, Ambient, BuildinBgm, BuildinSe };
    using Tags = GameSoundPlayer::Tags;

    /// None when nobody has made it; never makes one. Who keeps it keeps a Ref.
    static GameSoundPlayer* FindSoundPlayer(PlayerType type);
    static GameSoundPlayer* FindSoundPlayer(std::string_view name);
    /// The one there is, or a new one over the sheets of the master data: for music every row, for the others those
    /// with the type's own tag or one of `addTags`. None for Enemy and the built-in ones.
    static GameSoundPlayer* CreateSoundPlayer(PlayerType type, const Tags& addTags = {});
    static GameSoundPlayer* CreateSoundPlayer(PlayerType type, const SoundRequestAccessor& accessor);
    /// None when there is one already.
    static GameSoundPlayer* CreateSoundPlayer(PlayerType type, const SoundRequestAccessor& accessor, const Tags& tags);
    static void RemoveSoundPlayer(PlayerType type);
    static void RemoveSoundPlayers();
};

}  // namespace Ostravins
