// Tips, the stories that were read, and what people of the town say.

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "gameplay_common/ServerCall.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/QuestRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableContainer.h"
#include "masterdata/TableDefines.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

namespace Ostravins {

using Database::ClientDatabase;
using namespace WebApi;

namespace {

template <class Row>
auto Sheet(std::uint32_t id) {
    auto* sheets = Quon::MasterManager::Instance()->Current();
    return sheets ? sheets->GetAccessor<Row>(id) : nullptr;
}

engine::List<Container::Story> Stories() {
    engine::List<Container::Story> stories{};
    ClientDatabase::MyAccount()->GetStories(stories);
    return stories;
}

/// The story counts as read from now on. The lock that it takes ends with the answer, whatever that is.
void SetRead(std::uint32_t storyId) {
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::ConnectingImage);
    ServerCall::AskAndStore<Player::PlayerSetReadResponse>(
        AppDelegator::Instance(), [&](auto received, auto failed) { Player::SetRead(storyId, received, failed); },
        [lock](const auto*) { lock->Release(); });
}

}  // namespace

Master::TipsGuide OstravinsSystemUtil::GetTipsGuide(TipsGuideCategory category) {
    const auto sheet = Sheet<Master::TipsGuide>(TableDefines::TipsGuideCrc32);
    Master::TipsGuide row;
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i)
        if (row.Category == static_cast<std::uint8_t>(category)) return row;
    return {};
}

void OstravinsSystemUtil::TipsInfo(TipsGuideCategory category) {
    CommonUI::Instance()->OpenWindowModeTips(GetTipsGuide(category).TipsID, nullptr);
}

void OstravinsSystemUtil::TutorialTips(TipsGuideCategory category, const TableContainer& tables) {
    const Master::TipsGuide guide = GetTipsGuide(category);
    Master::EventStory story;
    if (const auto& sheet = tables.EventStoryAccessor(); sheet && sheet->FindUInt32(guide.StoryID, story))
        TutorialTipsDisplay(guide.TipsID, story);
}

void OstravinsSystemUtil::TutorialTipsDisplay(std::uint32_t tipsID, const Master::EventStory& story) {
    if (!IsEventStoryCheck(story.EventID, story.Step)) return;
    CommonUI::Instance()->OpenWindowModeTips(
        tipsID, engine::Bind(AppDelegator::Instance(), [id = story.id] { SetRead(id); }));
}

bool OstravinsSystemUtil::IsAgreedChatTerms() {
    Config* config = AppDelegator::Instance()->ConfigInstance();
    if (config->IsAgreedChatTerms()) return true;
    const auto sheet = Sheet<Master::EventStory>(TableDefines::EventStoryCrc32);
    Master::EventStory story;
    if (!sheet || !sheet->FindUInt32(ChatTermsEventStoryId, story) || IsEventStoryCheck(story.EventID, story.Step))
        return false;
    config->SetIsAgreedChatTerms(true);
    return true;
}

bool OstravinsSystemUtil::IsFacilityFirstADV(const TableContainer& tables, FacilityAdvType type) {
    const auto& sheet = tables.EventStoryAccessor();
    Master::EventStory story;
    for (int i = 0; sheet && sheet->GetRow(i, story); ++i) {
        if (story.AdvScenarioID != static_cast<std::uint32_t>(type)) continue;
        if (!IsEventStoryCheck(story.EventID, story.Step)) return false;
        SetRead(story.id);
        return true;
    }
    return false;
}

bool OstravinsSystemUtil::IsEventStoryCheck(std::uint32_t eventID, std::uint8_t step) {
    return std::ranges::none_of(
        Stories(), [&](const auto& story) { return story.evID == eventID && (story.steps >> (step % 32) & 1); });
}

bool OstravinsSystemUtil::IsOnEventStoryStep(std::uint32_t esID, const List<Container::Story>& stories) {
    const auto story = std::ranges::find(stories, esID >> 16, &Container::Story::evID);
    return story != stories.end() && (story->steps >> (esID & 0xF) & 1);
}

bool OstravinsSystemUtil::IsEventQuestOpen() {
    constexpr std::uint8_t event = 12;
    const std::int64_t now = engine::Clock::ToLocalTicks(AppDelegator::Instance()->ServerTime());
    const auto sheet = Sheet<Master::QuestBattleList>(TableDefines::QuestBattleListCrc32);
    Master::QuestBattleList quest;
    for (int i = 0; sheet && sheet->GetRow(i, quest); ++i)
        if (quest.QuestType == event && GetUtcTime(quest.StartTime) <= now && now <= GetUtcTime(quest.EndTime))
            return true;
    return false;
}

void OstravinsSystemUtil::GetNpcTalkVoice(NpcType npc, NpcTalkScene scene, std::uint32_t& voiceReqNo,
                                          std::string& talkText) {
    voiceReqNo = 0;
    talkText.clear();
    const auto sheet = Sheet<Master::NpcTalkVoiceSetting>(TableDefines::NpcTalkVoiceSettingCrc32);
    const auto events = Sheet<Master::EventStory>(TableDefines::EventStoryCrc32);
    std::vector<Master::NpcTalkVoiceSetting> ofStories, general;
    Master::NpcTalkVoiceSetting row;
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i) {
        if (row.NpcType != static_cast<std::uint8_t>(npc) || row.TalkScene != static_cast<std::uint8_t>(scene))
            continue;
        if (row.EventID != 0) ofStories.push_back(row);
        else if (row.Condition != 1 || IsEventQuestOpen()) general.push_back(row);
    }
    const auto say = [&](const Master::NpcTalkVoiceSetting& line) {
        voiceReqNo = line.SoundReqNo;
        talkText = GameMessageUtil::GetNpcMessage(line.MessageId);
    };
    std::ranges::stable_sort(ofStories, std::greater(), &Master::NpcTalkVoiceSetting::Priority);
    for (const auto& line : ofStories) {
        Master::EventStory story;
        if (events && events->FindUInt32(line.EventID, story) && !IsEventStoryCheck(story.EventID, story.Step))
            return say(line);
    }
    std::uint32_t sum = 0;
    for (const auto& line : general) sum += line.Rate;
    if (sum == 0) return;
    std::uint32_t drawn = engine::RandomNumber() % sum;
    for (const auto& line : general) {
        if (drawn < line.Rate) return say(line);
        drawn -= line.Rate;
    }
}

}  // namespace Ostravins
