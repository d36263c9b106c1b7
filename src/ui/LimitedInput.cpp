#include "ui/LimitedInput.h"

#include "engine/Shown.h"
#include "engine/Strings.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "ui/FlipButton.h"

void LimitInput(engine::InputField* field, int characterLimit, engine::Callback<void(const std::string&)> onEnd) {
    constexpr int Spare = 8;  // UTF-16 units
    field->characterLimit = characterLimit + Spare;
    field->validator = engine::Bind(field, &Ostravins::OstravinsSystemUtil::ValidateInput);
    field->OnEndEdit.Clear();
    field->OnEndEdit.Add(engine::Bind(field, [characterLimit, onEnd = std::move(onEnd)](const std::string& text) {
        onEnd(characterLimit > 0 ? engine::Utf16Part(text, 0, static_cast<std::size_t>(characterLimit)) : text);
    }));
}

void LetReadWhatIsLeft(const engine::InputField& field, const std::string& rest, const FlipButton& decide) {
    if (rest != field.GetText() && decide.IsTouching()) engine::DropClick();
}
