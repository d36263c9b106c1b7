#include "battle/hud/palette/BattleActionButtonData.h"

#include "battle/actors/TimeLineData.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/Keywords.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"

namespace Master = Ostravins::Master;
using Ostravins::TableDefines;

namespace {

float Seconds(std::uint32_t milliseconds) { return static_cast<float>(milliseconds) / 1000; }

}  // namespace

void BattleActionButtonData::Copy(const BattleActionButtonData* sourceData) {
    if (!sourceData) return Reset();
    const BattleActionButtonData before = *this;
    *this = *sourceData;
    Index = before.Index;
    IsSetShortCut = before.IsSetShortCut;
    IsBuildSkill = before.IsBuildSkill;
    IsSingleTarget = before.IsSingleTarget;
    HealStAttribute = before.HealStAttribute;
}

void BattleActionButtonData::SetItemData(const Quon::BinarySheet::AccessorManager& accessor, std::uint32_t itemId,
                                         std::uint32_t remainNum, std::uint32_t typeId) {
    ActionType = Type::Item;
    ActionTypeId = typeId;
    SourceId = 0;
    IsMagic = false;
    Id = itemId;
    Num = remainNum;

    const auto items = accessor.GetAccessor<Master::ItemList>(TableDefines::ItemListNameCrc32);
    Master::ItemList item{};
    if (!items || !items->FindUInt32(itemId, item)) return;
    Image = item.ThumbnailValue(*items);
    const auto readText = [&](std::uint32_t sheet, std::uint32_t id, std::string& text) {
        const auto messages = accessor.GetAccessor<Master::Message>(sheet);
        Master::Message message{};
        if (!messages || !messages->FindUInt32(id, message)) return false;
        text = message.jaValue(*messages);
        return true;
    };
    if (!readText(TableDefines::MessageNameItemCrc32, item.NameMsgId, Name) ||
        !readText(TableDefines::MessageDescItemCrc32, item.DescMsgId, Desc))
        return;
    const auto battleItems = accessor.GetAccessor<Master::BattleItemMasterData>(TableDefines::BattleItemDataNameCrc32);
    Master::BattleItemMasterData battleItem{};
    CooldownTime =
        battleItems && battleItems->FindUInt32(item.BattleItemId, battleItem) ? Seconds(battleItem.CoolTime) : 1;
    NameImage.clear();
    CastTime = 0;
}

void BattleActionButtonData::SetSkillData(
    Rows<Master::SkillMasterData> skillAccessor, Rows<Master::SkillUpgradeData> skillUpgradeAccessor,
    Rows<Master::Message> skillNameAccessor, Rows<Master::Message> skillDescAccessor, std::uint32_t skillId,
    std::int32_t level, std::uint32_t typeId, std::int64_t sourceId) {
    ActionType = Type::Skill;
    ActionTypeId = typeId;
    SourceId = sourceId;
    Id = skillId;
    IsBuildSkill = false;
    IsMagic = false;

    Master::SkillMasterData skill{};
    Master::SkillUpgradeData upgrade{};
    Master::Message name{}, desc{};
    if (!skillAccessor.FindUInt32(skillId, skill) ||
        !skillUpgradeAccessor.FindCompositeKey(skillId, static_cast<std::uint32_t>(level), upgrade) ||
        !skillNameAccessor.FindUInt32(skill.NameId, name) || !skillDescAccessor.FindUInt32(upgrade.DescId, desc))
        return;
    Image = upgrade.IconImageNameValue(skillUpgradeAccessor);
    NameImage = upgrade.NameImageNameValue(skillUpgradeAccessor);
    Name = name.jaValue(skillNameAccessor);
    Desc = Ostravins::OstravinsSystemUtil::DescFormat(
        desc.jaValue(skillDescAccessor), upgrade.DescValuesValue(skillUpgradeAccessor), {});
    CooldownTime = Seconds(upgrade.CoolTime);
    if (skill.SkillType == Master::SkillTypeEnumerate::Building) {
        IsBuildSkill = true;
        CastTime = -1;
    }
    IsMagic = skill.IsMagic == 1;
    IsSingleTarget = skill.TargetType == Master::SkillTargetTypeEnumerate::FriendTarget;
}

void BattleActionButtonData::SetHealStAttribute(Rows<Master::HealParamMasterData> accessor,
                                                const TimeLineFlowData& timeLine, std::int32_t level) {
    HealStAttribute = 0;
    for (const TimeLineData& event : timeLine.TimeLineDatas) {
        Master::HealParamMasterData heal{};
        if (event.EventType == TimeLineEventType::Heal &&
            accessor.FindCompositeKey(event.HealEvent.HealParamId, static_cast<std::uint32_t>(level), heal))
            HealStAttribute |= heal.HealTarget;
    }
}

void BattleActionShortCutData::SetFromActionData(const BattleActionButtonData& sourceData) {
    Id = sourceData.Id;
    ActionType = sourceData.ActionType;
    ActionTypeId = sourceData.ActionTypeId;
    SourceId = sourceData.SourceId;
    IndexAtSourceList = sourceData.SourceIndex;
}

void BattleActionShortCutData::SetEmpty() {
    SourceId = 0;
    Id = 0;
    ActionTypeId = 0;
    ActionType = BattleActionButtonData::Type::None;
}
