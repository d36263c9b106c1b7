#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "engine/List.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "social/profile/OwnProfile.h"

class AvatarFace;
class FlipButton;
class LimitedEffectsView;
class SceneHome;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
class DeckManager;
namespace WebApi::Container {
struct Gem;
struct Gold;
struct Job;
struct UserMain;
}  // namespace WebApi::Container
}  // namespace Ostravins

/// The player panel: name, job, level, experience and the badge of new achievements.
class HomeUserInfo : public Tavro::CustomBehaviour {
public:
    using UserMain = Ostravins::WebApi::Container::UserMain;
    using Job = Ostravins::WebApi::Container::Job;

    void Init(SceneHome* home);
    void Setup(const UserMain& user, const engine::List<Job>& jobs);
    void SetJob(std::uint32_t genderId, std::uint32_t jobId, std::uint32_t jobLevel, std::uint32_t jobExp);
    void SetPlayerExp(std::uint32_t exp, std::uint32_t toNextExp, std::uint32_t nowLevelNeedExp, bool isMaxLevel);
    void SetPlayerJobSprite(const std::string& spriteName);
    void SetNewsBatch();
    std::string ViewUserName() const { return userNameText ? userNameText->GetText() : ""; }
    void SetViewUserName(const std::string& value) {
        if (userNameText) userNameText->SetText(value);
    }

private:
    PART(engine::Image, jobFaceImage);
    PART(AvatarFace, face, "jobFaceImage/");
    PART(engine::Text, userNameText);
    PART(engine::Text, jobLevelTextMesh);
    PART(engine::Text, nextExpText);
    PART(engine::Slider, expBar);
    PART(engine::Text, batch, "badge/");
    TableContainer* tables = nullptr;
    engine::Ref<Ostravins::DeckManager> decks;
    std::string levelFormat;
    std::shared_ptr<SpriteScriptableObject> jobIconSprite;
};

/// The player panel and the three currencies over every place of the town.
class HomeUIHeader : public Tavro::CustomBehaviour {
public:
    using UserMain = Ostravins::WebApi::Container::UserMain;
    using Job = Ostravins::WebApi::Container::Job;
    enum class LtdRootPosType : int { Common, Lobby, FoodOrder };

    void Init(SceneHome* home);
    void SetupHeader(const UserMain& user, const Ostravins::WebApi::Container::Gold& golds,
                     const Ostravins::WebApi::Container::Gem& gems, const engine::List<Job>& jobs);
    void UpdateGold(std::uint32_t amount) { CountTo(goldText, gold, std::min(amount, goldLimit)); }
    void UpdateDiamond(std::uint32_t amount) { CountTo(diamondText, diamond, std::min(amount, diamondLimit)); }
    void UpdateSkillOrb(std::uint32_t amount) { CountTo(orbText, orb, std::min(amount, orbLimit)); }
    void UpdatePayerInfo(const UserMain& user, const engine::List<Job>& jobs) { playerInfo->Setup(user, jobs); }
    void SetNewsBatch() { playerInfo->SetNewsBatch(); }
    void SetPlayerInfoActive(bool isActive);
    bool IsPlayerInfoActive() const { return playerRoot && playerRoot->IsActiveSelf(); }
    engine::SceneObject* PlayerRoot() const { return playerRoot; }
    void SetGradation(bool isActive) { gradation->Object()->SetActive(isActive); }
    /// Below it nothing can be touched.
    void SetHeaderMask(bool isActive) { mask->SetActive(isActive), group->blocksPointer = !isActive; }
    void SetToShopButton(bool isActive);
    void SetButtonEnable(FlipButton* button, bool enable);
    void InitLimitedEffectView(std::shared_ptr<SpriteScriptableObject> foodIcons);
    void SetLimitedEffectStatusActive(bool isActive);
    void UpdateLimitedEffectStatus();
    void SetPositionLES(LtdRootPosType type);
    engine::SceneObject* LtdRect();
    /// Follows what the player has and is.
    void OnFrame();

private:
    static constexpr std::uint32_t goldLimit = 999'999'999, diamondLimit = 999'999, orbLimit = 999'999;
    struct Amount {
        std::uint32_t value = 0, shown = 0;
        engine::TweenHandle counting;
    };
    void CountTo(engine::Text* text, Amount& amount, std::uint32_t value);

    PART(engine::CanvasGroup, group, ".");
    PART(engine::Image, gradation);
    PART(engine::SceneObject, playerRoot);
    PART(HomeUserInfo, playerInfo, "playerRoot/");
    PART(FlipButton, toMyProfile, "playerRoot/", engine::Optional);
    PART(engine::Image, orbIcon);
    PART(engine::Text, orbText);
    PART(engine::Image, goldIcon);
    PART(engine::Text, goldText);
    PART(FlipButton, toGoldCharge);
    PART(engine::Image, crystalIcon);
    PART(engine::Text, diamondText);
    PART(FlipButton, toCrystalCharge);
    PART(engine::SceneObject, ltdRoot);
    PART(LimitedEffectsView, ltdEffView, "ltdRoot/", engine::Optional);
    PART(engine::SceneObject, commonLtdEffRoot);
    PART(engine::SceneObject, lobbyLtdEffRoot);
    PART(engine::SceneObject, foodOrderLtdEffRoot);
    PART(engine::SceneObject, mask);
    OwnProfile ownProfile;
    Amount gold, diamond, orb;
    std::uint32_t shownChanges = 0;
};
