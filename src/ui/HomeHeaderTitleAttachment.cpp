#include "ui/HomeHeaderTitleAttachment.h"

#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "gameplay_common/MessageText.h"

REGISTER_COMPONENT(HomeHeaderSortInfo)
REGISTER_COMPONENT(HomeHeaderOstravinsRankInfo)

void HomeHeaderSortInfo::Init() {
    sortFormat = MessageText("Msg_Public_10014600");
    recruitFormat = MessageText("Msg_Guild_10010200");
    refineFormat = MessageText("Msg_Public_10016100");
    refineOnMsg = MessageText("Msg_Public_10016200");
    refineOffMsg = MessageText("Msg_Public_10016300");
    alignText->SetText("");
    refineText->SetText("");
}

void HomeHeaderSortInfo::SetAlignType(AlignType type) {
    usingAlignFormat = type == AlignType::Recruit ? recruitFormat : sortFormat;
}

void HomeHeaderSortInfo::SetSortText(const std::string& text) {
    alignText->SetText(engine::FormatText(usingAlignFormat, text));
}

void HomeHeaderSortInfo::SetRefineActive(bool isOn) {
    refineText->SetText(engine::FormatText(refineFormat, isOn ? refineOnMsg : refineOffMsg));
    refineText->SetColor(isOn ? engine::White : engine::Grey);
}

void HomeHeaderOstravinsRankInfo::Init() {
    rankFormat = MessageText("Msg_Guild_10008000");
    pointFormat = MessageText("Msg_Guild_10008200");
    pointLabel->SetText(MessageText("Msg_Guild_10008100"));
}

void HomeHeaderOstravinsRankInfo::SetRank(std::uint32_t rank) {
    rankValue->SetText(engine::FormatText(rankFormat, rank));
}
void HomeHeaderOstravinsRankInfo::SetPoint(std::uint32_t point) {
    pointValue->SetText(engine::FormatText(pointFormat, point));
}
