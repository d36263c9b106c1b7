#pragma once

#include "localworld/relay/RoomRules.h"
#include "masterdata/EnemyRows.h"
#include "realtime/SpawnMessages.h"

namespace localworld {

/// Which enemies stand where, what becomes of them, and what their bosses do next.
class EnemyRules : public RoomRules {
public:
    explicit EnemyRules(BattleRoom& room);
    void OnBegin() override;
    void OnReady(std::int32_t member, const Ostravins::ActorSocketType& actor) override;
    void OnStep() override;
    Fighter* Find(std::uint32_t id) override;
    void OnHurt(Fighter& fighter, std::int32_t member, std::int32_t damage) override;
    void OnFall(Fighter& fighter, std::int32_t member) override;
    /// What is on in this world. Clients load its enemies.
    const std::vector<std::int32_t>& Campaigns() const { return campaigns; }
    /// All who live.
    void Show(std::int32_t member);

private:
    /// A point around which enemies of one kind live. Who falls there comes back after a while.
    struct Nest {
        std::uint32_t master = 0, drop = 0;
        std::int32_t minLevel = 1, maxLevel = 1;
        std::uint8_t area = 1, point = 1;
        std::int32_t minPause = 0, maxPause = 0;  // seconds
        std::vector<RoomFrame> due = {};          // of those who come back
        bool isAnnounced = false;                 // when the first of its kind appears
    };
    struct Enemy : Fighter {
        Ostravins::SpawnEnemyElementSocketType spawn;
        std::int32_t nest = -1;
        bool isTarget = false;                       // whose end wins the quest
        std::uint32_t drop = 0;                      // a reward box
        std::map<std::int32_t, std::int32_t> dealt;  // damage by member
        std::uint32_t mother = 0;                    // who called it
        Ostravins::ZakoTargetLockSocketType lock;    // whom it hunts, and whose client says so
        Ostravins::Master::EnemyZakoExtraAIParam lastAct{};
        std::int32_t foe = 0;            // the member who brought it so far
        RoomFrame lastActFrom{}, end{};  // once that has happened, and once the act has begun
        // A boss only:
        Ostravins::Master::EnemyModeData mode{.MotionSpeedRatio = 100};  // its rage
        std::uint8_t rage = 0;                                           // the action that began it, while it lasts
        std::uint8_t actionNumber = 0, action = 0;
        Ostravins::BossActionDecideElementSocketType walk;  // to where it acts next
        RoomFrame arrival{};
        std::int32_t walkTime = 0;  // room frames
        std::uint32_t prey = 0;     // whom its action is for
        bool isPlaceSure = false;   // told by the leader, since the last decision
        RoomFrame nextDecision{};
        enum class Way { Stays, Leaves, Arrives } way{};  // to another area
        RoomFrame alone{};                                // since when
        std::uint8_t goal = 0;                            // the area
        std::vector<std::int64_t> closed = {};            // areas where it must not go
        bool HasBegun() const { return spawn.IsBoss && (actionNumber != 0 || Hp() < numbers->GetTotalParameter().MaxHp); }
    };
    Enemy& Add(std::uint32_t master, std::uint32_t level, std::uint8_t area, std::uint8_t point, bool isBoss,
               std::uint32_t drop);
    /// Where the clients put a boss that comes into an area.
    engine::Vec3 BossPoint(std::uint8_t area) const;
    void SpawnOfQuest();
    void SpawnOfWorld();
    /// Theirs come one after the other, while the battle runs.
    void SpawnOfCampaigns();
    static Nest WorldNest(std::int64_t row);
    /// The bosses that a quest or raid is about.
    void SpawnTargets(const std::string& battles, const std::string& targets);
    void Settle(const Nest& nest, std::uint32_t count);
    Enemy& SpawnAt(std::int32_t nest);
    void BringBack();
    /// Its brood appears when it calls or dies, near it.
    void Reserve(const Enemy& mother);
    bool HasBrood(const Enemy& mother) const;
    void Lock(std::int32_t member, const Ostravins::ZakoTargetLockSocketType& lock);
    /// Nearly beaten, some flee or burst.
    void BeginLastAct(Enemy& enemy);
    /// Beaten or fled.
    void Leave(const Enemy& enemy, std::int32_t member);
    void Decide(Enemy& boss);
    /// After a while it goes where its prey has fled.
    void Follow(Enemy& boss);
    Ostravins::BossActionDecideElementSocketType Decision(Enemy& boss, Ostravins::AIShared::BehaviorActionType type,
                                                          engine::Vec3 destination);
    void Remove(std::uint32_t id);
    void TellOf(const Enemy& boss, std::int32_t member, bool isNews);
    void ShowBosses();
    /// Those who live around that point, to a member of the tutorial who may be too far away to meet them.
    void Name(std::uint8_t point, std::int32_t member);

    std::map<std::uint32_t, Enemy> enemies;  // by id with type
    std::map<std::uint32_t, Enemy> gone;     // their last blows are still on the way
    struct Newcomer {
        std::int32_t member = 0;
        RoomFrame next{};  // when he is told how the bosses are
        int told = 0;
    };
    std::vector<Newcomer> newcomers;
    std::vector<Nest> nests;
    std::vector<std::int32_t> campaigns;
    std::int32_t returnsLeft = 0;  // in a quest; a world has no end
    std::uint32_t lastNumber = 0;
    RoomFrame nextShow{};
};

}  // namespace localworld
