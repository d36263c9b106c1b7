/*
 * Shows the maps of one area as a row of difficulty toggles and the details of the chosen map
 * beside them. Setup copies the area, fills the toggles by index and chooses the first open map
 * itself. A touch comes through the toggle's listener to OnSelectDefficulty, which also plays a
 * sound. Both ways meet in SetupDifficulty, which keeps the chosen index that GetSelectMapData
 * later reads.
 */
#include "home/world/HomeWorldAreaPanel.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "home/top/HomeAllWorldCampaignInfo.h"
#include "ui/ChangeSpriteImage.h"

REGISTER_COMPONENT(HomeWorldMapToggle)
REGISTER_COMPONENT(HomeWorldAreaPanel)

// --- a difficulty

void HomeWorldMapToggle::Init(engine::ToggleGroup* group, engine::Action onSelect) {
    difficultyLabel->SetText(MessageText("Msg_Guild_10017900"));
    levelLabel->SetText(MessageText("Msg_Guild_10018000"));
    toggle->SetGroup(group);
    // The listener also hears a toggle being switched off. That half is ignored, or the toggle
    // being left would select its own map again.
    toggle->OnValueChanged().Add(engine::Bind(this, [onSelect](bool isOn) {
        if (isOn) onSelect();
    }));
}

void HomeWorldMapToggle::Setup(const WorldMapData& map) {
    openRoot->SetActive(map.IsOpen);
    lockRoot->SetActive(!map.IsOpen);
    toggle->interactable = map.IsOpen;
    lockText->SetText(map.ReleaseMsg);
    image->SetSprite(map.BtnSprite);
    nameText->SetText(map.Name);
    levelText->SetText(MessageText("Msg_Guild_10032000", map.MinLevel, map.MaxLevel));
    stars->SetText(StarsText(map.Difficulty));
    const auto* campaign = map.RunningCampaign();
    campaignRoot->SetActive(campaign);
    // Without a running campaign there is nothing to read, so the pointer is tested before its
    // type and name are used.
    if (!campaign) return;
    // Campaign types count from 1 and the pictures from 0: type 3 takes picture 2.
    campaignBg->SetImageSprite(campaign->Type - 1);
    campaignText->SetText(campaign->Name);
}

void HomeWorldMapToggle::Select() { toggle->SetIsOnQuietly(true); }
void HomeWorldMapToggle::NotSelect() { toggle->SetIsOnQuietly(false); }

// --- the area

void HomeWorldAreaPanel::Init() {
    // The depth is captured by value, so every toggle keeps its own index after the loop has
    // ended.
    for (std::size_t depth = 0; depth < toggles.size(); ++depth)
        toggles[depth]->Init(toggleGroup, engine::Bind(this, [this, depth] { OnSelectDefficulty(depth); }));
}

void HomeWorldAreaPanel::Setup(const WorldAreaData& area) {
    // The panel works on its own copy. Pointers given out by GetSelectMapData lead into it and
    // must not be kept across another Setup.
    areaData = area;
    const auto& maps = areaData.MapList;
    // The index of the first open map. Closed, open, open gives 1; if none is open it equals the
    // number of maps, which SetupDifficulty turns away.
    const auto first = static_cast<std::size_t>(std::ranges::find(maps, true, &WorldMapData::IsOpen) - maps.begin());
    for (std::size_t depth = 0; depth < toggles.size(); ++depth) {
        const bool isThere = depth < maps.size();
        toggles[depth]->Object()->SetActive(isThere);
        if (isThere) toggles[depth]->Setup(maps[depth]);
        toggles[depth]->NotSelect();
    }
    if (first < toggles.size()) toggles[first]->Select();
    SetupDifficulty(first);  // the same toggle may have been on for the area before
}

// The sound is requested here and not in SetupDifficulty, because Setup calls that one too without
// any touch. With no common sound player the choice still counts, silently.
void HomeWorldAreaPanel::OnSelectDefficulty(std::size_t depth) {
    using Ostravins::GameSound;
    constexpr std::uint32_t selectSound = 1100120;
    SetupDifficulty(depth);
    if (auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Common)) player->Request(selectSound);
}

void HomeWorldAreaPanel::SetupDifficulty(std::size_t depth) {
    if (depth >= areaData.MapList.size()) return;
    selectDifficultyDepth = depth;
    const WorldMapData& map = areaData.MapList[depth];
    mapImage->SetSprite(map.MapImageSprite);
    descText->SetText(map.Desc);
    SetupCampaign(map);
}

void HomeWorldAreaPanel::SetupCampaign(const WorldMapData& map) {
    constexpr int timeSize = 16;
    const auto* campaign = map.RunningCampaign();
    campaignRoot->SetActive(campaign);
    if (!campaign) return;
    campaignDescBg->SetImageSprite(campaign->Type - 1);
    campaignDescText->SetText(campaign->Desc);
    // The end date is kept as Unix time and is converted to the scale of the server's clock before
    // the two are subtracted. The rest turns negative once the end has passed.
    const std::int64_t rest =
        Quon::TimeBase::GetDateTimeFromUnixTime(campaign->EndDate) - AppDelegator::Instance()->ServerTime();
    campaignDateText->Object()->SetActive(HomeAllWorldCampaignObject::IsEndInSight(rest));
    campaignDateText->SetText(
        MessageText("Msg_Guild_10018200", timeSize, GameMessageUtil::GetWorldCampaignRestTime(rest)));
}

const HomeWorldAreaPanel::WorldMapData* HomeWorldAreaPanel::GetSelectMapData() const {
    return selectDifficultyDepth < areaData.MapList.size() ? &areaData.MapList[selectDifficultyDepth] : nullptr;
}
