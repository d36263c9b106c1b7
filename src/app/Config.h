#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/Ref.h"

namespace AssetBundles {
struct AssetBundleFileInfo;
enum class AssetBundleFileInfo_State : int;
}  // namespace AssetBundles

namespace Ostravins {

class HWProperty;
enum class BattleType : int;

/// What the client keeps between runs: options, the account identity of each server, list preferences, and the mark of
/// a battle that was left unfinished. Setting a value changes memory only, until Save.
class Config {
public:
    enum class Tier : int { Low, Medium, High };
    enum class BatteryMode : int { Low, Medium, High };
    enum class SortFilterNameIndex : int {
        StorageWeapon, StorageArmor, StorageAccessory, StorageRune, EquipRight, EquipLeft, EquipHead, EquipBody,
        EquipAccessory, EquipRune, SubEquipWeapon, SubEquipArmor, BlacksmithBaseWeapon, BlacksmithBaseArmor,
        BlacksmithBaseAccessory, BlacksmithCompositeWeapon, BlacksmithCompositeArmor, Max
    };
    enum class SortFilterKeyNameIndex : int {
        SortType, RareFill, TypeFill, ParamFill, BadFill, MatAtkFill, MatDefFill, SlotFill, PartsFill, Max
    };

    /// One list's stored choice.
    struct SortFilterPrefs {
        int Index = 0;
        int SortType = 0, RareFill = 0, TypeFill = 0, ParamFill = 0, BadFill = 0, MatAtkFill = 0, MatDefFill = 0,
            SlotFill = 0, PartsFill = 0;
        static constexpr std::size_t Count = static_cast<std::size_t>(SortFilterKeyNameIndex::Max);
        /// Another number of values than nine leaves the old ones.
        void SetData(int index, std::span<const int> saveData);
        std::array<int, Count> GetData() const;
        void Copy(const SortFilterPrefs& prefs) { *this = prefs; }
    };

    /// One bundle file of a group, as the game server lists it.
    struct AssetBundleDetail {
        std::string Name, Hash;
        std::uint32_t Size = 0;
        std::string Detail;
        std::uint32_t CipherMode = 0;
        std::string CipherSalt, CipherIV;
        std::uint32_t Compression = 0;

        AssetBundles::AssetBundleFileInfo CreateAssetBundleManagerFileInfo(
            AssetBundles::AssetBundleFileInfo_State state, const std::string& directory, int directoryVersion) const;
    };

    /// Versions of the three groups of content, with their files.
    struct Version {
        auto Numbers() const { return std::tie(Master, Standard, Extra); }
        int Master = 0, Standard = 0, Extra = 0;
        std::vector<AssetBundleDetail> MasterAbds, StandardAbds, ExtraAbds;
    };

    explicit Config(const HWProperty& hwProperty);

    // --- stored options
    PROPERTY(Tier, TierValue, Tier::High)
    PROPERTY(BatteryMode, BatteryModeValue, BatteryMode::High)
    PROPERTY(bool, IsMaxFps, true)
    PROPERTY(float, UserSystemVolume, 1)
    PROPERTY(float, UserBgmVolume, 1)
    PROPERTY(float, UserSEVolume, 1)
    PROPERTY(float, UserVoiceVolume, 1)
    PROPERTY(int, OptionGraphicQuality, 0)
    PROPERTY(int, OptionGraphicFrameRate, 0)
    PROPERTY(int, OptionAutoCameraZoom, 0)
    PROPERTY(int, OptionPlayerSkillEffect, 0)
    PROPERTY(int, OptionMonsterAttackEffect, 0)
    PROPERTY(int, OptionBGEffect, 0)
    PROPERTY(int, OptionChatUIVisible, 0)
    PROPERTY(int, OptionChatRange, 0)
    PROPERTY(BattleType, UnfinishedBattle, BattleType(3))
    PROPERTY(int, UnfinishedBattleCheck, 1)

    // --- the applied server's account; the pass lives in the protected store alone
    PROPERTY(std::string, ServerName)
    PROPERTY(std::int64_t, InstallID, 0)
    PROPERTY(std::string, PCode)
    PROPERTY(std::string, Pass)
    PROPERTY(std::int64_t, DebugInstallID, 0)

    // --- of this run only
    PROPERTY(std::int64_t, ViewerID, 0)
    PROPERTY(bool, DebugLogin, false)
    PROPERTY(float, RootMasterVolume, 1)
    PROPERTY(float, RootBgmVolume, 1)
    PROPERTY(float, RootSEVolume, 1)
    PROPERTY(float, RootSystemVolume, 1)
    PROPERTY(float, RootVoiceVolume, 1)
    PROPERTY(float, UserMasterVolume, 0.5f)
    PROPERTY(std::string, VemoUserKey)
    PROPERTY(std::uint32_t, VemoProviderId, 0)
    PROPERTY(std::string, VemoProviderKey)
    PROPERTY(bool, IsAgreedChatTerms, false)
    PROPERTY(Version, CurrentVersion)
    PROPERTY(Version, PrevVersion)

public:
    float MasterVolume() const { return RootMasterVolume() * UserMasterVolume(); }
    float BgmVolume() const { return RootBgmVolume() * UserBgmVolume(); }
    float SEVolume() const { return RootSEVolume() * UserSEVolume(); }
    float SystemVolume() const { return RootSystemVolume() * UserSystemVolume(); }
    float VoiceVolume() const { return RootVoiceVolume() * UserVoiceVolume(); }
    bool OptionAutoCameraZoomIsOn() const { return OptionAutoCameraZoom() == 0; }
    bool OptionPlayerSkillEffectIsOn() const { return OptionPlayerSkillEffect() == 0; }
    bool OptionMonsterAttackEffectIsOn() const { return OptionMonsterAttackEffect() == 0; }
    bool OptionBGEffectIsOn() const { return OptionBGEffect() == 0; }
    bool OptionChatUIVisibleIsOn() const { return OptionChatUIVisible() == 0; }

    /// Loads the identity stored for a server entry.
    void ApplyUserInfo(const std::string& serverName);
    static std::int64_t GetInstallID(std::string_view serverName);
    static std::int64_t GetDebugInstallID(std::string_view serverName);
    static std::string GetPCode(std::string_view serverName);
    static std::string GetPass(std::string_view serverName);
    static std::string GetInstallIDKey(std::string_view serverName) { return KeyOf(serverName, "InstallID"); }
    static std::string GetPCodeKey(std::string_view serverName) { return KeyOf(serverName, "PCode"); }
    static std::string GetPassKey(std::string_view serverName) { return KeyOf(serverName, "Pass"); }
    static std::string GetDebugInstallIDKey(std::string_view serverName) { return KeyOf(serverName, "DebugInstallID"); }

    /// Another account takes the place of the stored one. True when it is on disk: whom only the memory knows is lost
    /// at the end of the program.
    bool TakeOver(std::int64_t viewerID, std::int64_t installID, std::string pcode, std::string pass);
    /// Whether all of it is on disk.
    bool Save();
    void SaveDebug();
    /// These two are on disk when the call returns.
    void SaveUnfinishBattle(BattleType type);
    void SaveUnfinishBattleCheck(int value);
    void ClearIdAndResetMemory();
    static void ClearID(std::string_view serverName);
    void UpdateVersion(const Version& newVersion);
    void SetVemoIds(std::string userKey, std::uint32_t providerId, std::string providerKey);

    /// The record itself: changing it and calling Save stores the change.
    SortFilterPrefs& GetSortFilterPrefs(SortFilterNameIndex index) {
        return sortFilterPrefsList[static_cast<std::size_t>(index)];
    }
    void SetSortFilterPrefs(const SortFilterPrefs& setData);
    void LoadToSortFilterPrefs();
    void SaveToSortFilterPrefs() const;
    void ClearToSortFilterPrefs();

private:
    /// An account's id, code and pass are of no use apart, and two files are never written at once. So the protected
    /// entry holds all three and counts; the settings' id and code are read where it doesn't.
    struct Identity {
        std::int64_t installID = 0;
        std::string pcode, pass;
    };
    static Identity ReadIdentity(std::string_view serverName);
    static bool WriteIdentity(std::string_view serverName, const Identity& identity);
    static std::string KeyOf(std::string_view serverName, std::string_view value);
    std::array<SortFilterPrefs, static_cast<std::size_t>(SortFilterNameIndex::Max)> sortFilterPrefsList;
};

}  // namespace Ostravins
