#include "home/town/HomeUIFooter.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/FunctionRestrictionManager.h"
#include "home/town/LockedFeature.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(HomeUIFooter)

using Ostravins::OstravinsSystemUtil;

void HomeUIFooter::Init() {
    lockFlg = static_cast<std::uint8_t>(ButtonFlg::None);
    SetFooterActive(ButtonFlg::All);
}

void HomeUIFooter::SetFooterActive(ButtonFlg flags) {
    activeFlg = static_cast<std::uint8_t>(flags);
    UpdateView();
}

void HomeUIFooter::SetButtonLock(const FunctionRestrictionManager& frMng) {
    using FuncType = FunctionRestrictionManager::FuncType;
    const auto lock = [&](FuncType feature, ButtonFlg button) {
        return frMng.IsReleaseFunction(feature) ? 0 : static_cast<int>(button);
    };
    for (const auto& [button, feature] :
         {std::pair(toBlacksmith.Get(), FuncType::BlackSmith),
          {toTemple.Get(), FuncType::Temple},
          {toFriend.Get(), FuncType::Shop}})
        LockedFeature::Set(button, feature, !frMng.IsReleaseFunction(feature));
    lockFlg =
        static_cast<std::uint8_t>(lock(FuncType::BlackSmith, ButtonFlg::Blacksmith) |
                                  lock(FuncType::Temple, ButtonFlg::Temple) | lock(FuncType::Shop, ButtonFlg::Shop));
    UpdateView();
    SetNewsBatch();
}

void HomeUIFooter::OnFrame() {
    const std::uint32_t changes = Ostravins::Database::ClientDatabase::MyAccount()->Changes();
    if (std::exchange(shownChanges, changes) != changes) SetNewsBatch();
}
void HomeUIFooter::SetNewsBatch() {
    SetTempleNewBatch(OstravinsSystemUtil::GetNewBatch(OstravinsSystemUtil::NewsCategory::Temple) != 0);
}
void HomeUIFooter::SetTempleNewBatch(bool isActive) {
    const bool isLocked = lockFlg & static_cast<std::uint8_t>(ButtonFlg::Temple);
    templeBatch->Object()->Parent()->SetActive(isActive && !isLocked);
}

void HomeUIFooter::UpdateView() {
    const struct { FlipButton* button; ButtonFlg flag; engine::SceneObject* lockMark; } buttons[] = {
        {toAdventure, ButtonFlg::Guild, nullptr}, {toMyRoom, ButtonFlg::MyRoom, nullptr},
        {toBlacksmith, ButtonFlg::Blacksmith, blacksmithLockImage}, {toTemple, ButtonFlg::Temple, templeLockImage},
        {toGacha, ButtonFlg::Gacha, nullptr}, {toFriend, ButtonFlg::Shop, shopLockImage}};
    for (const auto& [button, flag, lockMark] : buttons) {
        const auto bit = static_cast<std::uint8_t>(flag);
        CommonUIHeader::SetButtonEnable(button, !(lockFlg & bit) && (activeFlg & bit));
        if (lockMark) lockMark->SetActive(lockFlg & bit);
    }
}
