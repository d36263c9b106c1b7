#pragma once

#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

class BattleResultRewardItem;

/// A stamp that falls on its card and shakes it; then a reward shows.
class BattleResultStampObject : public Tavro::CustomBehaviour {
public:
    void OnMade();
    void Stamp(float delay, engine::Action callback);
    void SkipStampAction();
    bool IsSkip() const { return isSkip; }
    engine::SceneObject* StampObject() const { return stamp; }

private:
    PART(engine::SceneObject, root);
    PART(BattleResultRewardItem, item, "root/");
    PART(engine::SceneObject, stamp, "root/");
    PART(engine::Image, stampImage, "stamp");
    FIELD(float, stampScale, 3);
    FIELD(float, stampDuration, 0.2f);
    FIELD(float, shakeDuration, 0.2f);
    FIELD(int, vibrate, 20);
    FIELD(float, strength, 10);
    engine::TweenHandle sequense;
    bool isSkip = false;  // it has fallen
};
