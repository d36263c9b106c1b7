#pragma once

#include <string>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"

/// Plays a state of an animator or a clip, and passes on what the clip tells.
class ResultAnim : public Tavro::CustomBehaviour {
public:
    void StartAnim(bool deactiveOnFinished);
    /// From a part of the length, 0 to 1, when a clip plays already.
    void StartAnimNomarizedTime(float time, bool deactiveOnFinished);
    /// To the end of the clip that plays; its events still come.
    void Skip();
    /// Only of a clip that one of the last two calls found playing.
    bool IsFinish() const;

    void SetSeCallback(engine::Action callback) { onSeCallback = std::move(callback); }
    void SetNextCallback(engine::Action callback) { toNextCallback = std::move(callback); }
    void SetFinishCallback(engine::Action callback) { toFinishCallback = std::move(callback); }

    void OnSE() { onSeCallback(); }
    void OnNext() { toNextCallback(); }
    void OnFinish();
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::Animator, animator, ".", engine::Optional);
    PART(engine::ClipPlayer, myAnimation, ".");
    FIELD(std::string, startAnimation);  // the animator's state
    engine::Action onSeCallback, toNextCallback, toFinishCallback;
    bool deactiveOnFinished = false, hasClip = false;
};

/// Words that fly in.
class TitleAnim : public ResultAnim {
    PART(engine::Text, words);
};

/// A light that comes and goes for ever.
class LightAnim : public ResultAnim {
public:
    /// Several that began together would blink as one.
    void StartAnywhere();
    void OnFrame();

private:
    PART(engine::Image, light);
    PART(engine::CanvasGroup, group, ".");
    PART(engine::ClipPlayer, clip, ".");
};

/// An arrow that bobs sideways for ever.
class ArrowAnim : public Tavro::CustomBehaviour {
public:
    enum class Direction : int { Left, Right };
    void StartArrowTween();
    void OnMade() { originPos = Object()->AnchoredPosition(); }
    void OnStart() { StartArrowTween(); }
    void OnDestroy() { engine::Stop(tweener); }

private:
    FIELD(Direction, direction, Direction::Left);
    engine::Vec2 originPos{0, 0};
    engine::TweenHandle tweener;
};

/// An icon with one clip.
class IconSetAnim : public Tavro::CustomBehaviour {
public:
    bool IsFinish() const { return isFinish; }
    engine::Image* GetIcon() const { return icon; }
    void SetIcon(engine::SpritePtr sprite, engine::MaterialPtr material, bool isNativeSize);
    void StartAnim();
    void OnFinish() { isFinish = true; }
    void OnClipEvent(const engine::ClipEvent& event);

private:
    PART(engine::ClipPlayer, myAnimation, ".");
    PART(engine::Image, icon);
    bool isFinish = false;
};

/// A text that appears letter by letter. Its owner steps it.
class SinglyApperedText : public Tavro::CustomBehaviour {
public:
    void Init(std::string message);
    void UpdateLogic(float timedelta);
    bool IsFinish() const { return isFinish; }

private:
    PART(engine::Text, text, ".");
    FIELD(float, apperedTime, 0.05f);  // seconds a letter
    std::string msg;
    int length = 0, nowCount = 0;  // UTF-16 units
    float time = 0;
    bool isFinish = false;
};
