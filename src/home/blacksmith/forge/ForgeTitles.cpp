// The words that fly in over the piece when the smiths are done.

#include "engine/Canvas.h"
#include "ui/ResultAnim.h"

namespace {

class ForgeTitle : public ResultAnim {
    PART(engine::Text, words);
};

}  // namespace

REGISTER_TEMPLATE("UI/BlacksmithAwakeFont", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithStrengthenFont", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontAnim", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontVeryAnim", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontHyperAnim", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithLevelupAnim", ForgeTitle)
REGISTER_TEMPLATE("UI/BlacksmithLevelupEffAnim", ForgeTitle)
