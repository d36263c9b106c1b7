#pragma once

#include <vector>

#include "engine/Fields.h"

/// Lines a metre apart on the sides of a box around the stage, to measure by.
class TimeLinePreviewScaleBox : public engine::Component {
public:
    void OnMade();
    void OnPicture(engine::PictureArea& area);
    /// Two for each line.
    const std::vector<engine::Vec3>& LineVertexList() const { return lineVertexList; }

private:
    static constexpr int size = 100, division = 100;
    std::vector<engine::Vec3> lineVertexList;
};
