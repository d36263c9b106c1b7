/*
 * Declares a dialog with two answers, whose texts and icons sit in a bottom row, an optional top
 * row and an optional warning line. A caller picks one layout with SetSingle or SetDouble and sets
 * the answers with SetButtonCallback; neither touches what the other sets, so their order is free.
 * The constants give each layout its background, its effect and the place of its text frame.
 */
#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class FlipButton;

/// Asks whether to buy something, with one or two rows of prices.
class ShopDialog : public Tavro::CustomBehaviour {
public:
    void SetButtonCallback(const std::string& ok, engine::Action okCallback, const std::string& cansel,
                           engine::Action canselCallback);
    void SetSingle(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                   const std::string& btLeft, const std::string& btRight, engine::SpritePtr sprite,
                   engine::MaterialPtr mat);
    // The bt values fill the bottom row and the tp values the top one; both icons get the same
    // material.
    void SetDouble(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                   const std::string& btLeft, const std::string& btRight, engine::SpritePtr btSprite,
                   const std::string& tpTitle, const std::string& tpLeft, const std::string& tpRight,
                   engine::SpritePtr tpSprite, engine::MaterialPtr mat);
    void SetDouble(const std::string& titleMsg, const std::string& wordMsg, const std::string& btTitle,
                   const std::string& btLeft, const std::string& btRight, engine::SpritePtr btSprite,
                   const std::string& tpTitle, const std::string& tpLeft, const std::string& tpRight,
                   engine::SpritePtr tpSprite, engine::MaterialPtr mat, const std::string& warningMsg);
    // Runs the cancel callback of the latest SetButtonCallback, so that call has to come first.
    void OnBackKey();

private:
    using Vec2 = engine::Vec2;
    static constexpr Vec2 framePos{0, 220}, frameWarningPos{0, 310};
    static constexpr Vec2 singleBgSize{640, 560}, singleEffectSize{614.8f, 292.2f};
    // A second row adds 102 to both heights: 560 becomes 662 and 292.2 becomes 394.2.
    static constexpr Vec2 DoubleBgSize{640, 662}, DoubleEffectSize{614.8f, 394.2f};
    // The warning adds 88 to the background but 80.8 to the effect, so the two do not grow in step
    // here.
    static constexpr Vec2 DoubleWarningBgSize{640, 750}, DoubleWarningEffectSize{614.8f, 475};
    void SetFrame(Vec2 bgSize, Vec2 effectSize, Vec2 position);

    PART(engine::Image, bg);
    PART(engine::Image, bgEffect, "bg/effects/");
    PART(engine::LayoutGroup, frameRect, "bg/");
    PART(engine::Text, title, "frameRect/");
    PART(engine::Text, word, "frameRect/");
    PART(engine::LayoutGroup, topRow, "frameRect/");
    PART(engine::Text, topTitle, "topRow/");
    PART(engine::Image, topIcon, "topRow/");
    PART(engine::Text, topLeftText, "topRow/");
    PART(engine::Text, topRightText, "topRow/");
    PART(engine::LayoutGroup, bottomRow, "frameRect/");
    PART(engine::Text, bottomTitle, "bottomRow/");
    PART(engine::Image, bottomIcon, "bottomRow/");
    PART(engine::Text, bottomLeftText, "bottomRow/");
    PART(engine::Text, bottomRightText, "bottomRow/");
    PART(engine::Text, warning, "frameRect/");
    PART(engine::LayoutGroup, buttons, "bg/");
    PART(FlipButton, cansel, "buttons/");
    PART(FlipButton, ok, "buttons/");

    engine::Action cancelCacheCallback;
};
