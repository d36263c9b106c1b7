#pragma once
// The phone around the game. What it would do is written down for tests to read; what it would answer, tests can set.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Callback.h"
#include "engine/Clock.h"
#include "engine/Math.h"

namespace engine {

struct Device {
    std::string platform = "Android";
    std::string model = "Wireframe";
    std::string applicationVersion = "1.0.0";
    std::string packageName = "ostravins";
    int apiLevel = 26;
    std::string uniqueId = "wireframe";
    int memoryMegabytes = 4096, graphicsMegabytes = 1024, processors = 8;
    bool hasGraphicsCard = false;  // it is no phone, and a card draws its window
    bool hasAccelerometer = true, hasGyroscope = true, hasLocation = true, hasVibration = true;
    bool supportsEtc2 = true, supportsEtc2Alpha = true;
    float batteryLevel = 1;
    int batteryState = 4;  // 0 normal, 1 unknown, 2 charging, 3 discharging, 4 not charging, 5 full
    int connection = 2;    // 0 none, 1 mobile, 2 WLAN
    bool mayUseStorage = true;
    std::int64_t freeSpace = -1;      // in the place of what the disk has, when a test says it
    std::string launchAddress;        // what started the game, such as "...?qid=..."
    bool hasExpansionFolder = false;  // where a store puts the files that are too large for the package
    bool hasMainExpansion = false, hasPatchExpansion = false;
    std::string clipboard;
    bool hasCopied = false;  // since the desktop was last told, be it the same text again

    std::vector<int> windowFlags;          // set by the game, in order
    std::vector<std::string> openedPages;  // opened in a browser; http, https and market addresses only
    Time pageOpened;                       // when the last of them was
    int expansionFetches = 0;              // times the store was asked for the missing files

    static Device& Get();
    void Copy(std::string text) { clipboard = std::move(text), hasCopied = true; }
    /// False, and nothing happens, for an address that is neither http, https nor market.
    bool OpenPage(std::string_view address);
    /// For a few seconds, for the screen to tell of it; else "".
    std::string_view PageJustOpened() const;
    void Reset() { *this = Device(); }
};

/// A web page inside the game: its place and address are kept, and a test can close it.
class WebView : public Referable {
public:
    std::string url;
    Vec4 margins{0, 0, 0, 0};  // left, top, right, bottom, in pixels
    bool isVisible = false;
    void Load(std::string address) { url = std::move(address); }
    static const std::vector<Ref<WebView>>& All();
    WebView();
    ~WebView() override;
};

}  // namespace engine
