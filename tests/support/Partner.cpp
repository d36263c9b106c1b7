#include "tests/support/Partner.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <span>
#include <vector>

#include <gtest/gtest.h>

#include "engine/ByteReader.h"
#include "engine/Crypto.h"
#include "engine/Storage.h"
#include "tests/support/Chance.h"

namespace {

constexpr int childLink = 3;
constexpr const char *worldVariable = "PARTNER_WORLD", *folderVariable = "PARTNER_FOLDER";

/// What goes over the link begins with what it is.
enum Kind : char { Words = 'w', Traffic = 't' };
struct Letter {
    Kind kind = Words;
    std::vector<std::uint8_t> bytes;
};

std::optional<Letter> Read(int link) {
    const auto fill = [link](void* to, std::size_t size) {
        return size == 0 || recv(link, to, size, MSG_WAITALL) == static_cast<ssize_t>(size);
    };
    Letter letter;
    std::uint64_t size = 0;
    if (!fill(&letter.kind, sizeof letter.kind) || !fill(&size, sizeof size)) return std::nullopt;
    letter.bytes.resize(size);
    return fill(letter.bytes.data(), size) ? std::optional(std::move(letter)) : std::nullopt;
}

void Write(int link, Kind kind, std::span<const std::uint8_t> bytes) {
    engine::ByteWriter writer;
    writer.Write(static_cast<char>(kind));
    writer.Write(std::uint64_t{bytes.size()});
    writer.WriteBytes(bytes);
    for (std::size_t gone = 0; gone < writer.bytes.size();) {
        const ssize_t now = send(link, writer.bytes.data() + gone, writer.bytes.size() - gone, MSG_NOSIGNAL);
        if (now < 0) {
            ADD_FAILURE() << "the other player is gone";
            return;
        }
        gone += static_cast<std::size_t>(now);
    }
}

/// The servers are in the first player's program. He answers while he waits for this one, so that both have their turns
/// in a fixed order.
class Road : engine::Neighbour {
public:
    Road() {
        SetChance(2);  // two devices with the same keys would be one player
        engine::NearListener::SetExchange([this](int port, auto line) { courier.Take(port, std::move(line)); });
    }

private:
    void Step() override {
        // To look each frame for what has come would take most of the time: the other program has to wake up for it.
        constexpr auto pause = engine::Time::Seconds(0.1);
        if (!courier.HasLines()) return;
        const Courier::Letter letter = courier.Collect();
        if (letter.empty() && engine::Neighbour::Now() - last < pause) return;
        last = engine::Neighbour::Now();
        Write(childLink, Traffic, letter);
        const auto answer = Read(childLink);
        if (!answer) _exit(0);  // nobody plays any more
        courier.Deliver(answer->bytes);
    }
    Courier courier;
    engine::Time last;
};

std::string Variable(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

}  // namespace

Partner::Partner(const std::string& role, const std::string& world, const std::string& folder)
    : log(folder + "/partner.log") {
    std::filesystem::create_directories(folder);
    int ends[2];
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0, ends) != 0) throw std::runtime_error("no pair of sockets");
    link = ends[0];
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_adddup2(&files, ends[1], childLink);
    posix_spawn_file_actions_addopen(&files, 1, log.c_str(), O_CREAT | O_WRONLY | O_TRUNC, 0600);
    posix_spawn_file_actions_adddup2(&files, 1, 2);

    // Of the environment all but what the test runner says to this process alone. He is killed in the end, so that what
    // he leaves behind must lie in his folder.
    std::vector<std::string> variables{
        worldVariable + ("=" + world), folderVariable + ("=" + folder), "TEST_TMPDIR=" + folder};
    for (char** one = environ; *one; ++one)
        if (!std::string_view(*one).starts_with("GTEST_")) variables.emplace_back(*one);
    std::vector<std::string> words{"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=" + role};
    const auto pointers = [](std::vector<std::string>& texts) {
        std::vector<char*> all;
        for (std::string& text : texts) all.push_back(text.data());
        all.push_back(nullptr);
        return all;
    };
    const int failed =
        posix_spawn(&process, words[0].c_str(), &files, nullptr, pointers(words).data(), pointers(variables).data());
    posix_spawn_file_actions_destroy(&files);
    close(ends[1]);
    if (failed != 0) throw std::runtime_error("the other player can't be started");
}

Partner::~Partner() {
    close(link);
    kill(process, SIGKILL);
    waitpid(process, nullptr, 0);
}

void Partner::Tell(const std::string& command) const { Write(link, Words, engine::AsBytes(command)); }

std::string Partner::Answer() {
    while (const auto letter = Read(link)) {
        if (letter->kind == Words) return {letter->bytes.begin(), letter->bytes.end()};
        courier.Deliver(letter->bytes);
        engine::Neighbour::StepAll();
        Write(link, Traffic, courier.Collect());
    }
    const auto said = engine::ReadFile(log);
    ADD_FAILURE() << "the other player fell silent:\n" << (said ? engine::AsText(*said) : "");
    return "";
}

std::string Partner::World() { return Variable(worldVariable); }
std::string Partner::Folder() { return Variable(folderVariable); }
std::string Partner::NextCommand() {
    static Road road;
    const auto letter = Read(childLink);
    return letter ? std::string(letter->bytes.begin(), letter->bytes.end()) : "";
}
void Partner::Reply(const std::string& answer) { Write(childLink, Words, engine::AsBytes(answer)); }
