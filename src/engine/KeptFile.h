#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

/// A text that is kept twice, so that damage to one file loses nothing: beside "x.json" lies "x.copy.json". Its last
/// line is a checksum, since a changed digit reads as well as the right one, and a number by which the newer of the two
/// is known; whoever edits the file by hand takes that line out. Only the owner can open them.
class KeptFile {
public:
    explicit KeptFile(const std::string& path);
    /// Hands over the file, or else its copy, until one is accepted. What isn't is put aside and made anew. If neither
    /// has its right checksum, they are offered all the same: one with a wrong letter is better than none.
    bool Read(const std::function<bool(std::span<const std::uint8_t>)>& accept) const;
    bool Write(std::string_view text) const;
    void Remove() const;

private:
    std::string files[2];
};

}  // namespace engine
