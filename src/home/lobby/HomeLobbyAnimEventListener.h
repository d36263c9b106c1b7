#pragma once

#include "engine/Animation.h"
#include "framework/CustomBehaviour.h"

/// Hears from the clips of a player who eats or drinks in the lobby.
class HomeLobbyAnimEventListener : public Tavro::CustomBehaviour {
public:
    /// What the player holds while drinking, or none.
    void SetAttachment(engine::SceneObject* object) { attachment = object; }
    void SetOnFinishedCallback(engine::Action callback) { onFinishedCallback = std::move(callback); }

    void OnClipEvent(const engine::ClipEvent& event) {
        if (event.name == "OnFinishedEat") return onFinishedCallback();
        if (attachment && (event.name == "ShowAttachment" || event.name == "HideAttachment"))
            attachment->SetActive(event.name == "ShowAttachment");
    }

private:
    engine::Ref<engine::SceneObject> attachment;
    engine::Action onFinishedCallback;
};
