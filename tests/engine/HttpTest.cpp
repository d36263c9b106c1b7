/*
 * Runs a small server on this machine and checks how requests and file downloads end: well, with
 * an HTTP error, with a network error or cancelled. The server answers on its own thread, while
 * outcomes reach the test's thread through PollTransfers, so a test starts a transfer, waits with
 * WaitFor and then reads the result. Downloads keep one more rule: the file is whole or it is not
 * there. The fixture's destructor ends what is still under way before it stops the server.
 */
#include "engine/Http.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <sys/resource.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/FrameParts.h"
#include "engine/Storage.h"
#include "tests/support/EmptyFolder.h"

using namespace engine;

namespace {

// Polls transfers about once a millisecond until the condition holds, and gives up after 5000
// rounds. The condition is asked once more for the answer, so asking it must change nothing.
template <class F>
bool WaitFor(F holds) {
    for (int i = 0; i < 5000 && !holds(); ++i) {
        PollTransfers();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return holds();
}

class HttpTest : public testing::Test {
protected:
    HttpTest() {
        server.Get("/text", [](const auto&, auto& answer) {
            answer.set_header("X-Kind", "plain");
            answer.set_content("hello", "text/plain");
        });
        server.Post("/echo", [](const auto& request, auto& answer) {
            answer.set_content(request.get_header_value("X-Session") + "|" + request.body, "text/plain");
        });
        server.Get("/moved", [](const auto&, auto& answer) { answer.set_redirect("/text"); });
        server.Get(
            "/large", [](const auto&, auto& answer) { answer.set_content(std::string(300'000, 'x'), "text/plain"); });
        server.Get("/cut", [](const auto&, auto& answer) {
            // Promises 100,000 bytes and breaks off after 50,000, so the client sees a good status
            // and then an unfinished body.
            answer.set_content_provider(100'000, "text/plain", [](size_t offset, size_t, httplib::DataSink& sink) {
                if (offset >= 50'000) return false;
                sink.write(std::string(50'000, 'x').data(), 50'000);
                return true;
            });
        });
        server.Get("/silent", [this](const auto&, auto& answer) {
            // Waits up to five seconds, in slices of 10 milliseconds, so that the end of a test
            // need not wait for all of it.
            for (int i = 0; i < 500 && !ending; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
            answer.set_content("late", "text/plain");
        });
        // Any free port will do, but it must be bound before the thread starts, because the
        // address is made from it.
        base = "http://127.0.0.1:" + std::to_string(server.bind_to_any_port("127.0.0.1"));
        // The loop below holds the test back until the server runs, so that neither a request nor
        // the destructor's stop comes too early.
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    ~HttpTest() override {
        // Must come first: it frees a handler still waiting in "/silent", which the join below
        // would otherwise wait for. The join is needed because destroying a running std::thread
        // ends the program.
        ending = true;
        ResetTransfers();
        server.stop();
        thread.join();
        std::filesystem::remove_all(folder);
    }

    HttpRequestPtr Get(const std::string& path, double timeout = 0) {
        auto request = std::make_shared<HttpRequest>("GET", base + path);
        request->SetTimeout(timeout);
        request->Send();
        return request;
    }
    FileDownload::Result Download(const std::string& url, const std::string& path, double idle = 0) {
        std::atomic<bool> ended = false;
        FileDownload::Result result;
        // The handle is kept in a variable because a dropped download does not call back. The
        // callback stores the result before it sets the flag, so whoever sees the flag finds the
        // result complete.
        const auto download = FileDownload::Start(url, path, {}, idle, nullptr, [&](const auto& r) {
            result = r;
            ended = true;
        });
        EXPECT_TRUE(WaitFor([&] { return ended.load(); }));
        return result;
    }

    httplib::Server server;
    std::thread thread;
    std::string base;
    std::atomic<bool> ending = false;
    const std::string folder = EmptyFolder("http");
};

TEST_F(HttpTest, AnswersShowAtTheNextFrameOnly) {
    const auto request = Get("/text");
    // Long enough for a local answer to arrive, yet the request is not done, since nothing has
    // polled.
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    EXPECT_FALSE(request->IsDone());
    ASSERT_TRUE(WaitFor([&] { return request->IsDone(); }));
    EXPECT_EQ(request->Text(), "hello");
    // Header names are found whatever their case.
    EXPECT_EQ(request->Header("x-kind"), "plain");
    EXPECT_EQ(request->Status(), 200);
    EXPECT_EQ(request->Progress(), 1);
}

TEST_F(HttpTest, TellsNetworkErrorsFromHttpErrors) {
    // A redirect is not followed and is no error of either kind. "/cut" keeps its status of 200
    // although the body failed, and "/silent" has 0 because no status came within 0.2 seconds. The
    // error text belongs to network errors, so it stays empty for a 404.
    const struct {
        std::string path;
        int status;
        bool network, http;
    } cases[] = {{"/text", 200, false, false},
                 {"/moved", 302, false, false},
                 {"/none", 404, false, true},
                 {"/cut", 200, true, false},
                 {"/silent", 0, true, false}};
    for (const auto& expected : cases) {
        const auto request = Get(expected.path, 0.2);
        ASSERT_TRUE(WaitFor([&] { return request->IsDone(); })) << expected.path;
        EXPECT_EQ(request->Status(), expected.status) << expected.path;
        EXPECT_EQ(request->IsNetworkError(), expected.network) << expected.path;
        EXPECT_EQ(request->IsHttpError(), expected.http) << expected.path;
        EXPECT_EQ(request->Error().empty(), !expected.network) << expected.path;
    }
    // Nothing is expected to listen on port 1, so the connection itself fails.
    HttpRequest refused("GET", "http://127.0.0.1:1/");
    refused.Send();
    ASSERT_TRUE(WaitFor([&] { return refused.IsDone(); }));
    EXPECT_TRUE(refused.IsNetworkError());
}

TEST_F(HttpTest, PostsABodyAndKeepsHeadersApart) {
    HttpRequest request("POST", base + "/echo");
    // The line break must be dropped from the value, or its second half would be sent as a header
    // of its own.
    request.SetHeader("X-Session", "one\r\nX-Other: two");
    // The length is given because the text would otherwise end at its zero byte.
    const std::string body("a\0b", 3);
    request.SetBody({body.begin(), body.end()});
    request.Send();
    ASSERT_TRUE(WaitFor([&] { return request.IsDone(); }));
    EXPECT_EQ(request.Text(), "oneX-Other: two|" + body);
}

TEST_F(HttpTest, RefusesWhatIsTooLong) {
    HttpRequest request("GET", base + "/large");
    // The answer has 300,000 bytes; going over the limit counts as a network error.
    request.SetSizeLimit(100'000);
    request.Send();
    ASSERT_TRUE(WaitFor([&] { return request.IsDone(); }));
    EXPECT_TRUE(request.IsNetworkError());
}

TEST_F(HttpTest, AnAbortedRequestIsOverAtOnce) {
    const auto request = Get("/silent");
    request->Abort();
    // True without a poll in between: Abort ends the request within the call.
    EXPECT_TRUE(request->IsDone());
    EXPECT_TRUE(request->IsNetworkError());
    EXPECT_EQ(request->Error(), "Cancelled");
    Get("/silent");  // dropped while under way
    ResetTransfers();
}

TEST_F(HttpTest, ADownloadIsWholeOrGone) {
    std::filesystem::create_directories(folder);
    const std::string path = folder + "/file";
    EXPECT_TRUE(Download(base + "/large", path).ok);
    EXPECT_EQ(std::filesystem::file_size(path), 300'000u);
    EXPECT_TRUE(Download("file://" + path, folder + "/copy").ok);
    EXPECT_EQ(std::filesystem::file_size(folder + "/copy"), 300'000u);
    // The path still holds the file of the first download, so this also shows that a failed one
    // removes what stood there before. "/moved" fails here, although a plain request counts it as
    // no error.
    for (const char* bad : {"/cut", "/none", "/moved", "/silent"}) {
        const auto result = Download(base + bad, path, 0.2);
        EXPECT_FALSE(result.ok) << bad;
        EXPECT_FALSE(result.error.empty()) << bad;
        EXPECT_FALSE(std::filesystem::exists(path)) << bad;
    }
    EXPECT_FALSE(Download(base + "/large", folder + "/no/such/folder").ok);

    // a disk that is full after 100,000 bytes
    signal(SIGXFSZ, SIG_IGN);
    const rlimit all{RLIM_INFINITY, RLIM_INFINITY}, little{100'000, RLIM_INFINITY};
    setrlimit(RLIMIT_FSIZE, &little);
    const auto result = Download(base + "/large", path);
    // Lifted before the checks, so that the limit touches the download alone.
    setrlimit(RLIMIT_FSIZE, &all);
    EXPECT_FALSE(result.ok);
    EXPECT_FALSE(std::filesystem::exists(path));
}

TEST_F(HttpTest, ACancelledDownloadSaysSoAndADroppedOneIsSilent) {
    std::filesystem::create_directories(folder);
    std::atomic<int> cancelled = 0;
    const auto start = [&] {
        return FileDownload::Start(base + "/silent", folder + "/file", {}, 0, nullptr, [&](const auto& result) {
            // Any end other than a cancel adds 100, so a total of exactly 1 means one callback,
            // and that one cancelled.
            cancelled += result.cancelled ? 1 : 100;
        });
    };
    auto download = start();
    download->Cancel();
    EXPECT_TRUE(WaitFor([&] { return !download->IsRunning(); }));
    // Waited for separately, since the download may stop running before a poll delivers its
    // callback.
    EXPECT_TRUE(WaitFor([&] { return cancelled == 1; }));
    // The returned handle is dropped at once, which ends the download. No callback may follow, as
    // the total is still 1 at the end.
    start();
    EXPECT_TRUE(WaitFor([&] { return !std::filesystem::exists(folder + "/file"); })) << "it ends by itself";
    start();
    // The file must be gone when this returns; unlike above, nothing waits for it.
    ResetTransfers();
    EXPECT_EQ(cancelled, 1);
    EXPECT_FALSE(std::filesystem::exists(folder + "/file"));
}

}  // namespace
