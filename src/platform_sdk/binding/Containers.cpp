#include "platform_sdk/binding/Containers.h"

namespace Morvath {

void CheckCopy(std::int64_t index, std::int64_t arrayIndex, std::int64_t count, std::size_t present, std::size_t room) {
    CheckArgument(index >= 0, "index", "Value is less than zero");
    CheckArgument(arrayIndex >= 0, "arrayIndex", "Value is less than zero");
    CheckArgument(count >= 0, "count", "Value is less than zero");
    if (index + count > static_cast<std::int64_t>(present) || arrayIndex + count > static_cast<std::int64_t>(room))
        throw SdkException(SdkErrorKind::Argument, "Number of elements to copy is too large.");
}

std::vector<std::string> StringStringMap::Keys() const {
    std::vector<std::string> keys;
    KeyIterator iterator = create_iterator_begin();
    for (std::int32_t i = Count(); i > 0; --i) keys.push_back(get_next_key(iterator));
    destroy_iterator(iterator);
    return keys;
}

std::vector<std::string> StringStringMap::Values() const {
    std::vector<std::string> values;
    for (const auto& [key, value] : *this) values.push_back(value);
    return values;
}

std::string StringStringMap::getitem(const std::string& key) const {
    const auto entry = Native().find(key);
    CheckArgument(entry != Native().end(), "key", "key not found");
    return entry->second;
}

bool StringStringMap::TryGetValue(const std::string& key, std::string& value) const {
    const bool isThere = ContainsKey(key);
    value = isThere ? getitem(key) : "";
    return isThere;
}

void StringStringMap::Add(const std::string& key, const std::string& value) {
    CheckArgument(Native().emplace(key, value).second, "key", "key already exists");
}

bool StringStringMap::Contains(const Item& pair) const {
    std::string value;
    return TryGetValue(pair.first, value) && value == pair.second;
}

void StringStringMap::CopyTo(std::span<Item> array, std::int32_t arrayIndex) const {
    CheckCopy(0, arrayIndex, Count(), Native().size(), array.size());
    std::size_t at = static_cast<std::size_t>(arrayIndex);
    for (const Item& pair : *this) array[at++] = pair;
}

}  // namespace Morvath
