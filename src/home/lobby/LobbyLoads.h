#pragma once

#include "gameplay_common/ServerCall.h"

class AssetLoadManager;
class HomeLobbyBase;

/// What every lobby loads besides its screen: meals and drinks for the table, and the medals that profiles show.
class LobbyLoads : public engine::Referable {
public:
    void Start(AssetLoadManager& assets);
    bool IsWaiting() const { return medalCall.IsWaiting(); }
    static void HandOver(AssetLoadManager& assets, HomeLobbyBase& lobby);
    static void GiveBack(AssetLoadManager& assets);

private:
    void CallCheckMedal();

    ServerCall medalCall;
};
