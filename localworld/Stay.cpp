#include "localworld/Stay.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <thread>
#include <tuple>

#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Log.h"
#include "engine/MovedServers.h"
#include "engine/ServerClock.h"
#include "engine/Storage.h"
#include "localworld/game/GameServer.h"
#include "localworld/relay/RelayServer.h"

namespace localworld {

namespace {

constexpr std::chrono::seconds longestStart{60}, lookPause{1};
constexpr std::chrono::milliseconds tick{5};

/// Asks for the way only; nothing is sent.
bool CanReachItself() {
    sockaddr_in here{};
    here.sin_family = AF_INET;
    here.sin_port = htons(1);
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int probe = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    const bool can = connect(probe, reinterpret_cast<const sockaddr*>(&here), sizeof here) == 0;
    close(probe);
    return can;
}

/// On a full disk it can't say anything itself.
std::string Reason(const std::string& folder) {
    const std::string probe = folder + "/probe";
    const bool canWrite = engine::WriteFileWhole(probe, std::string(4096, ' '));
    std::error_code ignored;
    std::filesystem::remove(probe, ignored);
    if (!canWrite) return "nothing can be written in " + folder + ": is the disk full?";
    const std::string log = folder + "/world.log";
    const auto bytes = engine::ReadFile(log);
    std::string_view told = bytes ? engine::AsText(*bytes) : "";
    if (told.ends_with('\n')) told.remove_suffix(1);
    told.remove_prefix(told.rfind('\n') + 1);
    return told.empty() ? log + " tells more" : std::string(told);
}

}  // namespace

void HostWorld(const std::string& folder) {
    using RealClock = std::chrono::steady_clock;
    const Attendance attendance(Stay::Gate(folder));
    if (!attendance.Take(Attendance::Server)) return;
    // Without a log it is played all the same.
    if (!std::freopen((folder + "/world.log").c_str(), "w", stderr))
        std::ignore = std::freopen("/dev/null", "w", stderr);
    World world(folder);
    world.Game().Change([](Accounts&, Town& town) { town.hasTutorial = true; });
    attendance.Take(Attendance::Open);

    auto last = RealClock::now();
    std::int64_t passed = attendance.Passed();
    while (!attendance.Take(Attendance::Players)) {
        std::this_thread::sleep_for(tick);
        const auto now = RealClock::now();
        const engine::Time real{std::chrono::nanoseconds(now - std::exchange(last, now)).count()};
        const std::int64_t before = std::exchange(passed, attendance.Passed());
        const bool isWatched = attendance.IsTaken(Attendance::Watched);
        engine::Clock::Get().Advance(isWatched ? real : engine::Time{(passed - before) * 100});
        // A fight goes on in the hour in which the machine fell asleep.
        if (isWatched && world.Relay().IsQuiet()) engine::Clock::Get().CatchUp();
    }
}

Stay::Stay(std::string path, std::vector<std::string> line, bool isPerson)
    : folder(std::move(path)), program(std::move(line)), isWatched(isPerson), attendance(Gate(folder)) {
    if (!CanReachItself())
        throw std::runtime_error("this machine's loopback network is off; \"sudo ip link set lo up\" turns it on");
    attendance.Join(Attendance::Players);
    if (isWatched) attendance.Join(Attendance::Watched);
    for (const auto end = RealClock::now() + longestStart;;) {
        if (attendance.IsTaken(Attendance::Open))
            if (const auto running = World::Join(folder)) {
                connection = *running;
                ahead = attendance.Passed() - engine::ServerTicks();
                isOpen = true;
                return;
            }
        if (!Start() || RealClock::now() > end)
            throw std::runtime_error("the local world doesn't start; " + Reason(folder));
        std::this_thread::sleep_for(tick);
    }
}

bool Stay::Start() {
    int status = 0;
    if (started > 0 && waitpid(started, &status, WNOHANG) == started) started = -1;
    if (WIFEXITED(status) && WEXITSTATUS(status) != 0) return false;
    // Once somebody may have killed it. What ends by a signal at each start would only do so again.
    if (WIFSIGNALED(status) && !isOpen && ++lostStarts > 1) return false;
    if (started > 0 || attendance.IsTaken(Attendance::Server)) return true;

    std::vector<char*> words;
    for (std::string& word : program) words.push_back(word.data());
    words.push_back(nullptr);
    // Neither the end of this player's terminal nor a pipe that he writes to is to end the others' world.
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 0, "/dev/null", O_RDWR, 0);
    posix_spawn_file_actions_adddup2(&files, 0, 1);
    posix_spawn_file_actions_adddup2(&files, 0, 2);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    const int failed = posix_spawn(&started, words[0], &files, &attributes, words.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&files);
    if (failed != 0) started = -1;
    return failed == 0;
}

void Stay::Follow() {
    const auto now = Connection::Load(folder + "/connection.json");
    if (!now || now->bootUrl.empty()) return;
    for (const auto address : {&Connection::bootUrl, &Connection::gameUrl, &Connection::relayUrl})
        engine::MoveServer(connection.*address, *now.*address);
    connection = *now;
}

void Stay::KeepUp() {
    const auto now = RealClock::now();
    const bool mustWait = !isWatched && !attendance.IsTaken(Attendance::Open);
    if (mustWait || now >= nextLook) {
        nextLook = now + lookPause;
        if (!Start()) engine::LogError("the local world has ended and doesn't start again");
        // A player who plays by himself is faster than a program that starts.
        while (mustWait && !attendance.IsTaken(Attendance::Open) && RealClock::now() < now + longestStart && Start())
            std::this_thread::sleep_for(tick);
        Follow();
    }
    if (isWatched) return engine::Clock::Get().CatchUp();
    if (attendance.IsTaken(Attendance::Watched)) {
        constexpr auto frame = std::chrono::nanoseconds(engine::FrameAt60.nanos);
        std::this_thread::sleep_until(lastFrame + frame);
        lastFrame = std::max(lastFrame + frame, now);
    }
    // The fastest of them leads. Whoever falls behind doesn't make the world wait for him when he is left alone.
    constexpr std::int64_t mostBehind = engine::TicksPerSecond / 10;
    std::atomic<std::int64_t>& passed = attendance.Passed();
    std::int64_t world = passed;
    const std::int64_t own = engine::ServerTicks();
    ahead = std::max(ahead, world - mostBehind - own);
    while (own + ahead > world && !passed.compare_exchange_weak(world, own + ahead)) {}
}

}  // namespace localworld
