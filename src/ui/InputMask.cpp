#include "ui/InputMask.h"

#include <algorithm>

#include "battle/hud/BattleAnim.h"
#include "engine/Assets.h"
#include "engine/SceneObject.h"

REGISTER_COMPONENT(InputMask)
REGISTER_TEMPLATE("UI/Common_Connecting", CommonConnect)

namespace {
engine::Ref<InputMask> current;
}

InputMask::Lock::Lock(LockType type, const engine::Referable* visit)
    : mask(type == LockType::NoLock ? nullptr : Existing()) {
    if (mask) mask->Push(type, id = ++mask->lastId, visit ? visit->GetLife() : engine::Life());
}

void InputMask::Lock::Release() {
    if (InputMask* owner = std::exchange(mask, nullptr)) owner->End(id);
}

bool InputMask::Lock::IsHeld() const {
    return mask && std::ranges::find(mask->lockStack, id, &Entry::id) != mask->lockStack.end();
}

InputMask* InputMask::Existing() { return current; }

void InputMask::OnMade() {
    current = this;
    for (engine::SceneObject* part : {maskObject.Get(), connectingRoot.Get(), loadingRoot.Get()})
        if (part) part->SetActive(false);
}

void InputMask::LockInput(LockType type) { Push(type, 0); }

void InputMask::UnlockInput() { End(0); }

void InputMask::End(std::uint32_t id) {
    const auto last = std::find_if(lockStack.rbegin(), lockStack.rend(), [id](const Entry& e) { return e.id == id; });
    if (last == lockStack.rend()) return;
    const bool wasShown = last == lockStack.rbegin();
    lockStack.erase(std::prev(last.base()));
    if (wasShown) ShowLock();
}

void InputMask::AllUnLockToTitle() {
    lockStack.clear();
    SetMask(LockType::NoLock);
}

void InputMask::Ask(engine::SceneObject* window) {
    asking.push_back(window);
    ShowLock();
}

void InputMask::Answered(engine::SceneObject* window) {
    if (std::erase(asking, window)) ShowLock();
}

void InputMask::OnFrame() {
    const auto isGone = [](const engine::Ref<engine::SceneObject>& window) { return !window || !window->IsActive(); };
    if (std::erase_if(asking, isGone)) ShowLock();
    DropEnded();
}

void InputMask::DropEnded() {
    const auto hasEnded = [](const Entry& lock) { return lock.visit.Key() && !lock.visit.IsAlive(); };
    if (std::erase_if(lockStack, hasEnded)) ShowLock();
}

void InputMask::ChangeLock(LockType type) {
    if (lockStack.empty()) return;
    lockStack.back().type = type;
    ShowLock();
}

void InputMask::Push(LockType type, std::uint32_t id, engine::Life visit) {
    lockStack.push_back({type, id, std::move(visit)});
    if (asking.empty()) SetMask(type);
}

bool InputMask::IsMaskActive() const { return maskObject && maskObject->IsActiveSelf(); }

void InputMask::Init(const engine::Template* loadingTemplate, const engine::Template* connectingTemplate) {
    if (!loadingAnim && loadingTemplate) loadingAnim = loadingTemplate->Make<BattleAnim>(loadingRoot);
    if (!connectingAnim && connectingTemplate) {
        connectingAnim = connectingTemplate->Make<BattleAnim>(connectingAnimRoot);
        if (connectingAnim) connect = connectingAnim->Object()->Get<CommonConnect>();
    }
    ShowLock();  // a lock may be older than its indicator
}

void InputMask::SetMask(LockType type) {
    if (type < LockType::NoLock || type > LockType::NowLoadingImage) return;
    if (maskObject) maskObject->SetActive(type != LockType::NoLock);
    SetConnecting(type == LockType::ConnectingImage || type == LockType::NowLoadingImage, type);
    SetLoading(type == LockType::LoadingImage);
}

void InputMask::SetConnecting(bool isActive, LockType type) {
    if (!connectingAnim) return;
    if (isActive) {
        if (connect) connect->Setup(type);
        connectingRoot->SetActive(true);
        connectingAnim->StartAnim(false, true);
    } else {
        connectingAnim->StopAnim(true);
        connectingRoot->SetActive(false);
    }
}

void InputMask::SetLoading(bool isActive) {
    if (!loadingAnim) return;
    if (isActive) {
        loadingRoot->SetActive(true);
        loadingAnim->StartAnim(false, true);
    } else {
        loadingAnim->StopAnim(true);
        loadingRoot->SetActive(false);
    }
}

void CommonConnect::Setup(InputMask::LockType type) {
    const bool isLoading = type == InputMask::LockType::NowLoadingImage;
    if (connecting) connecting->SetActive(!isLoading);
    if (loading) loading->SetActive(isLoading);
}
