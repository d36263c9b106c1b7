#pragma once

#include <memory>
#include <string>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class TableContainer;
struct PlayerAvatarData;
namespace engine {
class PictureArea;
}
namespace Ostravins::WebApi::Container {
struct UserData;
}
namespace looks {
struct Person;
}

/// A player's own face in a frame, as he has made and dressed it; the frame has the guild's sign until it is loaded.
/// Nothing is loaded unless somebody looks. What lies behind shows as long as nobody is to be shown.
class AvatarFace : public Tavro::CustomBehaviour {
public:
    AvatarFace();
    ~AvatarFace() override;
    void Show(const PlayerAvatarData& looks);
    void Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables);
    void OnPicture(engine::PictureArea& area);

private:
    engine::Routine Load(std::shared_ptr<const PlayerAvatarData> looks);

    std::shared_ptr<const PlayerAvatarData> wanted;  // as long as it isn't loaded
    std::shared_ptr<const looks::Person> person;
    std::string key = "face";
    bool isShown = false;
};
