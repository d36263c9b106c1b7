#include "battle/hud/messages/BattleInstanceWindow.h"

#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"

REGISTER_TEMPLATE("UI/Battle/BattleInstanceWindow", BattleInstanceWindow)
REGISTER_TEMPLATE("UI/Battle/BattleInstancePartyWindow", BattleInstanceWindow)
REGISTER_TEMPLATE("UI/Battle/BattleInstanceAchievementWindow", BattleInstanceAchievementWindow)

void BattleInstanceWindow::SetData(const InstanceWindowData& data) {
    using Type = InstanceWindowData::Type;
    const bool hasOneButton = data.WindowType == Type::NormalOneBtn || data.WindowType == Type::AchievementOneBtn;
    const auto setUp = [this](FlipButton& button, const std::string& text, const engine::Action& callback) {
        button.SetButtonText(text);
        button.Setup(engine::Bind(this, [this, callback] { Answer(callback); }));
    };
    mainText->SetText(data.MainText);
    buttonAccept->SetClickSE(ClickSEID);
    setUp(*buttonAccept, data.BtnAcceptText, data.BtnAcceptCallback);
    setUp(*buttonReject, data.BtnRejectText, data.BtnRejectCallback);
    buttonReject->Object()->SetActive(!hasOneButton);
    const engine::Vec2 side = buttonReject->Object()->AnchoredPosition();  // alone, the other stands in the middle
    buttonAccept->Object()->SetAnchoredPosition({hasOneButton ? 0 : -side.x, side.y});
    backKeyCallback = hasOneButton ? data.BtnAcceptCallback : data.BtnRejectCallback;
    bgImage->SetImageSprite(static_cast<int>(data.BGType));
    isSettled = data.IsSettled;
    viewTime = data.ViewTime;
    isAnswered = false;
}

void BattleInstanceWindow::OnFrame() {
    if (isSettled()) Answer(nullptr);
}

void BattleInstanceWindow::Answer(const engine::Action& callback) {
    if (std::exchange(isAnswered, true)) return;
    callback();
    Close();
}
void BattleInstanceWindow::OnBackKey() { Answer(engine::Action(backKeyCallback)); }

void BattleInstanceWindow::Open() {
    Object()->SetActive(true);
    // Who leaves for another screen has answered nothing: he is still asked when he comes back.
    open = OpenWindow(Object(), engine::Bind(this, &BattleInstanceWindow::OnBackKey), engine::Bind(this, [] {}));
    engine::Stop(scaling);
    bgRect->Object()->SetLocalScale({0, 0, 0});
    engine::Sequence shown;
    shown.Append(engine::Scale(bgRect->Object(), {1, 1, 1}, openCloseDuration));
    if (viewTime > 0) shown.Wait(viewTime).Then(engine::Bind(this, &BattleInstanceWindow::OnBackKey));
    scaling = engine::Play(shown);
}

void BattleInstanceWindow::Close() {
    engine::Stop(scaling);
    scaling = engine::Play(
        engine::Scale(bgRect->Object(), {0, 0, 0}, openCloseDuration).OnComplete(engine::Bind(this, [this] {
            Object()->SetActive(false);
            closeCallback();
        })));
    open.Leave(scaling);
}

void BattleInstanceWindow::Hide() {
    engine::Stop(scaling);
    open.Leave();
    Object()->SetActive(false);
}

void BattleInstanceAchievementWindow::SetData(const InstanceWindowData& data) {
    BattleInstanceWindow::SetData(data);
    titleText->SetText(data.TitleText);
    // It takes a line of the fight, no more: its key stands beside the words.
    buttonAccept->Object()->SetAnchoredPosition(-buttonReject->Object()->AnchoredPosition());
}
