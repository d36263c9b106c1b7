#include "engine/Unbuilt.h"

#include <mutex>
#include <set>
#include <string>

#include "engine/Log.h"

void engine::Unbuilt(std::source_location operation) {
    static std::mutex mutex;
    static std::set<std::string> told;
    const std::lock_guard lock(mutex);
    if (const auto [name, isNew] = told.emplace(operation.function_name()); isNew) LogWarning("not built yet: " + *name);
}
