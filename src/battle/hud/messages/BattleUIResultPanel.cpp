#include "battle/hud/messages/BattleUIResultPanel.h"

#include "battle/hud/BattleAnim.h"
#include "battle/hud/BattleAnimFailed.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "framework/CRC32.h"
#include "gameplay_common/GameMessageUtil.h"

REGISTER_COMPONENT(BattleUIResultPanel)

using Tavro::NameId;

void BattleUIResultPanel::StartAnim(ResultType resultType, Ostravins::BattleType, engine::Action onFinishedCallback) {
    const auto plain = [](const char* resource, engine::SceneObject* root) {
        return OstravinsBattleUtil::InstantiateObj<BattleAnim>(resource, root, true);
    };
    const auto failed = [this](const char* resource, std::uint32_t message) {
        auto* banner = OstravinsBattleUtil::InstantiateUIObj<BattleAnim>(resource, failedAnimRoot, true);
        if (auto* texts = banner ? banner->Object()->Get<BattleAnimFailed>() : nullptr)
            texts->MessageText()->SetText(GameMessageUtil::GetMessage(message));
        return banner;
    };
    BattleAnim* banner = nullptr;
    switch (resultType) {
        case ResultType::Clear: banner = plain("UI/Battle/ClearAnim", clearAnimRoot); break;
        case ResultType::GameOver: banner = failed("UI/Battle/FailedQuestAnim", NameId("Msg_Battle_10026000")); break;
        case ResultType::Retire: banner = failed("UI/Battle/RetireQuestAnim", NameId("Msg_Battle_10025900")); break;
        case ResultType::TimeUp: banner = plain("UI/Battle/TimeUpAnim", failedAnimRoot); break;
        case ResultType::MissionClear: banner = plain("UI/Battle/MissionClearAnim", failedAnimRoot); break;
    }
    if (!banner) return onFinishedCallback();  // the battle waits for it
    banner->SetFinishCallback(std::move(onFinishedCallback));
    banner->StartAnim(false, true);
}
