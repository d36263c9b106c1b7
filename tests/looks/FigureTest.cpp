/*
 * Draws figures, held things and scenery into a bitmap in memory and judges them by the rectangle
 * that their opaque pixels fill, so the tests compare places and sizes rather than exact pictures.
 * Drawn does the measuring, and an empty picture gives a negative width, which some tests expect.
 * The standing tests draw nothing and ask a camera's Eye instead. Clock and World outlive a single
 * test, which is why some advance a frame first or destroy their objects at the end.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include <gtest/gtest.h>

#include "engine/Animation.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/Clock.h"
#include "engine/Crypto.h"
#include "engine/Dressing.h"
#include "engine/Paint.h"
#include "engine/SceneObject.h"
#include "engine/Storage.h"
#include "engine/World.h"
#include "looks/Data.h"
#include "looks/Scene.h"
#include "looks/Standing.h"

using engine::Animator, engine::Vec2, engine::Vec3;

namespace {

/// The states that an animator of that class has, but for those at rest.
std::vector<std::string> StatesOf(const std::string& file, const std::string& animated) {
    const auto text = engine::ReadFile(engine::ProgramFolder() + file);
    // Comments in the file are skipped, and bad text throws. So does at() for an unknown class,
    // which ends the test instead of passing it with an empty list.
    const auto read = nlohmann::json::parse(text ? engine::AsText(*text) : "", nullptr, true, true);
    std::vector<std::string> names;
    for (const auto& [name, clip] : read.at(animated).at("clips").items())
        if (name != "*" && name != "Idle" && name != "HIdle" && name != "Stand") names.push_back(name);
    return names;
}

/// Where anything was drawn.
engine::Rect Drawn(const std::function<void(engine::PictureArea&)>& draw) {
    constexpr int size = 300;
    engine::Bitmap picture(size, size);
    engine::MemorySheet sheet(picture.pixels.data(), size, size, size);
    // draw is handed only the area, so it is through the life of this target that its strokes
    // reach the sheet. It must exist before draw is called and outlast it.
    const engine::Paint::Target target(sheet, {0, 0, size, size});
    engine::PictureArea area({0, 0, size, size});
    draw(area);
    // Starting the wrong way round makes an empty picture recognizable: its width is 0 - 300 =
    // -300, while a single pixel gives 0.
    Vec2 low(size), high(0);
    // The top byte is a pixel's opacity; faint pixels, up to 100 of 255, don't count.
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x)
            if (picture.pixels[static_cast<std::size_t>(y * size + x)] >> 24 > 100)
                low = glm::min(low, Vec2(x, y)), high = glm::max(high, Vec2(x, y));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

/// A state whose name nobody knows here would leave its actor standing, even when he falls.
TEST(FigureTest, MovesInEachStateOfItsAnimator) {
    const looks::Pose rest = looks::PoseOf(Animator::Hash("Idle"), 0.3f, looks::Grip::Sword, 1);
    for (const std::string& name : StatesOf("/src/battle/players/templates.json", "AvatarGenerator")) {
        const looks::Pose pose = looks::PoseOf(Animator::Hash(name), 0.3f, looks::Grip::Sword, 1);
        EXPECT_TRUE(pose.lean != rest.lean || pose.rightHand != rest.rightHand || pose.rightFoot != rest.rightFoot)
            << name;
    }
    for (const std::string& name : StatesOf("/src/battle/enemies/templates.json", "EnemyModel"))
        EXPECT_NE(looks::DeedOf(Animator::Hash(name), 0.3f, 1).act, looks::Act::Rests) << name;
}

/// There each is a kept picture, which must lie where the figure itself would.
TEST(FigureTest, StandsAtItsPlaceInACrowd) {
    looks::Person person;
    person.id = 1;
    const looks::View view{.feet = {150, 60}, .scale = 107, .yaw = 80};
    const looks::Moment moment{Animator::Hash("Death"), 2, 0};
    const auto draw = [&](engine::PictureArea& area) { looks::DrawPerson(area, view, person, moment); };
    // The clock moves once and then stands still, so the 31 draws below fall into the same frame.
    // Each gets a fresh bitmap, and only the last of the crowd is compared.
    engine::Clock::Get().Advance(engine::FrameAt60);
    const engine::Rect alone = Drawn(draw);
    engine::Rect crowded;
    for (int i = 0; i < 30; ++i) crowded = Drawn(draw);
    EXPECT_LT(engine::Length(alone.Center() - crowded.Center()), 8);
    EXPECT_LT(engine::Length(alone.Size() - crowded.Size()), 16);
    EXPECT_GT(alone.width, 1.5f * alone.height) << "the fallen lie";
    EXPECT_GT(crowded.width, 1.5f * crowded.height);
}

TEST(FigureTest, ABowBendsAsItIsDrawnAndIsOtherwiseShownFromItsSide) {
    engine::SceneObject* window = engine::SceneObject::Make("window");
    window->SetSize({300, 300});
    engine::SceneObject* bow = engine::SceneObject::Make("bow", window);
    bow->SetPosition({150, 150, 0});
    bow->SetLocalScale(Vec3(100));
    auto& clips = *bow->Add<engine::ClipPlayer>();
    auto& look = *bow->Add<engine::Appearance>();
    const auto drawn = [&] { return Drawn([&](engine::PictureArea& area) { look.OnPicture(area); }); };
    look.look = R"({"kind": "held", "tool": "bow"})";
    EXPECT_GT(drawn().width, 15);
    // With "opens", the bow shows while a clip named there plays, and the clip's time bends it.
    // The look is replaced on a living object, so the next draw must follow the new text.
    look.look = R"({"kind": "held", "tool": "bow", "opens": {"Draw": [0, 1]}})";
    EXPECT_LT(drawn().width, 0) << "nobody has it in hand";
    clips.Play("Draw");
    const engine::Rect slack = drawn();
    clips.SetNormalizedTime(0.99f);
    EXPECT_GT(drawn().height, slack.height + 30);
    EXPECT_LT(drawn().width, slack.width - 5);
}

TEST(FigureTest, AChestIsSeenToOpenAndStaysOpen) {
    engine::SceneObject* window = engine::SceneObject::Make("window");
    window->SetSize({300, 300});
    engine::SceneObject* chest = engine::SceneObject::Make("chest", window);
    chest->SetPosition({150, 60, 0});
    chest->SetLocalScale(Vec3(100));
    auto& animator = *chest->Add<Animator>();
    auto& look = *chest->Add<engine::Appearance>();
    // Each state maps to how far the chest is open at its start and its end: Opening at 0.5 is
    // half open, Open is full throughout, and Closed, which isn't listed, shows it shut.
    look.look = R"({"kind": "thing", "thing": "chest", "opens": {"Opening": [0, 1], "Open": [1, 1]}})";
    const auto height = [&](const char* state, float part) {
        animator.Play(state, -1, part);
        return Drawn([&](engine::PictureArea& area) { look.OnPicture(area); }).height;
    };
    const float closed = height("Closed", 0), open = height("Open", 0);
    EXPECT_GT(closed, 50);
    EXPECT_GT(open, closed + 20);
    // Both ends of Opening must meet the still states within 2 pixels, or the chest would jump
    // when the state changes.
    EXPECT_NEAR(height("Opening", 0), closed, 2);
    EXPECT_GT(height("Opening", 0.5f), closed + 10);
    EXPECT_NEAR(height("Opening", 1), open, 2);
    engine::Destroy(window);
    engine::World::Get().Step();
}

/// Else its parts would show through each other, darker where they meet.
TEST(FigureTest, WhatIsHalfClearIsOnePicture) {
    // One layer at 0.3 has an opacity of about 76, under what Drawn counts; two over each other
    // give 1 - 0.7 * 0.7 = 0.51, about 130, and would be seen.
    constexpr float alpha = 0.3f;
    for (const char* name : {"gate", "passage", "tree"}) {
        const looks::Thing& thing = *looks::FindThing(name);
        const auto drawn = [&](float alpha) {
            const looks::View view{.feet = {150, 20}, .scale = 80, .alpha = alpha};
            return Drawn([&](engine::PictureArea& area) {
                looks::DrawThing(area, thing, engine::Clear, view, 0, false);
            });
        };
        // Checked whole first, since emptiness at 0.3 would prove nothing about a thing that isn't
        // drawn at all.
        EXPECT_GT(drawn(1).width, 30) << name;
        EXPECT_LT(drawn(alpha).width, 0) << name << " is nowhere thicker than the whole";
    }
}

TEST(StandingTest, WhoeverIsDrawnOverTheHeroLetsHimBeSeen) {
    engine::SceneObject* camera = engine::SceneObject::Make("camera");
    camera->Add<engine::Camera>();
    camera->SetPosition({0, 4, -9});
    camera->SetLocalEuler({20, 0, 0});
    engine::Clock::Get().Advance(engine::FrameAt60);
    looks::Eye eye;
    ASSERT_TRUE(looks::Eye::Find(eye));
    looks::KeepInSight({0, 0, 0}, 0.6f, 1.2f, -0.05f);
    const auto alphaAt = [&](Vec3 place) {
        const looks::View view = eye.ViewOf(place, 180);
        return looks::AlphaBefore(view.feet, Vec2(2) * view.scale, eye.Depth(place));
    };
    // The camera is at z = -9, so z = -1 is nearer than the hero and z = 1 farther. Equal depth
    // counts as in front, and 3 to the side there is no overlap.
    EXPECT_LT(alphaAt({0, 0, -1}), 0.6f) << "before him";
    EXPECT_LT(alphaAt({0, 0, 0}), 0.6f) << "fell on him";
    EXPECT_EQ(alphaAt({0, 0, 1}), 1) << "behind him";
    EXPECT_EQ(alphaAt({3, 0, -1}), 1) << "beside him";
    // Eye::Find is given no camera to look for, so this one must be gone before the next test
    // makes its own.
    engine::Destroy(camera);
    engine::World::Get().Step();
}

TEST(StandingTest, WhatASlidPictureShowsIsDrawn) {
    engine::SceneObject* object = engine::SceneObject::Make("camera");
    auto* camera = object->Add<engine::Camera>();
    object->SetPosition({0, 0, -10});
    constexpr float least = 0.1f, beside = 4;
    for (const float slide : {0.0f, -0.4f, 0.4f}) {
        camera->viewport.x = slide;
        looks::Eye eye;
        ASSERT_TRUE(looks::Eye::Find(eye));
        EXPECT_TRUE(eye.Sees({0, 0, 0}, least));
        // Sliding shows more of the opposite side: at -0.4 the place at 4 is seen, as 4 * -0.4 <
        // 0, and the one at -4 is not. Unslid, the product is 0 and neither is seen.
        for (const float side : {-beside, beside})
            EXPECT_EQ(eye.Sees({side, 0, 0}, least), side * slide < 0) << side << " " << slide;
    }
    engine::Destroy(object);
    engine::World::Get().Step();
}
