#pragma once

#include <map>
#include <string_view>

#include "battle/players/AvatarData.h"

/// A catalogue of parts, each described as its own asset would be:
///   { "class": "AvatarTable", "parts": [{ "name": "Chr_ply_man_hair_0010", "partName": "hair" }] }
class AvatarTable : public engine::Asset {
public:
    using Parts = std::vector<const AvatarPart*>;  // in the order of the catalogue

    AvatarTable(std::string name, const std::string& description);
    const Parts& AvatarParts() const { return parts; }
    /// By category.
    Parts GetParts(const std::string& partName) const;
    const std::map<std::string, Parts>& GetAllParts() const { return allParts; }
    std::vector<std::string> GetPartNames() const;
    /// By their own names; of two alike the first.
    const std::map<std::string, const AvatarPart*>& GetAllAvatarPartNames() const { return allAvatarPartNames; }

private:
    std::vector<std::unique_ptr<AvatarData>> datas;
    Parts parts;
    std::map<std::string, Parts> allParts;
    std::map<std::string, const AvatarPart*> allAvatarPartNames;
};

/// Several of them: { "class": "AvatarTables", "tables": [{ "parts": […] }] }
class AvatarTables : public engine::Asset {
public:
    AvatarTables(std::string name, const std::string& description);
    /// None where there is none.
    const AvatarTable* Item(int index) const;
    int Count() const { return static_cast<int>(avatarTables.size()); }

private:
    std::vector<std::unique_ptr<AvatarTable>> avatarTables;
};
