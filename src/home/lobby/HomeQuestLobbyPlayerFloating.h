#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "webapi/ProgressRecords.h"
#include "webapi/SocialRecords.h"

class AvatarFace;
class ChangeSpriteImage;
class SceneHome;
namespace Ostravins::WebApi::Container {
struct Job;
struct UserMain;
}  // namespace Ostravins::WebApi::Container

/// The name plate over a seat of a lobby: who sits there and whether he is ready, or that somebody is still wanted.
class HomeQuestLobbyPlayerFloating : public Tavro::CustomBehaviour {
public:
    using Data = Ostravins::WebApi::Container::UserData;
    using Jobs = engine::List<Ostravins::WebApi::Container::UserJob>;
    using Medals = engine::List<Ostravins::WebApi::Container::Medal>;
    using PushAction = engine::Callback<void(const Data&, const Jobs&, const Medals&)>;

    void SetPlayerIndex(int index);
    void Init(SceneHome* homeScene, PushAction onPush);
    /// The seat is free.
    void SetOffer();
    void SetPlayer(const Data& user, const Jobs& jobs, const Medals& medals);
    /// The player himself, as long as the room has not told of him.
    void SetMyPlayer(const Ostravins::WebApi::Container::UserMain& user, const Ostravins::WebApi::Container::Job& job);
    /// A HomeLobbyBase::ReadyType, as the others send it.
    void SetReady(int isReady);
    void SetLeaderIocn(bool isLeader, int owenerId);
    void SetFrineIcon(bool isFriend);
    void SetFood(bool isEnableFood) { buffIcon->Object()->SetActive(isEnableFood); }

    PROPERTY(int, ActorId, 0)
    int IsReady() const { return isReady; }
    /// 0 for nobody.
    std::uint32_t ViewerId() const { return userData.uID; }
    const Data& UserData() const { return userData; }
    const Jobs& UserJobs() const { return userJobs; }
    const Medals& UserMedals() const { return userMedals; }
    engine::SceneObject* ChatStampRoot() const { return chatStampRoot; }
    static void OpenWindow(engine::SceneObject& window) { window.SetAnchoredPosition({0, 0}); }
    /// A screen further to the right.
    static void CloseWindow(engine::SceneObject& window) { window.SetAnchoredPosition({1080, 0}); }

    void OnMade();
    void OnFrame();

private:
    void OnPushFloating();
    void ShowWho(const std::string& name, std::uint32_t jobId, std::uint32_t gender, std::uint32_t jobLevel);

    PART(engine::SceneObject, offerObject, engine::Optional);
    PART(engine::SceneObject, circle, "offerObject/", engine::Optional);
    PART(engine::Text, noneText, "offerObject/");
    PART(engine::SceneObject, playerObject);
    PART(engine::Button, playerButton, "playerObject");
    PART(engine::Text, playerName, "playerObject/");
    PART(engine::Text, playerLevel, "playerObject/");
    PART(AvatarFace, face, "playerObject/");
    PART(engine::Image, jobImage, "playerObject/");
    PARTS(ChangeSpriteImage, playerIndex);
    PART(ChangeSpriteImage, isReadyImage, "playerObject/");
    PART(engine::Text, isReaderText, "playerObject/");
    PART(ChangeSpriteImage, friendImage, "playerObject/", engine::Optional);
    PART(engine::Text, friendText, "playerObject/friendImage/");
    PART(engine::Image, buffIcon, "playerObject/");
    PART(engine::Image, leaderIcon, "playerObject/", engine::Optional);
    PART(engine::SceneObject, chatStampRoot);

    engine::Ref<SceneHome> home;
    PushAction onPushFloating;
    int isReady = 0;
    Data userData;
    Jobs userJobs{};
    Medals userMedals{};
};
