#include "battle/players/AvatarPortrait.h"

#include "battle/players/AvatarGenerator.h"
#include "engine/PictureArea.h"

REGISTER_COMPONENT(AvatarPortrait)

void AvatarPortrait::OnPicture(engine::PictureArea& area) {
    constexpr bool alsoHidden = true;  // as of whom a monster has swallowed
    if (auto* model = owner ? owner->GetInChildren<AvatarGenerator>(alsoHidden) : nullptr)
        model->DrawPortrait(area, area.place);
}
