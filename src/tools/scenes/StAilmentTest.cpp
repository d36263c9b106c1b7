/*
 * Puts poison on a lone actor and shows what becomes of its HP, without a battle around it. The
 * button looks for a poison row in the master data and applies it to the actor's parameters. From
 * then on OnFrame() steps the ailment controller with the same parameters and clears the poison at
 * its end frame. Applying and ending must both count frames by Now(), or the duration would be
 * wrong.
 */
#include "tools/scenes/StAilmentTest.h"

#include "app/AppDelegator.h"
#include "engine/Clock.h"
#include "engine/Gui.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "masterdata/AccessorManager.h"
#include "masterdata/BattleRows.h"
#include "masterdata/MasterEnumerations.h"
#include "masterdata/MasterManager.h"
#include "masterdata/TableDefines.h"
#include "tools/PreparePreview.h"

REGISTER_SCENE("AilmentTest", StAilmentTest)

using engine::Gui;
using Ostravins::Master::StAilmentMasterData;
using Ostravins::Master::StAilmentType;

namespace {
constexpr std::int64_t fullHp = 1000;
}

void StAilmentTest::OnMade() { AppDelegator::Create(false); }
void StAilmentTest::OnStart() { StartRoutine(StartUp()); }

engine::Routine StAilmentTest::StartUp() {
    SetEnabled(false);
    co_await PreparePreview();
    SetEnabled(true);
}

RoomFrame StAilmentTest::Now() {
    // Frames follow real time: at a rate of 30, for example, 2.5 seconds give frame 75.
    return static_cast<RoomFrame>(
        engine::ToInt(engine::Clock::Get().RealNow().InSeconds() * OstravinsSharedUtil::FramePerSecond));
}

void StAilmentTest::OnFrame() {
    stAilmentController.UpdateLogic(Now(), actorParameter);
    // Here no room says when it is over.
    if (stAilmentController.Poison().IsActive && Now() >= stAilmentController.Poison().EndFrame)
        stAilmentController.Clear(StAilmentType::Poison);
}

void StAilmentTest::Poison() {
    const auto sheet = Quon::MasterManager::Instance()->Current()->GetAccessor<StAilmentMasterData>(
        Ostravins::TableDefines::StAilmentDataNameCrc32);
    StAilmentMasterData row;
    // The first poison row wins. With no table or no such row, nothing is applied.
    for (int i = 0; sheet && sheet->GetRow(i, row); ++i) {
        if (row.Type != StAilmentType::Poison) continue;
        // Each press refills the HP, so a repeated test starts from 1000 of 1000 again.
        actorParameter.Hp = actorParameter.MaxHp = fullHp;
        return stAilmentController.Apply(row, actorParameter, Now(), 100, 0, static_cast<std::int16_t>(row.Value));
    }
}

void StAilmentTest::OnGui() {
    const Gui::Area area({8, 8, 300, 200});
    if (Gui::Button("Poison")) Poison();
    if (actorParameter.MaxHp == 0) return;
    Gui::Label("HP " + std::to_string(actorParameter.Hp) + " / " + std::to_string(actorParameter.MaxHp));
    Gui::Label(stAilmentController.IsActive() ? "Poisoned" : "Well");
}
