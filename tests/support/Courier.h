#pragma once

#include <map>
#include <memory>

#include "engine/NearLine.h"

/// Carries lines between two programs: what was said on its ends of them since the last time goes over in one letter.
class Courier {
public:
    using Letter = engine::NearLine::Message;

    /// The other program connects it to that port.
    void Take(int port, std::unique_ptr<engine::NearLine> line);
    bool HasLines() const { return !lines.empty(); }
    /// Empty when nothing was said.
    Letter Collect();
    void Deliver(const Letter& letter);

private:
    struct Line {
        std::unique_ptr<engine::NearLine> end;
        int port = 0;  // until the other side knows it
    };
    std::map<std::uint32_t, Line> lines;
    std::uint32_t last = 0;
};
