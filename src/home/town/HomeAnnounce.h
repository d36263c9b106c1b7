#pragma once

#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/InputMask.h"
#include "ui/ScalingWindow.h"
#include "webapi/ProgressRecords.h"

class BattleAnim;
class ChangeSpriteImage;
class FlipButton;
class SceneHome;

/// An announcement in the list: its kind, when it came, and its title.
class HomeAnnounceItem : public Tavro::CustomBehaviour {
public:
    using Record = Ostravins::WebApi::Container::Announce;
    using Tapped = engine::Callback<void(const std::string& url, HomeAnnounceItem* row)>;

    void SetUpTitle(const Record& record, Tapped tapped);
    /// In the town, where an announcement may show its banner instead of its title.
    void SetUp(const SceneHome& home, const Record& record, Tapped tapped);
    const Record& Announce() const { return announce; }
    /// It was read: neither this row nor the stored list shows it as new any longer.
    void HideNew();
    void OnEnabled();

private:
    PART(ChangeSpriteImage, tagBg);
    PART(engine::Text, tagText, "tagBg/");
    PART(BattleAnim, newAnim);
    PART(FlipButton, button, ".");
    PART(engine::Text, dayText);
    PART(engine::Text, timeText);
    PART(engine::Text, messageWord);
    PART(engine::Image, bannerLabel);
    Record announce;
};

/// The operator's announcements. A tap on one shows its page in the place of the list.
class HomeAnnounce : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t bannerObly = 6;  // only a banner in the town, no row

    void SetAnnounce(const engine::List<HomeAnnounceItem::Record>& list);
    /// In the title, where only the built-in texts and sounds are there.
    void InitTitle(engine::Camera* camera, engine::SceneObject* canvas);
    /// In the town: those that the account has. `readCallback` runs when the server knows that they were read.
    void Init(SceneHome* home, engine::Action readCallback);
    void Open(engine::Action opened);
    /// Opens the page of the announcement with that banner, if there is one.
    void BannerFromJump(std::uint32_t bannerId);
    void Close();
    void ReturnList();
    bool IsShow() const { return window.IsOpen(); }

private:
    void Sort();
    void SetTextMessage();
    void SetButtonPosition(bool open);
    void SetFrameActive(bool isActive);
    void SetButtonCallback(const std::string& url, HomeAnnounceItem* row);
    /// In the title without a town.
    void ShowList(const SceneHome* home);
    void LayoutUpdate();
    void ClearNews();

    PART(engine::Image, bg);
    PART(engine::Text, title, "bg/");
    PART(engine::ScrollRect, scroll, "bg/");
    PART(engine::LayoutGroup, vlg, "scroll/Viewport/Content");
    PART(engine::ContentSizeFitter, listSize, "vlg");
    PART(HomeAnnounceItem, listItem, "bg/");
    PART(engine::SceneObject, webViewRect, "bg/");
    PART(FlipButton, closeButton, "bg/");
    PART(FlipButton, returnButton, "bg/");
    PART(engine::SceneObject, closeCenterPos, "bg/");
    PART(engine::SceneObject, closeRightPos, "bg/");

    std::vector<HomeAnnounceItem::Record> announce;
    std::vector<engine::Ref<HomeAnnounceItem>> objectPool;
    engine::Ref<engine::Camera> uiCamera;
    engine::Ref<engine::SceneObject> canvasRect;
    InputMask::Lock pageLock;  // while a page comes up
    engine::Action newsBatchCallback;
    ScalingWindow window;
    bool isInTown = false;
};
