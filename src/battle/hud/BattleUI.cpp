#include "battle/hud/BattleUI.h"

#include "battle/hud/messages/BattleBossStagingName.h"
#include "battle/hud/messages/BattleScreenTapAction.h"
#include "engine/Unbuilt.h"
#include "framework/AssetFileInfo.h"
#include "home/social/ChatManager.h"
#include "ui/CustomVideoPlayer.h"
#include "ui/SpriteScriptableObject.h"

using engine::Unbuilt;

BattleUI::BattleUI() = default;
BattleUI::~BattleUI() = default;

const std::vector<Quon::AssetFileInfo>& BattleUI::AssetFileInfos() {
    static const auto infos = [] {
        std::vector<Quon::AssetFileInfo> all;
        for (const char* name : {"StatusIconAtlas", "SkillIconAtlas", "SkillNameAtlas", "ItemIconAtlas", "JobIconAtlas",
                                 "ChatStampAtlas", "MaterialIconAtlas", "EquipmentIconAtlas", "MonsterIconAtlas",
                                 "EquipTypeIconAtlas", "WorldImageAtlas", "AwardIconAtlas", "FoodIconAtlas"})
            all.push_back({"icon", name, engine::IsA<SpriteScriptableObject>});
        return all;
    }();
    return infos;
}

void BattleUI::Init(BattleSceneManager&, int, const LoadedAssetBundles&, engine::Action, engine::Action, engine::Action,
                    engine::Action) {
    Unbuilt();
}
void BattleUI::SetMainCamera(engine::Camera*) { Unbuilt(); }
void BattleUI::UpdateLogic(BattleSceneManager&) { Unbuilt(); }

void BattleUI::ChangeUIType(UIType type) { curUIType = type; }
void BattleUI::SetFloatingVisivle(bool) { Unbuilt(); }
BattleUI::SpriteTable BattleUI::GetIconScriptable(AssetType type) const {
    const auto index = static_cast<std::size_t>(type);
    return index < iconScriptables.size() ? iconScriptables[index] : nullptr;
}
void BattleUI::SetWorldMimimapMode(bool flag) { isWorldMimimapMode = flag; }

REGISTER_COMPONENT(BattleUI)
