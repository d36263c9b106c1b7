/*
 * Prepares the town's overlay and ties it to the account and the scene. HomeCommonUI holds the
 * three parts and starts them hidden; HomeUI::Init shows the header and footer, fills the header
 * from the account's records and binds the footer's buttons to the scene's changes of screen.
 * HomeUI keeps no state of its own and reaches everything through CommonUI::Instance(), which
 * therefore has to be there first.
 */
#include "home/town/HomeCommonUI.h"

#include "home/town/HomeUIFooter.h"
#include "home/town/HomeUIHeader.h"
#include "home/town/HomeUITicker.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/FlipButton.h"
#include "webapi/ClientDatabase.h"

REGISTER_TEMPLATE("Common/720x1280/HomeCommonUI", HomeCommonUI)
REGISTER_COMPONENT(HomeUI)

void HomeCommonUI::Init() {
    footer->Init();
    ticker->Init();
    // The header gets no Init here, because it needs the scene that only HomeUI::Init has.
    header->Object()->SetActive(false);
    footer->Object()->SetActive(false);
    ticker->Object()->SetActive(false);
}

void HomeCommonUI::UpdateLogic() { ticker->UpdateLogic(); }

void HomeUI::Init(SceneHome* scene) {
    SetHeaderActive(true);
    SetFooterActive(true);
    CommonUI* common = CommonUI::Instance();
    common->SetLimitedEffectStatusActive(false);
    const auto* account = Ostravins::Database::ClientDatabase::MyAccount();
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::WebApi::Container::Gold gold;
    Ostravins::WebApi::Container::Gem gem;
    engine::List<Ostravins::WebApi::Container::Job> jobs{};
    account->GetUserMain(user);
    account->GetGold(gold);
    account->GetGem(gem);
    account->GetJobs(jobs);
    HomeUIHeader* header = common->Header();
    header->Init(scene);
    header->SetupHeader(user, gold, gem, jobs);
    header->UpdateLimitedEffectStatus();
    header->SetPositionLES(HomeUIHeader::LtdRootPosType::Common);

    const HomeUIFooter* footer = common->Footer();
    // ToHomeMain returns at once while the top screen stays, so a tap there changes nothing; from
    // elsewhere it asks for a reload of the group.
    footer->ToAdventure()->Setup(engine::Bind(scene, [scene] { scene->ToHomeMain(true); }));
    footer->ToMyRoom()->Setup(engine::Bind(scene, &SceneHome::ToMyRoom));
    footer->ToBlacksmith()->Setup(engine::Bind(scene, &SceneHome::ToBlacksmith));
    footer->ToTemple()->Setup(engine::Bind(scene, &SceneHome::ToTemple));
    footer->ToGacha()->Setup(engine::Bind(scene, &SceneHome::ToGacha));
    // ToFriend leads to the shop, whatever its name says.
    footer->ToFriend()->Setup(engine::Bind(scene, [scene] { scene->ToShop(); }));
}

void HomeUI::SetHeaderActive(bool isActive) { CommonUI::Instance()->SetHeaderActive(isActive); }
void HomeUI::SetFooterActive(bool isActive) { CommonUI::Instance()->SetFooterActive(isActive); }
void HomeUI::UpdateGold(std::uint32_t amount) { CommonUI::Instance()->Header()->UpdateGold(amount); }
void HomeUI::UpdateDiamond(std::uint32_t amount) { CommonUI::Instance()->Header()->UpdateDiamond(amount); }
void HomeUI::UpdateSkillOrb(std::uint32_t amount) { CommonUI::Instance()->Header()->UpdateSkillOrb(amount); }
