#pragma once

#include <memory>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleAnim;
class SpriteScriptableObject;

/// The name of a boss while it makes its entrance.
class BattleBossStagingName : public Tavro::CustomBehaviour {
public:
    /// Names of sprites; without an info text none shows.
    void SetObject(const std::shared_ptr<SpriteScriptableObject>& atlas, const std::string& info,
                   const std::string& name);
    void StartAnim();

private:
    PART(BattleAnim, battleAnim);
    PART(engine::Image, infoImage, "battleAnim/");
    PART(engine::Image, nameImage, "battleAnim/");
};
