#include "battle/players/AvatarFace.h"

#include <utility>

#include "app/AssetBundleManager.h"
#include "battle/players/AvatarData.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarPartList.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"
#include "looks/Data.h"

REGISTER_COMPONENT(AvatarFace)

AvatarFace::AvatarFace() = default;
AvatarFace::~AvatarFace() = default;

void AvatarFace::Show(const PlayerAvatarData& looks) { wanted = std::make_shared<PlayerAvatarData>(looks); }

void AvatarFace::Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables) {
    Show(AvatarFactory::CreateAvatarData(user, tables));
}

engine::Routine AvatarFace::Load(std::shared_ptr<const PlayerAvatarData> looks) {
    auto dressed = std::make_unique<looks::Person>();
    std::string worn;
    for (const AvatarPartFile& part : ListAvatarParts(*looks)) {
        if (part.kind == AvatarGenerator::AvatarPartsKind::LeftWeapon ||
            part.kind == AvatarGenerator::AvatarPartsKind::RightWeapon)
            continue;
        const auto load = part.Load();
        while (!load->IsDone()) co_await engine::NextFrame();
        if (const auto asset = load->GetAsset<AvatarData>())
            looks::Dress(*dressed, engine::Look::Of(asset->AvatarPart().Look));
        worn += part.name + ' ';
    }
    dressed->skin = {engine::Vec3(looks->SkinColor), 1};
    dressed->hairColor = {engine::Vec3(looks->HairTintColor), 1};
    person = std::move(dressed);
    key = "face " + worn + std::to_string(looks->SkinColorId) + ' ' + std::to_string(looks->HairColorId);
}

void AvatarFace::OnPicture(engine::PictureArea& area) {
    if (wanted) {
        isShown = true;
        StartRoutine(Load(std::exchange(wanted, nullptr)));
    }
    if (!isShown) return;
    const engine::Rect box = area.place;
    area.Keep(key, box, [&](engine::PictureArea& inside) { looks::DrawPortrait(inside, box, person.get()); });
}
