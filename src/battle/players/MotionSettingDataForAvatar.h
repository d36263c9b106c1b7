#pragma once

#include <map>
#include <string>

/// Which motions and timelines belong to somebody with that weapon. Whoever makes avatars writes it, by motion.
struct MotionSettingDataForAvatar {
    struct Data {
        std::string Motion;
        bool Gender = false;    // one for men and one for women
        bool TimeLine = false;  // it has one of its own
        std::string TimeLineName;
    };
    std::string Actor, Weapon, EnemyId, DirName;
    std::map<std::string, Data> Datas;
};
