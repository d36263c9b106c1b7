#include <csignal>
#include <cstdio>

#include <gtest/gtest.h>
#include <unistd.h>

namespace {

/// CTest ends a group of tests after ten minutes without a word on which one hangs.
class HungTest : public testing::Environment {
public:
    void SetUp() override {
        std::signal(SIGALRM, [](int) {
            if (const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info())
                std::fprintf(stderr, "%s.%s is still running\n", test->test_suite_name(), test->name());
        });
        alarm(590);
    }
};

const auto* const hungTest = testing::AddGlobalTestEnvironment(new HungTest);

}  // namespace
