#include "engine/MessageSocket.h"

#include <gtest/gtest.h>

namespace {

using namespace engine;

TEST(MessageSocketTest, WhoeverNeverReadsIsGivenUpAndWhoSendsWithoutEndIsReadInParts) {
    MessageListener listener;
    MessageSocket other("127.0.0.1", listener.Port());
    std::unique_ptr<MessageSocket> own;
    while (!own) own = listener.Accept();
    const std::vector<std::uint8_t> message(MessageSocket::LongestMessage);
    for (int i = 0; i < 64 && !own->IsBroken(); ++i) own->Send(message), own->Poll();
    EXPECT_TRUE(own->IsBroken()) << "64 MB wait for him";
    std::size_t most = 0, all = 0;
    while (!other.IsBroken()) {
        other.Poll();
        std::size_t now = 0;
        while (other.Receive()) ++now;
        most = std::max(most, now), all += now;
    }
    EXPECT_GT(all, 0u);
    EXPECT_EQ(most, 1u);
}

/// Each of a hundred fighters says up to 1,400 bytes a second, and a relay waits ten for who is silent.
TEST(MessageSocketTest, WhoeverStandsStillAmongAHundredFightersMissesNothing) {
    MessageListener listener;
    MessageSocket other("127.0.0.1", listener.Port());
    std::unique_ptr<MessageSocket> own;
    while (!own) own = listener.Accept();
    const std::vector<std::uint8_t> second(100 * 1400);
    for (int i = 0; i < 10; ++i) own->Send(second), own->Poll();
    int heard = 0;
    while (heard < 10 && !own->IsBroken() && !other.IsBroken()) {
        own->Poll(), other.Poll();
        while (other.Receive()) ++heard;
    }
    EXPECT_EQ(heard, 10);
}

}  // namespace
