#pragma once

#include "home/town/HomeScreenCtrl.h"

/// The player's rank and rank points, as the header shows them at the quest counter.
struct QuestRank {
    static std::shared_ptr<UIControllerBase::HeaderAttachmentData> ForHeader();
};

/// Base of the counter's screens that choose a quest.
template <class UI>
class QuestScreenCtrl : public HomeScreenCtrl<UI> {
public:
    void OnInitializeHeaderSetting() override {
        HomeScreenCtrl<UI>::OnInitializeHeaderSetting();
        this->headerSetting->AttachmentData = QuestRank::ForHeader();
    }

protected:
    using HomeScreenCtrl<UI>::HomeScreenCtrl;
};
