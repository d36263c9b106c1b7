#include "battle/players/AvatarPortrait.h"

#include "battle/players/AvatarGenerator.h"
#include "engine/PictureArea.h"

REGISTER_COMPONENT(AvatarPortrait)

void AvatarPortrait::OnPicture(engine::PictureArea& area) {
    if (auto* model = owner ? owner->GetInChildren<AvatarGenerator>() : nullptr) model->DrawPortrait(area, area.place);
}
