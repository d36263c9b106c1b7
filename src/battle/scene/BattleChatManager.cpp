#include "battle/scene/BattleChatManager.h"

#include "app/AppDelegator.h"
#include "app/Config.h"
#include "battle/hud/BattleUI.h"
#include "battle/players/PlayerManager.h"
#include "battle/scene/BattleDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/Friendship.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/OstravinsSharedUtil.h"
#include "realtime/ActionCommandData.h"
#include "social/ChatManager.h"
#include "ui/WidgetSound.h"

using Ostravins::ChatTargetType;

namespace {

enum OptionChatRangeType : int { All, Neighborhood, Off };  // as the options keep it

/// Who says it, as far as this client knows.
struct Speaker {
    std::string name;
    std::uint16_t relation = 0;
    bool isStranger = false, isHeard = true, isBlocked = false;
};

bool IsNear(const PlayerManager& players, std::uint32_t actorId) {
    const Player *speaker = players.GetActor(actorId), *me = players.GetControlPlayer();
    return speaker && me &&
           engine::Distance(speaker->Position(), me->Position()) < OstravinsSharedUtil::ChatNeighborDistance;
}

Speaker FindSpeaker(PlayerManager& players, std::uint32_t actorId) {
    const auto* member = players.GetMember(actorId);
    const bool isWorld = BattleDataContainer::IsWorldMode();
    if (!member) return {.isHeard = !isWorld};
    const int range = AppDelegator::Instance()->ConfigInstance()->OptionChatRange();
    return {std::string(member->UserData().uName), OstravinsBattleUtil::GetRelationFlag(*players.MyUserInfo(), *member),
            !IsFriend(member->ViewerId),
            !isWorld || range == All || (range == Neighborhood && IsNear(players, actorId)),
            IsBlockedPlayer(member->ViewerId)};
}

void AddToLog(BattleUI& ui, std::uint32_t actorId, const std::string& text, std::uint32_t stamp,
              const std::string& name, std::int64_t time, std::uint16_t relation, ChatTargetType target) {
    const auto entry = std::make_shared<ChatManager_MessageData>();
    entry->SetData(actorId, text, stamp, name, time, relation, target, 0);
    ui.AddMessageChatLog(entry);
}

}  // namespace

void BattleChatManager::ReceiveBattleChat(BattleSceneManager& bsm, std::uint32_t actorId,
                                          const command::BattleChatCommand& command) {
    BattleUI& ui = *bsm.BattleUI();
    const std::string text = GetMessage(command.MessageHandle);
    if (bsm.IsMe(actorId)) {
        // It stands in the log since it was sent; only now is it what the others read.
        if (command.StampId == 0) ui.UpdateOwnChatMessage(command.TargetType, command.OwnMessageId, text);
        return;
    }
    Speaker speaker = FindSpeaker(*bsm.PlayerManager(), actorId);
    if (speaker.isBlocked || (command.TargetType == ChatTargetType::Friend && speaker.isStranger)) return;
    speaker.name = GameMessageUtil::GetReplaceRichTextString(speaker.name, "");
    if (speaker.isHeard) ChatManager::LetHear();
    if (speaker.isHeard && command.StampId != 0) ui.ChatManager()->StampSprite(actorId, command.StampId, false);
    else if (speaker.isHeard) ui.ChatManager()->SendMessage(speaker.name, text, speaker.relation, 0);
    AddToLog(ui, actorId, text, command.StampId, speaker.name, command.Time, speaker.relation, command.TargetType);
}

void BattleChatManager::ReceiveEventMessage(BattleSceneManager& bsm, const std::string& title,
                                            const std::string& message) {
    BattleUI& ui = *bsm.BattleUI();
    Quon::UI::PlayWidgetSound(Quon::UI::CallSound);
    ui.ChatManager()->SendMessage(title, message, 0, 0);
    AddToLog(ui, 0, message, 0, title, AppDelegator::Instance()->ServerTime(), 0, ChatTargetType::Everyone);
}
