#include "engine/Translated.h"

#include <fstream>
#include <map>

#include <nlohmann/json.hpp>

#include "engine/Assets.h"
#include "engine/Log.h"

namespace engine {

namespace {

using Dictionary = std::map<std::string, std::string, std::less<>>;

const Dictionary& Entries() {
    static const Dictionary& entries = *[] {
        auto* read = new Dictionary;
        std::ifstream file(ProgramFolder() + "/data/builtin/words.json");
        const auto all = nlohmann::json::parse(file, nullptr, false, true);
        if (!all.is_object()) LogError("words.json is damaged");
        else
            for (const auto& [words, translated] : all.items())
                if (translated.is_string()) read->emplace(words, translated);
        return read;
    }();
    return entries;
}

}  // namespace

std::string Translated(const char* words) {
    const auto found = Entries().find(words);
    return found == Entries().end() ? words : found->second;
}

}  // namespace engine
