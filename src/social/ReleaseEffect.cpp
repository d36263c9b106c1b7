#include "social/ReleaseEffect.h"

#include <algorithm>

#include "engine/Translated.h"
#include "engine/Tween.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/MessageText.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/QuestRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonAchieveWindowAnim.h"
#include "ui/FlipButton.h"
#include "ui/ResultAnim.h"
#include "ui/SpriteScriptableObject.h"
#include "ui/WidgetSound.h"
#include "webapi/Home.h"

/// The burst with which a page opens.
class ReleaseLight : public ResultAnim {};

REGISTER_COMPONENT(ReleaseLight)
REGISTER_TEMPLATE("UI/ReleaseEffectUI", ReleaseEffect)

using namespace Ostravins;
using enum Ostravins::FirstViewType;

namespace {

std::string InYellow(const std::string& name) {
    return GameMessageUtil::FormatColorMessage(MsgColorCode::Yellow, name);
}

}  // namespace

void ReleaseEffect::Init() {
    tapButton->Setup(engine::Bind(this, &ReleaseEffect::OnTapAction));
    iconAnim->Object()->SetParent(window->IconRoot(), false);
    iconAnim->Object()->SetAnchoredPosition({0, 0});
}
void ReleaseEffect::SetPreantRoot(engine::SceneObject* parent) { Object()->SetParent(parent, false); }

// --- the pages

void ReleaseEffect::Queue(Ostravins::FirstViewType type, ReleaseData page, const SpriteTable& pictures,
                          std::string_view picture) {
    if (type != FirstViewType()) releaseData.clear();
    SetFirstViewType(type);
    // Whoever comes back before it started queues the same again.
    if (std::ranges::find(releaseData, page.id, &ReleaseData::id) != releaseData.end()) return;
    if (pictures) pictures->GetSpriteAndMaterial(picture, page.sprite, page.material);
    releaseData.push_back(std::move(page));
}

void ReleaseEffect::SetFirstJobData(const TableContainer& container, std::uint32_t id, const SpriteTable& jobImages) {
    Master::JobList row;
    if (!container.GetJobList(id, row)) return;
    Queue(Job,
          {.id = id,
           .title = MessageText("Msg_Temple_10005200"),
           .text = MessageText("Msg_Temple_10005300"),
           .message = InYellow(
               OstravinsSystemUtil::GetDataName(container, DataCategory::Job, row.NameMsgID, MsgAttribute::None))},
          jobImages, row.DetailmageIdValue(container.JobAccessor()));
}

void ReleaseEffect::SetFirstMedalData(const TableContainer& container, std::uint8_t id,
                                      const SpriteTable& medalImages) {
    Master::MedalList row;
    if (!container.Find(id, row)) return;
    const auto& names = container.MedalNameAccessor();
    const std::string name = names ? OstravinsAccessorUtil::GetMessage(row.MsgNameId, *names) : "";
    Queue(Medal,
          {.id = id,
           .title = MessageText("Msg_Guild_10032200"),
           .text = MessageText("Msg_Guild_10032201"),
           .message = InYellow(OstravinsSystemUtil::Attibute(name, MsgAttribute::Indent, 0))},
          medalImages, row.IconValue(container.MedalListAccessor()));
}

void ReleaseEffect::SetReleaseWorldData(const TableContainer& container, std::uint32_t id,
                                        const SpriteTable& worldImages) {
    Master::WorldBattleList row;
    if (!container.Find(id, row)) return;
    Master::WorldBattleAreaList area;
    container.Find(row.AreaId, area);
    const auto& names = container.WorldBattleMsgAccessor();
    const auto text = [&](std::uint32_t message) {
        return names ? OstravinsAccessorUtil::GetMessage(message, *names) : "";
    };
    const std::string title = MessageText("Msg_Public_WorldReleased");
    Queue(WorldMap,
          {.id = id,
           .title = title.empty() ? engine::Translated("ワールドマップ解放!") : title,
           .message = OstravinsAccessorUtil::GetWorldBattleQuestName(text(area.AreaName), text(row.NameMsg))},
          worldImages, row.ImageNameValue(container.WorldBattleAccessor()));
}

// --- the celebration

void ReleaseEffect::EffectStart() {
    if (releaseData.empty() || Object()->IsActiveSelf()) return;
    Object()->SetActive(true);
    open = OpenWindow(Object(), engine::Bind(this, &ReleaseEffect::OnBackKey));
    exeCnt = 0;
    ShowPage();
}

void ReleaseEffect::ShowPage() {
    constexpr std::uint32_t OpenSEReqNo = 1100950;
    constexpr float WindowIconHeight = 620, WindowJobIconHeight = 700, WindowWorldImageHeight = 510;
    constexpr float IconScale = 1, JobIconScale = 0.87f;
    const ReleaseData& page = releaseData[exeCnt];
    Quon::UI::PlayWidgetSound(OpenSEReqNo, GameSound::PlayerType::Home);
    using Symbol = CommonAchieveWindowAnim::SymbolMark;
    const auto type = FirstViewType();
    window->SetTItle(page.title);
    window->SetMessage(page.text);
    window->SetItemName(page.message);
    window->SetChangeSpriteImage(type == Job ? Symbol::Job : type == Medal ? Symbol::Medal : Symbol::WorldMap);
    window->SetHeghtSize(type == Job ? WindowJobIconHeight : type == Medal ? WindowIconHeight : WindowWorldImageHeight);
    window->Reset();
    iconAnim->SetIcon(page.sprite, page.material, false);
    iconAnim->GetIcon()->Object()->SetLocalPosition({0, 0, 0});
    const float scale = type == Job ? JobIconScale : IconScale;
    iconAnim->Object()->SetLocalScale({scale, scale, scale});
    if (type == Job) OstravinsSystemUtil::SetJobImagePos(page.id, *iconAnim->GetIcon());
    for (engine::SceneObject* later : {window->Object(), iconAnim->Object(), backLight->Object()})
        later->SetActive(false);
    canvas->alpha = 1;
    tapButton->SetEnabled(false);
    isPageOpening = true;
    startAnim->SetNextCallback(engine::Bind(this, [this] {
        window->StartAnim();
        iconAnim->StartAnim();
        if (FirstViewType() != WorldMap) backLight->StartAnim(false);
    }));
    startAnim->Object()->SetActive(false);
    startAnim->StartAnim(false);
}

void ReleaseEffect::UpdateLogic() {
    if (!isPageOpening || !window->IsFinish()) return;
    isPageOpening = false;
    tapButton->SetEnabled(true);
}

void ReleaseEffect::OnBackKey() {
    if (tapButton->IsEnabled()) OnTapAction();
}

void ReleaseEffect::OnTapAction() {
    constexpr double FadeDuration = 0.5;
    tapButton->SetEnabled(false);
    engine::Play(engine::Fade(canvas.Get(), 0, FadeDuration).OnComplete(engine::Bind(this, [this] {
        if (++exeCnt < releaseData.size()) ShowPage();
        else ClearFirstViewApi();
    })));
}

void ReleaseEffect::ClearFirstViewApi() {
    using WebApi::Home::HomeClearFirstViewResponse;
    const engine::List<std::uint32_t> seen{static_cast<std::uint32_t>(FirstViewType())};
    const engine::Action closed = CloseCallback();
    EffectEnd();  // unseen by now, it would still cover a question that the answer waits for
    clearing.SendAndStore<HomeClearFirstViewResponse>(
        this, [&](auto received, auto failed) { WebApi::Home::ClearFirstView(seen, received, failed); },
        [closed](const HomeClearFirstViewResponse* answer) {
            if (answer) closed();  // otherwise it is shown again
        },
        ServerCall::Silence, InputMask::LockType::NoneImage);
}

void ReleaseEffect::EffectEnd() {
    releaseData.clear();
    SetCloseCallback(nullptr);
    open.Leave();
    Object()->SetActive(false);
}
