/*
 * Declares the keeper of a story's characters, addressed from outside by character id and place id
 * alone. Loading is asynchronous, so the caller polls IsFinishLoadModel between Load and
 * Instanciate. Ids that Load was never given are tolerated: they are ignored or answered with a
 * default.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/Ref.h"
#include "story/AdvStageEvents.h"

class AvatarFactory;
class PlayerAnimationController;
class TableContainer;
struct AvatarPartsContainer;
namespace AssetBundles {
class AssetBundleLoadAssetOperation;
}

/// The cast of a story. One of them is the player.
class AdvCharacterManager : public engine::Referable {
public:
    ~AdvCharacterManager() override;
    void Init(TableContainer& tables, engine::SceneObject* root);
    void Load(const std::vector<std::uint32_t>& characterIds);
    bool IsFinishLoadModel() const;
    void Instanciate();

    /// In the place of whoever stands there.
    void ShowModel(std::uint32_t characterId, std::uint32_t positionId, const AdvBgDataContainer& bg);
    void HideModel(std::uint32_t characterId);
    std::string GetNameLabel(std::uint32_t characterId) const;
    void PlayAnim(std::uint32_t characterId, std::uint32_t animId);
    // False also for someone unknown or without a model.
    bool IsCharActive(std::uint32_t characterId) const;
    engine::Vec3 GetCharLocalPosition(std::uint32_t characterId) const;

private:
    struct CharacterData {
        engine::Ref<engine::SceneObject> Model;
        // 0 means that he stands nowhere; otherwise it is his key in layoutDict.
        std::uint32_t PositionId = 0;
        std::string NameLabel;
        engine::Ref<PlayerAnimationController> AnimationController;  // the player's
    };
    // Remembers for whom a model is loading, so that Instanciate can hand it to the right entry.
    struct LoadAssetOperationData {
        std::uint32_t CharacterId;
        std::shared_ptr<AssetBundles::AssetBundleLoadAssetOperation> Operation;
    };
    void LoadAvatar(CharacterData& data);
    void CreatedAvatarCallback(engine::SceneObject* model, const AvatarPartsContainer& parts);
    void Leave(CharacterData& character);
    /// None for a place that the background doesn't have.
    static const AdvTransformData* GetTransformData(std::uint32_t positionId, const AdvBgDataContainer& bg);

    // Filled by Load; hiding a character doesn't remove him.
    std::map<std::uint32_t, CharacterData> charDataDict;
    std::map<std::uint32_t, std::uint32_t> layoutDict;  // who stands at a place
    // Kept after Instanciate, since the destructor unloads once per operation.
    std::vector<LoadAssetOperationData> operations;
    engine::Ref<TableContainer> tables;
    engine::Ref<engine::SceneObject> modelRoot;
    engine::Ref<AvatarFactory> avatarFactory;
    // True from the request for the avatar until its callback.
    bool isCreatingAvatar = false;
};
