#include "home/blacksmith/materials/HomeBlacksmithEquipComposite.h"

#include <algorithm>

#include "app/UserDataContainer.h"
#include "engine/Assets.h"
#include "gameplay_common/EquipRarityDefineMng.h"
#include "gameplay_common/EquipmentStatusUI.h"
#include "gameplay_common/EquipmentType.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "home/blacksmith/parts/MaterialListItem.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/SceneHome.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/Equipment.h"

REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipComposite", HomeBlacksmithEquipComposite)

using namespace Ostravins;

namespace {
constexpr const char *EquipStatusResourceName = "EquipmentStatusUI",
                     *EquipmentIconResourceName = "HomeEquipListItemObj",
                     *ItemSetIconResourceName = "UI/Item/ItemSetIcon";
constexpr std::uint32_t CompositeDefineId = 100;
constexpr std::size_t mostCells = 15;
}  // namespace

HomeBlacksmithEquipCompositeCtrl::HomeBlacksmithEquipCompositeCtrl()
    : HomeScreenCtrl({.Place = GroupType::BlackSmith,
                      .MainUI = "HomeBlacksmithEquipComposite",
                      .BgState = 1,
                      .Title = "Msg_Blacksmith_10010900",
                      .Templates = {EquipStatusResourceName, EquipmentIconResourceName, ItemSetIconResourceName}}) {}

void HomeBlacksmithEquipCompositeCtrl::HandOver(HomeBlacksmithEquipComposite& ui) {
    ui.SetData(EquipCompositeData(), Template(EquipStatusResourceName), Template(EquipmentIconResourceName),
               Template(ItemSetIconResourceName));
    ui.SetIsTutorial(UserDataContainer::Instance()->IsTutorialSequencing());
}

void HomeBlacksmithEquipComposite::SetData(Data data, const Resource& status, Resource equipIcon, Resource itemIcon) {
    equipCompositeData = std::move(data);
    equipIconResource = std::move(equipIcon);
    itemIconResource = std::move(itemIcon);
    MakeStatusUI(*status, statusUIRoot);
}

void HomeBlacksmithEquipComposite::Init(SceneHome* homeScene) {
    home = homeScene;
    CommonUI::Instance()->Header()->SetPlayerInfoActive(false);
    ShowPriceTitle(home, *priceText, *priceImg);
    gainExpTitle->SetText(MessageText("Msg_Blacksmith_10011200"));
    compositeMaterialUiTitle->SetText(MessageText("Msg_Blacksmith_10010000"));
    resetBtn->SetButtonText(MessageText("Msg_Blacksmith_10011300"));
    resetBtn->Setup(engine::Bind(this, &HomeBlacksmithEquipComposite::Reset));
    baseMaterialItem->Object()->SetActive(false);
    SetSideInStartPosition();

    const TableContainer& tables = *home->TableContainer();
    Master::EquipList row;
    if (!tables.GetEquipment(equipCompositeData->BaseEquip().iID, row) ||
        !tables.GetEquipCompositeDefine(CompositeDefineId, compositeDefine)) {
        ButtonActive(resetBtn, false);
        ButtonActive(excuteBtn, false);
        return;
    }
    EquipRarityDefineMng rules;
    rules.Init(tables, row.Rarity);
    coLvMax = rules.GetCompositeMaxLevel(equipCompositeData->BaseEquip().syLV);
    equipGroup = static_cast<EquipGroup>(row.EquipGroup);
    use.Read(tables);
    equipCompositeData->DropUnusable();
    Show(equipCompositeData->Calculation(tables, compositeDefine, coLvMax, 0));
}

void HomeBlacksmithEquipComposite::Show(const EquipCompositeData::Result& result) {
    const EquipCompositeData& data = *equipCompositeData;
    statusUI->SetStatus(home, data.BaseEquip(), data.BaseParam().BaseParameter, data.AfterParam().BaseParameter,
                        equipIconResource, nullptr, false);
    statusUI->SetCompositeGauge(
        data.BaseEquip(), result.level, coLvMax, result.baseGauge, result.impound, result.nextNeed, data.IsMaxLevel());
    statusUI->SetTitle(
        equipGroup != EquipGroup::Accessory,
        MessageText(equipGroup == EquipGroup::Weapon ? "Msg_Blacksmith_10011000" : "Msg_Blacksmith_10011100"));
    const std::string experience = std::to_string(result.materialExp);
    gainExpValue->SetText(
        data.IsExpOver() ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, experience) : experience);
    SetMaterial();
    ButtonActive(resetBtn, data.IsSelectedMaterial());
    SetExcuteButton(result.requireGold);
}

void HomeBlacksmithEquipComposite::ChooseMaterials() {
    home->ToBlacksmithEquipCompositeMaterialSelect(equipCompositeData);
}

void HomeBlacksmithEquipComposite::SetMaterial() {
    const engine::Action select = engine::Bind(this, &HomeBlacksmithEquipComposite::ChooseMaterials);
    const engine::Action selectLong = engine::Bind(this, [select] {
        if (!UserDataContainer::Instance()->IsTutorialSequencing()) select();
    });
    const std::size_t count = std::min<std::size_t>(compositeDefine.SelectableMax, mostCells);
    while (materialIconObjects.size() < count) {
        materialIconObjects.push_back(engine::Instantiate(baseMaterialItem.Get(), materialIconRoot->Object()));
        materialIconObjects.back()->Object()->SetActive(true);
        materialIconObjects.back()->Init(home, itemIconResource, select, selectLong);
    }
    const auto& pieces = equipCompositeData->CostEquipments();
    auto stone = equipCompositeData->AbrasiveDatas().begin();
    for (std::size_t i = 0; i < materialIconObjects.size(); ++i) {
        CompositeMaterialItem& cell = *materialIconObjects[i];
        if (i < pieces.size()) {
            cell.SetupEquip(pieces[i].iID, pieces[i].syLV, static_cast<RewardCategory>(equipGroup));  // counted alike
        } else if (stone != equipCompositeData->AbrasiveDatas().end()) {
            cell.SetupItem(stone->first, stone->second, RewardCategory::Special);
            ++stone;
        } else {
            cell.SetEmpty();
        }
    }
}

void HomeBlacksmithEquipComposite::SetExcuteButton(std::uint32_t requireGold) {
    if (!SetPrice(*priceValue, *excuteBtn, IsTutorial() ? 0 : requireGold)) return;
    if (equipCompositeData->IsSelectedMaterial())
        SetWorkButton(*excuteBtn, "Msg_Blacksmith_10011400", 40, engine::Bind(this, [this] { ButtonExcute(0); }));
    else
        SetWorkButton(*excuteBtn, "Msg_Blacksmith_10011500", 30,
                      engine::Bind(this, &HomeBlacksmithEquipComposite::ChooseMaterials));
}

void HomeBlacksmithEquipComposite::Reset() {
    Show(equipCompositeData->Clear(*home->TableContainer(), compositeDefine, coLvMax));
}

/// What would go is rare, was improved, or is in use: a question for each.
void HomeBlacksmithEquipComposite::ButtonExcute(std::size_t question) {
    const EquipCompositeData& data = *equipCompositeData;
    const bool isUsed =
        std::ranges::any_of(data.CostEquipments(), [this](const auto& piece) { return use.IsUsed(piece.eAid); });
    const struct {
        bool isAsked;
        const char *ofWeapons, *ofOthers;
    } questions[] = {{data.IsCostEquipRarity(), "Msg_Blacksmith_10013000", "Msg_Blacksmith_10019400"},
                     {data.IsCostEquipUpgrade(), "Msg_Blacksmith_10013100", "Msg_Blacksmith_10019300"},
                     {isUsed, "Msg_Blacksmith_10013300", "Msg_Blacksmith_10019500"}};
    while (question < std::size(questions) && !questions[question].isAsked) ++question;
    if (question == std::size(questions)) return ExcuteCompositeApi();
    AskToGoOn("Msg_Blacksmith_10012900",
              equipGroup == EquipGroup::Weapon ? questions[question].ofWeapons : questions[question].ofOthers,
              engine::Bind(this, [this, question] { ButtonExcute(question + 1); }));
}

void HomeBlacksmithEquipComposite::ExcuteCompositeApi() {
    using WebApi::Equipment::EquipmentCompositeResponse;
    const EquipCompositeData before = *equipCompositeData;
    std::vector<std::int64_t> pieces;
    std::vector<std::uint32_t> stones, counts;
    for (const auto& piece : before.CostEquipments()) pieces.push_back(piece.eAid);
    for (const auto& [id, count] : before.AbrasiveDatas()) {
        stones.push_back(id);
        counts.push_back(count);
    }
    composite.SendAndStore<EquipmentCompositeResponse>(
        this,
        [&](auto received, auto failed) {
            WebApi::Equipment::Composite(
                before.BaseEquip().eAid, pieces, stones, counts, IsTutorial() ? 1 : 0, received, failed);
        },
        [this, before](const EquipmentCompositeResponse* answer) {
            if (!answer) return;
            auto base = before.BaseEquip();
            base.iID = answer->compositeResult.iID;
            base.coExp = answer->compositeResult.coExp;
            base.coLV = answer->compositeResult.coLV;
            equipCompositeData->SetBaseEquipment(base);
            LeaveForForge();
            home->ToBlacksmithEquipCompositeEffect(before, answer->compositeResult.success);
        });
}

void HomeBlacksmithEquipComposite::Finish(SceneHome*) { HideScreen(); }
