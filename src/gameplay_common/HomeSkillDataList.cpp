#include "gameplay_common/HomeSkillDataList.h"

#include "battle/menus/SkillListItem.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/TableContainer.h"
#include "ui/HomeUIDialog.h"

REGISTER_TEMPLATE("UI/Home/HomeSkillDataListObj", HomeSkillDataList)

const char* HomeSkillDataList::PlaceName(Ostravins::SkillPlaceType placeType) {
    constexpr const char* names[] = {"Msg_MyRoom_10013300", "Msg_MyRoom_10013301", "Msg_MyRoom_10013302",
                                     "Msg_MyRoom_10013400", "Msg_MyRoom_10013500"};
    const auto place = static_cast<std::size_t>(placeType);
    return place < std::size(names) ? names[place] : "";
}

void HomeSkillDataList::Set(TableContainer& container, const std::shared_ptr<SpriteScriptableObject>& skillIconSprite,
                            Ostravins::SkillPlaceType placeType, Ostravins::SkillKind skillKind,
                            const std::vector<Skill>& skills, const SkillListItem* baseSkillIcon,
                            HomeUIDialog* uiDialog) {
    title->SetText(MessageText(PlaceName(placeType)));
    skillCountFixedText->SetText(MessageText("Msg_MyRoom_10013600"));
    skillCount->SetText(std::to_string(skills.size()));
    while (skillIconList.size() < skills.size())
        skillIconList.emplace_back(engine::Instantiate(baseSkillIcon, iconFieldRect->Object()));
    for (std::size_t i = 0; i < skillIconList.size(); ++i) {
        SkillListItem& icon = *skillIconList[i];
        icon.Object()->SetActive(i < skills.size());
        if (i >= skills.size()) continue;
        const Skill& skill = skills[i];
        icon.SetSkill(container, skill.sID, skill.sLV, skillKind, skillIconSprite, false);
        icon.SetPushButton(engine::Bind(this, [tables = engine::Ref(&container), skillIconSprite,
                                               dialog = engine::Ref(uiDialog), id = skill.sID, lv = skill.sLV] {
            dialog->OpenSkillDetailDialog(*tables, skillIconSprite, id, lv, nullptr, HomeUIDialog::Duration);
        }));
    }
}
