#pragma once

#include <vector>

#include "framework/CustomBehaviour.h"

namespace Quon {
struct AssetFileInfo;
}

/// Where the line across an exit is drawn, and which of the five.
class GatewayLinePoint : public Tavro::CustomBehaviour {
public:
    std::int32_t LineType() const { return lineType; }
    /// The models by line type.
    static const std::vector<Quon::AssetFileInfo>& GetResourceBundleInfos();

private:
    FIELD(std::int32_t, lineType, 0);
};
