// Gachas.

#include "localworld/game/Routes.h"
#include "webapi/Gacha.h"

namespace localworld {

using namespace Ostravins::WebApi::Gacha;
using Ostravins::WebApi::WebApiError;

void Routes::AddGacha() {
    Add<GachaCheckRequest, GachaCheckResponse>("gacha/check");
    Add<GachaCheckMenuRequest, GachaCheckMenuResponse>("gacha/checkmenu");
    Add<GachaExecuteRequest, GachaExecuteResponse>(
        "gacha/execute", [](Visit&, const auto&, auto&) { throw Refusal(WebApiError::Supported::ShopOutTerm); });
}

}  // namespace localworld
