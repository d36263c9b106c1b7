#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/OpenWindow.h"

class FlipButton;

/// What somebody said at a stretch.
class AdvLogText : public Tavro::CustomBehaviour {
public:
    void SetName(const std::string& name) { nameText->SetText(name); }
    void SetMessage(const std::string& message);
    float GetHeight() const;

private:
    PART(engine::Text, nameText);
    PART(engine::Text, messageText);
};

class AdvLogItem : public Tavro::CustomBehaviour {
public:
    void Init();
    void AddMessage(std::uint32_t characterId, const std::string& name, const std::string& message);

private:
    AdvLogText* GetNewLogText();
    void UpdateSizeDelta();

    PART(AdvLogText, originalText);
    FIELD(float, span, 30);
    std::vector<engine::Ref<AdvLogText>> textList;
    std::uint32_t lastCharacterId = 0;
    std::string newestMessage;
    float height = 0;
};

/// All that was said in the story so far.
class AdvLogWindow : public Tavro::CustomBehaviour {
public:
    void Init();
    void Show();
    void Hide();
    void AddMessage(std::uint32_t characterId, const std::string& name, const std::string& message) {
        item->AddMessage(characterId, name, message);
    }

private:
    PART(engine::Text, titleText);
    PART(engine::ScrollRect, scroll);
    PART(AdvLogItem, item, "scroll/Viewport/Content");
    PART(FlipButton, closeButton);
    OpenWindow open;
};
