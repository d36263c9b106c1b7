/*
 * Carries out HTTP requests and file downloads without holding up the frame. An Exchange is one
 * transfer: its owner sets it up, then either a Network thread drives it through libcurl, or
 * NearNetwork drives it from the frame when the address is a near one. Both drivers call Begin,
 * Take, TakeProgress and End, which the two Transfer types override to fill a body in memory or a
 * file on disk. A finished request waits in endedRequests until PollTransfers publishes it, while
 * a download calls its callbacks straight from End. Cancelling sets a flag, which the driver acts
 * on in its next round.
 */
#include "engine/Http.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/FrameParts.h"
#include "engine/MovedServers.h"
#include "engine/NearLine.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace engine {
namespace {

constexpr const char* CannotWrite = "The file cannot be written";

using SteadyClock = std::chrono::steady_clock;
using Headers = std::vector<std::pair<std::string, std::string>>;

/// On its way to a near server, and back.
struct NearTransfer {
    // Null when Begin said no or no connection came about; the next Poll then ends the exchange
    // with `refusal`.
    std::unique_ptr<NearLine> line;
    const char* refusal = "Couldn't connect to server";
    // A status of 0 means that the head has not come yet, so the next message is read as one.
    NearAnswer head;
    std::uint64_t received = 0;
    Time lastByte;
};

/// Set up by its owner, then in the hands of the network's thread alone until it has ended; what both touch is atomic.
class Exchange {
public:
    Exchange() : easy(curl_easy_init()) {}
    virtual ~Exchange() {
        // The handle goes first, because it still points to the header lines, which libcurl does
        // not copy.
        curl_easy_cleanup(easy);
        curl_slist_free_all(headerLines);
    }
    Exchange(const Exchange&) = delete;

    // Called by the driver just before the transfer starts; false ends the exchange with
    // CannotWrite, without any traffic.
    virtual bool Begin() { return true; }
    // False breaks the transfer off.
    virtual bool Take(const char* bytes, std::size_t count) = 0;
    virtual void TakeHeader(std::string_view) {}
    virtual void TakeProgress(std::uint64_t, std::uint64_t) {}
    // The last call to an exchange, also after a refusal or a cancel. `error` is empty when
    // `whole` is true.
    virtual void End(bool whole, const std::string& error) = 0;

    void SetUp(const std::string& url, const Headers& headers, double idle);
    int Status() const {
        // A near exchange never runs its libcurl handle, so its status comes from the head that
        // was read.
        if (near) return near->head.status;
        long status = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        return static_cast<int>(status);
    }

    CURL* const easy;
    std::atomic<bool> cancelled{false};
    double idleSeconds = 0;
    // When bytes last moved in either direction. EndOverdue measures the silence from here.
    SteadyClock::time_point lastByte;
    curl_off_t moved = 0;
    // Held from Network::Start until End has returned; near exchanges leave it empty.
    std::optional<RealWork> work;

    std::optional<NearTransfer> near;

private:
    curl_slist* headerLines = nullptr;
};

void Exchange::SetUp(const std::string& url, const Headers& headers, double idle) {
    idleSeconds = idle;
    // curl_easy_setopt is variadic and converts nothing, so numbers must be given as long, hence
    // 1L. Strings set here are copied by libcurl, so the temporary one from WhereNow may go.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easy, option, value); };
    set(CURLOPT_URL, WhereNow(url).c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_NOPROGRESS, 0L);
    set(CURLOPT_PRIVATE, static_cast<void*>(this));
    // The local world is on this machine, wherever a proxy stands.
    if (url.starts_with("http://127.0.0.1") || url.starts_with("http://localhost")) set(CURLOPT_PROXY, "");

    headerLines = curl_slist_append(headerLines, "Expect:");  // servers that do not know it cost a second
    for (const auto& [name, value] : headers) {
        // libcurl leaves out a header that has nothing behind its colon; "X-A;" is its way to send
        // X-A with an empty value. With the value 1 the line is "X-A: 1".
        std::string line = value.empty() ? name + ";" : name + ": " + value;
        // Drops carriage returns and line feeds among others: a value of "a", a line break and "B:
        // c" becomes "aB: c". The unsigned type keeps bytes above 127, which would otherwise count
        // as negative.
        std::erase_if(line, [](unsigned char c) { return c < ' ' && c != '\t'; });  // one header stays one
        headerLines = curl_slist_append(headerLines, line.c_str());
    }
    set(CURLOPT_HTTPHEADER, headerLines);

    set(CURLOPT_WRITEDATA, static_cast<void*>(this));
    set(
        CURLOPT_WRITEFUNCTION, +[](char* bytes, std::size_t, std::size_t count, void* self) -> std::size_t {
            // A result other than `count` makes libcurl end the transfer with a write error. The
            // ignored size is always 1.
            return static_cast<Exchange*>(self)->Take(bytes, count) ? count : CURL_WRITEFUNC_ERROR;
        });
    set(CURLOPT_HEADERDATA, static_cast<void*>(this));
    set(
        CURLOPT_HEADERFUNCTION, +[](char* bytes, std::size_t, std::size_t count, void* self) -> std::size_t {
            static_cast<Exchange*>(self)->TakeHeader({bytes, count});
            return count;
        });
    set(CURLOPT_XFERINFODATA, static_cast<void*>(this));
    set(
        CURLOPT_XFERINFOFUNCTION,
        +[](void* data, curl_off_t total, curl_off_t received, curl_off_t, curl_off_t sent) -> int {
            auto& self = *static_cast<Exchange*>(data);
            // libcurl calls this also when nothing has moved, so only a changed sum sets the idle
            // clock back. Sent bytes count too, or a long upload would pass for silence.
            if (received + sent != self.moved) {
                self.moved = received + sent;
                self.lastByte = SteadyClock::now();
                self.TakeProgress(static_cast<std::uint64_t>(received), static_cast<std::uint64_t>(total));
            }
            // Anything but 0 would abort the transfer; cancelling goes through EndOverdue instead.
            return 0;
        });
}

/// A thread with its own connections, which stay open between exchanges.
class Network {
public:
    /// Requests do not wait behind the disk of downloads.
    static Network& ForRequests() {
        static Network network;
        return network;
    }
    static Network& ForDownloads() {
        static Network network;
        return network;
    }

    void Start(std::shared_ptr<Exchange> exchange) {
        // Set before the exchange is queued, as from then on the thread may already finish it and
        // reset this.
        exchange->work.emplace();
        const std::lock_guard lock(mutex);
        queued.push_back(std::move(exchange));
        // The handle and the thread are made on first use, and again after a Stop, which leaves
        // `multi` null.
        if (!multi) {
            multi = curl_multi_init();
            thread = std::thread([this] { Run(); });
        }
        // Without this the thread would sleep on in curl_multi_poll, for up to about a second,
        // before it saw the new exchange.
        curl_multi_wakeup(multi);
    }
    void Cancel(Exchange& exchange) {
        // Only a mark: the thread ends the exchange in EndOverdue, so End is still called, and on
        // that thread.
        exchange.cancelled = true;
        const std::lock_guard lock(mutex);
        if (multi) curl_multi_wakeup(multi);
    }
    /// Breaks everything off and closes the connections. The next exchange starts anew.
    void Stop() {
        {
            // Released before the join, because the thread needs this mutex in TakeQueued to learn
            // that it should stop.
            const std::lock_guard lock(mutex);
            if (!multi) return;
            stopping = true;
            curl_multi_wakeup(multi);
        }
        thread.join();
        const std::lock_guard lock(mutex);
        // Only after the join, since the thread uses the handle without the lock.
        curl_multi_cleanup(std::exchange(multi, nullptr));
        stopping = false;
    }

private:
    Network() {
        // Static, so that libcurl is initialised once for both networks.
        static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
        (void)ready;
    }
    ~Network() { Stop(); }

    void Run() {
        // One round: take in new exchanges, let libcurl move bytes, finish what is done, then
        // sleep until a socket stirs, a wakeup comes or the next time limit is due.
        while (TakeQueued()) {
            int count = 0;
            curl_multi_perform(multi, &count);
            while (const CURLMsg* message = curl_multi_info_read(multi, &count)) {
                if (message->msg != CURLMSG_DONE) continue;
                Exchange* ended = nullptr;
                // The pointer that SetUp stored as CURLOPT_PRIVATE leads from libcurl's handle
                // back to the exchange.
                curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &ended);
                // Copied before Finish, which takes the handle out of `multi` and thereby makes
                // the message invalid.
                const CURLcode code = message->data.result;
                Finish(ended, code == CURLE_OK, code == CURLE_OK ? "" : curl_easy_strerror(code));
            }
            // EndOverdue runs before the wait begins, so what was cancelled is ended first.
            curl_multi_poll(multi, nullptr, 0, EndOverdue(), nullptr);
        }
    }

    /// False when the program ends.
    bool TakeQueued() {
        std::vector<std::shared_ptr<Exchange>> fresh;
        bool isLast;
        {
            // The lock covers only the handover. Begin and Finish run without it, because a
            // callback told by Finish may start another download, which locks this same mutex.
            const std::lock_guard lock(mutex);
            fresh.swap(queued);
            running.insert(running.end(), fresh.begin(), fresh.end());
            isLast = stopping;
            if (stopping)
                for (const auto& exchange : running) exchange->cancelled = true;
        }
        for (const auto& exchange : fresh) {
            // The idle clock starts here, so time spent in the queue does not count as silence.
            exchange->lastByte = SteadyClock::now();
            if (exchange->Begin()) curl_multi_add_handle(multi, exchange->easy);
            else Finish(exchange.get(), false, CannotWrite);
        }
        // All that runs has just been marked as cancelled, so this call ends every one of them
        // before the thread does.
        if (isLast) EndOverdue();
        return !isLast;
    }

    /// Ends what was cancelled or has been silent for too long. Returns how many milliseconds the next may still take.
    int EndOverdue() {
        // In seconds, and the longest sleep there is, even when nothing has a time limit.
        double wait = 1;
        const auto now = SteadyClock::now();
        // A copy, because Finish erases from `running` during the loop.
        const auto present = running;
        for (const auto& exchange : present) {
            // With a limit of 30 seconds and 12 of silence, 18 are left, and `wait` stays at 1.
            const double left = exchange->idleSeconds - std::chrono::duration<double>(now - exchange->lastByte).count();
            // Tested before the time limit, so that an exchange without one can be cancelled too.
            if (exchange->cancelled) Finish(exchange.get(), false, {});
            else if (exchange->idleSeconds <= 0) continue;
            else if (left <= 0) Finish(exchange.get(), false, "The server has been silent for too long");
            else wait = std::min(wait, left);
        }
        // Rounded up: 0.2504 seconds give 251 milliseconds. Rounded down, the thread would wake
        // just before the limit and spin until it is reached.
        return static_cast<int>(wait * 1000) + 1;
    }

    void Finish(Exchange* ended, bool whole, std::string error) {
        const auto at =
            std::find_if(running.begin(), running.end(), [&](const auto& one) { return one.get() == ended; });
        // Keeps the exchange alive to the end of this function, even if its owner has let go of
        // it.
        const std::shared_ptr<Exchange> exchange = *at;
        // Has no effect on a handle that was never added, as after a Begin that said no.
        curl_multi_remove_handle(multi, exchange->easy);
        // A cancel wins, even over a transfer that had just come in whole.
        if (exchange->cancelled) error = "Cancelled";
        exchange->End(whole && !exchange->cancelled, error);
        exchange->work.reset();
        // `at` is still valid after End: callbacks can add to `queued`, but not to this list.
        running.erase(at);
    }

    // Null while no thread runs. The pointer changes under the mutex; the thread itself reads it
    // without.
    CURLM* multi = nullptr;
    std::thread thread;
    std::mutex mutex;
    std::vector<std::shared_ptr<Exchange>> queued;
    std::vector<std::shared_ptr<Exchange>> running;  // the thread's own
    bool stopping = false;
};

/// Exchanges with near servers: the frame itself takes what has come, in the order in which they began.
class NearNetwork {
public:
    static NearNetwork& Get() {
        static NearNetwork network;
        return network;
    }
    /// False when the address is no near one.
    bool Start(const std::shared_ptr<Exchange>& exchange, const std::string& url, NearRequest request) {
        const int port = NearPortOf(url);
        if (port == 0) return false;
        // Begins behind the two slashes of the scheme, so the slash it finds is the one that ends
        // the host. What follows, with any query, is the path.
        const std::size_t path = url.find('/', url.find("//") + 2);
        request.path = path == url.npos ? "/" : url.substr(path);
        exchange->near.emplace();
        exchange->near->lastByte = Neighbour::Now();
        // Begin comes first, so that nothing is asked of the server when the file could not be
        // opened.
        if (exchange->Begin()) exchange->near->line = NearLine::Connect(port);
        else exchange->near->refusal = CannotWrite;
        if (exchange->near->line) exchange->near->line->Send(request.Pack());
        // A failed start is listed as well. Its End then comes from the next Poll and not from
        // within Start, when the caller does not hold its download yet.
        running.push_back(exchange);
        return true;
    }
    void Poll() {
        // A copy, because a callback in End may start another near exchange and so change
        // `running`.
        const auto present = running;
        for (const auto& exchange : present) {
            const std::optional<std::string> error = Take(*exchange);
            if (!error) continue;
            std::erase(running, exchange);
            // The connection is let go before End, whose callbacks may take a while or start anew.
            exchange->near->line = nullptr;
            exchange->End(error->empty(), *error);
        }
    }
    void Stop() {
        // Take looks at this mark first, so one Poll ends them all.
        for (const auto& exchange : running) exchange->cancelled = true;
        Poll();
    }

private:
    /// How it ended, empty when all went well; none while it goes on.
    static std::optional<std::string> Take(Exchange& exchange) {
        NearTransfer& near = *exchange.near;
        if (exchange.cancelled) return "Cancelled";
        if (!near.line) return near.refusal;
        // With a length of 10, pieces of 6 and 4 bytes make it whole at the second. A length of 0
        // makes it whole with the head alone.
        const auto isWhole = [&] { return near.head.status != 0 && near.received >= near.head.length; };
        // Takes all that has come by this frame, but asks for nothing more once the answer is
        // whole.
        while (const auto message = isWhole() ? std::nullopt : near.line->Receive()) {
            near.lastByte = Neighbour::Now();
            if (near.head.status == 0) {
                near.head = NearAnswer::Read(*message).value_or(NearAnswer{});
                continue;
            }
            if (!exchange.Take(reinterpret_cast<const char*>(message->data()), message->size())) return CannotWrite;
            near.received += message->size();
            exchange.TakeProgress(near.received, near.head.length);
        }
        // Asked before IsOver, since a server may close right after the last byte, and that is a
        // success.
        if (isWhole()) return "";
        if (near.line->IsOver()) return "Transferred a partial file";
        if (exchange.idleSeconds > 0 && (Neighbour::Now() - near.lastByte).InSeconds() >= exchange.idleSeconds)
            return "The server has been silent for too long";
        return std::nullopt;
    }
    std::vector<std::shared_ptr<Exchange>> running;
};

std::mutex endedMutex;
std::vector<std::function<void()>> endedRequests;  // what the next frame shall see

}  // namespace

// --- requests

struct HttpRequest::Transfer : Exchange, std::enable_shared_from_this<Transfer> {
    struct Answer {
        std::vector<std::uint8_t> body;
        std::vector<std::pair<std::string, std::string>> headers;
        int status = 0;
        bool whole = false;
        std::string error;
    };

    bool Take(const char* bytes, std::size_t count) override {
        // With a limit of 100 and 96 bytes held, 4 more are taken and 5 are refused.
        if (coming.body.size() + count > sizeLimit) return false;
        coming.body.insert(coming.body.end(), bytes, bytes + count);
        return true;
    }
    void TakeHeader(std::string_view line) override {
        // A status line opens a new head, so the headers of an interim answer before the real one
        // are forgotten. Other lines are split at their first colon.
        if (line.starts_with("HTTP/")) coming.headers.clear();
        else if (const auto colon = line.find(':'); colon != line.npos && coming.headers.size() < 1000)
            coming.headers.emplace_back(line.substr(0, colon), Trim(line.substr(colon + 1)));
    }
    void TakeProgress(std::uint64_t received, std::uint64_t whole) override {
        downloaded = received;
        total = whole;
    }
    void End(bool whole, const std::string& error) override {
        coming.status = Status();
        coming.whole = whole;
        downloaded = coming.body.size();
        coming.error = error;
        const std::lock_guard lock(endedMutex);
        // The shared pointer keeps the Transfer until it is published, even if the HttpRequest is
        // gone. `coming` is complete by now and not touched again on this side.
        endedRequests.push_back([self = shared_from_this()] { self->Publish(); });
    }
    void Publish() {
        // After an Abort the answer already says "Cancelled", and the late one is dropped.
        if (done) return;
        answer = std::move(coming);
        done = true;
    }

    std::string method, url;
    Headers headers;
    std::vector<std::uint8_t> sent;
    std::uint64_t sizeLimit = 64 << 20;
    double timeout = 0;
    std::atomic<std::uint64_t> downloaded{0}, total{0};
    Answer coming;  // the network's thread fills it
    Answer answer;  // the game reads it
    bool isSent = false, done = false;
};

HttpRequest::HttpRequest(std::string method, std::string url) : transfer(std::make_shared<Transfer>()) {
    transfer->method = std::move(method);
    transfer->url = std::move(url);
}

HttpRequest::~HttpRequest() {
    // The driver shares ownership of the Transfer, so it can end it later. For a near request the
    // mark set by Cancel is what counts; NearNetwork sees it at its next Poll.
    if (transfer->isSent && !transfer->done) Network::ForRequests().Cancel(*transfer);
}

void HttpRequest::SetHeader(std::string_view name, std::string_view value) {
    // Replaces rather than adds: "Accept" followed by "accept" leaves only the second.
    std::erase_if(transfer->headers, [&](const auto& header) { return EqualsIgnoreCase(header.first, name); });
    transfer->headers.emplace_back(name, value);
}
// To be called before Send, since libcurl reads these bytes in place while it sends.
void HttpRequest::SetBody(std::vector<std::uint8_t> body) { transfer->sent = std::move(body); }
void HttpRequest::SetSizeLimit(std::uint64_t bytes) { transfer->sizeLimit = bytes; }
void HttpRequest::SetTimeout(double seconds) { transfer->timeout = seconds; }

void HttpRequest::Send() {
    // A second call does nothing, nor does one after Abort, which sets this flag too.
    if (std::exchange(transfer->isSent, true)) return;
    transfer->idleSeconds = transfer->timeout;
    if (NearNetwork::Get().Start(transfer, transfer->url,
                                 {.method = transfer->method, .headers = transfer->headers, .body = transfer->sent}))
        return;
    transfer->SetUp(transfer->url, transfer->headers, transfer->timeout);
    CURL* easy = transfer->easy;
    if (transfer->method == "HEAD") {
        // Otherwise libcurl would wait for the body that the length header announces.
        curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
    } else if (transfer->method != "GET" || !transfer->sent.empty()) {
        curl_easy_setopt(easy, CURLOPT_POST, 1L);
        // The size is given because a body may contain zero bytes, at which libcurl would
        // otherwise stop.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(transfer->sent.size()));
        // An empty vector may give a null pointer, with which libcurl would ask its read callback
        // for the body.
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS,
                         transfer->sent.data() ? reinterpret_cast<const char*>(transfer->sent.data()) : "");
        // CURLOPT_POST has set up the sending of a body; this changes just the word in the request
        // line, to PUT or DELETE for example.
        curl_easy_setopt(easy, CURLOPT_CUSTOMREQUEST, transfer->method.c_str());
    }
    Network::ForRequests().Start(transfer);
}

void HttpRequest::Abort() {
    if (transfer->done) return;
    if (transfer->isSent) Network::ForRequests().Cancel(*transfer);
    transfer->answer.error = "Cancelled";
    // Done at once, without waiting for the network's thread.
    transfer->done = transfer->isSent = true;
}

bool HttpRequest::IsDone() const { return transfer->done; }
bool HttpRequest::IsNetworkError() const { return transfer->done && !transfer->answer.whole; }
// May be true together with IsNetworkError, when an answer with status 500 breaks off.
bool HttpRequest::IsHttpError() const { return transfer->answer.status >= 400; }
int HttpRequest::Status() const { return transfer->answer.status; }
std::uint64_t HttpRequest::DownloadedBytes() const { return transfer->downloaded; }
float HttpRequest::Progress() const {
    const std::uint64_t total = transfer->total;
    // Done gives 1 even after a failure. A total of 0 means that the length is not known.
    if (transfer->done || total == 0) return transfer->done ? 1.0f : 0.0f;
    return std::min(1.0f, static_cast<float>(static_cast<double>(transfer->downloaded) / static_cast<double>(total)));
}
const std::string& HttpRequest::Error() const { return transfer->answer.error; }
const std::vector<std::uint8_t>& HttpRequest::Body() const { return transfer->answer.body; }
std::string_view HttpRequest::Text() const { return {reinterpret_cast<const char*>(Body().data()), Body().size()}; }
const std::vector<std::pair<std::string, std::string>>& HttpRequest::AllHeaders() const {
    return transfer->answer.headers;
}
std::string HttpRequest::Header(std::string_view name) const {
    for (const auto& [header, value] : transfer->answer.headers)
        if (EqualsIgnoreCase(header, name)) return value;
    return {};
}

// Near requests that end here are queued for PollTransfers as well, so they show in the same frame
// only if that is called afterwards.
void TakeNearAnswers() { NearNetwork::Get().Poll(); }

void PollTransfers() {
    std::vector<std::function<void()>> ended;
    {
        const std::lock_guard lock(endedMutex);
        ended.swap(endedRequests);
    }
    for (const auto& publish : ended) publish();
}

void ResetTransfers() {
    NearNetwork::Get().Stop();
    Network::ForRequests().Stop();
    Network::ForDownloads().Stop();
    // Comes last, because the stops above queue the requests they broke off.
    PollTransfers();
}

// --- downloads

struct FileDownload::Transfer : Exchange {
    bool Begin() override { return file >= 0; }
    bool Take(const char* bytes, std::size_t count) override {
        while (count > 0) {
            // May take less than it was given: of 1000 bytes perhaps 600, and the loop goes on
            // with the other 400.
            const ssize_t written = write(file, bytes, count);
            if (written < 0 && errno == EINTR) continue;
            // Sets the flag and returns false. End then reports the file and not libcurl's own
            // error text.
            if (written <= 0) return isWritten = false;
            bytes += written;
            count -= static_cast<std::size_t>(written);
        }
        return true;
    }
    void TakeProgress(std::uint64_t received, std::uint64_t total) override {
        // Held while the callback runs, so that a drop on another thread waits until it has
        // returned.
        const std::lock_guard lock(telling);
        if (const OnProgress tell = onProgress) tell(received, total);  // it may drop the download, and itself with it
    }
    void End(bool whole, const std::string& error) override {
        Result result{
            .ok = whole, .cancelled = cancelled, .status = Status(), .error = isWritten ? error : CannotWrite};
        // An answer that is no file must not be kept as one. Status 0 is a file of this machine.
        if (whole && result.status != 0 && result.status / 100 != 2) {
            result.ok = false;
            result.error = "The server answered " + std::to_string(result.status);
        }
        if (file >= 0) {
            // A failed download is not synced, as it is deleted below. A failed sync turns success
            // into failure.
            const bool stored = !result.ok || fsync(file) == 0;
            if (close(file) != 0 || !stored) {
                result.ok = false;
                result.error = CannotWrite;
            }
            if (!result.ok) unlink(path.c_str());
        }
        // Set after the file is closed or removed, and before onEnd, so a callback that drops the
        // download cancels nothing.
        running = false;
        const std::lock_guard lock(telling);
        // Moved into a local, because the callback may drop the download, which clears the member
        // while it is being called.
        if (const OnEnd tell = std::move(onEnd)) tell(result);
        onEnd = nullptr;
        onProgress = nullptr;
    }

    std::string path;
    int file = -1;
    bool isWritten = true;
    std::atomic<bool> running{true};
    std::recursive_mutex telling;  // a callback may drop the download
    OnProgress onProgress;
    OnEnd onEnd;
};

std::shared_ptr<FileDownload> FileDownload::Start(std::string url, std::string path, Headers headers,
                                                  double idleSeconds, OnProgress progress, OnEnd end) {
    // Not make_shared, which cannot reach the private constructor.
    const std::shared_ptr<FileDownload> download(new FileDownload);
    download->transfer = std::make_shared<Transfer>();
    Transfer& transfer = *download->transfer;
    transfer.path = std::move(path);
    // Made at once: a file that appears later might appear in a folder that its owner is clearing.
    transfer.file = open(transfer.path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    transfer.onProgress = std::move(progress);
    transfer.onEnd = std::move(end);
    transfer.idleSeconds = idleSeconds;
    // A file that could not be opened is no error here; it is told through `end`, like other
    // failures.
    if (NearNetwork::Get().Start(download->transfer, url, {.method = "GET", .headers = headers})) return download;
    transfer.SetUp(url, headers, idleSeconds);
    Network::ForDownloads().Start(download->transfer);
    return download;
}

FileDownload::~FileDownload() {
    {
        const std::lock_guard lock(transfer->telling);  // first, or it might still be told that it was cancelled
        transfer->onProgress = nullptr;
        transfer->onEnd = nullptr;
    }
    Cancel();
}

void FileDownload::Cancel() {
    // The transfer ends later, in its driver; until End has dealt with the file, IsRunning stays
    // true.
    if (transfer->running) Network::ForDownloads().Cancel(*transfer);
}
bool FileDownload::IsRunning() const { return transfer->running; }

}  // namespace engine
