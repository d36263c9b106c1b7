#include "looks/Person.h"

#include <algorithm>
#include <cmath>

namespace looks {
namespace {

constexpr Vec3 Skull{0, 0.28f, 0};  // above the neck
constexpr float SkullRadius = 0.3f, HipHeight = 0.48f, LegHalf = 0.228f, ArmHalf = 0.22f;

/// Where the joint between two bones of that length is, bent to that side.
Vec3 Joint(Vec3 from, Vec3 to, float bone, Vec3 side) {
    const float distance = engine::Length(to - from),
                out = std::sqrt(std::max(bone * bone - distance * distance / 4, 0.0f));
    return (from + to) / 2.0f + engine::Normalize(side) * out;
}

struct Frame { float wide, high, head, belly, jaw, stoop; };  // times the usual; metres; degrees
Frame FrameOf(Build build) {
    switch (build) {
        case Build::Usual: break;
        case Build::Slim: return {0.86f, 1.1f, 0.94f, 0, 0, 0};
        case Build::Sturdy: return {1.14f, 0.93f, 1, 0, 0.27f, 0};
        case Build::Stout: return {1.16f, 0.97f, 1, 0.235f, 0.32f, 0};
        case Build::Strong: return {1.3f, 1.14f, 0.98f, 0, 0.285f, 0};
        case Build::Old: return {0.96f, 0.88f, 1, 0, 0, 14};
        case Build::Child: return {0.78f, 0.66f, 0.88f, 0, 0, 0};
    }
    return {1, 1, 1, 0, 0, 0};
}

// --- the face

/// No two look alike: with the eyes go brows, nose and mouth.
struct Features {
    Vec2 eye;
    float apart, brow, bushy;  // degrees from the middle; degrees, inwards down is stern; metres
    float nose, mouth, smile;  // metres; degrees, upwards at its ends
};
Features FeaturesOf(Eyes eyes) {
    switch (eyes) {
        case Eyes::Calm: return {{0.05f, 0.076f}, 25, 4, 0.013f, 0.022f, 0.036f, 14};
        case Eyes::Bright: return {{0.06f, 0.088f}, 27, 10, 0.011f, 0.018f, 0.042f, 24};
        case Eyes::Keen: return {{0.052f, 0.066f}, 23, -14, 0.016f, 0.026f, 0.04f, 6};
        case Eyes::Soft: return {{0.05f, 0.062f}, 26, 14, 0.009f, 0.018f, 0.03f, 20};
        case Eyes::Round: return {{0.066f, 0.078f}, 30, 8, 0.012f, 0.034f, 0.028f, 10};
        case Eyes::Narrow: return {{0.054f, 0.036f}, 25, -4, 0.014f, 0.028f, 0.046f, 12};
        case Eyes::Sleepy: return {{0.052f, 0.034f}, 27, 12, 0.02f, 0.04f, 0.036f, -8};
        case Eyes::Sly: return {{0.05f, 0.044f}, 22, -12, 0.013f, 0.024f, 0.052f, 20};
        case Eyes::Bold: return {{0.052f, 0.07f}, 25, -16, 0.023f, 0.034f, 0.05f, 4};
        case Eyes::Merry: return {{0.054f, 0.072f}, 26, 16, 0.013f, 0.028f, 0.056f, 28};
    }
    return {};
}

void DrawFace(const Pen& head, const Person& person, const Pose& pose) {
    const Features face = FeaturesOf(person.eyes);
    const Vec3 round(SkullRadius);
    const auto mark = [&](float yaw, float pitch, Vec2 size, Color color, float roll = 0) {
        head.Mark(Skull, round, yaw, pitch, size, color, roll);
    };
    const bool rejoices = pose.mouth >= 1;
    mark(0, -16, {face.nose, face.nose * 0.75f}, Lighter(person.skin, -0.16f));
    for (const float side : {-1.0f, 1.0f}) {
        const float yaw = side * face.apart;
        mark(side * 40, -20, {0.05f, 0.03f}, {Vec3(0.98f, 0.45f, 0.42f), 0.35f});
        if (pose.eyes < 0.3f && rejoices) {
            for (const float half : {-1.0f, 1.0f})
                mark(yaw + half * 4, -3, {face.eye.x * 0.62f, 0.012f}, Hex(0x3a2a2a), half * -32);
        } else if (pose.eyes < 0.3f) {
            mark(yaw, -4, {face.eye.x, 0.01f}, Hex(0x3a2a2a), side * (pose.mouth > 0 ? -10.0f : 10.0f));
        } else {
            const float height = face.eye.y * pose.eyes;
            mark(yaw, -4, {face.eye.x, height}, Hex(0x2a2230));
            mark(yaw, -6, {face.eye.x * 0.78f, height * 0.72f}, person.eyeColor);
            mark(yaw - 3, 0, {face.eye.x * 0.36f, height * 0.3f}, engine::White);
            if (person.isFemale)
                mark(yaw + side * 4, -4 + height * 180, {face.eye.x * 0.9f, 0.011f}, Hex(0x2a2230), -side * 16);
        }
        mark(yaw, 17, {0.05f, person.isFemale ? 0.01f : face.bushy}, Lighter(person.hairColor, -0.2f),
             -side * (rejoices ? 10 : face.brow));
    }
    if (pose.mouth > 0.3f) {
        mark(0, -31, {rejoices ? 0.07f : 0.05f, 0.016f + 0.024f * pose.mouth}, Hex(0x8a2f2f));
        mark(0, -35, {0.03f, 0.012f * pose.mouth}, Hex(0xf08a80));
    } else {
        for (const float half : {-1.0f, 1.0f})
            mark(half * face.mouth * 120, -30, {face.mouth * 0.76f, 0.0125f}, Hex(0x8a3a34), half * face.smile);
    }
}

// --- hair and hats, on the skull

/// A full one runs from ear to ear below the cheeks, and the mouth is seen in it.
void DrawBeard(const Pen& head, Beard beard, Color color) {
    if (beard == Beard::None) return;
    for (const float side : {-1.0f, 1.0f})
        if (beard == Beard::Full) {
            head.Ball(Skull + Vec3(side * 0.225f, -0.15f, 0.02f), {0.085f, 0.17f, 0.14f}, color);
            head.Ball(Skull + Vec3(side * 0.11f, -0.235f, 0.11f), {0.15f, 0.115f, 0.16f}, color);
        } else {
            head.Part(0.25f).Limb(Skull + Vec3(side * 0.02f, -0.11f, 0.29f), Skull + Vec3(side * 0.15f, -0.15f, 0.25f),
                                  0.042f, 0.014f, Lighter(color, 0.08f));
        }
    if (beard == Beard::Full) head.Ball(Skull + Vec3(0, -0.33f, 0.13f), {0.15f, 0.14f, 0.12f}, color);
    if (beard == Beard::Goatee)
        head.Limb(Skull + Vec3(0, -0.24f, 0.2f), Skull + Vec3(0, -0.37f, 0.2f), 0.065f, 0.02f, color);
}

void DrawHair(const Pen& head, const Person& person) {
    const Color color = person.hairColor;
    const Vec3 top = Skull;
    if (person.hair == Hair::Bald) return;
    const auto both = [&](Vec3 at, Vec3 radii) {
        for (const float side : {-1.0f, 1.0f}) head.Ball(top + Vec3(at.x * side, at.y, at.z), radii, color);
    };
    head.Ball(top + Vec3(0, 0.045f, -0.045f), {0.325f, 0.3f, 0.31f}, color);  // the cap
    head.Ball(top + Vec3(0, 0.21f, 0.04f), {0.27f, 0.125f, 0.24f}, color);    // down to the forehead
    both({0.27f, 0.03f, 0.02f}, {0.06f, 0.13f, 0.12f});
    switch (person.hair) {
        case Hair::Short:
            head.Ball(top + Vec3(-0.07f, 0.22f, 0.16f), {0.2f, 0.085f, 0.13f}, color);
            head.Ball(top + Vec3(0.13f, 0.21f, 0.15f), {0.14f, 0.08f, 0.12f}, color);
            break;
        case Hair::Parted:
            head.Ball(top + Vec3(-0.14f, 0.17f, 0.19f), {0.13f, 0.11f, 0.1f}, color);
            head.Ball(top + Vec3(0.16f, 0.18f, 0.18f), {0.11f, 0.09f, 0.1f}, color);
            both({0.27f, -0.06f, 0.0f}, {0.07f, 0.14f, 0.12f});
            break;
        case Hair::Spiky:
            for (int i = -2; i <= 2; ++i) {
                const float x = static_cast<float>(i);
                head.Limb(top + Vec3(x * 0.1f, 0.22f, 0.1f), top + Vec3(x * 0.19f, 0.43f - 0.035f * x * x, 0.04f), 0.1f,
                          0.012f, color);
                head.Limb(top + Vec3(x * 0.1f, 0.2f, -0.08f), top + Vec3(x * 0.21f, 0.36f - 0.05f * x * x, -0.2f), 0.1f,
                          0.012f, color);
            }
            head.Limb(top + Vec3(-0.05f, 0.22f, 0.2f), top + Vec3(0.06f, 0.12f, 0.28f), 0.08f, 0.015f, color);
            break;
        case Hair::Combed:
            head.Limb(top + Vec3(-0.17f, 0.2f, 0.16f), top + Vec3(0.2f, 0.25f, 0.1f), 0.085f, 0.1f, color);
            head.Ball(top + Vec3(0.05f, 0.29f, 0.03f), {0.22f, 0.09f, 0.2f}, color);
            break;
        case Hair::Long:
        case Hair::Straight:
            head.Part().Ball(
                top + Vec3(0, -0.16f, -0.2f), {0.28f, person.hair == Hair::Long ? 0.26f : 0.4f, 0.13f}, color);
            both({0.27f, -0.1f, 0.02f}, {0.065f, 0.19f, 0.1f});
            both({0.12f, 0.19f, 0.17f}, {0.15f, 0.09f, 0.11f});
            break;
        case Hair::Bob:
            both({0.25f, -0.08f, 0.0f}, {0.11f, 0.2f, 0.17f});
            head.Ball(top + Vec3(0, -0.07f, -0.14f), {0.3f, 0.21f, 0.17f}, color);
            head.Ball(top + Vec3(0, 0.18f, 0.18f), {0.23f, 0.09f, 0.11f}, color);
            break;
        case Hair::Braids:
            both({0.12f, 0.19f, 0.18f}, {0.14f, 0.09f, 0.1f});
            for (int i = 0; i < 4; ++i)
                both({0.32f + 0.01f * static_cast<float>(i), -0.1f - 0.1f * static_cast<float>(i), 0.03f},
                     Vec3(0.07f - 0.007f * static_cast<float>(i)));
            break;
        case Hair::Curls:
            for (int i = 0; i < 9; ++i) {
                const float angle = static_cast<float>(i) * 0.75f - 3.0f;
                head.Ball(top + Vec3(std::sin(angle) * 0.3f, 0.05f + std::cos(angle) * 0.24f, -0.03f), 0.11f, color);
                head.Ball(top + Vec3(std::sin(angle) * 0.22f, -0.06f + std::cos(angle) * 0.16f, -0.2f), 0.13f, color);
            }
            for (int i = -1; i <= 1; ++i)
                head.Ball(top + Vec3(static_cast<float>(i) * 0.13f, 0.21f, 0.17f), 0.085f, color);
            break;
        case Hair::Ponytail:
            head.Ball(top + Vec3(-0.05f, 0.2f, 0.17f), {0.22f, 0.09f, 0.12f}, color);
            head.Part().Ball(top + Vec3(0, 0.17f, -0.33f), 0.09f, color);
            head.Part().Limb(top + Vec3(0, 0.15f, -0.38f), top + Vec3(0.04f, -0.25f, -0.42f), 0.11f, 0.03f, color);
            break;
        case Hair::Bald: break;
    }
}

/// One hat was made for all, but what is stuck in its band is everybody's own choice, like his hair.
void DrawPin(const Pen& head, Hair hair) {
    const Vec3 band = Skull + Vec3(0.22f, 0.25f, 0.13f);
    switch (static_cast<int>(hair) % 5) {
        case 0: head.Limb(band, band + Vec3(0.12f, 0.3f, -0.14f), 0.05f, 0.015f, Hex(0xf4ead6)); break;
        case 1:
            for (const float side : {-0.06f, 0.06f})
                head.Limb(band, band + Vec3(side, 0.16f, 0), 0.03f, 0.06f, Hex(0x6ab04a));
            break;
        case 2: head.Limb(band, band + Vec3(0.1f, 0.34f, -0.16f), 0.05f, 0.015f, Hex(0xe8574a)); break;
        case 3:
            head.Ball(band, 0.085f, Hex(0xfff6e0));
            head.Ball(band + Vec3(0.02f, 0, 0.05f), 0.05f, Hex(0xf0b83a));
            break;
        default: head.Limb(band, band + Vec3(0.16f, 0.26f, -0.1f), 0.05f, 0.015f, Hex(0x4a8ad0)); break;
    }
}

void DrawHat(const Pen& head, Hat hat, Color color) {
    const Vec3 top = Skull;
    switch (hat) {
        case Hat::None: break;
        case Hat::Felt:
            head.Ball(top + Vec3(0, 0.17f, 0), {0.43f, 0.05f, 0.42f}, color);
            head.Cone(top + Vec3(0, 0.2f, 0), top + Vec3(0, 0.44f, -0.02f), 0.27f, 0.2f, color, Lighter(color, 0.12f));
            head.Cone(top + Vec3(0, 0.2f, 0.001f), top + Vec3(0, 0.26f, 0.001f), 0.28f, 0.265f, Lighter(color, -0.45f));
            break;
        case Hat::Feathered:
            DrawHat(head, Hat::Felt, color);
            head.Limb(top + Vec3(0.24f, 0.24f, 0.05f), top + Vec3(0.36f, 0.6f, -0.12f), 0.05f, 0.015f, Hex(0xe8574a));
            break;
        case Hat::Pointed:
            head.Ball(top + Vec3(0, 0.17f, 0), {0.44f, 0.05f, 0.43f}, color);
            head.Cone(top + Vec3(0, 0.18f, 0), top + Vec3(0, 0.46f, -0.02f), 0.28f, 0.17f, color);
            head.Limb(top + Vec3(0, 0.44f, -0.02f), top + Vec3(0.05f, 0.62f, -0.1f), 0.16f, 0.09f, color);
            head.Limb(top + Vec3(0.05f, 0.62f, -0.1f), top + Vec3(0.2f, 0.74f, -0.2f), 0.09f, 0.02f, color);
            head.Cone(top + Vec3(0, 0.19f, 0.001f), top + Vec3(0, 0.26f, 0.001f), 0.285f, 0.26f, Hex(0xe8b84a));
            break;
        case Hat::Helm:
            head.Ball(top + Vec3(0, 0.06f, -0.03f), {0.34f, 0.32f, 0.33f}, color);
            head.Ball(top + Vec3(0, 0.2f, 0.03f), {0.29f, 0.16f, 0.26f}, color);
            head.Ball(top + Vec3(0, 0.16f, 0.12f), {0.27f, 0.14f, 0.2f}, color);
            for (const float side : {-1.0f, 1.0f})
                head.Ball(top + Vec3(side * 0.29f, -0.04f, 0.03f), {0.05f, 0.17f, 0.13f}, color);
            head.Limb(top + Vec3(0, 0.34f, 0.16f), top + Vec3(0, 0.36f, -0.24f), 0.03f, 0.06f, Hex(0xc8473a));
            break;
        case Hat::Hood:
            head.Ball(top + Vec3(0, 0.03f, -0.07f), {0.37f, 0.36f, 0.34f}, color);
            head.Ball(top + Vec3(0, 0.22f, 0.03f), {0.28f, 0.14f, 0.26f}, color);
            head.Ball(top + Vec3(0, 0.25f, 0.1f), {0.27f, 0.1f, 0.17f}, color);
            for (const float side : {-1.0f, 1.0f})
                head.Ball(top + Vec3(side * 0.29f, -0.04f, 0.04f), {0.07f, 0.26f, 0.13f}, color);
            break;
        case Hat::Cook:
            head.Cone(top + Vec3(0, 0.16f, 0), top + Vec3(0, 0.36f, 0), 0.27f, 0.25f, Lighter(color, -0.08f));
            for (int i = -1; i <= 1; ++i) head.Ball(top + Vec3(static_cast<float>(i) * 0.15f, 0.42f, 0), 0.17f, color);
            break;
        case Hat::Band:
            head.Cone(top + Vec3(0, 0.1f, 0), top + Vec3(0, 0.17f, 0), 0.315f, 0.305f, color, Lighter(color, -0.4f));
            head.Ball(top + Vec3(0, 0.14f, 0.31f), {0.05f, 0.055f, 0.02f}, Hex(0xe8574a));
            break;
        case Hat::Mitre:
            head.Plate({top + Vec3(-0.24f, 0.17f, 0.12f), top + Vec3(-0.27f, 0.42f, 0.06f), top + Vec3(0, 0.68f, 0.03f),
                        top + Vec3(0.27f, 0.42f, 0.06f), top + Vec3(0.24f, 0.17f, 0.12f)},
                       color);
            head.Plate({top + Vec3(-0.03f, 0.22f, 0.14f), top + Vec3(-0.03f, 0.58f, 0.05f),
                        top + Vec3(0.03f, 0.58f, 0.05f), top + Vec3(0.03f, 0.22f, 0.14f)},
                       Hex(0xe8b84a));
            break;
    }
}

/// Its rim is worn over the fringe.
bool Hides(Hat hat) { return hat != Hat::None && hat != Hat::Band; }
/// It goes round the head, and the face looks out of it.
bool Encloses(Hat hat) { return hat == Hat::Helm || hat == Hat::Hood; }

void DrawHead(const Pen& neck, const Person& person, const Pose& pose) {
    const Pen head = neck.Part(0.02f);
    Person worn = person;
    if (Hides(person.hat) && person.hair != Hair::Bald && !person.isFemale) worn.hair = Hair::Short;
    if (Encloses(person.hat)) worn.hair = Hair::Bald;
    head.Ball(Skull, SkullRadius, person.skin);
    if (const float jaw = FrameOf(person.build).jaw; jaw > 0)
        head.Ball(Skull + Vec3(0, -0.13f, 0.03f), {jaw, 0.2f, 0.25f}, person.skin);
    DrawHair(head, worn);
    if (person.hasFace) DrawFace(head, person, pose);
    DrawBeard(head, person.beard, person.hairColor);
    for (const float side : {-1.0f, 1.0f})
        if (person.hasPointedEars)
            head.Part(0.03f).Plate({Skull + Vec3(side * 0.27f, 0.06f, 0.02f), Skull + Vec3(side * 0.56f, 0.16f, -0.06f),
                                    Skull + Vec3(side * 0.27f, -0.1f, 0.02f)},
                                   person.skin);
    constexpr float overHair = 0.3f;  // a face counts as near
    const Pen hat = Encloses(person.hat) ? head : neck.Part(overHair);
    DrawHat(hat, person.hat, person.hatColor);
    if (person.hat == Hat::Felt) DrawPin(hat, person.hair);
}

// --- the body

void DrawBody(const Pen& pen, const Person& person, float belly = 0) {
    const Pen body = pen.Part();
    const Color cloth = person.cloth, trim = person.trim;
    const Vec3 hips(0, HipHeight + 0.02f, 0), waist(0, 0.56f, 0), chest(0, 0.77f, 0);
    const bool isGown = person.clothes == Clothes::Robe || person.clothes == Clothes::Dress;
    const float hem = isGown ? 0.14f : 0.38f, width = person.clothes == Clothes::Dress ? 0.32f : isGown ? 0.26f : 0.21f;
    body.Cone({0, hem, 0}, waist, width, 0.145f, cloth);
    body.Cone({0, hem, 0.002f}, {0, hem + 0.05f, 0.002f}, width, width * 0.95f, trim);
    body.Limb(waist, chest, 0.145f, 0.15f, cloth);
    if (belly > 0) body.Ball({0, 0.58f, 0.03f}, {belly, 0.2f, belly}, cloth);
    if (person.clothes == Clothes::Armour) {
        const Color plate = Lighter(cloth, 0.35f);
        body.Ball({0, 0.73f, 0.05f}, {0.175f, 0.15f, 0.13f}, plate);
        for (const float side : {-1.0f, 1.0f})
            body.Part(0.05f).Ball({side * 0.2f, 0.85f, 0}, {0.11f, 0.08f, 0.11f}, plate);
    }
    if (person.clothes == Clothes::Apron)
        body.Plate(
            {{-0.16f, 0.34f, 0.21f}, {-0.11f, 0.78f, 0.16f}, {0.11f, 0.78f, 0.16f}, {0.16f, 0.34f, 0.21f}}, trim);
    body.Cone(hips + Vec3(0, 0.05f, 0.004f), waist + Vec3(0, 0.02f, 0.004f), 0.165f, 0.155f, Hex(0x6a4426));
    body.Mark({0, 0.545f, 0}, Vec3(0.16f), 0, 0, {0.04f, 0.035f}, trim);
    body.Ball({0, 0.86f, 0}, {0.12f, 0.045f, 0.11f}, trim);  // the collar
}

void DrawLeg(const Pen& standing, const Pen& leaning, const Person& person, Vec3 foot, float side, float lies,
             float high) {
    const Pen leg = standing.Part(-0.03f);
    const Vec3 hip = leaning.Place({side * 0.09f, HipHeight, 0});
    const Vec3 sole =
        engine::Lerp(standing.Place(foot + Vec3(0, 0.07f, 0)), leaning.Place(foot + Vec3(0, 0.07f, 0)), lies);
    const Vec3 ahead = standing.Place({0, 0, 1}) - standing.Place({0, 0, 0});
    const Vec3 knee = Joint(hip, sole, LegHalf * high, ahead);
    const Pen world = leg.InWorld();
    const bool hidesThigh = person.clothes == Clothes::Robe || person.clothes == Clothes::Dress;
    const Color trousers = hidesThigh && person.isFemale ? person.skin : person.trousers, boot = Hex(0x6a4426);
    world.Limb(hip, knee, 0.09f, 0.08f, trousers);
    world.Limb(knee, sole, 0.08f, 0.07f, trousers);
    const Pen shoe = leg.Part(0.1f).InWorld();
    shoe.Limb(engine::Lerp(knee, sole, 0.55f), sole, 0.086f, 0.08f, boot);
    shoe.Limb(sole, sole + ahead * 0.08f, 0.08f, 0.066f, boot);
}

void DrawArm(const Pen& body, const Person& person, Vec3 hand, Vec3 degrees, const Held& held, float side, float time) {
    const Pen arm = body.Part(hand.z > 0 ? 0.12f : -0.02f);
    const Vec3 shoulder(side * 0.16f, 0.8f, 0), reach = hand - shoulder;
    const float distance = engine::Length(reach);
    if (distance > 2 * ArmHalf) hand = shoulder + reach * (2 * ArmHalf / distance);
    const Vec3 elbow = Joint(shoulder, hand, ArmHalf, {side * 0.7f, -0.5f, -0.5f});
    Draw(arm.At(hand, degrees), held, time);
    arm.Limb(shoulder, elbow, 0.075f, 0.062f, person.cloth);
    arm.Limb(elbow, engine::Lerp(elbow, hand, 0.75f), 0.062f, 0.06f,
             person.clothes == Clothes::Apron ? person.skin : person.cloth);
    arm.Ball(hand, 0.064f, person.skin);
}

}  // namespace

void DrawHatAlone(const Pen& pen, const Person& person) {
    const Pen hat = pen.Part();
    if (Encloses(person.hat))
        hat.Ball(Skull, {0.25f, 0.2f, 0.26f}, Lighter(person.hatColor, -0.75f));  // one looks into it
    DrawHat(hat, person.hat, person.hatColor);
}

void DrawClothesAlone(const Pen& pen, const Person& person) {
    DrawBody(pen, person);
    for (const float side : {-1.0f, 1.0f}) {
        const Pen sleeve = pen.Part(0.02f);
        sleeve.Limb({side * 0.16f, 0.8f, 0}, {side * 0.32f, 0.6f, 0.02f}, 0.085f, 0.08f, person.cloth);
        sleeve.Limb({side * 0.32f, 0.6f, 0.02f}, {side * 0.335f, 0.58f, 0.02f}, 0.085f, 0.085f, person.trim);
    }
}

Grip GripOf(const Person& person) {
    for (const Tool tool : {person.right.tool, person.left.tool}) switch (tool) {
            case Tool::Sword: return Grip::Sword;
            case Tool::Greatsword: return Grip::Greatsword;
            case Tool::Spear: return Grip::Spear;
            case Tool::Axe: return Grip::Axe;
            case Tool::Bow: return Grip::Bow;
            case Tool::Wand: return Grip::Wand;
            default: break;
        }
    return Grip::Empty;
}

float Taller(const Person& person) { return 0.9f * (FrameOf(person.build).high - 1); }

void Draw(const Pen& pen, const Person& person, const Pose& pose, float time) {
    const Frame frame = FrameOf(person.build);
    const Pen standing = pen.At(pose.body, {0, 0, 0}, {frame.wide, frame.high, frame.wide});
    const Pen leaning = standing.At({0, HipHeight, 0}, pose.lean + Vec3(frame.stoop, 0, 0)).At({0, -HipHeight, 0});
    const float lies = std::clamp((std::abs(pose.lean.x) - 30) / 30, 0.0f, 1.0f);  // who lies takes his legs along
    DrawLeg(standing, leaning, person, pose.leftFoot, -1, lies, frame.high);
    DrawLeg(standing, leaning, person, pose.rightFoot, 1, lies, frame.high);
    DrawBody(leaning, person, frame.belly);
    DrawArm(leaning, person, pose.leftHand, pose.leftHeld, person.left, -1, time);
    DrawArm(leaning, person, pose.rightHand, pose.rightHeld, person.right, 1, time);
    DrawHead(leaning.At({0, 0.9f, 0}, pose.head - Vec3(frame.stoop, 0, 0),
                        Vec3(frame.head) / Vec3(frame.wide, frame.high, frame.wide)),
             person, pose);
}

}  // namespace looks
