// What people, monsters, things and places of the data look like: as pictures, and where their models stand.

#include <algorithm>
#include <cmath>
#include <optional>

#include <nlohmann/json.hpp>

#include "engine/Animation.h"
#include "engine/Canvas.h"
#include "engine/Look.h"
#include "engine/Media.h"
#include "engine/Input.h"
#include "engine/SceneObject.h"
#include "engine/Theme.h"
#include "looks/Burst.h"
#include "looks/Data.h"
#include "looks/Scene.h"
#include "looks/Standing.h"

namespace looks {
namespace {

using engine::Look, engine::PictureArea, engine::Rect, engine::SceneObject;

/// So that what is that wide and high fills the box, standing on its lower edge.
View Filling(Rect box, float width, float height, const Look& look, float alpha) {
    const float scale = std::min(box.width / width, box.height / height);
    return {.feet = {box.Center().x, box.Center().y - height * scale / 2},
            .scale = scale,
            .yaw = look.NumberOf("yaw", 200),
            .pitch = look.NumberOf("pitch", 8),
            .alpha = alpha};
}

/// Whatever it is, as large as fits and in the middle.
template <class DrawIt>
void DrawFitted(PictureArea& area, View view, Rect box, const DrawIt& drawIt) {
    constexpr float usual = 100, edge = 0.97f;
    view.scale = usual;
    view.feet = {0, 0};
    Figure measured(view);
    drawIt(measured.Whole());
    const Rect all = measured.Box(false);
    const float larger = edge * std::min(box.width / all.width, box.height / all.height);
    view.scale = usual * larger;
    view.feet = box.Center() - all.Center() * larger;
    Figure figure(view);
    drawIt(figure.Whole());
    figure.Draw(area);
}

/// The same for what stands on the box's lower edge, with its shadow; at most so many times as large as the view says.
template <class DrawIt>
void DrawStanding(PictureArea& area, View view, Rect box, float shadow, float most, const DrawIt& drawIt) {
    Figure measured(view);
    drawIt(measured.Whole());
    const Rect all = measured.Box(false);
    const float larger = std::min({most, box.width / all.width, box.height / all.height});
    const Vec2 feet = (view.feet - Vec2(all.Center().x, all.y)) * larger;
    view.scale *= larger;
    view.feet = {larger < 1 ? box.Center().x + feet.x : view.feet.x, std::max(box.y + feet.y, view.feet.y)};
    DrawShadow(area, view, shadow);
    Figure figure(view);
    drawIt(figure.Whole());
    figure.Draw(area);
}

/// A picture shows one instant of a motion. What is "lively" in one that moves goes on, so many times a second.
std::pair<float, float> InstantOf(const Look& look, float usual) {
    const float progress = look.NumberOf("progress", usual), pace = look.NumberOf("lively", 0);
    if (pace == 0) return {progress, 1};
    return {std::fmod(progress + TimeNow() * pace, 1.0f), TimeNow() + progress};
}

/// The data name the clips in which a thing opens or a bow is drawn, each with how far at its beginning and its end.
std::optional<float> OpenNow(const Look& look, const SceneObject& object) {
    const auto opens = look.Data().find("opens");
    if (opens == look.Data().end()) return {};
    const auto* animator = object.Get<engine::Animator>();
    const auto* clips = object.Get<engine::ClipPlayer>();
    for (const auto& [clip, open] : opens->items()) {
        if (animator ? !animator->IsState(clip) : !clips || !clips->IsPlaying(clip)) continue;
        const float progress = animator ? animator->NormalizedTime() : clips->NormalizedTime();
        return engine::Lerp(open.at(0).get<float>(), open.at(1).get<float>(), std::min(progress, 1.0f));
    }
    return {};
}

/// Looks are kept for ever, each at its place.
std::uint64_t IdOf(const Look& look) { return reinterpret_cast<std::uintptr_t>(&look); }

// --- people

const Person& PersonOf(const Look& look) {
    static std::map<const Look*, Person> read;
    const auto [known, isNew] = read.try_emplace(&look);
    if (isNew) {
        Dress(known->second, look);
        known->second.id = IdOf(look);
    }
    return known->second;
}

void DrawPersonInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const std::string part = look.TextOf("shows");
    View view = part == "head"   ? Filling(box, 0.84f, 0.8f, look, alpha)
                : part == "eyes" ? Filling(box, 0.46f, 0.21f, look, alpha)
                                 : Filling(box, 1.2f, 1.6f, look, alpha);
    const Person& person = PersonOf(look);
    // A named motion makes a picture of it livelier than a row of soldiers.
    const auto [progress, time] = InstantOf(look, 0.2f);
    const Pose pose = PoseOf(engine::Animator::Hash(look.TextOf("motion")), progress, GripOf(person), time);
    const auto draw = [&](const Pen& pen) { Draw(pen, person, pose, 0); };
    if (part.empty()) return DrawStanding(area, view, box, look.NumberOf("shadow", 0.36f), 1, draw);
    view.feet.y -= ((part == "eyes" ? 1.03f : 0.78f) + Taller(person)) * view.scale;
    if (part == "eyes") view.yaw = 180;
    Figure figure(view);
    draw(figure.Whole());
    area.Within(box, [&] { figure.Draw(area); });
}

/// Where several stand who have one model, "others" says how those beside the first look. Who stands there alone looks
/// like himself wherever he goes.
const Look& OwnOf(const Look& look, const SceneObject& object) {
    const auto others = look.Data().find("others");
    if (others == look.Data().end() || !object.Parent()) return look;
    const SceneObject *stand = object.Parent(), *all = stand->Parent();
    std::size_t place = 0;
    for (std::size_t i = 0; all && i < static_cast<std::size_t>(stand->SiblingIndex()); ++i)
        for (std::size_t j = 0; j < all->Child(i)->ChildCount(); ++j)
            place += all->Child(i)->Child(j)->Name() == object.Name();
    place %= others->size() + 1;
    if (place == 0) return look;
    static std::map<std::pair<const Look*, std::size_t>, const Look*> known;
    const Look*& own = known[{&look, place}];
    if (!own) own = &Look::Of(others->at(place - 1).dump());
    return *own;
}

void DrawPersonInWorld(PictureArea& area, const Look& shared, const SceneObject& object) {
    View view;
    if (!IsSeen(object, 0.6f, view)) return;
    const Look& look = OwnOf(shared, object);
    view.scale *= look.NumberOf("size", 1);
    DrawShadow(area, view, 0.36f);
    DrawPerson(area, view, PersonOf(look), MomentOf(object.Get<engine::Animator>()));
}

// --- what they wear and hold

/// As one shows it to somebody: leaning, its face to him, and the thin ones thick enough to be told at a glance.
Pen Boasted(const Pen& pen, const Held& held) {
    constexpr float lean = 45;
    const auto [low, high] = ReachOf(held.tool);
    float turned = 0, thick = 1;
    switch (held.tool) {
        case Tool::Shield: return pen.At({0, 0, 0}, {0, 180, 0});
        case Tool::Bow:
        case Tool::Hammer: turned = 90; break;
        case Tool::Axe: break;
        default: thick = std::clamp(1.3f * (high - low), 1.0f, 2.0f);
    }
    return pen.At({0, 0, 0}, {0, 0, -lean})
        .At({0, 0, 0}, {0, turned, 0}, {thick, 1, thick})
        .At({0, -(low + high) / 2, 0});
}

void DrawHeldInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const Held held = HeldOf(look);
    DrawFitted(area, {.yaw = 0, .alpha = alpha}, box, [&](const Pen& pen) { Draw(Boasted(pen, held), held, 0.4f); });
}

/// Alone, its middle where the model is. A bow that can be drawn there aims upwards, and is there only meanwhile.
void DrawHeldInWorld(PictureArea& area, const Look& look, const SceneObject& object) {
    View view;
    if (!IsSeen(object, 0, view)) return;
    Held held = HeldOf(look);
    const auto [low, high] = ReachOf(held.tool);
    if (high <= low) return;
    view.scale *= look.NumberOf("size", 1) / std::max(high - low, 0.7f);
    if (look.Data().contains("opens")) {
        const std::optional<float> pull = OpenNow(look, object);
        if (!pull) return;
        held.pull = *pull;
        Figure figure(view);
        Draw(figure.Whole().At({0, 0, 0}, {-90, 0, 0}).At({0, 0, 0}, {0, 0, 90}), held, TimeNow());
        figure.Draw(area);
        return;
    }
    constexpr float larger = 1.4f;  // what leans takes less room
    if (held.tool != Tool::Shield) view.scale *= larger;
    Figure figure(view);
    Draw(Boasted(figure.Whole(), held), held, TimeNow());
    figure.Draw(area);
}

/// On nobody: the clothes without head, hands and legs.
void DrawClothesInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const auto drawAlone = look.TextOf("hat").empty() ? DrawClothesAlone : DrawHatAlone;
    DrawFitted(area, Filling(box, 1, 1, look, alpha), box, [&](const Pen& pen) { drawAlone(pen, PersonOf(look)); });
}

// --- monsters

void DrawMonsterInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const Monster& monster = MonsterOf(look);
    const View view = Filling(box, 1.25f, 1.08f, look, alpha);
    const auto [progress, time] = InstantOf(look, 0.3f);
    const Deed deed = DeedOf(engine::Animator::Hash(look.TextOf("motion")), progress, time);
    DrawStanding(
        area, view, box, look.NumberOf("shadow", 0.5f), 2, [&](const Pen& pen) { Draw(pen, monster, deed, 1); });
}

void DrawMonsterInWorld(PictureArea& area, const Look& look, const SceneObject& object) {
    View view;
    const float height = look.NumberOf("height", 1.2f);
    if (!IsSeen(object, 0.7f, view, {height, height})) return;
    Monster monster = MonsterOf(look);
    if (const auto* body = object.Get<engine::Renderer>()) {
        if (!body->isVisible) return;
        if (!body->materials.empty()) {
            const engine::Material& material = *body->materials[0];
            if (const Color color = material.GetColor(MainTexture); color.a > 0) monster.color = color;
            if (material.Name() == FadingMaterial) view.alpha *= material.Float(Transparency);
        }
    }
    const Moment moment = MomentOf(object.Get<engine::Animator>());
    const Deed deed = DeedOf(moment.state, moment.progress, moment.time);
    if (deed.act == Act::Winces || deed.act == Act::FliesBack)
        view.tint = {1, 1, 1, std::max(0.7f - 3 * deed.progress, 0.0f)};
    DrawShadow(area, view, 0.55f * height);
    if (const Color aura = look.ColorOf("aura", engine::Clear); aura.a > 0)
        area.Glow(view.feet + Vec2(0, 0.5f * height * view.scale), Vec2(1.15f * height * view.scale),
                  engine::Faded(aura, (0.6f + 0.15f * std::sin(TimeNow() * 2)) * view.alpha));
    const std::uint64_t color =
        static_cast<std::uint64_t>(monster.color.r * 255) << 8 ^ static_cast<std::uint64_t>(monster.color.b * 255);
    DrawMoving(area, view, IdOf(look) ^ color << 48, moment, [&](const Pen& pen, const Moment& at) {
        Draw(pen, monster, DeedOf(at.state, at.progress, at.time), height);
    });
}

// --- things

void DrawThingInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const Thing* thing = FindThing(look.TextOf("thing"));
    if (!thing) return;
    DrawFitted(area, Filling(box, 1, 1, look, alpha), box,
               [&](const Pen& pen) { thing->draw(pen, look.ColorOf("color", engine::Clear), 0.3f); });
}

/// An effect can become another thing by a trigger: "thing2" by the second.
std::string ThingOf(const Look& look, const SceneObject& object) {
    std::string name = look.TextOf("thing");
    if (const auto* emitter = object.GetInChildren<engine::EffectEmitter>())
        for (const int trigger : emitter->Triggers())
            if (std::string other = look.TextOf("thing" + std::to_string(trigger)); !other.empty()) name = other;
    return name;
}

void DrawThingInWorld(PictureArea& area, const Look& look, const SceneObject& object) {
    const Thing* thing = FindThing(ThingOf(look, object));
    if (thing) thing = Here(thing);
    View view;
    const float high = look.NumberOf("height", 2.2f) * look.NumberOf("size", 1);
    if (!thing || !IsSeen(object, 1, view, thing->liesFlat ? Vec2(0) : Vec2(0.7f, 1) * high)) return;
    // What stands before the fight lets it shine through; "solid" says that there is none.
    constexpr float clear = 7.5f, solid = 9.5f, least = 0.25f;
    if (Eye eye; !look.Data().contains("solid") && Eye::Find(eye))
        view.alpha *= std::clamp((eye.Depth(object.Position()) - clear) / (solid - clear), least, 1.0f);
    view.scale *= look.NumberOf("size", 1);
    DrawThing(area, *thing, look.ColorOf("color", engine::Clear), view, TimeNow(), !thing->liesFlat,
              OpenNow(look, object).value_or(0));
}

// --- effects

void DrawBurstInBox(PictureArea& area, const Look& look, Rect box, float alpha) {
    const Burst* burst = FindBurst(look.TextOf("burst"));
    if (!burst) return;
    Figure figure(Filling(box, 2, 2, look, alpha));
    burst->draw(figure.Whole(), 0.4f, 0.4f, look.ColorOf("color", engine::White));
    figure.Draw(area);
}

void DrawBurstInWorld(PictureArea& area, const Look& look, const SceneObject& object) {
    const Burst* burst = FindBurst(look.TextOf("burst"));
    const auto* emitter = object.GetInChildren<engine::EffectEmitter>();
    View view;
    if (!burst || !emitter || !emitter->IsPlaying() || !IsSeen(object, 1, view)) return;
    // A blow bursts where its victim is shown.
    if (const Vec3 aside = AsideAt(object.Position()); aside != Vec3(0))
        if (Eye eye; Eye::Find(eye)) view.feet = eye.OnScreen(eye.See(object.Position() + aside));
    // In the interface it fits what it plays on.
    constexpr float leastScale = 10, shareOfBox = 0.55f;
    if (view.scale < leastScale)
        if (const SceneObject* box =
                object.GetInParents<engine::Graphic>() ? object.GetInParents<engine::Graphic>()->Object() : nullptr)
            view.scale *= std::max(std::min(box->Size().x, box->Size().y) * shareOfBox, leastScale);
    if (burst->seen != Burst::Seen::AsTurned) view.yaw = 180;
    if (burst->seen == Burst::Seen::Facing) view.pitch = 0;
    // What takes up power with each trigger becomes larger.
    view.scale *= look.NumberOf("size", 1) + look.NumberOf("grows", 0) * static_cast<float>(emitter->Triggers().size());
    const float part = std::fmod(emitter->Progress() / look.NumberOf("seconds", 1), 2.0f);
    if (part > 1 && !emitter->loops) return;
    // A crystal that becomes a rarer one takes that one's colour.
    Color color = look.ColorOf("color", engine::White);
    for (const int trigger : emitter->Triggers()) color = look.ColorOf("color" + std::to_string(trigger), color);
    Figure figure(view);
    burst->draw(figure.Whole(), emitter->loops ? 0.4f : part, TimeNow(), color);
    figure.Draw(area);
}

// --- places

void DrawSceneInBox(PictureArea& area, const Look& look, Rect box, float) {
    const Scene& scene = SceneOf(look);
    PictureArea view(box);
    Eye eye;
    eye.place = {0, 2.2f, -8};
    eye.toEye = glm::transpose(
        glm::mat3(glm::mat4_cast(engine::FromEuler({look.NumberOf("pitch", 4), look.NumberOf("yaw", 0), 0}))));
    eye.focal = std::max(box.width, box.height) * 0.9f;
    eye.middle = box.Center();
    area.Within(box, [&] {
        DrawGround(view, scene, eye, {0, 0, 0}, 1);
        std::vector<const Placed*> things;
        for (const Placed& thing : scene.things)
            if (!thing.thing->liesFlat && eye.Depth(thing.place) > 1) things.push_back(&thing);
        std::ranges::sort(things, std::greater(), [&](const Placed* thing) { return eye.Depth(thing->place); });
        for (const Placed* thing : things) DrawThing(view, *thing, eye, 1);
    });
}

void DrawSceneOnGround(PictureArea& area, const Look& look, const SceneObject& object) {
    Eye eye;
    if (!Eye::Find(eye)) return;
    // Some rooms are seen from their other side.
    eye.Turn(look.NumberOf("turned", 0), object.Position());
    DrawGround(area, SceneOf(look), eye, object.Position(), TimeNow());
    DrawThings(area, SceneOf(look), eye, object.Position(), TimeNow());
}

const engine::LookKind person("person", DrawPersonInBox, nullptr, DrawPersonInWorld),
    held("held", DrawHeldInBox, nullptr, DrawHeldInWorld), clothes("clothes", DrawClothesInBox),
    monster("monster", DrawMonsterInBox, nullptr, DrawMonsterInWorld),
    thing("thing", DrawThingInBox, nullptr, DrawThingInWorld),
    burst("burst", DrawBurstInBox, nullptr, DrawBurstInWorld),
    scene("scene", DrawSceneInBox, DrawSceneOnGround, nullptr, true);

}  // namespace

void DrawPerson(PictureArea& area, const View& view, const Person& person, const Moment& moment) {
    const Grip grip = GripOf(person);
    DrawMoving(area, view, person.id, moment, [&](const Pen& pen, const Moment& at) {
        Draw(pen, person, PoseOf(at.state, at.progress, grip, at.time), at.time);
    });
}

void DrawCheering(PictureArea& area, Rect box, const Person& person) {
    View view = Filling(box, 1.2f, 1.6f, Look::Of(""), 1);
    view.yaw = 180 + 40 * (0.5f - box.Center().x / engine::Screen::Area().width);  // towards the middle
    DrawShadow(area, view, 0.36f);
    // Each in his own time.
    const float time = TimeNow() + box.Center().x * 0.01f;
    Figure figure(view);
    Draw(figure.Whole(), person, PoseOf(engine::Animator::Hash("Win"), 0, GripOf(person), time), time);
    figure.Draw(area);
}

void DrawPortrait(PictureArea& area, Rect box, const Person* person) {
    const float line = 4 * engine::Screen::UnitScale();
    const Rect inner{box.x + line, box.y + line, box.width - 2 * line, box.height - 2 * line};
    area.Fill(inner, {Hex(0xf0c070), Hex(0xfff0c8)});
    area.Within(inner, [&] {
        if (person) {
            // A high hat may reach beyond the frame, the chin must not.
            constexpr float seen = 0.98f, below = 0.74f;
            const float scale = inner.height / seen;
            Figure figure({.feet = {inner.Center().x, inner.y - (below + Taller(*person)) * scale},
                           .scale = scale,
                           .yaw = 195,
                           .pitch = 6});
            Draw(figure.Whole(), *person, {}, 0);
            figure.Draw(area);
        } else {  // the guild's sign, until his face is known
            area.Draw(Look::Named("crossed swords"), inner);
        }
    });
    engine::Theme::Draw(area, engine::Theme::Part::Frame, box);
}

}  // namespace looks
