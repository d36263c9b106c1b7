#pragma once

#include <map>
#include <string>
#include <vector>

/// How the world stands around the player of a battle: his area and its ground, its ways and chests, who is there,
/// light, music, lives, and who leads.
class Surroundings {
public:
    /// What is otherwise than at the last question: "way 1: to 2.1 at (27, 0)".
    std::vector<std::string> Tell();

private:
    std::map<std::string, std::string> last;
};
