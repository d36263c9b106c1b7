/*
 * Notes down the pages the game asks to open and keeps a list of the web views alive, which enter
 * it when made and leave it when destroyed.
 */
#include "engine/Device.h"

#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/World.h"

namespace engine {

namespace {
std::vector<Ref<WebView>> webViews;
}

Device& Device::Get() {
    static Device device;
    return device;
}

bool Device::OpenPage(std::string_view address) {
    const std::string scheme = ToLower(address.substr(0, address.find("://")));
    if (address.size() <= scheme.size() + 3 || (scheme != "http" && scheme != "https" && scheme != "market")) {
        LogWarning("refused to open an address that is no page");
        return false;
    }
    openedPages.emplace_back(address);
    pageOpened = Clock::Get().RealNow();
    return true;
}

std::string_view Device::PageJustOpened() const {
    constexpr double toldFor = 8;
    // The empty list is tested first, since pageOpened means nothing before a page was opened.
    const bool isNew = !openedPages.empty() && Clock::Get().RealNow() - pageOpened < Time::Seconds(toldFor);
    return isNew ? std::string_view(openedPages.back()) : "";
}

WebView::WebView() { webViews.emplace_back(this); }

WebView::~WebView() {
    std::erase_if(webViews, [this](const Ref<WebView>& view) { return view.Key() == GetLife().Key(); });
}

const std::vector<Ref<WebView>>& WebView::All() { return webViews; }

}  // namespace engine
