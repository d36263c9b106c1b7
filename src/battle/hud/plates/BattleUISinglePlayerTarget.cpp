#include "battle/hud/plates/BattleUISinglePlayerTarget.h"

#include "battle/actors/ActorBase.h"
#include "battle/hud/plates/BattleUISinglePlayerTargetObject.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_COMPONENT(BattleUISinglePlayerTarget)

void BattleUISinglePlayerTarget::Init(SpriteTable jobs, SpriteTable skills, TableContainer* tables) {
    using Ostravins::GameSound;
    sndCmnPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
    jobSprite = std::move(jobs);
    skillIconSprite = std::move(skills);
    tableContainer = tables;
}

void BattleUISinglePlayerTarget::Open(engine::Callback<void(std::uint32_t)> callback, int healAilmentAttribute,
                                      const std::string& imageName, const std::string& name, const std::string& desc) {
    pressActorCallback = std::move(callback);
    ailmentAttribute = healAilmentAttribute;
    engine::SpritePtr sprite;
    if (skillIconSprite) skillIconSprite->GetSpriteAndMaterial(imageName, sprite, skillIcon->material);
    skillIcon->SetSprite(std::move(sprite));
    skillNameText->SetText(Ostravins::OstravinsSystemUtil::Attibute(name, Ostravins::MsgAttribute::Indent, 0));
    skillDescText->SetText(desc);
    Object()->SetActive(true);
    // Whoever is alone has nothing to choose, and enemies don't wait.
    if (!HasChoice() && !actorObjects.empty()) pressActorCallback(actorObjects.begin()->first);
}

void BattleUISinglePlayerTarget::Close() { Object()->SetActive(false); }

void BattleUISinglePlayerTarget::AddPlayer(std::uint32_t actorId, int genderId, std::uint32_t jobId,
                                           const std::string& name, const SpriteTable& statusIconSprite,
                                           const AilmentIcons& ailmentIcons, int playerIndex, bool isControllPlayer) {
    Remove(actorId);
    engine::Ref<BattleUISinglePlayerTargetObject> row;
    if (removedObjects.empty()) {
        row = OstravinsBattleUtil::InstantiateObj<BattleUISinglePlayerTargetObject>(
            "UI/Battle/BattleUISinglePlayerTargetObject", targetObjectRoot->Object(), true);
        if (!row) return;
        row->Init();
    } else {
        row = removedObjects.back();
        removedObjects.pop_back();
        row->Object()->SetActive(true);
    }
    row->SetStatusIconData(statusIconSprite);
    row->SetStAilmentIconMaster(ailmentIcons);
    row->SetPlayer(*tableContainer, jobId, genderId, playerIndex, name, jobSprite,
                   engine::Bind(this, [this, actorId] { OnPress(actorId); }), isControllPlayer);
    actorObjects[actorId] = row;
}

void BattleUISinglePlayerTarget::OnPress(std::uint32_t actorId) {
    if (sndCmnPlayer) sndCmnPlayer->Request(1);
    pressActorCallback(actorId);
}

void BattleUISinglePlayerTarget::Remove(std::uint32_t actorId) {
    const auto row = actorObjects.find(actorId);
    if (row == actorObjects.end()) return;
    row->second->Object()->SetActive(false);
    removedObjects.push_back(row->second);
    actorObjects.erase(row);
}

void BattleUISinglePlayerTarget::SetMyPlayerIndex(std::uint32_t actorId, int playerIndex, bool isControllPlayer) {
    if (const auto row = actorObjects.find(actorId); row != actorObjects.end())
        row->second->UpdatePlayerIndex(playerIndex, isControllPlayer);
}

void BattleUISinglePlayerTarget::UpdateLogic(const ActorBase& actor, std::uint8_t myActorArea) {
    if (!IsOpen()) return;
    if (const auto row = actorObjects.find(actor.ActorId()); row != actorObjects.end())
        row->second->UpdatePlayer(actor, actor.IsDead() || !actor.IsAffectToTarget(myActorArea), ailmentAttribute);
}
