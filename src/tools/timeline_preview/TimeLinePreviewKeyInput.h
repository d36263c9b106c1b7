#pragma once

#include <cstdint>

#include "engine/Input.h"

/// The tool's shortcuts: a key counts once, when it is first seen held.
class TimeLinePreviewKeyInput {
public:
    enum class Key : int { R, T, F, G };  // play or pause, one frame; the others are free

    void KeyDownCheck() {
        keyDownFlg = 0;
        KeyCheck(engine::Key::R, Key::R);
        KeyCheck(engine::Key::T, Key::T);
        KeyCheck(engine::Key::F, Key::F);
        KeyCheck(engine::Key::G, Key::G);
    }
    void KeyCheck(engine::Key keyCode, Key key) {
        const std::uint32_t bit = Bit(key);
        if (!engine::Input::KeyDown(keyCode)) {
            keyHoldFlg &= ~bit;
            return;
        }
        keyDownFlg |= bit & ~keyHoldFlg;
        keyHoldFlg |= bit;
    }
    bool GetKeyDown(Key key) const { return keyDownFlg & Bit(key); }

private:
    static std::uint32_t Bit(Key key) { return 1u << static_cast<int>(key); }
    std::uint32_t keyDownFlg = 0, keyHoldFlg = 0;
};
