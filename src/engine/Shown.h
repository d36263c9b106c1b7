#pragma once
// What is flat and shows now: for whatever asks what lies under a finger, and for the picture.

#include <vector>

#include "engine/Math.h"
#include "engine/SceneObject.h"

namespace engine {

class Backdrop;
class ScrollRect;

struct Shown {
    SceneObject* object;
    Mat4 toScreen;      // from its own coordinates to pixels
    Rect rect;          // in its own coordinates
    Rect clip;          // the pixels that masks leave it
    float alpha;        // of the groups above it
    int order;          // of its canvas
    bool takesPointer;  // something on it does, and nothing above forbids it
    bool isInteractable;
    bool isClosing;                      // it covers what lies below it, but hears no finger
    bool isDrawn;                        // something on it is, if only now and then
    const ScrollRect* scroll = nullptr;  // that it has
    const Backdrop* backdrop = nullptr;  // this is what lies behind the object, not the object itself

    bool Contains(Vec2 screen) const;
    Vec2 ToScreen(Vec2 local) const { return Vec2(toScreen * Vec4(local, 0, 1)); }
    /// The upright box around it on the screen, within its clip.
    Rect Bounds() const;
};

/// Lowermost first. Good until the next call, which uses the same memory.
const std::vector<Shown>& WhatShows();
/// What a finger there would touch, or none.
const Shown* Uppermost(const std::vector<Shown>& shown, Vec2 screen);
/// A tap may last a single frame; people are to see it a little longer.
bool WasJustPressed(const SceneObject& object);
/// What is pressed now hears no click when it is released.
void DropClick();

Rect Intersection(Rect a, Rect b);

}  // namespace engine
