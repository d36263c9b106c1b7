#pragma once

#include <string>

#include "battle/hud/messages/BattleInstanceMessageController.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"

class ChangeSpriteImage;

/// One notice on its way across the screen.
class BattleInstanceMessageObj : public Tavro::CustomBehaviour {
public:
    using MsgType = BattleInstanceMessageController::MsgType;
    static constexpr float OffsetWidth = 200, MarginHeight = 5;

    virtual ~BattleInstanceMessageObj() = default;
    virtual void Init() { SetType(MsgType::Default); }
    /// In from the right, a pause, and out to the left. `getOutCallback` tells that the next one may come.
    void EmitMessage(const std::string& message, float slideTime, float viewTime, float screenWidth,
                     engine::Action getOutCallback, engine::Action endCallback, bool fixBgSize);
    /// Ends the trip where it stands; nobody is called.
    void EndSequence() { engine::Stop(sequese); }
    PROPERTY(MsgType, Type, MsgType::Default)

private:
    PART(engine::Canvas, canvas, ".");
    PART(engine::Image, bgRect);
    PART(engine::Text, text);
    engine::TweenHandle sequese;
};

class BattleInstanceSkillObj : public BattleInstanceMessageObj {
public:
    void Init() override { SetType(MsgType::Skill); }
    ChangeSpriteImage* SkillIcon() const { return skillIcon; }

private:
    PART(ChangeSpriteImage, skillIcon);
};

class BattleInstanceJobObj : public BattleInstanceMessageObj {
public:
    void Init() override { SetType(MsgType::Job); }
    engine::Image* JobIcon() const { return jobIcon; }

private:
    PART(engine::Image, jobIcon);
};
