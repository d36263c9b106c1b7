#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "tests/support/Transcript.h"

namespace localworld {
class Accounts;
class GameServer;
}  // namespace localworld

/// What the game server is asked while this lives, and what it then keeps of its players otherwise than before: held
/// against a file of tests/play/ledger. Moments are told from now on, secrets not at all, and calls that only look
/// once.
class Ledger {
public:
    /// Every player's way from the title to the town is the same, so that one journey tells it for all.
    enum class SignIn { Skipped, Told };
    /// Told is what they say beside the player's own records, as far as he hasn't heard it last time.
    enum class Answers { Skipped, Told };
    Ledger(localworld::GameServer& server, const std::string& name, SignIn signIn, Answers answers = Answers::Skipped);
    ~Ledger();
    /// As a transcript's.
    std::string Changes() const { return transcript.Changes(); }

private:
    void Hear(const std::string& call, const std::vector<std::uint8_t>& request,
              const std::vector<std::uint8_t>& result, const localworld::Accounts& accounts);
    void TellAnswer(std::int64_t viewerID, const std::vector<std::uint8_t>& result, std::vector<std::string>& told);
    /// All that has changed of all players since it was last asked.
    std::vector<std::string> Compare(const localworld::Accounts& accounts);

    localworld::GameServer& server;
    Transcript transcript;
    std::map<std::int64_t, std::vector<std::uint8_t>> known;                           // of each player
    std::map<std::int64_t, std::map<std::string, std::vector<std::string>>> answered;  // to each player
    std::set<std::string> looks;                                                       // those that were told
    const SignIn signIn;
    const Answers answers;
    bool isSigningIn = false;
};
