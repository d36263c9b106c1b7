#include "social/chat/ChatRecord.h"

#include <algorithm>

#include "engine/Storage.h"
#include "engine/Strings.h"

void ChatRecord::LoadPlayerPrefs() {
    stampRecord = {};
    const std::vector<std::string> stored = engine::Split(engine::Settings::Get().GetText(stampRecordKey), ',');
    for (std::size_t i = 0; i < std::min(stored.size(), stampRecordCount); ++i)
        engine::ParseNumber(stored[i], stampRecord[i]);
    if (stored.size() > stampRecordCount)
        stampRecord.back() = 0;  // the last one takes all that is left, and is no number
}

void ChatRecord::SavePlayerPrefs() const {
    std::vector<std::string> ids;
    for (const std::uint32_t id : stampRecord) ids.push_back(std::to_string(id));
    engine::Settings::Get().SetText(stampRecordKey, engine::Join(ids, ","));
    engine::Settings::Get().Save();
}

void ChatRecord::AddStampRecord(std::uint32_t id) {
    const auto present = std::find(stampRecord.begin(), stampRecord.end() - 1, id);  // else the oldest one goes
    std::rotate(stampRecord.begin(), present, present + 1);
    stampRecord.front() = id;
}

void ChatRecord::ResetRecord() { engine::Settings::Get().Delete(stampRecordKey); }
