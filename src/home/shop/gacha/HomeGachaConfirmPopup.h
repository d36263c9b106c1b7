/*
 * Declares the window that stands between a draw button and the payment. Its owner makes it once
 * and refills it for each draw with Init and Setup before Open.
 */
#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "ui/ScalingWindow.h"

class FlipButton;

/// Asks before a draw is paid.
class HomeGachaConfirmPopup : public Tavro::CustomBehaviour {
public:
    virtual void Open(engine::Action callback);
    virtual void Close(engine::Action callback);
    bool IsOpen() const { return window.IsOpen(); }

    // Sprites and materials of both currencies are passed, but Setup shows one of them; the ticket
    // name matters for a ticket draw alone.
    void Init(engine::SpritePtr crystalSprite, engine::MaterialPtr crystalMaterial, engine::SpritePtr ticketSprite,
              engine::MaterialPtr ticketMaterial, const std::string& nameOfTicket);
    /// Only the first press of an opening counts. The actions run once the window is gone.
    void Setup(const std::string& gachaName, std::uint32_t times, std::uint32_t possession, std::uint32_t cost,
               bool isCrystal, engine::Action okAction, engine::Action cancelAction);

private:
    PART(engine::SceneObject, dialog);
    PART(engine::Text, title, "dialog/");
    PART(engine::Image, crystal, "dialog/");
    PART(engine::Image, ticket, "dialog/");
    PART(engine::Text, posText, "dialog/");
    PART(engine::Text, posCount, "dialog/");
    PART(engine::Text, confirmText, "dialog/");
    PART(FlipButton, okButton, "dialog/");
    PART(FlipButton, cancelButton, "dialog/");
    // Kept from Init for the confirmation text in Setup.
    std::string ticketName;
    ScalingWindow window;
    // Made by Setup and handed to the window by Open.
    engine::Action cancel;
};
