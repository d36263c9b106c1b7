/*
 * Shows what a draw costs and what the player owns, and runs an action once he has answered. The
 * calls go in the order Init, Setup, Open: Setup uses the ticket name that Init stores, and Open
 * passes on the cancel action that Setup makes. Both answers close the window first and act when
 * it has closed.
 */
#include "home/shop/gacha/HomeGachaConfirmPopup.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "ui/FlipButton.h"
#include "ui/InputMask.h"

REGISTER_TEMPLATE("UI/Home/HomeGachaConfirmPopup", HomeGachaConfirmPopup)

void HomeGachaConfirmPopup::Open(engine::Action callback) {
    // The window gets the cancel action here, so a Setup after Open would come too late for it.
    window.OpenOver(Object(), dialog, cancel, std::move(callback));
}

void HomeGachaConfirmPopup::Close(engine::Action callback) { window.Close(std::move(callback)); }

void HomeGachaConfirmPopup::Init(engine::SpritePtr crystalSprite, engine::MaterialPtr crystalMaterial,
                                 engine::SpritePtr ticketSprite, engine::MaterialPtr ticketMaterial,
                                 const std::string& nameOfTicket) {
    crystal->sprite = std::move(crystalSprite);
    crystal->material = std::move(crystalMaterial);
    ticket->sprite = std::move(ticketSprite);
    ticket->material = std::move(ticketMaterial);
    ticketName = nameOfTicket;
    okButton->SetButtonText(MessageText("Msg_Gacha_10001200"));
    cancelButton->SetButtonText(MessageText("Msg_Public_10002500"));
}

void HomeGachaConfirmPopup::Setup(const std::string& gachaName, std::uint32_t times, std::uint32_t possession,
                                  std::uint32_t cost, bool isCrystal, engine::Action okAction,
                                  engine::Action cancelAction) {
    title->SetText(gachaName);
    // One of the two images shows, so the sprite for the other currency may be null.
    crystal->Object()->SetActive(isCrystal);
    ticket->Object()->SetActive(!isCrystal);
    posText->SetText(MessageText(isCrystal ? "Msg_Temple_10000202" : "Msg_Guild_10005300"));
    posCount->SetText(GameMessageUtil::GetDigitSeparator(possession));
    // The two messages take their arguments in different orders: the ticket's begins with the
    // ticket name, the crystals' with the cost.
    confirmText->SetText(isCrystal ? MessageText("Msg_Gacha_10001100", cost, gachaName, times)
                                   : MessageText("Msg_Gacha_10001300", ticketName, cost, gachaName, times));
    const auto closeThen = [this](engine::Action action) {
        return engine::Bind(this, [this, action] {
            // The first press starts the closing, and a second press during it ends here;
            // otherwise one confirmation could pay for two draws.
            if (!IsOpen()) return;
            // Nobody leaves between his word and the draw.
            const auto lock = std::make_shared<InputMask::Lock>(InputMask::LockType::NoneImage);
            // The closing callback shares ownership of the lock, which therefore outlives this
            // press. It is released after the action, so that an action which takes a lock of its
            // own leaves no gap between the two.
            Close(engine::Bind(this, [action, lock] {
                action();
                lock->Release();
            }));
        });
    };
    okButton->Setup(closeThen(std::move(okAction)));
    const auto cancelled = closeThen(std::move(cancelAction));
    cancelButton->Setup(cancelled);
    // The window's own way to cancel does the same as the button, with the same guard against a
    // second press.
    cancel = cancelled;
}
