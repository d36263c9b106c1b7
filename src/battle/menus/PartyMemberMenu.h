#pragma once

#include "battle/menus/BattleWindowBase.h"
#include "social/PartyPlayerInfo.h"

/// Its free places tell whether others are looked for.
class QuestPartyPlayerInfo : public PartyPlayerInfo {
public:
    void SetBattleScene(BattleSceneManager* hub) { bsm = hub; }
    /// Recruiting is over.
    void SetNoTime() { isNoTime = true; }

protected:
    void SetEmptyObj(PartyPlayerInfoObj& panel, bool isKick, bool isLed) override;

private:
    engine::Ref<BattleSceneManager> bsm;
    bool isNoTime = false;
};

/// Who fights in this quest. The host calls for more, as long as there is time.
class PartyMemberMenuQuest : public BattleWindowBase {
public:
    static constexpr const char* PartyPlayerInfoResourceName = "UI/Battle/QuestPartyPlayerInfo";
    void Init(BattleSceneManager& hub) override;
    void Open(bool doImmediate, engine::Action backCallback) override;
    /// The player has set up whom he looks for.
    void RecruitedCallback();
    void UpdateMemberList();

private:
    void OnRecruit();
    void ProfileCallback(std::uint32_t viewerId);

    PART(engine::SceneObject, partyInfoRoot, "bgRect/");
    PART(FlipButton, recruitBtn, "bgRect/");
    engine::Ref<QuestPartyPlayerInfo> partyPlayerInfo;
};

/// Who is in the player's party in the open world.
class PartyMemberMenuWorld : public BattleWindowBase {
public:
    static constexpr const char* PartyPlayerInfoResourceName = "UI/PartyPlayerInfo";
    void Init(BattleSceneManager& hub) override;
    void Open(bool doImmediate, engine::Action backCallback) override;
    void UpdateMemberList();

private:
    void RecruitBtnCallback();

    PART(engine::SceneObject, partyInfoRoot, "bgRect/");
    engine::Ref<PartyPlayerInfo> partyPlayerInfo;
};
