#include "home/temple/SkillRuneSlotManager.h"

#include "engine/Canvas.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(SkillRuneSlotIcon)
REGISTER_TEMPLATE("UI/Home/SkillRuneSlotUI", SkillRuneSlotManager)

namespace {
enum SlotState { Empty, Filled, Locked };
}

void SkillRuneSlotIcon::SetImageIndex(int index) { icon->SetImageSprite(index); }
void SkillRuneSlotIcon::SetUnLockEffectActive(bool isActive) { unLockEfImg->Object()->SetActive(isActive); }

void SkillRuneSlotManager::Setup(std::uint32_t syLv, std::span<const std::int8_t> releaseRunes,
                                 const engine::List<std::int32_t>& sruneStatus, bool isAwakeRankUp) {
    baseIcon->Object()->SetActive(false);
    for (const auto& slot : slotList) slot->Object()->SetActive(false);
    for (std::size_t i = 0; i < releaseRunes.size(); ++i) {
        if (i == slotList.size()) slotList.push_back(engine::Instantiate(baseIcon.Get(), Object()));
        SkillRuneSlotIcon& slot = *slotList[i];
        slot.Object()->SetActive(true);
        slot.Object()->SetLocalPosition({static_cast<float>(i) * space, 0, 0});
        slot.Object()->SetLocalScale({1, 1, 1});
        const int release = releaseRunes[i], level = static_cast<int>(syLv);
        const bool isJustOpen = isAwakeRankUp && release >= 0 && release == level;
        const bool isLocked = release >= 0 && level < release;
        slot.SetImageIndex(isJustOpen || isLocked                         ? Locked
                           : i < sruneStatus.size() && sruneStatus[i] > 0 ? Filled
                                                                          : Empty);
        slot.SetUnLockEffectActive(isJustOpen);
    }
}
