#include "looks/Pose.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <span>

#include "engine/Animation.h"

namespace looks {
namespace {

constexpr float FullTurn = 6.2831853f;

struct Key {
    float at;  // of the motion's length
    Pose pose;
};

Pose Between(const Pose& a, const Pose& b, float part) {
    const auto mix = [part](auto x, auto y) { return x + (y - x) * part; };
    return {.body = mix(a.body, b.body),
            .lean = mix(a.lean, b.lean),
            .head = mix(a.head, b.head),
            .rightHand = mix(a.rightHand, b.rightHand),
            .leftHand = mix(a.leftHand, b.leftHand),
            .rightFoot = mix(a.rightFoot, b.rightFoot),
            .leftFoot = mix(a.leftFoot, b.leftFoot),
            .rightHeld = mix(a.rightHeld, b.rightHeld),
            .leftHeld = mix(a.leftHeld, b.leftHeld),
            .eyes = mix(a.eyes, b.eyes),
            .mouth = mix(a.mouth, b.mouth)};
}

/// Fast in the middle of each way, as bodies move.
Pose Along(std::span<const Key> keys, float progress) {
    for (std::size_t i = 1; i < keys.size(); ++i)
        if (progress < keys[i].at) {
            const float part = (progress - keys[i - 1].at) / (keys[i].at - keys[i - 1].at);
            return Between(keys[i - 1].pose, keys[i].pose, part * part * (3 - 2 * part));
        }
    return keys.back().pose;
}

// --- at rest and on the way

Pose Ready(Grip grip) {
    switch (grip) {
        case Grip::Sword:
            return {.rightHand = {0.34f, 0.56f, 0.16f}, .leftHand = {-0.3f, 0.56f, 0.1f}, .rightHeld = {25, 0, -18}};
        case Grip::Greatsword:
            return {.rightHand = {0.24f, 0.56f, 0.22f}, .leftHand = {0.1f, 0.5f, 0.28f}, .rightHeld = {10, 0, -32}};
        case Grip::Spear:
            return {.rightHand = {0.3f, 0.55f, 0.1f}, .leftHand = {-0.22f, 0.56f, 0.2f}, .rightHeld = {8, 0, -12}};
        case Grip::Axe:
            return {.rightHand = {0.28f, 0.56f, 0.12f}, .leftHand = {-0.34f, 0.56f, 0.16f}, .leftHeld = {20, 0, 20}};
        case Grip::Bow:
            return {.rightHand = {0.3f, 0.5f, 0.08f}, .leftHand = {-0.34f, 0.6f, 0.2f}, .leftHeld = {15, 0, 12}};
        case Grip::Wand: return {.rightHand = {0.33f, 0.6f, 0.16f}, .rightHeld = {8, 0, -10}};
        case Grip::Empty: break;
    }
    return {};
}

Pose Stands(Grip grip, float time) {
    Pose pose = Ready(grip);
    const float breath = std::sin(time * 2.6f);
    pose.body.y = 0.008f * breath;
    pose.rightHand.y += 0.012f * breath;
    pose.leftHand.y += 0.012f * breath;
    pose.eyes = std::fmod(time, 3.7f) < 0.12f ? 0.0f : 1.0f;
    return pose;
}

Pose Goes(Grip grip, float round, float stride, float lean) {
    Pose pose = Ready(grip);
    const float swing = std::sin(round * FullTurn), lift = std::cos(round * FullTurn);
    pose.body.y = 0.05f * stride * std::abs(swing);
    pose.lean.x = lean;
    pose.rightFoot = {0.09f, std::max(lift, 0.0f) * 0.16f * stride, swing * 0.24f * stride};
    pose.leftFoot = {-0.09f, std::max(-lift, 0.0f) * 0.16f * stride, -swing * 0.24f * stride};
    const float arms = 0.2f * stride * swing;
    if (grip != Grip::Greatsword) pose.leftHand.z += arms;
    pose.rightHand.z -= grip == Grip::Empty ? arms : arms * 0.4f;
    return pose;
}

/// Hands and mouth tell that somebody speaks.
Pose Talks(Grip grip, float time) {
    Pose pose = Stands(grip, time);
    const float beat = std::sin(time * 5), word = std::sin(time * 11) * std::sin(time * 3.1f);
    pose.leftHand = {-0.3f, 0.66f + 0.08f * beat, 0.24f};
    pose.head = {4 * beat, 5 * std::sin(time * 1.7f), 3 * beat};
    pose.mouth = word > 0 ? word : 0;
    return pose;
}

// --- strikes by what is held

Pose Strikes(Grip grip, float progress, int number) {
    const Pose ready = Ready(grip);
    const float side = number % 2 == 0 ? -1.0f : 1.0f;  // every other blow comes back the other way
    switch (grip) {
        case Grip::Spear: {
            Pose back = ready, thrust = ready;
            back.rightHand = {0.3f, 0.66f, -0.22f}, back.leftHand = {0.02f, 0.66f, 0.2f}, back.rightHeld = {84, 0, 0},
            back.lean = {0, 25, 0};
            thrust.rightHand = {0.12f, 0.68f, 0.42f}, thrust.leftHand = {0.02f, 0.62f, 0.34f},
            thrust.rightHeld = {90, 0, 0};
            thrust.lean = {14, -15, 0}, thrust.leftFoot.z = 0.3f, thrust.rightFoot.z = -0.24f, thrust.body.z = 0.1f,
            thrust.mouth = 0.6f;
            return Along(
                std::array<Key, 5>{{{0, ready}, {0.22f, back}, {0.4f, thrust}, {0.62f, thrust}, {1, ready}}}, progress);
        }
        case Grip::Bow: {
            Pose drawn = ready, loose;
            drawn.leftHand = {-0.1f, 0.82f, 0.42f}, drawn.rightHand = {0.1f, 0.84f, 0.02f}, drawn.leftHeld = {0, 0, 0},
            drawn.lean = {0, 20, 0}, drawn.eyes = 0.6f;
            loose = drawn, loose.rightHand = {0.3f, 0.84f, -0.14f}, loose.eyes = 1;
            return Along(
                std::array<Key, 5>{{{0, ready}, {0.2f, drawn}, {0.38f, drawn}, {0.45f, loose}, {1, ready}}}, progress);
        }
        case Grip::Wand: {
            Pose up = ready, point = ready;
            up.rightHand = {0.3f, 1.1f, 0}, up.rightHeld = {-15, 0, 0}, up.lean.x = -8,
            up.leftHand = {-0.36f, 0.7f, 0.1f};
            point.rightHand = {0.14f, 0.84f, 0.42f}, point.rightHeld = {75, 0, 0}, point.lean.x = 10,
            point.mouth = 0.7f;
            return Along(
                std::array<Key, 5>{{{0, ready}, {0.25f, up}, {0.42f, point}, {0.65f, point}, {1, ready}}}, progress);
        }
        default: break;
    }
    // Swung from over the shoulder down across the body.
    const bool isLeft = grip == Grip::Axe, isHeavy = grip == Grip::Greatsword || grip == Grip::Axe;
    Pose back = ready, down = ready;
    const float hand = isLeft ? -1.0f : 1.0f;
    Vec3 &backHand = isLeft ? back.leftHand : back.rightHand, &downHand = isLeft ? down.leftHand : down.rightHand;
    Vec3 &backHeld = isLeft ? back.leftHeld : back.rightHeld, &downHeld = isLeft ? down.leftHeld : down.rightHeld;
    backHand = {hand * side * 0.3f, isHeavy ? 1.15f : 1.02f, -0.1f};
    backHeld = {-40, 0, -30 * hand * side};
    back.lean = {-8, 22 * hand * side, 0};
    downHand = {-hand * side * 0.16f, 0.52f, 0.4f};
    downHeld = {isHeavy ? 112.0f : 98.0f, -30 * hand * side, 0};
    down.lean = {isHeavy ? 22.0f : 14.0f, -24 * hand * side, 0};
    down.leftFoot.z = 0.24f, down.rightFoot.z = -0.2f, down.body.z = 0.08f, down.mouth = 0.7f;
    if (grip == Grip::Greatsword)
        back.leftHand = backHand - Vec3(0.08f, 0.08f, 0), down.leftHand = downHand - Vec3(0.08f, -0.02f, 0.08f);
    return Along(std::array<Key, 5>{{{0, ready}, {0.2f, back}, {0.42f, down}, {0.6f, down}, {1, ready}}}, progress);
}

Pose Casts(Grip grip, float progress, float time) {
    Pose high = Ready(grip), low = high;
    high.rightHand = {0.24f, 1.2f, 0.1f}, high.leftHand = {-0.34f, 1.0f, 0.16f}, high.rightHeld = {0, 0, 0},
    high.leftHeld = {0, 0, 0};
    high.body.y = 0.04f + 0.02f * std::sin(time * 12), high.head.x = -12, high.mouth = 0.6f;
    low.leftHand = {-0.2f, 0.7f, 0.36f}, low.lean.x = 8, low.eyes = 0;
    return Along(std::array<Key, 4>{{{0, low}, {0.3f, high}, {0.75f, high}, {1, Ready(grip)}}}, progress);
}

Pose UsesItem(Grip grip, float progress) {
    Pose drink = Ready(grip);
    drink.leftHand = {-0.1f, 0.98f, 0.3f}, drink.head.x = -16, drink.eyes = 0;
    return Along(std::array<Key, 4>{{{0, Ready(grip)}, {0.3f, drink}, {0.7f, drink}, {1, Ready(grip)}}}, progress);
}

// --- struck

Pose Lies() {
    return {.body = {0, -0.3f, 0.35f},  // his middle where he stood
            .lean = {-88, 0, 0},
            .head = {0, 18, 0},
            .rightHand = {0.42f, 0.62f, -0.05f},
            .leftHand = {-0.42f, 0.7f, -0.05f},
            .rightFoot = {0.18f, 0.02f, 0.02f},
            .leftFoot = {-0.16f, 0.04f, 0.04f},
            .rightHeld = {100, 0, 60},
            .eyes = 0,
            .mouth = -0.5f};
}

Pose Winces(Grip grip, float progress) {
    Pose hurt = Ready(grip);
    hurt.lean = {-18, 0, 6}, hurt.body.z = -0.08f, hurt.head = {14, 0, 8}, hurt.eyes = 0, hurt.mouth = -1;
    return Along(std::array<Key, 3>{{{0, hurt}, {0.35f, hurt}, {1, Ready(grip)}}}, progress);
}

Pose FliesBack(float progress) {
    Pose flying = Lies();
    flying.body = {0, 0.2f, 0.25f}, flying.lean.x = -60, flying.rightHand = {0.4f, 0.9f, 0.3f},
    flying.leftHand = {-0.4f, 0.9f, 0.3f};
    flying.rightFoot.z = flying.leftFoot.z = 0.22f, flying.mouth = -1;
    return Along(std::array<Key, 4>{{{0, flying}, {0.5f, flying}, {0.75f, Lies()}, {1, Lies()}}}, progress);
}

Pose Falls(float progress) {
    Pose knees{
        .body = {0, -0.18f, 0},
        .lean = {-12, 0, 0},
        .head = {20, 0, 0},
        .rightHand = {0.24f, 0.34f, 0.1f},
        .leftHand = {-0.24f, 0.34f, 0.1f},
        .rightFoot = {0.14f, 0.16f, -0.2f},
        .leftFoot = {-0.14f, 0.16f, -0.2f},
        .rightHeld = {100, 0, 0},
        .eyes = 0,
        .mouth = -1};
    return Along(std::array<Key, 4>{{{0, Pose{}}, {0.35f, knees}, {0.5f, knees}, {1, Lies()}}}, progress);
}

Pose Rises(Grip grip, float progress) {
    Pose crouch = Ready(grip);
    crouch.body.y = -0.16f, crouch.lean.x = 20, crouch.eyes = 0.6f;
    return Along(std::array<Key, 3>{{{0, Lies()}, {0.55f, crouch}, {1, Ready(grip)}}}, progress);
}

Pose Staggers(Grip grip, float time) {
    Pose pose = Ready(grip);
    pose.lean = {6 + 4 * std::sin(time * 3), 0, 7 * std::sin(time * 4)};
    pose.head = {20, 0, 14 * std::sin(time * 4 + 1)};
    pose.rightHand = {0.26f, 0.42f, 0.1f}, pose.leftHand = {-0.26f, 0.42f, 0.1f}, pose.rightHeld.x = 110;
    pose.eyes = 0, pose.mouth = -0.6f;
    return pose;
}

Pose Guards(Grip grip) {
    Pose pose = Ready(grip);
    pose.body.y = -0.05f, pose.lean.x = -6, pose.rightHand = {0.16f, 0.74f, 0.32f},
    pose.leftHand = {-0.16f, 0.78f, 0.34f};
    pose.rightHeld = {0, 0, 55}, pose.eyes = 0.6f;
    return pose;
}

Pose Rolls(Grip grip, float progress) {
    Pose pose = Ready(grip);
    const float arc = std::sin(progress * FullTurn / 2);
    pose.lean.x = 360 * progress, pose.body.y = 0.1f * arc - 0.1f;
    pose.rightFoot = {0.1f, 0.2f * arc, 0.16f * arc}, pose.leftFoot = {-0.1f, 0.2f * arc, 0.16f * arc};
    return pose;
}

// --- what else they do

Pose Carries(float time) {
    Pose pose = Goes(Grip::Empty, 0, 0, 0);
    pose.body.y = 0.01f * std::sin(time * 5);
    pose.rightHand = {0.22f, 1.42f, 0.08f}, pose.leftHand = {-0.22f, 1.42f, 0.08f}, pose.mouth = -0.3f;
    return pose;
}

Pose Throws(float progress) {
    Pose down = Carries(0);
    down.rightHand = {0.2f, 0.62f, 0.42f}, down.leftHand = {-0.2f, 0.62f, 0.42f}, down.lean.x = 26;
    return Along(std::array<Key, 3>{{{0, Carries(0)}, {0.45f, down}, {1, Pose{}}}}, progress);
}

Pose Cheers(Grip grip, float time) {
    Pose pose = Ready(grip);
    const float hop = std::abs(std::sin(time * 5));
    pose.body.y = 0.16f * hop, pose.rightHand = {0.26f, 1.24f + 0.05f * hop, 0.06f}, pose.rightHeld = {-6, 0, -8};
    pose.leftHand = {-0.3f, 0.62f + 0.5f * hop, 0.1f}, pose.rightFoot.y = pose.leftFoot.y = 0;
    pose.rightFoot.z = -0.08f * hop, pose.eyes = hop > 0.6f ? 0.0f : 1.0f, pose.mouth = 1;
    return pose;
}

// --- by their names

struct Moment {
    float progress, time;
    Grip grip;
    int number;  // of an action
};
using Motion = Pose (*)(const Moment&);

const std::map<std::uint32_t, std::pair<Motion, int>>& Motions() {
    static const auto all = [] {
        std::map<std::uint32_t, std::pair<Motion, int>> made;
        const auto add = [&](std::string_view name, Motion motion, int number = 0) {
            made[engine::Animator::Hash(name)] = {motion, number};
        };
        const Motion goes = [](const Moment& at) { return Goes(at.grip, at.progress, 0.7f, 2); };
        const Motion runs = [](const Moment& at) { return Goes(at.grip, at.progress, 1.15f, 12); };
        const Motion strikes = [](const Moment& at) { return Strikes(at.grip, at.progress, at.number); };
        const Motion casts = [](const Moment& at) { return Casts(at.grip, at.progress, at.time); };
        const Motion lies = [](const Moment&) { return Lies(); };
        const Motion staggers = [](const Moment& at) { return Staggers(at.grip, at.time); };
        const Motion guards = [](const Moment& at) { return Guards(at.grip); };
        const Motion cheers = [](const Moment& at) { return Cheers(at.grip, at.time); };
        add("Talk", [](const Moment& at) { return Talks(at.grip, at.time); });
        add("Work", strikes);
        add("Walk", goes);
        add("Run", runs);
        add("Avoid", [](const Moment& at) { return Rolls(at.grip, at.progress); });
        add("Wince", [](const Moment& at) { return Winces(at.grip, at.progress); });
        add("KnockBack", [](const Moment& at) { return Winces(at.grip, at.progress); });
        add("Blow", [](const Moment& at) { return FliesBack(at.progress); });
        add("WakeUp", [](const Moment& at) { return Rises(at.grip, at.progress); });
        add("Revive", [](const Moment& at) { return Rises(at.grip, at.progress); });
        add("Guard", guards);
        add("GuardFinish", guards);
        add("Faint", staggers);
        add("Paralysis", staggers);
        add("Death", [](const Moment& at) { return Falls(at.progress); });
        add("DeathLoop", lies);
        add("BuildingUp", [](const Moment& at) { return Carries(at.time); });
        add("Building", [](const Moment& at) { return Throws(at.progress); });
        add("Win", cheers);
        add("WinLoop", cheers);
        for (int i = 1; i <= 3; ++i) add("Action" + std::to_string(i), strikes, i);
        for (int i = 11; i <= 14; ++i) add("Action" + std::to_string(i), casts, i);
        add("Action21", [](const Moment& at) { return UsesItem(at.grip, at.progress); });
        return made;
    }();
    return all;
}

}  // namespace

Pose PoseOf(std::uint32_t state, float progress, Grip grip, float time) {
    const auto motion = Motions().find(state);
    if (motion == Motions().end()) return Stands(grip, time);
    return motion->second.first({progress, time, grip, motion->second.second});
}

}  // namespace looks
