/*
 * Declares what is visible of map objects, apart from their game logic. MapObject keeps the model
 * and its place, and TreasureBoxObject adds three poses that depend on whether a key is needed.
 * SetNeedKey therefore has to come before the first pose is played.
 */
#pragma once

#include "framework/CustomBehaviour.h"

namespace engine {
class Animator;
}
namespace Quon {
struct AssetFileInfo;
}

/// What can be seen of something on the map.
class MapObject : public Tavro::CustomBehaviour {
public:
    using Vec3 = engine::Vec3;

    virtual void Init();
    // Uses full size and no offset; the call is virtual, so an override of the longer form is used
    // here as well.
    virtual void SetupModel(engine::SceneObject* model) { SetupModel(model, 100, 100, 100, 0); }
    /// All in hundredths.
    virtual void SetupModel(engine::SceneObject* model, int xSize, int ySize, int zSize, int zOffset);
    virtual void Clear();
    Vec3 Position() const { return Object()->Position(); }
    void SetPosition(Vec3 value) { Object()->SetPosition(value); }
    engine::Quat Rotation() const { return Object()->Rotation(); }
    void SetRotation(engine::Quat value) { Object()->SetRotation(value); }
    PROPERTY(bool, IsInit, false)
    PROPERTY(bool, IsActive, false)

protected:
    engine::Ref<engine::SceneObject> modelRoot;
};

/// A chest as one sees it: the common one, or the one that needs a key.
class TreasureBoxObject : public MapObject {
public:
    static constexpr const char *PrefabName = "Assets/AssetBundle/mapobjects/TreasureBoxObject.prefab",
                                *ModelName1 = "Assets/AssetBundle/mapobjects/Chr_obj_0010.prefab",
                                *ModelName2 = "Assets/AssetBundle/mapobjects/Chr_obj_0011.prefab";

    static std::vector<Quon::AssetFileInfo> GetResourceBundleInfos();
    // Stores the flag without replaying anything, so a pose already shown stays until the next
    // Idle, Open or OpenIdle.
    void SetNeedKey(bool value) { isNeedKey = value; }
    bool IsNeedKey() const { return isNeedKey; }
    void SetupModel(engine::SceneObject* model) override;
    void Idle() { Play(0); }
    void Open() { Play(1); }
    // The pose of a chest that is already open, without the opening motion that Open plays.
    void OpenIdle() { Play(2); }

private:
    void Play(int state);
    bool isNeedKey = false;
    engine::Ref<engine::Animator> animator;
};
