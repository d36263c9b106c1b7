#include "home/clan/HomeClanMaking.h"

#include "engine/Assets.h"
#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/charamake/NameError.h"
#include "home/town/SceneHome.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/Clan.h"

REGISTER_COMPONENT(HomeClanRecruit)
REGISTER_TEMPLATE("UI/Home/HomeClanMaking", HomeClanMaking)

using Ostravins::OstravinsSystemUtil;

// --- the word to new members

void HomeClanRecruit::Init(SceneHome* homeScene) {
    home = homeScene;
    title->SetText(engine::Translated("クラン募集設定"));
    stateText->SetText(engine::Translated("募集状態"));
    moodText->SetText(engine::Translated("雰囲気"));
    grRankText->SetText(engine::Translated("募集最低GRランク"));
    for (FlipButton* choice : {stateBtn.Get(), moodBtn.Get(), grRankBtn.Get()})
        OstravinsSystemUtil::SetButtonEnabled(*choice, false);
    greetingBtn->SetButtonText(engine::Translated("編集"));
    greetingBtn->Setup(engine::Bind(this, &HomeClanRecruit::Write));
    okBtn->SetButtonText(MessageText("Msg_Public_10000100"));
    okBtn->Setup(engine::Bind(this, &HomeClanRecruit::OnRecruitSet));
}

void HomeClanRecruit::OnRecruitSet() {
    taken = greeting->PlainText();
    Close();
}

void HomeClanRecruit::Close() { window.Close(); }

void HomeClanRecruit::Write() {
    constexpr int limit = 24;
    HomeUIDialog* dialog = home->Dialog();
    dialog->SetInputMessageCallbak(
        engine::Bind(this,
                     [this](const std::string& written) {
                         greeting->SetText(GameMessageUtil::GetReplaceRichTextString(written, ""));
                         home->Dialog()->CloseMessageDialog();
                     }),
        nullptr);
    dialog->OpenInputMessage(engine::Translated("募集コメント"), engine::Translated("編集"), "", "", limit);
}

// --- the clan

void HomeClanMaking::Init(SceneHome* homeScene) {
    ClanScreen::Init(homeScene);
    clanNameText->SetText(engine::Translated("クラン名"));
    input->placeholder->SetText(engine::Translated("クラン名を入力"));
    ShowLimit();
    emblemText->SetText(engine::Translated("クランエンブレム"));
    symbolBtn->SetButtonText(engine::Translated("シンボル変更"));
    frameBtn->SetButtonText(engine::Translated("フレーム変更"));
    for (FlipButton* emblem : {symbolBtn.Get(), frameBtn.Get()}) OstravinsSystemUtil::SetButtonEnabled(*emblem, false);
    recruitText->SetText(engine::Translated("＊設定しない場合\nデフォルト設定"));
    RecruitWindow->Init(home);
    SetUp(recruitBtn, "募集情報設定", engine::Bind(RecruitWindow, &HomeClanRecruit::Open));
    SetUp(okBtn, "OK", engine::Bind(this, [this] {
              if (!IsCheckNoneText() && MyClanId() == 0) OnCreate();
          }));
}

void HomeClanMaking::OnStart() {
    input->OnValueChanged.Add(engine::Bind(this, [this](const std::string&) { ShowLimit(); }));
}

/// What is typed beyond it doesn't come in: the hint says why.
void HomeClanMaking::ShowLimit() {
    const bool isFull = engine::Utf16Length(input->GetText()) >= static_cast<std::size_t>(input->characterLimit);
    const std::string hint = engine::Translated("＊最大８文字");
    clanNameWarningText->SetText(isFull ? GameMessageUtil::GetColorMessage(hint, "red") : hint);
}

bool HomeClanMaking::IsCheckNoneText() {
    if (!PlainText(input->GetText()).empty()) return false;
    home->Dialog()->OpenMessageSingleDialog(
        engine::Translated("入力エラー"), engine::Translated("入力なし"), "OK", 0, DialogKey::None);
    return true;
}

void HomeClanMaking::OnCreate() {
    using namespace Ostravins::WebApi::Clan;
    founding.SendAndStore<ClanSetResponse>(
        this,
        [this](auto received, auto failed) {
            ClanSet(0, PlainText(input->GetText()), RecruitWindow->Greeting(), 0, 0, received, failed);
        },
        [this](const ClanSetResponse* answer) {
            if (answer) home->ToClan();
        },
        [this] { return TellNameError(*input); });
}

HomeClanMakingCtrl::HomeClanMakingCtrl()
    : ClanScreenCtrl({.MainUI = "HomeClanMaking", .Mask = MaskType::Alpha60}, "クラン作成") {}
