#include "ui/LimitedEffectsView.h"

#include <algorithm>

#include "app/AppDelegator.h"
#include "engine/Assets.h"
#include "framework/AppManager.h"
#include "framework/TimeBase.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "ui/DropBonusUI.h"
#include "ui/LimitedEffectStatus.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/LimitedEffectsView", LimitedEffectsView)

namespace {
constexpr const char* LimitedEffectStatusResourceName = "UI/LimitedEffectStatus";
constexpr const char* DropBonusUIResourceName = "UI/Battle/DropBonusUI";
constexpr float DropBonusUIInterval = 10;

template <class T>
T* Make(const char* name, engine::SceneObject* parent) {
    T* made = engine::Resources::Load<engine::Template>(name)->Make<T>(parent);
    made->Object()->SetLocalScale({1, 1, 1});
    made->Object()->SetLocalPosition({0, 0, 0});
    return made;
}
}  // namespace

void LimitedEffectsView::Init(std::shared_ptr<SpriteScriptableObject> icons, bool inBattle) {
    isBattle = inBattle;
    iconSprite = std::move(icons);
    elaspedTime = DropBonusUIInterval;  // the bonus shows at once
    if (!isBattle || dropBonusUI) return;
    dropBonusUI = Make<DropBonusUI>(DropBonusUIResourceName, Object());
    dropBonusUI->Init();
}

void LimitedEffectsView::UpdateLimtedEffectStatus() {
    const std::int64_t now = AppDelegator::Instance()->ServerTime();
    engine::List<LimitedEffectStatus::LimitedEffect> effects;
    Ostravins::Database::ClientDatabase::MyAccount()->GetLimitedEffects(effects);
    for (const auto& effect : effects) {
        if (Quon::TimeBase::GetDateTimeFromUnixTime(effect.tEnd) <= now) continue;
        auto known = std::ranges::find_if(
            ltdEffStList, [&effect](const auto& badge) { return badge->Effect().leID == effect.leID; });
        if (known == ltdEffStList.end())
            known = ltdEffStList.insert(known, Make<LimitedEffectStatus>(LimitedEffectStatusResourceName, Object()));
        (*known)->Setup(iconSprite, effect, engine::Bind(this, &LimitedEffectsView::LimitedEffectFinishCallback));
        if (dropBonusUI) dropBonusUI->Object()->SetAsLastSibling();
    }
}

void LimitedEffectsView::LimitedEffectFinishCallback(LimitedEffectStatus* item) {
    std::erase(ltdEffStList, item);
    engine::Destroy(item->Object());
}

void LimitedEffectsView::UpdateLogic(std::int64_t survivedSeconds) {
    if (!isBattle) return;
    const bool isDue = elaspedTime >= DropBonusUIInterval;
    if (isDue) elaspedTime = 0;
    elaspedTime += Quon::Sys::AppManager::GetDeltaTime();
    if (!isDue) return;
    const std::int64_t seconds = OstravinsSharedUtil::GetSurvivalTime(survivedSeconds);
    const float rate = OstravinsSharedUtil::GetItemDropBonusDispRate(seconds);
    dropBonusUI->Object()->SetActive(rate > 0);
    if (rate <= 0) return;
    dropBonusUI->UpdateParam(
        OstravinsSharedUtil::IsMaxItemDropBonusRate(OstravinsSharedUtil::GetItemDropBonusRate(seconds)), rate);
    dropBonusUI->Object()->SetAsLastSibling();
}
