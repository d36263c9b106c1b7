#include "platform_sdk/binding/GameInfo.h"

#include <cstdlib>

#include "engine/Device.h"

namespace Morvath {

static std::string Setting(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

std::string GameInfo::ChannelId() { return Setting("OSTRAVINS_MESSENGER_CHANNEL"); }
std::string GameInfo::DolmServerDomain() { return Setting("OSTRAVINS_LOG_HOST"); }
std::string GameInfo::DolmStabilityKey() { return Setting("OSTRAVINS_LOG_KEY"); }
std::string GameInfo::AndroidPackageName() { return engine::Device::Get().packageName; }
std::string GameInfo::GcmProjectNumber() { return Setting("OSTRAVINS_PUSH_PROJECT"); }
std::vector<std::string> GameInfo::ValidHostsForQuib() { return {Setting("OSTRAVINS_NOTICE_HOST")}; }

}  // namespace Morvath
