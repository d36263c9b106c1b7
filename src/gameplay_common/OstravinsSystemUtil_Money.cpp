// Prices that the player cannot pay.

#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

namespace Ostravins {

namespace {
/// Says what lacks, and leads to where it can be had.
void OfferShop(SceneHome* home, const char* title, const char* word, void (SceneHome::*toShop)()) {
    HomeUIDialog* dialog = home->Dialog();
    dialog->OpenMessageDoubleDialog(
        MessageText(title), MessageText(word), MessageText("Msg_Public_10013700"),
        engine::Bind(home,
                     [home, dialog, toShop] {
                         dialog->CloseMessageDialog();
                         (home->*toShop)();
                     }),
        MessageText("Msg_Public_10002500"), engine::Bind(dialog, [dialog] { dialog->CloseMessageDialog(); }));
}
}  // namespace

bool OstravinsSystemUtil::IsCheckGem(SceneHome* home, std::int32_t num) {
    WebApi::Container::Gem gems;
    Database::ClientDatabase::MyAccount()->GetGem(gems);
    if (std::int64_t{gems.Total()} >= num) return false;
    NotGem(home);
    return true;
}

void OstravinsSystemUtil::NotGem(SceneHome* home) {
    OfferShop(home, "Msg_Public_10013300", "Msg_Public_10013400", &SceneHome::ToShopCrystal);
}

void OstravinsSystemUtil::NotGold(SceneHome* home) {
    OfferShop(home, "Msg_Public_10013500", "Msg_Public_10013600", &SceneHome::ToShopGold);
}

}  // namespace Ostravins
