#include "tests/support/Partner.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <vector>

#include <gtest/gtest.h>

#include "engine/Crypto.h"
#include "engine/Storage.h"

namespace {

constexpr int childLink = 3;
constexpr const char *worldVariable = "PARTNER_WORLD", *folderVariable = "PARTNER_FOLDER";

std::string ReadLine(int link) {
    std::string line;
    for (char next = 0; read(link, &next, 1) == 1;) {
        if (next == '\n') return line;
        line += next;
    }
    return "";
}

void WriteLine(int link, const std::string& line) {
    const std::string whole = line + "\n";
    if (send(link, whole.data(), whole.size(), MSG_NOSIGNAL) < 0) ADD_FAILURE() << "the other player is gone";
}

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

    // Of the environment all but what the test runner says to this process alone.
    std::vector<std::string> variables{worldVariable + ("=" + world), folderVariable + ("=" + folder)};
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

void Partner::Tell(const std::string& command) const { WriteLine(link, command); }

std::string Partner::Answer() const {
    const std::string answer = ReadLine(link);
    if (answer.empty()) {
        const auto said = engine::ReadFile(log);
        ADD_FAILURE() << "the other player fell silent:\n" << (said ? engine::AsText(*said) : "");
    }
    return answer;
}

std::string Partner::World() { return Variable(worldVariable); }
std::string Partner::Folder() { return Variable(folderVariable); }
std::string Partner::NextCommand() { return ReadLine(childLink); }
void Partner::Reply(std::string answer) {
    std::ranges::replace(answer, '\n', ';');  // a second line would be taken for the next answer
    WriteLine(childLink, answer);
}
