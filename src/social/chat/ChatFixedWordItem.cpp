#include "social/chat/ChatFixedWordItem.h"

#include "ui/FlipButton.h"

REGISTER_COMPONENT(ChatFixedWordItem)

void ChatFixedWordItem::SetCallback(engine::Callback<FixedWordData(int)> getWord,
                                    engine::Callback<void(std::uint32_t, const std::string&)> callback) {
    getWordFunc = std::move(getWord);
    button->Setup(engine::Bind(this, [this, callback = std::move(callback)] { callback(word.id, word.word); }));
}

void ChatFixedWordItem::UpdateItem(int index) {
    LimitedScrollItem::UpdateItem(index);
    if (!Object()->IsActiveSelf()) return;
    word = getWordFunc(index);
    text->SetText(word.word);
    button->SetTint(word.isRecord ? engine::Color{0, 1, 0, 1} : engine::White);
}
