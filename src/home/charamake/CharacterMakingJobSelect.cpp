/*
 * Shows one job at a time and changes it by button or swipe. Each change runs through OnChangeJob:
 * the old job slides out, Show puts in the new one while it is faded out, and that slides in from
 * the other side. curIncr is non-zero during all of this and keeps further changes out.
 */
#include "home/charamake/CharacterMakingJobSelect.h"

#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"
#include "ui/PageIndexer.h"
#include "ui/WidgetSound.h"

REGISTER_COMPONENT(CharacterMakingFlickSelecter)
REGISTER_COMPONENT(CharacterMakingJobSelect)

namespace {
constexpr float TweenDuration = 0.2f, Aside = 100;
}

void CharacterMakingFlickSelecter::OnUIEvent(const Quon::UI::UIEvent& ev) {
    // No sideways speed at all counts as right; events other than a flick end here.
    if (const auto* flick = dynamic_cast<const Quon::UI::UIEventFlick*>(&ev))
        (flick->Velocity.x >= 0 ? onRightFlick : onLeftFlick)();
}

void CharacterMakingJobSelect::Setup(std::vector<JobData> jobs) {
    jobDatas = std::move(jobs);
    curIndex = 0;
    const auto change = [this](int incr) { return engine::Bind(this, [this, incr] { OnChangeJob(incr); }); };
    // The picture follows the finger: a swipe to the right brings the job before, while the right
    // button brings the next.
    flickSelecter->SetAction(change(-1), change(1));
    rightButton->Setup(change(1));
    leftButton->Setup(change(-1));
    indexer->Init();
    indexer->Setup(static_cast<int>(jobDatas.size()));
    cautionText->SetText(MessageText("Msg_CharacterMake_10001000"));
    okButton->SetButtonText(MessageText("Msg_Public_10013800"));
    Show();
}

void CharacterMakingJobSelect::SetOkButtonAction(engine::Action action) {
    okButton->Setup(engine::Bind(this, [action] { action(); }));
}

void CharacterMakingJobSelect::Show() {
    // OnEnabled may come before Setup has given any jobs.
    if (jobDatas.empty()) return;
    const JobData& job = jobDatas[curIndex];
    jobImage->SetSprite(job.sprite);
    jobImage->material = job.material;
    nameText->SetText(job.name);
    descText->SetText(job.desc);
    indexer->ActivateIndex(static_cast<int>(curIndex));
}

void CharacterMakingJobSelect::OnChangeJob(int incr) {
    if (IsTweening() || jobDatas.empty()) return;
    Quon::UI::PlayWidgetSound(changeJobSeReqId);
    const std::size_t count = jobDatas.size();
    // The count is added first so that a step back from 0 does not end below it: of 3 jobs, (0 + 3
    // - 1) % 3 is 2.
    curIndex = (curIndex + count + static_cast<std::size_t>(incr)) % count;
    curIncr = incr;
    const float out = incr < 0 ? Aside : -Aside;
    Slide(0, out, 0, engine::Ease::InQuad, engine::Bind(this, [this, out] {
              Show();
              Slide(-out, 0, 1, engine::Ease::OutQuad, engine::Bind(this, [this] { curIncr = 0; }));
          }));
}

void CharacterMakingJobSelect::Slide(float from, float to, float alpha, engine::Ease ease, engine::Action end) {
    engine::SceneObject* image = jobImage->Object();
    const float height = image->AnchoredPosition().y;
    image->SetAnchoredPosition({from, height});
    engine::Play(engine::MoveAnchored(image, {to, height}, TweenDuration).SetEase(ease));
    // Only the fade carries the end, so it runs once; both tweens last equally long.
    engine::Play(engine::Fade(view, alpha, TweenDuration).SetEase(ease).OnComplete(std::move(end)));
}
