#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ActorBase;
class BattleUISinglePlayerTargetObject;
class SpriteScriptableObject;
class TableContainer;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins {
class GameSoundPlayer;
namespace Master {
struct StAilmentIconMasterData;
}
}  // namespace Ostravins

/// Asks which member of the party a skill is to serve.
class BattleUISinglePlayerTarget : public Tavro::CustomBehaviour {
public:
    using SpriteTable = std::shared_ptr<SpriteScriptableObject>;
    using AilmentIcons = std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::StAilmentIconMasterData>>;

    void Init(SpriteTable jobSprite, SpriteTable skillIconSprite, TableContainer* tables);
    void Open(engine::Callback<void(std::uint32_t actorId)> callback, int healAilmentAttribute,
              const std::string& imageName, const std::string& name, const std::string& desc);
    void Close();
    void AddPlayer(std::uint32_t actorId, int genderId, std::uint32_t jobId, const std::string& name,
                   const SpriteTable& statusIconSprite, const AilmentIcons& ailmentIcons, int playerIndex,
                   bool isControllPlayer);
    void Remove(std::uint32_t actorId);
    void SetMyPlayerIndex(std::uint32_t actorId, int playerIndex, bool isControllPlayer);
    void UpdateLogic(const ActorBase& actor, std::uint8_t myActorArea);
    bool IsOpen() const { return Object()->IsActiveSelf(); }
    bool HasChoice() const { return actorObjects.size() > 1; }

private:
    void OnPress(std::uint32_t actorId);

    PART(engine::Image, background, ".");
    PART(engine::Image, skillIcon);
    PART(engine::Text, skillNameText);
    PART(engine::Text, skillDescText);
    PART(engine::LayoutGroup, targetObjectRoot);

    std::map<std::uint32_t, engine::Ref<BattleUISinglePlayerTargetObject>> actorObjects;
    std::vector<engine::Ref<BattleUISinglePlayerTargetObject>> removedObjects;  // serve again
    int ailmentAttribute = 0;
    engine::Callback<void(std::uint32_t)> pressActorCallback;
    engine::Ref<Ostravins::GameSoundPlayer> sndCmnPlayer;
    engine::Ref<TableContainer> tableContainer;
    SpriteTable jobSprite, skillIconSprite;
};
