#include "home/charamake/CharacterMakingToggle.h"

#include "gameplay_common/GameMessageUtil.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(CharacterMakingToggle)
REGISTER_COMPONENT(CharacterMakingToggleGroup)

void CharacterMakingToggle::Init(int id, const std::string& msg, IdAction active, IdAction inactive) {
    originalMsg = msg;
    SetOriginalText();
    toggle->OnValueChanged().Clear();
    toggle->OnValueChanged().Add(engine::Bind(this, [=](bool isOn) { (isOn ? active : inactive)(id); }));
}

void CharacterMakingToggle::Select() {
    toggle->SetIsOn(true);
    toggle->Select();
}

void CharacterMakingToggle::SetSprite(const engine::SpritePtr& sprite, const engine::MaterialPtr& material) {
    icon->SetSprite(sprite);
    icon->material = material;
    icon->Object()->SetActive(sprite != nullptr);
}

void CharacterMakingToggle::SetTextColorFormat(MsgColorCode code) {
    text->SetText(GameMessageUtil::FormatColorMessage(code, originalMsg));
}

void CharacterMakingToggle::SetFrameScale(float scale) {
    if (toggle->graphic) toggle->graphic->Object()->SetLocalScale(engine::Vec3(scale));
}

void CharacterMakingToggle::OnPointerDown(engine::PointerEvent&) { Quon::UI::PlayWidgetSound(seRequestId); }

void CharacterMakingToggleGroup::Setup(std::vector<ToggleObjData> datas, IdAction activeCallback,
                                       IdAction inactiveCallback) {
    imageDatas = std::move(datas);
    for (std::size_t i = 0; i < imageDatas.size() && !toggles.empty(); ++i) {
        if (i == toggles.size())
            toggles.push_back(engine::Instantiate(toggles[0].Get(), toggles[0]->Object()->Parent()));
        const int id = static_cast<int>(i);
        toggles[i]->Object()->SetName("toggle" + std::to_string(id));
        toggles[i]->SetGroup(group);
        toggles[i]->Init(id, imageDatas[i].Text, activeCallback, inactiveCallback);
        inactiveCallback(id);
    }
    Select(0);
}

void CharacterMakingToggleGroup::SetSpriteByIndex(std::size_t index, bool isNativeSize) {
    for (std::size_t i = 0; i < std::min(toggles.size(), imageDatas.size()); ++i) {
        if (index >= imageDatas[i].Sprites.size()) continue;
        const SpriteData& data = imageDatas[i].Sprites[index];
        toggles[i]->SetSprite(data.Sprite, data.Material);
        if (isNativeSize && data.Sprite) toggles[i]->SetNativeSize();
    }
}

CharacterMakingToggle* CharacterMakingToggleGroup::GetToggle(int index) const {
    return index >= 0 && index < GetToggleCount() ? toggles[static_cast<std::size_t>(index)].Get() : nullptr;
}

void CharacterMakingToggleGroup::Select(int id) {
    if (CharacterMakingToggle* toggle = GetToggle(id)) toggle->Select();
}
