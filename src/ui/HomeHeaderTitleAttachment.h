#pragma once

#include <cstdint>
#include <string>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

enum class HomeHeaderSortInfo_AlignType : int { Sort, Recruit };

/// What may hang below the common header's title; at most one at a time.
class HomeHeaderTitleAttachmentBase : public Tavro::CustomBehaviour {
public:
    void Show() { Object()->SetActive(true); }
    void Hide() { Object()->SetActive(false); }
};

/// The present sort key and whether a filter is on.
class HomeHeaderSortInfo : public HomeHeaderTitleAttachmentBase {
public:
    using AlignType = HomeHeaderSortInfo_AlignType;

    void Init();
    void SetAlignType(AlignType type);
    void SetSortText(const std::string& text);
    void SetRefineActive(bool isOn);

private:
    PART(engine::Text, alignText);
    PART(engine::Text, refineText);
    std::string sortFormat, recruitFormat, refineFormat, refineOnMsg, refineOffMsg, usingAlignFormat;
};

/// The player's rank and rank points.
class HomeHeaderOstravinsRankInfo : public HomeHeaderTitleAttachmentBase {
public:
    void Init();
    void SetRank(std::uint32_t rank);
    void SetPoint(std::uint32_t point);

private:
    PART(engine::Text, rankValue);
    PART(engine::Text, pointLabel);
    PART(engine::Text, pointValue);
    std::string rankFormat, pointFormat;
};
