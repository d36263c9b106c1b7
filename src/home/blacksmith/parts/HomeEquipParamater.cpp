#include "home/blacksmith/parts/HomeEquipParamater.h"

#include <algorithm>
#include <cmath>

#include "engine/Strings.h"

REGISTER_TEMPLATE("UI/Home/HomeEquipParamater", HomeEquipParamater)
REGISTER_TEMPLATE("UI/Home/HomeBlacksmithEquipmentParamater", HomeBlacksmithEquipmentParamater)

void HomeEquipParamater::SetWidth(engine::SceneObject* rect, int value) const {
    const float part = max == 0 ? 1 : static_cast<float>(value) / static_cast<float>(max);
    rect->SetSizeDelta({part * static_cast<float>(maxSize), bar ? bar->SizeDelta().y : rect->SizeDelta().y});
}

void HomeEquipParamater::Setup(int nowValue, int nextValue, int maxValue, const std::string& numberFormat) {
    now = nowValue, next = nextValue, max = maxValue;
    format = numberFormat;
    sub = std::max(next - now, 0);
    nowParamater->SetText(engine::FormatText(format, now));
    if (bar) SetWidth(bar, now);
    const bool isMore = sub > 0;
    if (addArrow) addArrow->Object()->SetActive(isMore);
    if (addParmater) addParmater->Object()->SetActive(isMore);
    if (isMore) addParmater->SetText("+" + engine::FormatText(format, sub));
    if (addBar) isMore ? SetWidth(addBar, next) : addBar->SetSizeDelta({0, addBar->SizeDelta().y});
}

engine::Tween HomeEquipParamater::Roll(int& value, int to, engine::Text* text, const char* sign) {
    return engine::Count(
        this, [&value] { return static_cast<float>(value); },
        [this, &value, sign, text = engine::Ref(text)](float number) {
            value = static_cast<int>(std::lround(number));
            if (text) text->SetText(sign + engine::FormatText(format, value));
        },
        static_cast<float>(to), 1);
}

void HomeEquipParamater::RollupNumberEffect(float time) {
    if (sub < 1) return;
    engine::Play(Roll(now, next, nowParamater, ""));
    engine::Play(Roll(sub, 0, addParmater, "+").OnComplete(engine::Bind(this, [this] {
        addParmater->SetText("");
        if (addArrow) addArrow->Object()->SetActive(false);
    })));
    if (!addBar) return;
    const engine::Vec2 size = addBar->SizeDelta();
    SetWidth(addBar, next);
    const engine::Vec2 full = addBar->SizeDelta();
    addBar->SetSizeDelta(size);
    engine::Play(engine::Resize(addBar, full, time));
}

void HomeBlacksmithEquipmentParamater::SetParamater(const std::string& name, int now, int next,
                                                    const std::string& format) {
    if (paramName) paramName->SetText(name);
    if (nowParamater) nowParamater->SetText(engine::FormatText(format, now));
    if (nextParmater) nextParmater->SetText(engine::FormatText(format, next));
}
