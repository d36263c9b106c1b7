#include "ui/LimitedEffectStatus.h"

#include "app/AppDelegator.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/TimeBase.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "masterdata/Accessor.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/LimitedEffectStatus", LimitedEffectStatus)

namespace {
constexpr std::int64_t alertTime1 = 10, alertTime2 = 1;  // minutes
constexpr int EffectTextFontSize = 14;
constexpr std::int64_t Minute = 60 * engine::TicksPerSecond;
constexpr engine::Color Yellow{1, 0.92f, 0.016f, 1}, Red{1, 0, 0, 1};
}  // namespace

void LimitedEffectStatus::Setup(const std::shared_ptr<SpriteScriptableObject>& iconSprite,
                                const LimitedEffect& newEffect, FinishCallback callback) {
    effect = newEffect;
    endDate = Quon::TimeBase::GetDateTimeFromUnixTime(effect.tEnd);
    finishCallback = std::move(callback);
    isFinish = false;
    alertType = AlertType::None;
    shownSeconds = -1;
    timeText->SetColor(engine::White);
    timeText->SetText("");
    effectText->SetText("");
    ShowEffect(iconSprite);
}

void LimitedEffectStatus::ShowEffect(const std::shared_ptr<SpriteScriptableObject>& iconSprite) {
    const auto sheet = AppDelegator::Instance()->TableContainer()->DrinkDataAccessor();
    Ostravins::Master::DrinkEffectMasterData row;
    if (!sheet || effect.leID > UINT8_MAX || !sheet->FindUInt8(static_cast<std::uint8_t>(effect.leID), row)) return;
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (iconSprite) iconSprite->GetSpriteAndMaterial(row.IconImageNameValue(*sheet), sprite, material);
    icon->SetImageSpriteAndMaterial(std::move(sprite), std::move(material));
    const auto values = row.ValuesValue(*sheet);
    if (values.size() >= 2 && values[0] == 1)
        effectText->SetText(MessageText("Msg_Public_10008000", values[1] / 100, EffectTextFontSize));
}

void LimitedEffectStatus::OnFrame() {
    if (isFinish || endDate == 0) return;
    const std::int64_t left = endDate - AppDelegator::Instance()->ServerTime();
    if (left <= 0) {
        isFinish = true;
        return finishCallback(this);
    }
    if (const std::int64_t seconds = left / engine::TicksPerSecond; std::exchange(shownSeconds, seconds) != seconds)
        timeText->SetText(GameMessageUtil::GetLimitedEffectRestTime(left));
    if (alertType == AlertType::None && left < alertTime1 * Minute) {
        alertType = AlertType::First;
        timeText->SetColor(Yellow);
    }
    if (alertType == AlertType::First && left < alertTime2 * Minute - engine::TicksPerSecond) {
        alertType = AlertType::Second;
        timeText->SetColor(Red);
    }
}
