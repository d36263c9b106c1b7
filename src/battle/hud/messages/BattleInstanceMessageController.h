#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "framework/CustomBehaviour.h"

class BattleInstanceMessageObj;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class IconCategory : int;
}

/// Short notices that slide across the screen one after another. Its owner steps it.
class BattleInstanceMessageController : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    enum class MsgType : int { Default, Skill, Job };
    struct MessageData {
        BattleInstanceMessageController::MsgType MsgType{};
        std::string Message;
        engine::Action EndCallback;
        Ostravins::IconCategory IconCategory{};  // of a skill
        std::uint32_t SkillId = 0, JobId = 0;
        std::int32_t GenderId = 0;
    };

    /// Again, it only takes the new width and accepts messages. Outside battles there are no icons and no tables.
    void Init(float screenWidth, SpriteTable skillIconSprite = nullptr, TableContainer* tableContainer = nullptr,
              SpriteTable jobIconSprite = nullptr);
    bool IsInitialized() const { return isInitialized; }
    /// Takes away what is shown and forgets what waits, end callbacks included.
    void Reset();
    /// The end callback comes when the message has left the screen; at once where none are accepted.
    void RegisterMessage(const std::string& message, engine::Action endCallback);
    /// Before all that waits. The end callback comes when that has been read, too.
    void RegisterFirst(const std::string& message, engine::Action endCallback);
    void RegisterSkill(Ostravins::IconCategory category, std::uint32_t skillId, const std::string& message,
                       engine::Action endCallback);
    void RegisterJob(std::uint32_t jobId, std::int32_t genderId, const std::string& message,
                     engine::Action endCallback);
    /// News that nobody waits for stay until no window hides them.
    void UpdateLogic();
    /// An open window lies over them.
    bool IsHidden() const;
    /// Accepts no more. A battle may wait for a message that now never shows, so all end callbacks come.
    void Stop();
    /// Holds the current message where it stands; the next one waits for EndSequenceComplete.
    void EndSequence();
    /// Takes the current message away without its end callback, so that the next one comes.
    void EndSequenceComplete();
    bool IsActiveObj() const { return activeObj != nullptr; }

private:
    struct Shown {
        engine::Ref<BattleInstanceMessageObj> object;
        engine::Action endCallback;
    };
    std::vector<engine::Ref<BattleInstanceMessageObj>>& PoolOf(MsgType type) {
        return pools[static_cast<std::size_t>(type)];
    }
    void MakePool(MsgType type, const char* resource);
    void Register(MessageData data);
    void Emit(const MessageData& data);
    void SetIcon(BattleInstanceMessageObj& object, const MessageData& data) const;
    /// Back to its pool; gives the end callback of its message.
    engine::Action Free(BattleInstanceMessageObj* object);

    FIELD(int, ObjectNum, 2);
    FIELD(float, slideTime, 0.2f);
    FIELD(float, viewTime, 1);
    std::array<std::vector<engine::Ref<BattleInstanceMessageObj>>, 3> pools;
    std::vector<Shown> activeObjects;
    engine::Ref<BattleInstanceMessageObj> activeObj;  // slides in or stands
    std::deque<MessageData> messageQueue;
    SpriteTable skillIconSprite, jobIconSprite;
    engine::Ref<TableContainer> tableContainer;
    float screenWidth = 720;
    bool isActive = false, isInitialized = false;
};
