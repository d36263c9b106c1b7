#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "story/AdvScenario.h"

class AdvCharacterManager;
class AdvLogWindow;

/// Types a message letter by letter. Its tags give letters a colour or a size, change the speed, or stand for the
/// player's name.
class AdvMessageController : public Tavro::CustomBehaviour {
public:
    void Init();
    void SetUserName(std::string name) { userNameCache = std::move(name); }
    void StartMessage(const std::string& message, int frame);
    void UpdateLogic(int frame);
    void ShowAllText();
    /// Without tags.
    std::string GetViewMessage() const {
        return WithTags([](TagType type) { return type == TagType::UserName; });
    }
    bool IsFinish() const { return isFinish; }

private:
    enum class TagType : int {
        ColorStart, ColorFinish, SizeStart, SizeFinish, BoldStart, BoldFinish, ItalicStart, ItalicFinish, Speed,
        UserName, Max
    };
    struct TagData {
        std::size_t Index;  // in the message without tags
        TagType Type;
        std::u16string Tag;
        int Value = 0;
    };
    void AnalyzeMessage(std::u16string message);
    static bool TryGetFirstTag(const std::u16string& str, std::size_t startIndex, TagData& tagData);
    void ApplyTags();
    /// The whole message, with those tags in their places.
    std::string WithTags(bool (*isWanted)(TagType)) const;

    PART(engine::Text, text, ".");
    std::u16string viewMessage, body;
    std::vector<TagData> tagList;
    std::vector<TagType> appendTagList;  // closing tags that are owed
    std::string userNameCache;
    int waitFrame = 0, waitFrameRatio = 100, previousFrame = 0;
    std::size_t viewCharacterCount = 0, tagListIndex = 0;
    bool isFinish = true;
};

/// Who speaks, what he says, and a mark that waits for a tap.
class AdvMessageWindow : public Tavro::CustomBehaviour {
public:
    void Init(const std::string& userName);
    void SetName(const std::string& name) { nameText->SetText(name); }
    void SetMessage(const std::string& message, int frame) { bodyTextController->StartMessage(message, frame); }
    void UpdateBodyText(int frame);
    bool IsFinish() const { return bodyTextController->IsFinish(); }
    void ShowAllBodyText();
    void ShowGlyph();
    void HideGlyph();
    std::string GetViewMessage() const { return bodyTextController->GetViewMessage(); }

private:
    PART(engine::Text, nameText);
    PART(AdvMessageController, bodyTextController);
    PART(engine::SceneObject, glyph);
    engine::Vec2 glyphDefaultPos{0, 0};
    engine::TweenHandle tweener;
};

class AdvScenarioEventText : public AdvScenarioEvent {
public:
    void Init(AdvScenarioPlayer& player);
    void OnStart(AdvScenarioPlayer& player, const AdvScenarioEventData& data, int frame) override;
    void OnUpdate(int frame) override;
    void OnTapEvent() override;
    bool IsFinish() override;
    void OnFinish() override;

private:
    engine::Ref<AdvMessageWindow> messageWindow;
    engine::Ref<AdvCharacterManager> characterMng;
    engine::Ref<AdvLogWindow> logWindow;
    std::uint32_t characterId = 0;
    std::string charName;
};
