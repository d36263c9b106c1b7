/*
 * Ends a second process at random moments while it downloads, and checks that the next start over
 * the same folder finds each bundle whole or missing, and none lost that was stored. Work writes
 * the list to a file, runs this same program again with STORE_WORK set and kills it; that variable
 * makes the program register StoreCrashWorker, which works the store and reports by lines on its
 * standard output. The test then opens the store itself, compares it with what the server gave,
 * and serves new versions for the next round.
 */
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <set>
#include <sstream>
#include <thread>

#include "app/AssetBundleManager.h"
#include "app/AssetBundleSmartDownloadOperation.h"
#include "engine/Storage.h"
#include "engine/Strings.h"
#include "tests/app/StoreBench.h"

// A process that only works the store is ended at random moments, and what the next start finds is looked at.
// STORE_KILLS says how often; each time the server has new versions of some of the ten bundles.

using namespace AssetBundles;

namespace {

constexpr int BundleCount = 10;

class StoreCrash : public StoreTest {
protected:
    static std::string NameOf(int bundle) { return "bundle" + std::to_string(bundle); }

    void ServeRound(int round) {
        std::vector<ManifestEntry> manifest;
        for (int i = 0; i < BundleCount; ++i) {
            manifest.push_back({NameOf(i)});
            const int version = (round + i) / 2 + 1;  // half of them change in each round
            // Bundles whose version stays are not served again. In rounds 0 to 2 bundle 0 has the
            // versions 1, 1, 2 and bundle 1 has 1, 2, 2.
            if (round > 0 && version == (round - 1 + i) / 2 + 1) continue;
            std::mt19937 random(static_cast<unsigned>(i * 1000 + version));
            std::string text(20'000 + random() % 40'000, ' ');
            for (char& c : text) c = static_cast<char>(random() % 64);
            Serve(NameOf(i), MakeSampleBundle(text), i % 4, i % 3 ? "Standard" : "Extra", version);
        }
        // The bundle names are the same in all rounds, so this entry is what makes the manifest
        // differ.
        manifest.push_back({"round" + std::to_string(round)});
        ServeManifest(manifest);
    }

    // The list on its way to the other process.
    std::string ListPath() const { return root + ".list"; }
    void WriteList() const {
        // ReadList splits at white space, so no field may be empty or hold a blank.
        std::ofstream file(ListPath());
        for (const auto& [name, info] : list)
            file << name << ' ' << info.Directory << ' ' << info.DirectoryVersion << ' ' << info.Hash << ' '
                 << info.Size << ' ' << info.CipherMode << ' ' << info.Compression << '\n';
    }
    void ReadList(const std::string& path) {
        std::ifstream file(path);
        std::string name;
        for (AssetBundleFileInfo info; file >> name >> info.Directory >> info.DirectoryVersion >> info.Hash >>
                                       info.Size >> info.CipherMode >> info.Compression;)
            list.emplace_back(name, info);
    }

    struct Run {
        std::set<std::string> stored;  // hashes of what it had seen stored
        bool isEnded = false;
        double seconds = 0;
    };
    /// Works the store in another process, and ends it after so many seconds; never, when they are negative.
    Run Work(double seconds) {
        WriteList();
        int ends[2];
        // Both ends close on exec. The worker keeps just the copy made as its standard output, so
        // the pipe ends when the worker does.
        EXPECT_EQ(pipe2(ends, O_CLOEXEC), 0);
        const std::string about = root + "|" + server.Url() + "|" + ListPath();
        const pid_t worker = fork();
        if (worker == 0) {
            dup2(ends[1], STDOUT_FILENO);
            setenv("STORE_WORK", about.c_str(), 1);
            // It runs one test, whichever part of them this process has.
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            execl("/proc/self/exe", "worker", "--gtest_filter=StoreCrashWorker.*", "--gtest_brief=1", nullptr);
            // Leaves without running the parent's exit handlers or writing its unflushed output;
            // 127 fails the status check below.
            _exit(127);
        }
        // As long as this process held a writing end, read would not report the end of the pipe.
        close(ends[1]);
        std::string told;
        const auto readUntil = [&](std::string_view line) {
            char part[4096];
            for (ssize_t count; told.find(line) == told.npos && (count = read(ends[0], part, sizeof(part))) > 0;)
                told.append(part, static_cast<std::size_t>(count));
        };
        // The time counts from here, so starting the program and reading the list are not in it.
        readUntil("start\n");
        const auto start = std::chrono::steady_clock::now();
        if (seconds >= 0) {
            std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
            kill(worker, SIGKILL);
        }
        readUntil("end\n");
        Run run{.isEnded = told.find("end\n") != told.npos,
                .seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count()};
        // The worker does not report this text, so the call reads on to the end of the pipe.
        readUntil("nothing more");
        close(ends[0]);
        int status = 0;
        EXPECT_EQ(waitpid(worker, &status, 0), worker);
        EXPECT_TRUE(WIFSIGNALED(status) || WEXITSTATUS(status) == 0) << told;
        std::istringstream lines(told);
        // A kill may cut the last line. Without its newline getline meets the end of the text, and
        // half a hash is not taken for a stored one.
        for (std::string line; std::getline(lines, line) && !lines.eof();)
            if (line.starts_with("stored ")) run.stored.insert(line.substr(7));
        return run;
    }
};

// Output into a pipe is buffered in full, so without the flush a kill would swallow lines already
// reported.
void Report(const std::string& line) {
    std::puts(line.c_str());
    std::fflush(stdout);
}

/// What the other process runs. It is a test only there.
class StoreCrashWorker : public StoreCrash {
    void TestBody() override;
};
// Registration happens before main and depends on the variable, so an ordinary run does not have
// this test.
[[maybe_unused]] const auto* worker =
    std::getenv("STORE_WORK")
        ? testing::RegisterTest("StoreCrashWorker", "Works", nullptr, nullptr, __FILE__, __LINE__,
                                []() -> StoreCrash* { return new StoreCrashWorker; })
        : nullptr;

void StoreCrashWorker::TestBody() {
    const auto parts = engine::Split(std::getenv("STORE_WORK"), '|');
    ReadList(parts[2]);
    Report("start");
    auto& storage = *AssetBundleManager::Initialize(parts[0], parts[1], 131072, true, false);
    storage.RefreshFromAssetBundleFileInfos(list, unneeded);
    std::vector<std::string> names;
    for (const auto& [name, info] : list) names.push_back(name);
    storage.SelectAssetBundleStoreToLocalStorageDirect(names);
    std::set<std::string> told;
    const auto download = storage.SyncDownload(30);
    // The body runs once even without a download, so that bundles stored by earlier runs are
    // reported too.
    do {
        Step();
        for (const auto& [name, info] : list)
            if (AssetBundleManager::IsCached(name) && told.insert(name).second) Report("stored " + info.Hash);
        ASSERT_TRUE(!download || download->Error().empty()) << download->Error();
    } while (download && !download->IsDone());
    ASSERT_TRUE(AssetBundleManager::LoadManifest());
    // Deleting belongs to the work that may be interrupted.
    storage.DeleteUnnessaryFiles();
    Report("end");
}

TEST_F(StoreCrash, ANextStartPutsRightWhateverWasInterrupted) {
    const char* asked = std::getenv("STORE_KILLS");
    const int kills = asked ? std::atoi(asked) : 20;
    server.SetPause(std::chrono::microseconds(100));
    ServeRound(0);
    const Run whole = Work(-1);
    ASSERT_TRUE(whole.isEnded);

    std::mt19937 random(std::random_device{}());
    std::set<std::string> stored = whole.stored;
    // With 20 kills asked for, rounds go on beyond 20, up to 80, while no more than 5 runs were
    // interrupted.
    int interrupted = 0;
    // On a busy machine some are through before they are killed, so others follow.
    for (int round = 1; round <= kills || (interrupted <= kills / 4 && round <= 4 * kills); ++round) {
        ServeRound(round);
        const double seconds =
            whole.seconds * static_cast<double>(random() % 700) / 1000;  // less is left to do than at first
        const Run run = Work(seconds);
        interrupted += !run.isEnded;
        SCOPED_TRACE("round " + std::to_string(round) + ", ended after " + std::to_string(seconds) + " s of " +
                     std::to_string(whole.seconds));

        Start().RefreshFromAssetBundleFileInfos(list, unneeded);
        stored.insert(run.stored.begin(), run.stored.end());
        std::set<std::string> found;
        for (const auto& [name, file] : files) {
            const bool isCached = AssetBundleManager::IsCached(name);
            if (isCached) {
                found.insert(file.info.Hash);
                EXPECT_EQ(ReadWhole(AssetBundleManager::GetNakeidFileFullPath(name, "")), file.stored)
                    << name << " is half";
            }
            // A bundle may be missing if it was not yet stored, but a hash once seen stored and
            // still wanted must be there.
            EXPECT_TRUE(isCached || !stored.contains(file.info.Hash)) << name << " is lost";
        }
        // Later rounds answer for what was found now; hashes of replaced versions drop out.
        stored = std::move(found);
        if (round % 3 == 0) {  // the other times the next run finds it as it is
            DownloadAll();
            AssetBundleManager::VirtualStorage()->DeleteUnnessaryFiles();
            // One file for each served name: old versions and temporary files are gone.
            EXPECT_EQ(FilesOnDisk().size(), files.size());
            for (const auto& [name, file] : files) {
                EXPECT_EQ(ReadWhole(PathOf(name)), file.stored) << name;
                stored.insert(file.info.Hash);
            }
        }
        if (HasFailure()) return;
    }
    EXPECT_GT(interrupted, kills / 4);
    std::filesystem::remove(ListPath());
}

}  // namespace
