#pragma once

#include <functional>
#include <string>
#include <vector>

#include "battle/players/AvatarPartsContainer.h"
#include "engine/Camera.h"
#include "engine/Routine.h"
#include "gameplay_common/OstravinsXorShift.h"
#include "gameplay_common/ServerCall.h"
#include "home/charamake/CharacterMakingRoot.h"

class AvatarFactory;
class HomeActorPoint;
class HomeMyRoomPlayerCollider;
class InputFieldDialog;
struct PlayerAvatarData;

/// Where a new player enters a name, and the next time makes a character. The tutorial leads in and out, and asks each
/// frame whether it is done.
class SceneCharacterMaking : public Tavro::CustomBehaviour {
public:
    static constexpr float fadeTime = 1.5f;
    static constexpr int userNameCharLimit = 8;

    void OnMade();
    void OnStart();

    void OpenNameEdit();
    bool IsFinishEditName() const { return isFinishEditName; }
    /// Ends when the character can be made.
    engine::Routine Initialize();
    void UpdateLogic() { root->UpdateLogic(); }
    bool IsFinishCharacterMaking() const { return isFinishCharacterMaking; }

    // --- for the menus
    void CreateAvatar();
    void DestroyAvatar();
    void SetColor();
    void CameraTweenToInitialPos();
    void CameraTweenToHeadPos();
    void PlayRandomVoice(std::uint32_t genderId, std::uint32_t index);
    void DecideAction();

private:
    using Done = std::function<void(bool isSuccess)>;
    void NameDecideAction(const std::string& name);
    void Uncover();
    /// Tells the player what is wrong with a refused name.
    void SendLooks(const std::string& name, const CharacterMakingRoot::AvatarData* choice, Done done);
    void SendJob(std::uint32_t jobId, Done done);
    PlayerAvatarData MakeJobInitialAvatarData(std::uint32_t jobId) const;
    PlayerAvatarData MakeAvatarData() const;
    void SetupVoiceTable();
    /// 0 for a voice that there is none of.
    std::uint32_t GetVoiceTableId(std::uint32_t genderId, std::uint32_t index) const;
    void MoveCamera(engine::Vec3 to);

    PART(engine::Camera, modelCamera, "MainCamera");
    PART(HomeActorPoint, actorPoint);
    PART(engine::SceneObject, room);  // seen already while a name is chosen
    PART(HomeMyRoomPlayerCollider, playerDragCollider);
    PART(engine::Collider, playerDragArea, "playerDragCollider");
    PART(CharacterMakingRoot, root);
    PART(InputFieldDialog, inputDialog);
    engine::Ref<AvatarFactory> avatarfactory;
    engine::Ref<engine::SceneObject> modelLight;
    engine::Vec3 initialCameraPosition{0, 0, 0};
    AvatarPartsContainer avatarPartsContainer;
    std::vector<std::uint32_t> voiceTableIds[2];  // by gender
    Ostravins::OstravinsXorShift voiceRandom{1};
    std::string editName;
    ServerCall call;
    InputMask::Lock buildLock, seeingLock;
    int builds = 0;
    bool isFinishEditName = false, isFinishCharacterMaking = false;
};
