#include "engine/Driver.h"
#include "framework/TimeBase.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/Allocations.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/ChangeUIController.h"
#include "ui/LimitedScrollItem.h"
#include "ui/LimitedScrollList.h"
#include "ui/LimitedScrollListGrid.h"
#include "ui/PageIndexer.h"
#include "ui/PagedScrollRect.h"
#include "ui/RoutableScrollList.h"
#include "ui/SpriteDialog.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/WorldViewDialog.h"

using engine::Bind;
using engine::Driver;
using engine::Vec2;

namespace {

class Cell : public LimitedScrollItem {
public:
    static constexpr Vec2 BareSize{300, 50};
    void UpdateItem(int index) override {
        LimitedScrollItem::UpdateItem(index);
        ++updates;
    }
    static inline int updates = 0;
};

REGISTER_TEMPLATE("Test/Cell", Cell)

class Scrolling : public WorldTest {
protected:
    Scrolling() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
        cell = engine::Build<Cell>();
        cell->Object()->SetSizeDelta({300, 50});
        cell->Object()->SetActive(false);
    }
    template <class T>
    T* Build() {
        T* made = engine::Build<T>();
        Step();
        return made;
    }
    /// The entries that cells show now.
    static std::string Shown(const LimitedScroll* list) {
        std::string all;
        for (const auto& item : list->ScrollItems())
            if (item->Object()->IsActiveSelf()) all += std::to_string(item->ItemIndex()) + ' ';
        return all;
    }
    static void Fill(const LimitedScroll* list) {
        for (int i = 0; const auto& item : list->ScrollItems()) item->UpdateItem(i++);
        Cell::updates = 0;
    }
    engine::Action Tell(const char* name) {
        return Bind(cell, [this, name] { told += name; });
    }
    Cell* cell;
    std::string told;
};

TEST_F(Scrolling, AListFillsOnlyCellsThatShowAnotherEntry) {
    auto* list = Build<LimitedScrollList>();
    list->Setup(cell->Object(), 10000, 10);
    EXPECT_EQ(list->ScrollItems().size(), 8u);  // 300 / 60, and 3
    EXPECT_EQ(Shown(list), "");
    Fill(list);
    list->UpdateLogic();
    EXPECT_EQ(Shown(list), "0 1 2 3 4 5 6 ");
    list->Object()->SetAnchoredPosition({0, 130});
    list->UpdateLogic();
    EXPECT_EQ(Shown(list), "1 2 3 4 5 6 7 8 ");
    EXPECT_EQ(Cell::updates, 3);
    list->Object()->SetAnchoredPosition({0, 300000});
    list->UpdateLogic();
    EXPECT_EQ(Shown(list), "4999 5000 5001 5002 5003 5004 5005 5006 ");
    EXPECT_EQ(Cell::updates, 11);
    list->SetScrollPos(-1);
    EXPECT_EQ(list->ScrollPos(), -1);
    list->UpdateLogic();
    EXPECT_EQ(list->ScrollPos(), 1);
    EXPECT_EQ(Shown(list), "0 1 2 3 4 5 6 ");
    list->SetScrollPosTween(0, 0.5f);
    EXPECT_EQ(list->ScrollPos(), 0);
    StepSeconds(0.6);
    list->UpdateLogic();
    EXPECT_TRUE(Shown(list).ends_with("9998 9999 ")) << Shown(list);

    list->Setup(cell->Object(), 2, 0);
    EXPECT_EQ(list->ScrollItems().size(), 9u);
    Fill(list);
    EXPECT_EQ(Shown(list), "0 1 ");
    list->RefreshItem(1);
    list->RefreshItem(77);
    EXPECT_EQ(Cell::updates, 1);
    list->Setup(cell->Object(), 5, -50);  // no length
    list->UpdateLogic();
    EXPECT_TRUE(HasComplaint("have no length"));
}

TEST_F(Scrolling, ARefilledListStaysWhereThePlayerLooks) {
    auto* list = Build<LimitedScrollList>();
    const auto row = engine::Resources::Load<engine::Template>("Test/Cell");
    const auto refill = [&](int count) {
        list->Fill<Cell>(*row, count, nullptr);
        return Shown(list);
    };
    refill(100);
    list->Object()->SetAnchoredPosition({0, 1000});
    list->UpdateLogic();
    const std::string looked = Shown(list);
    EXPECT_TRUE(looked.starts_with("18 19 ")) << looked;
    EXPECT_EQ(refill(99), looked);
    EXPECT_TRUE(refill(12).ends_with("11 "));  // as near as there are entries
    EXPECT_EQ(refill(2), "0 1 ");
}

TEST_F(Scrolling, AListTakesNoMemoryWhileItScrolls) {
    if (!CanCountAllocations()) GTEST_SKIP();
    auto* list = Build<LimitedScrollList>();
    list->Setup(cell->Object(), 10000, 0);
    Fill(list);
    const auto scroll = [&] {
        for (int i = 0; i < 100; ++i) {
            list->Object()->SetAnchoredPosition({0, static_cast<float>(i * 170)});
            list->UpdateLogic();
        }
    };
    scroll();
    EXPECT_EQ(CountAllocations(scroll), 0u);
}

TEST_F(Scrolling, AListFollowsTheFinger) {
    auto* list = Build<LimitedScrollList>();
    list->SetDirection(LimitedScrollList::Direction::Horizontal);
    list->Setup(cell->Object(), 20, 0);
    Fill(list);
    EXPECT_TRUE(Driver::DragOn("LimitedScrollListView", {-200, 0}, 0.5));
    list->UpdateLogic();
    EXPECT_LT(list->AnchoredPosition(), -150);
    const float released = list->AnchoredPosition();
    EXPECT_GT(list->ScrollPos(), 0);
    const auto* bar = Driver::Find("LimitedScrollListView")->Get<UIScrollRectEx>()->verticalScrollbar->handle.Get();
    EXPECT_EQ(bar->GetColor().a, 1);
    StepSeconds(3);
    EXPECT_EQ(bar->GetColor().a, 0) << "once the list lies still";
    EXPECT_LT(list->AnchoredPosition(), released) << "it ran on for a while";
    for (int i = 0; i < 2; ++i) {  // the second time the bar is still going
        EXPECT_TRUE(Driver::DragOn("LimitedScrollListView", {50, 0}, 0.5));
        for (int frames = 0; bar->GetColor().a == 1 && frames < 300; ++frames) Step();
        EXPECT_LT(bar->GetColor().a, 1);
    }
    engine::Input::FeedTouch(0, {360, 640}, engine::TouchPhase::Began);
    Step();
    engine::Input::FeedTouch(0, {400, 640}, engine::TouchPhase::Moved);
    StepSeconds(1);
    EXPECT_EQ(bar->GetColor().a, 1) << "as long as a finger holds the list";
}

TEST_F(Scrolling, CellsSlideInAndOut) {
    auto* list = Build<LimitedScrollList>();
    list->Setup(cell->Object(), 4, 0);
    Fill(list);
    list->SetListOutPos();
    EXPECT_EQ(list->ScrollItems()[1]->Object()->AnchoredPosition(), Vec2(400, 0));
    list->InList(Tell("in"));
    EXPECT_FALSE(list->ScrollRect()->IsEnabled());
    StepSeconds(0.05 * 8 + 0.15);
    EXPECT_EQ(told, "in");
    EXPECT_TRUE(list->ScrollRect()->IsEnabled());
    EXPECT_EQ(list->ScrollItems()[2]->Object()->AnchoredPosition(), Vec2(0, -50));
    list->OutList(Tell("out"));
    EXPECT_TRUE(list->ScrollRect()->IsEnabled());
    StepSeconds(0.05 * 8 + 0.15);
    EXPECT_EQ(told, "inout");
}

TEST_F(Scrolling, GridsKeepEveryEntryInView) {
    const struct {
        LimitedScroll::Direction direction;
        int across, count;
        std::size_t cells;
        Vec2 content;
        const char* shown;
    } cases[] = {
        {LimitedScroll::Direction::Horizontal, 1, 3, 3, {300, 300}, "0 1 2 "},
        {LimitedScroll::Direction::Horizontal, 1, 0, 0, {0, 300}, ""},
        {LimitedScroll::Direction::Horizontal, 2, 0, 0, {100, 300}, ""},
        {LimitedScroll::Direction::Horizontal, 2, 30, 14, {1500, 300}, "0 1 2 3 4 5 6 7 8 9 10 11 "},
        {LimitedScroll::Direction::Vertical, 3, 4, 13, {400, 100}, "0 1 2 3 "},
        {LimitedScroll::Direction::Vertical,
         3,
         300,
         36,
         {400, 5000},
         "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15 16 17 18 19 20 21 22 23 24 25 26 27 28 29 30 31 32 "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.count);
        class Grid : public LimitedScrollListGrid {
        public:
            void Shape(int across) { columnOrRowCount = across, cellSize = {100, 50}; }
        };
        auto* grid = Build<Grid>();
        grid->SetDirection(c.direction);
        grid->Shape(c.across);
        grid->SetIsScrollPos(false);
        grid->Setup(cell, c.count);
        EXPECT_EQ(grid->ScrollItems().size(), c.cells);
        EXPECT_EQ(grid->Object()->Size(), c.content);
        Fill(grid);
        for (int i = 0; i < 3; ++i) grid->UpdateLogic();
        EXPECT_EQ(Shown(grid), c.shown);
        engine::DestroyNow(grid->ScrollRect()->Object());
    }
}

// --- pages

class Pages : public Scrolling {
protected:
    Pages() {
        pages = Build<PagedScrollRect>();
        pages->horizontal = true;
        pages->vertical = false;
        pages->content->Place() = {{0, 0}, {0, 1}, {0, 0.5f}, {0, 0}, {1600, 0}};
        pages->SetPageNum(4, 1);
        pages->SetChangeHorizonIndexCallback(Bind(pages, [this](int page) { told += std::to_string(page); }));
        pages->SetDragEndCallback(Tell("!"));
    }
    void Drag(float way) {
        engine::PointerEvent event;
        event.position = {360, 640};
        pages->OnBeginDrag(event);
        EXPECT_TRUE(pages->IsOnTap());
        event.position.x += way;
        pages->OnDrag(event);
        pages->OnEndDrag(event);
        Settle();
    }
    void Settle() {
        for (int i = 0; i < 120; ++i) pages->UpdateLogic(), Step();
    }
    PagedScrollRect* pages;
};

TEST_F(Pages, ADragTurnsOnePageAtMost) {
    Drag(-0.09f * 400);
    EXPECT_EQ(told, "");
    EXPECT_NEAR(pages->Normalized().x, 0, 1e-4f);
    Drag(-0.11f * 400);
    Drag(-1100);
    EXPECT_EQ(told, "1!2!");
    EXPECT_NEAR(pages->Normalized().x, 2 / 3.0f, 1e-4f);
    Drag(50);
    EXPECT_EQ(pages->HIndex(), 1);
}

TEST_F(Pages, LieStillUnderAFinger) {
    pages->ToIndex(3, 0, false);
    for (int i = 0; i < 5; ++i) pages->UpdateLogic(), Step();
    const float grabbed = pages->Normalized().x;
    EXPECT_GT(grabbed, 0);
    engine::PointerEvent finger;
    pages->OnBeginDrag(finger);
    Settle();
    EXPECT_EQ(pages->Normalized().x, grabbed);
    pages->OnEndDrag(finger);
    EXPECT_FALSE(pages->IsOnTap());
    Settle();
    EXPECT_NEAR(pages->Normalized().x, static_cast<float>(pages->HIndex()) / 3, 1e-4f);
}

TEST_F(Pages, GoWhereTheyAreSent) {
    pages->ToIndex(3, 0, true);
    EXPECT_EQ(pages->HIndex(), 3);
    Settle();
    EXPECT_NEAR(pages->Normalized().x, 1, 1e-4f);
    pages->ToIndex(-1, 0, false);
    EXPECT_EQ(pages->HIndex(), 3);
    pages->ToStartIndex(1, 0);
    EXPECT_NEAR(pages->Normalized().x, 1 / 3.0f, 1e-4f);
    pages->SetPageNum(1, 1);
    pages->ToStartIndex(0, 0);  // nothing to divide the way by
    EXPECT_EQ(pages->Normalized().x, 0);
    Drag(-300);
    EXPECT_EQ(pages->HIndex(), 0);
    EXPECT_EQ(told, "");
}

TEST_F(Scrolling, DragsGoToWhoeverTheyAreFor) {
    auto* inner = Build<UIScrollRectEx>();
    auto* outer = Build<UIScrollRectEx>();
    inner->Init(Bind(cell, [this](const engine::PointerEvent&) { told += "tap"; }), 20);
    const auto drag = [](UIScrollRectEx* view, Vec2 way) {
        engine::PointerEvent event;
        event.delta = way;
        view->OnBeginDrag(event);
        event.position += way;
        view->OnDrag(event);
        view->OnEndDrag(event);
        return std::exchange(event.position, Vec2(0, 0));
    };
    drag(inner, {0, 19});
    EXPECT_EQ(std::exchange(told, ""), "tap");
    drag(inner, {0, 21});
    EXPECT_EQ(told, "");
    outer->OnClicked.Add(Bind(cell, [this](const engine::PointerEvent&) { told += "outer"; }));
    inner->SetParentScrollRect(outer, 5, 0);
    drag(inner, {10, 9});
    EXPECT_EQ(std::exchange(told, ""), "outer");
    drag(inner, {9, 10});  // its own axis
    EXPECT_EQ(std::exchange(told, ""), "tap");
}

TEST_F(Scrolling, DotsShowForAWhile) {
    auto* dots = Build<PageIndexer>();
    dots->Init();
    dots->Setup(3);
    EXPECT_EQ(dots->GetUsingIconCount(), 3);
    EXPECT_EQ(dots->GetCanvasGroupAlpha(), 0);
    const auto marked = [&] {
        std::string all;
        for (const auto* dot : dots->Object()->AllInChildren<ChangeSpriteImage>())
            all += dot->Image()->GetSprite()->Name() == "page now" ? "*" : ".";
        return all;
    };
    EXPECT_EQ(marked(), "*..");
    dots->ActivateIndex(2);
    EXPECT_EQ(marked(), "..*");
    StepSeconds(0.6);
    EXPECT_EQ(dots->GetCanvasGroupAlpha(), 1);
    StepSeconds(1.5);
    dots->ActivateIndex(1);
    StepSeconds(1.8);
    EXPECT_EQ(dots->GetCanvasGroupAlpha(), 1);
    StepSeconds(0.9);
    EXPECT_EQ(dots->GetCanvasGroupAlpha(), 0);
    dots->Setup(0);
    EXPECT_EQ(marked(), "");
    dots->Setup(5);
    EXPECT_EQ(marked(), "*....");
}

// --- the carousel

class Carousel : public Scrolling {
protected:
    class Item : public RoutableScrollListItemBase {
    public:
        void UpdateItem() override { ++updates; }
        static inline int updates = 0;
    };
    class Ring : public RoutableScrollList {
    public:
        void Shape(int points, int centre) {
            routePoints.clear();
            for (int i = 0; i < points; ++i) {
                engine::SceneObject* point = engine::SceneObject::Make("point", Object());
                point->SetAnchoredPosition({static_cast<float>(100 * i), 0});
                routePoints.push_back(point->Add<RoutableScrollListPoint>());
                routePoints.back()->ZSortID = std::abs(i - centre);
                if (i == centre) continue;
                routePoints.back()->color = engine::Grey;
                point->SetLocalScale({0.5f, 0.5f, 1});
            }
            centerIndex = centre;
        }
        RoutableScrollListPoint* Point(int index) { return routePoints[static_cast<std::size_t>(index)]; }
    };
    Ring* Make(int points, int centre, int entries) {
        auto* ring = engine::SceneObject::Make("ring")->Add<Ring>();
        ring->Shape(points, centre);
        auto* item = engine::SceneObject::Make("item");
        item->Place();
        item->Add<Item>();
        ring->Create(item, entries);
        Item::updates = 0;
        return ring;
    }
    /// The entries on the points, in their order.
    static std::string Entries(const Ring* ring) {
        std::vector<int> entries(ring->GetItems().size());
        for (const auto& item : ring->GetItems())
            entries[static_cast<std::size_t>(item->GetPointIndex())] = item->GetItemIndex();
        std::string all;
        for (const int entry : entries) all += std::to_string(entry);
        return all;
    }
};

TEST_F(Carousel, TurnsAListOfAnyLength) {
    auto* ring = Make(5, 2, 10);
    EXPECT_EQ(Entries(ring), "89012");
    for (const auto& item : ring->GetItems())
        EXPECT_EQ(item->GetScale(), ring->Point(item->GetPointIndex())->GetScale()) << item->GetPointIndex();
    ring->MoveNext();
    EXPECT_EQ(Entries(ring), "90123");
    EXPECT_EQ(Item::updates, 1);
    const auto& centre = ring->GetItems()[3];
    EXPECT_EQ(centre->Object()->SiblingIndex(), 4);
    EXPECT_EQ(centre->GetAnchoredPosition().x, 300);
    StepSeconds(0.4);
    EXPECT_FLOAT_EQ(centre->GetAnchoredPosition().x, 200);
    for (const auto& item : ring->GetItems())
        EXPECT_EQ(item->GetColor(), ring->Point(item->GetPointIndex())->GetColor()) << item->GetPointIndex();
    ring->MovePrev();
    ring->MoveToIndex(0);
    EXPECT_EQ(Entries(ring), "89012");
    Item::updates = 0;
    ring->MoveToIndex(3);
    EXPECT_EQ(Entries(ring), "12345");
    EXPECT_EQ(ring->GetItems()[0]->GetAnchoredPosition().x, 200);
    ring->MoveToIndex(9);  // further than the route is long
    EXPECT_EQ(Entries(ring), "78901");
    EXPECT_EQ(ring->GetCenterItemIndex(), 9);
    EXPECT_EQ(Entries(Make(5, 4, 3)), "20120");
}

TEST_F(Carousel, ShowsNothingOfAnEmptyList) {
    auto* ring = Make(3, 1, 0);
    ring->MoveNext();
    ring->MoveToIndex(2);
    for (const auto& item : ring->GetItems()) EXPECT_FALSE(item->Object()->IsActive());
    ring->DeleteItems();
    EXPECT_TRUE(ring->GetItems().empty());
    EXPECT_EQ(ring->GetCenterItemIndex(), 0);
}

TEST_F(Carousel, PointsAndItemsShareWhatIsHidden) {
    auto* ring = Make(3, 1, 5);
    ring->Point(0)->DrawType = RoutableScrollList::DrawType::Invisible;
    ring->Point(1)->PointType = RoutableScrollList::PointType::Variable;
    ring->MoveItem(-1, false);
    const auto& hidden = ring->GetItems()[1];
    EXPECT_EQ(hidden->GetColor().a, 0);
    ring->MoveItem(1, false);
    EXPECT_EQ(ring->Point(1)->GetColor().a, 0);
    ring->MoveItem(1, false);
    EXPECT_EQ(ring->Point(1)->GetColor().a, 0);
    ring->MoveItem(1, false);
    EXPECT_EQ(hidden->GetColor().a, 0);
}

// --- dialogs with pages

TEST_F(Scrolling, PicturesAreLeafedThrough) {
    auto* dialog = Build<SpriteDialog>();
    dialog->Init();
    dialog->SetTitle("Guide");
    dialog->SetBtnCallback(Tell("closed"));
    std::vector<SpriteData> pictures;
    for (const char* name : {"a", "b", "c", "d", "e"})
        pictures.push_back({std::make_shared<engine::Sprite>(name), nullptr});
    dialog->SetSprites(pictures);
    const auto run = [&] {
        for (int i = 0; i < 60; ++i) dialog->UpdateLogic(), Step();
    };
    run();
    EXPECT_TRUE(Driver::DragOn("pagedRect", {-300, 0}));
    run();
    EXPECT_EQ(Driver::Find("Content/1")->Get<engine::Image>()->GetSprite()->Name(), "b");
    EXPECT_EQ(dialog->Object()->GetInChildren<PageIndexer>()->GetCanvasGroupAlpha(), 1);
    EXPECT_TRUE(Driver::Press("closeButton"));
    EXPECT_EQ(told, "closed");
    dialog->UnloadResource();
    EXPECT_EQ(Driver::Find("Content/1")->Get<engine::Image>()->GetSprite(), nullptr);
}

TEST_F(Scrolling, TheWorldIsIntroducedInOrder) {
    using Ostravins::TableDefines;
    MasterTables tables;
    const auto icons = std::make_shared<SpriteScriptableObject>("icons", R"({ "sprites": ["w_*"] })");
    auto* dialog = Build<WorldViewDialog>();
    dialog->Init(tables, icons);
    EXPECT_TRUE(dialog->Object()->GetInChildren<LimitedScrollList>()->ScrollItems().empty());
    tables.Set<Ostravins::Master::WorldViewDialogList>(TableDefines::WorldViewDialogListCrc32, R"([
        { "ID": 1, "SortNumber": 3, "DialogImage": "w_3", "MsgTitleId": 5, "MsgDescId": 6 },
        { "ID": 2, "SortNumber": 1, "DialogImage": "w_1", "MsgTitleId": 99, "MsgDescId": 6 }])");
    tables.Set<Ostravins::Master::Message>(
        TableDefines::MessageNameWorldViewDialogCrc32, R"([{ "ID": 5, "ja": "Name" }])");
    tables.Set<Ostravins::Master::Message>(
        TableDefines::MessageDescWorldViewDialogCrc32, R"([{ "ID": 6, "ja": "Text" }])");
    for (int opened = 0; opened < 2; ++opened) dialog->Init(tables, icons);
    dialog->UpdateLogic();
    Step();
    const auto* page = Driver::Find("Content/0");
    ASSERT_TRUE(page);
    EXPECT_EQ(page->Find("image")->Get<engine::Image>()->GetSprite()->Name(), "w_1");
    EXPECT_EQ(page->Find("title")->Get<engine::Text>()->GetText(), "");
    EXPECT_EQ(page->Find("message")->Get<engine::Text>()->GetText(), "Text");
    EXPECT_FALSE(Driver::Shows("Name"));
    for (const char* drag : {"to the second", "there is no third"}) {
        constexpr Vec2 middle{360, 640};
        Driver::Drag(middle, middle - Vec2(250, 0));
        for (int i = 0; i < 60; ++i) dialog->UpdateLogic(), Step();
        EXPECT_TRUE(Driver::Shows("Name")) << drag;
    }
}

}  // namespace
