#include "home/town/HomeUIHeader.h"

#include <algorithm>
#include <cmath>

#include "battle/players/AvatarPicture.h"
#include "battle/players/PlayerAvatarData.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/DeckManager.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "home/town/SceneHome.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/CommonUIHeader.h"
#include "ui/FlipButton.h"
#include "ui/LimitedEffectsView.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(HomeUserInfo)
REGISTER_COMPONENT(HomeUIHeader)

using Ostravins::OstravinsSystemUtil;

namespace {
constexpr const char* resourceAmountFormat = "{0:N0}";
}

void HomeUserInfo::Init(SceneHome* home) {
    tables = home->TableContainer();
    decks = home->DeckManager();
    jobIconSprite = home->GetSpriteScriptable(LevelHome::IconScriptableType::JobIcon);
    levelFormat = MessageText("Msg_Public_10031300");
}

void HomeUserInfo::Setup(const UserMain& user, const engine::List<Job>& jobs) {
    const auto job = std::ranges::find(jobs, user.jID, &Job::jID);
    // What he puts on in his room is stored only as he leaves it.
    if (decks && !decks->HasEdits()) face->Show(SceneHome::MakeMyAvatarData(*tables));
    const std::uint32_t level = job == jobs.end() ? 0 : job->jLV, exp = job == jobs.end() ? 0 : job->jExp;
    SetViewUserName(user.uName);
    if (jobLevelTextMesh) jobLevelTextMesh->SetText(engine::FormatText(levelFormat, 15, level));
    SetJob(user.geID, user.jID, level, exp);
}

void HomeUserInfo::SetJob(std::uint32_t genderId, std::uint32_t jobId, std::uint32_t jobLevel, std::uint32_t jobExp) {
    Ostravins::Master::JobList job{};
    if (!tables || !tables->GetJobList(jobId, job)) return;  // the town fills it when it opens
    SetPlayerJobSprite(OstravinsAccessorUtil::GetJobSpriteName(
        *tables->JobAccessor(), job, static_cast<Ostravins::GenderType>(genderId)));
    if (!expBar) return;
    Ostravins::Master::JobLevelTable next{}, now{};
    if (!tables->GetJobLevelData(jobId, jobLevel, next)) return;
    tables->GetJobLevelData(jobId, jobLevel - 1, now);
    SetPlayerExp(jobExp, next.RequestExp, now.RequestExp, jobLevel >= job.MaxLevel);
}

void HomeUserInfo::SetPlayerExp(std::uint32_t exp, std::uint32_t toNextExp, std::uint32_t nowLevelNeedExp,
                                bool isMaxLevel) {
    if (toNextExp == 0) {
        nextExpText->SetText("");
        expBar->maxValue = 1;
    } else if (isMaxLevel) {
        nextExpText->SetText(MessageText("Msg_Temple_10004100"));
        expBar->SetValue(1);
    } else {
        const float part = (static_cast<float>(exp) - static_cast<float>(nowLevelNeedExp)) /
                           (static_cast<float>(toNextExp) - static_cast<float>(nowLevelNeedExp));
        expBar->SetValue(std::isnan(part) ? 0 : part);
        nextExpText->SetText(MessageText("Msg_MyRoom_10011800", 12, toNextExp - std::min(exp, toNextExp)));
    }
}

void HomeUserInfo::SetPlayerJobSprite(const std::string& spriteName) {
    if (jobIconSprite) {
        jobFaceImage->SetSprite(jobIconSprite->GetSprite(spriteName));
        jobFaceImage->material = jobIconSprite->GetMaterial(spriteName);
    } else if (auto* switcher = jobFaceImage->Object()->Get<ChangeSpriteImage>()) {
        switcher->SetImageSprite(spriteName);
    }
}

void HomeUserInfo::SetNewsBatch() {
    if (!batch) return;
    const std::uint32_t count = OstravinsSystemUtil::GetNewBatch(OstravinsSystemUtil::NewsCategory::Achievement);
    batch->SetText(std::to_string(count));
    batch->Object()->Parent()->SetActive(count != 0);
}

void HomeUIHeader::Init(SceneHome* home) {
    playerInfo->Init(home);
    const auto setIcon = [home](engine::Image* image, Ostravins::IconCategory category) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        OstravinsSystemUtil::GetIcon(home, category, 0, sprite, material);
        image->SetSprite(sprite);
        image->material = material;
        image->SetNativeSize();
    };
    setIcon(orbIcon, Ostravins::IconCategory::Orb);
    setIcon(goldIcon, Ostravins::IconCategory::Gold);
    setIcon(crystalIcon, Ostravins::IconCategory::Gem);
    toCrystalCharge->Setup(engine::Bind(home, &SceneHome::ToShopCrystal));
    toGoldCharge->Setup(engine::Bind(home, &SceneHome::ToShopGold));
    if (toMyProfile) toMyProfile->Setup(engine::Bind(home, [this, home] { ownProfile.Open(home); }));
}

void HomeUIHeader::SetupHeader(const UserMain& user, const Ostravins::WebApi::Container::Gold& golds,
                               const Ostravins::WebApi::Container::Gem& gems, const engine::List<Job>& jobs) {
    playerInfo->Setup(user, jobs);
    const auto show = [](engine::Text* text, Amount& amount, std::uint32_t value) {
        engine::Stop(amount.counting);
        amount.value = amount.shown = value;
        text->SetText(engine::FormatText(resourceAmountFormat, value));
    };
    show(goldText, gold, std::min(golds.Total(), goldLimit));
    show(orbText, orb, std::min(user.sOrb, orbLimit));
    show(diamondText, diamond, std::min(gems.Total(), diamondLimit));
}

void HomeUIHeader::OnFrame() {
    namespace Container = Ostravins::WebApi::Container;
    const auto& account = *Ostravins::Database::ClientDatabase::MyAccount();
    if (std::exchange(shownChanges, account.Changes()) == account.Changes()) return;
    Container::UserMain user;
    Container::Gold gold;
    Container::Gem gem;
    engine::List<Job> jobs{};
    account.GetJobs(jobs);
    if (account.GetGold(gold)) UpdateGold(gold.Total());
    if (account.GetGem(gem)) UpdateDiamond(gem.Total());
    if (account.GetUserMain(user)) {
        UpdateSkillOrb(user.sOrb);
        UpdatePayerInfo(user, jobs);
    }
    UpdateLimitedEffectStatus();
    SetNewsBatch();
}

void HomeUIHeader::CountTo(engine::Text* text, Amount& amount, std::uint32_t value) {
    if (std::exchange(amount.value, value) == value) return;
    engine::Stop(amount.counting);  // it would end at the old one
    const auto show = engine::Bind(this, [&amount, label = engine::Ref(text)](int now) {
        amount.shown = static_cast<std::uint32_t>(now);
        if (label) label->SetText(engine::FormatText(resourceAmountFormat, now));
    });
    amount.counting =
        OstravinsSystemUtil::NumberUpdate(static_cast<int>(amount.shown), static_cast<int>(value), show, 1, nullptr);
}

void HomeUIHeader::SetPlayerInfoActive(bool isActive) {
    if (playerRoot) playerRoot->SetActive(isActive);
}

void HomeUIHeader::SetToShopButton(bool isActive) {
    toGoldCharge->Object()->SetActive(isActive);
    toCrystalCharge->Object()->SetActive(isActive);
}

void HomeUIHeader::SetButtonEnable(FlipButton* button, bool enable) { CommonUIHeader::SetButtonEnable(button, enable); }

void HomeUIHeader::InitLimitedEffectView(std::shared_ptr<SpriteScriptableObject> foodIcons) {
    if (ltdEffView) ltdEffView->Init(std::move(foodIcons), false);
}
void HomeUIHeader::SetLimitedEffectStatusActive(bool isActive) {
    if (ltdEffView) ltdEffView->Object()->SetActive(isActive);
}
void HomeUIHeader::UpdateLimitedEffectStatus() {
    if (ltdEffView) ltdEffView->UpdateLimtedEffectStatus();
}

engine::SceneObject* HomeUIHeader::LtdRect() { return ltdEffView ? ltdEffView->Object()->Parent() : nullptr; }

void HomeUIHeader::SetPositionLES(LtdRootPosType type) {
    const engine::SceneObject* place =
        type == LtdRootPosType::Lobby ? lobbyLtdEffRoot
        : type == LtdRootPosType::FoodOrder
            ? foodOrderLtdEffRoot
            : commonLtdEffRoot;
    if (engine::SceneObject* rect = LtdRect())
        rect->SetAnchoredPosition({rect->AnchoredPosition().x, place->AnchoredPosition().y});
}
