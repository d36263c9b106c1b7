#pragma once
// What the clan's screens have in common.

#include <cstdint>
#include <string>
#include <utility>

#include "engine/Record.h"
#include "engine/Translated.h"
#include "home/town/HomeScreenCtrl.h"

class FlipButton;

/// Base of their main interfaces. Captions, questions and titles are translated here.
class ClanScreen : public HomeBaseUI {
public:
    void Init(SceneHome* homeScene) override;
    void UpdateLogic() override {}
    void Finish(SceneHome* homeScene) override;

protected:
    static void SetUp(FlipButton* button, const char* caption, engine::Action action);
    /// Asks before it acts; by then the question is gone. The word may name a player.
    static void Ask(const char* title, const char* word, engine::Action action,
                    const engine::MaybeText& player = engine::Absent);

    engine::Ref<SceneHome> home;
};

/// Their titles are no messages of the game's sheets.
template <class Screen>
class ClanScreenCtrl : public Screen {
public:
    void OnInitializeHeaderSetting() override {
        Screen::OnInitializeHeaderSetting();
        this->headerSetting->TitleActive = true;
        this->headerSetting->TitleMsg = engine::Translated(title);
    }

protected:
    ClanScreenCtrl(HomeScreenCtrlBase::Setup setup, const char* title) : Screen(std::move(setup)), title(title) {}

private:
    const char* const title;
};

/// The player's own clan; 0 without one.
std::uint32_t MyClanId();
/// What other players wrote is text and never markup.
std::string PlainText(const engine::MaybeText& written);
