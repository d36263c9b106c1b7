#include "battle/hud/plates/BattleUISinglePlayerTargetObject.h"

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParameter.h"
#include "battle/actors/StAilmentController.h"
#include "battle/hud/plates/HpBar.h"
#include "gameplay_common/GenderType.h"
#include "masterdata/BattleRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Battle/BattleUISinglePlayerTargetObject", BattleUISinglePlayerTargetObject)

void BattleUISinglePlayerTargetObject::Init() { hpBarObj->Init(); }

void BattleUISinglePlayerTargetObject::SetPlayer(const TableContainer& tables, std::uint32_t jobId, int genderId,
                                                 int playerIndex, const std::string& name, const SpriteTable& jobSprite,
                                                 engine::Action pressCallback, bool isControllPlayer) {
    UpdatePlayerIndex(playerIndex, isControllPlayer);
    bgButton->Setup(engine::Bind(this, [press = std::move(pressCallback)] { press(); }));
    Ostravins::Master::JobList job{};
    if (const auto& jobs = tables.JobAccessor(); jobs && jobSprite && jobs->FindUInt32(jobId, job))
        OstravinsAccessorUtil::SetJobSpriteAndMaterial(
            job, static_cast<Ostravins::GenderType>(genderId), *jobs, *jobSprite, *jobImage, false);
    nameText->SetText(name);
}

void BattleUISinglePlayerTargetObject::UpdatePlayerIndex(int playerIndex, bool isControllPlayer) {
    playerIndexImage->SetImageSprite(playerIndex - 1);
    Object()->SetSiblingIndex(isControllPlayer ? 0 : playerIndex);
}

int BattleUISinglePlayerTargetObject::GetHealStAilmentAttribute(std::uint32_t type) {
    constexpr std::uint32_t first = 1, last = 6;  // from poison to the seal; nothing cures a faint
    return type >= first && type <= last ? 1 << (type - first) : 0;
}

void BattleUISinglePlayerTargetObject::SetStAilment(engine::Image& icon, std::uint32_t type) const {
    Ostravins::Master::StAilmentIconMasterData row{};
    if (!stAilmentIconMaster || !statusIconSprite ||
        !stAilmentIconMaster->FindUInt8(static_cast<std::uint8_t>(type), row))
        return;
    engine::SpritePtr sprite;
    if (!statusIconSprite->GetSpriteAndMaterial(row.IconValue(*stAilmentIconMaster), sprite, icon.material)) return;
    icon.Object()->SetActive(true);
    icon.SetSprite(std::move(sprite));
}

void BattleUISinglePlayerTargetObject::UpdatePlayer(const ActorBase& actor, bool isOutArea, int healAilmentAttribute) {
    const ::StAilmentController* ailments = actor.StAilmentController();
    if (const auto* parameter = actor.ActorParameter()) hpBarObj->InitMaxHp(parameter->Hp, parameter->MaxHp, ailments);
    cantSelect->Object()->SetActive(isOutArea);
    std::size_t shown = 0;
    if (ailments && healAilmentAttribute != 0)
        for (const StAilmentData* ailment : ailments->StAilmentDatas())
            if (ailment->IsActive && healAilmentAttribute & GetHealStAilmentAttribute(ailment->Type) &&
                shown < ailmentImage.size())
                SetStAilment(*ailmentImage[shown++], ailment->Type);
    for (; shown < ailmentImage.size(); ++shown) ailmentImage[shown]->Object()->SetActive(false);
}
