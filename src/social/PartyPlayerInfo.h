#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"
#include "gameplay_common/GenderType.h"

class PartyPlayerInfoObj;
class SpriteScriptableObject;
class TableContainer;
struct PlayerManager_QuestUserData;
struct PlayerManager_UserInfo;
namespace engine {
template <class T>
class List;
}
namespace Ostravins::WebApi::Container {
struct Medal;
struct QuestRoomUser;
struct UserData;
struct UserJob;
}  // namespace Ostravins::WebApi::Container

/// The members of a party side by side, four at most, wherever a party is shown.
class PartyPlayerInfo : public Tavro::CustomBehaviour {
public:
    template <class T>
    using List = engine::List<T>;
    using UserData = Ostravins::WebApi::Container::UserData;
    using UserJobs = List<Ostravins::WebApi::Container::UserJob>;
    using Medals = List<Ostravins::WebApi::Container::Medal>;
    using ProfileAction = engine::Callback<void(const UserData&, const UserJobs&, const Medals&)>;
    struct PlayerDatas {
        std::uint32_t uID = 0, jID = 0, jLV = 0;
        Ostravins::GenderType geType{};
        std::string name;
        std::uint32_t score = 0;
        bool isActive = false;  // somebody is there
        std::uint32_t fState = 0, fPoint = 0;
        std::string userKey;
        std::int32_t index = 0;
        bool isLeader = false;
        std::uint32_t ID = 0;  // told when he is to be kicked
        bool IsFriend() const;
    };

    virtual ~PartyPlayerInfo() = default;
    void Init(const std::shared_ptr<SpriteScriptableObject>& jobSprite, bool isFriendMarkActive,
              TableContainer* container);
    void InitFriendEffect();
    void SetRecruit(engine::Action callback);
    void SetBattleProfileCallback(engine::Callback<void(std::uint32_t)> callback);
    void SetToProfile(ProfileAction toProfile);
    void SetToKick(engine::Callback<void(std::uint32_t)> toKick);

    void SetQuestUser(std::span<const PlayerManager_QuestUserData> users, std::uint32_t leaderId);
    void SetQuestUser(const List<Ostravins::WebApi::Container::QuestRoomUser>& users);
    /// Places may be empty.
    void SetWorldUser(std::span<const PlayerManager_UserInfo* const> userInfos);
    void SetUser(const List<UserData>& users, const std::vector<UserJobs>& jobs, const std::vector<Medals>& medals,
                 const std::vector<std::uint32_t>& Ids, bool isKick);
    void SetUser(std::span<const PlayerDatas> users, bool isKick, bool isMyEffect);
    /// While he is thrown out.
    void OnKickActiveButton(std::uint32_t id);

protected:
    /// A place that nobody has. `isKick`: the player leads a lobby, which looks for members. `isLed`: another one
    /// leads the party.
    virtual void SetEmptyObj(PartyPlayerInfoObj& panel, bool isKick, bool isLed);

private:
    PART(engine::LayoutGroup, panelRoot);
    std::vector<engine::Ref<PartyPlayerInfoObj>> objList;
    bool isRecruitActive = false, isFriendEffectActive = false, useBattleProfile = false;
    engine::Ref<TableContainer> tableContainer;
};
