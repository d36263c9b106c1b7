#include "ui/UIControllerBase.h"

#include "home/town/HomeUIManager.h"
#include "home/town/SceneHome.h"
#include "ui/CommonUI.h"
#include "ui/CommonUIHeader.h"
#include "ui/HomeBaseUI.h"
#include "ui/HomeHeaderTitleAttachment.h"

namespace {
CommonUIHeader& Header() { return *CommonUI::Instance()->CommonHeader(); }
}  // namespace

UIControllerBase::UIControllerBase() = default;
UIControllerBase::~UIControllerBase() = default;

UIControllerBase::GroupType UIControllerBase::GetGroupType() { return GroupType{0}; }
UIControllerBase::MaskType UIControllerBase::GetMaskType() { return MaskType{0}; }

void UIControllerBase::OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager) {
    status = UIStatus::Inactive;
    UIManager = uiMng;
    assetLoadManager = inAssetLoadManager;
}

void UIControllerBase::OnInitializeHeaderSetting() { headerSetting = std::make_unique<HeaderSetting>(); }

void UIControllerBase::OnActivating() {
    if (!mainUI) return;
    SceneHome* scene = UIManager->GetSceneHome();
    mainUI->DialogSetParent(scene);
    mainUI->ScrollMaskSetParent(scene);
    mainUI->SetScrollMask(scene);
}

void UIControllerBase::OnEnterAnimateStart() {
    isFinishAnimation = !mainUI;
    if (!mainUI) return;
    UIManager->SetMainUIInastanceToFrontLayer(mainUI);
    mainUI->Object()->SetActive(true);
    mainUI->InObjects(engine::Bind(this, [this] { isFinishAnimation = true; }));
}

void UIControllerBase::OnExitAnimateStart() {
    isFinishAnimation = !mainUI;
    if (mainUI) mainUI->OutObjects(engine::Bind(this, [this] { isFinishAnimation = true; }));
}

void UIControllerBase::OnExitAnimateFinish() {
    if (!mainUI) return;
    mainUI->Object()->SetActive(false);
    UIManager->ReleaseMainUIInstance(mainUI);
}

void UIControllerBase::OnSuspendFinish() {
    EndVisit();
    if (mainUI) mainUI->Finish(UIManager->GetSceneHome());
}

void UIControllerBase::OnResumeStart() {
    if (mainUI) mainUI->Init(UIManager->GetSceneHome());
}

void UIControllerBase::OnDelete() {
    if (mainUI) mainUI->EndVisit();
    if (mainUI) mainUI->Finish(UIManager->GetSceneHome());
    assetLoadManager = nullptr;
}

void UIControllerBase::OnBackKey() { UIManager->GetSceneHome()->ReturnUILevel(); }

void UIControllerBase::SetupHeader(const HeaderSetting& setting) {
    CommonUIHeader& header = Header();
    header.SetTitleActive(setting.TitleActive, CommonHeaderTitle::TitleType::Normal);
    header.Title()->SetText(setting.TitleMsg);
    header.Title()->SetTitleLabelType(setting.TitleLabelType);
    SetupHeaderAttachment(*headerSetting);
    header.SetReturnButtonActive(setting.ReturnActive);
    header.SetReturnButtonEnable(setting.ReturnEnable);
    header.SetSortButtonActive(setting.SortActive);
    header.SetSortButtonEnable(setting.SortEnable);
    header.SetSortBtnMsg(setting.SortBtnMsgType);
    header.SetInfoButtonActive(setting.InfoActive);
    header.SetInfoButtonEnable(setting.InfoEnable);
}

void UIControllerBase::SetupHeaderAttachment(const HeaderSetting& setting) {
    CommonHeaderTitle& title = *Header().Title();
    title.SetAttachmentActive(setting.AttachmentRootActive);
    title.ClearAttachment();
    if (const auto* sort = dynamic_cast<HeaderSortData*>(setting.AttachmentData.get())) {
        HomeHeaderSortInfo* info = title.ActivateAttachment<HomeHeaderSortInfo>();
        info->SetAlignType(sort->AlignType);
        info->SetSortText(sort->SortMsg);
        info->SetRefineActive(sort->FilterOn);
    } else if (const auto* rank = dynamic_cast<HeaderOstravinsRankData*>(setting.AttachmentData.get())) {
        HomeHeaderOstravinsRankInfo* info = title.ActivateAttachment<HomeHeaderOstravinsRankInfo>();
        info->SetRank(rank->Rank);
        info->SetPoint(rank->Point);
    }
}

void UIControllerBase::CreateMainUI() {
    mainUI = UIManager->GetMainUIInstance(GetMainUIName());
    if (mainUI) mainUI->SetController(this);
    BeginVisit();
}

void UIControllerBase::BeginVisit() {
    if (mainUI) mainUI->BeginVisit();
}
void UIControllerBase::EndVisit() {
    if (mainUI && (status == UIStatus::Inactive || !mainUI->IsVisitedFromAfar())) mainUI->EndVisit();
}
engine::Referable* UIControllerBase::Visit() const { return mainUI ? mainUI->Visit() : nullptr; }

void UIControllerBase::DestroyMainUI() {
    if (mainUI) engine::Destroy(mainUI->Object());
    mainUI = nullptr;
}

void UIControllerBase::OnMainUIUpdateLogic() {
    if (mainUI) mainUI->UpdateLogic();
}

void UIControllerBase::SetHeaderTitleActive(bool active, CommonHeaderTitle_TitleType type) {
    headerSetting->TitleActive = active;
    Header().SetTitleActive(active, type);
}
void UIControllerBase::SetHeaderReturnActive(bool active) {
    Header().SetReturnButtonActive(headerSetting->ReturnActive = active);
}
void UIControllerBase::SetHeaderReturnEnable(bool enable) {
    Header().SetReturnButtonEnable(headerSetting->ReturnEnable = enable);
}
void UIControllerBase::SetHeaderSortActive(bool active) {
    Header().SetSortButtonActive(headerSetting->SortActive = active);
}
void UIControllerBase::SetHeaderSortEnable(bool enable) {
    Header().SetSortButtonEnable(headerSetting->SortEnable = enable);
}
void UIControllerBase::SetHeaderInfoActive(bool active) {
    Header().SetInfoButtonActive(headerSetting->InfoActive = active);
}
void UIControllerBase::SetHeaderInfoEnable(bool enable) {
    Header().SetInfoButtonEnable(headerSetting->InfoEnable = enable);
}
void UIControllerBase::SetHeaderAttachmentActive(bool active) {
    Header().Title()->SetAttachmentActive(headerSetting->AttachmentRootActive = active);
}
void UIControllerBase::SetHeaderTitleMsg(const std::string& msg) {
    Header().Title()->SetText(headerSetting->TitleMsg = msg);
}
void UIControllerBase::SetHeaderTitleLabelType(CommonHeaderTitle_TitleLabelType type) {
    Header().Title()->SetTitleLabelType(headerSetting->TitleLabelType = type);
}
void UIControllerBase::SetHeaderSortBtnMsg(CommonUIHeader_SortBtnMsgType type) {
    Header().SetSortBtnMsg(headerSetting->SortBtnMsgType = type);
}

namespace {
/// Keeps a value in attachment data of its kind, and shows it if the header shows that attachment.
template <class Info, class Data, class Value, class Given, class Show>
void SetAttachment(UIControllerBase::HeaderAttachmentData* kept, Value Data::*field, const Given& value, Show show) {
    auto* data = dynamic_cast<Data*>(kept);
    if (!data) return;
    data->*field = value;
    if (Info* info = Header().Title()->GetActiveAttachment<Info>()) (info->*show)(value);
}
}  // namespace

void UIControllerBase::SetHeaderAlignmentType(HomeHeaderSortInfo_AlignType type) {
    SetAttachment<HomeHeaderSortInfo>(
        headerSetting->AttachmentData.get(), &HeaderSortData::AlignType, type, &HomeHeaderSortInfo::SetAlignType);
}
void UIControllerBase::SetHeaderSortMsg(const std::string& msg) {
    SetAttachment<HomeHeaderSortInfo>(
        headerSetting->AttachmentData.get(), &HeaderSortData::SortMsg, msg, &HomeHeaderSortInfo::SetSortText);
}
void UIControllerBase::SetHeaderRefineOn(bool isOn) {
    SetAttachment<HomeHeaderSortInfo>(
        headerSetting->AttachmentData.get(), &HeaderSortData::FilterOn, isOn, &HomeHeaderSortInfo::SetRefineActive);
}
void UIControllerBase::SetHeaderOstravinsRank(std::uint32_t rank) {
    SetAttachment<HomeHeaderOstravinsRankInfo>(headerSetting->AttachmentData.get(), &HeaderOstravinsRankData::Rank,
                                               rank, &HomeHeaderOstravinsRankInfo::SetRank);
}
void UIControllerBase::SetHeaderOstravinsPoint(std::uint32_t point) {
    SetAttachment<HomeHeaderOstravinsRankInfo>(headerSetting->AttachmentData.get(), &HeaderOstravinsRankData::Point,
                                               point, &HomeHeaderOstravinsRankInfo::SetPoint);
}
