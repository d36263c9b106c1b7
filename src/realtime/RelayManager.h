#pragma once

#include <string>

#include "framework/Singleton.h"
#include "realtime/RoomClient.h"

namespace Quon::Sys {

/// Owns the one client of the realtime relay, which serves every lobby and battle of the run.
class RelayManager : public Tavro::Singleton<RelayManager> {
public:
    class Socket : public Ostravins::Relay::RoomClient {
    public:
        /// Receives, sends and keeps its timers; once a frame.
        virtual void UpdateLoop() = 0;
        virtual std::string GetStateStr() const = 0;
        /// Reconnections made by itself.
        PROPERTY(std::int32_t, reconnectCount, 0)
    };

    static void Init();
    static void Update() {
        if (Socket* socket = Client()) socket->UpdateLoop();
    }
    static void Destroy() { Instance()->client = nullptr; }
    /// None until Init.
    static Socket* Client() { return IsValid() ? Instance()->client.Get() : nullptr; }
    static void SetClient(engine::Own<Socket> value) { Instance()->client = std::move(value); }

private:
    engine::Own<Socket> client;
};

}  // namespace Quon::Sys
