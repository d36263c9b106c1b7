#pragma once

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;

namespace engine {
class CanvasGroup;
class Template;
class Text;
}  // namespace engine

/// The panel over a covered screen that tells that something loads.
class LoadingUI : public Tavro::CustomBehaviour {
public:
    void Init(const engine::Template* loadingAnimResource);
    void Open(float duration);
    void Close(float duration);
    bool IsOpen() const { return isOpen; }

private:
    PART(engine::CanvasGroup, canvasGroup, ".");
    PART(engine::Text, message);
    PART(engine::SceneObject, loadingAnimRoot);

    void FadeTo(float alpha, float duration);

    engine::Ref<BattleAnim> loadingAnim;
    engine::TweenHandle fade;
    bool isOpen = false;
};
