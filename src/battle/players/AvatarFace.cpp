#include "battle/players/AvatarFace.h"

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
/// Whose faces were loaded before, so that they show at once on the next screen.
std::map<std::string, std::shared_ptr<const looks::Person>>& Met() {
    static auto& known = *new std::map<std::string, std::shared_ptr<const looks::Person>>;
    return known;
}
}  // namespace

AvatarFace::AvatarFace() = default;
AvatarFace::~AvatarFace() = default;

void AvatarFace::Show(const PlayerAvatarData& looks) { wanted = std::make_shared<PlayerAvatarData>(looks); }

void AvatarFace::Show(const Ostravins::WebApi::Container::UserData& user, const TableContainer& tables) {
    Show(AvatarFactory::CreateAvatarData(user, tables));
}

engine::Routine AvatarFace::Load(std::shared_ptr<const PlayerAvatarData> looks) {
    auto dressed = std::make_shared<looks::Person>();
    // All at once, so that he is known soon.
    std::vector<std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation>> loads;
    for (const AvatarPartFile& part : ListAvatarParts(*looks))
        if (IsSeen(part)) loads.push_back(part.Load());
    for (const auto& load : loads) {
        while (!load->IsDone()) co_await engine::NextFrame();
        if (const auto asset = load->GetAsset<AvatarData>())
            looks::Dress(*dressed, engine::Look::Of(asset->AvatarPart().Look));
    }
    dressed->skin = {engine::Vec3(looks->SkinColor), 1};
    dressed->hairColor = {engine::Vec3(looks->HairTintColor), 1};
    constexpr std::size_t most = 500;
    if (Met().size() > most) Met().clear();
    Met()[KeyOf(*looks)] = dressed;
    if (looks != wanted) co_return;
    wanted = nullptr;
    person = std::move(dressed);
    key = KeyOf(*looks);
}

void AvatarFace::OnPicture(engine::PictureArea& area) {
    if (wanted.use_count() == 1) {  // nobody loads it, or no more: that ends whenever the face is hidden
        isShown = true;
        key = KeyOf(*wanted);
        const auto known = Met().find(key);
        person = known == Met().end() ? nullptr : known->second;
        if (person) wanted = nullptr;
        else StartRoutine(Load(wanted));
    }
    if (!isShown) return;
    const engine::Rect box = area.place;
    if (!person && !area.IsKept(key, box)) key = "face";
    area.Keep(key, box, [&](engine::PictureArea& inside) { looks::DrawPortrait(inside, box, person.get()); });
}
