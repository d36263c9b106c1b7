#include "home/quest/choice/HomeQuestChapter.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "engine/Tween.h"
#include "gameplay_common/MessageText.h"
#include "home/hall/HomeTopBackground.h"
#include "home/quest/choice/HomeQuestChapterListItem.h"
#include "home/town/SceneHome.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/InputMask.h"
#include "ui/LimitedScrollList.h"
#include "ui/Tab.h"
#include "ui/UIScrollRectEx.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Quest.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestChapterSelect", HomeQuestChapterUI)

using Ostravins::QuestType;
using Ostravins::Database::ClientDatabase;
using Ostravins::Database::DBQuestGroup;

namespace {
constexpr const char *chapterRowName = "HomeQuestChapterListItem", *questRowName = "HomeQuestStageSelectListItem";
}

void HomeQuestChapterUI::SetData(Templates templates, Chapters shownChapters, std::shared_ptr<QuestChoice> made) {
    std::tie(chapterRow, questRow) = std::move(templates);
    allChapters = std::move(shownChapters);
    choice = std::move(made);
}

void HomeQuestChapterUI::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    Object()->SetActive(true);
    EnableBackground();
    noneText->SetText(MessageText("Msg_Guild_10033000"));
    const auto setTab = [this](BaseToggle& tab, const char* text, QuestType type) {
        Tab::Setup(
            tab, tabGroup, MessageText(text), choice->Type == type, engine::Bind(this, [this, type] { SetTab(type); }));
    };
    setTab(*grToggle, "Msg_Guild_10000702", QuestType::Main);
    setTab(*eventToggle, "Msg_Guild_10000703", QuestType::Event);
    ListSetup();
    SetSideInStartPosition();
}

void HomeQuestChapterUI::EnableBackground() const {
    if (auto* background = home->GetUIManager()->GetBackground<HomeTopBackground>()) background->BlackBoardActive(true);
}

void HomeQuestChapterUI::SetTab(QuestType type) {
    if (choice->Type == type) return;
    choice->Type = type;
    OutObjects(engine::Bind(this, [this] {
        SetOriginalPosition();
        scrollList->SetScrollPos(1);
        ListSetup();
        SetSideInStartPosition();
        InObjects(engine::Bind(this, &HomeQuestChapterUI::OpenOnlyChapter));
    }));
}

// --- the list

void HomeQuestChapterUI::ListSetup() {
    const bool isEvent = choice->Type == QuestType::Event;
    chapters.clear();
    for (const QuestChapter& chapter : *allChapters)
        if (isEvent ? chapter.IsEvent() : chapter.Id <= QuestChapter::Emergency) chapters.push_back(&chapter);
    noneText->Object()->SetActive(isEvent && chapters.empty());

    RemoveRightSideObjects(rows);
    scrollList->Fill<HomeQuestChapterListItem>(
        *chapterRow, static_cast<int>(chapters.size()), engine::Bind(this, &HomeQuestChapterUI::ShowRow));
    Unfold(nullptr);
    rows.clear();
    for (const auto& row : scrollList->ScrollItems())
        if (row->Object()->IsActiveSelf()) rows.push_back(row->Object());
    AddRightSideObjects(rows);
}

const QuestChapter& HomeQuestChapterUI::ChapterOf(const HomeQuestChapterListItem& row) const {
    return *chapters[static_cast<std::size_t>(row.ItemIndex())];
}

void HomeQuestChapterUI::ShowRow(HomeQuestChapterListItem& row, int) {
    row.Show(ChapterOf(row), home);
    row.SetOnSelect(engine::Bind(&row, [this, &row] { SelectChapter(row); }));
}

void HomeQuestChapterUI::UpdateLogic() {
    scrollList->UpdateLogic();
    if (choiceScroolItem) choiceScroolItem->SelectUpdate();
}

// --- one chapter open

void HomeQuestChapterUI::SelectChapter(HomeQuestChapterListItem& row) {
    if (const QuestChapter& chapter = ChapterOf(row); chapter.Id == QuestChapter::Emergency)
        return ChooseQuest(chapter.Quests.front());
    if (IsStageOpen()) ChapterListChangeInit(nullptr);
    else ChapterListChangeAnchor(row);
}

void HomeQuestChapterUI::ChapterListChangeAnchor(HomeQuestChapterListItem& row) {
    Unfold(&row);
    const float above = HasOnlyOne() ? scrollList->AnchoredPosition() - scrollList->GetItemPos(row.ItemIndex()).y : 0;
    row.OpenFrame(home, *questRow, ChapterOf(row), above, engine::Bind(this, &HomeQuestChapterUI::ChooseQuest));
    MoveRows(&row, nullptr);
}

void HomeQuestChapterUI::ChapterListChangeInit(engine::Action callback) {
    if (!IsStageOpen()) return;
    Unfold(nullptr);
    MoveRows(nullptr, std::move(callback));
}

/// An emergency stands above it, and stays there.
bool HomeQuestChapterUI::HasOnlyOne() const {
    return std::ranges::count_if(chapters, [](const auto* one) { return one->Id != QuestChapter::Emergency; }) == 1;
}

void HomeQuestChapterUI::Unfold(HomeQuestChapterListItem* row) {
    if (choiceScroolItem) choiceScroolItem->CloseFrame();
    choiceScroolItem = row;
    scrollList->ScrollRect()->vertical = !row;
}

void HomeQuestChapterUI::MoveRows(const HomeQuestChapterListItem* open, engine::Action callback) {
    const float top = scrollList->AnchoredPosition();
    const float up = open && !HasOnlyOne() ? top - scrollList->GetItemPos(open->ItemIndex()).y : 0;
    for (const auto& item : scrollList->ScrollItems()) {
        auto* row = static_cast<HomeQuestChapterListItem*>(item.Get());
        row->SetAside(open && row != open && !HasOnlyOne());
        engine::Vec2 place = scrollList->GetItemPos(row->ItemIndex());
        if (open) place.y += row->ItemIndex() > open->ItemIndex() ? -bottomValue : up;
        engine::Play(engine::MoveAnchored(row->Object(), place, tweenDuration));
    }
    auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
    engine::After(tweenDuration, engine::Bind(this, [lock, callback] {
                      lock->Release();
                      callback();
                  }));
}

void HomeQuestChapterUI::ChooseQuest(const QuestData::Ptr& quest) {
    if (!choice->IsFilterMode) return home->ToQuestDetail(quest, false);
    home->ReturnMultiQuestSelect(quest);
    ChapterListChangeInit(nullptr);
}

void HomeQuestChapterUI::OpenChapter(std::uint32_t id) {
    const auto chapter = std::ranges::find(chapters, id, &QuestChapter::Id);
    if (chapter == chapters.end()) return;
    const auto index = static_cast<int>(chapter - chapters.begin());
    const auto findRow = [&]() -> HomeQuestChapterListItem* {
        const auto row = std::ranges::find_if(
            scrollList->ScrollItems(), [&](const auto& item) { return item->ItemIndex() == index; });
        return row == scrollList->ScrollItems().end() ? nullptr : static_cast<HomeQuestChapterListItem*>(row->Get());
    };
    // Only chapters near those in view have a row.
    if (!findRow()) {
        scrollList->SetScrollPos(1 - static_cast<float>(index) / static_cast<float>(chapters.size() - 1));
        scrollList->UpdateLogic();
    }
    if (HomeQuestChapterListItem* row = findRow()) SelectChapter(*row);
}

void HomeQuestChapterUI::OpenOnlyChapter() {
    if (HasOnlyOne() && !IsStageOpen()) OpenChapter(chapters.back()->Id);
}

void HomeQuestChapterUI::StageSelectActive(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    EnableBackground();
    AddRightSideObjects(rows);
    SetSideInStartPosition();
}

// --- leaving

void HomeQuestChapterUI::StageBack() {
    const bool leaves = choice->IsBannerMode || HasOnlyOne();
    ChapterListChangeInit(leaves ? engine::Action(engine::Bind(home, &SceneHome::ReturnUILevel)) : nullptr);
}

void HomeQuestChapterUI::OnBackKey() { home->ReturnUILevel(); }

void HomeQuestChapterUI::Finish(SceneHome*) {
    SetOriginalPosition();
    RemoveRightSideObjects(rows);
    Object()->SetActive(false);
}

// --- the controller

HomeQuestChapterCtrl::HomeQuestChapterCtrl()
    : QuestScreenCtrl({.Place = GroupType::Guild,
                       .MainUI = "HomeQuestChapterSelect",
                       .BgState = 1,
                       .Title = "Msg_Guild_10007800",
                       .Templates = {chapterRowName, questRowName}}) {}

void HomeQuestChapterCtrl::OnLoadStart() {
    QuestScreenCtrl::OnLoadStart();
    if (AppDelegator::Instance()->ConfigInstance()->ViewerID() <= 0) return ShowAllQuests();
    check.SendAndStore<Ostravins::WebApi::Quest::QuestCheckResponse>(
        this, Ostravins::WebApi::Quest::Check, [this](const auto* answer) { OnChecked(answer); });
}

void HomeQuestChapterCtrl::ShowAllQuests() {
    const TableContainer& tables = *Home()->TableContainer();
    std::vector<Ostravins::WebApi::Container::QuestBody> quests;
    for (const auto& quest : tables.All<Ostravins::Master::QuestBattleList>())
        quests.push_back({.qID = quest.Id, .clears = 1});
    chapters = std::make_shared<std::vector<QuestChapter>>(QuestChapter::Sort(quests, tables));
}

void HomeQuestChapterCtrl::OnChecked(const Ostravins::WebApi::Quest::QuestCheckResponse* answer) {
    if (!answer) return;
    engine::List<Ostravins::WebApi::Container::QuestBody> quests{};
    ClientDatabase::GetDBQuest(DBQuestGroup::Type::Default)->GetQuestBodys(quests);
    chapters = std::make_shared<std::vector<QuestChapter>>(QuestChapter::Sort(quests, *Home()->TableContainer()));
}

void HomeQuestChapterCtrl::HandOver(HomeQuestChapterUI& ui) {
    ui.SetData({Template(chapterRowName), Template(questRowName)}, chapters, choice);
}

void HomeQuestChapterCtrl::OnEnterAnimateFinish() {
    if (choice->IsBannerMode && !MainUI()->IsStageOpen()) MainUI()->OpenChapter(choice->BannerQuestID);
    else MainUI()->OpenOnlyChapter();
}

void HomeQuestChapterCtrl::OnResumeStart() {
    if (MainUI()->IsStageOpen()) MainUI()->StageSelectActive(Home());
    else QuestScreenCtrl::OnResumeStart();
}

void HomeQuestChapterCtrl::OnBackKey() {
    if (MainUI()->IsStageOpen()) MainUI()->StageBack();
    else MainUI()->OnBackKey();
}
