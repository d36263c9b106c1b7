// The present box.

#include "localworld/game/Routes.h"
#include "webapi/Pbox.h"

namespace localworld {

using namespace Ostravins::WebApi::Pbox;

void Routes::AddPresents() {
    Add<PboxListRequest, PboxListResponse>("pbox/list");
    Add<PboxReadRequest, PboxReadResponse>("pbox/read", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (std::ranges::find(request.pAid, present.pAid) != request.pAid.end()) present.nu = 0;
    });
    Add<PboxProtectRequest, PboxProtectResponse>("pbox/protect", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (std::ranges::find(request.pAid, present.pAid) != request.pAid.end())
                present.pState = request.unset ? 0 : 1;
    });
    Add<PboxReceiveRequest, PboxReceiveResponse>("pbox/receive", [](Visit& visit, const auto& request, auto& answer) {
        std::vector<Container::ResultReceivePbox> taken;
        Remove(visit.player->pboxes, [&](const Container::PboxBody& present) {
            if (!request.pAid.empty() && std::ranges::find(request.pAid, present.pAid) == request.pAid.end())
                return false;  // none named: all
            visit.player->Give(present.cID, present.iID, present.num);
            taken.push_back({.cID = present.cID, .iID = present.iID, .num = present.num});
            return true;
        });
        answer.resultR = taken;
    });
    Add<PboxDeleteRequest, PboxDeleteResponse>("pbox/delete", [](Visit& visit, const auto& request, auto& answer) {
        Remove(visit.player->pboxes, [&](const auto& present) {
            return std::ranges::find(request.pAid, present.pAid) != request.pAid.end();
        });
        answer.deletedpboxes = request.pAid;
    });
}

}  // namespace localworld
