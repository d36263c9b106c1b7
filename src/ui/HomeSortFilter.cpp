#include "ui/HomeSortFilter.h"

#include <algorithm>
#include <limits>

#include "gameplay_common/GameSound.h"
#include "gameplay_common/MessageText.h"
#include "ui/BaseToggle.h"
#include "ui/FlipButton.h"
#include "ui/UIScrollRectEx.h"

REGISTER_COMPONENT(HomeSortFilter)

static constexpr float scaleTime = 0.2f;

void HomeSortFilter::OnMade() {
    wholeSize = bg->Object()->Size();
    wholePlace = bg->Object()->AnchoredPosition();
}

void HomeSortFilter::Init() {
    using Ostravins::GameSound;
    sndCmnPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
    Object()->SetActive(false);
    SetIsOpen(false);
    sortToggleText->SetText(MessageText("Msg_Guild_10019600"));
    refineToggleText->SetText(MessageText("Msg_Guild_10019700"));
    resetButton->SetButtonText(MessageText("Msg_Public_10002900"));
    cancelBtn->SetButtonText(MessageText("Msg_Public_10008800"));
    okButton->SetButtonText(MessageText("Msg_Public_10013800"));
    // One for each mode, however many ways to sort there are.
    scrollPos.assign(std::max<std::size_t>(sortTgl.size(), 2), 1);
    resetButton->Setup(engine::Bind(this, [this] { OnReset(); }));
    cancelBtn->Setup(engine::Bind(this, [this] { Cancel(); }));
    okButton->Setup(engine::Bind(this, [this] { OnExecute(); }));
}

void HomeSortFilter::SetUpModes(const std::function<bool()>& isFilterActive) {
    constexpr std::uint32_t switchSound = 1100120;
    for (std::size_t i = 0; i < std::min(sortTgl.size(), scrollPos.size()); ++i) {
        const auto mode = static_cast<Mode>(i);
        sortTgl[i]->SetGroup(modeGroup);
        sortTgl[i]->SetIsOnQuietly(mode == curMode);
        sortTgl[i]->OnValueChanged().Clear();  // the panel serves one visit after the other
        sortTgl[i]->OnValueChanged().Add(engine::Bind(this, [this, mode, isFilterActive](bool isOn) {
            if (!isOn) return SetScrollPos(mode);
            SetMode(mode, isFilterActive());
            if (sndCmnPlayer) sndCmnPlayer->Request(switchSound);
            // Once the rows have taken their places.
            engine::After(0.05, engine::Bind(this, [this, mode] { SetupScrollPos(mode); }));
        }));
    }
    SetMode(curMode, isFilterActive());
}

void HomeSortFilter::SetMode(Mode mode, bool isFilterActive) {
    curMode = mode;
    for (const auto& item : sortListItems) item->SetActive(mode == Mode::Sort);
    for (const auto& item : filerListItems) item->SetActive(mode == Mode::Filter);
    UpdateResetButton(isFilterActive);
    FitHeight();
}

void HomeSortFilter::FitHeight() {
    if (!scrollRect) return;
    const float around = bg->Object()->Size().y - scrollRect->Object()->Size().y,
                height = std::min(wholeSize.y, around + listRows->PreferredSize().y);
    bg->Object()->SetSizeDelta({wholeSize.x, height});
    bg->Object()->SetAnchoredPosition({wholePlace.x, wholePlace.y + (wholeSize.y - height) / 2});
}

void HomeSortFilter::UpdateResetButton(bool isFilterActive) {
    const bool isUsable = curMode == Mode::Filter && isFilterActive;
    resetButton->SetInteractable(isUsable);
    resetButton->Object()->Get<engine::Image>()->SetColor(isUsable ? engine::White : engine::Grey);
}

void HomeSortFilter::Open() {
    engine::Complete(scaling);  // the end of a close on its way would hide it again
    Object()->SetActive(true);
    SetIsOpen(true);
    open =
        OpenWindow(Object(), engine::Bind(this, [this] { Cancel(); }), engine::Bind(this, &HomeSortFilter::CloseNow));
    choice.clear();
    for (BaseToggle* toggle : bg->Object()->AllInChildren<BaseToggle>(true))
        choice.emplace_back(toggle, toggle->IsOn());
    bg->Object()->SetLocalScale({0, 0, 0});
    scaling = engine::Play(engine::Scale(bg->Object(), {1, 1, 1}, scaleTime).OnStep(engine::Bind(this, [this] {
        if (scrollRect) scrollRect->SetNormalized({scrollRect->Normalized().x, 1});
        std::ranges::fill(scrollPos, 1.0f);
    })));
}

void HomeSortFilter::Close(engine::Action callback) {
    engine::Complete(scaling);
    scaling =
        engine::Play(engine::Scale(bg->Object(), {0, 0, 0}, scaleTime).OnComplete(engine::Bind(this, [this, callback] {
            SetIsOpen(false);
            Object()->SetActive(false);
            callback();
        })));
    open.Leave(scaling);
}

void HomeSortFilter::CloseNow() {
    if (!IsOpen()) return;
    if (open.IsOpen()) Cancel();
    engine::Complete(scaling);
}

void HomeSortFilter::Cancel() {
    Close(nullptr);
    // Of a group the chosen one turns the others off.
    for (const bool isOn : {true, false})
        for (const auto& [toggle, wasOn] : choice)
            if (toggle && wasOn == isOn) toggle->SetIsOn(isOn);
}

void HomeSortFilter::SetScrollPos(Mode mode) {
    if (scrollRect) scrollPos.at(static_cast<std::size_t>(mode)) = scrollRect->Normalized().y;
}

void HomeSortFilter::SetupScrollPos(Mode mode) {
    if (scrollRect)
        scrollRect->SetNormalized({scrollRect->Normalized().x, scrollPos.at(static_cast<std::size_t>(mode))});
}

void HomeSortFilter::SetNullCallback(const std::vector<engine::Ref<BaseToggle>>& tgl) {
    for (const auto& toggle : tgl) toggle->SetCallback(nullptr);
}

void HomeSortFilter::OnDestory() {
    sortTgl.clear();
    bg = nullptr;
    sortListItems.clear();
    filerListItems.clear();
}

int HomeSortFilter::Sort(int x1, int y1, int x2, int y2, int x3, int y3) {
    const auto difference = [](int x, int y) {
        using Limits = std::numeric_limits<int>;
        return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{y} - x, -Limits::max(), Limits::max()));
    };
    return x1 != y1 ? difference(x1, y1) : x2 != y2 ? difference(x2, y2) : difference(x3, y3);
}
