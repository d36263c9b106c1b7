#pragma once

#include "framework/CustomBehaviour.h"

class ChangeSpriteImage;
enum class UILayer_MaskType : int { None, Alpha0, Alpha40, Alpha60 };

/// One layer of screens, with a mask below them that dims the layers behind and keeps touches off them.
class UILayer : public Tavro::CustomBehaviour {
public:
    using MaskType = UILayer_MaskType;

    void Init() { SetMaskType(MaskType::None, false); }
    void SetMaskType(MaskType type, bool isTween);
    void StartBlackMaskFade(float end);
    void SetBlackMaskAlpha(float alpha);
    engine::SceneObject* UIRoot() const { return uiRoot; }

private:
    PART(ChangeSpriteImage, blackMask);
    PART(engine::SceneObject, uiRoot);
};
