#include "ui/Tab.h"

#include "ui/BaseToggle.h"

void Tab::Setup(BaseToggle& tab, engine::ToggleGroup* group, const std::string& text, bool isOn,
                engine::Action onSelect) {
    tab.SetText(text);
    tab.SetGroup(group);
    tab.SetIsEnableColor(true);
    tab.SetCallback(nullptr);  // what is set here is no news
    tab.SetIsOn(isOn);
    tab.SetToggleEnable(isOn);
    tab.SetCallback(engine::Bind(&tab, [onSelect](int, bool isNowOn) {
        if (isNowOn) onSelect();
    }));
}
