#include "engine/Driver.h"
#include "framework/TimeBase.h"
#include "masterdata/Accessor.h"
#include "masterdata/MessageRows.h"
#include "masterdata/StoryRows.h"
#include "masterdata/TableDefines.h"
#include "story/TipsUI.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "ui/SpriteScriptableObject.h"

using engine::Bind;
using engine::Driver;
using Ostravins::TableDefines;

namespace {

class Tips : public WorldTest {
protected:
    Tips() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
        tables.Set<Ostravins::Master::TipsList>(TableDefines::TipsListCrc32, R"([
            { "ID": 7, "TipsImages": ["tip_a", "tip_b", "nowhere"], "MsgTitleId": [1], "MsgDescIds": [11, 12, 13] },
            { "ID": 8, "TipsImages": ["tip_a"], "MsgTitleId": [1], "MsgDescIds": [11, 12] },
            { "ID": 10, "TipsImages": ["tip_a"], "MsgTitleId": [1], "MsgDescIds": [11] },
            { "ID": 11, "TipsImages": ["tip_a", "tip_b"], "MsgTitleId": [1], "MsgDescIds": [11, 12] }])");
        tables.Set<Ostravins::Master::Message>(TableDefines::MessageTitleTipsCrc32, R"([{ "ID": 1, "ja": "Title" }])");
        tables.Set<Ostravins::Master::Message>(
            TableDefines::MessageDescTipsCrc32,
            R"([{ "ID": 11, "ja": "First" }, { "ID": 12, "ja": "Second" }, { "ID": 13, "ja": "Third" }])");
        tips = engine::Build<TipsUI>();
        tips->Init();
        tips->Object()->Find("tipsRect/tipsBg/windowObjRoot/button")->SetName("next");
        Step();
    }
    TipsUI::WindowDataPtr Make(std::uint32_t id) {
        Ostravins::Master::TipsList row;
        std::vector<std::uint32_t> titles, descs;
        std::vector<std::string> images;
        EXPECT_EQ(TipsUI::GetTipsList(tables->TipsListAccessor().get(), id, row, titles, descs, images), id != 9);
        return TipsUI::MakeWindowData(tables, titles, descs, images, icons);
    }
    void Open(TipsUI::WindowDataPtr data) {
        tips->SetWindowObjActive(true);
        tips->Setup(std::move(data));
        tips->SetWindowMode(Bind(tips, [this] { ++closed, tips->Close(false, 0); }));
        tips->Open(0);
        Run(0.5);
    }
    void Run(double seconds) {
        for (int i = 0; i < seconds * 60; ++i) tips->UpdateLogic(), Step();
    }
    std::string Page() const { return tips->Object()->Find("tipsRect/tipsBg/desc")->Get<engine::Text>()->GetText(); }
    /// Of a cell that shows.
    static std::string Picture(const char* cell) {
        const engine::SceneObject* object = Driver::Find(cell);
        return object ? object->Get<engine::Image>()->GetSprite()->Name() : "";
    }
    void Press() {
        EXPECT_TRUE(Driver::Press("next")) << Driver::Describe();
        Run(0.7);
    }

    MasterTables tables;
    SpriteScriptableObject icons{"icons", R"({ "sprites": ["tip_*"] })"};
    TipsUI* tips;
    int closed = 0;
};

TEST_F(Tips, TurnPagesAndCloseOnTheLast) {
    Open(Make(7));
    EXPECT_TRUE(Driver::Shows("Title"));
    EXPECT_EQ(Picture("Content/0"), "tip_a");
    EXPECT_EQ(Page(), "First");
    const float height = Driver::Find("tipsBg")->SizeDelta().y;
    tips->OnBackKey();
    EXPECT_TRUE(tips->IsOpen());
    Press();
    EXPECT_EQ(Page(), "Second");
    EXPECT_EQ(Picture("Content/1"), "tip_b");
    tips->OnBackKey();
    Run(0.7);
    EXPECT_EQ(Page(), "First");
    EXPECT_TRUE(Driver::DragOn("pagedRect", {-300, 0}));
    Run(0.7);
    EXPECT_EQ(Page(), "Second");
    Press();
    EXPECT_EQ(Page(), "Third");
    EXPECT_EQ(closed, 0);
    Press();
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(tips->IsOpen());
    EXPECT_FALSE(Driver::Press("next"));
    Open(Make(10));
    EXPECT_LT(Driver::Find("tipsBg")->SizeDelta().y, height) << "one page needs no dots";
    tips->OnBackKey();
    Run(0.3);
    EXPECT_FALSE(tips->IsOpen());
    Open(Make(11));
    Press();
    tips->OnBackKey();
    Run(0.7);
    EXPECT_TRUE(tips->IsOpen());
    EXPECT_EQ(Page(), "First") << "of two pages the back key turns one back, too";
}

TEST_F(Tips, ThatAreDamagedCanStillBeClosed) {
    for (const std::uint32_t id : {8u, 9u}) {
        Open(Make(id));
        EXPECT_EQ(Page(), "");
        tips->OnBackKey();
        Run(0.3);
        EXPECT_FALSE(tips->IsOpen());
    }
    EXPECT_EQ(closed, 2);
}

TEST_F(Tips, ThatWereTakenAwayBeforeTheirPicturesCameStayAway) {
    tips->Ask(7, true, Bind(tips, [this] { ++closed; }));
    EXPECT_TRUE(OpenWindow::Uppermost());
    OpenWindow::TakeAwayAll();
    tips->OnLoaded(icons);
    EXPECT_FALSE(tips->IsOpen());
    EXPECT_FALSE(OpenWindow::Uppermost());
    EXPECT_EQ(closed, 0) << "they were not read";
    tips->Ask(0, true, Bind(tips, [this] { ++closed; }));
    EXPECT_EQ(closed, 1) << "there is nothing to read";
}

TEST_F(Tips, ThatSomebodyWaitsForAreNotReplacedByThoseOfALoading) {
    tips->Ask(7, true, Bind(tips, [this] { ++closed; }));
    tips->Ask(8, false, nullptr);
    EXPECT_EQ(tips->TakeUnloaded(), 7u);
    EXPECT_EQ(closed, 0);
}

TEST_F(Tips, OpenWhileTheLastOnesFade) {
    tips->Setup(Make(7));
    tips->SetTipsOnlyMode();
    tips->Open(0);
    EXPECT_FALSE(Driver::Press("next"));
    tips->Close(false, 0.2f);
    tips->SetWindowObjActive(true);
    Run(0.1);
    Open(Make(7));
    Press();
    EXPECT_EQ(Page(), "Second");
}

TEST_F(Tips, ShowAtRandomWhileTheGameLoads) {
    EXPECT_EQ(TipsUI::GetRandomTipsID(tables), 0u);
    tables.Set<Ostravins::Master::TipsRandomIdList>(
        TableDefines::TipsRandomIdListCrc32, R"([{ "ID": 1, "TipsIds": [7, 8] }])");
    std::set<std::uint32_t> seen;
    for (int i = 0; i < 100; ++i) seen.insert(TipsUI::GetRandomTipsID(tables));
    EXPECT_EQ(seen, (std::set<std::uint32_t>{7, 8}));
}

}  // namespace
