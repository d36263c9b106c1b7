/*
 * Writes the layer name and order into the renderers found on its object at that moment; a
 * renderer added later keeps its own values until Apply runs again.
 */
#include "ui/SortingLayer.h"

#include "engine/Media.h"

REGISTER_COMPONENT(Sorting_Layer_script)
REGISTER_COMPONENT(SortingLayerEditor)
REGISTER_COMPONENT(UITouchArea)

void Sorting_Layer_script::SetLayerName(std::string value) {
    layerName = std::move(value);
    Apply();
}

void Sorting_Layer_script::SetOrderInLayer(int value) {
    orderInLayer = value;
    Apply();
}

void Sorting_Layer_script::Apply() {
    for (const auto& component : Object()->Components())
        if (auto* renderer = dynamic_cast<engine::Renderer*>(component.get())) {
            renderer->sortingLayer = layerName;
            renderer->sortingOrder = orderInLayer;
        }
}
