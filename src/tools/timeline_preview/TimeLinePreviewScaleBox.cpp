/*
 * Builds the lines of a measuring grid once, in OnMade, and draws them from the same list in every
 * OnPicture. Two points in a row make one line.
 */
#include "tools/timeline_preview/TimeLinePreviewScaleBox.h"

#include "battle/scene/BattlePicture.h"

REGISTER_COMPONENT(TimeLinePreviewScaleBox)

void TimeLinePreviewScaleBox::OnMade() {
    constexpr float half = size / 2.0f, top = size;
    // Twelve lines of two points at each of the 101 steps make 2424 points.
    lineVertexList.reserve((division + 1) * 24);
    for (int i = 0; i <= division; ++i) {
        // h runs up the walls from 0 to 100 while b runs across from -50 to 50: i = 30 gives h =
        // 30 and b = -20.
        const float h = static_cast<float>(i * size) / division, b = h - half;
        const engine::Vec3 lines[] = {
            {b, 0, half},    {b, 0, -half},   {b, top, half},   {b, top, -half},
            {b, 0, half},    {b, top, half},  {b, 0, -half},    {b, top, -half},
            {half, h, half}, {-half, h, half}, {half, h, -half}, {-half, h, -half},
            {half, h, half}, {half, h, -half}, {-half, h, half}, {-half, h, -half},
            {half, 0, b},    {-half, 0, b},   {half, top, b},   {-half, top, b},
            {half, 0, b},    {half, top, b},  {-half, 0, b},    {-half, top, b}};
        lineVertexList.insert(lineVertexList.end(), std::begin(lines), std::end(lines));
    }
}

void TimeLinePreviewScaleBox::OnPicture(engine::PictureArea& area) {
    constexpr engine::Color yellow{1, 0.92156863f, 0.015686275f, 1};
    for (std::size_t i = 0; i + 1 < lineVertexList.size(); i += 2)
        BattlePicture::DrawLine(area, lineVertexList[i], lineVertexList[i + 1], yellow);
}
