#include "battle/players/NodeData.h"

#include "framework/CRC32.h"

using Tavro::NameId;

REGISTER_COMPONENT(NodeData)

engine::SceneObject* NodeData::GetNode(std::uint32_t nodeType) const {
    static constexpr std::uint32_t extras[] = {
        NameId("Extra01"), NameId("Extra02"), NameId("Extra03"), NameId("Extra04"), NameId("Extra05"),
        NameId("Extra06"), NameId("Extra07"), NameId("Extra08"), NameId("Extra09"), NameId("Extra10")};
    switch (nodeType) {
        case NameId("Head"): return HeadRoot;
        case NameId("Neck"): return NeckRoot;
        case NameId("RightHand"): return RightHandRoot;
        case NameId("LeftHand"): return LeftHandRoot;
        default: break;
    }
    for (std::size_t i = 0; i < std::min(std::size(extras), Extras.size()); ++i)
        if (extras[i] == nodeType) return Extras[i];
    return nullptr;
}
