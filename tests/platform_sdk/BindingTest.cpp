/*
 * Tests the layer that wraps the SDK's native objects: ownership of proxies, bounds and iteration
 * in its containers, errors kept pending until thrown, and callbacks answered from another thread.
 * WhatFails turns an SdkException into one line of text, so a whole failure can be compared at
 * once. For callbacks, a request is registered through AwaitAnswer, Reply answers it from a thread
 * of its own, and Note writes down what reached the game. Pending errors are kept by thread and by
 * library, so a test that raises one also has to take it away.
 */
#include <gmock/gmock.h>

#include <thread>

#include "platform_sdk/binding/CallbackTable.h"
#include "platform_sdk/binding/InGameNoticeRecords.h"
#include "platform_sdk/binding/ServiceManager.h"
#include "platform_sdk/binding/StoreRecords.h"
#include "tests/support/WorldTest.h"

namespace {

using namespace Morvath;
using testing::ElementsAre;

// Joins the parameter's name and the message with a bar. An error that names no parameter
// therefore starts with the bar, as in "|the proxy was released". Exceptions of other types pass
// through and fail the test.
template <class F>
std::string WhatFails(F run) {
    try {
        run();
    } catch (const SdkException& error) {
        return error.Parameter() + "|" + error.what();
    }
    return "nothing";
}

/// Counts the library's objects.
struct Counted {
    // Goes up in both constructors and down in the destructor. Copy assignment leaves it alone,
    // since no object begins or ends there.
    static inline int living = 0;
    Counted() { ++living; }
    Counted(const Counted&) { ++living; }
    Counted& operator=(const Counted&) = default;
    ~Counted() { --living; }
    std::string name;
};

TEST(SdkProxy, EachObjectIsReleasedOnceByItsOwner) {
    {
        Record<Counted> owner;
        // The false makes this a view: it reads and writes the owner's object but must not end it.
        Record<Counted> view(&owner.Native(), false);
        view.Native().name = "one";
        EXPECT_EQ(owner.Native().name, "one");
        Record<Counted> copy = view;
        EXPECT_EQ(Counted::living, 2) << "a copy is an object of its own";
        // Disposing a view, even twice, ends no object, so owner and copy still make two.
        view.Dispose();
        view.Dispose();
        EXPECT_EQ(Counted::living, 2);
        Record<Counted> moved = std::move(owner);
        // Moving takes the object out of the source, which is left with a null pointer.
        EXPECT_EQ(owner.getCPtr(&owner), nullptr);
        // Assigning a view to a proxy that is kept must give it an object of its own. That makes
        // three: copy's, moved's and owner's.
        owner = Record<Counted>(&moved.Native(), false);
        EXPECT_TRUE(owner.Owns()) << "what is kept must not end with another's object";
        EXPECT_EQ(Counted::living, 3);
        // The first call ends the copy's object, bringing three down to two; the second finds
        // nothing left to release.
        copy.Dispose();
        copy.Dispose();
        EXPECT_EQ(Counted::living, 2);
        EXPECT_EQ(WhatFails([&] { copy.Native(); }), "|the proxy was released");
    }
    EXPECT_EQ(Counted::living, 0);
    EXPECT_EQ(Record<Counted>::getCPtr(nullptr), nullptr);

    // This object lives on the stack, so its proxy must not delete it although it is told that it
    // owns it. The first Dispose throws; the second passes quietly, and the pointer is null
    // afterwards.
    Counted service;
    SdkOwned<Counted> wrong(&service, true);
    EXPECT_EQ(WhatFails([&] { wrong.Dispose(); }), "|C++ destructor does not have public access");
    wrong.Dispose();
    EXPECT_EQ(wrong.getCPtr(&wrong), nullptr);
}

TEST(SdkProxy, RecordsHandOutViewsOfTheirParts) {
    NotificationPayload payload;
    // Accessors without "get" lead into the record itself, so what is set through them changes the
    // payload.
    payload.appInfo().setMarketAppLink("market://a");
    payload.notificationInfoList().Add(NotificationInfo());
    payload.notificationInfoList()[0].setTitle("one");
    // The copy takes the nested list along. Changing the first title to "two" afterwards must
    // leave "one" in the copy.
    const NotificationPayload copy = payload;
    payload.notificationInfoList()[0].setTitle("two");
    EXPECT_EQ(copy.getAppInfo().getMarketAppLink(), "market://a");
    EXPECT_EQ(copy.getNotificationInfoList()[0].getTitle(), "one");

    NotificationBannerInfo banner;
    banner.setTitle("news");
    banner.setBackgroundColor(RGBA_8888(1, 2, 3, 255));
    banner._setBtnType(2);
    const NotificationBannerInfo other = banner;
    EXPECT_EQ(other.getTitle(), "news");
    EXPECT_EQ(other.getBackgroundColor().toJson(), R"({"r":1,"g":2,"b":3,"a":255})");
    EXPECT_EQ(other.getBtnType(), 2);

    MorvathConfiguration config("APP");
    config.setApplicationPhase(Phase::StagingPhase).setOffLineMode(true);
    // Five thousand million doesn't fit in 32 bits, so a narrower field on the way would show
    // here.
    config.networkConfiguration().setMaximumCacheSize(5'000'000'000).setTimeout(7);
    EXPECT_EQ(config.getApplicationPhase(), Phase::StagingPhase);
    EXPECT_EQ(config.getNetworkConfiguration().getMaximumCacheSize(), 5'000'000'000);
    EXPECT_EQ(config.getNetworkConfiguration().getTimeOut(), 7);
    EXPECT_TRUE(SorudAdapterConfiguration::Null().isNull());
    EXPECT_FALSE(SorudAdapterConfiguration("key", "secret").isNull());
}

TEST(SdkContainers, AskTheirNumbersBeforeTheyUseThem) {
    IntList list{1, 2, 3};
    std::vector<std::int32_t> room(3);
    // The list has indices 0 to 2. GetRange(2, 2) would end at 4, and copying three elements to
    // place 1 of a room of three needs four places. Copying nothing from the very end is allowed,
    // and so is a capacity equal to the count.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] { list.getitem(3); }, "index|Value is out of range"},
        {[&] { list.getitem(-1); }, "index|Value is out of range"},
        {[&] { list.RemoveAt(3); }, "index|Value is out of range"},
        {[&] { list.Insert(4, 0); }, "index|Value is out of range"},
        {[&] { list.GetRange(2, 2); }, "count|Value is out of range"},
        {[&] { list.SetRange(2, list); }, "count|Value is out of range"},
        {[&] { IntList::Repeat(1, -1); }, "count|Value is out of range"},
        {[&] { list.SetCapacity(2); }, "Capacity|Value is out of range"},
        {[&] { list.SetCapacity(-1); }, "Capacity|Value is out of range"},
        {[&] { list.CopyTo(-1, room, 0, 1); }, "index|Value is less than zero"},
        {[&] { list.CopyTo(0, room, -1, 1); }, "arrayIndex|Value is less than zero"},
        {[&] { list.CopyTo(0, room, 0, -1); }, "count|Value is less than zero"},
        {[&] { list.CopyTo(room, 1); }, "|Number of elements to copy is too large."},
        {[&] { list.CopyTo(3, room, 3, 0); }, "nothing"},
        {[&] { list.SetCapacity(3); }, "nothing"},
        {[&] { StringStringMap().getitem("a"); }, "key|key not found"}};
    for (const auto& [run, told] : cases) EXPECT_EQ(WhatFails(run), told);
    // The refused calls must have left the list as it was.
    EXPECT_THAT(list.Native(), ElementsAre(1, 2, 3));

    // Adding the list to itself gives 1 2 3 1 2 3. Reversing two elements from index 1 gives 1 3 2
    // 1 2 3, and the two nines then replace the elements at 3 and 4.
    list.AddRange(list);
    list.Reverse(1, 2);
    list.SetRange(3, {9, 9});
    EXPECT_THAT(list.Native(), ElementsAre(1, 3, 2, 9, 9, 3));
    EXPECT_EQ(list.IndexOf(9), 3);
    EXPECT_EQ(list.LastIndexOf(9), 4);
    EXPECT_EQ(list.LastIndexOf(7), -1);
    // Takes out the first nine alone, leaving 1 3 2 9 3, from which two elements at index 2 are 2
    // and 9.
    EXPECT_TRUE(list.Remove(9));
    EXPECT_FALSE(list.Remove(7));
    EXPECT_THAT(list.GetRange(2, 2).Native(), ElementsAre(2, 9));
}

TEST(SdkContainers, AWalkEndsWhenTheSizeChanges) {
    StringList list{"a", "b"};
    auto walk = list.GetEnumerator();
    const auto current = [&] { return WhatFails([&] { walk.Current(); }); };
    EXPECT_EQ(current(), "|Enumeration not started.");
    EXPECT_TRUE(walk.MoveNext());
    EXPECT_EQ(walk.Current(), "a");
    EXPECT_TRUE(walk.MoveNext());
    EXPECT_FALSE(walk.MoveNext());
    // Asking again after the end stays false and doesn't start over.
    EXPECT_FALSE(walk.MoveNext());
    EXPECT_EQ(current(), "|Enumeration finished.");
    walk.Reset();
    EXPECT_TRUE(walk.MoveNext());
    // A new element breaks the walk for good: it can't go on, be read or be reset.
    list.Add("c");
    EXPECT_FALSE(walk.MoveNext());
    EXPECT_EQ(current(), "|Collection modified.");
    EXPECT_EQ(WhatFails([&] { walk.Reset(); }), "|Collection modified.");

    StringStringMap map;
    // Added out of order on purpose, because the walk below must follow the keys.
    map.Add("b", "2");
    map.Add("a", "1");
    std::vector<std::string> seen;
    for (const auto& [key, value] : map) seen.push_back(key + value);
    EXPECT_THAT(seen, ElementsAre("a1", "b2"));
    EXPECT_THAT(map.Values(), ElementsAre("1", "2"));
    std::vector<StringStringMap::Item> copies(3);
    // Two items from place 1 fill a room of three and leave place 0 untouched. From place 2 they
    // would need four.
    map.CopyTo(copies, 1);
    EXPECT_THAT(
        copies, ElementsAre(StringStringMap::Item(), StringStringMap::Item("a", "1"), StringStringMap::Item("b", "2")));
    EXPECT_EQ(WhatFails([&] { map.CopyTo(copies, 2); }), "|Number of elements to copy is too large.");
    EXPECT_EQ(WhatFails([&] { map.Add("a", "3"); }), "key|key already exists");
    // Key and value must both match. "a" still holds "1", since the refused Add didn't overwrite
    // it, and so the removal below succeeds.
    EXPECT_FALSE(map.Contains({"a", "2"}));
    EXPECT_TRUE(map.Remove(StringStringMap::Item("a", "1")));
    EXPECT_EQ(map.Count(), 1);
}

TEST(SdkContainers, ACopyOutlivesItsList) {
    BillingProductInfoVector list;
    list.Add(BillingProductInfo());
    list[0].setPrice("20");
    // This copy has its own object, so clearing the list can't take the price away.
    const BillingProductInfo kept = list.getitemcopy(0);
    list.Clear();
    EXPECT_TRUE(kept.Owns());
    EXPECT_EQ(kept.getPrice(), "20");
}

TEST(SdkErrors, StayWithTheirThreadUntilTheyAreThrown) {
    constexpr Module module = Module::Vintrek;
    RaiseNative(module, SdkErrorKind::IO, "first");
    // The second error replaces the first, which is never told.
    RaiseNative(module, SdkErrorKind::Overflow, "second");
    std::thread([] { EXPECT_FALSE(SWIGPendingException::Pending(module)); }).join();
    EXPECT_EQ(WhatFails([] { ThrowPending(Module::Morvath); }), "nothing") << "each library has its own";
    // An argument error raised over a pending one carries its message along, and throwing empties
    // the slot.
    RaiseNative(module, SdkErrorKind::ArgumentNull, "third", "list");
    EXPECT_EQ(WhatFails([] { ThrowPending(module); }), "list|third Inner Exception: second");
    EXPECT_EQ(WhatFails([] { ThrowPending(module); }), "nothing");

    SWIGPendingException::Set(module, SdkException(SdkErrorKind::System, "lost"));
    // Setting an error while another waits throws at once and keeps the earlier one.
    EXPECT_EQ(WhatFails([] { SWIGPendingException::Set(module, SdkException(SdkErrorKind::System, "new")); }),
              "|FATAL: An earlier pending exception from unmanaged code was missed and thus not thrown (lost)");
    EXPECT_STREQ(SWIGPendingException::Retrieve(module)->what(), "lost");
}

/// A request of a class, and its answer from another thread.
class SdkAnswersTest : public WorldTest {
protected:
    struct Owner {};
    using Delegate = ResultDelegate<BillingProductInfoList>;
    using Answer = native::Result<native::BillingProductInfoList>;

    // Writes one line for each answer, such as "ok 20 owned -": success, price, whether the list
    // is the callback's own or a view, and the error's message. A dash stands for a missing list
    // or error.
    Delegate Note() {
        return engine::Bind(&owner, [this](bool isSuccess, const std::optional<BillingProductInfoList>& list,
                                           const std::optional<Error>& error) {
            calledOn = std::this_thread::get_id();
            answers.push_back(
                std::string(isSuccess ? "ok " : "failed ") +
                (list ? list->getProductList()[0].getPrice() + (list->Owns() ? " owned" : " seen") : "-") + " " +
                (error ? error->getMessage() : "-"));
        });
    }
    // A null message means success and a null price means no list. List and error are locals of
    // the thread, which has ended when this returns, so an answer delivered later can't rest on
    // their memory.
    static void Reply(Answer answer, const char* price, const char* message) {
        std::thread([=] {
            const native::BillingProductInfoList list{.ProductList = {{.Price = price ? price : ""}}};
            const native::Error error{-1, message ? message : ""};
            answer(!message, price ? &list : nullptr, message ? &error : nullptr);
        }).join();
    }

    engine::Referable owner;
    std::vector<std::string> answers;
    std::thread::id calledOn;
};

TEST_F(SdkAnswersTest, ReachTheirOwnCallbackOnceOnTheMainThread) {
    // With true, the callback waits for the main thread. The contexts are consecutive numbers that
    // tell the two requests apart.
    const Answer first = AwaitAnswer<Owner>(Note(), true), second = AwaitAnswer<Owner>(Note(), true);
    EXPECT_EQ(second.context, first.context + 1);
    // Answered in reverse, to show that each reply finds its request by context and that delivery
    // follows the order of the replies.
    Reply(second, "20", nullptr);
    Reply(first, nullptr, "sold out");
    Reply(second, "30", nullptr);  // too much
    EXPECT_TRUE(answers.empty()) << "never before the next frame";
    Step();
    EXPECT_THAT(answers, ElementsAre("ok 20 owned -", "failed - sold out"));
    EXPECT_EQ(calledOn, std::this_thread::get_id());
}

TEST_F(SdkAnswersTest, WithoutADispatcherComeAtOnceAndAreOnlySeen) {
    // With false, the callback runs inside Reply on the answering thread and sees the caller's
    // list without owning it.
    Reply(AwaitAnswer<Owner>(Note(), false), "20", nullptr);
    EXPECT_THAT(answers, ElementsAre("ok 20 seen -"));
    EXPECT_NE(calledOn, std::this_thread::get_id());
    // An empty delegate may be answered too; there is nothing to call.
    Reply(AwaitAnswer<Owner>(Delegate(), false), "20", nullptr);
    // Raises an error after the request was registered, as a library does when it refuses a call.
    // ThrowPending then also drops the waiting callback, so the late reply reaches nobody.
    const auto refuse = [](Answer answer) {
        RaiseNative(Module::Morvath, SdkErrorKind::Argument, "refused");
        return answer;
    };
    const Answer refused = refuse(AwaitAnswer<Owner>(Note(), false));
    EXPECT_EQ(WhatFails([] { ThrowPending(); }), "|refused");
    Reply(refused, "20", nullptr);
    EXPECT_EQ(answers.size(), 1u) << "nobody waits for what was never asked";
    // What a callback throws must not escape into the answering thread; it is caught and counted.
    Delegate failing = engine::Bind(&owner, [] { throw std::runtime_error("broken"); });
    Reply(AwaitAnswer<Owner>(failing, false), "20", nullptr);
    ExpectCaughtErrors(1);
}

}  // namespace
