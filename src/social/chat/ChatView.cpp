#include "social/chat/ChatView.h"

#include <algorithm>

#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Strings.h"
#include "gameplay_common/GameMessageUtil.h"

REGISTER_TEMPLATE("UI/ChatBalloon", ChatBalloon)
REGISTER_COMPONENT(ChatView)

void ChatBalloon::SetArrowPos(ArrowPos position) {
    constexpr struct { engine::Vec2 anchor; float angle; } places[] = {
        {{0, 0.5f}, -90}, {{1, 0.5f}, 90}, {{0.5f, 0}, 0}};
    const auto& place = places[static_cast<std::size_t>(position)];
    engine::SceneObject* arrow = arrowImage->Object();
    arrow->Place().anchorMin = arrow->Place().anchorMax = place.anchor;
    arrow->SetAnchoredPosition({0, 0});
    arrow->SetLocalEuler({0, 0, place.angle});
    SetPivot(place.anchor);
}

/// The balloon lies on the arrow's other side.
void ChatBalloon::SetPivot(engine::Vec2 arrow) { Object()->Place().pivot = arrow; }

void ChatBalloon::Stamp(const ChatStampTable::Picture& picture) {
    constexpr engine::Vec2 stampBalloonSize{142, 122};
    stampImage->SetSprite(picture.sprite);
    stampImage->material = picture.material;
    SetOwnMsgId(0);
    messageText->Object()->SetActive(false);
    stampImage->Object()->SetActive(true);
    Show(stampBalloonSize);
}

void ChatBalloon::Message(const std::string& text, std::uint32_t ownMsgId) {
    constexpr engine::Vec2 messageBalloonOffset{60, 35};
    SetOwnMsgId(ownMsgId);
    messageText->Object()->SetActive(true);
    stampImage->Object()->SetActive(false);
    UpdateMessage(text);
    Show(engine::Vec2(messageText->PreferredWidth(), messageText->PreferredHeight()) + messageBalloonOffset);
}

void ChatBalloon::UpdateMessage(const std::string& text) {
    constexpr std::size_t msgLimitLength = 16;
    // Players write these: tags in them are no markup.
    const std::string plain = GameMessageUtil::GetReplaceRichTextString(text, "");
    messageText->SetText(engine::Utf16Length(plain) > msgLimitLength
                             ? std::string(engine::Utf16Part(plain, 0, msgLimitLength)) + "..."
                             : plain);
}

void ChatBalloon::Show(engine::Vec2 size) {
    Object()->SetSizeDelta(size);
    SetTimer(0);
    isLeaving = false;
    Object()->SetActive(true);
    Object()->SetLocalScale({0, 0, 0});
    ScaleTween(1, nullptr);
}

void ChatBalloon::EraseStamp() {
    if (std::exchange(isLeaving, true)) return;
    ScaleTween(0, engine::Bind(this, [this] { Object()->SetActive(false); }));
}

void ChatBalloon::ScaleTween(float scale, engine::Action callback) {
    engine::Stop(tweener);
    tweener =
        engine::Play(engine::Scale(Object(), {scale, scale, scale}, tweenDuration).OnComplete(std::move(callback)));
}

void ChatView::Init(std::shared_ptr<const ChatStampTable> stampTable, std::size_t balloonCount) {
    stamps = std::move(stampTable);
    while (balloons.size() < balloonCount) balloons.push_back({.balloon = CreateBalloon(), .dataQueue = {}});
}

ChatBalloon* ChatView::CreateBalloon() {
    return OstravinsBattleUtil::InstantiateObj<ChatBalloon>("UI/ChatBalloon", Object(), false);
}

ChatView::ActorBalloon* ChatView::Find(std::uint32_t actorId) {
    const auto found = std::ranges::find(balloons, actorId, &ActorBalloon::actorId);
    return found == balloons.end() ? nullptr : &*found;
}

void ChatView::AddActorBalloon(std::uint32_t actorId, engine::SceneObject* parent, ChatBalloon::ArrowPos arrowPos) {
    ActorBalloon* slot = Find(actorId);  // who has one takes it along
    if (!slot) slot = Find(0);
    if (!slot || !slot->balloon) return;
    slot->actorId = actorId;
    engine::SceneObject* balloon = slot->balloon->Object();
    balloon->SetParent(parent, false);
    balloon->SetAnchoredPosition({0, 0});
    slot->balloon->SetArrowPos(arrowPos);
}

void ChatView::RemoveActorBalloon(std::uint32_t actorId) {
    ActorBalloon* slot = Find(actorId);
    if (actorId == 0 || !slot) return;
    slot->actorId = 0;
    slot->dataQueue.clear();
    if (!slot->balloon) return;
    slot->balloon->Object()->SetParent(Object(), false);
    slot->balloon->Object()->SetActive(false);
}

void ChatView::Queue(std::uint32_t actorId, ChatData data) {
    if (ActorBalloon* slot = actorId == 0 ? nullptr : Find(actorId)) slot->dataQueue.push_back(std::move(data));
}

void ChatView::UpdateOwnMessage(std::uint32_t ownMsgId, const std::string& text) {
    if (ownMsgId == 0) return;
    for (ActorBalloon& slot : balloons) {
        if (slot.balloon && slot.balloon->Object()->IsActiveSelf() && slot.balloon->OwnMsgId() == ownMsgId)
            return slot.balloon->UpdateMessage(text);
        const auto waiting = std::ranges::find(slot.dataQueue, ownMsgId, &ChatData::ownMsgId);
        if (waiting != slot.dataQueue.end()) waiting->message = text;
    }
}

void ChatView::UpdateLogic(float delta) {
    for (ActorBalloon& slot : balloons) {
        if (slot.actorId == 0 || !slot.balloon) continue;
        if (!slot.balloon->Object()->IsActiveSelf()) {
            if (!slot.dataQueue.empty()) StampNext(slot);
            continue;
        }
        slot.balloon->SetTimer(slot.balloon->Timer() + delta);
        if (!slot.dataQueue.empty() && slot.balloon->Timer() >= duration / 2) StampNext(slot);
        else if (slot.balloon->Timer() >= duration) slot.balloon->EraseStamp();
    }
}

void ChatView::StampNext(ActorBalloon& slot) {
    const ChatData data = std::move(slot.dataQueue.front());
    slot.dataQueue.pop_front();
    if (data.stampId == 0) return slot.balloon->Message(data.message, data.ownMsgId);
    const ChatStampTable::Picture picture = stamps->StampPicture(data.stampId);
    if (picture.sprite) slot.balloon->Stamp(picture);
}
