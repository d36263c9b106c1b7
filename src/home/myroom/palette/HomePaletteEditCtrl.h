#pragma once

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/ServerCall.h"
#include "home/town/HomeScreenCtrl.h"

class HomeItemDetailPopup;
class HomePaletteEdit;
class TableContainer;
enum class HomePaletteEditCtrl_ViewType : int;
namespace Ostravins::Database {
class DBMyAccount;
}

/// What the player takes into battle: four skills of his job and the first four items of his pouch. It goes to the
/// server when the screen closes.
class HomePaletteEditCtrl : public HomeScreenCtrl<HomePaletteEdit> {
public:
    using ViewType = HomePaletteEditCtrl_ViewType;
    using DBMyAccount = Ostravins::Database::DBMyAccount;
    static constexpr std::size_t maxSlotCount = 4;
    enum class TargetType : int { Skill, Item };
    /// Where a skill comes from.
    enum class SkillTargetType : std::uint32_t {
        None = 0,
        Weapon = 1,
        Armor = 2,
        Accessory = 3,
        Job = 10,
        SkillRune = 20
    };

    struct SlotData {
        std::uint32_t ID = 0;  // 0: an empty slot
        std::string Name;
        engine::SpritePtr IconSprite;
        engine::MaterialPtr IconMaterial;
        std::uint32_t SortID = 0;
    };
    struct SkillSlotData : SlotData {
        SkillListItem::IconData SkillIconData;
        SkillTargetType TargetType = SkillTargetType::None;
        std::int64_t TargetID = 0;  // of the equipment that gives it
        bool IsWeaponMatch = false;
        std::uint8_t WeaponType = 0;  // the skill's motions; 0 suits all
        std::int32_t LearnLevel = 0;
    };
    struct ItemSlotData : SlotData {
        std::uint32_t Num = 0, MaxNum = 0, RepositoryNum = 0;  // carried, at most, left in storage
    };
    /// An item in storage.
    struct RepositoryItemData : SlotData {
        std::uint32_t Num = 0, MaxNum = 0;
    };
    using SkillSlots = std::array<SkillSlotData, maxSlotCount>;
    using ItemSlots = std::array<ItemSlotData, maxSlotCount>;

    HomePaletteEditCtrl();
    ~HomePaletteEditCtrl() override;
    /// Over a lobby it has a button of its own to close it.
    void SetViewType(HomePaletteEditCtrl_ViewType value);
    /// Runs once, when the player leaves.
    void SetOnBackCallback(engine::Action action) { onBackCallback = std::move(action); }

    void HandOver(HomePaletteEdit& ui) override;
    void OnEnterAnimateFinish() override;
    void OnExitAnimateStart() override;
    void OnExitConnectStart() override;
    bool OnExitConnecting() override { return saving.IsWaiting(); }
    void OnResumeStart() override;
    void OnDelete() override;
    void OnBackKey() override;

    void OnClickSlot(TargetType targetType, std::size_t index);
    void OnLongPress(TargetType targetType, std::size_t index);

    // --- the palette's data
    void SetupSkillData(const DBMyAccount& account);
    void SetupItemData(const DBMyAccount& account);
    /// What the list of candidates chose for the slot that asked; 0 is nothing.
    void SetSelectID(std::uint32_t id) { changingSelectId = id; }
    /// None of a number that means nothing.
    static SkillTargetType GetTargetType(std::uint32_t id);
    /// The motions of the hand that holds it; 0 for what is no weapon.
    static std::uint8_t WeaponTypeToMotionType(std::uint8_t type);
    /// True when the slot changed. It swaps with the slot that has the chosen one already.
    bool ChangeSkillSlot();
    bool ChangeItemSlot();

private:
    void OkButtonAction();
    void OpenSkillDetailPopup(const SkillSlotData& skill);
    void OpenItemDetailPopup(std::uint32_t id);
    /// Which skills the player could use now.
    struct UserData {
        std::uint32_t JobID = 0, EquipType = 0, JobBit = 0;
        std::uint8_t WeaponType = 0;
        bool HasShield = false;
    };
    using Fitting = engine::List<Ostravins::WebApi::Container::Equipment>;

    UserData MakeUserData(std::uint32_t jobId, const Fitting& worn) const;
    /// Whether the player's job can hold what the skill needs.
    static bool IsMatchJobEquipType(std::uint8_t weaponType, const UserData& user);
    /// One is chosen by its id: of the same from several pieces or jobs the best counts.
    void OfferSkill(SkillSlotData skill);
    void MakeEquipSkillSlotData(const Fitting& worn, const UserData& user);
    void MakeJobSkillSlotData(const engine::List<Ostravins::WebApi::Container::Skill>& skills, const UserData& user);
    SkillSlotData MakeSkillSlotData(std::uint32_t id, std::uint32_t level, const UserData& user) const;
    std::int32_t GetLearnJobLevel(std::uint32_t skillId, std::uint32_t jobId) const;
    bool ReadItem(std::uint32_t id, SlotData& slot, std::uint32_t& maxNum) const;
    std::optional<RepositoryItemData> MakeRepositoryItemData(const Ostravins::WebApi::Container::Item& item) const;
    ItemSlotData MakeItemSlotData(const Ostravins::WebApi::Container::PortableItem& carried);
    RepositoryItemData* GetRepositoryItemData(std::uint32_t itemId);
    void MoveItemSlotToRepository(const ItemSlotData& slot);
    /// Gives everything to the server. Once the screen is gone, a stranger waits for the answer.
    void CallSetLauncherBag(bool isWaitedFor);
    const TableContainer& Tables() const;

    ViewType viewType{};
    SkillSlots skillSlotDatas;
    ItemSlots itemSlotDatas;
    std::vector<SkillSlotData> allSkillSlotDatas;
    std::vector<RepositoryItemData> repositoryItemDataList;
    TargetType changingTargetType{};
    std::size_t changingSlotIndex = 0;
    std::uint32_t changingSelectId = 0;
    bool isPlayChangeSeRequest = false;
    bool isChanged = false;  // and not saved yet
    engine::Action onBackCallback;
    engine::Ref<SceneHome> town;
    engine::Ref<HomeItemDetailPopup> itemDetailPopup;
    ServerCall saving;
};
