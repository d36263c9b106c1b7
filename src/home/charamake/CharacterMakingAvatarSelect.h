#pragma once

#include <array>
#include <vector>

#include "engine/Tween.h"
#include "home/charamake/CharacterMakingToggle.h"

class FlipButton;

/// What can be chosen of a character's looks, and the pages on which that is done.
enum class CharacterMakingRoot_MenuType : int { Job, Gender, Hair, SkinAndEye, Voice, Decision, Max };
enum class CharacterMakingRoot_ChangeEventType : int { Gender, HairType, HairColor, SkinColor, EyeColor, Voice, Max };

/// The pages of a character's looks: four tabs, and the question whether it is to be so.
class CharacterMakingAvatarSelect : public Tavro::CustomBehaviour {
public:
    using MenuType = CharacterMakingRoot_MenuType;
    using ChangeEventType = CharacterMakingRoot_ChangeEventType;
    using Options = std::vector<CharacterMakingToggleGroup::ToggleObjData>;
    static constexpr std::size_t OptionGroupNum = static_cast<std::size_t>(ChangeEventType::Max);

    struct ResourcePackage {
        Options EditGroupData;
        std::array<Options, OptionGroupNum> OptionDatas;  // by ChangeEventType
    };
    struct Callbacks {
        engine::Callback<void(ChangeEventType, int)> changeEvent;
        engine::Callback<void(MenuType)> changeMenu;
        engine::Action decide, playVoice;
    };

    void Setup(ResourcePackage package, Callbacks callbacks);
    void ChangeMenu(MenuType menuType);
    void ChangeNextMenu() { ChangeTab(lastEditToggleIndex + 1); }
    /// From the first page back to the jobs.
    void ChangeBackAction() { ChangeTab(lastEditToggleIndex - 1); }
    /// Hair and eyes look otherwise for men and women.
    void ChangeToggleIcon(std::uint32_t genderId);

private:
    CharacterMakingToggleGroup* Group(ChangeEventType type) const;
    void OpenTab(int editIndex);
    void InactiveEditToggle(int editIndex);
    void ChangeTab(int editIndex);
    void ChangeAvatarEvent(ChangeEventType type, int id);

    PART(CharacterMakingToggleGroup, editGroup);
    PARTS(engine::Text, titles);                      // by ChangeEventType
    PARTS(CharacterMakingToggleGroup, optionGroups);  // likewise
    PART(engine::Text, decisionConfirmedDesc);
    PART(FlipButton, voicePlayButton);
    PART(FlipButton, backButton);
    PART(FlipButton, nextButton);
    PART(FlipButton, decideButton);
    Callbacks callbacks;
    int lastEditToggleIndex = 0;
    std::array<engine::Ref<CharacterMakingToggle>, OptionGroupNum> activeToggles;
    engine::TweenHandle scaleTween;
};
