#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class BattleResultReward;
class BattleResultRewardPanel;
namespace Ostravins {
class GameSoundPlayer;
enum class RewardCategory : int;
}  // namespace Ostravins

/// Base of the pages after a battle. The panel brings a page in, plays it, skips what still plays, and takes it out.
class BattleResultPage : public Tavro::CustomBehaviour {
public:
    struct RewardData {
        std::uint32_t ID = 0;
        Ostravins::RewardCategory Category{};
        std::uint32_t Amount = 0;
        std::int64_t Aid = 0;  // the game server's number of it
        std::string Name;      // none for equipment
        bool IsOnece = false;
    };

    virtual ~BattleResultPage() = default;
    virtual void Setup();
    virtual void PageAction() {}
    virtual void SkipPageAction() { SetIsAction(false); }
    virtual void UpdateLogic() {}
    virtual void SetIsAction(bool isActive) { isPageAction = isActive; }
    virtual void InObject(engine::Action completeCallback);
    virtual void OutObject(engine::Action completeCallback);
    /// Empty when nothing was won.
    virtual std::vector<RewardData> CreateRewardDatas(const BattleResultReward& reward, BattleResultRewardPanel& brrp);

    bool IsPageAction() const { return isPageAction; }
    PROPERTY(bool, IsMessage, false)  // it has queued messages on the panel

protected:
    /// A list reaches from where it hangs down to a mark, however high the screen is. Before its Init.
    static void SetScrollListSize(engine::SceneObject& list, const engine::SceneObject& bottom);

    PARTS(engine::SceneObject, pageSlideObjects);
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;

private:
    /// One after the other.
    static void Slide(float way, const std::vector<engine::Ref<engine::SceneObject>>& parts,
                      engine::Action completeCallback);
    bool isPageAction = false;
};
