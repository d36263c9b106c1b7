#pragma once

#include <memory>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "social/chat/ChatStampTable.h"

class FlipButton;
class UIScrollRectEx;

/// One stamp to send.
class ChatStampButton : public Tavro::CustomBehaviour {
public:
    void SetCallback(engine::Callback<void(std::uint32_t id)> callback);
    void SetStamp(std::uint32_t stampId, const ChatStampTable::Picture& picture);
    void SetEmpty();

private:
    PART(FlipButton, button, ".");
    PART(engine::Image, image);
    std::uint32_t id = 0;
};

class ChatStampCategoryToggle : public Tavro::CustomBehaviour {
public:
    void Setup(engine::ToggleGroup* group, const ChatStampTable::Picture& picture, bool isOn);
    void SetOnToggleCallback(engine::Action callback);

private:
    PART(engine::Toggle, ToggleComponent, ".");
    PART(engine::Image, image);
};

/// The stamps by category, and those used last.
class ChatStampList : public Tavro::CustomBehaviour {
public:
    void Init(std::shared_ptr<const ChatStampTable> stampTable, engine::Callback<void(std::uint32_t)> sendStamp);
    /// 0: those used last.
    void SetStamp(std::uint32_t category);

private:
    void AddToggle(std::uint32_t category, const std::string& icon, bool isOn);

    PART(engine::Image, bg);
    PART(UIScrollRectEx, categoryList);
    PART(engine::LayoutGroup, categories, "categoryList/Viewport/Content");
    PART(engine::ToggleGroup, toggleGroup, "categories");
    PART(engine::ContentSizeFitter, categoriesSize, "categories");
    PART(ChatStampCategoryToggle, toggleBaseObject);
    PART(UIScrollRectEx, stampScrollRect);
    PART(engine::LayoutGroup, stamps, "stampScrollRect/Viewport/Content");
    PART(engine::ContentSizeFitter, stampsSize, "stamps");
    PART(ChatStampButton, stampBtnObject);

    std::shared_ptr<const ChatStampTable> table;
    std::vector<ChatStampTable::Category> pages;
    std::vector<engine::Ref<ChatStampButton>> stampButtons;
};
