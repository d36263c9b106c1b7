#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/List.h"
#include "engine/Math.h"
#include "engine/Tween.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/IconCategory.h"

class BattleResultRewardPanel;
class ChangeSpriteImage;
class FlipButton;
class ParameterUI;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
enum class LevelHome_IconScriptableType : int;
struct HomeShopPack_PackData;

namespace engine {
class Camera;
class Image;
class Material;
class SceneObject;
class Sprite;
}  // namespace engine

/// The stories that a facility tells at the first visit.
enum class OstravinsSystemUtil_FacilityAdvType : int { None = 0, Food = 2000, Temple, Shop };

namespace Ostravins {

enum class GenderType : int;
struct BaseParameter;
namespace Master {
struct ClanSkillUpgradeData;
struct EquipList;
struct EventStory;
struct ItemSetData;
struct PassiveUpgradeData;
struct SkillRuneList;
struct SkillUpgradeData;
struct SystemDefinesMaster;
struct TipsGuide;
}  // namespace Master
namespace WebApi::Container {
struct Equipment;
struct Medal;
struct Skill;
struct SkillRune;
struct Story;
struct UserJob;
struct UserMedal;
struct UserSkill;
struct UserSubDeck;
}  // namespace WebApi::Container

enum class TipsGuideCategory : int {
    Equip,
    Food,
    Temple,
    Blacksmith,
    Compound,
    Shop,
    SubEquip,
    Rune,
    Mixing,
    Matching,
    Party,
    World
};
enum class NpcType : int { Brand = 1, Alicia };
enum class NpcTalkScene : int { QuestTop = 1, CookingTop, CookingConfirm };
enum class BannerAttribute : int { Home, Shop };
enum class SkillKind : int { None, Active, Passive };
enum class ElementalType : int { Fire, Water, Wind, Earth, Light, Dark };
enum class MissionType : int { Ostravins = 1, Weekly, Event, Collaboration };
enum class ParamType : int { Hp, Str, Def, Int, Mnd, Tec, Cri, Grd };

/// What many screens share: names, icons and rules of what players own, small answers about the player, tips, texts.
class OstravinsSystemUtil {
public:
    using SpritePtr = std::shared_ptr<engine::Sprite>;
    using MaterialPtr = std::shared_ptr<engine::Material>;
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    template <class T>
    using List = engine::List<T>;

    enum class NewsCategory : int {
        Profile = 1,
        Message,
        Mission,
        Temple,
        Shop,
        Friend,
        Achievement,
        NewFriend,
        RequestFriend,
        Job,
        Skill,
        Battle,
        ShopOrb,
        Party,
        Raid,
        DailyMission = 17,
        AllMision,
        Announce
    };
    using FacilityAdvType = OstravinsSystemUtil_FacilityAdvType;

    static constexpr std::uint32_t PouchInItemMaxNum = 5, SellEquipmentMaxNum = 20, SellItemMaxNum = 9999,
                                   ItemMaxNum = 99, SpecialItemMax = 999, EmergencyChapter = 99, GRPointMax = 9999;
    static constexpr std::int32_t RoomPasswordMaxNum = 5, RoomCommentMaxNum = 26, DrinkCostTicketNum = 1,
                                  EventQuestChapterLine = 100, ExtraInputLimit = 8, ChatTermsEventStoryId = 32768000;
    static constexpr float CircleSpinSpeed = -120, PopupDuration = 0.2f, ZoomSpeed = 10, SoundVolumeMax = 100;
    static constexpr const char *FoodIconName = "kx_common_icon_2000100", *NewLine = "\n";
    static constexpr const char *awakeningIconBgFormat = "kx_common_object_awakening_select_off_{0}",
                                *JobPictogramIconName = "kx_common_icon_job_{0}",
                                *accessoryLargeIconNameFormat = "kx_common_object_{0}";

    // --- names and descriptions of what can be owned
    static DataCategory ConvertToDataFromReward(RewardCategory category);
    static IconCategory ConvertToIconFromReward(RewardCategory category);
    /// Which of the town's icon tables has its picture.
    static LevelHome_IconScriptableType ConvertToHomeIconFromReward(RewardCategory category);
    /// 0 for what has none.
    static std::uint32_t GetDataNameID(const TableContainer& tables, DataCategory category, std::uint32_t id);
    static std::uint32_t GetDataDescID(const TableContainer& tables, DataCategory category, std::uint32_t id);
    /// The id is the message's, but for the description of a rune: there it is the rune's own.
    static std::string GetDataName(const TableContainer& tables, DataCategory category, std::uint32_t id,
                                   MsgAttribute attribute);
    static std::string GetDataDesc(const TableContainer& tables, DataCategory category, std::uint32_t id);
    static std::string Attibute(std::string_view message, MsgAttribute attribute, int limitLength);
    // The things of an item set; levels may be fewer, or none.
    static std::vector<std::uint32_t> GetItemSetCategory(const TableContainer& tables,
                                                         const Master::ItemSetData& itemSet);
    static std::vector<std::uint32_t> GetItemSetID(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::vector<std::uint32_t> GetItemSetQuantity(const TableContainer& tables,
                                                         const Master::ItemSetData& itemSet);
    /// How many its name stands for: several kinds of things together are one set.
    static std::uint32_t GetItemSetCount(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::vector<std::uint8_t> GetItemSetCoLv(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::vector<std::uint8_t> GetItemSetELv(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::vector<std::uint8_t> GetItemSetSyLv(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::string GetItemSetName(const TableContainer& tables, const Master::ItemSetData& itemSet,
                                      MsgAttribute attribute);
    /// Names of items stand in one line, all others keep their line breaks.
    static MsgAttribute GetNameAttribute(RewardCategory category);
    /// By what the set begins with.
    static std::string GetItemSetName(const TableContainer& tables, const Master::ItemSetData& itemSet);
    static std::string GetItemSetDesc(const TableContainer& tables, const Master::ItemSetData& itemSet);
    /// All that is in the set, in its order.
    static std::vector<HomeShopPack_PackData> GetItemSetPackData(const TableContainer& tables,
                                                                 const Master::ItemSetData& itemSet);
    /// Where a material can be found, a line each.
    static std::string GetMaterialItemSourceInfo(const TableContainer& tables, std::uint32_t materialItemId);
    static std::string GetSourceInfo(const TableContainer& tables, std::span<const std::uint8_t> types,
                                     std::span<const std::uint32_t> ids);

    // --- icons; both results are none when a row or a key is missing
    static void GetIcon(const TableContainer& tables, const SpriteTable& sprites, IconCategory category,
                        std::uint32_t id, SpritePtr& sprite, MaterialPtr& material);
    static void GetIcon(const SceneHome* home, IconCategory category, std::uint32_t id, SpritePtr& sprite,
                        MaterialPtr& material);
    static void GetIcon(const BattleResultRewardPanel& panel, IconCategory category, std::uint32_t id,
                        SpritePtr& sprite, MaterialPtr& material);
    static void GetEquipTypeIcon(std::uint32_t id, std::uint32_t syLv, const SpriteTable& sprites, SpritePtr& sprite,
                                 MaterialPtr& material);
    static void GetEquipTypeIconAndBackground(std::uint32_t id, std::uint32_t syLv, const SpriteTable& sprites,
                                              SpritePtr& sprite, MaterialPtr& material, SpritePtr& bgSprite,
                                              MaterialPtr& bgMaterial);
    static void GetJobPictogramIcon(const SpriteTable& sprites, std::uint32_t jobId, SpritePtr& sprite,
                                    MaterialPtr& material);
    static void GetAccessoryLargeIcon(const TableContainer& tables, const SpriteTable& sprites, std::uint32_t id,
                                      SpritePtr& sprite, MaterialPtr& material);
    static engine::Vec3 RepositionEquipTypeIcon(EquipmentType type);
    static engine::Vec3 ItemTypeIconPosition(std::uint8_t type);
    static float ItemTypeIconScale(std::uint8_t type);

    // --- equipment, skills, elements
    static std::string GetEquipmentTypeName(EquipmentType type);
    static std::string GetEquipPartsName(EquipParts parts, bool isShort);
    static std::string GetElementName(ElementalType type);
    static std::string GetElementDefine(const BaseParameter& param);
    /// The place of the lowest bit among the thirteen species; -1 for none.
    static int GetKillerType(std::uint16_t killerType);
    static std::string GetMissionTypeText(MissionType type, std::string_view addText);
    static bool GetWorldAreaName(const TableContainer& tables, std::uint16_t wID, std::string& areaName,
                                 std::string& levelName);
    static std::string GetSkillRuneUseEquipName(const Master::SkillRuneList& rune);
    /// `isEnable` masks the rune: it is true when the rune does not fit.
    static void GetSkillRuneUseEquip(const Master::SkillRuneList& rune, int equipType, std::string& useEquipName,
                                     bool& isEnable);
    static void GetSkillRuneUseEquip(const TableContainer& tables, const WebApi::Container::SkillRune& rune,
                                     int equipType, std::string& useEquipName, bool& isEnable);
    static std::string GetSkillUseWeaponName(std::uint8_t motionType);
    static SkillKind IsSkillKindCheck(const TableContainer& tables, std::uint32_t id);
    static std::string GetAuraModelName(const TableContainer& tables, std::uint32_t eId, std::uint32_t syLv);
    /// At which level of awakening each rune slot opens; accessories have none.
    static std::vector<std::int8_t> GetEquipSruneReleaseLevels(const TableContainer& tables, std::uint32_t id,
                                                               std::uint8_t group, std::uint16_t rare);
    static bool IsLeftHandEquipCheck(const TableContainer& tables, std::uint32_t jId);
    /// Without equipment given, what the player wears counts.
    static bool IsUseShield(const TableContainer& tables, const List<WebApi::Container::Equipment>& equipments);
    static List<WebApi::Container::SkillRune> IsUseEquipSkillRunes(
        std::int64_t eAid, const List<WebApi::Container::Equipment>& equipments);
    static void GetUseEquipment(const TableContainer& tables, std::vector<std::int64_t>& mainJobEquippedIds,
                                std::vector<std::int64_t>& mainJobSubEquippedIds,
                                std::vector<std::int64_t>& otherJobEquippedIds,
                                std::vector<std::int64_t>& otherJobSubEquippedIds);
    static std::vector<std::uint32_t> GetUseAbrasiveIDs(const TableContainer& tables, std::uint32_t equipId);
    static std::vector<ParamType> SortEquipParamType(EquipGroup group, EquipmentType type, const BaseParameter& param);
    static void SetValue(int baseParam, int afterParam, int& paramValue, int& addParamValue);
    /// Fills a column of rows with what equipment of that kind has.
    static void SetEquipParam(EquipGroup group, EquipmentType type, const BaseParameter& baseParam,
                              const BaseParameter& afterParam, std::span<const engine::Ref<ParameterUI>> paramList,
                              bool isAnim);
    /// What grew since the previous values stands in green.
    static std::string GetSkillDesc(const TableContainer& tables, const Master::SkillUpgradeData& row,
                                    std::span<const std::int16_t> prevValues = {});
    static std::string GetPassiveDesc(const TableContainer& tables, const Master::PassiveUpgradeData& row,
                                      std::span<const std::int16_t> prevValues = {});
    static std::string GetClanSkillDesc(const TableContainer& tables, const Master::ClanSkillUpgradeData& row,
                                        std::span<const std::int16_t> prevValues = {});
    static std::string DescFormat(std::string_view format, std::span<const std::int16_t> descValues,
                                  std::span<const std::int16_t> prevValues);

    // --- the player
    static std::uint32_t GetUserId();
    /// Whether the publisher counts that account among the player's friends in this game.
    static bool IsVemoFriend(std::string_view userKey);
    /// Each frame: the circle that shows that somebody is looked for.
    static void SpinCircle(engine::SceneObject& circle);
    static std::uint32_t GetCalcUserGPoint(std::uint32_t point) { return point < GRPointMax ? point : GRPointMax; }
    static std::uint32_t GetNowBoxStorage(BoxCategory category);
    static std::string GetBoxCategoryFullText(BoxCategory category);
    static List<WebApi::Container::UserJob> FindUserIdJobDatas(std::uint32_t userId,
                                                               const List<WebApi::Container::UserJob>& jobs);
    static List<WebApi::Container::UserSkill> FindUserIdSkillDatas(std::uint32_t userId,
                                                                   const List<WebApi::Container::UserSkill>& skills);
    static List<WebApi::Container::Medal> FindUserIdMedalDatas(std::uint32_t userId,
                                                               const List<WebApi::Container::UserMedal>& medals);
    static List<WebApi::Container::Equipment> FindUserIdSubEquipDatas(
        std::uint32_t userId, const List<WebApi::Container::UserSubDeck>& subDecks);
    static List<WebApi::Container::Skill> GetFittingJobSkill(const TableContainer& tables, std::uint32_t jID);
    static List<WebApi::Container::UserSkill> GetUserSkills();
    static std::uint32_t GetSubDeckCount(const TableContainer& tables, std::uint32_t jID, std::uint32_t jLV);

    // --- money
    /// True, and the player is told, when he has fewer crystals.
    static bool IsCheckGem(SceneHome* home, std::int32_t num);
    /// Offer the way to the shop.
    static void NotGem(SceneHome* home);
    static void NotGold(SceneHome* home);

    // --- news
    /// How many new things a badge shows, 99 at most.
    static std::uint32_t GetNewBatch(NewsCategory category);
    /// Tells the server that they were seen. The callback runs in any case.
    static void ClearNewsApi(NewsCategory category, engine::Action callback, std::uint32_t jID = 0,
                             const List<std::uint32_t>& msID = engine::Absent,
                             const List<std::uint32_t>& anID = engine::Absent);
    static bool IsBannerAttributeType(BannerAttribute type, std::uint32_t attribute);

    // --- tips and stories
    static Master::TipsGuide GetTipsGuide(TipsGuideCategory category);
    static void TipsInfo(TipsGuideCategory category);
    static void TutorialTips(TipsGuideCategory category, const TableContainer& tables);
    static void TutorialTipsDisplay(std::uint32_t tipsID, const Master::EventStory& story);
    static bool IsAgreedChatTerms();
    /// True when the facility's story was not read yet; it counts as read from now on.
    static bool IsFacilityFirstADV(const TableContainer& tables, FacilityAdvType type);
    static bool IsEventStoryCheck(std::uint32_t eventID, std::uint8_t step);
    static constexpr std::uint32_t ConvertEventStoryID(std::uint32_t eventID, std::uint32_t step) {
        return eventID << 16 | step;
    }
    static void DivisionEventStoryID(std::uint32_t esID, std::uint32_t& eventID, int& step) {
        eventID = esID >> 16, step = esID & 0xF;
    }
    static bool IsOnEventStoryStep(std::uint32_t esID, const List<WebApi::Container::Story>& stories);
    static bool IsEventQuestOpen();
    static void GetNpcTalkVoice(NpcType npc, NpcTalkScene scene, std::uint32_t& voiceReqNo, std::string& talkText);

    // --- time, in ticks of the local clock
    static std::int64_t GetUtcTime(std::uint32_t tOL);
    static std::string GetDurationText(std::uint32_t start, std::uint32_t end, std::string_view format,
                                       std::string_view timeFormat);
    static std::string GetDiffTimeTextFromLastLogin(std::uint32_t tOL);

    // --- numbers and things on the screen
    static std::uint32_t CounterStopCheck(std::uint32_t value, std::uint8_t digit);
    static std::uint32_t SpCounterStopCheck(std::uint32_t value) { return CounterStopCheck(value, 6); }
    /// From the lowest digit upward; absent for a negative number.
    static List<int> ToDigitArray(int value);
    static engine::TweenHandle NumberUpdate(int curNum, int nextNum, engine::Callback<void(int)> callback,
                                            float duration, engine::Action endCallback);
    static constexpr engine::Color QuestMonsterHideColor() { return {0.2f, 0.2f, 0.2f, 1}; }
    static void SetLayer(engine::SceneObject* object, std::string_view layerName, bool needSetChildrens);
    static bool SetObjectSettings(const TableContainer& tables, bool isEnemyObject, std::uint32_t id,
                                  engine::SceneObject* object);
    static engine::Vec3 ObjectSettingsConvertVector3(std::span<const std::int16_t> tenths);
    static engine::Vec3 GetUiCameraRootPos(const engine::Camera& camera, const engine::SceneObject& object);
    static std::uint32_t GetPlayerVictoryMotionSE(std::uint32_t geID, EquipmentType type);
    static void SetJobImagePos(std::uint32_t jId, engine::Image& image);
    /// The job as that gender wears it, or the first of the image's own sprites.
    static void SetJobIcon(ChangeSpriteImage& icon, const SpriteTable& jobIcons, const TableContainer& tables,
                           std::uint32_t jID, GenderType gender);
    static float GetTravelTime(engine::Vec3 a, engine::Vec3 b, float speed);
    static void SetButtonEnabled(FlipButton& btn, bool isActive);
    static int GetPlatform();
    /// For text fields: gives the character to take, 0 for one beyond the basic plane, which servers and fonts don't
    /// have.
    static char32_t ValidateInput(const std::string& text, int charIndex, char32_t addedChar);

    /// Keeps the session alive while a screen sends nothing; called each frame.
    static void CheckSessionKeyRoutine(const Master::SystemDefinesMaster& sysDef);

private:
    static void ClearAnnounce(const List<std::uint32_t>& anID, engine::Action callback);
};

struct OstravinsMath {
    static constexpr bool IsZeroFloat(float f) { return f >= -1.1920929e-7f && f <= 1.1920929e-7f; }
};

}  // namespace Ostravins
