/*
 * Follows the campaign notice through its turns and checks how the time left is put into words.
 * The fixture sets the server's time to 1000 and fills the tables before SetCampaign reads them.
 * ShowsFor then lets the notice run and writes down each change of its texts, so a test compares a
 * whole sequence with one string. The timer's text is checked apart from that, with a message
 * sheet of its own.
 */
#include "home/top/HomeAllWorldCampaignInfo.h"

#include "app/AppDelegator.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"

namespace {

using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

/// What the hall tells of campaigns, at 1000 seconds of the server's time.
class CampaignInfoTest : public WorldTest {
protected:
    CampaignInfoTest() {
        AppDelegator* app = AppDelegator::Create(false);
        app->SetEnabled(false);
        app->UpdateAPITime(1000);
        // Campaigns 1 to 4 run at 1000; the third starts at that very second and counts as
        // running. The fifth begins later, while the test goes on. The last three are over, not
        // active or flagged, and they share the text "Nothing", which would give them away if one
        // were shown.
        tables.Set<Master::CampaignMasterData>(TableDefines::CampaignMasterDataCrc32, R"([
            {"ID": 1, "IsActive": 1, "StartTime": 0, "EndTime": 9000, "DescMsgId1": 10},
            {"ID": 2, "IsActive": 1, "StartTime": 0, "EndTime": 1004, "DescMsgId1": 20},
            {"ID": 3, "IsActive": 1, "StartTime": 1000, "EndTime": 5000, "DescMsgId1": 30},
            {"ID": 4, "IsActive": 1, "StartTime": 0, "EndTime": 4000, "DescMsgId1": 40},
            {"ID": 5, "IsActive": 1, "StartTime": 1010, "EndTime": 1012, "DescMsgId1": 50},
            {"ID": 6, "IsActive": 1, "StartTime": 0, "EndTime": 999, "DescMsgId1": 60},
            {"ID": 7, "IsActive": 0, "StartTime": 0, "EndTime": 9000, "DescMsgId1": 60},
            {"ID": 8, "IsActive": 1, "UIFlags": 1, "StartTime": 0, "EndTime": 9000, "DescMsgId1": 60}])");
        tables.Set<Master::Message>(TableDefines::MessageDescCampaignCrc32, R"([
            {"ID": 10, "ja": "Gold"}, {"ID": 20, "ja": "Luck"}, {"ID": 30, "ja": "Speed"}, {"ID": 40, "ja": "Fame"},
            {"ID": 50, "ja": "Wit"}, {"ID": 60, "ja": "Nothing"}])");
        info = engine::Build<HomeAllWorldCampaignInfo>();
        info->SetCampaign(tables, nullptr);
    }
    /// What it shows, one after the other, for so many seconds.
    std::string ShowsFor(double seconds) {
        std::string all, last;
        const engine::Time end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
        // UpdateLogic comes before each look, and Step moves the world on between looks.
        for (; engine::Clock::Get().RealNow() < end; Step()) {
            info->UpdateLogic();
            // The exchange stores the new texts while comparing them with the former ones, so a
            // text that stays for many steps is written down once. As the former ones start empty,
            // a second call begins with what is still on show.
            if (const std::string texts = TextsOf(*info->Object()); texts != std::exchange(last, texts))
                all += (all.empty() ? "" : ", ") + texts;
        }
        return all;
    }
    MasterTables tables;
    HomeAllWorldCampaignInfo* info = nullptr;
};

TEST_F(CampaignInfoTest, TellsInTurnOfThoseThatRunAndFirstOfWhatEndsSoon) {
    // The order follows the end times: 1004, 4000, 5000, 9000. Each entry shows the campaign on
    // display and the one due next, and after Gold the round goes on with Fame.
    EXPECT_EQ(ShowsFor(9.9), "Luck | Fame, Fame | Speed, Speed | Gold, Gold | Fame") << "luck ended out of sight";
    // Wit runs from 1010 to 1012. It ends soonest, so it goes in front of Fame when its time
    // comes, and then drops out of the round.
    EXPECT_EQ(ShowsFor(4), "Gold | Fame, Wit | Fame, Fame | Speed") << "wit had two seconds";
}

TEST_F(CampaignInfoTest, TheTimeThatIsLeftIsToldInItsLargestUnits) {
    // The timer's words come from the master manager's current set, not from the fixture's tables,
    // so a set with just these messages is built and attached.
    const auto texts = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
    texts->AccessorManager()->RegisterAccessor(
        TableDefines::GameMessageCrc32,
        std::make_shared<Quon::BinarySheet::Accessor<Master::Message>>(
            localworld::MakeSheet(Master::Message::Table(), Master::Message::Table().name, R"([
        {"ID": "Msg_Guild_10009100", "ja": "Ends in "}, {"ID": "Msg_Guild_10009200", "ja": "{0} days"},
        {"ID": "Msg_Guild_10009300", "ja": "{0} h"}, {"ID": "Msg_Guild_10009400", "ja": " {0} min"},
        {"ID": "Msg_Public_10002604", "ja": "{0} s"}])")));
    Quon::MasterManager::Instance()->Attach(texts);
    // From a day up just the days are told, below that hours with minutes, then minutes, then
    // seconds. Each limit is tried on both sides, and a time already past counts as 0. The space
    // before the minutes is part of their message, so it stays even when no hours stand before it.
    for (const auto& [seconds, text] :
         {std::pair{2 * 86400, "2 days"},
          {86400, "1 days"},
          {86399, "23 h 59 min"},
          {3600, "1 h 0 min"},
          {3599, " 59 min"},
          {60, " 1 min"},
          {59, "59 s"},
          {-5, "0 s"}}) {
        auto* label = engine::Build<engine::Text>();
        label->SetText(HomeAllWorldCampaignObject::GetTimerText(seconds * engine::TicksPerSecond));
        // PlainText is compared so that markup in the text doesn't matter.
        EXPECT_EQ(label->PlainText(), std::string("Ends in ") + text);
    }
    // The master manager outlives this test, so the set attached above is let go again.
    Quon::MasterManager::Instance()->Dispose();
}

}  // namespace
