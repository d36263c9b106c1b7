#include "framework/SimpleThreadPool.h"

#include <future>

#include "tests/support/WorldTest.h"

using Tavro::Vintage::SimpleThreadPool;

class SimpleThreadPoolTest : public WorldTest {
protected:
    void Await(const std::shared_ptr<const SimpleThreadPool::Task>& task) {
        while (!task->IsDone()) Step();
    }
};

TEST_F(SimpleThreadPoolTest, RunsTasksInOrderAndSurvivesOneThatFails) {
    SimpleThreadPool pool;
    std::string order;
    std::promise<void> start;
    pool.AddTask([&] { start.get_future().wait(), order += 'A'; });
    const auto failing = pool.AddTask([&] { order += 'B', throw std::runtime_error("on purpose"); });
    const auto last = pool.AddTask([&] { order += 'C'; });
    EXPECT_FALSE(last->IsDone());
    start.set_value();
    Await(last);
    EXPECT_EQ(order, "ABC");
    EXPECT_TRUE(failing->IsFailed());
    EXPECT_FALSE(last->IsFailed());
    ExpectCaughtErrors(1);
}

TEST_F(SimpleThreadPoolTest, EndsWhileItWaitsAndDropsWhatIsQueued) {
    { SimpleThreadPool idle; }
    SimpleThreadPool pool;
    std::promise<void> running;
    std::atomic<bool> release = false;
    pool.AddTask([&] {
        running.set_value();
        while (!release) std::this_thread::yield();
    });
    const auto queued = pool.AddTask([] { FAIL(); });
    running.get_future().wait();
    std::thread releaser([&] {
        while (!pool.AddTask([] { FAIL(); })->IsFailed()) std::this_thread::yield();  // refused from the moment it ends
        release = true;
    });
    pool.Destroy();
    releaser.join();
    EXPECT_TRUE(queued->IsFailed());
    EXPECT_EQ(engine::RealWork::Count(), 0);
}
