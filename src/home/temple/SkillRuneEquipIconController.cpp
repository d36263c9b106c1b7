#include "home/temple/SkillRuneEquipIconController.h"

#include <algorithm>

#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(SkillRuneEquipIconController)

void SkillRuneEquipIconController::Setup(std::span<const std::int8_t> releaseRunes,
                                         const engine::List<std::int32_t>& sruneEquipStatus) {
    HideAllIcon();
    const auto end = std::ranges::find_if(releaseRunes, [](std::int8_t level) { return level <= 0; });
    const auto count = static_cast<std::size_t>(end - releaseRunes.begin());
    SetupIcon(count);
    SetEquipmentStatus(count, sruneEquipStatus);
}

void SkillRuneEquipIconController::HideAllIcon() {
    baseIcon->Object()->SetActive(false);
    for (const auto& icon : iconList) icon->Object()->SetActive(false);
}

void SkillRuneEquipIconController::SetupIcon(std::size_t count) {
    const float width = baseIcon->Object()->Size().x;
    for (std::size_t i = 0; i < count; ++i) {
        if (i == iconList.size()) iconList.push_back(engine::Instantiate(baseIcon.Get(), Object()));
        engine::SceneObject* icon = iconList[i]->Object();
        icon->SetActive(true);
        icon->SetLocalPosition({static_cast<float>(i) * width + space, 0, 0});
        icon->SetLocalScale({1, 1, 1});
    }
}

void SkillRuneEquipIconController::SetEquipmentStatus(std::size_t runeSlotCount,
                                                      const engine::List<std::int32_t>& sruneEquipStatus) {
    for (std::size_t i = 0; i < std::min<std::size_t>(runeSlotCount, sruneEquipStatus.size()); ++i)
        if (const int status = sruneEquipStatus[i]; status == 0 || status == 1) iconList[i]->SetImageSprite(status);
}
