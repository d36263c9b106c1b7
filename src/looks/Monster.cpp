#include "looks/Monster.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>

#include "engine/Animation.h"

namespace looks {
namespace {

constexpr float FullTurn = 6.2831853f;
constexpr Color Gold = Hex(0xf2c14e), Ruby = Hex(0xe0484a), Dark = Hex(0x2a2230);

float Wave(float time, float perSecond, float offset = 0) { return std::sin((time * perSecond + offset) * FullTurn); }

/// 0, up to 1 at `peak`, and back to 0.
float Swell(float progress, float peak) {
    if (progress <= 0 || progress >= 1) return 0;
    const float part = progress < peak ? progress / peak : (1 - progress) / (1 - peak);
    return part * part * (3 - 2 * part);
}

/// How far it is drawn back (-) or thrown forwards (+) while it strikes.
float Lunge(const Deed& deed) {
    if (deed.act == Act::Readies) return -0.6f;
    if (deed.act != Act::Strikes) return 0;
    return deed.progress < 0.3f ? -Swell(deed.progress / 0.3f, 0.7f) : Swell((deed.progress - 0.3f) / 0.7f, 0.25f);
}
bool IsHurt(Act act) { return act == Act::Winces || act == Act::FliesBack || act == Act::Dies || act == Act::Lies; }

void DrawEyes(const Pen& pen, Vec3 middle, Vec3 radii, float yaw, float pitch, float size, const Deed& deed,
              bool isFierce) {
    for (const float side : {-1.0f, 1.0f}) {
        if (IsHurt(deed.act) || deed.act == Act::Staggers) {  // > <
            for (const float way : {-1.0f, 1.0f})
                pen.Mark(middle, radii, side * yaw, pitch + way * size * 22, {size * 0.75f, size * 0.17f}, Dark,
                         way * side * 28);
            continue;
        }
        pen.Mark(middle, radii, side * yaw, pitch, Vec2(size, size * 1.15f), engine::White);
        pen.Mark(middle, radii, side * (yaw - 2), pitch - 2, Vec2(size * 0.62f, size * 0.78f), Dark);
        pen.Mark(middle, radii, side * yaw - 3, pitch + 4, Vec2(size * 0.24f), engine::White);
        if (isFierce)
            pen.Mark(middle, radii, side * yaw, pitch + size * 85, {size * 1.1f, size * 0.24f}, Dark, side * 24);
    }
}

void DrawCrown(const Pen& pen, Vec3 at, float size) {
    const Pen crown = pen.At(at, {0, 0, 0}, Vec3(size));
    crown.Cone({0, 0, 0}, {0, 0.28f, 0}, 0.42f, 0.48f, Gold, Lighter(Gold, -0.35f));
    for (int i = 0; i < 7; ++i) {
        const float angle = static_cast<float>(i) / 7 * FullTurn, x = std::sin(angle), z = std::cos(angle);
        const Vec3 across(z * 0.15f, 0, -x * 0.15f), foot(x * 0.47f, 0.26f, z * 0.47f),
            tip(x * 0.54f, 0.56f, z * 0.54f);
        crown.Plate({foot - across, tip, foot + across}, Gold);
        crown.Ball(tip, 0.055f, i % 2 ? Ruby : Hex(0x4aa8e0));
    }
    crown.Mark({0, 0.14f, 0}, Vec3(0.46f), 0, 0, {0.09f, 0.1f}, Ruby);
}

// --- the species, in a space where they are one metre high

void Slime(const Pen& pen, const Monster& monster, const Deed& deed) {
    const float lunge = Lunge(deed);
    float stretch = 1 + 0.04f * Wave(deed.time, 0.9f), hop = 0;
    if (deed.act == Act::Goes)
        hop = std::max(Wave(deed.progress, 1), 0.0f) * 0.3f, stretch += 0.16f * Wave(deed.progress, 1, -0.12f);
    if (deed.act == Act::Strikes) hop = Swell(deed.progress, 0.4f) * 0.35f;
    stretch += lunge * 0.22f;
    if (deed.act == Act::Dies) stretch = std::max(1 - deed.progress * 0.85f, 0.12f);
    if (deed.act == Act::Lies) stretch = 0.12f;
    if (deed.act == Act::Staggers) stretch = 0.85f + 0.05f * Wave(deed.time, 2);
    const float wide = 1 / std::sqrt(std::max(stretch, 0.2f));
    const Pen body =
        pen.At({0, hop, lunge * 0.25f}, {-lunge * 8, 0, deed.act == Act::Staggers ? 8 * Wave(deed.time, 0.8f) : 0.0f},
               {wide, stretch, wide})
            .Part();
    const Vec3 middle(0, 0.4f, 0), radii(0.58f, 0.42f, 0.56f);
    body.Ball({0, 0.2f, 0}, {0.66f, 0.22f, 0.64f}, monster.color);
    body.Ball(middle, radii, monster.color);
    body.Ball({0, 0.74f, -0.02f}, {0.2f, 0.16f, 0.2f}, monster.color);
    // It has no neck: its face slides round to be seen, and is hidden only from behind.
    const Pen face = body.At({0, 0, 0}, {0, body.LooksAside() / 2, 0}).Part(0.6f);
    face.Mark(middle, radii, -32, 46, {0.11f, 0.05f}, Lighter(monster.color, 0.75f), 30);
    face.Mark(middle, radii, -20, 58, {0.035f, 0.03f}, Lighter(monster.color, 0.75f));
    DrawEyes(face, middle, radii, 22, 2, 0.1f, deed, monster.wearsCrown);
    for (const float side : {-1.0f, 1.0f})
        face.Mark(middle, radii, side * 40, -16, {0.07f, 0.04f}, {0.95f, 0.4f, 0.5f, 0.45f});
    const bool shouts = deed.act == Act::Strikes || deed.act == Act::Readies;
    face.Mark(middle, radii, 0, -20, {shouts ? 0.12f : 0.09f, shouts ? 0.1f : 0.035f}, Hex(0x7a2438));
    if (shouts) face.Mark(middle, radii, 0, -26, {0.07f, 0.04f}, Hex(0xf08a90));
    if (monster.wearsCrown) DrawCrown(body.Part(0.1f), {0, 0.76f, 0}, 0.6f);
    if (monster.wearsBow) {
        const Pen bow = body.Part(0.5f).At({0.3f, 0.78f, 0.12f}, {0, 0, -25});
        for (const float side : {-1.0f, 1.0f}) bow.Ball({side * 0.13f, 0, 0}, {0.13f, 0.1f, 0.05f}, Ruby);
        bow.Ball({0, 0, 0.03f}, 0.055f, Lighter(Ruby, 0.3f));
    }
}

/// Four legs that trot, a tail, and a muzzle that snaps.
void Wolf(const Pen& pen, const Monster& monster, const Deed& deed) {
    const float lunge = Lunge(deed), round = deed.act == Act::Goes ? deed.progress : 0,
                stride = deed.act == Act::Goes ? 0.24f : 0;
    const bool isDown = deed.act == Act::Lies || deed.act == Act::Dies;
    const float fall = isDown ? (deed.act == Act::Lies ? 1.0f : Swell(std::min(deed.progress, 0.5f), 0.5f)) : 0;
    const Color back = monster.color, dark = Lighter(back, -0.3f);
    const Pen body =
        pen.At({0, 0.02f + 0.04f * std::abs(Wave(round, 1)) * (stride > 0 ? 1.0f : 0.0f) + 0.18f * fall, lunge * 0.3f},
               {-lunge * 12 + (deed.act == Act::Winces ? -14 : 0), 0,
                84 * fall + (deed.act == Act::Staggers ? 8 * Wave(deed.time, 0.7f) : 0)});
    for (const float side : {-1.0f, 1.0f})
        for (const float end : {-1.0f, 1.0f}) {
            const float swing = Wave(round, 1, side * end > 0 ? 0 : 0.5f) * stride,
                        lift = std::max(Wave(round, 1, side * end > 0 ? 0.25f : 0.75f), 0.0f) * stride * 0.5f;
            const Vec3 hip(side * 0.15f, 0.46f, end * 0.34f), paw(side * 0.15f, 0.05f + lift, end * 0.36f + swing);
            const Vec3 knee = (hip + paw) / 2.0f + Vec3(0, 0, -0.06f);
            const Pen leg = body.Part(side * 0.01f);
            leg.Limb(hip, knee, 0.1f, 0.065f, end < 0 ? dark : back);
            leg.Limb(knee, paw, 0.062f, 0.05f, dark);
            leg.Ball(paw + Vec3(0, 0, 0.04f), {0.07f, 0.045f, 0.08f}, monster.belly);
        }
    const Pen trunk = body.Part();
    trunk.Limb({0, 0.56f, -0.36f}, {0, 0.6f, 0.3f}, 0.19f, 0.25f, back);
    trunk.Limb({0, 0.5f, -0.2f}, {0, 0.5f, 0.28f}, 0.14f, 0.2f, monster.belly);
    trunk.Limb({0, 0.7f, 0.24f}, {0, 0.86f, 0.42f}, 0.2f, 0.17f, back);
    const float wag = 0.1f * Wave(deed.time, 1.2f);
    const Pen tail = body.Part();
    tail.Limb({0, 0.62f, -0.5f}, {wag, 0.72f, -0.78f}, 0.07f, 0.12f, back);
    tail.Limb({wag, 0.72f, -0.78f}, {wag * 1.6f, 0.86f, -0.98f}, 0.115f, 0.03f, monster.belly);
    const Pen head = body.At({0, 0.9f, 0.5f}, {IsHurt(deed.act) ? 16.0f : 6 - lunge * 14, 0, 0}).Part(0.06f);
    const Vec3 skull(0, 0, 0), radii(0.23f, 0.2f, 0.22f);
    head.Ball(skull, radii, back);
    for (const float side : {-1.0f, 1.0f}) {
        head.Ball({side * 0.17f, -0.07f, 0.05f}, {0.1f, 0.1f, 0.12f}, monster.belly);
        head.Plate({{side * 0.06f, 0.14f, 0}, {side * 0.2f, 0.4f, -0.03f}, {side * 0.23f, 0.09f, -0.02f}}, dark);
        head.Plate(
            {{side * 0.1f, 0.15f, 0.01f}, {side * 0.185f, 0.33f, -0.01f}, {side * 0.2f, 0.12f, 0}}, Hex(0xd89a90));
    }
    const float jaw = deed.act == Act::Strikes || deed.act == Act::Readies ? 0.1f : 0.015f;
    head.Limb({0, -0.1f - jaw, 0.14f}, {0, -0.12f - jaw, 0.3f}, 0.08f, 0.05f, monster.belly);
    head.Limb({0, -0.04f, 0.14f}, {0, -0.06f, 0.34f}, 0.11f, 0.065f, Lighter(back, 0.25f));
    if (jaw > 0.05f)
        for (const float side : {-1.0f, 1.0f})
            head.Plate({{side * 0.03f, -0.1f, 0.36f}, {side * 0.045f, -0.2f, 0.37f}, {side * 0.07f, -0.1f, 0.34f}},
                       engine::White);
    head.Ball({0, -0.03f, 0.41f}, {0.045f, 0.035f, 0.035f}, Dark);
    DrawEyes(head.Part(0.3f), skull, radii, 28, 18, 0.055f, deed, true);
}

/// Small, green and quick: moves as people do.
void Goblin(const Pen& pen, const Monster& monster, const Deed& deed) {
    static const auto hash = [](std::string_view name) { return engine::Animator::Hash(name); };
    static const std::map<Act, std::uint32_t> states{
        {Act::Goes, hash("Run")},       {Act::Strikes, hash("Action1")}, {Act::Winces, hash("Wince")},
        {Act::Staggers, hash("Faint")}, {Act::FliesBack, hash("Blow")},  {Act::Dies, hash("Death")},
        {Act::Lies, hash("DeathLoop")}};
    Person person{
        .hair = Hair::Bald,
        .eyes = Eyes::Sly,
        .skin = monster.color,
        .hairColor = Dark,
        .eyeColor = Hex(0xd89a20),
        .hat = Hat::Hood,
        .hatColor = monster.belly,
        .cloth = monster.belly,
        .trim = Hex(0xc8a050),
        .trousers = Lighter(monster.belly, -0.35f)};
    person.hasPointedEars = true;
    person.right = monster.right;
    person.left = monster.left;
    const Grip grip = GripOf(person);
    const auto state = states.find(deed.act);
    Pose pose = PoseOf(
        state == states.end() ? 0 : state->second, deed.act == Act::Readies ? 0.2f : deed.progress, grip, deed.time);
    const Pen body = pen.At({0, 0, 0}, {0, 0, 0}, Vec3(0.66f));
    Draw(body, person, pose, deed.time);
    if (deed.act == Act::FliesBack || deed.act == Act::Dies || deed.act == Act::Lies) return;
    const Pen head = body.At(pose.body + Vec3(0, 1.18f, 0), pose.lean + pose.head);
    head.Part(0.4f).Limb({0, -0.04f, 0.28f}, {0, -0.09f, 0.42f}, 0.06f, 0.035f, Lighter(monster.color, 0.12f));
}

/// Lurks as a bud and lashes out with its tendrils.
void Vine(const Pen& pen, const Monster& monster, const Deed& deed) {
    const float lunge = Lunge(deed), sway = 0.06f * Wave(deed.time, 0.5f),
                sinks = deed.act == Act::Dies   ? deed.progress
                        : deed.act == Act::Lies ? 1.0f
                                                : 0.0f;
    const Color stem = monster.color, leaf = Lighter(stem, -0.2f), petal = monster.belly;
    for (int i = 0; i < 6; ++i) {
        const float angle = (static_cast<float>(i) + 0.5f) / 6 * FullTurn, x = std::sin(angle), z = std::cos(angle);
        const Pen one = pen.Part();
        one.Plate({{x * 0.05f, 0.08f, z * 0.05f},
                   {x * 0.3f - z * 0.13f, 0.16f, z * 0.3f + x * 0.13f},
                   {x * 0.58f, 0.03f, z * 0.58f},
                   {x * 0.3f + z * 0.13f, 0.16f, z * 0.3f - x * 0.13f}},
                  leaf);
    }
    for (const float side : {-1.0f, 1.0f}) {
        const Pen arm = pen.Part();
        Vec3 last(side * 0.06f, 0.1f, 0);
        for (int i = 1; i <= 6; ++i) {
            const float part = static_cast<float>(i) / 6;
            const Vec3 next(side * (0.16f + 0.32f * std::sin(part * 2.6f)),
                            0.1f + (0.62f - 0.5f * sinks) * part + 0.05f * Wave(deed.time, 0.8f, part),
                            (0.1f + std::max(lunge, 0.0f) * 0.8f) * part);
            arm.Limb(last, next, 0.065f - 0.045f * (part - 0.16f), 0.065f - 0.045f * part, stem);
            last = next;
        }
        arm.Ball(last, 0.045f, petal);
    }
    const Vec3 top(sway, 0.66f * (1 - 0.8f * sinks), lunge * 0.25f);
    const Pen stalk = pen.Part();
    stalk.Limb({0, 0, 0}, {-sway, 0.34f * (1 - 0.8f * sinks), 0}, 0.1f, 0.08f, stem);
    stalk.Limb({-sway, 0.34f * (1 - 0.8f * sinks), 0}, top, 0.08f, 0.07f, stem);
    const Pen head = pen.At(top + Vec3(0, 0.08f, 0), {-lunge * 20 + 50 * sinks, 0, 0}).Part(0.1f);
    const Vec3 radii(0.25f, 0.22f, 0.23f);
    const Pen flower = head.Part();  // behind the face from all sides
    for (int i = 0; i < 8; ++i) {
        const float angle = static_cast<float>(i) / 8 * FullTurn;
        flower.Limb(
            {0, 0.02f, -0.04f}, {std::sin(angle) * 0.3f, 0.02f + std::cos(angle) * 0.28f, -0.06f}, 0.08f, 0.1f, petal);
    }
    head.Ball({0, 0.02f, 0}, radii, Lighter(stem, 0.25f));
    const Pen face = head.Part(0.3f);
    DrawEyes(face, {0, 0.02f, 0}, radii, 26, 14, 0.05f, deed, true);
    face.Mark({0, 0.02f, 0}, radii, 0, -22, {0.12f, lunge != 0 ? 0.08f : 0.04f}, Hex(0x6a1f3a));
    for (const float side : {-1.0f, 1.0f})
        face.Mark({0, 0.02f, 0}, radii, side * 12, -13, {0.02f, 0.032f}, engine::White);
}

/// Two legs, two wings, a long neck and tail. It beats its wings in the air and folds them on the ground.
void Wyvern(const Pen& pen, const Monster& monster, const Deed& deed) {
    const float lunge = Lunge(deed), fall = deed.act == Act::Lies   ? 1.0f
                                            : deed.act == Act::Dies ? std::min(deed.progress * 1.6f, 1.0f)
                                                                    : 0.0f;
    const bool flies = deed.act == Act::Flies;
    const float beat =
        flies ? Wave(deed.time, 1.6f) : 0.3f * Wave(deed.time, 0.35f) + (deed.act == Act::Strikes ? lunge : 0);
    const Color scale = monster.color, dark = Lighter(scale, -0.28f), belly = monster.belly;
    const Pen body = pen.At({0, (flies ? 0.35f + 0.05f * beat : 0.0f) - 0.18f * fall, lunge * 0.15f},
                            {-lunge * 10 + (deed.act == Act::Winces ? -12.0f : 0.0f), 0, 16 * fall});
    for (const float side : {-1.0f, 1.0f}) {
        const Pen leg = body.Part();
        const float step = deed.act == Act::Goes ? 0.12f * Wave(deed.progress, 1, side > 0 ? 0 : 0.5f) : 0;
        const Vec3 hip(side * 0.13f, 0.34f, -0.04f), knee(side * 0.17f, 0.2f, 0.08f + step * 0.6f),
            claw(side * 0.17f, flies ? 0.1f : 0.03f, (flies ? -0.12f : 0.0f) + step);
        leg.Limb(hip, knee, 0.1f, 0.06f, scale);
        leg.Limb(knee, claw, 0.055f, 0.035f, dark);
        for (int i = -1; i <= 1; ++i)
            leg.Limb(claw, claw + Vec3(static_cast<float>(i) * 0.045f, -0.02f, 0.09f), 0.025f, 0.008f, Hex(0xf4ead2));
        // The wing: an arm, three fingers, and skin between them.
        const float fold = flies ? 0.0f : 0.28f, lift = beat * 0.3f - 0.25f * fall;
        const Vec3 shoulder(side * 0.12f, 0.54f, 0.06f), wrist(side * (0.42f - fold * 0.3f), 0.78f + lift * 0.6f, 0);
        const Vec3 tips[] = {{side * (0.98f - fold), 0.86f + lift, -0.12f},
                             {side * (0.86f - fold), 0.56f + lift * 0.9f, -0.24f},
                             {side * (0.58f - fold * 0.7f), 0.38f + lift * 0.5f, -0.28f},
                             {side * 0.14f, 0.36f, -0.22f}};
        const Pen wing = body.Part(-0.05f);
        const Color skin = Lighter(belly, -0.12f);
        for (int i = 0; i < 3; ++i) {
            const Vec3 dent = (tips[i] + tips[i + 1]) / 2.0f * 0.8f + wrist * 0.2f;
            wing.Plate({wrist, tips[i], dent, tips[i + 1]}, i % 2 ? skin : Lighter(skin, 0.12f));
        }
        wing.Plate({shoulder, wrist, tips[3]}, Lighter(skin, 0.06f));
        const Pen bones = body.Part(0.02f);
        bones.Limb(shoulder, wrist, 0.055f, 0.035f, scale);
        for (int i = 0; i < 3; ++i) bones.Limb(wrist, tips[i], 0.026f, 0.008f, dark);
        bones.Limb(wrist, wrist + Vec3(0, 0.08f, 0.05f), 0.02f, 0.005f, Hex(0xf4ead2));
    }
    const Pen tail = body.Part();
    Vec3 last(0, 0.36f, -0.12f);
    for (int i = 1; i <= 6; ++i) {
        const float part = static_cast<float>(i) / 6;
        const Vec3 next(0.12f * Wave(deed.time, 0.5f, -part * 0.5f) * part, 0.36f - 0.24f * part + 0.1f * part * part,
                        -0.12f - 0.66f * part);
        tail.Limb(last, next, 0.13f * (1.1f - part), 0.13f * (0.94f - part * 0.85f), scale);
        last = next;
    }
    tail.Plate({last + Vec3(-0.09f, 0, 0.02f), last + Vec3(0, 0.05f, -0.16f), last + Vec3(0.09f, 0, 0.02f)}, dark);
    const Pen trunk = body.Part();
    trunk.Ball({0, 0.42f, 0}, {0.2f, 0.2f, 0.25f}, scale);
    trunk.Ball({0, 0.39f, 0.07f}, {0.15f, 0.17f, 0.2f}, belly);
    const Pen neck = body.Part(0.04f);
    const Vec3 bend(0, 0.66f - 0.3f * fall, 0.24f),
        top(0, 0.84f - 0.66f * fall - std::max(lunge, 0.0f) * 0.2f,
            0.34f + 0.15f * fall + std::max(lunge, 0.0f) * 0.22f);
    neck.Limb({0, 0.5f, 0.1f}, bend, 0.13f, 0.09f, scale);
    neck.Limb(bend, top, 0.09f, 0.08f, scale);
    const Pen head = body.At(top, {8 + 20 * std::max(lunge, 0.0f), 0, 0}).Part(0.12f);
    const Vec3 radii(0.12f, 0.1f, 0.12f);
    const float jaw = deed.act == Act::Strikes || deed.act == Act::Readies ? 0.05f : 0.0f;
    head.Ball({0, 0, 0}, radii, scale);
    head.Limb({0, -0.045f - jaw, 0.06f}, {0, -0.05f - jaw * 1.4f, 0.2f}, 0.05f, 0.03f, belly);
    head.Limb({0, -0.01f, 0.08f}, {0, -0.02f, 0.23f}, 0.075f, 0.045f, scale);
    for (const float side : {-1.0f, 1.0f}) {
        head.Limb({side * 0.07f, 0.07f, -0.04f}, {side * 0.12f, 0.2f, -0.18f}, 0.03f, 0.006f, Hex(0xf4ead2));
        head.Ball({side * 0.025f, 0.01f, 0.27f}, 0.009f, Dark);
    }
    DrawEyes(head.Part(0.2f), {0, 0, 0}, radii, 38, 22, 0.03f, deed, true);
}

/// A thing that can be struck to pieces.
void Barrel(const Pen& pen, const Monster& monster, const Deed& deed) {
    const float shake = deed.act == Act::Winces ? 0.04f * Wave(deed.progress, 3) : 0,
                left = deed.act == Act::Dies   ? 1 - deed.progress
                       : deed.act == Act::Lies ? 0.0f
                                               : 1.0f;
    if (left <= 0) return;
    const Pen box = pen.At({shake, 0, 0}, {0, 0, 0}, {1, left, 1}).Part();
    box.Cone({0, 0, 0}, {0, 0.45f, 0}, 0.33f, 0.4f, monster.color);
    box.Cone({0, 0.45f, 0}, {0, 0.9f, 0}, 0.4f, 0.33f, monster.color, Lighter(monster.color, 0.25f));
    for (const float height : {0.2f, 0.7f})
        box.Part(0.2f).Cone({0, height - 0.04f, 0}, {0, height + 0.04f, 0}, 0.38f, 0.38f, Hex(0x8b93a0));
}

using Drawing = void (*)(const Pen&, const Monster&, const Deed&);
Drawing DrawingOf(Species species) {
    switch (species) {
        case Species::Slime: return Slime;
        case Species::Wolf: return Wolf;
        case Species::Goblin: return Goblin;
        case Species::Vine: return Vine;
        case Species::Wyvern: return Wyvern;
        case Species::Barrel: return Barrel;
    }
    return Slime;
}

}  // namespace

Deed DeedOf(std::uint32_t state, float progress, float time) {
    static const auto acts = [] {
        std::map<std::uint32_t, std::pair<Act, int>> all;
        const auto add = [&](std::string_view name, Act act, int number = 0) {
            all[engine::Animator::Hash(name)] = {act, number};
        };
        for (const auto name : {"Run", "SpRun"}) add(name, Act::Goes);
        for (const auto name : {"Wince", "KnockBack"}) add(name, Act::Winces);
        for (const auto name : {"Down", "DownLoop", "DeadLoop"}) add(name, Act::Lies);
        for (const auto name : {"Fly", "FlyLoop", "Glide", "Land"}) add(name, Act::Flies);
        add("Blow", Act::FliesBack);
        add("Faint", Act::Staggers);
        add("Cast", Act::Readies);
        for (const auto name : {"Appear", "AreaEnter"}) add(name, Act::Appears);
        add("AreaExit", Act::Leaves);
        add("Death", Act::Dies);
        for (int i = 1; i <= 20; ++i) {
            add((i < 10 ? "Act0" : "Act") + std::to_string(i), Act::Strikes, i);
            add("Attack" + std::to_string(i), Act::Strikes, i);
        }
        return all;
    }();
    const auto found = acts.find(state);
    if (found == acts.end()) return {.progress = progress, .time = time};
    return {found->second.first, progress, time, found->second.second};
}

void Draw(const Pen& pen, const Monster& monster, const Deed& deed, float height) {
    const float grown = deed.act == Act::Appears  ? std::min(deed.progress * 1.5f, 1.0f)
                        : deed.act == Act::Leaves ? 1 - deed.progress
                                                  : 1.0f;
    const float thrown = deed.act == Act::FliesBack ? Swell(deed.progress, 0.4f) : 0.0f;
    const float pressed = deed.act == Act::Winces ? 0.26f * Swell(deed.progress, 0.2f) : 0.0f;
    const Pen whole =
        pen.At({0, thrown * 0.5f, 0}, {-35 * thrown, 0, 0},
               Vec3(1 + pressed * 0.6f, 1 - pressed, 1 + pressed * 0.6f) * (height * std::max(grown, 0.05f)));
    DrawingOf(monster.species)(whole, monster, deed);
}

}  // namespace looks
