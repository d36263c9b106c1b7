#pragma once

#include "engine/Canvas.h"
#include "gameplay_common/ServerCall.h"
#include "ui/HomeBaseUI.h"

class ClanRequestMark;
class FlipButton;
class HomeAllWorldCampaignInfo;
class HomeAnnounce;
class HomeBanner;
class HomeCampeignBonus;
class HomeLoginBonus;
class HomeLoginPackBonus;
class ResultAnim;

/// The guild hall's top screen, to which the player returns between all that he does.
class HomeTopUI : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;

    engine::SceneObject* BannerRoot() const { return bannerRoot; }
    FlipButton* WorldButton() const { return worldButton; }
    /// What a new player has to reach next; "" once nobody leads him any more.
    void ShowGoal(const std::string& goal);
    // --- the windows that the controller makes for it
    PROPERTY(engine::Ref<HomeCampeignBonus>, CampeignBonus)
    PROPERTY(engine::Ref<HomeLoginBonus>, LoginBonus)
    PROPERTY(engine::Ref<HomeLoginPackBonus>, LoginPack)
    PROPERTY(engine::Ref<HomeBanner>, Banner)
    PROPERTY(engine::Ref<HomeAnnounce>, Announce)
    PROPERTY(engine::Action, PackViewCallback)

    void SetQuestButtonCallback(engine::Action action);
    void SetWorldButtonCallback(engine::Action action);
    void SetNewsButtonCallback(engine::Action action);
    void SetCharaTapModeButtonCallback(engine::Action action);
    void SetupQuestLock(bool isLock);
    void SetNewsBatch();
    void PackButtonNotActive();

    // --- the screen makes way, so that the others in the hall can be tapped
    PROPERTY(bool, IsCharaTapMode, false)
    void ToCharaTapMode();
    void OutCharaTapMode();

private:
    static void SetBadge(engine::Text* text, std::uint32_t count);
    void SetupPacks();
    void SetupCharaTapMode();
    void MoveTriggerButton(engine::SceneObject* parent);
    void OpenPresents();
    void OpenMissions();
    void KeepAlive();
    void AskForPurchase();

    PART(engine::SceneObject, bannerRoot);
    PART(HomeAllWorldCampaignInfo, campaignInfo);
    PART(FlipButton, questButton);
    PART(engine::SceneObject, questLockImageObj, "questButton/");
    PART(FlipButton, worldButton);
    PART(engine::Text, goalText);
    PART(FlipButton, newsButton);
    PART(engine::Text, announsBatch, "newsButton/announsBadge/");
    PART(FlipButton, presentboxButton);
    PART(engine::Text, presentBatch, "presentboxButton/presentBadge/");
    PART(FlipButton, missionButton);
    PART(engine::Text, missionBatch, "missionButton/missionBadge/");
    PART(FlipButton, friendButton);
    PART(engine::Text, friendBatch, "friendButton/friendBadge/");
    PART(FlipButton, recodeButton);
    PART(FlipButton, packButton);
    PART(engine::Text, packBatch, "packButton/packBadge/");
    PART(ResultAnim, packFrash, "packButton/");
    PART(ResultAnim, packStar, "packButton/");
    PART(FlipButton, clanButton);
    PART(ClanRequestMark, clanRequests, "clanButton/");
    PART(FlipButton, menuButton);
    PART(FlipButton, charaTapModeTriggerButton);

    engine::Ref<SceneHome> home;
    Objects headerSides;  // of the header, which slide with this screen
    ServerCall lists, routine;
    std::uint32_t routineInterval = 0;  // in seconds
    bool purchaseDialogFlg = false, purchaseCheck = false;
    std::uint32_t shownChanges = 0;
};
