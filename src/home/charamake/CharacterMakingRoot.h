#pragma once

#include "home/charamake/CharacterMakingAvatarSelect.h"
#include "home/charamake/CharacterMakingJobSelect.h"

class SceneCharacterMaking;
class SpriteScriptableObject;
class TableContainer;

/// The menus of character making, and what is chosen in them.
class CharacterMakingRoot : public Tavro::CustomBehaviour {
public:
    using MenuType = CharacterMakingRoot_MenuType;
    using ChangeEventType = CharacterMakingRoot_ChangeEventType;
    struct AvatarData {
        std::uint32_t JobId = 0, GenderId = 0;  // 0 male, 1 female
        std::uint32_t HairId = 0, HairColorId = 0, SkinColorId = 0, EyeId = 0, VoiceId = 0;
    };
    struct Icons {
        const SpriteScriptableObject *job, *hair, *color;  // none where they could not be loaded
    };

    void Setup(SceneCharacterMaking& owner, const TableContainer& tables, const Icons& icons);
    void ActivateJobSelect();
    void ActivateAvatarSelect();
    /// With the ids of the master data.
    AvatarData GetAvatarData() const;
    void UpdateLogic();

private:
    void SetupJobSelect(const TableContainer& tables, const Icons& icons);
    void SetupAvatarSelect(const TableContainer& tables, const Icons& icons);
    std::vector<CharacterMakingJobSelect::JobData> MakeJobData(const TableContainer& tables, const Icons& icons) const;
    static CharacterMakingAvatarSelect::ResourcePackage GetResourcePackage(const TableContainer& tables,
                                                                           const Icons& icons);
    void DecideJobAction();
    void ChangeMenuEvent(MenuType menuType);
    void ChangeAvatarEvent(ChangeEventType type, int id);

    PART(engine::Text, titleText);
    PART(CharacterMakingJobSelect, jobSelect);
    PART(CharacterMakingAvatarSelect, avatarSelect);
    engine::Ref<SceneCharacterMaking> scene;
    AvatarData selected;  // places in the rows
    bool isReady = false;
};
