#pragma once

#include <cstdint>
#include <fstream>
#include <istream>
#include <span>
#include <streambuf>
#include <string>
#include <vector>

namespace Tavro::Experimental {

/// Reads a file that was XOR-ed with a repeating key, wherever one seeks. It does not open with an empty key.
class XorFileStream : public std::istream {
public:
    XorFileStream(std::span<const std::uint8_t> key, const std::string& path, std::size_t bufferSize = 64 << 10);

    bool IsOpen() const { return buffer.IsOpen(); }
    void SetXorCode(std::span<const std::uint8_t> key);
    /// How many bytes it read; 0 at the end, after which it can still seek.
    int Read(std::span<std::uint8_t> into);
    /// -1 at the end.
    int ReadByte();

private:
    class Buffer : public std::streambuf {
    public:
        explicit Buffer(std::size_t size) : block(std::max<std::size_t>(size, 1)) {}
        bool Open(const std::string& path) { return file.open(path, std::ios::in | std::ios::binary) != nullptr; }
        bool IsOpen() const { return file.is_open(); }
        void SetKey(std::span<const std::uint8_t> key);

    protected:
        int_type underflow() override;
        pos_type seekoff(off_type offset, std::ios_base::seekdir from, std::ios_base::openmode which) override;
        pos_type seekpos(pos_type position, std::ios_base::openmode which) override;

    private:
        off_type Position() const { return blockEnd - (egptr() - gptr()); }

        std::filebuf file;
        std::vector<char> block;
        std::vector<std::uint8_t> xorCode;
        std::size_t alignMinusOne = 0;
        off_type blockEnd = 0;  // place in the file behind the block
    };
    Buffer buffer;
};

}  // namespace Tavro::Experimental
