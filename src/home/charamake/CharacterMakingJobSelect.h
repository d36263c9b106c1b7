#pragma once

#include <string>
#include <vector>

#include "engine/Tween.h"
#include "framework/CustomBehaviour.h"
#include "ui/FlickButton.h"
#include "ui/FlipButton.h"

class PageIndexer;

/// Tells a swipe to the right from one to the left.
class CharacterMakingFlickSelecter : public FlickButton {
public:
    void SetAction(engine::Action rightFlick, engine::Action leftFlick) {
        onRightFlick = std::move(rightFlick);
        onLeftFlick = std::move(leftFlick);
    }
    void OnUIEvent(const Quon::UI::UIEvent& ev) override;

private:
    engine::Action onRightFlick, onLeftFlick;
};

/// Turns the player's jobs, one at a time.
class CharacterMakingJobSelect : public Tavro::CustomBehaviour {
public:
    static constexpr std::uint32_t changeJobSeReqId = 1100060;

    struct JobData {
        std::uint32_t jobId = 0;
        std::string name, desc;
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
    };

    void Setup(std::vector<JobData> jobs);
    void SetOkButtonAction(engine::Action action);
    /// 0 without any job.
    std::uint32_t GetChoiseJobId() const { return jobDatas.empty() ? 0 : jobDatas[curIndex].jobId; }
    bool IsTweening() const { return curIncr != 0; }
    /// One further or back, around the end; not while the last change still moves.
    void OnChangeJob(int incr);
    /// Also on the way back: the dots are to tell once more that there are others.
    void OnEnabled() { Show(); }

private:
    void Show();
    /// The picture slides and all of it fades.
    void Slide(float from, float to, float alpha, engine::Ease ease, engine::Action end);

    PART(CharacterMakingFlickSelecter, flickSelecter);
    PART(engine::CanvasGroup, view);
    PART(engine::Image, jobImage, "view/");
    PART(engine::Text, nameText, "view/");
    PART(engine::Text, descText, "view/");
    PART(PageIndexer, indexer);
    PART(FlipButton, leftButton);
    PART(FlipButton, rightButton);
    PART(engine::Text, cautionText);
    PART(FlipButton, okButton);
    std::vector<JobData> jobDatas;
    std::size_t curIndex = 0;
    int curIncr = 0;
};
