#include "battle/players/PlayerAvatarData.h"

#include "engine/Unbuilt.h"

void PlayerAvatarData::CreateFromJson(const std::string&) { engine::Unbuilt(); }
void PlayerAvatarData::SetBaseParts(const std::string&, GenderType, std::uint32_t, std::uint32_t, std::uint32_t,
                                    std::uint32_t, std::uint32_t, std::uint32_t, const TableContainer&) {
    engine::Unbuilt();
}
void PlayerAvatarData::SetWeapons(std::span<const PlayerWeaponInfo>, const TableContainer&) { engine::Unbuilt(); }
void PlayerAvatarData::CreateFromRelayCommand(const Ostravins::WorldSyncPlayerSocketType&, const TableContainer&) {
    engine::Unbuilt();
}
void PlayerAvatarData::CreateFromAPIDatas(const Ostravins::WebApi::Container::UserData&, const TableContainer&) {
    engine::Unbuilt();
}
void PlayerAvatarData::Recreate(const TableContainer&) { engine::Unbuilt(); }
void PlayerAvatarData::ClearWeaponData() { engine::Unbuilt(); }
void PlayerAvatarData::SetDummyData() { engine::Unbuilt(); }
void PlayerAvatarData::SetHairColorFromMaster(std::uint32_t, const TableContainer&) { engine::Unbuilt(); }
void PlayerAvatarData::SetSkinColorFromMaster(std::uint32_t, const TableContainer&) { engine::Unbuilt(); }
std::string PlayerAvatarData::GetDefaultHairName() const {
    engine::Unbuilt();
    return {};
}
std::string PlayerAvatarData::GetDefaultEyeName() const {
    engine::Unbuilt();
    return {};
}
PlayerAvatarData::Color PlayerAvatarData::ParseHtmlString(const std::string&) {
    engine::Unbuilt();
    return {};
}
