#pragma once

#include <array>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// A text with up to three buttons. A press runs what the button stands for; whoever opened the dialog closes it.
class MessageDialog : public Tavro::CustomBehaviour {
public:
    void Init();
    /// An alert shows its icon in place of the title. The system's font has the characters that players may type.
    void SetWordTextLayout(const std::string& title, const std::string& word, bool isAlert, bool isSystemFont);
    /// The dialog is as high as its text needs, at once.
    void SetLayout();

    void SetNoneDialog();
    /// Its buttons do nothing from now on.
    void SetSingleDialog(const std::string& buttonText, engine::Action buttonAction);
    void SetDoubleDialog(const std::string& rightText, engine::Action rightAction, const std::string& leftText,
                         engine::Action leftAction);
    void SetTripleDialog(const std::string& rightText, engine::Action rightAction, const std::string& leftText,
                         engine::Action leftAction, const std::string& downText, engine::Action downAction);

    void OnBackKey();
    void CallCachedCallback(int index);

private:
    void ShowButtons(const engine::LayoutGroup* rect, std::array<engine::Action, 3> callbacks);

    PART(engine::Image, messageDialogRect);
    PART(engine::LayoutGroup, baseLayoutGroup, "messageDialogRect");
    PART(engine::ContentSizeFitter, baseSizeFiltter, "messageDialogRect");
    PART(engine::LayoutGroup, textLayoutGroup, "messageDialogRect/");
    PART(engine::ContentSizeFitter, textSizeFiltter, "textLayoutGroup");
    PART(engine::Image, alertIcon, "textLayoutGroup/", engine::Optional);
    PART(engine::Text, title, "textLayoutGroup/");
    PART(engine::Text, message, "textLayoutGroup/");
    PART(engine::Text, systemMessage, "textLayoutGroup/");
    PART(engine::LayoutGroup, singleRect, "messageDialogRect/");
    PART(FlipButton, singleButton, "singleRect/");
    PART(engine::LayoutGroup, doubleRect, "messageDialogRect/");
    PART(FlipButton, doubleLeftButton, "doubleRect/");
    PART(FlipButton, doubleRightButton, "doubleRect/");
    PART(engine::LayoutGroup, tripleRect, "messageDialogRect/");
    PART(engine::LayoutGroup, tripleUpperRow, "tripleRect/");
    PART(FlipButton, tripleLeftButton, "tripleUpperRow/");
    PART(FlipButton, tripleRightButton, "tripleUpperRow/");
    PART(FlipButton, tripleDownButton, "tripleRect/");

    std::array<engine::Action, 3> cacheCallbacks;
};
