#include "battle/players/AvatarFace.h"

#include "app/AssetBundleManager.h"
#include "battle/players/AvatarData.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarPartList.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Look.h"
#include "engine/PictureArea.h"
#include "looks/Data.h"

REGISTER_COMPONENT(AvatarFace)

namespace {
/// Weapons aren't seen in a portrait.
bool IsSeen(const AvatarPartFile& part) {
    return part.kind != AvatarGenerator::AvatarPartsKind::LeftWeapon &&
           part.kind != AvatarGenerator::AvatarPartsKind::RightWeapon;
}
/// The same for all who look alike.
std::string KeyOf(const PlayerAvatarData& looks) {
    std::string key = "face ";
    for (const AvatarPartFile& part : ListAvatarParts(looks))
        if (IsSeen(part)) key += part.name + ' ';
    return key + std::to_string(looks.SkinColorId) + ' ' + std::to_string(looks.HairColorId);
}
}  // namespace

AvatarFace::AvatarFace() = default;
AvatarFace::~AvatarFace() = default;

void AvatarFace::Show(const PlayerAvatarData& looks) { wanted = std::make_shared<PlayerAvatarData>(looks); }

void AvatarFace::Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables) {
    Show(AvatarFactory::CreateAvatarData(user, tables));
}

engine::Routine AvatarFace::Load(std::shared_ptr<const PlayerAvatarData> looks) {
    auto dressed = std::make_unique<looks::Person>();
    for (const AvatarPartFile& part : ListAvatarParts(*looks)) {
        if (!IsSeen(part)) continue;
        const auto load = part.Load();
        while (!load->IsDone()) co_await engine::NextFrame();
        if (const auto asset = load->GetAsset<AvatarData>())
            looks::Dress(*dressed, engine::Look::Of(asset->AvatarPart().Look));
    }
    dressed->skin = {engine::Vec3(looks->SkinColor), 1};
    dressed->hairColor = {engine::Vec3(looks->HairTintColor), 1};
    if (looks != wanted) co_return;
    wanted = nullptr;
    person = std::move(dressed);
    key = KeyOf(*looks);
}

void AvatarFace::OnPicture(engine::PictureArea& area) {
    if (wanted.use_count() == 1) {  // nobody loads it, or no more: that ends whenever the face is hidden
        isShown = true;
        std::string own = KeyOf(*wanted);  // another screen may have drawn it already
        if (person && own == key) {
            wanted = nullptr;
        } else {
            key = std::move(own);
            person = nullptr;
            StartRoutine(Load(wanted));
        }
    }
    if (!isShown) return;
    const engine::Rect box = area.place;
    if (!person && !area.IsKept(key, box)) key = "face";
    area.Keep(key, box, [&](engine::PictureArea& inside) { looks::DrawPortrait(inside, box, person.get()); });
}
