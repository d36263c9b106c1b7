// The present box.

#include "localworld/game/Routes.h"
#include "webapi/Pbox.h"

namespace localworld {

using namespace Ostravins::WebApi::Pbox;

namespace {

enum PresentState : std::uint32_t { Waiting = 0, Protected = 1, Received = 2 };

bool IsNamed(const List<std::int64_t>& ids, const Container::PboxBody& present) {
    return std::ranges::find(ids, present.pAid) != ids.end();
}

}  // namespace

void Routes::AddPresents() {
    Add<PboxListRequest, PboxListResponse>("pbox/list", [](Visit& visit, const auto&, auto&) {
        // No screen deletes any, and the list would grow for ever.
        constexpr std::uint32_t kept = 28 * 24 * 60 * 60;
        Remove(visit.player->pboxes, [&](const auto& present) {
            return present.pState == Received && std::uint64_t{present.tRcv} + kept < visit.now;
        });
    });
    Add<PboxReadRequest, PboxReadResponse>("pbox/read", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (IsNamed(request.pAid, present)) present.nu = 0;
    });
    Add<PboxProtectRequest, PboxProtectResponse>("pbox/protect", [](Visit& visit, const auto& request, auto&) {
        for (auto& present : visit.player->pboxes)
            if (IsNamed(request.pAid, present) && present.pState != Received)
                present.pState = request.unset ? Waiting : Protected;
    });
    Add<PboxReceiveRequest, PboxReceiveResponse>("pbox/receive", [](Visit& visit, const auto& request, auto& answer) {
        std::vector<Container::ResultReceivePbox> taken;
        for (auto& present : visit.player->pboxes) {
            if (!request.pAid.empty() && !IsNamed(request.pAid, present)) continue;  // none named: all
            if (present.pState == Received) continue;                                // perhaps on another device
            const auto level = [&](std::size_t i) { return i < present.detail.size() ? present.detail[i] : 1; };
            visit.player->Give(present.cID, present.iID, present.num,
                               {.upgrade = level(0), .synthesis = level(2), .composite = level(1)});
            taken.push_back({.cID = present.cID, .iID = present.iID, .num = present.num});
            present.pState = Received, present.nu = 0;
            present.tRcv = visit.now;  // from now on it tells when he took it
        }
        answer.resultR = taken;
    });
    Add<PboxDeleteRequest, PboxDeleteResponse>("pbox/delete", [](Visit& visit, const auto& request, auto& answer) {
        for (const auto& present : visit.player->pboxes)
            if (IsNamed(request.pAid, present) && present.pState == Protected) throw Refusal(notPossible);
        Remove(visit.player->pboxes, [&](const auto& present) { return IsNamed(request.pAid, present); });
        answer.deletedpboxes = request.pAid;
    });
}

}  // namespace localworld
