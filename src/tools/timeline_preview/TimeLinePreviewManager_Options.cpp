// The option panel, on the upper right.

#include <fmt/format.h>

#include <algorithm>

#include "battle/players/Player.h"
#include "engine/Gui.h"
#include "engine/Media.h"
#include "engine/World.h"
#include "tools/timeline_preview/TimeLinePreviewCamera.h"
#include "tools/timeline_preview/TimeLinePreviewManager.h"

using engine::Gui;
using Ostravins::GenderType;
using ClearFlags = engine::Camera::ClearFlags;

namespace {

// The closed panel, the top menu and the deeper pages each have their own size. OptionBox keeps
// the same right and upper margin for them all, so a wider page grows to the left.
constexpr engine::Vec2 closeOptionMenuSize{100, 38}, optionMenuListSize{200, 500}, openOptionMenuSize{400, 500};
constexpr float wideSpace = 30, logSpace = 10;
/// What the panel holds beside its buttons.
constexpr float listHeight = TimeLinePreviewManager::scrollAreaHeight - 4 * Gui::Gap;

// One value serves red, green and blue alike, so only greys can be listed: 0.25 becomes the colour
// {0.25, 0.25, 0.25, 1}.
struct Background {
    const char* label;
    float brightness;
};
constexpr Background backgrounds[] = {{"白", 1}, {"明灰", 0.75f}, {"灰", 0.5f}, {"暗灰", 0.25f}, {"黒", 0}};

// For labels that tell how a switch stands now, not what a press would do.
const char* OnOrOff(bool isOn) { return isOn ? "ON" : "OFF"; }

/// The label of what is worn, else the first one.
const std::string& LabelOf(std::uint32_t id, const std::vector<std::uint32_t>& ids,
                           const std::vector<std::string>& names) {
    // The two lists run parallel. With ids {0, 5, 9} the id 9 gives names[2], while an unlisted 7
    // falls back to names[0]. An empty names makes at() throw, so SetupAvatarList has to fill the
    // lists before the avatar page is drawn.
    const auto found = std::ranges::find(ids, id);
    return names.at(found == ids.end() ? 0 : static_cast<std::size_t>(found - ids.begin()));
}

// Anchors the box to the right edge: its x is the screen width less its own width and the margin,
// so a 400 wide box on a 1280 wide screen starts at 880 less the margin. It draws the frame at
// once and returns the inner part, which the pages hand to Gui::Area.
engine::Rect OptionBox(engine::Vec2 size) {
    constexpr float space = TimeLinePreviewManager::menuSpaceSize;
    const engine::Rect box{Gui::Size().x - size.x - space, space, size.x, size.y};
    Gui::Box(box);
    return TimeLinePreviewManager::Inside(box);
}

}  // namespace

// Starts with the panel closed. The help text is read here once and kept, so that DrawHowto needs
// no file access each time it draws.
void TimeLinePreviewManager::InitOptionMenu() {
    SetIsDrawAttackCollider(false);
    ToOption(&TimeLinePreviewManager::DrawCloseOptionMenu);
    howToText = LoadTextFile(howtoFileName);
}

// The pages of the panel share this form. They draw on Execute only, and a pressed button names
// the next page through ToOption. The area is a local object, so it has to stay in scope until the
// last control of the page is drawn.
bool TimeLinePreviewManager::DrawCloseOptionMenu(Signal signal) {
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(closeOptionMenuSize));
    if (Gui::Button("オプション", buttonHeight)) ToOption(&TimeLinePreviewManager::DrawOptionTopMenu);
    return true;
}

// Every page but the closed one starts with this. A null page means there is nothing to go back
// to: the test comes before the button, so the button isn't even drawn.
void TimeLinePreviewManager::DrawWayBack(bool (TimeLinePreviewManager::*page)(Signal)) {
    if (Gui::Button("閉じる", buttonHeight)) ToOption(&TimeLinePreviewManager::DrawCloseOptionMenu);
    if (page && Gui::Button("戻る", buttonHeight)) ToOption(page);
}

bool TimeLinePreviewManager::DrawOptionTopMenu(Signal signal) {
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(optionMenuListSize));
    DrawWayBack(nullptr);
    if (Gui::Button("操作方法", buttonHeight)) ToOption(&TimeLinePreviewManager::DrawHowto);
    if (Gui::Button("設定", buttonHeight)) ToOption(&TimeLinePreviewManager::DrawSetting);
    return true;
}

bool TimeLinePreviewManager::DrawHowto(Signal signal) {
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&TimeLinePreviewManager::DrawOptionTopMenu);
    Gui::Label(howToText);
    return true;
}

bool TimeLinePreviewManager::DrawSetting(Signal signal) {
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&TimeLinePreviewManager::DrawOptionTopMenu);
    DrawSettingButtons();
    return true;
}

// Drawing and reacting happen in the same call: each label is built from the present value, then a
// press changes that value. The new text thus shows at the next draw.
void TimeLinePreviewManager::DrawSettingButtons() {
    const auto press = [](const std::string& text) { return Gui::Button(text, buttonHeight); };
    if (press(fmt::format("攻撃衝突判定の可視化 : {}", OnOrOff(IsDrawAttackCollider()))))
        SetIsDrawAttackCollider(!IsDrawAttackCollider());
    engine::World& world = engine::World::Get();
    // A toggle between two rates: 60 offers 30, and whatever else is set, be it 30 or 120, offers
    // 60. The label names the rate to come, not the present one.
    const int otherRate = world.TargetFrameRate() == 60 ? 30 : 60;
    if (press(fmt::format("フレームレートを{}に", otherRate))) world.SetTargetFrameRate(otherRate);
    // A reference into the renderer, so flipping it below takes effect without a setter.
    if (bool& isVisible = stagePlaneRenderer->isVisible; press(fmt::format("足場の表示 : {}", OnOrOff(isVisible))))
        isVisible = !isVisible;
    if (press(fmt::format("目盛の表示 : {}", OnOrOff(scaleBox->IsActiveSelf()))))
        scaleBox->SetActive(!scaleBox->IsActiveSelf());
    if (press("カメラ設定")) ToOption(&TimeLinePreviewManager::DrawBackgroundSetting);
    {
        // The braces end the guard after this one button; without them it would also cover the
        // buttons below. The avatar page belongs to the player preview, because the dummy of the
        // enemy preview fills the same avatarData from a file.
        const Gui::Enabled enabled(curSystemState == SystemState::PlayerPreview);
        if (press("アバター設定")) ToOption(&TimeLinePreviewManager::DrawAvatarSettingTop);
    }
    {
        // The label names what a press will do, unlike the ON and OFF labels above: a visible
        // dummy offers to be hidden.
        const Gui::Enabled enabled(curSystemState == SystemState::EnemyPreview);
        if (press(fmt::format("ダミープレイヤー : {}", playerRoot->Object()->IsActiveSelf() ? "非表示" : "表示")))
            SwitchDummyPlayer();
    }
    if (press("ログリスト")) ToOption(&TimeLinePreviewManager::DrawPreviewLog);
}

// Hiding is done at once. Showing takes several updates, since the avatar has to be built, so it
// is left to a state of the sub machine that runs beside the enemy preview.
void TimeLinePreviewManager::SwitchDummyPlayer() {
    if (playerRoot->Object()->IsActiveSelf()) HidePlayer();
    else subUpdateLogicFSM.Transition({this, &TimeLinePreviewManager::SubUpdateStatePlayerLoad});
}

bool TimeLinePreviewManager::DrawBackgroundSetting(Signal signal) {
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&TimeLinePreviewManager::DrawSetting);
    Gui::Label("背景設定");
    if (Gui::Button("スカイボックス", buttonHeight)) previewCamera->SetClearFlags(ClearFlags::Skybox);
    for (const auto& [label, brightness] : backgrounds) {
        if (!Gui::Button(label, buttonHeight)) continue;
        // Both are set with each grey: after the skybox was chosen, a new background colour alone
        // would leave the skybox mode on.
        previewCamera->SetClearFlags(ClearFlags::SolidColor);
        previewCamera->SetBackgroundColor({brightness, brightness, brightness, 1});
    }
    return true;
}

// --- the player's looks

bool TimeLinePreviewManager::DrawAvatarSettingTop(Signal signal) {
    // Choices on this page and its subpages only change avatarData. The figure is built anew when
    // the update button enters PlayerAssetLoad, which calls Recreate and CreatePlayer.
    if (signal != Signal::Execute) return true;
    using Self = TimeLinePreviewManager;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&Self::DrawSetting);
    Gui::Label("アバター変更");
    // Each button shows what is worn now and leads to the page where it is changed.
    const auto part = [this](const char* name, const std::string& worn, bool (Self::*page)(Signal)) {
        if (Gui::Button(fmt::format("{} : {}", name, worn), buttonHeight)) ToOption(page);
    };
    part("頭", LabelOf(avatarData.HacsId, hacsIds, hacsNames), &Self::DrawAvatarHacsSetting);
    part("体", LabelOf(avatarData.BodyId, bodyIds, bodyNames), &Self::DrawAvatarBodySetting);
    part("メイン", LabelOf(avatarData.RightWeaponId, rightWeaponIds, rightWeaponNames),
         &Self::DrawAvatarRightWeaponSetting);
    part("サブ", LabelOf(avatarData.LeftWeaponId, leftWeaponIds, leftWeaponNames), &Self::DrawAvatarLeftWeaponSetting);
    GenderType& gender = avatarData.Gender;
    if (Gui::Button(fmt::format("性別 : {}", gender == GenderType::Male ? "男性" : "女性"), buttonHeight)) {
        // The else matters: with two separate ifs, Male would become Female and at once Male
        // again.
        if (gender == GenderType::Male) gender = GenderType::Female;
        else if (gender == GenderType::Female) gender = GenderType::Male;
    }
    Gui::Space(wideSpace);
    // The page can stay open after the player preview has ended, so the button is checked again
    // here. The guard lasts to the end of the method and covers only this button.
    const Gui::Enabled enabled(curSystemState == SystemState::PlayerPreview);
    if (Gui::Button("アバター更新", buttonHeight)) TransitionSystemState(SystemState::PlayerAssetLoad);
    return true;
}

// The common page for one slot. The last three parameters refer to that slot's fields in
// avatarData and are written on a choice. The result is true only in the draw in which the entry
// with id 0 was picked, which lets the weapon pages reset their weapon type as well.
bool TimeLinePreviewManager::DrawAvatarPage(Signal signal, const AvatarIds& ids, const Labels& names, std::uint32_t& id,
                                            std::uint32_t& level, std::string& partName) {
    // The scroll position is shared with the other slots and the log, so each page starts again at
    // its top.
    if (signal == Signal::Enter) optionScrollPosition = {0, 0};
    if (signal != Signal::Execute) return false;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&TimeLinePreviewManager::DrawAvatarSettingTop);
    Gui::Space(wideSpace);
    // A copy, because the mark is put into the text. In the member list itself the marks would
    // pile up with every draw.
    Labels lines = names;
    if (const auto worn = std::ranges::find(ids, id); worn != ids.end()) {
        std::string& line = lines[static_cast<std::size_t>(worn - ids.begin())];
        line = "＞ " + line;
    }
    const Gui::ScrollList list("parts", listHeight, optionScrollPosition);
    const int chosen = Gui::Choice(lines, buttonHeight);
    // A negative index means that no line was pressed in this draw.
    if (chosen < 0) return false;
    // The marked copy keeps the order of names, so the line number is also the index into ids.
    id = ids[static_cast<std::size_t>(chosen)];
    // A level of 0 is raised to 1 and a level of 5 stays 5, while id 0 sets the level to 0.
    level = id == 0 ? 0 : std::max(level, 1u);  // without a level nothing is worn
    if (id == 0) partName.clear();
    return id == 0;
}

// The result is dropped here and for the body, as these slots have no weapon type to reset.
bool TimeLinePreviewManager::DrawAvatarHacsSetting(Signal signal) {
    DrawAvatarPage(signal, hacsIds, hacsNames, avatarData.HacsId, avatarData.HacsLevel, avatarData.HacsPartName);
    return true;
}

bool TimeLinePreviewManager::DrawAvatarBodySetting(Signal signal) {
    DrawAvatarPage(signal, bodyIds, bodyNames, avatarData.BodyId, avatarData.BodyLevel, avatarData.BodyPartName);
    return true;
}

bool TimeLinePreviewManager::DrawAvatarRightWeaponSetting(Signal signal) {
    // Emptying the hand has to clear the weapon type too. DrawAvatarPage clears only the id, level
    // and part name it was given.
    if (DrawAvatarPage(signal, rightWeaponIds, rightWeaponNames, avatarData.RightWeaponId, avatarData.RightWeaponLevel,
                       avatarData.RightWeaponPartName))
        avatarData.RightWeaponType = Ostravins::WeaponType::None;
    return true;
}

bool TimeLinePreviewManager::DrawAvatarLeftWeaponSetting(Signal signal) {
    if (DrawAvatarPage(signal, leftWeaponIds, leftWeaponNames, avatarData.LeftWeaponId, avatarData.LeftWeaponLevel,
                       avatarData.LeftWeaponPartName))
        avatarData.LeftWeaponType = Ostravins::WeaponType::None;
    return true;
}

// --- the log

bool TimeLinePreviewManager::DrawPreviewLog(Signal signal) {
    if (signal == Signal::Enter) optionScrollPosition = {0, 0};
    if (signal != Signal::Execute) return true;
    const Gui::Area area(OptionBox(openOptionMenuSize));
    DrawWayBack(&TimeLinePreviewManager::DrawSetting);
    {
        // The braces close the scroll list before the clear button, which therefore stays in place
        // below it.
        const Gui::ScrollList list("log", listHeight, optionScrollPosition);
        // Goes from the end of the list to its start, so the line at the back is on top.
        for (auto line = logList.rbegin(); line != logList.rend(); ++line) {
            Gui::Label(*line);
            Gui::Space(logSpace);
        }
    }
    // Clearing comes after the loop, as it would invalidate the iterators in use there.
    if (Gui::Button("ログ クリア", buttonHeight)) logList.clear();
    return true;
}
