#include "app/Config.h"

#include "app/HWProperty.h"
#include "app/UserDataContainer.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "gameplay_common/BattleType.h"
#include "story/tutorial/TutorialHomeSequencer.h"

namespace Ostravins {

namespace {

constexpr const char* listNames[] = {
    "StorageWeapon",
    "StorageArmor",
    "StorageAccessory",
    "StorageRune",
    "EquipRight",
    "EquipLeft",
    "EquipHead",
    "EquipBody",
    "EquipAccessory",
    "EquipRune",
    "SubEquipWeapon",
    "SubEquipArmor",
    "BlacksmithBaseWeapon",
    "BlacksmithBaseArmor",
    "BlacksmithBaseAccessory",
    "BlacksmithCompositeWeapon",
    "BlacksmithCompositeArmor"};
constexpr const char* valueNames[] = {
    "SortType", "RareFill", "TypeFill", "ParamFill", "BadFill", "MatAtkFill", "MatDefFill", "SlotFill", "PartsFill"};

/// The 153 keys of the list preferences, made once.
const std::string& PrefsKey(std::size_t list, std::size_t value) {
    static const auto keys = [] {
        std::array<std::array<std::string, std::size(valueNames)>, std::size(listNames)> made;
        for (std::size_t i = 0; i < made.size(); ++i)
            for (std::size_t j = 0; j < made[i].size(); ++j) made[i][j] = std::string(listNames[i]) + valueNames[j];
        return made;
    }();
    return keys[list][value];
}

std::int64_t ReadId(const std::string& key) {
    std::int64_t id = 0;
    engine::ParseNumber(engine::Settings::Get().GetText(key), id);
    return id;
}

}  // namespace

void Config::SortFilterPrefs::SetData(int index, std::span<const int> saveData) {
    Index = index;
    if (saveData.size() != Count) return;
    int* const fields[] = {
        &SortType, &RareFill, &TypeFill, &ParamFill, &BadFill, &MatAtkFill, &MatDefFill, &SlotFill, &PartsFill};
    for (std::size_t i = 0; i < Count; ++i) *fields[i] = saveData[i];
}

std::array<int, Config::SortFilterPrefs::Count> Config::SortFilterPrefs::GetData() const {
    return {SortType, RareFill, TypeFill, ParamFill, BadFill, MatAtkFill, MatDefFill, SlotFill, PartsFill};
}

Config::Config(const HWProperty& hwProperty) {
    const auto& settings = engine::Settings::Get();
    SetTierValue(static_cast<Tier>(settings.GetInt("TierValue", static_cast<int>(Tier::High))));
    SetBatteryModeValue(static_cast<BatteryMode>(settings.GetInt("BatteryMode", static_cast<int>(BatteryMode::High))));
    SetIsMaxFps(settings.GetInt("OptionMaxFps", hwProperty.IsDefault30fps() ? 0 : 1) != 0);
    SetUserSystemVolume(settings.GetFloat("OptionSystemVolume", 1));
    SetUserBgmVolume(settings.GetFloat("OptionBgmVolume", 1));
    SetUserSEVolume(settings.GetFloat("OptionSEVolume", 1));
    SetUserVoiceVolume(settings.GetFloat("OptionVoiceVolume", 1));
    SetOptionGraphicQuality(settings.GetInt("OptionGraphicQuality"));
    SetOptionGraphicFrameRate(IsMaxFps() ? 0 : 1);  // phones begin with the lower one
    SetOptionAutoCameraZoom(settings.GetInt("OptionAutoCameraZoom"));
    SetOptionPlayerSkillEffect(settings.GetInt("OptionPlayerSkillEffect"));
    SetOptionMonsterAttackEffect(settings.GetInt("OptionMonsterAttack"));
    SetOptionBGEffect(settings.GetInt("OptionBGEffect"));
    SetOptionChatUIVisible(settings.GetInt("OptionChatUIVisible"));
    SetOptionChatRange(settings.GetInt("OptionChatRange"));
    LoadToSortFilterPrefs();
    SetUnfinishedBattle(static_cast<BattleType>(settings.GetInt("UnfinishedBattle", 3)));
    SetUnfinishedBattleCheck(settings.GetInt("UnfinishedBattleCheck", 1));
}

std::string Config::KeyOf(std::string_view serverName, std::string_view value) {
    return std::string(serverName) + ":" + std::string(value);
}

void Config::ApplyUserInfo(const std::string& serverName) {
    const Identity identity = ReadIdentity(serverName);
    SetServerName(serverName);
    SetInstallID(identity.installID);
    SetDebugInstallID(GetDebugInstallID(serverName));
    SetPCode(identity.pcode);
    SetPass(identity.pass);
}

std::int64_t Config::GetInstallID(std::string_view serverName) { return ReadIdentity(serverName).installID; }
std::int64_t Config::GetDebugInstallID(std::string_view serverName) { return ReadId(GetDebugInstallIDKey(serverName)); }
std::string Config::GetPCode(std::string_view serverName) { return ReadIdentity(serverName).pcode; }
std::string Config::GetPass(std::string_view serverName) { return ReadIdentity(serverName).pass; }

Config::Identity Config::ReadIdentity(std::string_view serverName) {
    auto& settings = engine::Settings::Get();
    const std::string key = GetPassKey(serverName);
    Identity identity{ReadId(GetInstallIDKey(serverName)), settings.GetText(GetPCodeKey(serverName)), {}};
    if (const auto secret = engine::Secrets::Get().Read(key)) {
        const auto id = secret->find('\n'), code = secret->find('\n', id + 1);
        if (id == secret->npos || code == secret->npos) {
            identity.pass = *secret;  // as earlier versions wrote it
        } else if (engine::ParseNumber(std::string_view(*secret).substr(0, id), identity.installID)) {
            identity.pcode = secret->substr(id + 1, code - id - 1);
            identity.pass = secret->substr(code + 1);
        }
    } else if (settings.Has(key)) {
        // An earlier version left it in the clear. The plain one goes only once the protected one is on disk.
        identity.pass = settings.GetText(key);
        if (WriteIdentity(serverName, identity)) {
            settings.Delete(key);
            settings.Save();
        }
    }
    return identity;
}

bool Config::WriteIdentity(std::string_view serverName, const Identity& identity) {
    return engine::Secrets::Get().Write(
        GetPassKey(serverName), std::to_string(identity.installID) + "\n" + identity.pcode + "\n" + identity.pass);
}

bool Config::Save() {
    auto& settings = engine::Settings::Get();
    bool isKept = true;
    if (!ServerName().empty()) {
        settings.SetText(GetInstallIDKey(ServerName()), std::to_string(InstallID()));
        settings.SetText(GetPCodeKey(ServerName()), PCode());
        // One in the clear may be left from a day when it could not be moved.
        isKept = WriteIdentity(ServerName(), {InstallID(), PCode(), Pass()});
        if (isKept) settings.Delete(GetPassKey(ServerName()));
    }
    settings.SetInt("TierValue", static_cast<int>(TierValue()));
    settings.SetInt("BatteryMode", static_cast<int>(BatteryModeValue()));
    settings.SetInt("OptionMaxFps", IsMaxFps() ? 1 : 0);
    settings.SetFloat("MasterVolume", UserMasterVolume());
    settings.SetFloat("OptionSystemVolume", UserSystemVolume());
    settings.SetFloat("OptionBgmVolume", UserBgmVolume());
    settings.SetFloat("OptionSEVolume", UserSEVolume());
    settings.SetFloat("OptionVoiceVolume", UserVoiceVolume());
    settings.SetInt("OptionAutoCameraZoom", OptionAutoCameraZoom());
    settings.SetInt("OptionPlayerSkillEffect", OptionPlayerSkillEffect());
    settings.SetInt("OptionMonsterAttack", OptionMonsterAttackEffect());
    settings.SetInt("OptionBGEffect", OptionBGEffect());
    settings.SetInt("OptionChatUIVisible", OptionChatUIVisible());
    settings.SetInt("OptionGraphicQuality", OptionGraphicQuality());
    settings.SetInt("OptionGraphicFrameRate", OptionGraphicFrameRate());
    settings.SetInt("OptionChatRange", OptionChatRange());
    SaveToSortFilterPrefs();
    return settings.Save() && isKept;
}

void Config::SaveDebug() {
    if (ServerName().empty()) return;
    engine::Settings::Get().SetText(GetDebugInstallIDKey(ServerName()), std::to_string(DebugInstallID()));
    engine::Settings::Get().Save();
}

void Config::SaveUnfinishBattle(BattleType type) {
    SetUnfinishedBattle(type);
    engine::Settings::Get().SetInt("UnfinishedBattle", static_cast<int>(type));
    engine::Settings::Get().Save();
}

void Config::SaveUnfinishBattleCheck(int value) {
    SetUnfinishedBattleCheck(value);
    engine::Settings::Get().SetInt("UnfinishedBattleCheck", value);
    engine::Settings::Get().Save();
}

bool Config::TakeOver(std::int64_t viewerID, std::int64_t installID, std::string pcode, std::string pass) {
    // What the other player has done would count for this one: his first quest, the world that it opened, and his word
    // to keep the chat's rules.
    if (installID != InstallID()) {
        UserDataContainer::Instance()->SetReleaseWorldId(0);
        engine::Settings::Get().Delete(TutorialHomeSequencer::questClearPrefsKey);
        SetIsAgreedChatTerms(false);
        SaveUnfinishBattle(Ostravins::BattleType::None);
    }
    SetViewerID(viewerID);
    SetInstallID(installID);
    SetPCode(std::move(pcode));
    SetPass(std::move(pass));
    return Save();
}

void Config::ClearIdAndResetMemory() {
    ClearID(ServerName());
    SetPCode("");
    SetPass("");
    SetViewerID(0);
    SetInstallID(0);
}

void Config::ClearID(std::string_view serverName) {
    auto& settings = engine::Settings::Get();
    for (const std::string& key : {GetInstallIDKey(serverName), GetPCodeKey(serverName), GetPassKey(serverName)})
        settings.Delete(key);
    engine::Secrets::Get().Delete(GetPassKey(serverName));
    settings.Save();
}

void Config::UpdateVersion(const Version& newVersion) {
    SetPrevVersion(CurrentVersion());
    SetCurrentVersion(newVersion);
}

void Config::SetVemoIds(std::string userKey, std::uint32_t providerId, std::string providerKey) {
    SetVemoUserKey(std::move(userKey));
    SetVemoProviderId(providerId);
    SetVemoProviderKey(std::move(providerKey));
}

void Config::SetSortFilterPrefs(const SortFilterPrefs& setData) {
    // The index may come from a panel that was never set up.
    if (setData.Index >= 0 && setData.Index < static_cast<int>(sortFilterPrefsList.size()))
        sortFilterPrefsList[static_cast<std::size_t>(setData.Index)] = setData;
}

void Config::LoadToSortFilterPrefs() {
    for (std::size_t list = 0; list < sortFilterPrefsList.size(); ++list) {
        std::array<int, SortFilterPrefs::Count> values;
        for (std::size_t i = 0; i < values.size(); ++i) values[i] = engine::Settings::Get().GetInt(PrefsKey(list, i));
        sortFilterPrefsList[list].SetData(static_cast<int>(list), values);
    }
}

void Config::SaveToSortFilterPrefs() const {
    for (std::size_t list = 0; list < sortFilterPrefsList.size(); ++list) {
        const auto values = sortFilterPrefsList[list].GetData();
        for (std::size_t i = 0; i < values.size(); ++i) engine::Settings::Get().SetInt(PrefsKey(list, i), values[i]);
    }
}

void Config::ClearToSortFilterPrefs() {
    for (std::size_t list = 0; list < sortFilterPrefsList.size(); ++list)
        for (std::size_t i = 0; i < SortFilterPrefs::Count; ++i) engine::Settings::Get().Delete(PrefsKey(list, i));
}

}  // namespace Ostravins
