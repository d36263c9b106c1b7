#include "gameplay_common/GameSound.h"

#include <algorithm>
#include <array>
#include <map>

#include "framework/CRC32.h"
#include "framework/SoundManager.h"
#include "masterdata/MasterManager.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableDefines.h"

namespace Ostravins {

using Quon::Snd::SoundCategory;
using Quon::Snd::SoundCommand;
using Quon::Snd::SoundElement;
using Tavro::NameId;

namespace {

constexpr std::uint32_t AllPauseFlags = 0xFFFFFFFF;

constexpr std::array typeNames{
    "Bgm", "Common", "Voice", "Battle", "Enemy", "Home", "Ambient", "BuildinBgm", "BuildinSe"};

std::map<std::uint32_t, std::unique_ptr<GameSoundPlayer>>& Players() {
    static std::map<std::uint32_t, std::unique_ptr<GameSoundPlayer>> players;
    return players;
}

const char* NameOf(GameSound::PlayerType type) { return typeNames[static_cast<std::size_t>(type)]; }
std::uint32_t KeyOf(GameSound::PlayerType type) { return NameId(NameOf(type)); }

SoundCommand CommandOf(std::uint32_t id) {
    constexpr std::array names{"NONE", "PLAY", "STOP", "PAUSE", "RESUME", "FADEIN", "FADEOUT", "MOVEVOL"};
    const auto found = std::ranges::find(names, id, NameId);
    return found == names.end() ? SoundCommand::None : static_cast<SoundCommand>(found - names.begin());
}

SoundCategory CategoryOf(std::uint32_t id) {
    constexpr std::array names{"BGM", "SE", "SYSTEM", "VOICE", "EVENT", "AMBIENT", "MOVIE"};
    const auto found = std::ranges::find(names, id, NameId);
    return found == names.end() ? SoundCategory::Se : static_cast<SoundCategory>(found - names.begin() + 1);
}

float Seconds(std::uint32_t milliseconds) { return static_cast<float>(static_cast<double>(milliseconds)) / 1000; }

SoundRequestAccessor CurrentSheet(std::uint32_t id) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    auto sheet = sheets ? sheets->GetAccessor<Master::SoundRequest>(id) : nullptr;
    if (!sheet) engine::LogWarning("the master data lack a sheet of sounds; its player stays silent");
    return sheet;
}

}  // namespace

// --- the players

GameSoundPlayer* GameSound::FindSoundPlayer(PlayerType type) { return FindSoundPlayer(NameOf(type)); }
GameSoundPlayer* GameSound::FindSoundPlayer(std::string_view name) {
    const auto found = Players().find(NameId(name));
    return found == Players().end() ? nullptr : found->second.get();
}

GameSoundPlayer* GameSound::CreateSoundPlayer(PlayerType type, const Tags& addTags) {
    const auto follow = [type](std::uint32_t sheet, const Tags& tags) {
        GameSoundPlayer* known = FindSoundPlayer(type);
        if (!known) return CreateSoundPlayer(type, CurrentSheet(sheet), tags);
        known->Follow(CurrentSheet(sheet), tags);
        return known;
    };
    switch (type) {
        case PlayerType::Bgm: return follow(TableDefines::SoundRequestBgmNameCrc32, {});
        case PlayerType::Common:
        case PlayerType::Voice:
        case PlayerType::Battle:
        case PlayerType::Home:
        case PlayerType::Ambient: {
            Tags tags{KeyOf(type)};
            tags.insert(tags.end(), addTags.begin(), addTags.end());
            return follow(TableDefines::SoundRequestMainNameCrc32, tags);
        }
        default: return FindSoundPlayer(type);
    }
}
GameSoundPlayer* GameSound::CreateSoundPlayer(PlayerType type, const SoundRequestAccessor& accessor) {
    GameSoundPlayer* known = FindSoundPlayer(type);
    return known ? known : CreateSoundPlayer(type, accessor, Tags{KeyOf(type)});
}
GameSoundPlayer* GameSound::CreateSoundPlayer(PlayerType type, const SoundRequestAccessor& accessor, const Tags& tags) {
    if (FindSoundPlayer(type)) return nullptr;
    auto& player = Players()[KeyOf(type)];
    player = std::make_unique<GameSoundPlayer>(Quon::Sys::SoundManager::Instance(), NameOf(type), accessor, tags);
    return player.get();
}

void GameSound::RemoveSoundPlayer(PlayerType type) {
    const auto player = Players().find(KeyOf(type));
    if (player == Players().end()) return;
    auto& sounds = *Quon::Sys::SoundManager::Instance();
    const auto& request = player->second->SoundRequest();
    sounds.Stop(request);  // also what still plays by former rows
    sounds.RemoveRequest(request);
    Players().erase(player);
}

void GameSound::RemoveSoundPlayers() {
    for (auto type = PlayerType::Bgm; type <= PlayerType::BuildinSe;
         type = static_cast<PlayerType>(static_cast<std::uint32_t>(type) + 1))
        RemoveSoundPlayer(type);
}

// --- one player

GameSoundPlayer::GameSoundPlayer(Quon::Sys::SoundManager* manager, std::string_view name,
                                 const SoundRequestAccessor& accessor, const Tags& tags)
    : sndman(manager),
      sheet(accessor),
      sndreq(std::make_shared<Quon::Snd::SoundRequest>(std::string(name), ExtractRequestElements(accessor, tags))) {
    sndman->SwapAssetRequest(sndreq);
}
void GameSoundPlayer::AddRequest(const SoundRequestAccessor& accessor, const Tags& tags) {
    sndreq->AddElements(ExtractRequestElements(accessor, tags), false);
    sndman->SwapAssetRequest(sndreq);
}
void GameSoundPlayer::Follow(const SoundRequestAccessor& accessor, const Tags& tags) {
    if (!accessor || std::exchange(sheet, accessor) == accessor) return;
    before = Heard();
    sndreq = std::make_shared<Quon::Snd::SoundRequest>(sndreq->Name(), ExtractRequestElements(accessor, tags));
    sndman->SwapAssetRequest(sndreq);
}
const Quon::Snd::SoundRequestPtr& GameSoundPlayer::Heard() {
    if (sndreq->IsReady()) before = nullptr;
    return before ? before : sndreq;
}
bool GameSoundPlayer::IsReady() const { return sndreq->IsReady(); }

std::uint32_t GameSoundPlayer::Request(std::uint32_t reqNo, std::uint32_t thisId,
                                       const Quon::Snd::SoundExpression* expression, SoundComplete cbSoundComplete) {
    return sndman->Request(Heard(), reqNo, thisId, expression, std::move(cbSoundComplete));
}
std::uint32_t GameSoundPlayer::Request(std::uint32_t reqNo, std::uint32_t thisId, engine::Vec3 position,
                                       const Quon::Snd::SoundExpression* expression, SoundComplete cbSoundComplete) {
    return sndman->Request(Heard(), reqNo, thisId, position, expression, std::move(cbSoundComplete));
}
std::uint32_t GameSoundPlayer::Request(std::uint32_t reqNo, std::uint32_t thisId, engine::SceneObject* trans,
                                       const Quon::Snd::SoundExpression* expression, SoundComplete cbSoundComplete) {
    return sndman->Request(Heard(), reqNo, thisId, trans, expression, std::move(cbSoundComplete));
}

void GameSoundPlayer::Stop() { sndman->Stop(sndreq); }
void GameSoundPlayer::Stop(std::uint32_t reqNo, std::uint32_t thisId) { sndman->Stop(sndreq, reqNo, thisId); }
void GameSoundPlayer::Stop(std::uint32_t soundId) { sndman->Stop(soundId); }
void GameSoundPlayer::FadeIn(float fadetime) { sndman->FadeIn(sndreq, fadetime); }
void GameSoundPlayer::FadeIn(std::uint32_t reqNo, std::uint32_t thisId, float fadetime) {
    sndman->FadeIn(sndreq, reqNo, thisId, fadetime);
}
void GameSoundPlayer::FadeIn(std::uint32_t soundId, float fadetime) { sndman->FadeIn(soundId, fadetime); }
void GameSoundPlayer::FadeOut(float fadetime) { sndman->FadeOut(sndreq, fadetime); }
void GameSoundPlayer::FadeOut(std::uint32_t reqNo, std::uint32_t thisId, float fadetime) {
    sndman->FadeOut(sndreq, reqNo, thisId, fadetime);
}
void GameSoundPlayer::FadeOut(std::uint32_t soundId, float fadetime) { sndman->FadeOut(soundId, fadetime); }
void GameSoundPlayer::MoveVol(float fadetime, float targetVolume, SoundFadeComplete cbFadeComplete) {
    sndman->MoveVol(sndreq, fadetime, targetVolume, std::move(cbFadeComplete));
}
void GameSoundPlayer::MoveVol(std::uint32_t reqNo, std::uint32_t thisId, float fadetime, float targetVolume,
                              SoundFadeComplete cbFadeComplete) {
    sndman->MoveVol(sndreq, reqNo, thisId, fadetime, targetVolume, std::move(cbFadeComplete));
}
void GameSoundPlayer::MoveVol(std::uint32_t soundId, float fadetime, float targetVolume,
                              SoundFadeComplete cbFadeComplete) {
    sndman->MoveVol(soundId, fadetime, targetVolume, std::move(cbFadeComplete));
}
void GameSoundPlayer::Pause() { sndman->Pause(sndreq, AllPauseFlags); }
void GameSoundPlayer::Pause(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
    sndman->Pause(sndreq, reqNo, thisId, pauseFlag);
}
void GameSoundPlayer::Pause(std::uint32_t soundId, std::uint32_t pauseFlag) { sndman->Pause(soundId, pauseFlag); }
void GameSoundPlayer::Resume() { sndman->Resume(sndreq, AllPauseFlags); }
void GameSoundPlayer::Resume(std::uint32_t reqNo, std::uint32_t thisId, std::uint32_t pauseFlag) {
    sndman->Resume(sndreq, reqNo, thisId, pauseFlag);
}
void GameSoundPlayer::Resume(std::uint32_t soundId, std::uint32_t pauseFlag) { sndman->Resume(soundId, pauseFlag); }

// --- rows

std::vector<SoundElement> GameSoundPlayer::ExtractRequestElements(const SoundRequestAccessor& accessor,
                                                                  const Tags& tags) {
    std::vector<SoundElement> elements;
    Master::SoundRequest row;
    for (int i = 0; accessor && accessor->GetRow(i, row); ++i)
        if (tags.empty() || row.Tag == 0 || std::ranges::find(tags, row.Tag) != tags.end())
            elements.push_back(MakeElement(row, *accessor));
    return elements;
}

std::vector<SoundElement> GameSoundPlayer::ExtractRequestElementsFromReqNo(const SoundRequestAccessor& accessor,
                                                                           const std::vector<std::uint32_t>& reqNos) {
    std::vector<SoundElement> elements;
    Master::SoundRequest row;
    for (const std::uint32_t reqNo : reqNos)
        if (accessor && accessor->FindUInt32(reqNo, row)) elements.push_back(MakeElement(row, *accessor));
    return elements;
}

SoundElement GameSoundPlayer::MakeElement(const Master::SoundRequest& row,
                                          const Quon::BinarySheet::Accessor<Master::SoundRequest>& accessor) {
    SoundElement element{
        .ReqNo = row.ReqNo,
        .Command = CommandOf(row.Command),
        .Category = CategoryOf(row.Category),
        .LinkReqNo = row.LinkReqNo,
        .GlobalID = row.GlobalId,
        .ID1 = row.Id1,
        .ID2 = row.Id2,
        .ID3 = row.Id3,
        .Volume = static_cast<float>(row.Volume) / 255,
        .Pitch = row.Pitch,
        .Pan = static_cast<float>(row.Pan) / 127,
        .Limits = row.Limits,
        .Priority = row.Priority,
        .PrioMode = row.PrioMode,
        .SpatialBlend = static_cast<float>(row.SpatialBlend) / 255,
        .FadeTime = Seconds(row.FadeTime),
        .DelayTime = Seconds(row.DelayTime),
        .BookingTime = Seconds(row.BookingTime),
        .DistanceCurveID = row.DistanceCurve,
        .MaxDistance = static_cast<float>(row.MaxDistance),
        .DopplerLevel = static_cast<float>(row.DopplerLevel) / 1000,
        .Spread = static_cast<float>(row.Spread),
        .IsLoop = row.IsLoop != 0,
        .IsRandomPitch = row.IsRandomPitch != 0,
        .RandomPitchMax = row.RandomPitchMax,
        .RandomPitchMin = row.RandomPitchMin,
        .AssetBundleName = row.BundleValue(accessor),
        .AudioClipName = row.ResourceValue(accessor),
        .IsLeadInLoop = row.IsLeadInLoop != 0};
    if (!element.AudioClipName.empty() && !element.AssetBundleName.empty())
        element.AudioClipName.insert(0, "Assets/AssetBundle/sound/");
    if (element.IsLeadInLoop && !element.AudioClipName.empty())
        element.LeadInLoopName = element.AudioClipName.substr(0, element.AudioClipName.find('.')) + ".asset";
    return element;
}

}  // namespace Ostravins
