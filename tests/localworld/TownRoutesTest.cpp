#include "GameClient.h"
#include "engine/Log.h"
#include "gameplay_common/IconCategory.h"
#include "localworld/game/Routes.h"

namespace localworld {

namespace {

class TownRoutesTest : public GameServerTest {
protected:
    TownRoutesTest() { Play(7); }
    int Badge(int category) {
        const Json news = Row(Get("home/checknews"), "news", "naID", category);
        return news.is_null() ? 0 : news["num"].get<int>();
    }
    /// As if the last visit had been that many days ago.
    void WaitDays(std::uint32_t days) {
        server->Change([&](Accounts& accounts, Town&) { Player(accounts).login.lastlogin -= days * secondsOfDay; });
    }
};

TEST_F(TownRoutesTest, EachDayIsWelcomedOnce) {
    const Json first = Get("home/check");
    EXPECT_EQ(first["bonus"]["num"], 1);
    EXPECT_EQ(first["bonus"]["isID"], Json({1}));
    EXPECT_EQ(Rows(first, "wbonuses").size(), 2u);
    EXPECT_EQ(Rows(first, "lcbonuses").size(), 1u);
    const Json second = Get("home/check");
    EXPECT_TRUE(second["bonus"]["isID"].empty()) << second["bonus"];
    EXPECT_FALSE(second.contains("lcbonuses"));

    WaitDays(1);
    const Json next = Get("home/check");
    EXPECT_EQ(next["bonus"]["num"], 2);
    EXPECT_EQ(next["login"]["slogins"], 2);
    WaitDays(5);
    EXPECT_EQ(Get("home/check")["login"]["slogins"], 1) << "not in a row";
}

TEST_F(TownRoutesTest, APackBringsSomethingEachDay) {
    Get("home/check");
    const std::uint32_t before = Get("player/check")["gems"]["gemF"];
    const Json taken = Get("home/receivelpbonus");
    EXPECT_GT(taken["gems"]["gemF"], before);
    EXPECT_EQ(Rows(taken, "lpbonuses")[0]["received"], 1);
    EXPECT_EQ(Ask("home/receivelpbonus")["error"], 33104);
    for (const int away : {1, 30}) {  // it waits for him
        WaitDays(away);
        const Json next = Rows(Get("home/check"), "lpbonuses")[0];
        EXPECT_EQ(next["day"], 2) << away;
        EXPECT_EQ(next["received"], 0) << away;
    }
    server->Change([this](Accounts& accounts, Town&) {
        auto& pack = Player(accounts).lpbonuses[0];
        pack.day = 7, pack.received = 1, pack.tEnd = 2145916799;  // as older players have it
    });
    WaitDays(1);
    Get("home/check");
    server->Change([this](Accounts& accounts, Town&) {
        EXPECT_LE(Player(accounts).lpbonuses[0].tEnd, Now() + 2 * secondsOfDay) << "it can be bought again";
    });
}

TEST_F(TownRoutesTest, WhatWasLookedAtIsNewNoLonger) {
    constexpr int presents = 2, missions = 3, requests = 9, announces = 19;
    EXPECT_EQ(Badge(presents), 5);
    Get("home/clearnews", {{"naID", {presents}}});
    EXPECT_EQ(Badge(presents), 0);
    const int before = Badge(missions);
    Get("home/clearnews", {{"naID", {missions}}, {"msID", {1, 2}}});
    EXPECT_EQ(Badge(missions), before - 2);
    EXPECT_EQ(Badge(requests), 1);
    const int notices = Badge(announces);
    const Json read = Get("home/clearannouncenews", {{"anAid", {1}}});
    EXPECT_EQ(Row(read, "announces", "anAid", 1)["nu"], 0);
    EXPECT_EQ(Badge(announces), notices - 1);
}

TEST_F(TownRoutesTest, NoticesHaveAPage) {
    const std::string url =
        content.PageUrl() + Row(Get("home/announce"), "announces", "anAid", 1)["url"].get<std::string>();
    const std::size_t path = url.find('/', 7);
    const auto page = httplib::Client(url.substr(0, path)).Get(url.substr(path));
    ASSERT_TRUE(page);
    EXPECT_NE(page->body.find("Welcome"), std::string::npos);
    EXPECT_NE(httplib::Client(url.substr(0, path)).Get("/pages/../boot.json")->status, 200);
    EXPECT_FALSE(Row(Get("home/banner"), "banners", "baID", 1).is_null());
}

TEST_F(TownRoutesTest, ARewardIsTakenOnceAndItsMissionComesAlone) {
    const Json open = Row(Get("home/checkmission"), "missions", "msID", 7);
    EXPECT_EQ(open["msState"], 1);
    const Json taken = Get("home/missionreward", {{"msID", 7}});
    ASSERT_EQ(Rows(taken, "missions").size(), 1u);
    EXPECT_EQ(Rows(taken, "missions")[0]["msState"], 3);
    EXPECT_EQ(taken["missions"].value("updated", 0), 1);
    const Json again = Get("home/missionreward", {{"msID", 7}});  // perhaps from another device
    EXPECT_EQ(Rows(again, "missions"), Rows(taken, "missions"));
    EXPECT_EQ(again["golds"], taken["golds"]) << "nothing is given twice";
    EXPECT_TRUE(IsRefused("home/missionreward", {{"msID", 1}})) << "not done yet";
}

TEST_F(TownRoutesTest, AWeeklyMissionCanBeDoneEachWeek) {
    constexpr int threeVisits = 8;
    const auto mission = [&] { return Row(Get("home/checkmission"), "missions", "msID", threeVisits); };
    Get("home/check");
    EXPECT_EQ(mission()["msState"], 3) << "his reward was taken";
    WaitDays(7);
    Get("home/check");
    EXPECT_EQ(mission()["msState"], 0);
    EXPECT_EQ(mission()["num"], 1) << "this visit";
}

TEST_F(TownRoutesTest, DeedsCountForMissionsAndMedals) {
    Get("equipment/upgrade", {{"eAid", 1}});
    EXPECT_EQ(Row(Get("home/checkmission"), "missions", "msID", 2)["msState"], 1);
    server->Change([this](Accounts& accounts, Town&) {
        Player(accounts).missions = List<Container::Mission>::Empty();
    });
    EXPECT_EQ(Row(Get("home/checkmission"), "missions", "msID", 2)["msState"], 1) << "it opened after the deed";
    const auto dress = [&](std::int64_t sword) {
        Get("deck/set", {{"jID", 110100}, {"dID", 1}, {"slot1", sword}, {"slot3", 3}, {"slot4", 2}});
        return Row(Get("home/checkmission"), "missions", "msID", 7)["msState"];
    };
    EXPECT_EQ(dress(1), 0) << "he wears it already";
    EXPECT_EQ(dress(6), 1);
    EXPECT_TRUE(Row(Get("home/checkmedal"), "medals", "mdID", 1).is_null());
    Fight(10100, BattleReport{.isWon = true, .seconds = 60});
    const Json medal = Row(Get("home/checkmedal"), "medals", "mdID", 1);
    EXPECT_EQ(medal["nu"], 3) << medal;
    EXPECT_EQ(Row(Get("home/clearfirstview", {{"fvID", {2}}}), "medals", "mdID", 1)["nu"], 1);
}

TEST_F(TownRoutesTest, ThreeMissionsADayAndTheRoomSaysWhenTheyAreDone) {
    const auto today = Rows(Get("world/checkdailymission"), "dmissions");
    ASSERT_EQ(today.size(), 3u);
    EXPECT_GT(today[0]["tEnd"], Now());
    const Json done = {{"dmissions", Json::array({{{"jID", today[0]["jID"]}, {"dmID", today[0]["dmID"]}}})}};
    EXPECT_TRUE(IsRefused("world/updatedailymission", done)) << "the client's word alone";
    EXPECT_TRUE(server->ReportMission(viewerID, today[0]["dmID"]));
    const Json paid = Get("world/updatedailymission", done);
    EXPECT_EQ(Rows(paid, "dmissions")[0]["dmState"], 3);
    EXPECT_EQ(paid["dmissions"].value("updated", 0), 1) << "the others of the day stay";
    EXPECT_TRUE(IsRefused("world/updatedailymission", done));
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).dmissions[1].tEnd = 1; });
    EXPECT_FALSE(server->ReportMission(viewerID, today[1]["dmID"])) << "he has fought past midnight";
    const auto countedFrom = [&](std::uint32_t end) {
        Get("world/start", {{"wID", 1}});
        server->Report({.viewerID = viewerID,
                        .isWorld = true,
                        .battleID = 1,
                        .missions = {{today[2]["dmID"], 1}},
                        .missionsEnd = end});
        Get("world/end", {{"wID", 1}});
        return Rows(Get("world/checkdailymission"), "dmissions")[2]["num"];
    };
    EXPECT_EQ(countedFrom(today[2]["tEnd"].get<std::uint32_t>() - secondsOfDay), 0) << "that was yesterday's";
    EXPECT_EQ(countedFrom(today[2]["tEnd"]), 1);
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).dmissions[0].tEnd += 365 * secondsOfDay; });
    EXPECT_EQ(Rows(Get("world/checkdailymission"), "dmissions")[0]["tEnd"], today[0]["tEnd"])
        << "his clock was a year ahead, and has been set right";

    std::uint32_t crystals = 0;
    server->Change([&](Accounts& accounts, Town&) {
        crystals = Player(accounts).gems.gemF;
        Player(accounts).dmissions = {{.dmID = 1, .dmState = Done, .tEnd = Now() - 1}};
    });
    EXPECT_EQ(Rows(Get("world/checkdailymission"), "dmissions").size(), 3u);
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_EQ(Player(accounts).gems.gemF, crystals + 3)
            << "yesterday his program ended before it could ask for them";
    });
}

TEST_F(TownRoutesTest, APresentThatHasWaitedForLongStaysInTheListOnceTaken) {
    server->Change([this](Accounts& accounts, Town&) { Player(accounts).pboxes[0].tRcv -= 99 * secondsOfDay; });
    Get("pbox/receive", {{"pAid", {1}}});
    EXPECT_EQ(Row(Get("pbox/list"), "pboxes", "pAid", 1)["pState"], 2);
}

TEST_F(TownRoutesTest, PresentsAreReceivedOnce) {
    const Json one = Get("pbox/receive", {{"pAid", {4}}});
    EXPECT_EQ(Rows(one, "resultR"), (std::vector<Json>{{{"cID", 1}, {"iID", 13010001}, {"num", 1}}}));
    EXPECT_EQ(Row(one, "pboxes", "pAid", 4)["pState"], 2);
    const Json axe = Row(one, "equipments", "iID", 13010001);
    EXPECT_EQ((std::vector<int>{axe["eLV"], axe["coLV"], axe["syLV"]}), (std::vector<int>{2, 3, 1}));
    EXPECT_EQ(Rows(Get("pbox/receive", {{"pAid", {4}}}), "resultR").size(), 0u);
    const auto stateOf = [&](int id) { return Row(Get("pbox/list"), "pboxes", "pAid", id)["pState"]; };
    Get("pbox/protect", {{"pAid", {4, 5}}});
    EXPECT_EQ(stateOf(4), 2) << "it stays received";
    EXPECT_EQ(stateOf(5), 1);
    EXPECT_TRUE(IsRefused("pbox/delete", {{"pAid", {5}}})) << "protected";
    Get("pbox/protect", {{"pAid", {5}}, {"unset", true}});
    EXPECT_EQ(stateOf(5), 0);
    EXPECT_EQ(Rows(Get("pbox/receive"), "resultR").size(), 4u) << "all that were left";
    EXPECT_EQ(Rows(Get("pbox/receive"), "resultR").size(), 0u);
    EXPECT_EQ(Rows(Get("pbox/list"), "pboxes").size(), 6u);
    Get("pbox/delete", {{"pAid", {1, 2}}});
    EXPECT_EQ(Rows(Get("pbox/list"), "pboxes").size(), 4u);
    server->Change([this](Accounts& accounts, Town&) {
        for (auto& present : Player(accounts).pboxes) present.tRcv -= 29 * secondsOfDay;
    });
    EXPECT_EQ(Rows(Get("pbox/list"), "pboxes").size(), 0u) << "that was long ago";
}

TEST_F(TownRoutesTest, AMealLastsForOneBattleAndADrinkForItsTime) {
    EXPECT_EQ(Get("home/takefmenu", {{"fmID", 1}})["user"]["fmID"], 1);
    EXPECT_EQ(Get("home/takefmenu", {{"fmID", 2}})["user"]["fmID"], 1) << "one at a time";
    EXPECT_EQ(Fight(10100, BattleReport{})["user"]["fmID"], 0);
    EXPECT_TRUE(IsRefused("home/takefmenu", {{"fmID", 3}})) << "for higher ranks";
    EXPECT_TRUE(IsRefused("home/takefmenu", {{"fmID", 99}})) << "nothing is free because nobody knows its price";
    const Json drunk = Get("home/drink", {{"leID", 1}});
    EXPECT_EQ(Rows(drunk, "leffects").size(), 1u);
    EXPECT_EQ(Rows(Get("home/drink", {{"leID", 1}}), "items"), Rows(drunk, "items")) << "most of it is left";
    constexpr int ticket = 63000100, hour = 3600;
    server->Change([&](Accounts& accounts, Town&) {
        Player(accounts).Give(static_cast<std::uint32_t>(Ostravins::RewardCategory::Special), ticket, 1);
        Player(accounts).leffects[0].tEnd = Now() + 500;
    });
    EXPECT_EQ(Rows(Get("home/drink", {{"leID", 1}}), "leffects")[0]["tEnd"], Now() + hour) << "the rest is lost";
}

TEST_F(TownRoutesTest, ShopsSellWhatIsInStock) {
    EXPECT_EQ(Row(Get("shop/checkmenu", {{"shType", 2}}), "menuSO", "shID", 2001)["so"], 0);
    const Json bought = Get("shop/buymenu", {{"shType", 2}, {"shID", 2001}});
    EXPECT_EQ(bought["user"]["sOrb"], 0);
    EXPECT_EQ(Row(bought, "menuSO", "shID", 2001)["so"], 1);
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).user.sOrb = 100; });
    EXPECT_EQ(Ask("shop/buymenu", {{"shType", 2}, {"shID", 2001}})["error"], 33102);
    EXPECT_EQ(Get("player/check")["user"]["sOrb"], 100);
    EXPECT_TRUE(IsRefused("shop/buymenu", {{"shType", 3}, {"shID", 2002}})) << "not in that shop";
    const auto recipe = [&] { return Row(Get("shop/checkmenu", {{"shType", 1}}), "menuSG", "shID", 1006)["so"]; };
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).recipes = engine::Absent; });
    EXPECT_EQ(recipe(), 0);
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).GiveItemSet(6); });
    EXPECT_EQ(recipe(), 1) << "he knows it, and would pay for nothing";

    const int gold = Get("player/check")["golds"]["goldF"];
    const Json exchanged = Get("shop/exgold", {{"exglID", 2}});
    EXPECT_EQ(exchanged["golds"]["goldF"], gold + 5500);
    EXPECT_EQ(exchanged["gems"]["gemF"], 55);
    const auto isSoldOut = [&](int id) {
        return Row(Get("shop/checkmenu", {{"shType", 1}}), "menuSG", "shID", id)["so"] == 1;
    };
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).golds.goldF = 5000; });
    Get("shop/buymenu", {{"shType", 1}, {"shID", 1003}});
    EXPECT_TRUE(isSoldOut(1003));
    const Json gems = Get("player/check")["gems"];
    EXPECT_LT(Get("shop/resetmenu", {{"shType", 1}})["gems"]["gemF"], gems["gemF"]);
    EXPECT_FALSE(isSoldOut(1003)) << "for crystals it is stocked again";
    Get("shop/buymenu", {{"shType", 1}, {"shID", 1003}});
    server->Change([&](Accounts& accounts, Town&) {
        for (auto& bought : Player(accounts).purchases) bought.lastpur -= secondsOfDay;
    });
    EXPECT_FALSE(isSoldOut(1003)) << "a new day's menu";
    server->Change([&](Accounts& accounts, Town&) {
        for (auto& bought : Player(accounts).purchases) bought.lastpur -= 7 * secondsOfDay;
    });
    EXPECT_EQ(Row(Get("shop/checkmenu", {{"shType", 2}}), "menuSO", "shID", 2001)["so"], 0) << "a new week's";
}

TEST_F(TownRoutesTest, OnlyTheStoreSaysWhatIsPaid) {
    server->Change([](Accounts&, Town& town) {
        town.isReceipt = [](const std::string&, const std::string& proof) { return proof == "seal"; };
    });
    const auto tell = [&](const std::string& order, const char* proof) {
        return httplib::Client(server->Url())
            .Post("/purchase/receive", {{"Proof", proof}}, Json{{"shop_order_id", order}}.dump(), "application/json")
            ->status;
    };
    const std::string order = Get("purchase/start", {{"piID", 2}})["shop_order_id"];
    EXPECT_FALSE(Get("purchase/check")["result"]);
    EXPECT_TRUE(IsRefused("purchase/fix"));
    EXPECT_EQ(tell(order, "guess"), 403);
    EXPECT_EQ(tell("unknown", "seal"), 403);
    Get("purchase/cancel");
    EXPECT_EQ(tell(order, "seal"), 200) << "the store took the money all the same";
    EXPECT_TRUE(Get("home/routine")["purchaseCheck"]);

    for (int i = 0; i < 2; ++i) EXPECT_EQ(Get("purchase/fix")["gems"], (Json{{"gemP", 50}, {"gemF", 105}})) << i;
    EXPECT_TRUE(Get("purchase/fix").contains("recipess"));
    EXPECT_FALSE(Get("home/routine")["purchaseCheck"]);
    EXPECT_EQ(tell(order, "seal"), 200) << "the store may say it twice";
    EXPECT_FALSE(Get("purchase/check")["result"]) << "and it is delivered once";

    ASSERT_EQ(tell(Get("purchase/start", {{"piID", 3}})["shop_order_id"], "seal"), 200);
    EXPECT_EQ(Row(Get("purchase/fix"), "purchases", "shID", 4001)["so"], 1);
    EXPECT_TRUE(IsRefused("purchase/start", {{"piID", 3}})) << "one for each player";

    WaitDays(10);  // the pack of his first days has ended
    const std::string slow = Get("purchase/start", {{"piID", 4}})["shop_order_id"];
    ASSERT_EQ(tell(Get("purchase/start", {{"piID", 4}})["shop_order_id"], "seal"), 200);
    Get("purchase/fix");
    const std::uint32_t before = Get("player/check")["gems"]["gemF"];
    EXPECT_GT(Get("home/receivelpbonus")["gems"]["gemF"], before) << "a pack that brings something each day";
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).purchases = engine::Absent; });
    EXPECT_TRUE(IsRefused("purchase/start", {{"piID", 4}})) << "the first still has to bring something";
    ASSERT_EQ(tell(slow, "seal"), 200);
    Get("purchase/fix");
    const auto packs = Rows(Get("home/check"), "lpbonuses");
    ASSERT_EQ(packs.size(), 1u) << "a new one takes the place of the old";
    EXPECT_EQ(packs[0]["received"], 0);
}

TEST_F(TownRoutesTest, ABagHoldsNoMoreThanThereIsAndThanItMay) {
    constexpr int herb = 10010001, potion = 10010002;
    const auto packed = [&](const char* call, const Json& request) {
        const Json answer = Get(call, request);
        std::string told;
        for (const int slot : {0, 1, 2}) {
            const Json row = Row(answer, "portables", "slot", slot);
            told += row["iID"].dump() + "x" + row["num"].dump() + " ";
        }
        return told + Row(answer, "items", "iID", herb)["num"].dump();
    };
    EXPECT_EQ(
        packed("item/setbag", {{"iID", {potion, herb, 0}}, {"num", {1, 99, 0}}}), "10010002x1 10010001x10 0x0 10");
    EXPECT_EQ(packed("item/fullbag", {{"iID", {potion, herb, herb}}}), "10010002x5 10010001x10 10010001x10 null")
        << "none are left at home";
}

TEST_F(TownRoutesTest, AGachaGivesWhatIsDrawn) {
    const auto menus = Get("gacha/check")["menu"]["gmID"].get<std::vector<std::int64_t>>();
    ASSERT_FALSE(menus.empty());
    server->Change([](Accounts&, Town& town) { town.random = [] { return 40u; }; });
    const std::int64_t one = 1 << 16 | 1;
    const Json ticket = Get("gacha/execute", {{"gmID", one}, {"pType", 1}});
    EXPECT_EQ(ticket["gachaResult"]["iID"], Json({12010001}));
    EXPECT_EQ(ticket["gachaResult"]["nu"], Json::array({0})) << "owned before";
    EXPECT_TRUE(IsRefused("gacha/execute", {{"gmID", one}, {"pType", 1}})) << "one ticket";
    server->Change([](Accounts&, Town& town) { town.random = [] { return 99u; }; });
    const Json crystals = Get("gacha/execute", {{"gmID", one}, {"pType", 2}});
    EXPECT_EQ(crystals["gachaResult"]["iID"], Json({11010003}));
    EXPECT_EQ(crystals["gachaResult"]["nu"], Json({1}));
    EXPECT_EQ(crystals["gems"]["gemF"], 70);
    EXPECT_EQ(crystals["user"]["sOrb"], ticket["user"]["sOrb"].get<int>() + crystals["gachaResult"]["sOrb"].get<int>());
    EXPECT_GT(crystals["gachaResult"]["sOrb"], 0);
}

TEST_F(TownRoutesTest, WhatFailsHalfWayCostsNothing) {
    const Json before = Get("player/check")["gems"];
    server->Change([](Accounts&, Town& town) {
        town.random = []() -> std::uint32_t { throw std::runtime_error("no randomness"); };
    });
    EXPECT_TRUE(IsRefused("gacha/execute", {{"gmID", 1 << 16 | 1}, {"pType", 2}}));
    EXPECT_EQ(Get("player/check")["gems"], before);
    engine::ForgetCaughtErrors();
}

TEST_F(TownRoutesTest, TheBookRemembersWhatIsGone) {
    server->Change([&](Accounts& accounts, Town&) {
        Find(Player(accounts).equipments, [](const auto& piece) { return piece.eAid == 8; })->eLV = 3;
    });
    Get("equipment/sell", {{"eAid", {8}}});
    const auto ore = [&] { return Row(Get("home/collection", {{"rID", {4}}}), "materials", "iID", 20010001)["num"]; };
    const Json most = ore();
    Get("item/sell", {{"iID", {20010001}}, {"num", {5}}});
    EXPECT_EQ(ore(), most) << "as many as he ever had";
    const Json weapons = Get("home/collection", {{"rID", {1}}});
    EXPECT_EQ(Row(weapons, "weapons", "colID", 3)["iID"], 12010001);
    EXPECT_EQ(Row(weapons, "weapons", "colID", 3)["eLV"], 3);
    for (const char* other : {"armors", "accessories", "materials", "items", "enemies"}) {
        EXPECT_FALSE(weapons.contains(other)) << other;
        EXPECT_TRUE(Get("home/collection").contains(other)) << other;
    }
    Fight(10100, BattleReport{.isWon = true, .beaten = {100010001, 100010001}});
    EXPECT_EQ(Row(Get("home/collection", {{"rID", {20}}}), "enemies", "colID", 1)["num"], 2);
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_EQ(Player(accounts).Times(Deed::EnemyBeaten, 100010001), 2u) << "for missions, too";
    });
}

TEST_F(TownRoutesTest, NoJobIsLeftUnarmed) {
    constexpr int archer = 210100;
    std::int64_t bow = 0, better = 0, best = 0;
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        bow = Find(player.decks, [](const auto& deck) { return deck.jID == archer; })->slot1;
        Append(player.decksrunes, {.jID = archer, .dID = 1, .slot = 1, .sr1 = 3});
    });
    EXPECT_TRUE(IsRefused("equipment/sell", {{"eAid", {bow}}})) << "his last one";
    EXPECT_TRUE(IsRefused("equipment/composite", {{"eAid", 1}, {"material", {bow}}}));

    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        better = player.Give(1, 15010002, 1);
        Append(player.subdecks, {.jID = archer, .dID = 1, .slot = 0, .eAid = better});
    });
    EXPECT_TRUE(IsRefused("equipment/sell", {{"eAid", {bow, better}}})) << "one is to stay";
    const auto held = [&](const Json& answer) {
        return Row(answer, "decks", "jID", archer)["slot1"].get<std::int64_t>();
    };
    const Json fused = Get("equipment/composite", {{"eAid", 1}, {"material", {bow}}});
    EXPECT_EQ(held(fused), better) << "the best that is left";
    EXPECT_EQ(Row(fused, "decksrunes", "jID", archer)["sr1"], 0) << "its rune is free";
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_TRUE(Player(accounts).subdecks.size() == 0) << "it is no sub-equipment any more";
        best = Player(accounts).Give(1, 15010002, 1);
    });
    EXPECT_EQ(
        held(Get("equipment/synthesis", {{"eAid", best}, {"material", {better}}, {"sID", {20030001}}, {"sNum", {1}}})),
        best)
        << "what was awakened is left";
}

TEST_F(TownRoutesTest, ANewJobNeedsThoseThatLeadToIt) {
    EXPECT_TRUE(IsRefused("player/change", {{"jID", 120100}}));
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).jobs[0].jLV = 10; });
    const Json changed = Get("player/change", {{"jID", 120100}});
    EXPECT_EQ(changed["user"]["jID"], 120100);
    EXPECT_EQ(Row(changed, "jobs", "jID", 120100)["nu"], 3);
    EXPECT_NE(Row(changed, "decks", "jID", 120100)["slot1"], 0);
    EXPECT_FALSE(Row(changed, "launchers", "jID", 120100).is_null());
    EXPECT_EQ(Rows(Get("home/clearfirstview", {{"fvID", {1}}}), "jobs").back()["nu"], 1);
}

TEST_F(TownRoutesTest, WhatTheProfileLeavesOutStays) {
    const Json before = Get("player/check")["user"];
    const Json after = Get("player/set", {{"uName", "Anna"}, {"hID", 103}, {"greeting", "Hello"}})["user"];
    EXPECT_EQ(after["uName"], "Anna");
    EXPECT_EQ(after["hID"], 103);
    EXPECT_EQ(after["scID"], before["scID"]);
    EXPECT_EQ(Ask("player/set", {{"uName", ""}})["error"], 12001);
    EXPECT_EQ(Ask("player/set", {{"uName", "The Admin"}})["error"], 12002);
}

TEST_F(TownRoutesTest, ResidentsAnswerWhoeverAsks) {
    const auto friends = [&] { return Get("friend/list"); };
    EXPECT_EQ(Row(friends(), "friends", "uID", 1001)["fState"], 3);
    EXPECT_EQ(Row(friends(), "friends", "uID", 1004)["fState"], 2);
    EXPECT_EQ(Row(Get("friend/send", {{"uID", 1005}, {"action", 1}}), "relations", "uID", 1005)["fState"], 1);
    EXPECT_EQ(Row(friends(), "friends", "uID", 1005)["fState"], 3);
    EXPECT_EQ(Badge(8), 1) << "a new friend";
    EXPECT_EQ(Rows(Get("user/search", {{"uCode", "000001006"}}), "users").size(), 1u);
}

TEST_F(TownRoutesTest, AClanIsLedByOne) {
    EXPECT_EQ(Rows(Get("clan/search"), "clanlist")[0]["members"], 2);
    const std::tuple<Json, std::size_t> searches[] = {
        {{{"clName", "Brush"}}, 1u}, {{{"clName", "nobody"}}, 0u}, {{{"clType", 1}}, 1u},
        {{{"clType", 2}}, 0u},       {{{"clAid", 1}}, 1u},         {{{"clAid", 2}}, 0u}};
    for (const auto& [search, found] : searches)
        EXPECT_EQ(Rows(Get("clan/search", search), "clanlist").size(), found) << search;
    EXPECT_EQ(Get("clan/join", {{"clAid", 1}})["clandetail"]["members"], 3);
    EXPECT_EQ(Get("clan/join", {{"clAid", 1}})["clandetail"]["members"], 3) << "once more";
    EXPECT_EQ(Get("clan/expulsion", {{"clAid", 1}, {"uID", 1001}})["clandetail"]["members"], 3) << "not its leader";
    Get("clan/leave", {{"clAid", 1}});

    const std::uint32_t own = Get("clan/set", {{"clName", "Wanderers"}})["clandetail"]["clAid"];
    const auto waiting = Rows(Get("clan/pendingList", {{"clAid", own}}), "clanmembers");
    ASSERT_EQ(waiting.size(), 1u);
    EXPECT_EQ(Get("clan/approval", {{"clAid", own}, {"uID", waiting[0]["uID"]}})["clandetail"]["members"], 2);
    EXPECT_EQ(Get("clan/approval", {{"clAid", own}, {"uID", 1001}})["clandetail"]["members"], 2) << "never asked";
    server.reset();
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    SignIn({{"installID", 7}});
    EXPECT_EQ(Get("home/check")["clandetail"]["clName"], "Wanderers");
    Get("clan/leave", {{"clAid", own}});
    server.reset();
    server = std::make_unique<GameServer>(folder, std::string(key), content);
    server->Change([&](Accounts& accounts, Town&) {
        EXPECT_EQ(accounts.ById(waiting[0]["uID"])->clan.clName, "Wanderers") << "whoever is left leads it on";
    });
}

TEST_F(TownRoutesTest, WhoAskedAClanThatIsGoneHasNotAskedTheNext) {
    const auto found = [this](const char* name) {
        return Get("clan/set", {{"clName", name}})["clandetail"]["clAid"].get<std::uint32_t>();
    };
    const auto waiting = [this](std::uint32_t clan) {
        return Rows(Get("clan/pendingList", {{"clAid", clan}}), "clanmembers").size();
    };
    for (const char* name : {"Wanderers", "Menders"}) {
        const std::uint32_t clan = found(name);
        EXPECT_EQ(waiting(clan), 1u) << name;
        Get("clan/leave", {{"clAid", clan}});
    }
}

TEST_F(TownRoutesTest, ADeckKeepsEachPieceInItsPlace) {
    const Json deck = {{"jID", 110100}, {"dID", 2},   {"dName", "second"}, {"flags", 0}, {"slot1", 1}, {"slot2", 2},
                       {"slot3", 3},    {"slot4", 4}, {"ac1", 5},          {"ac2", 6},   {"ac3", 7}};
    EXPECT_EQ(Row(Get("deck/set", deck), "decks", "dID", 2), deck);
}

TEST_F(TownRoutesTest, WhatIsSoldLiesNowhereAnyMore) {
    constexpr std::uint32_t knight = 120100;
    server->Change([&](Accounts& accounts, Town&) {
        Account& player = Player(accounts);
        player.srunes = {{.srAid = 1, .iID = 60010001}, {.srAid = 2, .iID = 60010001}, {.srAid = 3, .iID = 60010001}};
        player.decksrunes = {{.jID = knight, .dID = 1, .slot = 1, .sr1 = 1, .sr2 = 2, .sr3 = 3}};
        player.decks = {{.jID = knight, .dID = 1, .slot2 = 8, .slot3 = 3}};
        player.subdecks = {{.jID = knight, .dID = 1, .slot = 1, .eAid = 8}, {.jID = knight, .dID = 1, .eAid = 7}};
    });
    for (const int rune : {1, 2, 3}) {
        const Json held = Rows(Get("srune/sell", {{"srAid", {rune}}}), "decksrunes")[0];
        for (const int other : {1, 2, 3})
            EXPECT_EQ(held["sr" + std::to_string(other)], other > rune ? other : 0) << rune;
    }
    const Json sold = Get("equipment/sell", {{"eAid", {8}}});
    EXPECT_EQ(Row(sold, "decks", "jID", knight)["slot2"], 0);
    EXPECT_EQ(Row(sold, "decks", "jID", knight)["slot3"], 3);
    server->Change([&](Accounts& accounts, Town&) {
        ASSERT_EQ(Player(accounts).subdecks.size(), 1u);
        EXPECT_EQ(Player(accounts).subdecks[0].eAid, 7);
    });
}

TEST_F(TownRoutesTest, TheSmithTakesWhatTheSheetsTell) {
    const auto gold = [&] { return Get("player/check")["golds"]["goldF"].get<int>(); };
    const int before = gold();
    const Json awakened =
        Get("equipment/synthesis", {{"eAid", 1}, {"material", {6}}, {"sID", {20030001}}, {"sNum", {1}}});
    EXPECT_EQ(awakened["synthesisResult"], (Json{{"iID", 11010001}, {"syNum", 2}, {"syLV", 2}}));
    EXPECT_EQ(awakened["equipments"]["deleted"], Json({6}));
    EXPECT_EQ(gold(), before - 1000);
    EXPECT_TRUE(IsRefused("equipment/synthesis", {{"eAid", 1}, {"material", {7}}})) << "the third step takes three";
    const int stones = Row(Get("player/check"), "items", "iID", 20030001)["num"];
    EXPECT_TRUE(
        IsRefused("equipment/synthesis", {{"eAid", 1}, {"sID", {20030001, 20030001}}, {"sNum", {stones, stones}}}))
        << "each is taken once";

    server->Change([](Accounts&, Town& town) { town.random = [] { return 0u; }; });
    const Json fused =
        Get("equipment/composite", {{"eAid", 1}, {"material", {7}}, {"abrasives", {20040001}}, {"num", {1}}});
    EXPECT_EQ(fused["compositeResult"]["coExp"], 275) << "50 and half as much again of its own kind, and 200";
    EXPECT_EQ(fused["compositeResult"]["coLV"], 2);
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).equipments[0].coExp = 100; });
    const Json polished = Get("equipment/composite", {{"eAid", 1}, {"abrasives", {20040001}}, {"num", {1}}});
    EXPECT_EQ(polished["compositeResult"]["coLV"], 3) << "300 are just enough";
    server->Change([&](Accounts& accounts, Town&) { Player(accounts).equipments[0].coLV = 99; });
    EXPECT_TRUE(IsRefused("equipment/composite", {{"eAid", 1}, {"abrasives", {20040001}}, {"num", {1}}}))
        << "nothing more can be made of it";

    EXPECT_TRUE(IsRefused("equipment/sell", {{"eAid", {1}}})) << "worn";
    Get("equipment/lock", {{"eAid", 8}, {"flag", 1}});
    EXPECT_TRUE(IsRefused("equipment/sell", {{"eAid", {8}}})) << "locked";
}

}  // namespace

}  // namespace localworld
