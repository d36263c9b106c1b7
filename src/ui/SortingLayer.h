#pragma once

#include <string>

#include "engine/Canvas.h"

/// Puts every renderer of its object on a layer and into an order there, among the canvas's elements.
class Sorting_Layer_script : public engine::Component {
public:
    const std::string& LayerName() const { return layerName; }
    void SetLayerName(std::string value);
    int OrderInLayer() const { return orderInLayer; }
    void SetOrderInLayer(int value);
    void OnMade() { Apply(); }

private:
    void Apply();
    FIELD(std::string, layerName, "Default");
    FIELD(int, orderInLayer, 0);
};

/// The same under the names that other templates use.
class SortingLayerEditor : public Sorting_Layer_script {
public:
    const std::string& GetLayerName() const { return LayerName(); }
    int GetOrderInLayer() const { return OrderInLayer(); }
};

/// Draws nothing, yet takes the pointer.
class UITouchArea : public engine::Graphic {};
