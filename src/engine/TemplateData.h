#pragma once
// The values of templates and classes: templates*.json of every folder of src, read once.

#include <string>
#include <string_view>

#include <nlohmann/json_fwd.hpp>

namespace engine {

/// What the data files say of a template, by its name or the last part of it; none if they say nothing.
const nlohmann::json* TemplateData(std::string_view name);
/// The same of a class, with or without its namespace.
const nlohmann::json* ClassData(std::string_view name);

/// Adds the content of such a file. What one file said already holds. `from` names it in the log.
void AddTemplateData(std::string_view text, const std::string& from);

}  // namespace engine
