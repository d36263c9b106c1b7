/*
 * Fills and drives a two-page view of the player's current job: a status page and a list of either
 * active or passive skills. SetStatusDialog lays the current deck over the account's data, writes
 * the status page from it and gathers both skill lists, which SkillOpen later only reads. Both
 * pages sit under one object, so going from one to the other closes the first without a callback
 * and leaves that object active. Init must come first, because the pages are filled through the
 * scene it stores.
 */
#include "social/profile/UserStatusDetailDialog.h"

#include <algorithm>

#include "battle/actors/ActorParamContainer.h"
#include "battle/players/AvatarPicture.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Assets.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/ElementUI.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/HomeSkillDetailItem.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ParameterUI.h"
#include "home/myroom/SubEquipManager.h"
#include "home/town/SceneHome.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "social/profile/HomeUserEquipments.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/UIScrollRectEx.h"
#include "webapi/ClientDatabase.h"

// SkillOpen loads the second of these names to make its lists, so the name must change in both
// places together.
REGISTER_TEMPLATE("UI/Home/UserStatusDetailDialog", UserStatusDetailDialog)
REGISTER_TEMPLATE("UI/Home/SkillDetailListItemObj", SkillDetailListItem)

using namespace Ostravins;
using Database::ClientDatabase;
using WebApi::Container::UserData;

namespace {

std::shared_ptr<engine::Template> Load(const char* name) { return engine::Resources::Load<engine::Template>(name); }

/// The player as others will see him once the server knows this deck.
UserData Dressed(const DeckManager& decks) {
    // Starts from the account's own data, so whatever the deck doesn't overwrite below stays as
    // the account has it.
    UserData user;
    ClientDatabase::MyAccount()->GetMyUserData(user);
    engine::List<std::uint32_t>* const slots[] = {
        &user.slot1, &user.slot2, &user.slot3, &user.slot4, &user.ac1, &user.ac2, &user.ac3};
    // Worn pieces are matched to slots by position: the first four go to slot1 to slot4, the next
    // three to ac1 to ac3. The smaller of the two sizes bounds the loop, so a shorter or longer
    // deck list is harmless. The four numbers go in the order in which UserSlot reads them back.
    const auto& worn = decks.GetCurrentDeckEquip();
    for (std::size_t i = 0; i < std::min(std::size(slots), worn.size()); ++i)
        *slots[i] = {worn[i].iID, worn[i].eLV, worn[i].syLV, worn[i].coLV};
    engine::List<std::uint32_t>* const runes[] = {&user.srunes1, &user.srunes2, &user.srunes3, &user.srunes4};
    // All four are cleared first because the deck lists runes by slot number and may leave some
    // out; without this the account's old runes would show in those slots.
    for (engine::List<std::uint32_t>* none : runes) *none = engine::Absent;
    // Slots count from 1, so slot 3 fills srunes3 at index 2. A slot of 0 or above 4 is passed
    // over.
    for (const auto& set : decks.GetCurrentDeckSrune())
        if (set.slot >= 1 && set.slot <= std::size(runes))
            *runes[set.slot - 1] = ClientDatabase::MyAccount()->GetSkillRuneIds(set);
    user.jID = decks.Job().jID;
    user.jLV = decks.Job().jLV;
    return user;
}

// Adds up the skills of all places: places holding 2, 0 and 3 skills give 5. SkillOpen takes a sum
// of 0 as the sign to show its no-data text.
std::size_t Count(const ProfileSkillList::Places& places) {
    std::size_t count = 0;
    for (const auto& place : places) count += place.size();
    return count;
}

}  // namespace

// --- skills from one place

void SkillDetailListItem::Set(const SceneHome& home, SkillPlaceType placeType, SkillKind skillKind,
                              const std::vector<ProfileSkillList::Skill>& skills) {
    title->SetText(MessageText(HomeSkillDataList::PlaceName(placeType)) + ": " + std::to_string(skills.size()));
    const auto row = Load("UI/Home/HomeSkillDetailListItem");
    // Rows are only ever added and then used again. After 5 skills a call with 3 makes no new row,
    // fills the first three and hides the other two.
    while (skillDetailListItem.size() < skills.size())
        skillDetailListItem.emplace_back(row->Make<HomeSkillDetailItem>(Object()));
    for (std::size_t i = 0; i < skillDetailListItem.size(); ++i) {
        skillDetailListItem[i]->Object()->SetActive(i < skills.size());
        if (i < skills.size())
            skillDetailListItem[i]->Setup(*home.TableContainer(), skills[i].sID, skills[i].sLV, skillKind, false,
                                          home.SkillIconScriptable(), Load("UI/Home/HomeSkillListItemObj"));
    }
    rootSize->Apply();  // the window is as high as all of them
}

// --- the dialog

void UserStatusDetailDialog::Init(SceneHome* homeScene) {
    home = homeScene;
    // Everything starts hidden; StatusOpen is what activates the object again.
    Object()->SetActive(false);
    statusDialogRect->SetActive(false);
    skillDialogRect->SetActive(false);
    equipmentParamater->Init(*Load("UI/Home/SkillRuneSlotUI"));
    const auto setup = [this](FlipButton* button, auto action) { button->Setup(engine::Bind(this, action)); };
    setup(activeBtn, [this] { SkillOpen(SkillKind::Active); });
    setup(passiveBtn, [this] { SkillOpen(SkillKind::Passive); });
    setup(statusCloseBtn, [this] { StatusClose(); });
    setup(skillCloseBtn, [this] { SkillClose(); });
    for (FlipButton* button : {statusCloseBtn.Get(), skillCloseBtn.Get()})
        button->SetButtonText(MessageText("Msg_Public_10001700"));
    spName->SetText(MessageText("Msg_Guild_10030000"));
    subEquipName->SetText(MessageText("Msg_MyRoom_10011900"));
    totalParam->SetText(MessageText("Msg_Public_10001500"));
}

// Refills the whole status page and both skill lists. It opens nothing, so it can run before
// StatusOpen.
void UserStatusDetailDialog::SetStatusDialog() {
    DeckManager& decks = *home->DeckManager();
    const TableContainer& tables = *home->TableContainer();
    // Stays ahead of the reads of the deck's parameters and total further down.
    home->SetActorParameter();
    SetJob();
    const UserData user = Dressed(decks);
    equipmentParamater->SetEquipment(user, tables, home->EquipTypeIconScriptable(), true);
    const ActorParamContainer& parameters = decks.GetActorParameter(decks.Index());
    paramController->SetParmater(parameters, OstravinsSystemUtil::IsUseShield(tables, decks.GetCurrentDeckEquip()));
    // The result decides between two displays: the element display is shown if it is true,
    // otherwise it is hidden and the heading gets a colon and a message in its place.
    const bool isResistant = elemController->Set(parameters, false, true, true);
    elemController->Object()->SetActive(isResistant);
    elemText->SetText(
        MessageText("Msg_MyRoom_10011901") + (isResistant ? "" : ": " + MessageText("Msg_Public_10002800")));
    totalParamValue->SetText(
        GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, std::to_string(decks.GetTotalParameter())));
    // Fetched once for both kinds. Together with the dressed user it makes the skill lists follow
    // the same equipment and runes that the page shows.
    const auto learned = OstravinsSystemUtil::GetUserSkills();
    activeSkills = ProfileSkillList::Gather(tables, SkillKind::Active, user, learned, true);
    passiveSkills = ProfileSkillList::Gather(tables, SkillKind::Passive, user, learned, true);
    activeBtn->SetButtonText(MessageText("Msg_MyRoom_10012902", Count(activeSkills)));
    passiveBtn->SetButtonText(MessageText("Msg_MyRoom_10012903", Count(passiveSkills)));
}

void UserStatusDetailDialog::SetJob() {
    constexpr int levelSize = 18, nextSize = 14;
    constexpr std::uint32_t countSize = 22, allSize = 20;
    const TableContainer& tables = *home->TableContainer();
    const WebApi::Container::Job job = home->DeckManager()->Job();
    WebApi::Container::UserMain user;
    ClientDatabase::MyAccount()->GetUserMain(user);
    Master::JobList row{};
    tables.GetJobList(job.jID, row);
    OstravinsSystemUtil::SetJobIcon(*jobIcon, home->GetSpriteScriptable(SceneHome::IconType::JobIcon), tables, job.jID,
                                    static_cast<GenderType>(user.geID));
    face->Show(home->CreateMyAvatarData());
    jobName->SetText(MessageText(
        "Msg_Guild_10029800",
        OstravinsSystemUtil::GetDataName(tables, DataCategory::Job, row.NameMsgID, MsgAttribute::None), levelSize,
        job.jLV));
    spValue->SetText(MessageText("Msg_Public_10014300", job.sPoint));

    std::uint32_t gained = 0, needed = 0;
    OstravinsAccessorUtil::GetJobExp(row, job.jExp, tables, gained, needed);
    // A need of 0 means that there is nothing left to gain: the gauge is full and a fixed message
    // replaces the remainder. This also avoids dividing by zero. With 30 gained of 120 needed the
    // gauge stands at 0.25 and the text gets 90.
    expGauge->fillAmount = needed == 0 ? 1 : static_cast<float>(gained) / static_cast<float>(needed);
    nextExpText->SetText(needed == 0 ? MessageText("Msg_MyRoom_10001400")
                                     : MessageText("Msg_MyRoom_10011800", nextSize, needed - gained));

    const SubEquipManager& subEquips = *home->DeckManager()->GetCurrentSubEquipManager();
    subEquipNum->SetText(GameMessageUtil::GetFractionMessage(
        std::to_string(subEquips.GetSubEquipped()), countSize, std::to_string(subEquips.GetSubEquipAmount()), allSize));

    constexpr std::size_t accessory = 15;  // everybody wears them
    constexpr float dark = 0x32 / 255.0f;
    const auto marks = home->EquipTypeIconScriptable();
    for (std::size_t kind = 0; kind < compatibilityImages.size(); ++kind) {
        engine::Image& mark = *compatibilityImages[kind];
        // Bit number kind of EquipmentType tells whether the job can use that kind: with binary
        // 1001, kinds 0 and 3 are bright and the others below 15 dark. Kinds from 15 on are
        // accepted before the shift is made, so it never goes beyond 14.
        const bool isUsable = kind >= accessory || (row.EquipmentType >> kind & 1) != 0;
        // The sprite already in the image serves as the key: it is replaced by the one of the same
        // name from the scene's icons. An image without a sprite is only coloured.
        if (mark.sprite) mark.SetSprite(marks->GetSprite(mark.sprite->Name()));
        mark.color = isUsable ? engine::Vec4(1) : engine::Vec4(dark, dark, dark, 1);
    }
}

// --- its pages

void UserStatusDetailDialog::StatusOpen() {
    statusWindow.OpenOver(statusDialogRect, statusDialogRect, engine::Bind(this, &UserStatusDetailDialog::StatusClose));
    Object()->SetActive(true);
}
void UserStatusDetailDialog::StatusClose() {
    // The callback asks IsOpen when it runs instead of simply switching the object off, so the
    // object stays active if either window is open by then.
    statusWindow.Close(engine::Bind(this, [this] { Object()->SetActive(IsOpen()); }));
}

void UserStatusDetailDialog::SkillOpen(SkillKind kind) {
    const bool isActive = kind == SkillKind::Active;
    // These are the lists from the last SetStatusDialog; nothing is gathered here.
    const ProfileSkillList::Places& places = isActive ? activeSkills : passiveSkills;
    skillDialogTitle->SetText(MessageText(isActive ? "Msg_MyRoom_10019400" : "Msg_MyRoom_10019500"));
    skillNotDataText->SetText(MessageText(isActive ? "Msg_MyRoom_10020100" : "Msg_MyRoom_10020200"));
    skillNotDataText->Object()->SetActive(Count(places) == 0);
    for (std::size_t i = 0; i < places.size(); ++i) {
        auto& list = skillDetailList[i];
        // Made at the first opening and kept. Both kinds share these items, so opening the passive
        // skills refills what the active ones used. The index is also the place type, which ties
        // the order of the array to that enumeration.
        if (!list) list = Load("UI/Home/SkillDetailListItemObj")->Make<SkillDetailListItem>(content->Object());
        list->Object()->SetActive(!places[i].empty());
        list->Set(*home, static_cast<SkillPlaceType>(i), kind, places[i]);
    }
    constexpr float lowest = 460, highest = 1200, aroundList = 190;
    // Measured only after all lists are filled and sized. A content height of 100 gives 290,
    // raised to 460; 500 gives 690; 1100 gives 1290, cut to 1200, and the rest has to be scrolled
    // to.
    const float listHeight = engine::PreferredSize(*content->Object()).y;
    skillDialogRect->SetSizeDelta(
        {skillDialogRect->SizeDelta().x, std::clamp(listHeight + aroundList, lowest, highest)});
    // No callback here, unlike in StatusClose: the object above both windows must stay active for
    // the skill window.
    statusWindow.Close(nullptr);
    skillWindow.OpenOver(skillDialogRect, skillDialogRect, engine::Bind(this, &UserStatusDetailDialog::SkillClose));
    // One scroll rect serves both kinds, so its position is set anew at each opening.
    skillScrollRect->SetNormalized({0, 1});
}
// Leads back to the status page and not out of the dialog, with the texts that page already had.
void UserStatusDetailDialog::SkillClose() {
    skillWindow.Close(nullptr);
    StatusOpen();
}
