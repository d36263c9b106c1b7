#include "battle/result/BattleResultRewardPanel.h"

#include "engine/Unbuilt.h"

using engine::Unbuilt;

REGISTER_COMPONENT(BattleResultRewardPanel)

void BattleResultRewardPanel::Init() { Unbuilt(); }
void BattleResultRewardPanel::SetQuestDetail(engine::SceneObject*, engine::SceneObject*) {}
void BattleResultRewardPanel::SetSpriteScriptable(SpriteTable, SpriteTable, SpriteTable, SpriteTable, SpriteTable,
                                                  SpriteTable, SpriteTable) {}
void BattleResultRewardPanel::SetQuestTitle(std::uint32_t, bool) { Unbuilt(); }
void BattleResultRewardPanel::Setup(SceneBattleResult&, bool, std::uint32_t, bool, std::int64_t, std::uint32_t,
                                    std::uint32_t, BattleResultReward&, const SpriteTable&, engine::Action endCallback,
                                    const SpriteTable&) {
    Unbuilt();
    endCallback();
}
void BattleResultRewardPanel::UpdateLogic() {}
void BattleResultRewardPanel::OnBackKey() {}
void BattleResultRewardPanel::OnToNextButton() {}
void BattleResultRewardPanel::Click() {}
void BattleResultRewardPanel::ToEquipDetail(const Ostravins::WebApi::Container::Equipment&) { Unbuilt(); }
void BattleResultRewardPanel::ToItemDetail(const Ostravins::WebApi::Container::Item&, Ostravins::RewardCategory) {
    Unbuilt();
}
void BattleResultRewardPanel::ToRuneDetail(const Ostravins::WebApi::Container::SkillRune&) { Unbuilt(); }
void BattleResultRewardPanel::SystemMsgEnqueue(std::string) { Unbuilt(); }
BattleResultRewardPanel::SpriteTable BattleResultRewardPanel::GetSpriteScriptableObject(Ostravins::IconCategory) const {
    return nullptr;
}
BattleResultRewardPanel::SpriteTable BattleResultRewardPanel::GetJobIcon() const { return nullptr; }
