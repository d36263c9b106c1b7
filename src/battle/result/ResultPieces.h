#pragma once

#include "battle/result/BattleResultPage.h"
#include "engine/Tween.h"

class BattleResultRewardItem;
class ResultAnim;
namespace engine {
class Template;
}
namespace Ostravins::WebApi::Container {
struct ResultRewardBonusNum;
}

/// A piece of a result page that comes in after a while. Its page opens the pieces one after another, and skips them
/// all when the player taps.
class ResultBaseObj : public Tavro::CustomBehaviour {
public:
    virtual ~ResultBaseObj() = default;
    void Open(double delay, engine::Action callback, engine::Action startCallback = nullptr);
    /// To the end at once; the callback comes as well.
    virtual void SkipAction();
    bool IsSkip() const { return isSkip; }

protected:
    virtual engine::TweenHandle Begin(double delay) = 0;
    void Finish();

    engine::TweenHandle opening;
    bool isSkip = false;  // it has come in

private:
    engine::Action callback;
};

/// Is simply there.
class ResultDispObj : public ResultBaseObj {
    engine::TweenHandle Begin(double delay) override;
};

/// Grows from nothing.
class ResultScaleingObj : public ResultBaseObj {
    engine::TweenHandle Begin(double delay) override;
    FIELD(engine::Ease, ease, engine::Ease::Linear);
    FIELD(float, duration, 0.2f);
};

/// Slides in from the right.
class ResultSlideObj : public ResultBaseObj {
    engine::TweenHandle Begin(double delay) override;
    FIELD(engine::Ease, ease, engine::Ease::Linear);
    FIELD(float, duration, 0.1f);
};

/// A chest that opens: out comes a reward, which goes on shining.
class ResultTresureObj : public ResultBaseObj {
public:
    void SetReward(const Ostravins::WebApi::Container::ResultRewardBonusNum& reward, BattleResultRewardPanel& panel,
                   const engine::Template* rewardItem, const engine::Template* itemIcon, const engine::Template* shine);
    void SkipAction() override;
    void ShineStop();

private:
    engine::TweenHandle Begin(double delay) override;
    ResultAnim* Chest() const { return isRare ? rareTresureAnim : tresureAnim; }
    void PopIcon();

    PART(engine::Text, hint);  // how it is won
    PART(ResultAnim, tresureAnim);
    PART(ResultAnim, rareTresureAnim);
    PART(engine::SceneObject, effectRoot);
    PART(engine::SceneObject, iconRoot);
    engine::Ref<ResultAnim> shineAnim;
    engine::Ref<BattleResultRewardItem> item;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
    bool isRare = false, isPopped = false;
};
