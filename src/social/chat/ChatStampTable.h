#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"

class SpriteScriptableObject;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins::Master {
struct ChatStampCategory;
struct ChatStampData;
struct Message;
}  // namespace Ostravins::Master

/// The stamps of the master data: as pictures, as texts, and by category.
class ChatStampTable {
public:
    struct Category {
        std::uint32_t id = 0;
        std::string icon;
        std::vector<std::uint32_t> stamps;
    };
    struct Picture {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
    };

    explicit ChatStampTable(std::shared_ptr<SpriteScriptableObject> pictures);
    std::vector<Category> Categories() const;
    /// None of a stamp that doesn't exist.
    Picture StampPicture(std::uint32_t stampId) const;
    Picture Icon(const std::string& name) const;
    std::string Text(std::uint32_t stampId) const;

private:
    template <class T>
    using Sheet = std::shared_ptr<Quon::BinarySheet::Accessor<T>>;
    std::shared_ptr<SpriteScriptableObject> sprites;
    Sheet<Ostravins::Master::ChatStampData> stamps;
    Sheet<Ostravins::Master::ChatStampCategory> categories;
    Sheet<Ostravins::Master::Message> texts;
};
