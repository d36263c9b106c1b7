#include "home/charamake/SceneCharacterMaking.h"

#include "app/AppDelegator.h"
#include "app/AssetBundleManager.h"
#include "battle/players/AvatarFactory.h"
#include "battle/players/AvatarGenerator.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Tween.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/charamake/NameError.h"
#include "home/hall/HomeActorPoint.h"
#include "home/myroom/HomeMyRoomPlayerCollider.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/SoundRows.h"
#include "masterdata/TableContainer.h"
#include "platform_sdk/AttributionManager.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIStatusBarCtrl.h"
#include "ui/HomeUIDialog.h"
#include "ui/InputFieldDialog.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

REGISTER_SCENE("CharacterMaking", SceneCharacterMaking)

using engine::Bind, engine::Vec3, Ostravins::GameSound, Tavro::NameId;
namespace Master = Ostravins::Master;
namespace Calls = Ostravins::WebApi::Player;
namespace Container = Ostravins::WebApi::Container;
using Ostravins::Database::ClientDatabase;

namespace {

constexpr float CameraTweenTime = 0.2f, headFocusCameraPosOffsetY = 0.05f;

std::string Text(std::uint32_t id) { return GameMessageUtil::GetMessage(id); }
const TableContainer& Tables() { return *AppDelegator::Instance()->TableContainer(); }

}  // namespace

void SceneCharacterMaking::OnMade() { AppDelegator::Create(false); }

void SceneCharacterMaking::OnStart() {
    // The model stands in space, not on the menus' canvas. What turns it stays there: only flat things are touched.
    for (engine::SceneObject* object : {modelCamera->Object(), actorPoint->Object(), room.Get()})
        object->SetParent(nullptr, false);
    root->Object()->SetActive(false);
    inputDialog->Hide();
    CommonUI::Instance()->StatusBarCtrl()->Disp();
    TutorialManager::Instance()->SetSceneCharacterMaking(this);
}

// --- the name

void SceneCharacterMaking::OpenNameEdit() {
    isFinishEditName = false;
    inputDialog->Open(
        {.titleMsg = Text(NameId("Msg_CharacterMake_10000100")),
         .descMsgs = {Text(NameId("Msg_CharacterMake_10000200")), Text(NameId("Msg_CharacterMake_10000400"))},
         .placeHolderMsg = Text(NameId("Msg_CharacterMake_10000300")),
         .buttonMsg = Text(NameId("Msg_CharacterMake_10000500")),
         .characterLimit = userNameCharLimit,
         .decideCallback = Bind(this, &SceneCharacterMaking::NameDecideAction)});
    actorPoint->Object()->SetActive(false);
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    Uncover();
}

/// Taps that were meant for the words before it choose nothing that isn't seen yet.
void SceneCharacterMaking::Uncover() {
    seeingLock = InputMask::Lock(InputMask::LockType::NoneImage);
    CommonUI::Instance()->FadeCtrl()->FadeIn(fadeTime, Bind(this, [this] { seeingLock.Release(); }));
}

/// A refused name leaves the dialog open for another try.
void SceneCharacterMaking::NameDecideAction(const std::string& name) {
    editName = GameMessageUtil::GetReplaceRichTextString(name, "");
    SendLooks(editName, nullptr, [this](bool isSuccess) {
        if (!isSuccess) return;
        inputDialog->Close();
        isFinishEditName = true;
    });
}

void SceneCharacterMaking::SendLooks(const std::string& name, const CharacterMakingRoot::AvatarData* choice,
                                     Done done) {
    const CharacterMakingRoot::AvatarData looks = choice ? *choice : CharacterMakingRoot::AvatarData();
    const std::uint32_t gender = choice ? looks.GenderId + 1 : 0;
    const std::uint32_t voice = choice ? GetVoiceTableId(looks.GenderId, looks.VoiceId) : 0;
    const std::string greeting = choice ? Text(NameId("Msg_System_10001500")) : "";
    call.SendAndStore<Calls::PlayerSetResponse>(
        this,
        [&](auto received, auto failed) {
            Calls::Set(name, gender, looks.HairId, looks.HairColorId, looks.SkinColorId, looks.EyeId, voice, greeting,
                       received, failed);
        },
        [done](const Calls::PlayerSetResponse* answer) { done(answer); },
        [this] { return TellNameError(inputDialog->Field()); }, InputMask::LockType::LoadingImage);
}

// --- the character

engine::Routine SceneCharacterMaking::Initialize() {
    isFinishCharacterMaking = false;
    root->Object()->SetActive(true);
    actorPoint->Object()->SetActive(true);
    initialCameraPosition = modelCamera->Object()->Position();
    modelCamera->viewport = {0, 0.2f, 1, 1};  // the choices lie below the figure, not on it
    avatarfactory = AvatarFactory::CreateInstance(Object());
    SetupVoiceTable();
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Common);
    GameSound::CreateSoundPlayer(GameSound::PlayerType::Voice);

    const auto load = [](const char* bundle, const char* name) {
        return AssetBundles::AssetBundleManager::LoadAssetAsync(bundle, name, engine::IsA<SpriteScriptableObject>);
    };
    const auto jobs = load("jobimage", "JobImageAtlas"), hair = load("avataricon", "HairIconAtlas"),
               colors = load("avataricon", "ColorIconAtlas");
    call.SendAndStore<Calls::PlayerInitResponse>(
        this, [](auto received, auto failed) { Calls::Init(1, 0, received, failed); }, nullptr, ServerCall::Silence,
        InputMask::LockType::NoneImage);
    while (call.IsWaiting() || !jobs->IsDone() || !hair->IsDone() || !colors->IsDone()) co_await engine::NextFrame();
    const auto jobIcons = jobs->GetAsset<SpriteScriptableObject>(),
               hairIcons = hair->GetAsset<SpriteScriptableObject>(),
               colorIcons = colors->GetAsset<SpriteScriptableObject>();
    if (const auto light = modelLight ? nullptr : engine::Resources::Load<engine::Template>("UI/ModelLight"))
        modelLight = light->Make(Object());
    root->Setup(*this, Tables(), {jobIcons.get(), hairIcons.get(), colorIcons.get()});

    playerDragCollider->rotateAction = Bind(this, [this](float angle) {
        if (engine::SceneObject* model = actorPoint->ActorObject())
            model->SetRotation(engine::AngleAxis(angle, engine::Up) * model->Rotation());
    });
    Uncover();
}

/// In what its job begins with.
PlayerAvatarData SceneCharacterMaking::MakeJobInitialAvatarData(std::uint32_t jobId) const {
    PlayerAvatarData looks;
    Master::JobInitialDefineList first;
    const auto& accessor = Tables().JobInitialAccessor();
    if (accessor && accessor->FindUInt32(jobId, first)) {
        looks.RightWeaponId = first.Slot1;
        looks.LeftWeaponId = first.Slot2;
        looks.BodyId = first.Slot4;
        looks.RightWeaponLevel = looks.LeftWeaponLevel = looks.BodyLevel = 1;
        looks.Recreate(Tables());
    }
    return looks;
}

PlayerAvatarData SceneCharacterMaking::MakeAvatarData() const {
    const CharacterMakingRoot::AvatarData choice = root->GetAvatarData();
    PlayerAvatarData looks = MakeJobInitialAvatarData(choice.JobId);
    looks.SetBaseParts(
        "", static_cast<Ostravins::GenderType>(choice.GenderId + 1), 0, choice.HairId, choice.HairColorId,
        choice.SkinColorId, choice.EyeId, GetVoiceTableId(choice.GenderId, choice.VoiceId), Tables());
    looks.IsHideHacs = true;
    return looks;
}

void SceneCharacterMaking::CreateAvatar() {
    DestroyAvatar();
    buildLock = InputMask::Lock(InputMask::LockType::NoneImage);
    actorPoint->CreateAvatar(
        avatarfactory, MakeAvatarData(), false, true,
        Bind(this, [this, build = builds](engine::SceneObject* model, const AvatarPartsContainer* parts) {
            if (build != builds) return engine::Destroy(model);  // another was asked for meanwhile
            buildLock.Release();
            avatarPartsContainer = *parts;
            auto* control = model->Add<PlayerAnimationController>();
            control->Setup();
            control->SetBody(model, parts->MotionType);
            control->HIdle();
            Ostravins::OstravinsSystemUtil::SetLayer(model, "Water", true);
        }));
}

void SceneCharacterMaking::DestroyAvatar() {
    ++builds;
    buildLock.Release();
    actorPoint->DeleteActor();
}

void SceneCharacterMaking::SetColor() {
    auto* generator = avatarPartsContainer.Body ? avatarPartsContainer.Body->Get<AvatarGenerator>() : nullptr;
    if (generator) generator->SetAvatarColorData(MakeAvatarData());
}

void SceneCharacterMaking::MoveCamera(Vec3 to) {
    engine::Play(engine::MoveWorld(modelCamera->Object(), to, CameraTweenTime));
}
void SceneCharacterMaking::CameraTweenToInitialPos() { MoveCamera(initialCameraPosition); }
void SceneCharacterMaking::CameraTweenToHeadPos() {
    if (!avatarPartsContainer.NodeData) return;
    const Vec3 head = avatarPartsContainer.NodeData->HeadRoot->Position();
    MoveCamera(Vec3(initialCameraPosition.x, head.y - headFocusCameraPosOffsetY, head.z) +
               modelCamera->Object()->Forward() * actorPoint->CameraDistance());
}

// --- voices

void SceneCharacterMaking::SetupVoiceTable() {
    const auto& accessor = Tables().VoiceTableAccessor();
    for (auto& ids : voiceTableIds) ids.clear();
    Master::VoiceTable row;
    for (int i = 0; accessor && accessor->GetRow(i, row); ++i)
        if (row.Gender == 1 || row.Gender == 2) voiceTableIds[row.Gender - 1].push_back(row.ID);
}

std::uint32_t SceneCharacterMaking::GetVoiceTableId(std::uint32_t genderId, std::uint32_t index) const {
    return genderId < 2 && index < voiceTableIds[genderId].size() ? voiceTableIds[genderId][index] : 0;
}

void SceneCharacterMaking::PlayRandomVoice(std::uint32_t genderId, std::uint32_t index) {
    Master::VoiceTable row;
    auto* player = GameSound::FindSoundPlayer(GameSound::PlayerType::Voice);
    if (!player || !Tables().GetVoiceTable(GetVoiceTableId(genderId, index), row)) return;
    const std::uint32_t calls[] = {row.Attack1, row.Attack2, row.Attack3};
    player->Request(calls[voiceRandom.RandRange(0, 3)]);
}

// --- the decision

void SceneCharacterMaking::SendJob(std::uint32_t jobId, Done done) {
    call.SendAndStore<Calls::PlayerChangeResponse>(
        this, [jobId](auto received, auto failed) { Calls::Change(jobId, received, failed); },
        [done](const Calls::PlayerChangeResponse* answer) { done(answer); }, nullptr,
        InputMask::LockType::LoadingImage);
}

/// Only a character whose looks and job the server has taken is finished; else the player decides once more.
void SceneCharacterMaking::DecideAction() {
    const CharacterMakingRoot::AvatarData choice = root->GetAvatarData();
    Container::UserMain user;
    if (editName.empty() && ClientDatabase::MyAccount()->GetUserMain(user)) editName = user.uName;
    SendLooks(editName, &choice, [this, job = choice.JobId](bool isSuccess) {
        if (!isSuccess) return;
        SendJob(job, [this](bool isChanged) {
            if (!isChanged) return;
            AttributionManager::MeasureEvent(AttributionManager::EventType::CharaMakeFinish);
            isFinishCharacterMaking = true;
        });
    });
}
