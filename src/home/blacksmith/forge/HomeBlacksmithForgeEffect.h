#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/IEffectPlayer.h"
#include "framework/StateMachine.h"
#include "masterdata/ItemRows.h"
#include "ui/HomeBaseUI.h"
#include "ui/InputMask.h"
#include "webapi/PlayerRecords.h"

class BlacksmithGainsUI;
class EquipmentModelController;
class FlipButton;
class HomeBlacksmithBackground;
class ResultAnim;
class itemSetIcon;
namespace Ostravins {
enum class BlacksmithTapState : int { Skip, Back };
}

/// A scene at the forge after a piece was improved. Its ingot takes up power in ten pulses and is worked, then the
/// piece shows with what it has gained. The screen's clip says when what happens; the first tap skips to the result,
/// the next one leaves.
class HomeBlacksmithForgeEffect : public HomeBaseUI {
public:
    using Resource = std::shared_ptr<engine::Template>;

    void SetTemplates(Resource model, Resource itemIcon) {
        EquipmentModelController = std::move(model);
        ItemSetIconPrefab = std::move(itemIcon);
    }
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override;
    void Finish(SceneHome* homeScene) override;
    void OnNext();
    void OnClipEvent(const engine::ClipEvent& event);

protected:
    enum : std::uint32_t { Hit = 580, Vignette = 771, Flash = 772, BlackOut = 773 };
    /// What the scenes differ in.
    struct Staging {
        const char* frontUIName;
        int cameraType;  // of the camera's clip
        std::uint32_t ingot, resultFlash, backLight;
        float resultDelay;  // from the piece to what is told of it, when the rest was skipped
        float vignetteDepth = 0;
    };
    using Signal = Quon::FiniteStateMachine::Signal;
    static constexpr float EffectResize = 0.5f;
    static constexpr std::uint32_t IngotLightSound = 1100540;

    explicit HomeBlacksmithForgeEffect(const Staging& staging) : staging(staging) {}

    /// The piece as it is now, and how far awakened the small icon shows it.
    virtual const Ostravins::WebApi::Container::Equipment& Piece() const = 0;
    virtual std::uint32_t IconLevel() const { return Piece().syLV; }
    virtual engine::SceneObject* Ingot() const = 0;
    /// Takes the smiths to the ingot and fills what the result will tell.
    virtual void Prepare() = 0;
    virtual void RestSmiths() = 0;
    /// The ingot is full of power.
    virtual void StartBeat() = 0;
    /// What the clip asks for besides what all scenes have; false for what nobody knows.
    virtual bool OnForgeEvent(std::string_view name, int number) = 0;
    /// All that follows when the piece shows.
    virtual void ShowResult() = 0;
    /// False when somebody else uncovers the screen.
    virtual bool Leave() = 0;

    void ShowIngot();
    void StartResultFlash();
    virtual void StartResultEquipment();
    void StartModelRotate();
    static void ShowTitle(ResultAnim& title);

    void PlaySound(std::uint32_t reqNo, std::uint32_t thisId = 0);
    void PlayEffect(std::uint32_t reqNo, std::uint32_t thisId, const Quon::FX::FxCoord& coord,
                    std::uint32_t trigger = 0);
    void AddEffectHandleReqNo(std::uint32_t reqNo, std::uint32_t handle);
    /// 0 without one.
    std::uint32_t GetEffectHandleReqNo(std::uint32_t reqNo) const;
    void KickEffect(std::uint32_t reqNo, std::uint32_t trigger);
    void StopEffectReqNo(std::uint32_t reqNo);
    /// Before the whole screen.
    Quon::FX::FxCoord OnScreen(float z, float scale) const;
    static Quon::FX::FxCoord On(engine::SceneObject* target, float scale);
    /// The staged camera and the screen's own clip.
    void NextCamera();
    void NextClip();
    /// A call that is dropped when the scene is skipped or left.
    void Later(double seconds, engine::Action action);

    PART(engine::SceneObject, baseEquipmentRoot);
    PART(engine::SceneObject, resultObjectParent);
    PART(engine::CanvasGroup, frontUI);
    PART(engine::SceneObject, fontAnimRoot, "frontUI/");
    PART(engine::Text, equipNameText, "frontUI/");
    PART(BlacksmithGainsUI, gains, "frontUI/");

    engine::Ref<SceneHome> home;
    engine::Ref<HomeBlacksmithBackground> background;
    Ostravins::Master::EquipList equipData;
    Quon::FiniteStateMachine fsm;

private:
    void ShowPiece();
    void Start();
    void AbsorptionLogic(Signal signal);
    void Absorb(std::uint32_t pulse);
    void IngotFlash();
    void ToSkip();
    void ToBack();
    void CancelCalls();
    void TriggerCamera(const char* name);

    PART(engine::Animator, animator, ".");
    PART(engine::SceneObject, modelRoot, "resultObjectParent/");
    PART(engine::Image, accImg, "resultObjectParent/");
    PART(FlipButton, button);

    const Staging staging;
    Resource EquipmentModelController, ItemSetIconPrefab;
    engine::Ref<::EquipmentModelController> equipModelCtrl;
    engine::Ref<itemSetIcon> baseEquipment;
    std::map<std::uint32_t, std::uint32_t> effectHandleIds;  // of the last one of each number
    std::vector<engine::TweenHandle> calls;
    InputMask::Lock lock;  // until it begins
    std::uint32_t absorptionCnt = 0;
    float onFinishedTime = 0;
    Ostravins::BlacksmithTapState tapState = Ostravins::BlacksmithTapState::Skip;
    bool isEquipModelCreate = false, isEffectFinish = false, isResult = false, isSkip = false, isBacked = false;
};
