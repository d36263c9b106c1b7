/*
 * Tests a banner carousel and a video player by stepping frames at 60 a second. The carousel
 * writes its selected index and the taps on its banners to one string, as "1" and "t1", so the two
 * can be told apart. The video player is checked by the state it reports, which may follow a call
 * with some delay, so the order of call, wait and check matters.
 */
#include "engine/Driver.h"
#include "framework/TimeBase.h"
#include "home/top/HomeBannerItem.h"
#include "tests/support/WorldTest.h"
#include "ui/CustomVideoPlayer.h"

using engine::Bind;
using engine::Driver;

namespace {

class Media : public WorldTest {
protected:
    Media() {
        Quon::TimeBase::Init();
        world.SetTargetFrameRate(60);
    }
};

// --- the carousel

class Banners : public Media {
protected:
    Banners() {
        view = engine::Build<BannerScrollView>();
        view->Object()->SetSize({640, 200});
        context->OnSelecttedIndexChange = Bind(view, [this](int index) { told += std::to_string(index); });
        Step();
    }
    // Each cell fills its banner through a callback that gets the index. The selection is set
    // after the data, as it refers to them, and the wait lets the move end.
    void Show(int count) {
        std::vector<BannerCellDto> data;
        for (int i = 0; i < count; ++i)
            data.push_back({i, Bind(view, [this](int index, HomeBannerItem* item) {
                                item->SetBanner(
                                    std::make_shared<engine::Sprite>("banner" + std::to_string(index)), nullptr,
                                    Bind(view, [this, index] { told += 't' + std::to_string(index); }));
                            })});
        view->UpdateData(data, context);
        view->UpdateSelection(0);
        StepSeconds(0.3);
    }
    /// What a finger in the middle would press.
    std::string Middle() {
        told.clear();
        Driver::TapAt({360, 640});
        StepSeconds(0.3);
        return std::exchange(told, "");
    }
    BannerScrollView* view;
    std::shared_ptr<BannerViewContext> context = std::make_shared<BannerViewContext>();
    std::string told;
};

TEST_F(Banners, GoRoundForEver) {
    Show(3);
    EXPECT_EQ(told, "0");
    EXPECT_EQ(Middle(), "t0");
    std::string all;
    // Four steps from 0 with three banners pass the end once: 1, 2, 0, 1. The two steps back
    // below, the second begun during the first, go from 1 over 0 to 2.
    for (int i = 0; i < 4; ++i) view->ScrollTo(true), StepSeconds(0.3), all += Middle();
    EXPECT_EQ(all, "t1t2t0t1");
    view->ScrollTo(false), StepSeconds(0.1), view->ScrollTo(false);
    StepSeconds(0.3);
    EXPECT_EQ(context->SelectedIndex(), 2);
    EXPECT_EQ(Middle(), "t2");
    view->UpdateSelection(1);
    StepSeconds(0.3);
    EXPECT_EQ(Middle(), "t1");
}

TEST_F(Banners, FollowTheFinger) {
    Show(3);
    Driver::Drag({360, 640}, {160, 640});
    StepSeconds(0.3);
    EXPECT_EQ(Middle(), "t1");
    // 40 are too few to change the banner, so it springs back; 200 and 240 are enough, to the left
    // for the next and to the right for the one before.
    Driver::Drag({360, 640}, {400, 640});
    StepSeconds(0.3);
    EXPECT_EQ(Middle(), "t1");
    Driver::Drag({260, 640}, {500, 640});
    StepSeconds(0.3);
    EXPECT_EQ(Middle(), "t0");
}

TEST_F(Banners, FewAreNoTrouble) {
    Show(1);
    view->ScrollTo(true);
    StepSeconds(0.3);
    EXPECT_EQ(Middle(), "t0");
    const auto cells = view->Object()->AllInChildren<BannerScrollCell>();
    EXPECT_EQ(cells.size(), 1u) << "it has no neighbours";
    Show(0);
    view->ScrollTo(true);
    EXPECT_EQ(Middle(), "");
}

// --- video

class Videos : public Media {
protected:
    Videos() { player = engine::Build<CustomVideoPlayer>(); }
    using State = CustomVideoPlayer::State;
    CustomVideoPlayer* player;
};

TEST_F(Videos, PlayToTheirEnd) {
    player->SetVideoClip(std::make_shared<engine::VideoClip>("opening", 1));
    player->Prepare();
    EXPECT_EQ(player->StateValue(), State::Prepareing);
    StepSeconds(0.1);
    EXPECT_EQ(player->StateValue(), State::Stopped);
    player->Play();
    StepSeconds(0.5);
    EXPECT_EQ(player->StateValue(), State::Playing);
    // The pause doesn't use up the clip: 0.5 s before and 0.7 s after it make 1.2 s, more than its
    // length of 1.
    player->Pause();
    StepSeconds(3);
    EXPECT_EQ(player->StateValue(), State::Paused);
    player->Play();
    StepSeconds(0.7);
    EXPECT_EQ(player->StateValue(), State::Finished);
    player->Play();
    StepSeconds(0.1);
    EXPECT_EQ(player->StateValue(), State::Playing);
}

TEST_F(Videos, ThatStallAreStartedAgainAndGivenUpInTheEnd) {
    player->SetVideoClip(std::make_shared<engine::VideoClip>("opening", 10));
    player->Play();
    StepSeconds(1);
    auto* inner = player->Object()->Get<engine::VideoPlayer>();
    // Pausing the inner player without telling the outer one looks like a stall. The outer one is
    // still waiting after 1.8 s and has started it again by 2.2 s.
    inner->Pause();
    EXPECT_EQ(player->StateValue(), State::Paused);
    StepSeconds(1.8);
    EXPECT_EQ(player->StateValue(), State::Paused);
    StepSeconds(0.4);
    EXPECT_EQ(player->StateValue(), State::Playing);
    // Stalls it before each frame. Little of the 10 s clip can have played, so it finishes by
    // giving up, not by reaching the end; the bound keeps the loop from running for ever.
    for (int i = 0; i < 60 * 9 && player->StateValue() != State::Finished; ++i) inner->Pause(), Step();
    EXPECT_EQ(player->StateValue(), State::Finished);
    EXPECT_TRUE(HasComplaint("makes no progress"));
}

TEST_F(Videos, ThatAreMissingAreFinished) {
    // No clip is set. It still ends as finished, so whoever waits for the end isn't held up.
    player->Prepare();
    StepSeconds(0.2);
    EXPECT_EQ(player->StateValue(), State::Finished);
    EXPECT_TRUE(HasComplaint("can't be played"));
}

}  // namespace
