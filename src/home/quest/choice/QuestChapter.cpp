#include "home/quest/choice/QuestChapter.h"

#include <algorithm>

#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "webapi/SocialRecords.h"

using Ostravins::Master::QuestBattleList;

std::vector<QuestChapter> QuestChapter::Sort(const engine::List<Ostravins::WebApi::Container::QuestBody>& bodies,
                                             const TableContainer& tables) {
    std::vector<QuestChapter> chapters;
    const auto find = [&](std::uint32_t id) { return std::ranges::find(chapters, id, &QuestChapter::Id); };
    for (const auto& body : bodies) {
        const QuestData::Ptr quest = QuestData::CreateQuestData(body, tables);
        if (!quest) continue;
        const bool isFirstEmergency =
            quest->Type == Ostravins::QuestType::Emergency && quest->IsNew && find(Emergency) == chapters.end();
        const std::uint32_t id = isFirstEmergency ? Emergency : quest->Chapter;
        auto chapter = find(id);
        if (chapter == chapters.end()) chapter = chapters.insert(chapter, QuestChapter{.Id = id});
        chapter->Quests.push_back(quest);
    }
    std::ranges::sort(chapters, std::greater(), &QuestChapter::Id);

    // Quests that go away once they are won don't have to be won for the mark, though they count for it.
    const auto rows = tables.All<QuestBattleList>();
    for (QuestChapter& chapter : chapters) {
        const auto lasting = std::ranges::count_if(
            rows, [&](const QuestBattleList& row) { return row.Chapter == chapter.Id && row.EraseClearQuests == 0; });
        chapter.IsCleared = std::ranges::count(chapter.Quests, false, &QuestData::IsNew) >= lasting;
    }
    return chapters;
}
