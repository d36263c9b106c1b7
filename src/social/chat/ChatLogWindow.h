#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "social/ChatMessageData.h"
#include "ui/ScalingWindow.h"

class ChatManager;
class ChatStampTable;
class CustomToggle;
class FlipButton;
class UIScrollRectEx;

/// A message in the log.
class ChatLogListItem : public Tavro::CustomBehaviour {
public:
    using MessageData = std::shared_ptr<ChatManager_MessageData>;
    void SetMessage(const MessageData& data);
    void UpdateMessage(const std::string& text);
    const MessageData& MsgData() const { return msgData; }

private:
    PART(engine::Text, message, ".");
    MessageData msgData;
};

/// What was said on this screen, the newest at the bottom: all of it, or what was for the party or for friends.
class ChatLogWindow : public Tavro::CustomBehaviour {
public:
    using MessageData = ChatLogListItem::MessageData;

    void Init(ChatManager* owner, std::shared_ptr<const ChatStampTable> stampTable);
    bool IsOpen() const { return window.IsOpen(); }
    void Open();
    void Close();
    /// At once.
    void Hide();
    void AddMessage(const MessageData& data);
    void UpdateOwnMessage(std::uint32_t ownMessageId, const std::string& text);
    void ClearList();
    const MessageData& GetMessageData(std::size_t index) const;
    /// The active one is where the player is: it can't be pressed.
    static void SetButtonActive(FlipButton& button, bool isActive);
    /// What a stamp says; "" for one that doesn't exist.
    std::string CreateStampMessage(std::uint32_t stampId) const;

public:
    void OnFrame();

private:
    static constexpr std::size_t mostShown = 100;
    bool IsWanted(const ChatManager_MessageData& data) const;
    void SetupList();
    void SetMessage(const MessageData& data);
    void ShowEmptyText();

    PART(engine::Image, bgRect);
    PART(CustomToggle, partyToggle, "bgRect/");
    PART(CustomToggle, friendToggle, "bgRect/");
    PART(UIScrollRectEx, scrollRect, "bgRect/");
    PART(engine::LayoutGroup, list, "scrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, listSize, "list");
    PART(engine::Text, logEmptyText, "bgRect/");
    PART(FlipButton, closeBtn, "bgRect/");

    engine::Ref<ChatManager> chatManager;
    std::shared_ptr<const ChatStampTable> stamps;
    std::shared_ptr<engine::Template> listItemPrefab;
    std::vector<engine::Ref<ChatLogListItem>> itemList,
        listItemPool;  // those that show, the oldest first, and the others
    ScalingWindow window{0.1f};
    int afterUpdateFrame = -1;  // until the newest one is scrolled to; -1: it is
};
