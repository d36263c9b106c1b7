#include "engine/NearLine.h"

#include <algorithm>
#include <map>

#include "engine/ByteReader.h"
#include "engine/Callback.h"
#include "engine/Strings.h"

namespace engine {

namespace {

/// Never destroyed: some leave while the program ends.
std::vector<Neighbour*>& Neighbours() {
    static auto& all = *new std::vector<Neighbour*>;
    return all;
}

std::map<int, NearListener*>& Listeners() {
    static auto& all = *new std::map<int, NearListener*>;
    return all;
}

NearListener::Exchange exchange;
Time passed;

int NextPort() {
    static int last = 0;
    return ++last;
}

}  // namespace

int NearPortOf(std::string_view url) {
    static const std::string start = "http://" + std::string(NearHost) + ":";
    int port = 0;
    if (url.starts_with(start)) ParseNumber(url.substr(start.size(), url.find('/', start.size()) - start.size()), port);
    return port;
}

Neighbour::Neighbour() { Neighbours().push_back(this); }
Neighbour::~Neighbour() { std::erase(Neighbours(), this); }

Time Neighbour::Now() { return passed; }

void Neighbour::StepAll(Time span) {
    passed += span;
    const auto present = Neighbours();
    for (Neighbour* one : present) {
        if (std::ranges::find(Neighbours(), one) == Neighbours().end() || one->isStepping) continue;
        one->isStepping = true;
        Guard("neighbour", [&] { one->Step(); });
        if (std::ranges::find(Neighbours(), one) != Neighbours().end()) one->isStepping = false;
    }
}

std::pair<std::unique_ptr<NearLine>, std::unique_ptr<NearLine>> NearLine::MakePair() {
    std::unique_ptr<NearLine> one(new NearLine), other(new NearLine);
    one->in = other->out = std::make_shared<Way>();
    one->out = other->in = std::make_shared<Way>();
    return {std::move(one), std::move(other)};
}

std::unique_ptr<NearLine> NearLine::Connect(int port) {
    const auto listener = Listeners().find(port);
    if (listener == Listeners().end() && !exchange) return nullptr;
    auto [own, other] = MakePair();
    if (exchange) exchange(port, std::move(other));
    else listener->second->waiting.push_back(std::move(other));
    return std::move(own);
}

NearLine::~NearLine() { out->isClosed = true; }

void NearLine::Send(Message message) {
    Time due = Neighbour::Now();
    if (delay) due += delay();
    if (!out->messages.empty()) due = std::max(due, out->messages.back().first);
    out->messages.emplace_back(due, std::move(message));
}

std::optional<NearLine::Message> NearLine::Receive() {
    if (in->messages.empty() || in->messages.front().first > Neighbour::Now()) return std::nullopt;
    Message message = std::move(in->messages.front().second);
    in->messages.pop_front();
    return message;
}

bool NearLine::IsOver() const { return in->isClosed && in->messages.empty(); }

NearListener::NearListener() : port(NextPort()) { Listeners()[port] = this; }
NearListener::~NearListener() { Listeners().erase(port); }

std::unique_ptr<NearLine> NearListener::Accept() {
    if (waiting.empty()) return nullptr;
    auto line = std::move(waiting.front());
    waiting.pop_front();
    return line;
}

void NearListener::SetExchange(Exchange value) { exchange = std::move(value); }

NearLine::Message NearRequest::Pack() const {
    ByteWriter writer;
    writer.WriteText(method);
    writer.WriteText(path);
    writer.Write(static_cast<std::uint32_t>(headers.size()));
    for (const auto& [name, value] : headers) writer.WriteText(name), writer.WriteText(value);
    writer.WriteBytes(body);
    return std::move(writer.bytes);
}

std::optional<NearRequest> NearRequest::Read(const NearLine::Message& message) {
    ByteReader reader(message);
    NearRequest request;
    request.method = reader.ReadText();
    request.path = reader.ReadText();
    for (auto left = reader.Read<std::uint32_t>(); left > 0 && !reader.Failed(); --left) {
        const std::string name(reader.ReadText());
        request.headers.emplace_back(name, reader.ReadText());
    }
    const auto rest = reader.ReadBytes(reader.Left());
    request.body.assign(rest.begin(), rest.end());
    return reader.Failed() ? std::nullopt : std::optional(std::move(request));
}

std::string NearRequest::Header(std::string_view name) const {
    for (const auto& [header, value] : headers)
        if (EqualsIgnoreCase(header, name)) return value;
    return {};
}

NearLine::Message NearAnswer::Pack() const {
    ByteWriter writer;
    writer.Write(static_cast<std::int32_t>(status));
    writer.Write(length);
    return std::move(writer.bytes);
}

std::optional<NearAnswer> NearAnswer::Read(const NearLine::Message& message) {
    ByteReader reader(message);
    NearAnswer answer;
    answer.status = reader.Read<std::int32_t>();
    answer.length = reader.Read<std::uint64_t>();
    return reader.Failed() ? std::nullopt : std::optional(answer);
}

}  // namespace engine
