/*
 * Joins the medal table with the medals a player has, lists them, and lets him take a waiting
 * reward in a dialog. MakeMedalDatas builds one entry per table row, and both the items and the
 * dialog read these entries. A tap notes the index in shownMedal, which the reward call then uses
 * to find the medal. When the server has answered, the entry is changed first, then the items and
 * the dialog follow.
 */
#include "social/profile/ProfileMedalsList.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/HomeShare.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/FlipButton.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/ResultAnim.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/WidgetSound.h"
#include "webapi/Home.h"

REGISTER_TEMPLATE("UI/Home/ProfileMedalItem", ProfileMedalItem)
REGISTER_COMPONENT(ProfileMedalDialog)
REGISTER_COMPONENT(ProfileMedalsList)

using namespace Ostravins;

// --- a medal in the list

void ProfileMedalItem::UpdateView(const ProfileMedalsList::MedalData& medal, AnimSynchroManager& glows) {
    nameText->SetText(medal.Name);
    icon->sprite = medal.Sprite;
    icon->material = medal.Material;
    untakenText->SetText(MessageText("Msg_Guild_10024200"));
    untakenText->Object()->SetActive(medal.isUntaken);
    effAnimation->Object()->SetActive(medal.isUntaken);
    // An item may have shown another medal before, so the glow has to be stopped as well as
    // started.
    if (medal.isUntaken) glows.Play(effAnimation);
    else glows.Stop(effAnimation);
}

void ProfileMedalItem::SetTap(engine::Action action) {
    // The binding below calls the action unchecked, so a button without one must stay disabled.
    button->SetEnabled(static_cast<bool>(action));
    button->Setup(engine::Bind(this, [action] { action(); }));
}

// --- in full

void ProfileMedalDialog::Init(engine::Action take) {
    // Made once and kept, since Init may run again on the same dialog. Setup uses the icon without
    // a check, so Init has to come first.
    if (!rewardIcon)
        rewardIcon =
            engine::Resources::Load<engine::Template>("UI/Item/ItemSetIcon")->Make<itemSetIcon>(rewardIconRoot);
    rewardText->SetText(MessageText("Msg_Guild_10024201"));
    takeButton->SetButtonText(MessageText("Msg_Public_10013801"));
    takeCallback = std::move(take);
    takeButton->Setup(engine::Bind(this, &ProfileMedalDialog::TakeBtnCallback));
    closeButton->SetButtonText(MessageText("Msg_Public_10001700"));
    closeButton->Setup(engine::Bind(this, &ProfileMedalDialog::Close));
}

void ProfileMedalDialog::TakeBtnCallback() {
    // Disabled before the call goes out, so that a second tap can't ask for the same reward while
    // the answer is pending. Setup enables it again.
    OstravinsSystemUtil::SetButtonEnabled(*takeButton, false);
    takeCallback();
}

void ProfileMedalDialog::Setup(const SceneHome* home, const ProfileMedalsList::MedalData& medal) {
    // A medal not yet won gets a title of its own here, not the placeholder name that the list
    // shows.
    titleText->SetText(medal.isCleared ? medal.Name : MessageText("Msg_Guild_10031600"));
    icon->sprite = medal.Sprite;
    icon->material = medal.Material;
    descText->SetText(medal.Desc);
    rewardIcon->SetIcon(home, medal.ItemSet);
    // The number is read back from the icon, so this has to follow SetIcon.
    valueText->SetText(MessageText("Msg_Public_10011900", rewardIcon->GetNum()));
    // A stamp still waiting from the medal shown before would otherwise appear on this one and
    // hide its take button. The scale is reset next because a stopped tween may leave it anywhere
    // between 2 and 1.
    engine::Stop(stamping);
    takedIcon->Object()->SetLocalScale({1, 1, 1});
    // The stamp and the take button exclude each other: a waiting reward shows the button, a taken
    // one the stamp, and a medal not won neither.
    takedIcon->Object()->SetActive(medal.isCleared && !medal.isUntaken);
    takeButton->Object()->SetActive(medal.isUntaken);
    OstravinsSystemUtil::SetButtonEnabled(*takeButton, true);
    effAnim->Object()->SetActive(medal.isCleared);
    if (medal.isCleared) effAnim->StartAnim(false);
}

void ProfileMedalDialog::UpdateView() {
    constexpr float delay = 0.5f, duration = 0.2f;
    // The stamp starts at double size and, after a delay of 0.5, shrinks to normal within 0.2, so
    // it rests at 0.7. The disabled take button makes way for it in the start callback.
    takedIcon->Object()->SetLocalScale({2, 2, 1});
    stamping = engine::Play(
        engine::Scale(takedIcon->Object(), {1, 1, 1}, duration).Delay(delay).OnStart(engine::Bind(this, [this] {
            constexpr std::uint32_t stampSound = 1100750;
            Quon::UI::PlayWidgetSound(stampSound, GameSound::PlayerType::Home);
            takedIcon->Object()->SetActive(true);
            takeButton->Object()->SetActive(false);
        })));
}

// --- all of them

const WebApi::Container::Medal* ProfileMedalsList::FindApiMedalData(const Medals& userMedals, std::uint32_t id) {
    // The pointer leads into userMedals and is valid only as long as that list is left unchanged.
    const auto own = std::ranges::find(userMedals, id, &WebApi::Container::Medal::mdID);
    return own == userMedals.end() ? nullptr : &*own;
}

std::vector<ProfileMedalsList::MedalData> ProfileMedalsList::MakeMedalDatas(
    const TableContainer& container, const Medals& userMedals, const std::shared_ptr<SpriteScriptableObject>& icons) {
    constexpr const char* unknownIconName = "kx_common_icon_award_10035";
    // The values are the server's numbers for mdState, so their order must not change.
    enum State : std::uint32_t { Rewarded, Waiting, Missed, RewardedToo };
    std::vector<Master::MedalList> rows = container.All<Master::MedalList>();
    // Stable, so rows with the same SortNo keep their order from the table.
    std::ranges::stable_sort(rows, {}, &Master::MedalList::SortNo);
    std::vector<ProfileMedalsList::MedalData> medals;
    for (const Master::MedalList& row : rows) {
        const WebApi::Container::Medal* own = FindApiMedalData(userMedals, row.ID);
        // A medal missing from the user's list counts as Missed. State 1 gives cleared and
        // untaken, 0 and 3 give cleared only, and 2 or an unknown number gives neither.
        const std::uint32_t state = own ? own->mdState : std::uint32_t{Missed};
        ProfileMedalsList::MedalData medal{
            .MedalID = row.ID,
            .isCleared = state == Rewarded || state == Waiting || state == RewardedToo,
            .isUntaken = state == Waiting};
        medal.Name = medal.isCleared ? OstravinsAccessorUtil::GetMessage(row.MsgNameId, *container.MedalNameAccessor())
                                     : MessageText("Msg_Guild_10024101");
        medal.Desc = medal.isCleared ? OstravinsAccessorUtil::GetMessage(row.MsgDescId, *container.MedalDescAccessor())
                                     : MessageText("Msg_Guild_10031700");
        // A medal not won gets the common unknown icon, so its picture gives away no more than its
        // name.
        const std::string icon =
            medal.isCleared ? row.IconValue(container.Sheet<Master::MedalList>()) : std::string(unknownIconName);
        if (icons) icons->GetSpriteAndMaterial(icon, medal.Sprite, medal.Material);
        // Looked up for medals not won, too, so the dialog can show what they would bring.
        container.Find(row.ItemSetId, medal.ItemSet);
        medals.push_back(std::move(medal));
    }
    return medals;
}

void ProfileMedalsList::Init(const TableContainer& container, const Medals& userMedals,
                             const std::shared_ptr<SpriteScriptableObject>& icons, SceneHome* town) {
    home = town;
    titleText->SetText(MessageText("Msg_Guild_10024100"));
    medalDatas = MakeMedalDatas(container, userMedals, icons);
    if (!home)  // whoever else looks on has no reward to take
        for (ProfileMedalsList::MedalData& medal : medalDatas) medal.isUntaken = false;
    scrollList->Fill<ProfileMedalItem>(
        *engine::Resources::Load<engine::Template>("UI/Home/ProfileMedalItem"), static_cast<int>(medalDatas.size()),
        engine::Bind(this, [this](ProfileMedalItem& item, int index) {
            // The index is copied into the tap action and stays right because medalDatas keeps its
            // order and size until the next Init.
            const auto at = static_cast<std::size_t>(index);
            item.UpdateView(medalDatas[at], effAnimSynchroManager);
            // Without a town the action is null, which makes SetTap disable the button, so the
            // dialog can't be opened from the list.
            item.SetTap(home ? engine::Action(engine::Bind(this, [this, at] { OnItemTap(at); })) : nullptr);
        }));
    dialog->Init(engine::Bind(this, &ProfileMedalsList::CallGetRewardApi));
    dialog->Hide();
}

void ProfileMedalsList::OnItemTap(std::size_t index) {
    shownMedal = index;
    dialog->Setup(home, medalDatas[index]);
    dialog->Open();
}

void ProfileMedalsList::UpdateAllItemView() {
    for (const auto& item : scrollList->ScrollItems()) item->Refresh();
}

void ProfileMedalsList::CallGetRewardApi() {
    using Answer = WebApi::Home::HomeMedalRewardResponse;
    // The ID is copied when the request is made, so a later tap on another medal doesn't change
    // what is asked for.
    reward.SendAndStore<Answer>(
        this,
        [id = medalDatas[shownMedal].MedalID](auto received, auto failed) {
            WebApi::Home::MedalReward(id, received, failed);
        },
        [this](const Answer* answer) {
            if (!answer) return;
            ProfileMedalsList::MedalData& medal = medalDatas[shownMedal];
            // Has to be cleared before the refresh, because the items take their look from this
            // entry.
            medal.isUntaken = false;
            UpdateAllItemView();
            dialog->UpdateView();
        });
}
