#include "localworld/content/ContentFile.h"

#include "engine/ByteReader.h"
#include "engine/Crypto.h"
#include "engine/Strings.h"

namespace localworld {
namespace {

/// The client reads the key as digits; its length is a power of two, so that it simply repeats.
Bytes KeyFor(const Bytes& content) { return engine::Md5(content); }

Bytes Encipher(Bytes content, const Bytes& key) {
    for (std::size_t i = 0; i < content.size(); ++i) content[i] ^= key[i % key.size()];
    return content;
}

}  // namespace

ContentFile::ContentFile(std::string name, std::string group, Bytes content, Form form)
    : name(std::move(name)),
      group(std::move(group)),
      form(form),
      cipherSalt(form.isEnciphered ? engine::ToHex(KeyFor(content)) : ""),
      stored(form.isEnciphered ? Encipher(content, KeyFor(content)) : std::move(content)),
      hash(engine::ToHex(engine::Md5(stored))) {}

SharedBytes ContentFile::Sent() const {
    std::call_once(packing, [this] {
        sent = std::make_shared<Bytes>(form.isCompressed ? engine::EncodeLzma(stored).value() : stored);
    });
    return sent;
}

Bytes MakeManifest(const std::vector<ManifestEntry>& entries) {
    constexpr std::uint32_t sheetStart = 16, recordsStart = 32;
    engine::ByteWriter file, texts;
    const auto write = [&](std::string_view text) {
        file.Write(static_cast<std::uint32_t>(texts.bytes.size()));
        texts.WriteBytes(engine::AsBytes(text));
        texts.Write<std::uint8_t>(0);
    };
    file.bytes.resize(recordsStart);
    for (const ManifestEntry& entry : entries) {
        file.Write(std::uint32_t{0});
        write(entry.name);
        write(entry.hash);
        file.Write(static_cast<std::uint32_t>(entry.dependencies.size()));
        for (const std::string& dependency : entry.dependencies) write(dependency);
    }
    const std::uint32_t head[] = {sheetStart, static_cast<std::uint32_t>(entries.size()),
                                  static_cast<std::uint32_t>(file.bytes.size()) - sheetStart};
    std::memcpy(file.bytes.data() + sheetStart, head, sizeof(head));
    file.WriteBytes(texts.bytes);
    return std::move(file.bytes);
}

}  // namespace localworld
