#include "battle/result/BattleResultStampObject.h"

#include "battle/result/BattleResultRewardItem.h"
#include "gameplay_common/ShakeAnchored.h"

REGISTER_COMPONENT(BattleResultStampObject)

void BattleResultStampObject::OnMade() {
    stamp->SetLocalScale({stampScale, stampScale, stampScale});
    stamp->SetActive(false);
}

void BattleResultStampObject::Stamp(float delay, engine::Action callback) {
    isSkip = false;
    stamp->SetActive(true);
    sequense = engine::Play(
        engine::Sequence()
            .Append(engine::Scale(stamp, {1, 1, 1}, stampDuration).SetEase(engine::Ease::InCubic).Delay(delay))
            .Append(ShakeAnchored(root, root->AnchoredPosition(), strength, shakeDuration, vibrate, 90))
            .OnComplete(engine::Bind(this, [this, callback] {
                stamp->SetLocalScale({1, 1, 1});
                isSkip = true;
                callback();
                if (item) item->Object()->SetActive(true);
            })));
}

void BattleResultStampObject::SkipStampAction() {
    if (!isSkip) engine::Complete(sequense);
}
