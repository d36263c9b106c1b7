#pragma once
// Looks of avatars.

#include "masterdata/Row.h"

namespace Ostravins::Master {

#define AVATAR_PARTS_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) COLUMN(uint8_t, Gender) TEXT(Model) TEXT(Icon)
struct AvatarPartsData { ROW(AvatarPartsData, AVATAR_PARTS_DATA_COLUMNS) };

#define AVATAR_HAIR_COLOR_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(TintColor) TEXT(EmissiveColor) TEXT(RimColor) TEXT(Icon)
struct AvatarHairColorData { ROW(AvatarHairColorData, AVATAR_HAIR_COLOR_DATA_COLUMNS) };

#define AVATAR_SKIN_COLOR_DATA_COLUMNS(KEY, COLUMN, TEXT, ARRAY) \
    KEY(uint32_t, ID) TEXT(TintColor) TEXT(EmissiveColor) TEXT(RimColor) TEXT(SkinColor) TEXT(Icon)
struct AvatarSkinColorData { ROW(AvatarSkinColorData, AVATAR_SKIN_COLOR_DATA_COLUMNS) };

}  // namespace Ostravins::Master
