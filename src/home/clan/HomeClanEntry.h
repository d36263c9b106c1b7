#pragma once

#include "home/clan/ClanScreen.h"

/// For players without a clan: to found one, or to find one.
class HomeClanEntry : public ClanScreen {
public:
    void Init(SceneHome* homeScene) override;

private:
    PART(FlipButton, makingBtn);
    PART(FlipButton, searchBtn);
};

class HomeClanEntryCtrl : public ClanScreenCtrl<HomeScreenCtrl<HomeClanEntry>> {
public:
    HomeClanEntryCtrl();
};
