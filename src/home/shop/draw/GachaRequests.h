#pragma once
// The sounds and effects of the draw, by their numbers in the sheets.

#include <cstdint>

namespace SoundReqNo {
enum : std::uint32_t {
    DoorOpen = 1100300, ArrowDraw = 1100310, ArrowShoot = 1100320, CrystalBreak = 1100330, RarityFontR = 1100340,
    RarityFontSR = 1100350, RarityFontSSR = 1100360, ResultR = 1100370, ResultSR = 1100380, ResultSSR = 1100390,
    CrystalBreak10 = 1100400, SmallCrystalBreak = 1100410, ArrowShoot10 = 1100420, CrystalAppear10 = 1100430,
    GachaNpcAura = 1100440, WhiteOutR = 1100830, WhiteOutSR = 1100840, WhiteOutSSR = 1100850, ArrowAura = 1100920,
    ResultFont = 1100930, PullFont = 1100940
};
}

namespace EffectReqNo {
enum : std::uint32_t {
    Arrow = 506, SpeedLine = 508, TribeMagicNormal = 639, TribeMagicRare = 762, SmallCrystalR = 759,
    SmallCrystalSR = 760, SmallCrystalSSR = 761, LightBurstR = 592, LightBurstSR = 763, LightBurstSSR = 764,
    ResultWhiteFade = 766, BackLightR = 583, BackLightSR = 767, BackLightSSR = 587
};
}

/// What the effects are told while they play.
namespace EffectTrigger {
enum : std::uint32_t { Crash = 7, Pull = 8, Shot = 9, End = 10, Idle = 11 };
}
