#pragma once

#include <cstdint>
#include <string>

#include "ui/LimitedScrollItem.h"

class FlipButton;

/// A phrase that can be said with one tap; those said lately are green.
class ChatFixedWordItem : public LimitedScrollItem {
public:
    struct FixedWordData {
        std::uint32_t id = 0;
        std::string word;
        bool isRecord = false;
    };
    void SetCallback(engine::Callback<FixedWordData(int)> getWord,
                     engine::Callback<void(std::uint32_t id, const std::string& text)> callback);
    void UpdateItem(int index) override;

private:
    PART(FlipButton, button, ".");
    PART(engine::Text, text);
    FixedWordData word;
    engine::Callback<FixedWordData(int)> getWordFunc;
};
