#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Routine.h"
#include "framework/CustomBehaviour.h"

class TableContainer;
struct AvatarPartFile;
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

/// A player as he has made and dressed himself, drawn flat. Nothing is loaded unless somebody looks. What lies behind
/// shows as long as nobody is to be shown.
class AvatarPicture : public Tavro::CustomBehaviour {
public:
    ~AvatarPicture() override;
    void Show(const PlayerAvatarData& looks);
    void Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables);

protected:
    explicit AvatarPicture(bool isArmed);
    /// To be asked in each picture. False as long as nobody is to be shown.
    bool IsSomebody();
    /// None until he is loaded.
    const looks::Person* Known() const { return person.get(); }
    /// The same for all who look alike.
    const std::string& Key() const { return key; }

private:
    std::vector<AvatarPartFile> PartsOf(const PlayerAvatarData& looks) const;
    std::string KeyOf(const PlayerAvatarData& looks) const;
    engine::Routine Load(std::shared_ptr<const PlayerAvatarData> looks);

    std::shared_ptr<const PlayerAvatarData> wanted;  // as long as it isn't loaded
    std::shared_ptr<const looks::Person> person;
    std::string key;
    bool isShown = false;
    const bool isArmed;
};

/// His face in a frame, which has the guild's sign until it is loaded.
class AvatarFace : public AvatarPicture {
public:
    AvatarFace() : AvatarPicture(false) {}
    void OnPicture(engine::PictureArea& area);
};

/// The whole of him, cheering.
class AvatarWinner : public AvatarPicture {
public:
    AvatarWinner() : AvatarPicture(true) {}
    /// He is loaded before anybody looks, so that he doesn't come after those who cheer with him.
    void Expect() { IsSomebody(); }
    void OnPicture(engine::PictureArea& area);
};
