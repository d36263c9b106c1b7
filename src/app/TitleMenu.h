#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/ServerCall.h"
#include "ui/OpenWindow.h"

class FlipButton;
class HomeAnnounce;
class HomeSystemDataTransfer;

namespace Ostravins {
class GameSoundPlayer;
}

struct TitleMenuItemData;

class TitleMenuItem : public Tavro::CustomBehaviour {
public:
    void Create(const TitleMenuItemData& itemData);
    void Clear() { onPushCallback = nullptr; }

private:
    PART(FlipButton, button, ".");
    engine::Action onPushCallback;
};

/// A small window over the title: notices, help, data transfer, and clearing the downloaded files.
class TitleMenu : public Tavro::CustomBehaviour {
public:
    enum class ItemType : int { Notice, Help, DataTransfer, CacheClear };

    /// Builds the entries; once.
    void Init();
    void SetSePlayer(Ostravins::GameSoundPlayer* soundPlayer) { sePlayer = soundPlayer; }
    void Open(engine::Action onFinishedCallback);
    void Close();
    void Clear();
    void OnFrame();

private:
    static constexpr float WindowOpenDuration = 0.1f, WindowCloseDuration = 0.1f;
    static constexpr engine::Vec3 windowRootPosition{0, -55, 0};

    engine::Action ActionOf(ItemType type);
    void MakeWindows();
    void AnnounceOpen();
    void OnPushedHelpSupportButton();
    void OpenDataTransfer();
    void CloseDataTransfer();
    void CacheClear();
    void ExecuteCacheClear();
    void PlaySe(std::uint32_t requestId);

    PART(engine::Image, maskBg);  // takes the taps beside the window
    PART(engine::Image, windowRoot);
    PART(engine::Text, titleText, "windowRoot/");
    PART(engine::SceneObject, content, "windowRoot/");
    PART(TitleMenuItem, titleMenuItemTemplate, "windowRoot/");
    PART(FlipButton, closeButton, "windowRoot/");
    PART(engine::SceneObject, announceRoot);
    PART(engine::SceneObject, dataTransferRoot);
    PART(engine::Image, dataTransferWindowRoot, "dataTransferRoot/");
    PART(FlipButton, dataTransferCloseButton, "dataTransferWindowRoot/");
    FIELD(float, itemHeightIncludeSpan, 80);
    std::vector<engine::Ref<TitleMenuItem>> titleMenuItemInstance;
    engine::Ref<HomeAnnounce> announce;
    engine::Ref<HomeSystemDataTransfer> dataTransfer;
    ServerCall announces;
    engine::Ref<Ostravins::GameSoundPlayer> sePlayer;
    engine::Action onFinished;
    OpenWindow open, openTransfer;
    bool isCreated = false;
};

struct TitleMenuItemData {
    TitleMenu::ItemType ItemType;
    std::uint32_t MessageId;
    std::string Label;
    bool IsActive;
    engine::Action OnPushCallback;
};
