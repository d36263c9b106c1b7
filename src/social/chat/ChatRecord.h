#pragma once

#include <array>
#include <cstdint>

/// The stamps that were used last, the newest first; 0 where there is none. It belongs to the device.
class ChatRecord {
public:
    static constexpr std::size_t stampRecordCount = 8;
    void LoadPlayerPrefs();
    void SavePlayerPrefs() const;
    /// To the front.
    void AddStampRecord(std::uint32_t id);
    void ResetRecord();
    const std::array<std::uint32_t, stampRecordCount>& StampRecord() const { return stampRecord; }

private:
    static constexpr const char* stampRecordKey = "StampRecord";
    std::array<std::uint32_t, stampRecordCount> stampRecord{};
};
