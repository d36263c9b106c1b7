#include "home/blacksmith/parts/HomeChangeEquipmentPopup.h"

#include "engine/Assets.h"
#include "engine/Tween.h"
#include "gameplay_common/EquipParameter.h"
#include "gameplay_common/EquipSkillDetailDialog.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/BattleRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputMask.h"
#include "ui/Visit.h"

REGISTER_TEMPLATE("UI/Home/HomeChangeEquipmentPopup", HomeChangeEquipmentPopup)

using Ostravins::EquipGroup;

void HomeChangeEquipmentPopup::OnMade() { afterPlace = afterUI->Object()->AnchoredPosition(); }

void HomeChangeEquipmentPopup::Init(std::shared_ptr<engine::Template> equipIcon, std::shared_ptr<engine::Template> slot,
                                    EquipSkillDetailDialog* skillDialog) {
    EquipIconPrefab = std::move(equipIcon);
    SlotPrefab = std::move(slot);
    dialog = skillDialog;
}

void HomeChangeEquipmentPopup::Open(engine::Action callback) {
    open = OpenWindow(Object(), cancel);
    ScaleContents(true, std::move(callback));
}
void HomeChangeEquipmentPopup::Close(engine::Action callback) {
    open.Leave();
    if (contents->Object()->IsActiveSelf()) ScaleContents(false, std::move(callback));
    else callback();
}

void HomeChangeEquipmentPopup::ScaleContents(bool isOpening, engine::Action callback) {
    const engine::Vec3 small{0, 0, 0}, full{1, 1, 1};
    lock = InputMask::Lock(InputMask::LockType::NoneImage);
    if (isOpening) {
        Object()->SetActive(true);
        background->Object()->SetActive(true);
        contents->Object()->SetLocalScale(small);
        contents->Object()->SetActive(true);
    }
    engine::Play(engine::Scale(contents->Object(), isOpening ? full : small, tweenDuration)
                     .OnComplete(engine::Bind(this, [this, isOpening, callback = std::move(callback)] {
                         if (!isOpening) {
                             background->Object()->SetActive(false);
                             contents->Object()->SetActive(false);
                             Object()->SetActive(false);
                         }
                         callback();
                         lock.Release();
                     })));
}

void HomeChangeEquipmentPopup::Setup(SceneHome* home, const Equipment& before, const Equipment& after,
                                     bool isSubEquipped, engine::Action okAction, engine::Action cancelAction) {
    const auto close = [this](engine::Action action) {
        const engine::Action then = engine::Bind(VisitOf(this), [action = std::move(action)] { action(); });
        return engine::Bind(this, [this, then] { Close(then); });
    };
    const engine::Action ok = close(std::move(okAction));
    okButton->Setup(
        isSubEquipped
            ? engine::Bind(this,
                           [home = engine::Ref(home), ok] {
                               HomeShare::Dialog(*home)->OpenMessageDoubleDialogAfterCloseMessage(
                                   MessageText("Msg_MyRoom_10020400"), MessageText("Msg_MyRoom_10020500"),
                                   MessageText("Msg_Public_10000200"), ok, MessageText("Msg_Public_10000300"), nullptr);
                           })
            : FlipButton::ButtonAction(engine::Bind(this, [ok] { ok(); })));
    const auto cancelled = close(std::move(cancelAction));
    cancelButton->Setup(cancelled);
    cancel = cancelled;
    okButton->SetButtonText(MessageText("Msg_MyRoom_10015700"));
    cancelButton->SetButtonText(MessageText("Msg_Public_10008800"));

    const TableContainer& tables = *HomeShare::Tables();
    const auto parameterOf = [&](const Equipment& piece) {
        Ostravins::EquipParameter parameter;
        OstravinsSharedUtil::GetEquipParameter(tables, piece.iID, piece.eLV, piece.syLV, piece.coLV, parameter);
        return parameter.BaseParameter;
    };
    const bool hasBefore = before.eAid > 0, hasAfter = after.eAid > 0, isComparison = hasBefore && hasAfter;
    arrow->Object()->SetActive(isComparison);
    message->Object()->SetActive(!isComparison);
    if (!hasBefore && !hasAfter) return;
    beforeUI->Object()->SetActive(hasBefore);
    afterUI->Object()->SetActive(hasAfter);
    afterUI->Object()->SetAnchoredPosition(hasBefore ? afterPlace : beforeUI->Object()->AnchoredPosition());
    if (hasBefore) {
        const BaseParameter now = parameterOf(before);
        SetStatusUI(beforeUI, home, before, now, now, isComparison ? MessageText("Msg_Public_10002700") : "");
    }
    if (hasAfter) {
        const BaseParameter next = parameterOf(after);
        SetStatusUI(afterUI, home, after, isComparison ? parameterOf(before) : next, next,
                    isComparison ? MessageText("Msg_Public_10002701") : "");
    }
    if (isComparison) return;
    if (!hasAfter) {
        okButton->SetButtonText(MessageText("Msg_Public_10000200"));
        cancelButton->SetButtonText(MessageText("Msg_Public_10000300"));
    }
    SetMessage(tables, hasAfter ? after.iID : before.iID, hasAfter);
}

void HomeChangeEquipmentPopup::SetMessage(const TableContainer& container, std::uint32_t id, bool isEquipped) {
    Ostravins::Master::EquipList row;
    if (!container.GetEquipment(id, row)) return message->SetText("");
    switch (static_cast<EquipGroup>(row.EquipGroup)) {
        case EquipGroup::Weapon:
            return message->SetText(MessageText(isEquipped ? "Msg_MyRoom_10015701" : "Msg_MyRoom_10015704"));
        case EquipGroup::Armor:
            return message->SetText(MessageText(isEquipped ? "Msg_MyRoom_10015702" : "Msg_MyRoom_10015705"));
        case EquipGroup::Accessory:
            return message->SetText(MessageText(isEquipped ? "Msg_MyRoom_10015703" : "Msg_MyRoom_10015706"));
        case EquipGroup::None: break;
    }
}

void HomeChangeEquipmentPopup::SetStatusUI(EquipmentStatusUI* statusUI, SceneHome* home, const Equipment& equip,
                                           const BaseParameter& beforeParam, const BaseParameter& afterParam,
                                           const std::string& title) {
    const TableContainer& tables = *HomeShare::Tables();
    Ostravins::Master::EquipList row;
    Ostravins::Master::EquipUpgradeMaterial upgrade;
    Ostravins::Master::MasterParameter parameter;
    tables.GetEquipment(equip.iID, row);
    const auto group = static_cast<EquipGroup>(row.EquipGroup);
    const std::uint32_t level = group == EquipGroup::Accessory ? equip.syLV : equip.eLV;
    tables.GetEquipmentUpgradeData(equip.iID, level, upgrade);
    tables.GetMasterParameter(upgrade.Id, parameter);
    statusUI->SetStatus(home, equip, beforeParam, afterParam, EquipIconPrefab, SlotPrefab, false);
    statusUI->SetCharacteristic(group, afterParam, afterParam, parameter.Killer);
    statusUI->SetSkill(
        tables, equip.iID, level, level, HomeShare::Icons(*home, HomeShare::IconType::Skill), dialog, false);
    statusUI->SetTitle(!title.empty(), title);
}
