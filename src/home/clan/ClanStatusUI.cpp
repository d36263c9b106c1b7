#include "home/clan/ClanStatusUI.h"

#include "engine/Strings.h"
#include "engine/Translated.h"
#include "home/clan/ClanScreen.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(ClanIcon)
REGISTER_COMPONENT(ClanStatusUI)

void ClanStatusUI::Init() {
    memberText->SetText(engine::Translated("人数"));
    redGoldText->SetText(engine::Translated("赤ゼル"));
    SetStatus();
}

/// Level, experience and gold of clans are not counted yet.
void ClanStatusUI::SetStatus() {
    constexpr std::uint32_t mostMembers = 20;
    Ostravins::WebApi::Container::ClanDetail clan;
    Ostravins::Database::ClientDatabase::MyClan()->GetClanDetail(clan);
    const bool isMember = clan.clAid != 0;
    clanName->SetText(isMember ? PlainText(clan.clName) : engine::Translated("KX部"));
    memberCount->SetText(engine::FormatText("{0}/{1}", isMember ? clan.members : 0, mostMembers));
    nextLevelExp->align = engine::TextAlign::LowerRight;
    nextLevelExp->fontSize = 16;
    nextLevelExp->SetText(engine::Translated("あと124567890"));
    expGauge->SetValue(0.7f);
    redGoldValue->SetText("100000000");
}
