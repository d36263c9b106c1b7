#include "battle/result/BattleResultPage.h"

#include "engine/Unbuilt.h"
#include "gameplay_common/GameSound.h"

void BattleResultPage::Setup() {
    sndCmnPlayer = Ostravins::GameSound::FindSoundPlayer(Ostravins::GameSound::PlayerType::Home);
}
void BattleResultPage::InObject(engine::Action completeCallback) {
    engine::Unbuilt();
    completeCallback();
}
void BattleResultPage::OutObject(engine::Action completeCallback) {
    engine::Unbuilt();
    completeCallback();
}
std::vector<BattleResultPage::RewardData> BattleResultPage::CreateRewardDatas(const BattleResultReward&,
                                                                              BattleResultRewardPanel&) {
    engine::Unbuilt();
    return {};
}
