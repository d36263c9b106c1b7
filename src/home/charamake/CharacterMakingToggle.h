#pragma once

#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

enum class MsgColorCode : int;

/// One option of a row, with an icon or a text.
class CharacterMakingToggle : public Tavro::CustomBehaviour {
public:
    using IdAction = engine::Callback<void(int id)>;

    void Init(int id, const std::string& msg, IdAction active, IdAction inactive);
    void SetGroup(engine::ToggleGroup* group) { toggle->SetGroup(group); }
    void Select();
    bool IsOn() const { return toggle->IsOn(); }
    void SetSprite(const engine::SpritePtr& sprite, const engine::MaterialPtr& material);
    void SetNativeSize() { icon->SetNativeSize(); }
    void SetOriginalText() { text->SetText(originalMsg); }
    void SetTextColorFormat(MsgColorCode code);
    void SetTextColor(engine::Color color) { text->SetColor(color); }
    void SetImageColor(engine::Color color) { image->SetColor(color); }
    /// Of the frame around what is chosen.
    void SetFrameScale(float scale);
    void OnPointerDown(engine::PointerEvent& event);

private:
    PART(engine::Image, image, ".");
    PART(engine::Toggle, toggle, ".");
    PART(engine::Image, icon);
    PART(engine::Text, text);
    FIELD(std::uint32_t, seRequestId, 0);
    std::string originalMsg;
};

/// A row of options, one of which is chosen. The first one of its template is the model of all.
class CharacterMakingToggleGroup : public Tavro::CustomBehaviour {
public:
    struct SpriteData {
        engine::SpritePtr Sprite;
        engine::MaterialPtr Material;
    };
    struct ToggleObjData {
        std::vector<SpriteData> Sprites;  // for each gender, where it makes a difference
        std::string Text;
    };
    using IdAction = CharacterMakingToggle::IdAction;

    /// Chooses the first one.
    void Setup(std::vector<ToggleObjData> datas, IdAction activeCallback, IdAction inactiveCallback);
    /// An option without such a picture keeps the one it has.
    void SetSpriteByIndex(std::size_t index, bool isNativeSize);
    /// None outside the row.
    CharacterMakingToggle* GetToggle(int index) const;
    int GetToggleCount() const { return static_cast<int>(toggles.size()); }
    void Select(int id);

private:
    PART(engine::ToggleGroup, group, ".");
    PART(engine::LayoutGroup, layout, ".");
    PARTS(CharacterMakingToggle, toggles);
    std::vector<ToggleObjData> imageDatas;
};
