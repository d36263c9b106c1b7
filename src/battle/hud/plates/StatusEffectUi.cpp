#include "battle/hud/plates/StatusEffectUi.h"

#include <algorithm>

#include "battle/actors/ActorBase.h"
#include "battle/actors/ActorParamContainer.h"
#include "battle/actors/StAilmentController.h"
#include "battle/world/StatusEffectContainer.h"
#include "gameplay_common/OstravinsBattleDefine.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(StatusEffectUi)

namespace Master = Ostravins::Master;
using BuffCategory = StatusEffectContainer::BuffCategory;

void StatusEffectUi::Init() {
    // A panel that passes to another member keeps its images.
    for (int i = static_cast<int>(iconImage.size()); i < iconMaxCount; ++i) {
        auto* icon = engine::SceneObject::Make("icon" + std::to_string(i), Object());
        icon->Place() = {{0, 0.5f}, {0, 0.5f}, {0, 0.5f}, {iconSize * static_cast<float>(i), 0}, {iconSize, iconSize}};
        iconImage.push_back(icon->Add<engine::Image>());
    }
    ClearIcon();
}

void StatusEffectUi::ClearIcon() {
    for (const auto& icon : iconImage) icon->Object()->SetActive(false);
    shown = {};
}

StatusEffectUi::State StatusEffectUi::Read(const ActorBase& actor) {
    State state{.actor = &actor, .actorId = actor.ActorId()};
    if (const auto* parameters = actor.ParamContainer()) {
        const auto& effects = parameters->StatusEffectContainer();
        state.skillBuffs = effects.GetBuffController(BuffCategory::Skill).Changes();
        state.itemBuffs = effects.GetBuffController(BuffCategory::Item).Changes();
        state.buildings = effects.BuildingBuffController().Changes();
        state.hasFood = parameters->IsEnableFood();
    }
    if (const ::StAilmentController* ailments = actor.StAilmentController())
        for (const StAilmentData* ailment : std::as_const(*ailments).StAilmentDatas())
            if (ailment->IsActive) state.ailments |= static_cast<std::uint8_t>(1 << ailment->Type);
    return state;
}

void StatusEffectUi::UpdateStatus(const ActorBase& actor, const Tables& tables) {
    const State now = Read(actor);
    if (now == shown || !actor.ParamContainer()) return;
    shown = now;
    iconImageList.clear();
    Gather(actor, tables);
    std::ranges::stable_sort(iconImageList, {}, &IconImageData::OrderId);
    for (std::size_t i = 0; i < iconImage.size(); ++i) {
        engine::Image& image = *iconImage[i];
        image.Object()->SetActive(i < iconImageList.size());
        if (i >= iconImageList.size() || !statusSprite) continue;
        engine::SpritePtr sprite;
        statusSprite->GetSpriteAndMaterial(iconImageList[i].IconName, sprite, image.material);
        image.SetSprite(std::move(sprite));
    }
}

void StatusEffectUi::Gather(const ActorBase& actor, const Tables& tables) {
    if (actor.ParamContainer()->IsEnableFood())
        iconImageList.push_back({"kx_common_icon_2000100", OrderOf(SortOrder::Food, tables)});
    CheckBuffData(actor, tables);
    CheckAilment(actor, tables);
}

int StatusEffectUi::OrderOf(SortOrder group, const Tables& tables) {
    const auto& orders = tables.defines->BuffIconOrderIds;
    const auto index = static_cast<std::size_t>(group);
    return index < orders.size() ? orders[index] : 0;
}

void StatusEffectUi::CheckAilment(const ActorBase& actor, const Tables& tables) {
    const ::StAilmentController* ailments = actor.StAilmentController();
    if (!ailments || !tables.ailments) return;
    for (const StAilmentData* ailment : ailments->StAilmentDatas()) {
        Master::StAilmentIconMasterData row{};
        if (!ailment->IsActive || !tables.ailments->FindUInt8(static_cast<std::uint8_t>(ailment->Type), row)) continue;
        if (std::string icon = row.IconValue(*tables.ailments); statusSprite && statusSprite->ContainsSprite(icon))
            iconImageList.push_back({std::move(icon), OrderOf(SortOrder::StAilment, tables)});
    }
}

void StatusEffectUi::CheckBuffData(const ActorBase& actor, const Tables& tables) {
    const auto& effects = actor.ParamContainer()->StatusEffectContainer();
    for (const BuffCategory category : {BuffCategory::Skill, BuffCategory::Item})
        for (const BuffController::BuffData& buff : effects.GetBuffController(category).GetBuffDatas())
            if (buff.IsActive && buff.TargetType != 0) SetBuff(buff, tables, true);
    for (const BuildingBuffData& buff : effects.BuildingBuffController().GetBuffDatas())
        if (buff.IsEnabled && !buff.IconName.empty())
            iconImageList.push_back({buff.IconName, OrderOf(SortOrder::Building, tables)});
}

bool StatusEffectUi::SetBuff(const BuffController::BuffData& buff, const Tables& tables, bool isSkill) {
    Master::BuffIconMasterData row{};
    if (!tables.buffs || !statusSprite || !tables.buffs->FindUInt16(buff.TargetType, row)) return false;
    const auto names = isSkill ? row.SkillValue(*tables.buffs) : row.CockingValue(*tables.buffs);
    const std::size_t index = buff.GetEffectType() == StatusEffectValue::EffectType::Buff ? 0 : 1;
    if (index >= names.size() || !statusSprite->ContainsSprite(names[index])) return false;
    iconImageList.push_back({names[index], row.orderId});
    return true;
}
