#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "engine/Input.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ChatTargetType.h"
#include "social/ChatManager.h"
#include "ui/OpenWindow.h"

class ChangeSpriteImage;
class ChatStampList;
class ChatStampTable;
class FlipButton;

/// The chat's bar: a text field with the phone's keyboard, the stamps that slide up from below, the log, and for whom
/// it is said.
class ChatUIRoot : public Tavro::CustomBehaviour {
public:
    using Target = Ostravins::ChatTargetType;
    using UpDownObject = ChatManager::UpDownObject;
    struct Actions {
        engine::Callback<void(const std::string&)> SendMessageCallback;
        engine::Callback<void(std::uint32_t)> SendStampCallback;
        engine::Callback<void(Target)> changeTargetType;
        engine::Action OnAgreeChatTerms, Stamp, LogBtnCallback, CloseLogCallback;
    };

    void Init(const std::shared_ptr<const ChatStampTable>& stamps, bool isWorld, Actions all,
              const std::vector<UpDownObject>& movedObjects);
    void UpdateLogic();
    void OnFinish();
    /// Its keyboard and its question go with it, whichever way leads out.
    void OnDestroy();

    void VisibleChat(bool isResult);
    void HideChat();
    /// The stamps come up, or go. The callback doesn't run when they were gone.
    void OpenTween();
    void CloseTween(engine::Action callback);
    bool IsOpenList() const { return openList; }

    void SetTarget(Target target);
    /// Worlds only: whether the player is in a party.
    void SetIsParty(bool value);
    engine::SceneObject* LogWindowRoot() const { return logWindowRoot; }

private:
    static constexpr float listAreaHeight = 342, duration = 0.2f, AndroidKeybordHeightOffset = 126;
    static constexpr std::size_t inputLimit = 48;

    engine::TweenHandle MoveBar(float height, engine::Action callback);
    void MoveObjects(float height, bool onlyWithStamps);
    float BarHeight() const { return inputRoot->Object()->Size().y; }
    void SwitchTarget();
    void CheckWorldPartyBtn(bool inParty);
    void CheckChatTerms(engine::Action callback);
    void OnTapStampBtn();
    void OnTapInputMsgBtn();
    void OpenStampLsit();
    void OpenChatLogWindow();
    void OnSendStamp(std::uint32_t id);
    void OpenKeyboard();
    void KeyboardOpen();
    void CloseKeyboard();
    static float GetKeyboardHeight();
    void OnKeyboardDone();
    void OnFinishInput();
    void SendInputMessage();
    void ShowInput(const std::string& text, bool isTyping);

    PART(FlipButton, closeArea);
    PART(engine::SceneObject, logWindowRoot);
    PART(engine::Image, inputRoot);
    PART(FlipButton, stampButton, "inputRoot/");
    PART(FlipButton, inputMessageButton, "inputRoot/");
    PART(engine::Text, placeHolderObj, "inputMessageButton/");
    PART(engine::Text, inputMessageText, "inputMessageButton/");
    PART(FlipButton, targetTypeBtn, "inputRoot/", engine::Optional);
    PART(ChangeSpriteImage, targetTypeToggleBg, "targetTypeBtn/", engine::Optional);
    PART(ChangeSpriteImage, targetTypeTextImage, "targetTypeBtn/", engine::Optional);
    PART(FlipButton, chatLogButton, "inputRoot/");
    PART(ChatStampList, stampListRoot, "inputRoot/");

    struct Moved {
        UpDownObject object;
        engine::Vec3 place{0, 0, 0};  // while there is no bar
    };
    std::vector<Moved> upObjects;
    Actions actions;
    OpenWindow stamps;
    engine::TweenHandle moving;
    std::shared_ptr<engine::ScreenKeyboard> keyboard;
    std::string keyboardStartText;
    Target curTargetType = Target::Party;
    bool isInit = false, openList = false, isInputting = false, isParty = false, isWorldMode = false;
};
