/*
 * Sets the forge going and moves its two smiths between their posts and their places at the
 * ingots. CreateNpc makes them from the prefabs and keeps references to each smith and to the part
 * that effects hang on; calls that animate or silence a smith do nothing while his reference is
 * empty. WorkAt and FinishMode belong together: the first hides the hardening material and moves
 * or hides the smiths, the second shows the material again and brings both back to their posts and
 * their work.
 */
#include "home/blacksmith/forge/HomeBlacksmithBackground.h"

#include "battle/players/AvatarUtil.h"
#include "gameplay_common/GameSound.h"
#include "home/hall/HomeActorPoint.h"
#include "home/hall/HomeCamera.h"
#include "home/hall/TownNpc.h"

REGISTER_COMPONENT(HomeBlacksmithBackground)

using Ostravins::GameSound;

namespace {

// The hammer and the hand are looked up among the children of a new smith, under the same names
// that Dwarf and Lizardman declare as parts below.
constexpr const char *IdleTriggerName = "Idle", *IdleWorkTriggerName = "IdleWork", *DwarfHammerName = "Wep_npc_0030",
                     *LizardmanLeftHandName = "L_hand";
constexpr std::uint32_t SoundRequestPotFire = 1100700;

// Without a place the smith is hidden and keeps his old parent. With one he becomes its child, and
// his local position and rotation are reset so that no offset from the last place is left.
void Put(const HomeActorPoint& post, engine::SceneObject* place) {
    engine::SceneObject* smith = post.ActorObject();
    if (!smith) return;
    smith->SetActive(place != nullptr);
    if (!place) return;
    smith->SetParent(place, false);
    smith->SetLocalPosition({0, 0, 0});
    smith->SetLocalRotation(engine::NoRotation);
}

void IdleWork(const TownNpc* npc) {
    if (npc) npc->GetAnimator()->SetTrigger(IdleWorkTriggerName);
}

/// The smith at that post, made when nobody stands there, with the part of him that effects hang on.
void MakeSmith(HomeActorPoint& post, const engine::Template* prefab, const char* partName, engine::Ref<TownNpc>& npc,
               engine::Ref<engine::SceneObject>& part) {
    // A filled post gets no second actor, and npc and part keep what they hold.
    if (post.ActorObject()) return HomeBaseBackground::TownNpcZoomOutIdle(&post);
    if (!prefab) return;
    post.InstantiateActor(*prefab);
    npc = post.ActorObject()->Get<TownNpc>();
    // The search runs through the new actor's children, so it has to come after InstantiateActor.
    part = AvatarUtil::FindAllChild(post.ActorObject(), partName);
    IdleWork(npc);
}

// The smiths, each with what the effects at the ingots hang on.
class Dwarf : public TownNpc {
    PART(engine::SceneObject, Wep_npc_0030);
};
class Lizardman : public TownNpc {
    PART(engine::SceneObject, L_hand);
};

}  // namespace

REGISTER_TEMPLATE("Chr_npc_0030", Dwarf)
REGISTER_TEMPLATE("Chr_npc_0040", Lizardman)

void HomeBlacksmithBackground::Init(SceneHome* home) {
    HomeBaseBackground::Init(home);
    furnaceAnim->SetTrigger(IdleTriggerName);
    // The player is kept because FadeOutSE has to stop the fire on the one that started it.
    sndHomePlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Home);
    if (sndHomePlayer) sndHomePlayer->Request(SoundRequestPotFire);
}

void HomeBlacksmithBackground::CreateNpc() {
    MakeSmith(*dwarf, dwarfPrefab.get(), DwarfHammerName, dwarfNpc, dwarfHammer);
    MakeSmith(*lizardman, lizardmanPrefab.get(), LizardmanLeftHandName, lizardmanNpc, lizardmanLeftHand);
}

void HomeBlacksmithBackground::FadeOutSE() {
    if (sndHomePlayer) sndHomePlayer->Stop(SoundRequestPotFire, 0);
    if (dwarfNpc) dwarfNpc->FadeAllSE();
}

void HomeBlacksmithBackground::Zoom(int index) {
    if (!homeCamera) return;
    if (homeCamera->CheckZoomIndex(index)) homeCamera->ZoomHomeCameraNotPause(index);
    else homeCamera->ZoomHomeCamera(index, nullptr, nullptr);
}

void HomeBlacksmithBackground::WorkAt(engine::SceneObject* dwarfPlace, engine::SceneObject* lizardmanPlace) {
    SetHardeningMaterial(false);
    Put(*dwarf, dwarfPlace);
    Put(*lizardman, lizardmanPlace);
}

void HomeBlacksmithBackground::FinishMode() {
    SetHardeningMaterial(true);
    // The post's own object is the place here, so this also shows a smith again whom WorkAt had
    // hidden.
    Put(*dwarf, dwarf->Object());
    Put(*lizardman, lizardman->Object());
    SetDwarfAnimIdleWork();
    SetLizardManAnimIdleWork();
}

void HomeBlacksmithBackground::SetHardeningMaterial(bool isShown) { hardeningMaterial->SetActive(isShown); }
void HomeBlacksmithBackground::SetDwarfAnimIdleWork() { IdleWork(dwarfNpc); }
void HomeBlacksmithBackground::SetLizardManAnimIdleWork() { IdleWork(lizardmanNpc); }

void HomeBlacksmithBackground::SetDwarfState(int state) {
    if (!dwarfNpc) return;
    dwarfNpc->PlayAction(state);
    dwarfNpc->FadeAllSE();
}

void HomeBlacksmithBackground::SetLizardManState(int state) {
    if (lizardmanNpc) lizardmanNpc->PlayAction(state);
}

void HomeBlacksmithBackground::OnDestroy() {
    // Either post may be empty by now, so each is checked before its actor is deleted.
    for (HomeActorPoint* post : {dwarf.Get(), lizardman.Get()})
        if (post) post->DeleteActor();
}
