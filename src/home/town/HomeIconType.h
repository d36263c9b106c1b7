#pragma once

/// The tables of icons that all screens of the town draw from.
enum class LevelHome_IconScriptableType : int {
    Monster,
    Equipment,
    EquipType,
    MaterialIcon,
    ChatStamp,
    BuffStAilmentIcon,
    Skill,
    SkillName,
    ItemIcon,
    JobIcon,
    QuestBanner,
    FoodIcon,
    CommonIcon,
    Accessory,
    GachaBannerEquipName,
    GachaBannerUI,
    Medal,
    QuestSelectArea,
    WorldImage,
    WorldCampaign,
    Num
};
