#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/Canvas.h"
#include "framework/CustomBehaviour.h"

class ActorBase;
class SpriteScriptableObject;
struct BuffController_BuffData;
namespace Quon::BinarySheet {
template <class T>
class Accessor;
}
namespace Ostravins {
struct OstravinsBattleDefine;
namespace Master {
struct BuffIconMasterData;
struct StAilmentIconMasterData;
}  // namespace Master
}  // namespace Ostravins

/// Which icon each effect has, and in what order they stand.
struct StatusEffectUi_Tables {
    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::StAilmentIconMasterData>> ailments;
    std::shared_ptr<Quon::BinarySheet::Accessor<Ostravins::Master::BuffIconMasterData>> buffs;
    const Ostravins::OstravinsBattleDefine* defines = nullptr;
};

/// The small icons of what affects an actor: food, buffs, buildings, ailments.
class StatusEffectUi : public Tavro::CustomBehaviour {
public:
    static constexpr engine::Vec2 BareSize{200, 48};
    static constexpr float iconSize = 48;
    using Tables = StatusEffectUi_Tables;

    void Init();
    void SetSpriteData(std::shared_ptr<SpriteScriptableObject> sprites) { statusSprite = std::move(sprites); }
    void UpdateStatus(const ActorBase& actor, const Tables& tables);
    /// Until the next update, which looks at the actor.
    void ShowFoodIcon(bool on) { shown.hasFood = on; }
    /// Takes the icon of a buff among those to show; meals have icons of their own. False if there is none.
    bool SetBuff(const BuffController_BuffData& buff, const Tables& tables, bool isSkill);
    void ClearIcon();

private:
    enum class SortOrder : std::size_t { Food, Treasure, StAilment, Building };
    struct IconImageData {
        std::string IconName;
        int OrderId;
    };
    /// What an actor's strip was last made of.
    struct State {
        const void* actor = nullptr;
        std::uint32_t actorId = 0, skillBuffs = 0, itemBuffs = 0, buildings = 0;
        std::uint8_t ailments = 0;  // a bit for each
        bool hasFood = false;
        bool operator==(const State&) const = default;
    };
    static State Read(const ActorBase& actor);
    void Gather(const ActorBase& actor, const Tables& tables);
    void CheckBuffData(const ActorBase& actor, const Tables& tables);
    void CheckAilment(const ActorBase& actor, const Tables& tables);
    static int OrderOf(SortOrder group, const Tables& tables);

    FIELD(int, iconMaxCount, 4);
    std::vector<engine::Ref<engine::Image>> iconImage;
    std::vector<IconImageData> iconImageList;
    std::shared_ptr<SpriteScriptableObject> statusSprite;
    State shown;
};
