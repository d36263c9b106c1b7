#pragma once

#include <future>

#include "localworld/sdk/SdkThread.h"

/// What the publisher is asked after it was made waits until it opens.
class PublisherGate {
public:
    explicit PublisherGate(localworld::SdkThread& thread) {
        thread.Run([opened = promise.get_future().share()] {
            const engine::DeliberateWait wait;
            opened.wait();
        });
    }
    ~PublisherGate() { Open(); }
    void Open() {
        if (!std::exchange(isOpen, true)) promise.set_value();
    }

private:
    std::promise<void> promise;
    bool isOpen = false;
};
