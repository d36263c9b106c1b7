/*
 * Declares an icon that works both as a cell of a scrolling list and as a part inside another
 * cell. A list calls Init and UpdateItem and needs the callbacks of SetUseFunc; an owner that
 * embeds the icon calls Initialize and then SetSkill itself. IconData carries all that one drawing
 * needs, so such an owner can prepare it ahead and draw without the tables.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/PlayerRecords.h"

class ChangeSpriteImage;
class LongPressButton;
class SpriteScriptableObject;
class TableContainer;

namespace Ostravins {
enum class SkillKind : int;
namespace Master {
struct SkillMasterData;
}
}  // namespace Ostravins

/// The icon of a skill, with its frame, name, level, weapon and cool time.
class SkillListItem : public LimitedScrollItem {
public:
    static constexpr engine::Vec2 BareSize{110, 110};
    // The values are sprite indices of skillIconFrame, so their order must match its sprites.
    enum class FrameType : int { Stunt, Magic, Built, Passive };
    // Quest to Wnd are sprite indices of dedicatedImage, and Swd to Wnd also equal motions 1 to 6,
    // so neither order nor start may change.
    enum class DedicatedType : int { Quest, Swd, Ths, Spr, Axe, Bow, Wnd, None };
    enum class HideFlg : std::uint8_t { Name = 1, Level = 2, Dedicated = 4, CoolTime = 8, All = 255 };
    using Skill = Ostravins::WebApi::Container::Skill;
    using SkillAction = engine::Callback<void(const Skill&, SkillListItem*)>;
    using GetSkillFunc = engine::Callback<Skill(int, SkillListItem*)>;

    struct IconData {
        engine::SpritePtr IconSprite;
        engine::MaterialPtr IconMaterial;
        // The type is written with its class because the member of the same name hides it inside
        // this struct.
        SkillListItem::FrameType FrameType{};
        std::string Name;
        std::uint32_t Level = 0;
        // The default is 0, which is Quest; an icon without a badge needs None set explicitly.
        SkillListItem::DedicatedType DedicatedType{};
        std::uint32_t CoolTime = 0;
        bool IsGrayOut = false;
        std::uint8_t HideFlg = 0;  // bits of SkillListItem::HideFlg
        // A set bit hides its part: with HideFlg 8 the cool time is hidden, and the name is shown
        // because 8 & 1 is 0.
        bool IsShow(SkillListItem::HideFlg flag) const { return (HideFlg & static_cast<std::uint8_t>(flag)) == 0; }
    };

    // --- as the cell of a list
    void Init(int maxItemCount) override;
    void SetUseFunc(GetSkillFunc getSkill, SkillAction push, SkillAction longPress, SkillAction pointerExit);
    void UpdateItem(int index) override;

    void Initialize();
    void SetSkill(const TableContainer& tables, std::uint32_t id, std::uint32_t lv, Ostravins::SkillKind kind,
                  const std::shared_ptr<SpriteScriptableObject>& sprites, bool isUp);
    void SetSkill(const IconData& data);
    void SetNameActive(bool isActive);
    void SetLevelActive(bool isActive);
    void SetTypeActive(bool isActive);
    void SetFrame(FrameType type);
    void SetLevel(std::uint32_t lv, bool isUp, bool isMax);
    void SetDedicatedType(DedicatedType type);
    /// 0 hides it.
    void SetCoolTime(std::uint32_t value, bool isUp = false);
    void SetButtonEnable(bool isEnable);
    void SetLongPressBtnSE(std::uint32_t id);
    void SetPushButton(engine::Action action);
    engine::SceneObject* GetRectTransform() const { return Object(); }
    // UpdateItem fills both. An icon drawn through SetSkill alone never has its skill set, so its
    // press callbacks should not rely on that argument.
    PROPERTY(int, Index, 0)
    PROPERTY(SkillListItem::Skill, skill)

public:
    static FrameType GetActiveSkillFrameType(const Ostravins::Master::SkillMasterData& row);
    static DedicatedType GetActiveSkillDedicatedType(const Ostravins::Master::SkillMasterData& row);

private:
    PART(LongPressButton, longPressButton, ".");
    PART(engine::Image, skillIcon);
    PART(ChangeSpriteImage, skillIconFrame, "skillIcon/");
    PART(engine::Text, iconName);
    PART(ChangeSpriteImage, levelBg, "skillIcon/");
    PART(engine::Text, level, "levelBg/");
    PART(ChangeSpriteImage, dedicatedImage, "skillIcon/", engine::Optional);
    PART(engine::SceneObject, coolTimeRoot, "skillIcon/");
    PART(engine::Text, coolTimeText, "coolTimeRoot/");

    // Empty until SetNameActive first runs.
    std::optional<engine::Vec3> placeAboveName;  // of the icon, which has the middle when it stands alone
    GetSkillFunc getSkillFunc;
    SkillAction buttonAction, buttonLongAction, buttonPointerExitAction;
};
