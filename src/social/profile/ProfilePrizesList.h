#pragma once

#include "framework/CustomBehaviour.h"

/// The profile's page of prizes, which is empty as long as there are none to win.
class ProfilePrizesList : public Tavro::CustomBehaviour {
public:
    void Init() {}
    void UpdateLogic() {}
    void Finish() {}
};
