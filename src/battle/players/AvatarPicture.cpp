#include "battle/players/AvatarPicture.h"

#include <map>
#include <vector>

#include "app/AssetBundleManager.h"
#include "battle/players/AvatarData.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarPartList.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"
#include "looks/Data.h"

REGISTER_COMPONENT(AvatarFace)
REGISTER_COMPONENT(AvatarWinner)

namespace {
bool IsWeapon(const AvatarPartFile& part) {
    return part.kind == AvatarGenerator::AvatarPartsKind::LeftWeapon ||
           part.kind == AvatarGenerator::AvatarPartsKind::RightWeapon;
}
/// Who was loaded before, so that they show at once on the next screen.
std::map<std::string, std::shared_ptr<const looks::Person>>& Met() {
    static auto& known = *new std::map<std::string, std::shared_ptr<const looks::Person>>;
    return known;
}
}  // namespace

AvatarPicture::AvatarPicture(bool isArmed) : isArmed(isArmed) {}
AvatarPicture::~AvatarPicture() = default;

void AvatarPicture::Show(const PlayerAvatarData& looks) { wanted = std::make_shared<PlayerAvatarData>(looks); }

void AvatarPicture::Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables) {
    Show(AvatarFactory::CreateAvatarData(user, tables));
}

std::vector<AvatarPartFile> AvatarPicture::PartsOf(const PlayerAvatarData& looks) const {
    std::vector<AvatarPartFile> parts = ListAvatarParts(looks);
    if (!isArmed) std::erase_if(parts, IsWeapon);
    return parts;
}

std::string AvatarPicture::KeyOf(const PlayerAvatarData& looks) const {
    std::string key = "avatar ";
    for (const AvatarPartFile& part : PartsOf(looks)) key += part.name + ' ';
    return key + std::to_string(looks.SkinColorId) + ' ' + std::to_string(looks.HairColorId);
}

engine::Routine AvatarPicture::Load(std::shared_ptr<const PlayerAvatarData> looks) {
    auto dressed = std::make_shared<looks::Person>();
    const std::vector<AvatarPartFile> parts = PartsOf(*looks);
    // All at once, so that he is known soon.
    std::vector<std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>> loads;
    for (const AvatarPartFile& part : parts) loads.push_back(part.Load());
    for (std::size_t i = 0; i < parts.size(); ++i) {
        while (!loads[i]->IsDone()) co_await engine::NextFrame();
        const auto asset = loads[i]->GetAsset<AvatarData>();
        if (!asset) continue;
        const engine::Look& look = engine::Look::Of(asset->AvatarPart().Look);
        if (parts[i].kind == AvatarGenerator::AvatarPartsKind::LeftWeapon) dressed->left = looks::HeldOf(look);
        else looks::Dress(*dressed, look);
    }
    dressed->skin = {engine::Vec3(looks->SkinColor), 1};
    dressed->hairColor = {engine::Vec3(looks->HairTintColor), 1};
    constexpr std::size_t most = 500;
    if (Met().size() > most) Met().clear();
    Met()[KeyOf(*looks)] = dressed;
    if (looks != wanted) co_return;
    wanted = nullptr;
    person = std::move(dressed);
}

bool AvatarPicture::IsSomebody() {
    if (wanted.use_count() == 1) {  // nobody loads it, or no more: that ends whenever the picture is hidden
        isShown = true;
        key = KeyOf(*wanted);
        const auto known = Met().find(key);
        person = known == Met().end() ? nullptr : known->second;
        if (person) wanted = nullptr;
        else StartRoutine(Load(wanted));
    }
    return isShown;
}

void AvatarFace::OnPicture(engine::PictureArea& area) {
    if (!IsSomebody()) return;
    const engine::Rect box = area.place;
    area.Keep(Known() ? "face of " + Key() : "face", box,
              [&](engine::PictureArea& inside) { looks::DrawPortrait(inside, box, Known()); });
}

void AvatarWinner::OnPicture(engine::PictureArea& area) {
    if (IsSomebody() && Known()) looks::DrawCheering(area, area.place, *Known());
}
