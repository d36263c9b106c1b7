#pragma once

#include <functional>
#include <string>
#include <string_view>

#include <nlohmann/json.hpp>

namespace localworld {

/// Every file of the folder whose name begins so, a theme each.
void EachJson(const std::string& folder, std::string_view beginning,
              const std::function<void(const std::string& name, const nlohmann::json& read)>& take);

/// How things look, from each looks*.json of a folder, by name. One may build on others.
class NamedLooks {
public:
    explicit NamedLooks(const std::string& folder);
    const nlohmann::json& All() const { return all; }
    /// With what names stand for in their place. Those that nobody knows are pictographs.
    nlohmann::json Fill(const nlohmann::json& look, int depth = 0) const;
    /// The looks in what a rule tells about an asset.
    void FillAll(nlohmann::json& about) const;

private:
    nlohmann::json all = nlohmann::json::object();
};

}  // namespace localworld
