#pragma once

#include <string>

#include <sys/types.h>

#include "tests/support/Courier.h"

/// A second player: this program again, in a process of its own, that plays on the same local world. It takes commands
/// and answers each; its frames pass only as it is told.
class Partner {
public:
    /// `role`: the disabled test that plays it. `world`: the folder of the local world.
    Partner(const std::string& role, const std::string& world, const std::string& folder);
    /// Gone without a goodbye, as a program that crashes.
    ~Partner();
    Partner(const Partner&) = delete;

    /// It works while the caller goes on, who asks for the answer later; but what it has to say to the servers waits
    /// until then.
    void Tell(const std::string& command) const;
    std::string Answer();
    std::string Ask(const std::string& command) { return Tell(command), Answer(); }

    // --- on its own side
    static std::string World();
    static std::string Folder();
    /// Empty once nobody commands any more.
    static std::string NextCommand();
    static void Reply(const std::string& answer);

private:
    pid_t process = -1;
    int link = -1;
    std::string log;
    Courier courier;
};
