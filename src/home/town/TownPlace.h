#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/UIGroupBase.h"

class HomeBaseBackground;

/// What the places with surroundings of their own share: those, the text that runs below the footer, the sound of the
/// place and the models of its people.
class TownPlace : public UIGroupBase {
public:
    static constexpr std::uint32_t BgmReqNum = 3100020;
    static constexpr const char* npcBundleName = "npc";

    BgType GetBgType() override;
    std::string GetBgResourceName() override { return std::string("Env_inf_") + site.id; }
    std::string GetBgBundleName() override { return std::string("scenes") + site.id; }
    std::uint32_t GetBgmId() override { return BgmReqNum; }
    void OnTickerSetting() override { ShowTicker(TickerText()); }
    void OnStart() override { PlaySoundEnvironmental(); }
    void OnLoadStart() override;
    bool OnLoading() override;
    void OnFinalize() override;
    /// Back at the top screen the camera goes its round again.
    void OnStartBgState(std::uint32_t state) override;

    void PlaySoundEnvironmental();
    void FadeOutSoundEnvironmental();

protected:
    struct Site {
        const char* id;  // of its surroundings
        std::uint32_t tickerMessage;
        std::uint32_t sound = 0;            // as long as the player is there
        std::vector<const char*> people{};  // their templates in the bundle "npc"
    };
    explicit TownPlace(Site site) : site(std::move(site)) {}
    virtual std::string TickerText();
    static void ShowTicker(const std::string& text);
    HomeBaseBackground* Background() const;

    const Site site;
};
