#include "home/clan/ClanRequests.h"

#include "gameplay_common/ServerCall.h"
#include "home/clan/ClanScreen.h"
#include "webapi/Clan.h"

REGISTER_COMPONENT(ClanRequestMark)

void ClanRequests::Read() {
    using namespace Ostravins::WebApi::Clan;
    if (MyClanId() == 0) return SetWaiting(0);
    SetAskedClan(0);  // one has taken him
    ServerCall::Ask<ClanPendingListResponse>(
        this, [](auto received, auto failed) { ClanPendingList(MyClanId(), received, failed); },
        [this](const ClanPendingListResponse* answer) {
            if (answer) SetWaiting(static_cast<std::uint32_t>(answer->clanmembers.size()));
        });
}

void ClanRequestMark::OnFrame() { mark->Object()->SetActive(ClanRequests::Instance()->Waiting() > 0); }
