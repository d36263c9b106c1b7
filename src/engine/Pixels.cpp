/*
 * Draws boxes, shapes, glows and bitmaps into 32-bit pixels in memory: alpha in the top byte, then
 * red, green and blue, already multiplied by it. The MemorySheet methods cut their work to the
 * clip, turn colours into pixels and lay them over what is there, with Put as the rule for
 * blending. Shapes go through Cover, which gathers the edges before it draws row by row, in a
 * buffer that must be zero again afterwards. With SSE2 the row helpers take four pixels at a time
 * and a plain loop finishes the rest. The last functions resize or recolour whole bitmaps.
 */
#include "engine/Pixels.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <utility>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

namespace engine {

namespace {

// Rounds to the nearest: 0.5 becomes 127.5 + 0.5, so 128.
std::uint32_t Byte(float part) { return static_cast<std::uint32_t>(Clamp01(part) * 255 + 0.5f); }

// White at half alpha becomes 0x80808080. With colours from 0 to 1 no part exceeds the alpha, and
// Put counts on that when it adds without looking for a carry.
Pixel ToPixel(Color color) {
    const float a = Clamp01(color.a);
    return Byte(a) << 24 | Byte(color.r * a) << 16 | Byte(color.g * a) << 8 | Byte(color.b * a);
}

/// All four parts times `by`, of 256.
inline Pixel Times(Pixel pixel, std::uint32_t by) {
    // Two parts are multiplied at once, each with 8 empty bits above it. 255 * 256 still fits into
    // those 16 bits, so `by` may go up to 256, which gives the pixel back unchanged.
    const std::uint32_t odd = (pixel >> 8 & 0xff00ff) * by & 0xff00ff00,
                        even = ((pixel & 0xff00ff) * by >> 8) & 0xff00ff;
    return odd | even;
}

/// `part` of the way from one to the other, of 256.
inline Pixel Between(Pixel from, Pixel to, std::uint32_t part) {
    // Both weights add up to 256, so the sum of two parts stays within 16 bits and can't spill
    // into its neighbour.
    const std::uint32_t left = 256 - part;
    const std::uint32_t odd = (from >> 8 & 0xff00ff) * left + (to >> 8 & 0xff00ff) * part,
                        even = (from & 0xff00ff) * left + (to & 0xff00ff) * part;
    return (odd & 0xff00ff00) | (even >> 8 & 0xff00ff);
}

// The top bit of the alpha is taken off as well, so that 255 leaves 256 - 255 - 1 = 0 of what was
// there, while alpha 0 leaves all 256. At alpha 127 a full part below becomes 255 * 129 / 256 =
// 128, and 127 + 128 just reaches 255.
inline void Put(Pixel& on, Pixel pixel) { on = pixel + Times(on, 256 - (pixel >> 24) - (pixel >> 31)); }

// `tint` comes from Parts, in the order blue, green, red, alpha. At 256 a part stays as it is.
inline Pixel Tinted(Pixel pixel, const std::array<std::uint32_t, 4>& tint) {
    return ((pixel >> 24) * tint[3] >> 8) << 24 | ((pixel >> 16 & 255) * tint[2] >> 8) << 16 |
           ((pixel >> 8 & 255) * tint[1] >> 8) << 8 | (pixel & 255) * tint[0] >> 8;
}

/// Each part of 256, for colours that are multiplied by their alpha already.
std::array<std::uint32_t, 4> Parts(Color tint) {
    // The colour parts carry the tint's alpha too, as the pixel's colours must shrink along with
    // its alpha. A tint of red 1, green 0.5, blue 0 and alpha 0.5 gives {0, 64, 128, 128}.
    const float a = Clamp01(tint.a) * 256;
    const auto part = [a](float value) { return static_cast<std::uint32_t>(Clamp01(value) * a + 0.5f); };
    return {part(tint.b), part(tint.g), part(tint.r), part(1)};
}

// Boxes that don't meet give one whose right is not beyond its left, or bottom not beyond its top.
// Callers must check this or use it only as loop bounds.
PixelBox Common(PixelBox a, PixelBox b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

#ifdef __SSE2__
/// Four pixels at once, each part in 16 bits: the same as Put.
inline void PutFour(Pixel* on, __m128i pixels) {
    const __m128i none = _mm_setzero_si128(), alpha = _mm_srli_epi32(pixels, 24);
    // The same factor as in Put: the shift by 31 leaves just the top bit of the alpha.
    __m128i left = _mm_sub_epi32(_mm_set1_epi32(256), _mm_add_epi32(alpha, _mm_srli_epi32(pixels, 31)));
    // The factor goes into both halves of its 32 bits; unpacking it with itself below then gives
    // each of the four parts of a pixel its own copy.
    left = _mm_or_si128(left, _mm_slli_epi32(left, 16));
    const __m128i below = _mm_loadu_si128(reinterpret_cast<const __m128i*>(on));
    const __m128i low = _mm_mullo_epi16(_mm_unpacklo_epi8(below, none), _mm_unpacklo_epi32(left, left)),
                  high = _mm_mullo_epi16(_mm_unpackhi_epi8(below, none), _mm_unpackhi_epi32(left, left));
    const __m128i dimmed = _mm_packus_epi16(_mm_srli_epi16(low, 8), _mm_srli_epi16(high, 8));
    _mm_storeu_si128(reinterpret_cast<__m128i*>(on), _mm_add_epi8(pixels, dimmed));
}
/// Figures and letters are mostly clear or full.
inline bool AreAll(__m128i four, int value) {
    return _mm_movemask_epi8(_mm_cmpeq_epi32(four, _mm_set1_epi32(value))) == 0xffff;
}
/// The same as Tinted, with the parts of two pixels.
inline __m128i TintedFour(__m128i pixels, __m128i parts) {
    // Widening the bytes to 16 bits makes room for the products, up to 255 * 256. `parts` holds
    // eight factors, four for each of the two pixels in a half.
    const __m128i none = _mm_setzero_si128();
    const __m128i low = _mm_mullo_epi16(_mm_unpacklo_epi8(pixels, none), parts),
                  high = _mm_mullo_epi16(_mm_unpackhi_epi8(pixels, none), parts);
    return _mm_packus_epi16(_mm_srli_epi16(low, 8), _mm_srli_epi16(high, 8));
}
#endif

void FillRow(Pixel* from, int count, Pixel pixel) {
    // A full pixel hides what is below, so the row can be overwritten without reading it.
    if (pixel >> 24 == 255) return void(std::fill_n(from, count, pixel));
    int i = 0;
#ifdef __SSE2__
    const __m128i four = _mm_set1_epi32(static_cast<int>(pixel));
    for (; i + 4 <= count; i += 4) PutFour(from + i, four);
#endif
    for (; i < count; ++i) Put(from[i], pixel);
}

void PutRow(Pixel* on, const Pixel* from, int count) {
    int i = 0;
#ifdef __SSE2__
    for (; i + 4 <= count; i += 4) {
        const __m128i four = _mm_loadu_si128(reinterpret_cast<const __m128i*>(from + i));
        // Four full pixels are stored without blending and four clear ones are skipped. Only a
        // mixed or half clear group pays for PutFour.
        if (AreAll(_mm_srli_epi32(four, 24), 255)) _mm_storeu_si128(reinterpret_cast<__m128i*>(on + i), four);
        else if (!AreAll(four, 0)) PutFour(on + i, four);
    }
#endif
    for (; i < count; ++i) Put(on[i], from[i]);
}

void PutRow(Pixel* on, const Pixel* from, int count, const std::array<std::uint32_t, 4>& tint) {
    int i = 0;
#ifdef __SSE2__
    const auto part = [&](unsigned of) { return static_cast<short>(tint[of]); };
    const __m128i parts = _mm_setr_epi16(part(0), part(1), part(2), part(3), part(0), part(1), part(2), part(3));
    // Only with a tint alpha of 256 does a full pixel stay full. With less it has to be blended,
    // even where all four source pixels are full.
    const bool isWhole = tint[3] == 256;
    for (; i + 4 <= count; i += 4) {
        const __m128i four = _mm_loadu_si128(reinterpret_cast<const __m128i*>(from + i));
        if (AreAll(four, 0)) continue;
        const __m128i tinted = TintedFour(four, parts);
        if (isWhole && AreAll(_mm_srli_epi32(four, 24), 255))
            _mm_storeu_si128(reinterpret_cast<__m128i*>(on + i), tinted);
        else PutFour(on + i, tinted);
    }
#endif
    for (; i < count; ++i) Put(on[i], Tinted(from[i], tint));
}

/// How much of each pixel a shape covers: each edge leaves in its pixels by how much the cover changes there.
class Cover {
public:
    // A row has two more floats than pixels: an edge at the very right, x == width, still writes
    // to row[width] and row[width + 1]. The buffer only grows, and its old part is taken to be
    // zero, so each row that got edges must be drawn before the next Cover on this thread.
    Cover(int width, int height) : width(width), height(height) {
        const auto needed = static_cast<std::size_t>(width + 2) * static_cast<std::size_t>(height);
        if (changes.size() < needed) changes.resize(needed);
    }

    void Edge(Vec2 a, Vec2 b) {
        // A level edge changes no cover; the edges at its ends say it all. This also keeps the
        // slope below from dividing by 0.
        if (a.y == b.y) return;
        // Edges going down add cover and those going up take it away, so a closed outline sums to
        // 0 again to the right of it.
        const float way = a.y < b.y ? 1.0f : -1.0f;
        if (way < 0) std::swap(a, b);
        const float slope = (b.x - a.x) / (b.y - a.y), wide = static_cast<float>(width);
        float x = a.x;
        // Moves the start along the edge to row 0 when it begins above.
        if (a.y < 0) x -= a.y * slope;
        const int last = b.y < static_cast<float>(height) ? RoundedUp(b.y) : height;
        for (int y = std::max(static_cast<int>(a.y), 0); y < last; ++y) {
            const float top = std::max(static_cast<float>(y), a.y), low = std::min(static_cast<float>(y + 1), b.y);
            const float next = x + slope * (low - top);
            // What lies left of the box is pushed into column 0, not dropped: it still covers all
            // to its right. What lies beyond the right goes to the spare columns, where it is not
            // seen.
            Across(Row(y), std::clamp(std::min(x, next), 0.0f, wide), std::clamp(std::max(x, next), 0.0f, wide),
                   (low - top) * way);
            x = next;
        }
    }

    /// Lays a colour on all that is covered in a row, and forgets it.
    void Draw(int y, Pixel* to, Pixel full) {
        // The running sum of the changes is the cover of each pixel. Changes are set back to zero
        // as they are read, so a row can be drawn only once.
        float* row = Row(y);
        float sum = 0;
        int x = 0;
#ifdef __SSE2__
        const __m128i none = _mm_setzero_si128();
        // The colour twice, each part in 16 bits, ready to be multiplied by the cover of two
        // pixels.
        const __m128i two = _mm_unpacklo_epi8(_mm_set1_epi32(static_cast<int>(full)), none);
        int from = 0;  // behind the last edge; from there on all is the same until the next
        const auto fillTo = [&](int end) {
            const Pixel inner = end > from ? Times(full, PartOf(sum)) : 0;
            if (inner) FillRow(to + from, end - from, inner);
        };
        const auto at = [&](int i) { return _mm_loadu_si128(reinterpret_cast<const __m128i*>(row + i)); };
        const auto isNone = [&](__m128i change) { return _mm_movemask_epi8(_mm_cmpeq_epi32(change, none)) == 0xffff; };
        // The skip inside asks for 20 columns: 16 to pass over and 4 for the load that follows.
        for (; x + 4 <= width; x += 4) {
            // Most of a wide shape lies between its edges.
            while (x + 20 <= width &&
                   isNone(_mm_or_si128(_mm_or_si128(at(x), at(x + 4)), _mm_or_si128(at(x + 8), at(x + 12)))))
                x += 16;
            __m128i four = at(x);
            if (isNone(four)) continue;
            _mm_storeu_si128(reinterpret_cast<__m128i*>(row + x), none);
            // Before the new changes count, the even stretch since the last edge is filled with
            // the old sum.
            fillTo(x);
            const auto plus = [](__m128i a, __m128i b) {
                return _mm_castps_si128(_mm_add_ps(_mm_castsi128_ps(a), _mm_castsi128_ps(b)));
            };
            // Adds up within the four: a, b, c, d become a, a+b, b+c, c+d here, and after the
            // shift by two places a, a+b, a+b+c, a+b+c+d. The sum from further left is added to
            // all.
            four = plus(four, _mm_slli_si128(four, 4));
            const __m128 sums = _mm_add_ps(_mm_castsi128_ps(plus(four, _mm_slli_si128(four, 8))), _mm_set1_ps(sum));
            // The last of the four is the sum to go on with.
            sum = _mm_cvtss_f32(_mm_shuffle_ps(sums, sums, 0xff));
            // Clears the sign, so that outlines of either direction fill, and caps the cover at 1.
            // The next line then turns it into parts of 256 as PartOf does.
            const __m128 cover = _mm_min_ps(_mm_andnot_ps(_mm_set1_ps(-0.0f), sums), _mm_set1_ps(1));
            __m128i parts = _mm_cvttps_epi32(_mm_add_ps(_mm_mul_ps(cover, _mm_set1_ps(256)), _mm_set1_ps(0.49f)));
            parts = _mm_or_si128(parts, _mm_slli_epi32(parts, 16));
            const __m128i low = _mm_mullo_epi16(two, _mm_unpacklo_epi32(parts, parts)),
                          high = _mm_mullo_epi16(two, _mm_unpackhi_epi32(parts, parts));
            PutFour(to + x, _mm_packus_epi16(_mm_srli_epi16(low, 8), _mm_srli_epi16(high, 8)));
            from = x + 4;
        }
        // Fills up to where the fours ended, so the plain loop has at most three columns left.
        fillTo(x);
#endif
        for (; x < width; ++x) {
            sum += std::exchange(row[x], 0.0f);
            if (const std::uint32_t part = PartOf(sum)) Put(to[x], Times(full, part));
        }
        // The spare columns were not read by the loops, but edges at the right may have written
        // there.
        row[x] = row[x + 1] = 0;
    }

private:
    /// Of what isn't below 0; the library's own is a call for each edge and row.
    static int RoundedUp(float value) {
        // The cast cuts towards zero, and the comparison adds 1 if anything was cut: 2.0 stays 2,
        // 2.1 becomes 3.
        const int whole = static_cast<int>(value);
        return whole + (static_cast<float>(whole) < value);
    }
    /// Of 256.
    static std::uint32_t PartOf(float sum) {
        // Small errors of rounding vanish here: a sum of 0.000001 gives 0 and one of 0.999999
        // gives 256.
        return static_cast<std::uint32_t>(std::min(std::abs(sum), 1.0f) * 256 + 0.49f);
    }
    float* Row(int y) { return changes.data() + static_cast<std::ptrdiff_t>(y) * (width + 2); }

    // Spreads one edge's piece within a row, from x `from` to x `to`. `part` is its height, with
    // the sign of its direction. The changes add up to `part`, so pixels further right are covered
    // by just that much.
    static void Across(float* row, float from, float to, float part) {
        const int first = static_cast<int>(from);
        const float start = from - static_cast<float>(first);
        row += first;
        if (to <= static_cast<float>(first + 1)) {
            // The piece stays in one column, whose mean cover depends on its middle only. From 2.2
            // to 2.6 with a part of 1 the middle is 0.4: row[2] gets 0.6 and row[3] the other 0.4,
            // so the sums are 0.6 and 1.
            const float middle = 0.5f * (from + to) - static_cast<float>(first);
            row[0] += part * (1 - middle);
            row[1] += part * middle;
            return;
        }
        const int last = RoundedUp(to);
        // `each` is how much height the edge gains per column. The first and last columns hold
        // small triangles, `begun` and `ended`. From 0.5 to 2.5 `each` is 0.5 and both triangles
        // are 0.0625.
        const float each = 1 / (to - from), end = to - static_cast<float>(last - 1);
        const float begun = 0.5f * each * (1 - start) * (1 - start), ended = 0.5f * each * end * end;
        const int count = last - first;
        row[0] += part * begun;
        if (count == 2) {
            row[1] += part * (1 - begun - ended);
        } else {
            // The cover of the second column; what is stored is its difference from the first. In
            // the example it is 0.5, so the row gets 0.0625, 0.4375, 0.4375, 0.0625, which sum to
            // 0.0625, 0.5, 0.9375 and 1.
            const float second = each * (1.5f - start);
            row[1] += part * (second - begun);
            for (int i = 2; i < count - 1; ++i) row[i] += part * each;
            row[count - 1] += part * (1 - second - static_cast<float>(count - 3) * each - ended);
        }
        row[count] += part * ended;
    }

    const int width, height;
    static thread_local std::vector<float> changes;  // kept from shape to shape, and all zero between two
};
// One buffer for each thread: two Covers in use at once on the same thread would mix their edges.
thread_local std::vector<float> Cover::changes;

/// How full a glow is, by the square of the way from its middle.
constexpr int GlowSteps = 512;
// Looking up by the square spares a root for each pixel. At index 128 the way is 0.5, which gives
// 128 of 255. The last entry stays 0, for all that lies at the rim or beyond.
const std::array<std::uint8_t, GlowSteps + 1>& GlowParts() {
    static const auto parts = [] {
        std::array<std::uint8_t, GlowSteps + 1> made{};
        for (int i = 0; i < GlowSteps; ++i) {
            const float left = 1 - std::sqrt(static_cast<float>(i) / GlowSteps);
            made[static_cast<std::size_t>(i)] = static_cast<std::uint8_t>(left * left * (3 - 2 * left) * 255 + 0.5f);
        }
        return made;
    }();
    return parts;
}

}  // namespace

// Needs nothing but Copy: a soft white disc is made once and then stretched over the glow's box
// and tinted.
void Sheet::Glow(Vec2 middle, Vec2 radii, Color color) {
    static const Bitmap soft = [] {
        constexpr int size = 64;
        Bitmap made(size, size);
        for (int i = 0; i < size * size; ++i) {
            // The middle of each pixel, on a scale from -1 to 1 across the bitmap. Corners lie
            // further than 1 from the middle, and the cap below sends them to the last, clear
            // entry.
            const Vec2 away = (Vec2(i % size, i / size) + 0.5f) / (size / 2.0f) - 1.0f;
            const float part = std::min(glm::dot(away, away), 1.0f) * GlowSteps;
            made.pixels[static_cast<std::size_t>(i)] = GlowParts()[static_cast<std::size_t>(part)] * 0x1010101u;
        }
        made.id = std::uint64_t{1} << 42;
        return made;
    }();
    Copy(soft, {middle - radii, {2 * radii.x, 0}, {0, 2 * radii.y}}, color);
}

MemorySheet::MemorySheet(Pixel* pixels, int width, int height, int pitch)
    : pixels(pixels), width(width), height(height), pitch(pitch), clip{0, 0, width, height} {}

// Replaces the former clip instead of narrowing it. Cutting to the sheet here lets the drawing
// methods test against the clip alone.
void MemorySheet::SetClip(PixelBox box) { clip = Common(box, Size()); }

void MemorySheet::Fill(PixelBox box, const Ink& ink) {
    box = Common(box, clip);
    if (box.right <= box.left) return;
    Pixel pixel = ToPixel(ink.top);
    for (int y = box.top; y < box.bottom; ++y) {
        // An ink that runs from one colour to another is taken at the middle of the row, and is
        // the same all along it.
        if (!ink.IsEven()) pixel = ToPixel(ink.At(static_cast<float>(y) + 0.5f));
        if (pixel >> 24) FillRow(Row(y) + box.left, box.right - box.left, pixel);
    }
}

void MemorySheet::FillShape(std::span<const Vec2> corners, const Ink& ink) {
    if (corners.size() < 3) return;
    Vec2 least = corners[0], most = corners[0];
    for (const Vec2 corner : corners) {
        if (!(std::abs(corner.x) < 1e7f && std::abs(corner.y) < 1e7f)) return;  // too far away, or no number
        least = glm::min(least, corner), most = glm::max(most, corner);
    }
    if (!(most.x > static_cast<float>(clip.left) && least.x < static_cast<float>(clip.right) &&
          most.y > static_cast<float>(clip.top) && least.y < static_cast<float>(clip.bottom)))
        return;
    // Bounds the value before the cast, since turning a float too large for an int into one is
    // undefined.
    const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
    const PixelBox box = Common(clip, {whole(std::floor(least.x)), whole(std::floor(least.y)), whole(std::ceil(most.x)),
                                       whole(std::ceil(most.y))});
    if (box.right <= box.left || box.bottom <= box.top) return;
    Cover cover(box.right - box.left, box.bottom - box.top);
    // The cover is only as large as the box, so the corners are moved to its upper left. The last
    // corner is joined to the first; callers needn't repeat it.
    const Vec2 origin(box.left, box.top);
    for (std::size_t i = 0; i < corners.size(); ++i)
        cover.Edge(corners[i] - origin, corners[(i + 1) % corners.size()] - origin);
    Pixel full = ToPixel(ink.top);
    // Even rows with a clear ink go through Draw, as that also wipes their changes for the next
    // shape.
    for (int y = 0; y < box.bottom - box.top; ++y) {
        if (!ink.IsEven()) full = ToPixel(ink.At(static_cast<float>(y + box.top) + 0.5f));
        cover.Draw(y, Row(y + box.top) + box.left, full);
    }
}

void MemorySheet::Glow(Vec2 middle, Vec2 radii, Color color) {
    // Written so that a radius that is no number fails too.
    if (!(radii.x >= 0.5f && radii.y >= 0.5f && radii.x < 1e5f && radii.y < 1e5f)) return;
    const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
    const PixelBox box = Common(clip, {whole(middle.x - radii.x), whole(middle.y - radii.y),
                                       whole(middle.x + radii.x) + 1, whole(middle.y + radii.y) + 1});
    if (box.right <= box.left) return;
    static thread_local std::vector<int> across;  // the square of the way, of GlowSteps
    static thread_local std::vector<Pixel> light;
    across.clear();
    for (int x = box.left; x < box.right; ++x) {
        const float away = (static_cast<float>(x) + 0.5f - middle.x) / radii.x;
        // The squares across are the same for each row and are worked out once. The cap at 2 keeps
        // the cast in range; anything from GlowSteps on is clear anyway.
        across.push_back(static_cast<int>(std::min(away * away, 2.0f) * GlowSteps));
    }
    light.resize(across.size());
    const auto& parts = GlowParts();
    const Pixel full = ToPixel(color);
    for (int y = box.top; y < box.bottom; ++y) {
        const float away = (static_cast<float>(y) + 0.5f - middle.y) / radii.y;
        // Adding the squares of both ways gives the index. Half way out in x and in y makes 128 +
        // 128 = 256, which is 53 of 255. Trimming the ends first also keeps the index within the
        // table.
        const int down = static_cast<int>(std::min(away * away, 2.0f) * GlowSteps);
        // It is clear beyond both ends of a row.
        std::size_t from = 0, to = across.size();
        while (from < to && across[from] + down >= GlowSteps) ++from;
        while (to > from && across[to - 1] + down >= GlowSteps) --to;
        for (std::size_t i = from; i < to; ++i)
            light[i] = Times(full, parts[static_cast<std::size_t>(across[i] + down)]);
        PutRow(Row(y) + box.left + from, light.data() + from, static_cast<int>(to - from));
    }
}

void MemorySheet::Copy(const Bitmap& picture, const PicturePlace& place, Color tint) {
    if (picture.pixels.empty() || tint.a <= 0) return;
    // A picture at its own size and upright needs no mixing of neighbours and goes to the nearest
    // whole pixel. A mirrored one has a negative right.x, so it takes the other way.
    const auto isNear = [](float a, int b) { return std::abs(a - static_cast<float>(b)) < 0.01f; };
    if (isNear(place.right.x, picture.width) && isNear(place.down.y, picture.height) && isNear(place.right.y, 0) &&
        isNear(place.down.x, 0))
        CopyStraight(picture, static_cast<int>(std::lround(place.corner.x)),
                     static_cast<int>(std::lround(place.corner.y)), tint);
    else CopyTurned(picture, place, tint);
}

void MemorySheet::CopyStraight(const Bitmap& picture, int x, int y, Color tint) {
    const PixelBox box = Common(clip, {x, y, x + picture.width, y + picture.height});
    const auto parts = Parts(tint);
    for (int line = box.top; line < box.bottom; ++line) {
        int left = box.left, right = box.right;
        if (!picture.rows.empty()) {
            // The part of this line worth copying, in columns of the picture; the rest is passed
            // over.
            const Bitmap::Part row = picture.rows[static_cast<std::size_t>(line - y)];
            left = std::max(left, x + row.from), right = std::min(right, x + row.to);
        }
        const int count = right - left;
        if (count <= 0) continue;
        const Pixel* from = picture.pixels.data() + static_cast<std::ptrdiff_t>(line - y) * picture.width + left - x;
        Pixel* to = Row(line) + left;
        // Copies without a look at any alpha, so `isOpaque` may be set only if the picture has no
        // pixel that lets something through.
        if (tint == White && picture.isOpaque) {
            std::memcpy(to, from, static_cast<std::size_t>(count) * sizeof(Pixel));
        } else if (tint == White) {
            PutRow(to, from, count);
        } else {
            PutRow(to, from, count, parts);
        }
    }
}

void MemorySheet::CopyTurned(const Bitmap& picture, const PicturePlace& place, Color tint) {
    const Vec2 right = place.right, down = place.down;
    const float area = right.x * down.y - right.y * down.x;
    // A picture squeezed to a line covers nothing, and dividing by its area would fail. No number
    // is turned away as well.
    if (!(std::abs(area) > 0.01f)) return;
    Vec2 least = place.corner, most = place.corner;
    for (const Vec2 corner : {place.corner + right, place.corner + down, place.corner + right + down})
        least = glm::min(least, corner), most = glm::max(most, corner);
    const auto whole = [](float value) { return static_cast<int>(std::clamp(value, -1e6f, 1e6f)); };
    const PixelBox box = Common(clip, {whole(std::floor(least.x)), whole(std::floor(least.y)), whole(std::ceil(most.x)),
                                       whole(std::ceil(most.y))});
    // Per pixel to the right and downwards, in pixels of the picture.
    const Vec2 size(picture.width, picture.height);
    // The inverse of the placing: it leads from the screen back into the picture. One of 10 by 10
    // drawn 20 wide and 10 high has an area of 200, so a step to the right moves 0.5 of its
    // pixels.
    const Vec2 across = Vec2(down.y, -right.y) / area * size, below = Vec2(-down.x, right.x) / area * size;
    const auto parts = Parts(tint);
    // Clear outside the picture, so its edges blend softly into what is below.
    const auto at = [&](int x, int y) -> Pixel {
        if (x < 0 || y < 0 || x >= picture.width || y >= picture.height) return 0;
        return picture.pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(picture.width) +
                              static_cast<std::size_t>(x)];
    };
    for (int y = box.top; y < box.bottom; ++y) {
        Pixel* to = Row(y);
        for (int x = box.left; x < box.right; ++x) {
            const Vec2 from = Vec2(x, y) + 0.5f - place.corner;
            // Pixels are measured at their middles: half is added on the screen and taken off in
            // the picture, so a whole number here means exactly one pixel.
            const Vec2 source = across * from.x + below * from.y - 0.5f;
            if (source.x <= -1 || source.y <= -1 || source.x >= size.x || source.y >= size.y) continue;
            const Vec2 corner = glm::floor(source);
            // The place between four neighbours, in sixteenths. The four weights add up to 256:
            // for u = 4 and v = 8 they are 96, 32, 96 and 32. So the sum of the pixels can't
            // overflow a part.
            const auto u = static_cast<std::uint32_t>((source.x - corner.x) * 16),
                       v = static_cast<std::uint32_t>((source.y - corner.y) * 16);
            const int left = static_cast<int>(corner.x), top = static_cast<int>(corner.y);
            const Pixel pixel = Times(at(left, top), (16 - u) * (16 - v)) + Times(at(left + 1, top), u * (16 - v)) +
                                Times(at(left, top + 1), (16 - u) * v) + Times(at(left + 1, top + 1), u * v);
            if (pixel) Put(to[x], Tinted(pixel, parts));
        }
    }
}

Bitmap Shrink(const Bitmap& picture, int width, int height) {
    width = std::max(width, 1), height = std::max(height, 1);
    Bitmap small(width, height);
    small.isOpaque = picture.isOpaque;
    const float across = static_cast<float>(picture.width) / static_cast<float>(width),
                down = static_cast<float>(picture.height) / static_cast<float>(height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            // What lies below the new pixel, by how much of it does.
            const float left = static_cast<float>(x) * across, top = static_cast<float>(y) * down;
            std::array<float, 4> sum{};
            float all = 0;
            for (int v = static_cast<int>(top); v < picture.height && static_cast<float>(v) < top + down; ++v)
                for (int u = static_cast<int>(left); u < picture.width && static_cast<float>(u) < left + across; ++u) {
                    // How much of this column lies below the new pixel. From 5 to 2 wide, each new
                    // one spans 2.5: the first takes columns 0 and 1 whole and half of column 2,
                    // the second the other half and the last two.
                    const float wide =
                        std::min(static_cast<float>(u + 1), left + across) - std::max(static_cast<float>(u), left);
                    const float tall =
                        std::min(static_cast<float>(v + 1), top + down) - std::max(static_cast<float>(v), top);
                    const Pixel pixel =
                        picture.pixels[static_cast<std::size_t>(v) * static_cast<std::size_t>(picture.width) +
                                       static_cast<std::size_t>(u)];
                    // Colours multiplied by their alpha can be averaged as they are: clear pixels
                    // add no colour of their own.
                    for (unsigned i = 0; i < 4; ++i) sum[i] += static_cast<float>(pixel >> 8 * i & 255) * wide * tall;
                    all += wide * tall;
                }
            Pixel& made = small.pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) +
                                       static_cast<std::size_t>(x)];
            // The parts are or'ed in, so the new bitmap has to start out at 0.
            for (unsigned i = 0; i < 4 && all > 0; ++i)
                made |= static_cast<Pixel>(std::min(sum[i] / all + 0.5f, 255.0f)) << 8 * i;
        }
    return small;
}

void Enlarge(const Bitmap& picture, Pixel* to, int width, int height, int pitch) {
    // Steps in 65536ths of a pixel, chosen so that the first and last pixels land on the ends.
    // From 3 to 5 a step is 32768, which gives the places 0, 0.5, 1, 1.5 and 2. A target of 1
    // would divide by 0 without the lower bound.
    const auto step = [](int from, int into) { return ((from - 1) << 16) / std::max(into - 1, 1); };
    const int across = step(picture.width, width), down = step(picture.height, height);
    // Each row is drawn out once; what is new lies between two of them.
    std::array<std::vector<Pixel>, 2> rows;
    std::array<int, 2> known{-1, -1};
    const auto wide = [&](int y) {
        // Even rows go in one place and odd ones in the other, so a row and the next never push
        // each other out.
        const auto place = static_cast<std::size_t>(y & 1);
        std::vector<Pixel>& row = rows[place];
        if (std::exchange(known[place], y) == y) return row.data();
        row.resize(static_cast<std::size_t>(width));
        const Pixel* from = picture.pixels.data() + static_cast<std::ptrdiff_t>(y) * picture.width;
        for (int x = 0, at = 0; x < width; ++x, at += across) {
            // The last column has no right neighbour and is mixed with itself.
            const int left = at >> 16, right = std::min(left + 1, picture.width - 1);
            const auto part = static_cast<std::uint32_t>(at >> 8 & 255);
            row[static_cast<std::size_t>(x)] = Between(from[left], from[right], part);
        }
        return row.data();
    };
    for (int y = 0, at = 0; y < height; ++y, at += down, to += pitch) {
        const auto part = static_cast<std::uint32_t>(at >> 8 & 255);
        const Pixel *upper = wide(at >> 16), *lower = wide(std::min((at >> 16) + 1, picture.height - 1));
        int x = 0;
#ifdef __SSE2__
        // Both factors add up to 256, so the two scaled rows can be added byte by byte without a
        // carry.
        const __m128i above = _mm_set1_epi16(static_cast<short>(256 - part)),
                      below = _mm_set1_epi16(static_cast<short>(part));
        const auto four = [&](const Pixel* row) { return _mm_loadu_si128(reinterpret_cast<const __m128i*>(row + x)); };
        for (; x + 4 <= width; x += 4)
            _mm_storeu_si128(reinterpret_cast<__m128i*>(to + x),
                             _mm_add_epi8(TintedFour(four(upper), above), TintedFour(four(lower), below)));
#endif
        for (; x < width; ++x) to[x] = Between(upper[x], lower[x], part);
    }
}

void Tint(Bitmap& picture, Color color) {
    for (Pixel& pixel : picture.pixels) {
        const float alpha = static_cast<float>(pixel >> 24) / 255;
        if (alpha <= 0) continue;
        // Divided by the alpha to get the brightness of the colour itself, or half clear edges
        // would count as dark. Clear pixels were left out above, so it isn't 0.
        const float light = (0.3f * static_cast<float>(pixel >> 16 & 255) +
                             0.59f * static_cast<float>(pixel >> 8 & 255) + 0.11f * static_cast<float>(pixel & 255)) /
                            255 / alpha;
        // The colour itself where the picture is half light.
        const Vec3 own(color);
        // Both sides meet at 0.5, where the factor is 0.35 + 0.65 = 1. Black becomes 0.35 of the
        // colour and white goes 0.7 of the way from it to white, so shading survives.
        const Vec3 shade = light < 0.5f ? own * (0.35f + 1.3f * light) : Lerp(own, Vec3(1), (light - 0.5f) * 1.4f);
        pixel = ToPixel({shade, alpha * color.a});
    }
}

}  // namespace engine
