#include "home/quest/QuestShortcut.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/scene/BattleDataContainer.h"
#include "engine/Log.h"
#include "framework/FadeController.h"
#include "framework/LevelManager.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "webapi/Quest.h"

using Ostravins::BattleType;
namespace Quest = Ostravins::WebApi::Quest;

QuestShortcut* QuestShortcut::Make(std::uint32_t questId) {
    auto* shortcut = engine::SceneObject::Make("QuestShortcut")->Add<QuestShortcut>();
    shortcut->questId = questId;
    return shortcut;
}

void QuestShortcut::Take(std::uint32_t questId) {
    QuestShortcut* shortcut = Make(questId);
    const auto connect = engine::Bind(shortcut, [shortcut](const Ostravins::WebApi::Bytes& bytes) {
        Quest::QuestRecruitResponse answer;
        if (Quest::QuestRecruitResponse::Deserialize(answer, bytes)) shortcut->Connect(answer.room.rNum, true);
    });
    Quest::Recruit(questId, 0, engine::Absent, 0, engine::Absent, engine::Absent, connect, nullptr);
}

void QuestShortcut::Join(std::uint32_t questId, std::uint32_t roomNumber) { Make(questId)->Connect(roomNumber, false); }

void QuestShortcut::Connect(std::uint32_t roomNumber, bool isOwner) {
    room = roomNumber;
    relay.Setup();
    relay.ToGameAction = engine::Bind(this, &QuestShortcut::EnterBattle);
    if (isOwner) relay.SetHostAction = engine::Bind(this, [this] { relay.StartBattle(); });
    const std::string server = AppDelegator::Instance()->ConfigInstance()->ServerName();
    if (!relay.Connect(OstravinsSharedUtil::MakeRoomName(server, BattleType::Quest, room), 4, false))
        engine::LogError("the quest's room can't be reached");
}

void QuestShortcut::EnterBattle() {
    BattleDataContainer::Reset();
    BattleDataContainer::battleType = BattleType::Quest;
    BattleDataContainer::QuestId = questId;
    BattleDataContainer::QuestRoomNumber = room;
    SceneHome::SetMyData();
    CommonUI* common = CommonUI::Instance();
    common->FadeCtrl()->FadeOut(
        0.1f, engine::Bind(common, [] { Quon::Sys::LevelManager::JumpScene("GameBattle", true, true, true); }));
}
