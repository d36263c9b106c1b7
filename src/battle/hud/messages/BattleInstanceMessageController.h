#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/CustomBehaviour.h"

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

    /// Again, it only takes the new width and accepts messages. Outside battles there are no icons and no tables.
    void Init(float screenWidth, SpriteTable skillIconSprite = nullptr, TableContainer* tableContainer = nullptr,
              SpriteTable jobIconSprite = nullptr);
    bool IsInitialized() const { return isInitialized; }
    void Reset();
    /// The end callback always comes: at once when no messages are accepted, and when the message is cut short.
    void RegisterMessage(const std::string& message, engine::Action endCallback);
    void RegisterSkill(Ostravins::IconCategory category, std::uint32_t skillId, const std::string& message,
                       engine::Action endCallback);
    void RegisterJob(std::uint32_t jobId, std::int32_t genderId, const std::string& message,
                     engine::Action endCallback);
    void UpdateLogic();
    void Stop();
    /// Brings the current message to rest; it stays the current one.
    void EndSequence();
    /// Takes the current message away, so that the next one comes.
    void EndSequenceComplete();
    bool IsActiveObj() const;

private:
    bool isInitialized = false;
};
