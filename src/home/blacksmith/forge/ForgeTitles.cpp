// The words that fly in over the piece when the smiths are done.

#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/BlacksmithAwakeFont", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithStrengthenFont", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontAnim", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontVeryAnim", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithSyntheticFontHyperAnim", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithLevelupAnim", TitleAnim)
REGISTER_TEMPLATE("UI/BlacksmithLevelupEffAnim", TitleAnim)
