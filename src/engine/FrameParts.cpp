#include "engine/FrameParts.h"

// Stand in until each room brings its own; a part's line goes when it does.
#define NOT_YET(part) \
    __attribute__((weak)) void part() {}

namespace engine {

NOT_YET(FinishLoads)
NOT_YET(ResetAssets)

}  // namespace engine
