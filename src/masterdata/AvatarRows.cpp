#include "masterdata/AvatarRows.h"

namespace Ostravins::Master {

ROW_TABLE(AvatarPartsData, AVATAR_PARTS_DATA_COLUMNS, 20, 0, 4, 8, 12)
ROW_TABLE(AvatarHairColorData, AVATAR_HAIR_COLOR_DATA_COLUMNS, 24, 0, 4, 8, 12, 16)
ROW_TABLE(AvatarSkinColorData, AVATAR_SKIN_COLOR_DATA_COLUMNS, 28, 0, 4, 8, 12, 16, 20)

}  // namespace Ostravins::Master
