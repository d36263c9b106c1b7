/*
 * Fills one draw button from its data and keeps its speech balloon swinging. Setup looks up what
 * the player owns, in tickets or in crystals, and stores the amount in posCnt, which a press later
 * hands to the callback together with the index. A ticket button hides itself when the tickets
 * don't suffice, while a crystal button stays and shows its price in red. UpdateLogic has to be
 * called regularly, since it stops the balloon during a touch and starts it again afterwards.
 */
#include "home/shop/gacha/GachaExecuteButton.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/shop/gacha/GachaDataMng.h"
#include "home/town/HomeShare.h"
#include "ui/ChangeUIController.h"
#include "ui/FlipButton.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("UI/Home/GachaExecuteButton", GachaExecuteButton)

using Ostravins::IconCategory;
using Ostravins::OstravinsSystemUtil;

namespace {
constexpr const char *ButtonTextNameFormat = "kx_gacha_text_{0:D3}",
                     *SpeechBalloonNameFormat = "kx_gacha_fukidashi_{0:D3}";
constexpr float balloonRise = 5, balloonTime = 1;

void ShowSprite(const SceneHome* home, engine::Image* image, const std::string& name) {
    HomeShare::Icons(*home, HomeShare::IconType::GachaBannerUI)
        ->GetSpriteAndMaterial(name, image->sprite, image->material);
    // The native size comes from the sprite, so this has to follow the assignment above.
    image->SetNativeSize();
}
}  // namespace

void GachaExecuteButton::Setup(SceneHome* home, int index, const Ostravins::GachaExecuteButtonData& data,
                               PressAction btnCallback) {
    dataIndex = index;
    // An earlier Setup may have hidden this button for want of tickets, so it is shown again
    // before the price is checked.
    Object()->SetActive(true);
    // The lambda reads dataIndex and posCnt at the press, not now, so it sees the amount that
    // ShowCrystals or ShowTicket stores below.
    button->Setup(engine::Bind(this, [this, btnCallback] { btnCallback(dataIndex, posCnt); }));
    if (data.RequireTicketID == 0) {
        ShowCrystals(home, data);
    } else if (!ShowTicket(home, data)) {
        // The owner counts the visible buttons after Setup, so hiding here also takes this one out
        // of the count.
        Object()->SetActive(false);
        return;
    }
    ShowSprite(home, btnTextImg, engine::FormatText(ButtonTextNameFormat, data.ExecuteCount));
    gachaType = data.GachaType;
    // A balloon in mid-swing is left alone; one at rest goes to the place for this gachaType, from
    // which the next swing starts.
    if (!tween.IsPlaying()) spchBlnMvCtrl->MovePosition(gachaType, 0, engine::Ease::Linear);
    speechBalloon->SetActive(!data.SpeechBalloonMessage.empty());
    if (speechBalloon->IsActiveSelf()) {
        ShowSprite(home, speechBalloonImage, engine::FormatText(SpeechBalloonNameFormat, data.SpeechBalloonColorId));
        speechText->SetText(data.SpeechBalloonMessage);
        StartSpeechBalloonTween();
    }
    OstravinsSystemUtil::SetButtonEnabled(*button, data.IsEnable);
}

// Returns false when the player owns fewer tickets than one draw needs: with 9 owned and 10 needed
// the button hides. An item missing from the list counts as 0.
bool GachaExecuteButton::ShowTicket(SceneHome* home, const Ostravins::GachaExecuteButtonData& data) {
    engine::List<Ostravins::WebApi::Container::Item> items{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetItems(items);
    const auto ticket = std::ranges::find(items, data.RequireTicketID, &Ostravins::WebApi::Container::Item::iID);
    posCnt = ticket == items.end() ? 0 : ticket->num;
    if (posCnt < data.NeedCount) return false;
    OstravinsSystemUtil::GetIcon(
        home, IconCategory::SpecialItem, data.RequireTicketID, itemIcon->sprite, itemIcon->material);
    costText->SetText(MessageText("Msg_Gacha_10000600", posCnt));
    return true;
}

void GachaExecuteButton::ShowCrystals(SceneHome* home, const Ostravins::GachaExecuteButtonData& data) {
    Ostravins::WebApi::Container::Gem gems;
    Ostravins::Database::ClientDatabase::MyAccount()->GetGem(gems);
    posCnt = gems.Total();
    OstravinsSystemUtil::GetIcon(home, IconCategory::Gem, 0, itemIcon->sprite, itemIcon->material);
    const std::string cost = MessageText("Msg_Gacha_10000700", data.NeedCount);
    // Too few crystals don't hide the button: the press still reports posCnt, and the receiver
    // compares it with the price again.
    costText->SetText(posCnt < data.NeedCount ? GameMessageUtil::FormatColorMessage(MsgColorCode::Red, cost) : cost);
}

void GachaExecuteButton::Resize(ResizeIndex index) {
    const auto at = static_cast<std::size_t>(index);
    // An index without a width leaves the button as it is.
    if (at >= widthValues.size()) return;
    thisRect->SetSize({widthValues[at], thisRect->Size().y});
    // Each background part takes half the width: 150 for a button of 300, 100 for one of 200.
    for (const auto& rect : bgImgRects) rect->SetSize({widthValues[at] / 2, rect->Size().y});
    const float scale = index == ResizeIndex::Normal ? 1 : 0.8f;
    speechBalloon->SetLocalScale({scale, scale, scale});
}

void GachaExecuteButton::StartSpeechBalloonTween() {
    // The resting place is read from the balloon itself. A second start in mid-swing would take a
    // raised position for it, and the balloon would climb with every call.
    if (tween.IsPlaying()) return;
    const engine::Vec3 rest = speechBalloon->LocalPosition();
    // Goes up and back without end: from y 20 to 25 in one second, then down to 20 again.
    tween = engine::Play(engine::Move(speechBalloon, {rest.x, rest.y + balloonRise, rest.z}, balloonTime)
                             .Repeat(-1, engine::Loop::Yoyo));
}

void GachaExecuteButton::EndSpeechBalloonTween() {
    engine::Stop(tween);
    // The tween may stop anywhere on its way, so the balloon is put back; the next start reads its
    // resting place from there.
    spchBlnMvCtrl->MovePosition(gachaType, 0, engine::Ease::Linear);
}

void GachaExecuteButton::UpdateLogic() {
    if (!speechBalloon->IsActive()) return;
    // The balloon stands still while the button is touched or not online. Both branches may run on
    // every call, as each checks whether the tween is playing.
    if (!button->IsOnline() || button->IsTouching()) {
        if (tween.IsPlaying()) EndSpeechBalloonTween();
    } else {
        StartSpeechBalloonTween();
    }
}
