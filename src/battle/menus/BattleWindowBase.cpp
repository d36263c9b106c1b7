#include "battle/menus/BattleWindowBase.h"

#include "app/UserDataContainer.h"
#include "battle/scene/BattleSceneManager.h"
#include "masterdata/Keywords.h"
#include "story/tutorial/TutorialManager.h"
#include "ui/FlipButton.h"

void BattleWindowBase::Init(BattleSceneManager& hub) {
    bsm = &hub;
    Object()->SetActive(false);
    if (closeBtn) {
        closeBtn->Setup(engine::Bind(this, [this] { Close(false); }));
        closeBtn->SetClickSE(CloseBtnSEID);
    }
    if (backBtn) backBtn->Setup(engine::Bind(this, [this] { Back(false); }));
}

// One that is opened while it still closes must not be hidden by that.
void BattleWindowBase::ScaleTo(float size, engine::Action onComplete) {
    engine::Stop(scaling);
    scaling =
        engine::Play(engine::Scale(bgRect, {size, size, size}, openCloseDuration).OnComplete(std::move(onComplete)));
}

void BattleWindowBase::Open(bool doImmediate, engine::Action action) {
    if (doImmediate) {
        engine::Stop(scaling);
        bgRect->SetLocalScale({1, 1, 1});
    } else {
        bgRect->SetLocalScale({0, 0, 0});
        engine::Action onOpened;
        if (Tavro::Singleton<UserDataContainer>::Instance()->IsTutorialPlaying())
            onOpened = engine::Bind(this, [] {
                TutorialManager::Instance()->OnLogicEvent(
                    Ostravins::Master::TutorialHomeSequenceWaitTypeEnumerate::OpenBattleWindow);
            });
        ScaleTo(1, std::move(onOpened));
    }
    if (action) backCallback = std::move(action);
    Object()->SetActive(true);
    open = OpenWindow(Object(), engine::Bind(this, &BattleWindowBase::OnBackKey), engine::Bind(this, [this] {
                          backCallback = nullptr;  // what it would lead back to goes as well
                          Close(true);
                      }));
}

void BattleWindowBase::Close(bool doImmediate) {
    if (!doImmediate) {
        ScaleTo(0, engine::Bind(this, [this] { Object()->SetActive(false); }));
        return open.Leave(scaling);
    }
    open.Leave();
    engine::Stop(scaling);
    Object()->SetActive(false);
}

void BattleWindowBase::Back(bool doImmediate) {
    if (!doImmediate) {
        ScaleTo(0, engine::Bind(this, &BattleWindowBase::ExecuteBack));
        return open.Leave(scaling);
    }
    open.Leave();
    engine::Stop(scaling);
    ExecuteBack();
}

void BattleWindowBase::ExecuteBack() {
    Object()->SetActive(false);
    // It may open this window again with another one.
    std::exchange(backCallback, nullptr)();
}
