#pragma once

#include <cstdint>
#include <vector>

#include "framework/CustomBehaviour.h"

class BattleAnim;
class CommonConnect;

namespace engine {
class Image;
class Template;
}  // namespace engine

/// The overlay's touch blocker. Locks nest; the last one decides what is shown.
class InputMask : public Tavro::CustomBehaviour {
public:
    enum class LockType : int { NoLock, NoneImage, LoadingImage, ConnectingImage, NowLoadingImage };

    /// A lock with one owner, kept as its member: it takes its own entry away when it is replaced or goes.
    ///   checkLock = InputMask::Lock(InputMask::LockType::ConnectingImage);   ...   checkLock.Release();
    class Lock {
    public:
        Lock() = default;
        /// With a visit (ui/Visit.h) it ends with that at the latest.
        explicit Lock(LockType type, const engine::Referable* visit = nullptr);
        Lock(Lock&& other) noexcept : mask(std::exchange(other.mask, nullptr)), id(std::exchange(other.id, 0)) {}
        Lock& operator=(Lock other) noexcept { return std::swap(mask, other.mask), std::swap(id, other.id), *this; }
        ~Lock() { Release(); }
        void Release();
        bool IsHeld() const;

    private:
        engine::Ref<InputMask> mask;
        std::uint32_t id = 0;
    };

    /// The overlay's mask; none while there is no overlay.
    static InputMask* Existing();

    // --- for locks that one class takes and another ends
    void LockInput(LockType type);
    /// Ends the last of these; without one nothing happens.
    void UnlockInput();
    /// Ends every lock there is, those with an owner as well.
    void AllUnLockToTitle();
    /// A window that awaits the player's answer can be tapped under any lock: the locks wait, newer ones as well, until
    /// it was answered or shows no more. Every HomeUIDialog does this by itself.
    void Ask(engine::SceneObject* window);
    void Answered(engine::SceneObject* window);
    /// What is waited for is another thing now. Without a lock nothing happens.
    void ChangeLock(LockType type);

    bool IsMaskActive() const;
    LockType NowLockType() const { return lockStack.empty() ? LockType::NoLock : lockStack.back().type; }

    /// Makes the two indicators; before it, locks only raise and lower the mask.
    void Init(const engine::Template* loadingTemplate, const engine::Template* connectingTemplate);
    void SetMask(LockType type);
    void SetConnecting(bool isActive, LockType type);
    void SetLoading(bool isActive);

    void OnMade();
    void OnFrame();

private:
    PART(engine::SceneObject, maskObject);
    PART(engine::Image, maskImage, "maskObject");  // takes the touches
    PART(engine::SceneObject, loadingRoot);
    PART(engine::SceneObject, connectingRoot);
    PART(engine::SceneObject, connectingAnimRoot, "connectingRoot/");

    struct Entry {
        LockType type;
        std::uint32_t id;  // 0: without an owner
        engine::Life visit;
    };
    void Push(LockType type, std::uint32_t id, engine::Life visit = {});
    void DropEnded();
    /// Ends the last lock with that id.
    void End(std::uint32_t id);
    void ShowLock() { SetMask(asking.empty() ? NowLockType() : LockType::NoLock); }

    engine::Ref<BattleAnim> loadingAnim, connectingAnim;
    engine::Ref<CommonConnect> connect;
    std::vector<Entry> lockStack;
    std::vector<engine::Ref<engine::SceneObject>> asking;
    std::uint32_t lastId = 0;
};

/// The connecting indicator's two faces.
class CommonConnect : public Tavro::CustomBehaviour {
public:
    void Setup(InputMask::LockType type);

private:
    PART(BattleAnim, animation, ".");
    PART(engine::SceneObject, connecting);
    PART(engine::SceneObject, loading);
};
