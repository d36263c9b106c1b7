#pragma once

#include "engine/Canvas.h"
#include "ui/OpenWindow.h"

namespace localworld {

/// A page of the publisher. It lies over the game until it is closed.
class LocalBoard : public engine::Component {
public:
    /// In the place of one that is open.
    static void Open(const std::string& title, const std::string& text);
    void OnMade();

private:
    void Close() { engine::Destroy(Object()); }
    PART(engine::Image, page);
    PART(engine::Text, title, "page/");
    PART(engine::Text, text, "page/");
    PART(engine::Button, closeButton, "page/");
    OpenWindow entry;
};

}  // namespace localworld
