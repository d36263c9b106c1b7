#include "tests/support/Courier.h"

#include "engine/ByteReader.h"

using engine::NearLine;

void Courier::Take(int port, std::unique_ptr<NearLine> line) { lines[++last] = {std::move(line), port}; }

Courier::Letter Courier::Collect() {
    engine::ByteWriter writer;
    for (auto at = lines.begin(); at != lines.end();) {
        Line& line = at->second;
        const int port = std::exchange(line.port, 0);
        auto message = line.end ? line.end->Receive() : std::nullopt;
        const bool hasNews = port != 0 || message || !line.end || line.end->IsOver();
        if (hasNews) writer.Write(at->first), writer.Write(port);
        for (; message; message = line.end->Receive()) {
            writer.Write(static_cast<std::int64_t>(message->size()));
            writer.WriteBytes(*message);
        }
        const bool isOver = !line.end || line.end->IsOver();
        if (hasNews) writer.Write(std::int64_t{isOver ? -2 : -1});
        at = isOver ? lines.erase(at) : std::next(at);
    }
    return std::move(writer.bytes);
}

void Courier::Deliver(const Letter& letter) {
    engine::ByteReader reader(letter);
    while (reader.Left() > 0) {
        const auto number = reader.Read<std::uint32_t>();
        const int port = reader.Read<int>();
        if (port != 0) lines[number].end = NearLine::Connect(port);
        const auto line = lines.find(number);
        std::int64_t size = 0;
        while ((size = reader.Read<std::int64_t>()) >= 0 && !reader.Failed()) {
            const auto message = reader.ReadBytes(static_cast<std::size_t>(size));
            if (line != lines.end() && line->second.end) line->second.end->Send({message.begin(), message.end()});
        }
        if (size == -2 && line != lines.end()) lines.erase(line);
    }
}
