#pragma once

#include <atomic>
#include <memory>

#include "localworld/sdk/SdkThread.h"

/// What the publisher is asked after it was made waits until it opens.
class PublisherGate {
public:
    explicit PublisherGate(localworld::SdkThread& thread) {
        thread.Await([isOpen = isOpen] { return isOpen->load(); });
    }
    ~PublisherGate() { Open(); }
    void Open() { *isOpen = true; }

private:
    const std::shared_ptr<std::atomic<bool>> isOpen = std::make_shared<std::atomic<bool>>(false);
};
