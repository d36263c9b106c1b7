/*
 * Leads through the pages of a character's looks and reports each choice to the owner. A choice
 * goes from its toggle group through ChangeAvatarEvent to callbacks.changeEvent; a change of page
 * ends in ChangeMenu, which shows the page and then calls callbacks.changeMenu.
 * lastEditToggleIndex holds the place from which next and back count, where one past the last tab
 * stands for the decision. Setup must come first, as it fills the groups and the callbacks.
 */
#include "home/charamake/CharacterMakingAvatarSelect.h"

#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"

REGISTER_COMPONENT(CharacterMakingAvatarSelect)

using Tavro::NameId;
using Change = CharacterMakingAvatarSelect::ChangeEventType;
using Menu = CharacterMakingAvatarSelect::MenuType;

namespace {

constexpr float PulseScale = 1.05f, PulseDuration = 2;
constexpr std::array<std::uint32_t, CharacterMakingAvatarSelect::OptionGroupNum> TitleIds{
    NameId("Msg_CharacterMake_10001800"), NameId("Msg_CharacterMake_10002100"), NameId("Msg_CharacterMake_10002200"),
    NameId("Msg_CharacterMake_10002300"), NameId("Msg_CharacterMake_10002400"), NameId("Msg_CharacterMake_10002500")};

// Six groups share four pages. No group belongs to Job or Decision, so ChangeMenu hides them all
// on the decision page.
Menu PageOf(Change type) {
    switch (type) {
        case Change::Gender: return Menu::Gender;
        case Change::HairType:
        case Change::HairColor: return Menu::Hair;
        case Change::SkinColor:
        case Change::EyeColor: return Menu::SkinAndEye;
        default: return Menu::Voice;
    }
}

}  // namespace

CharacterMakingToggleGroup* CharacterMakingAvatarSelect::Group(Change type) const {
    return optionGroups.at(static_cast<std::size_t>(type));
}

void CharacterMakingAvatarSelect::Setup(ResourcePackage package, Callbacks actions) {
    // Before the groups are set up, because they report to ChangeAvatarEvent, which calls these.
    callbacks = std::move(actions);
    for (std::size_t i = 0; i < OptionGroupNum; ++i) {
        const auto type = static_cast<Change>(i);
        titles.at(i)->SetText(GameMessageUtil::GetMessage(TitleIds[i]));
        Group(type)->Setup(std::move(package.OptionDatas[i]),
                           engine::Bind(this, [this, type](int id) { ChangeAvatarEvent(type, id); }), nullptr);
    }
    editGroup->Setup(std::move(package.EditGroupData), engine::Bind(this, &CharacterMakingAvatarSelect::OpenTab),
                     engine::Bind(this, &CharacterMakingAvatarSelect::InactiveEditToggle));
    // Colours have one picture for both genders, so it is set once here; hair and eyes wait for
    // ChangeToggleIcon.
    Group(Change::HairColor)->SetSpriteByIndex(0, false);
    Group(Change::SkinColor)->SetSpriteByIndex(0, false);

    const auto set = [](FlipButton* button, std::uint32_t text, engine::Action action) {
        button->SetButtonText(GameMessageUtil::GetMessage(text));
        button->Setup(engine::Bind(button, [action] { action(); }));
    };
    set(nextButton, NameId("Msg_Public_10030600"), engine::Bind(this, &CharacterMakingAvatarSelect::ChangeNextMenu));
    set(backButton, NameId("Msg_Public_10002500"), engine::Bind(this, &CharacterMakingAvatarSelect::ChangeBackAction));
    set(decideButton, NameId("Msg_CharacterMake_10004900"), callbacks.decide);
    set(voicePlayButton, NameId("Msg_CharacterMake_10002600"), callbacks.playVoice);
    decisionConfirmedDesc->SetText(MessageText("Msg_CharacterMake_10004800"));

    // A second Setup must not leave two pulses running.
    engine::Stop(scaleTween);
    scaleTween = engine::Play(
        engine::Tween(this, PulseDuration,
                      engine::Bind(this,
                                   [this](float way) {
                                       // Half way the frame stands at 1 + 0.05 * 0.5 = 1.025. A
                                       // group in which nothing was chosen yet has no toggle here.
                                       for (const auto& toggle : activeToggles)
                                           if (toggle) toggle->SetFrameScale(1 + (PulseScale - 1) * way);
                                   }))
            .SetEase(engine::Ease::InFlash)
            .Repeat(-1, engine::Loop::Yoyo));
}

void CharacterMakingAvatarSelect::ChangeAvatarEvent(Change type, int id) {
    callbacks.changeEvent(type, id);
    activeToggles[static_cast<std::size_t>(type)] = Group(type)->GetToggle(id);
}

void CharacterMakingAvatarSelect::OpenTab(int editIndex) {
    // MenuType starts with Job, which has no tab: tab 0 is Gender, 1, and tab 3 is Voice, 4.
    ChangeMenu(static_cast<Menu>(editIndex + 1));
    lastEditToggleIndex = editIndex;
    if (CharacterMakingToggle* tab = editGroup->GetToggle(editIndex)) {
        tab->SetImageColor(engine::White);
        tab->SetTextColorFormat(MsgColorCode::Yellow);
    }
}

void CharacterMakingAvatarSelect::InactiveEditToggle(int editIndex) {
    if (CharacterMakingToggle* tab = editGroup->GetToggle(editIndex)) {
        tab->SetImageColor(engine::Grey);
        tab->SetTextColor(engine::Grey);
        tab->SetOriginalText();
    }
}

void CharacterMakingAvatarSelect::ChangeMenu(Menu menuType) {
    // The jobs are not a page of this class, so the view stays as it is and the owner, told below,
    // switches.
    if (menuType != Menu::Job) {
        const bool isDecision = menuType == Menu::Decision;
        for (std::size_t i = 0; i < OptionGroupNum; ++i) {
            const bool isShown = PageOf(static_cast<Change>(i)) == menuType;
            titles[i]->Object()->SetActive(isShown);
            optionGroups[i]->Object()->SetActive(isShown);
        }
        voicePlayButton->Object()->SetActive(menuType == Menu::Voice);
        editGroup->Object()->SetActive(!isDecision);
        nextButton->Object()->SetActive(!isDecision);
        decideButton->Object()->SetActive(isDecision);
        decisionConfirmedDesc->Object()->SetActive(isDecision);
    }
    callbacks.changeMenu(menuType);
}

void CharacterMakingAvatarSelect::ChangeTab(int editIndex) {
    if (editIndex < 0) return ChangeMenu(Menu::Job);
    // With four tabs, next from tab 3 gives 4, the decision. That is stored as the place, so back
    // gives 3 again.
    if (editIndex >= editGroup->GetToggleCount()) {
        lastEditToggleIndex = editGroup->GetToggleCount();
        return ChangeMenu(Menu::Decision);
    }
    // Coming back from the decision, the Voice tab is still on and is opened directly; a tab that
    // is off is selected and reaches OpenTab through the callback of editGroup.
    if (editGroup->GetToggle(editIndex)->IsOn()) OpenTab(editIndex);
    else editGroup->Select(editIndex);
}

void CharacterMakingAvatarSelect::ChangeToggleIcon(std::uint32_t genderId) {
    Group(Change::HairType)->SetSpriteByIndex(genderId, true);
    Group(Change::EyeColor)->SetSpriteByIndex(genderId, false);
}
