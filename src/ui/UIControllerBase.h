#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/Callback.h"
#include "engine/Ref.h"

class AssetLoadManager;
class HomeBaseUI;
class HomeUIManager;

// Kinds of the header and the layers, which their own classes name again.
enum class HomeUIManager_GroupType : int;
enum class UILayer_MaskType : int;
enum class CommonHeaderTitle_TitleType : int;
enum class CommonHeaderTitle_TitleLabelType : int;
enum class CommonUIHeader_SortBtnMsgType : int;
enum class HomeHeaderSortInfo_AlignType : int;

/// Drives one screen of the town: holds its main interface and its header, and answers the life-cycle operations that
/// the layer's stack asks for in a fixed order. Screens override what they need.
class UIControllerBase : public engine::Referable {
public:
    enum class UIStatus : int { Active, Inactive, VisibleSuspend, InvisibleSuspend };
    enum class HeaderAttachmentType : int { None, SortAndFilter, OstravinsRankAndPoint };
    using GroupType = HomeUIManager_GroupType;
    using MaskType = UILayer_MaskType;

    /// What the title attachment shows.
    struct HeaderAttachmentData {
        HeaderAttachmentType Type = HeaderAttachmentType::None;
        virtual ~HeaderAttachmentData() = default;
    };
    struct HeaderSortData : HeaderAttachmentData {
        HeaderSortData() { Type = HeaderAttachmentType::SortAndFilter; }
        HomeHeaderSortInfo_AlignType AlignType{0};
        std::string SortMsg;
        bool FilterOn = false;
    };
    struct HeaderOstravinsRankData : HeaderAttachmentData {
        HeaderOstravinsRankData() { Type = HeaderAttachmentType::OstravinsRankAndPoint; }
        std::uint32_t Rank = 0, Point = 0;
    };
    struct HeaderSetting {
        bool TitleActive = false;
        bool ReturnActive = false, ReturnEnable = true;
        bool SortActive = false, SortEnable = true;
        bool InfoActive = false, InfoEnable = true;
        bool AttachmentRootActive = true;
        std::string TitleMsg;
        CommonHeaderTitle_TitleLabelType TitleLabelType{0};
        CommonUIHeader_SortBtnMsgType SortBtnMsgType{0};
        std::shared_ptr<HeaderAttachmentData> AttachmentData = std::make_shared<HeaderAttachmentData>();
    };

    UIControllerBase();
    ~UIControllerBase() override;

    virtual GroupType GetGroupType();
    virtual std::string GetMainUIName() { return ""; }
    virtual MaskType GetMaskType();
    virtual std::uint32_t GetBgState() { return 0; }
    virtual void OnInitialize(HomeUIManager* uiMng, AssetLoadManager* inAssetLoadManager);
    virtual void OnInitializeHeaderSetting();
    virtual void OnLoadStart() {}
    virtual bool OnLoading() { return false; }
    virtual void OnLoadFinish() {}
    virtual void OnInitializeObject() {}
    virtual void OnActivating();
    virtual void OnEnterAnimateStart();
    virtual bool OnEnterAnimating() { return !isFinishAnimation; }
    virtual void OnEnterAnimateFinish() {}
    virtual void OnStartMain() {}
    virtual void OnMain() {}
    virtual void OnDeactivating() {}
    virtual void OnExitAnimateStart();
    virtual bool OnExitAnimating() { return !isFinishAnimation; }
    virtual void OnExitAnimateFinish();
    virtual void OnExitConnectStart() {}
    virtual bool OnExitConnecting() { return false; }
    virtual void OnExitConnectFinish() {}
    virtual void OnSuspendConnectStart() {}
    virtual bool OnSuspendConnecting() { return false; }
    virtual void OnSuspendConnectFinish() {}
    virtual void OnSuspendFinish();
    virtual void OnResumeStart();
    virtual void OnDelete();
    virtual void OnBackKey();
    /// Whether the back key gets through even while the tutorial holds the player, as it does in effects.
    virtual bool IsBackKeyAlwaysFree() { return false; }
    virtual void OnSort() {}
    virtual void OnInfo() {}
    virtual void OnComebackFrontLayer() {}
    virtual void OnTutorialEvent(std::uint32_t eventNo) { (void)eventNo; }
    virtual int GetTutorialParam(std::uint32_t paramNo) { return (void)paramNo, 0; }

    UIStatus Status() const { return status; }
    void SetStatus(UIStatus value) { status = value; }

    void OnSetupHeader() { SetupHeader(*headerSetting); }
    void SetupHeader(const HeaderSetting& setting);
    void SetupHeaderAttachment(const HeaderSetting& setting);
    const HeaderSetting& GetHeaderSetting() const { return *headerSetting; }
    void CreateMainUI();
    void DestroyMainUI();
    void OnMainUIUpdateLogic();
    void BeginVisit();
    void EndVisit();
    engine::Referable* Visit() const;
    void DeleteReferences() { assetLoadManager = nullptr; }
    void SetOverrideGroupType(GroupType type) { overrideGroupType = type; }
    void SetOverrideBgState(std::uint32_t state) { overrideBgState = state; }

    // --- each is kept in the header setting and shown at once
    void SetHeaderTitleActive(bool active, CommonHeaderTitle_TitleType type);
    void SetHeaderReturnActive(bool active);
    void SetHeaderReturnEnable(bool enable);
    void SetHeaderSortActive(bool active);
    void SetHeaderSortEnable(bool enable);
    void SetHeaderInfoActive(bool active);
    void SetHeaderInfoEnable(bool enable);
    void SetHeaderAttachmentActive(bool active);
    void SetHeaderTitleMsg(const std::string& msg);
    void SetHeaderTitleLabelType(CommonHeaderTitle_TitleLabelType type);
    void SetHeaderSortBtnMsg(CommonUIHeader_SortBtnMsgType type);
    // --- these only while the attachment data is of their kind
    void SetHeaderAlignmentType(HomeHeaderSortInfo_AlignType type);
    void SetHeaderSortMsg(const std::string& msg);
    void SetHeaderRefineOn(bool isOn);
    void SetHeaderOstravinsRank(std::uint32_t rank);
    void SetHeaderOstravinsPoint(std::uint32_t point);

protected:
    HomeUIManager* UIManager = nullptr;
    AssetLoadManager* assetLoadManager = nullptr;
    engine::Ref<HomeBaseUI> mainUI;
    std::unique_ptr<HeaderSetting> headerSetting = std::make_unique<HeaderSetting>();
    bool isFinishAnimation = false;
    GroupType overrideGroupType{0};
    std::uint32_t overrideBgState = 0;

private:
    UIStatus status = UIStatus::Active;
};
