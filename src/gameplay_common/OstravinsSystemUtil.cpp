#include "gameplay_common/OstravinsSystemUtil.h"

#include "app/AppDelegator.h"
#include "app/UserDataContainer.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Physics.h"
#include "engine/SceneObject.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/BattleRows.h"
#include "masterdata/EnemyRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/Home.h"
#include "webapi/WebApiManager.h"

namespace Ostravins {

using Tavro::NameId;

std::int64_t OstravinsSystemUtil::GetUtcTime(std::uint32_t tOL) {
    return engine::Clock::ToLocalTicks(engine::TicksAtUnixEpoch + std::int64_t{tOL} * engine::TicksPerSecond);
}

std::string OstravinsSystemUtil::GetDurationText(std::uint32_t start, std::uint32_t end, std::string_view format,
                                                 std::string_view timeFormat) {
    return engine::FormatText(
        format, engine::FormatDate(GetUtcTime(start), timeFormat), engine::FormatDate(GetUtcTime(end), timeFormat));
}

std::string OstravinsSystemUtil::GetDiffTimeTextFromLastLogin(std::uint32_t tOL) {
    const auto say = [](std::uint32_t message, std::int64_t number) {
        return engine::FormatText(GameMessageUtil::GetMessage(message), number);
    };
    const std::int64_t minutes =
        (engine::Clock::ToLocalTicks(AppDelegator::Instance()->ServerTime()) - GetUtcTime(tOL)) /
        engine::TicksPerSecond / 60;
    if (const std::int64_t days = minutes / (24 * 60); days != 0)
        return say(NameId("Msg_Public_10002601"), days < 0 || days > 999 ? 999 : days);
    if (const std::int64_t hours = minutes / 60 % 24; hours != 0) return say(NameId("Msg_Public_10002602"), hours);
    return say(NameId("Msg_Public_10002603"), std::max<std::int64_t>(minutes % 60, 1));
}

std::uint32_t OstravinsSystemUtil::CounterStopCheck(std::uint32_t value, std::uint8_t digit) {
    if (digit > 9) return value;
    std::uint32_t limit = 1;
    for (int i = 0; i < digit; ++i) limit *= 10;
    return std::min(value, limit - 1);
}

engine::List<int> OstravinsSystemUtil::ToDigitArray(int value) {
    if (value < 0) return engine::Absent;
    std::vector<int> digits;
    for (; value > 0; value /= 10) digits.push_back(value % 10);
    return digits;
}

engine::TweenHandle OstravinsSystemUtil::NumberUpdate(int curNum, int nextNum, engine::Callback<void(int)> callback,
                                                      float duration, engine::Action endCallback) {
    if (!(duration > 0)) {
        engine::RunGuarded("number", callback, nextNum);
        return {};
    }
    static engine::Referable counter;  // the callback knows its own owner
    const double from = curNum, way = static_cast<double>(nextNum) - curNum;
    return engine::Play(
        engine::Tween(nullptr, duration,
                      engine::Bind(&counter,
                                   [from, way, callback](float part) {
                                       engine::RunGuarded(
                                           "number", callback,
                                           static_cast<int>(std::lround(from + way * static_cast<double>(part))));
                                   }))
            .OnComplete(std::move(endCallback)));
}

void OstravinsSystemUtil::SetLayer(engine::SceneObject* object, std::string_view layerName, bool needSetChildrens) {
    if (object) object->SetLayer(std::max(engine::LayerByName(layerName), 0), needSetChildrens);
}

engine::Vec3 OstravinsSystemUtil::ObjectSettingsConvertVector3(std::span<const std::int16_t> tenths) {
    const auto part = [&](std::size_t i) { return i < tenths.size() ? static_cast<float>(tenths[i]) / 10 : 0; };
    return {part(0), part(1), part(2)};
}

bool OstravinsSystemUtil::SetObjectSettings(const TableContainer& tables, bool isEnemyObject, std::uint32_t id,
                                            engine::SceneObject* object) {
    const auto place = [&](const auto& row, const auto& sheet) {
        object->SetLocalPosition(ObjectSettingsConvertVector3(row.PositionValue(sheet)));
        object->SetLocalEuler(ObjectSettingsConvertVector3(row.RotationValue(sheet)));
        object->SetLocalScale(ObjectSettingsConvertVector3(row.ScaleValue(sheet)));
        return true;
    };
    Master::EnemyObjectSettings enemy;
    Master::EquipObjectSettings equip;
    if (isEnemyObject)
        return tables.GetEnemyObjectSettings(id, enemy) && place(enemy, tables.EnemyObjectSettingsAccessor());
    return tables.GetEquipObjectSettings(id, equip) && place(equip, tables.EquipObjectSettingsAccessor());
}

engine::Vec3 OstravinsSystemUtil::GetUiCameraRootPos(const engine::Camera& camera, const engine::SceneObject& object) {
    return camera.WorldToScreen(object.Position());
}

std::uint32_t OstravinsSystemUtil::GetPlayerVictoryMotionSE(std::uint32_t geID, EquipmentType type) {
    static constexpr std::uint32_t sounds[2][6] = {
        {1100150, 1100160, 1100170, 1100190, 1100180, 1100200}, {1100470, 1100480, 1100490, 1100780, 1100770, 1100790}};
    const auto weapon = static_cast<std::size_t>(type) - 1;
    return geID >= 1 && geID <= 2 && weapon < 6 ? sounds[geID - 1][weapon] : 0;
}

void OstravinsSystemUtil::SetJobImagePos(std::uint32_t jId, engine::Image& image) {
    static constexpr std::pair<std::uint32_t, float> places[] = {
        {120200, 55}, {220100, -10}, {220200, 80}, {420100, 16}, {420200, 12}};
    engine::Vec3 position = image.Object()->LocalPosition();
    position.x = 0;
    for (const auto& [job, x] : places)
        if (job == jId) position.x = x;
    image.Object()->SetLocalPosition(position);
}

void OstravinsSystemUtil::SetJobIcon(ChangeSpriteImage& icon, const SpriteTable& jobIcons, const TableContainer& tables,
                                     std::uint32_t jID, GenderType gender) {
    engine::SpritePtr sprite;
    engine::MaterialPtr material;
    if (Master::JobList job; jobIcons && tables.GetJobList(jID, job))
        jobIcons->GetSpriteAndMaterial(
            OstravinsAccessorUtil::GetJobSpriteName(*tables.JobAccessor(), job, gender), sprite, material);
    if (sprite) return icon.SetImageSpriteAndMaterial(sprite, material);
    icon.SetImageSprite(0);
    icon.Image()->material = nullptr;
}

float OstravinsSystemUtil::GetTravelTime(engine::Vec3 a, engine::Vec3 b, float speed) {
    return speed > 0 ? engine::Distance(a, b) / speed : 0;
}

void OstravinsSystemUtil::SetButtonEnabled(FlipButton& btn, bool isActive) {
    isActive ? btn.ToOnline() : btn.ToOffline();
    btn.SetEnabled(isActive);
}

int OstravinsSystemUtil::GetPlatform() { return OstravinsSharedUtil::PlatfomrAndroid; }

char32_t OstravinsSystemUtil::ValidateInput(const std::string&, int, char32_t addedChar) {
    const bool isSurrogate = addedChar > 0xFFFF || (addedChar >= 0xD800 && addedChar < 0xE000);
    return isSurrogate ? 0 : addedChar;
}

void OstravinsSystemUtil::CheckSessionKeyRoutine(const Master::SystemDefinesMaster& sysDef) {
    const auto now = static_cast<std::int64_t>(engine::Clock::Get().Now().InSeconds());
    UserDataContainer* shared = UserDataContainer::Instance();
    if (Quon::WebApiManager::IsHeldUp() || now - shared->HomeRoutineConnectTicks() <= sysDef.RoutineConnectionInterval)
        return;
    shared->SetHomeRoutineConnectTicks(now);
    WebApi::Home::routine(nullptr, nullptr);  // for the session key and the notices that come with every answer
}

}  // namespace Ostravins
