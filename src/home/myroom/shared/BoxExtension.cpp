/*
 * Sells more room in a storage box for gems, and finds out whether a box holds more than it may.
 * Open takes down the player's gems, the present capacity and the box's settings, then sets the
 * slider to count steps of expansion. ShowChoice, Confirm and Extension all work out frames and
 * cost from that slider, so they agree with each other. Confirm asks the player, a yes sends the
 * request, and success runs the caller's action and closes the window. The checks end in IsExcess,
 * whose dialog can lead back to Open. Init has to come first, as it sets the scene and the texts.
 */
#include "home/myroom/shared/BoxExtension.h"

#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/myroom/shared/CountSlider.h"
#include "ui/HomeUIDialog.h"
#include "home/town/SceneHome.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"
#include "webapi/Player.h"

REGISTER_TEMPLATE("UI/Home/BoxExtensionWindow", BoxExtension)

using Ostravins::OstravinsSystemUtil, Ostravins::Database::ClientDatabase, Ostravins::Database::DBMyAccount;

namespace {

constexpr std::uint32_t slideSound = 1100140;
constexpr const char* frameIconName = "kx_shop_icon_box_expansion_s";

}  // namespace

void BoxExtension::Init(SceneHome* homeScene) {
    using Ostravins::GameSound;
    home = homeScene;
    sndCmnPlayer = GameSound::FindSoundPlayer(GameSound::PlayerType::Common);
    Object()->SetActive(false);
    // Kept as formats, since ShowChoice fills them anew with each move of the slider.
    frameFormat = MessageText("Msg_Shop_10007100");
    needText = MessageText("Msg_Shop_10007500");
    cansel->SetButtonText(MessageText("Msg_Public_10008800"));
    cansel->Setup(engine::Bind(this, &BoxExtension::Close));
    ok->SetButtonText(MessageText("Msg_Shop_10007600"));
    ok->Setup(engine::Bind(this, &BoxExtension::Confirm));
    CountSlider::Bind(slider, dec, add, engine::Bind(this, &BoxExtension::OnChangeValue));
}

void BoxExtension::Open(BoxCategory box, bool, engine::Action onExtended) {
    category = box;
    extensionAction = std::move(onExtended);
    CommonUI::Instance()->SetFixedDialogRoot();  // above this window
    Ostravins::WebApi::Container::Gem gems;
    ClientDatabase::MyAccount()->GetGem(gems);
    // Taken once per opening; the price colour, the refusal in Confirm and the sums in the
    // question all use this number.
    nowCrystal = gems.Total();
    nowBox = OstravinsSystemUtil::GetNowBoxStorage(category);
    boxName = OstravinsSystemUtil::GetBoxCategoryFullText(category);
    // Without settings for the box, or with a step size of 0 that could not be divided by, no
    // window opens.
    if (!home->TableContainer()->Find(static_cast<std::uint64_t>(category), set) || set.ExpandSize == 0) return;
    // Both numbers are unsigned, so the comparison must come first: 205 frames against a maximum
    // of 200 would wrap to a huge count. With 190 of 200 and steps of 4, 10 / 4 gives 2 steps.
    const std::uint32_t steps = nowBox < set.MaximumCapacity ? (set.MaximumCapacity - nowBox) / set.ExpandSize : 0;
    if (steps == 0)  // less than one step of room is none
        return CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
            MessageText("Msg_Shop_10007200", boxName), MessageText("Msg_Shop_10007901", boxName),
            MessageText("Msg_Public_10000100"), nullptr);

    title->SetText(MessageText("Msg_Shop_10007200", boxName));
    word->SetText(MessageText("Msg_Shop_10007300", set.ExpandCost, boxName, set.ExpandSize));
    nowBoxWord->SetText(MessageText("Msg_Shop_10007400", boxName, nowBox));
    // This part may be absent, as may needNum; the sentence in nowBoxWord carries the number too.
    if (nowBoxNum) nowBoxNum->SetText(engine::FormatText(frameFormat, nowBox));
    const auto accent = [&](std::uint32_t frames) {
        return engine::FormatText(frameFormat, GameMessageUtil::GetAccsentMessage(std::to_string(frames)));
    };
    min->SetText(accent(set.ExpandSize));
    max->SetText(accent(set.MaximumCapacity - nowBox));

    // Has to precede ShowChoice, which reads the slider, and depends on the settings row found
    // above.
    CountSlider::SetMost(slider, dec, add, steps);
    // Called directly because OnChangeValue does nothing until the window is open, so setting the
    // slider up does not fill these texts.
    ShowChoice();
    window.OpenOver(Object(), bg->Object(), engine::Bind(this, &BoxExtension::Close));
}

void BoxExtension::Close() {
    // The question belongs to this window and must not stay behind when it goes.
    question.Withdraw();
    window.Close(engine::Bind(this, [this] { extensionAction = nullptr; }));
}

void BoxExtension::ShowChoice() {
    selectNum->SetText(engine::FormatText(frameFormat, FrameNum()));
    std::string cost = GameMessageUtil::GetDigitSeparator(Crystal());
    // A price equal to what the player has stays plain: 30 of 30 is enough, 30 of 20 turns red.
    // The colour merely informs; Confirm does the refusing.
    if (nowCrystal < Crystal()) cost = GameMessageUtil::GetColorMessage(cost, "red");
    if (needNum) needNum->SetText(cost);
    needWord->SetText(engine::FormatText(needText, cost));
}

void BoxExtension::OnChangeValue() {
    // The slider is also moved while Open prepares it, and that should make no sound.
    if (!IsPlay()) return;
    ShowChoice();
    if (sndCmnPlayer) sndCmnPlayer->Request(slideSound);
}

void BoxExtension::Confirm() {
    // Must stay ahead of the subtraction below, which is unsigned and would wrap if the price were
    // higher than the gems.
    if (nowCrystal < Crystal()) return OstravinsSystemUtil::NotGem(home);
    HomeUIDialog* dialog = CommonUI::Instance()->Dialog();
    // With 50 gems, 3 steps of 5 frames at 10 gems and a box of 100, these are 20 gems and 115
    // frames.
    const std::uint32_t left = nowCrystal - Crystal(), then = nowBox + FrameNum();
    dialog->SetShopDialogCallback(
        MessageText("Msg_Public_10000100"), engine::Bind(this, &BoxExtension::Extension),
        MessageText("Msg_Public_10008800"), engine::Bind(this, [this] { question.Withdraw(); }));
    engine::SpritePtr frame, crystals;
    engine::MaterialPtr material;
    // If the icon set is not there, frame stays empty and the question is asked all the same.
    if (const auto& icons = home->CommonIconScriptable()) icons->GetSpriteAndMaterial(frameIconName, frame, material);
    OstravinsSystemUtil::GetIcon(home, Ostravins::IconCategory::Gem, 0, crystals, material);
    const auto digits = [](std::uint32_t number) { return GameMessageUtil::GetDigitSeparator(number); };
    dialog->OpenShopDoubleDialog(
        MessageText("Msg_Shop_10007800"),
        MessageText("Msg_Shop_10007902", Crystal(), boxName, FrameNum(), nowCrystal, left, nowBox, then),
        MessageText("Msg_Shop_10007903"), digits(nowBox), GameMessageUtil::GetColorMessage(digits(then), "yellow"),
        frame, MessageText("Msg_Shop_10001402"), digits(nowCrystal),
        GameMessageUtil::GetColorMessage(digits(left), "red"), crystals, material);
    // Kept so that the cancel button and Close can withdraw it later.
    question = dialog->Asked();
}

void BoxExtension::Extension() {
    using Answer = Ostravins::WebApi::Player::PlayerStorageResponse;
    if (call.IsWaiting()) return;  // pressed twice while the dialog closes, it would be paid twice
    call.SendAndStore<Answer>(
        this,
        [this](auto received, auto failed) {
            // The server is told the number of steps, not frames or gems: for 3 steps of 5 frames
            // it gets 3, not 15.
            Ostravins::WebApi::Player::Storage(static_cast<std::uint32_t>(category), Steps(), received, failed);
        },
        [this](const Answer* answer) {
            // No answer leaves the window open with the choice as it was.
            if (!answer) return;
            extensionAction();
            Close();
        },
        [] {
            CommonUI::Instance()->Dialog()->OpenMessageSingleDialogAfterCloseMessage(
                engine::Translated("error"), engine::Translated("拡張できません"), "OK", nullptr);
            return true;
        });
}

// --- full boxes

bool BoxExtension::IsExcess(BoxCategory box, std::uint32_t held) {
    const std::uint32_t capacity = OstravinsSystemUtil::GetNowBoxStorage(box);
    // A box that is exactly full passes: 100 held of 100 is no excess, while 103 opens the dialog
    // with 3. The early return also keeps the subtraction from wrapping.
    if (capacity >= held) return false;
    // So a check is more than a question: when it comes out true, the dialog is already up.
    OpneExcess(box, held - capacity);
    return true;
}

// Lets a check run on an account other than the stored one, which is used when null is given.
static const DBMyAccount& AccountOf(const DBMyAccount* account) {
    return account ? *account : *ClientDatabase::MyAccount();
}

// Defines one check per box that has a count of its frames. If the count cannot be had, the check
// says false and shows nothing.
#define CHECK_EXCESS(Name, Box, Count)                                \
    bool BoxExtension::Name(const DBMyAccount* account) {             \
        std::uint32_t held = 0;                                       \
        return AccountOf(account).Count(held) && IsExcess(Box, held); \
    }
CHECK_EXCESS(IsCheckExcessWeapon, BoxCategory::Weapon, GetWeaponFrameCount)
CHECK_EXCESS(IsCheckExcessArmor, BoxCategory::Armor, GetArmorFrameCount)
CHECK_EXCESS(IsCheckExcessAccessory, BoxCategory::Accessary, GetAccessoryFrameCount)
CHECK_EXCESS(IsCheckExcessItem, BoxCategory::Item, GetItemFrameCount)
#undef CHECK_EXCESS

bool BoxExtension::IsCheckExcessRune(const DBMyAccount* account) {
    // For runes the whole list is fetched and its size is the number held.
    engine::List<Ostravins::WebApi::Container::SkillRune> runes;
    AccountOf(account).GetSkillRunes(runes);
    return IsExcess(BoxCategory::SkillRune, static_cast<std::uint32_t>(runes.size()));
}

bool BoxExtension::IsCheckExcessAll() {
    // Stops at the first box that is too full, so one call opens at most one excess dialog; the
    // order decides which box the player hears of.
    return IsCheckExcessWeapon() || IsCheckExcessArmor() || IsCheckExcessAccessory() || IsCheckExcessRune() ||
           IsCheckExcessItem();
}

bool BoxExtension::IsItemSetCheckExcess(const TableContainer& container, std::uint32_t id) {
    using Ostravins::RewardCategory;
    Ostravins::Master::ItemSetData row;
    // An unknown set counts as no excess.
    if (!container.Find(id, row)) return false;
    const auto categories = row.CategoryValue(container.Sheet<Ostravins::Master::ItemSetData>());
    // The first category alone decides, even if the set holds several kinds. A set with none
    // becomes None and falls to the default.
    switch (categories.empty() ? RewardCategory::None : static_cast<RewardCategory>(categories.front())) {
        case RewardCategory::Weapon: return IsCheckExcessWeapon();
        case RewardCategory::Armor: return IsCheckExcessArmor();
        case RewardCategory::Accessory: return IsCheckExcessAccessory();
        // Materials and consumables share the item box.
        case RewardCategory::Material:
        case RewardCategory::ConsumableItem: return IsCheckExcessItem();
        case RewardCategory::SkillRune: return IsCheckExcessRune();
        default: return false;
    }
}

void BoxExtension::OpneExcess(BoxCategory box, std::uint32_t num) {
    // The first way out leads to the storage screen, the second to this window for the same box.
    CommonUI::Instance()->Dialog()->OpenBoxExcessDialog(
        box, num, engine::Bind(this, [this] { home->ToMyRoomStorageTop(); }),
        engine::Bind(this, [this, box] { Open(box, false, nullptr); }));
}
