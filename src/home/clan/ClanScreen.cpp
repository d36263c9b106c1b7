#include "home/clan/ClanScreen.h"

#include "engine/Strings.h"
#include "engine/Translated.h"
#include "gameplay_common/GameMessageUtil.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "ui/HomeUIDialog.h"
#include "webapi/ClientDatabase.h"

void ClanScreen::Init(SceneHome* homeScene) {
    home = homeScene;
    SetHeaderProfileActive();
    home->CommonBackgroundSetActive(false);
    SetSideInStartPosition();
    Object()->SetActive(true);
}

void ClanScreen::Finish(SceneHome*) {
    SetOriginalPosition();
    Object()->SetActive(false);
}

void ClanScreen::SetUp(FlipButton* button, const char* caption, engine::Action action) {
    button->SetButtonText(engine::Translated(caption));
    button->Setup(engine::Bind(button, [action = std::move(action)] { action(); }));
}

void ClanScreen::Ask(const char* title, const char* word, engine::Action action, const engine::MaybeText& player) {
    CommonUI::Instance()->Dialog()->OpenMessageDoubleDialogAfterCloseMessage(
        engine::Translated(title), engine::FormatText(engine::Translated(word), PlainText(player)),
        engine::Translated("はい"), std::move(action), engine::Translated("いいえ"), nullptr);
}

std::uint32_t MyClanId() {
    Ostravins::WebApi::Container::ClanDetail clan;
    Ostravins::Database::ClientDatabase::MyClan()->GetClanDetail(clan);
    return clan.clAid;
}

std::string PlainText(const engine::MaybeText& written) {
    return GameMessageUtil::GetReplaceRichTextString(written.Get(), "");
}
