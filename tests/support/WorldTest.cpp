#include "tests/support/WorldTest.h"

#include <cstdlib>
#include <iostream>

#include "engine/Assets.h"
#include "engine/Canvas.h"
#include "engine/Clock.h"
#include "engine/Driver.h"
#include "engine/Trail.h"
#include "tests/support/Chance.h"

namespace {

void Read(const engine::SceneObject& object, std::string& texts) {
    if (!object.IsActive()) return;
    const auto* text = object.Get<engine::Text>();
    const std::string plain = text && text->IsEnabled() ? text->PlainText() : "";
    if (const auto words = engine::Trim(plain); !words.empty())
        texts += (texts.empty() ? "" : " | ") + engine::ReplaceAll(words, "\n", " / ");
    std::vector<const engine::SceneObject*> parts;
    for (std::size_t i = 0; i < object.ChildCount(); ++i) parts.push_back(object.Child(i));
    // A list's cells go round as it moves.
    std::ranges::stable_sort(
        parts, {}, [](const engine::SceneObject* part) { return std::atoi(part->Name().c_str()); });
    for (const engine::SceneObject* part : parts) Read(*part, texts);
}

}  // namespace

WorldTest::WorldTest() {
    SetChance(1);
    world.Reset();
    engine::ForgetCaughtErrors();
    engine::ForgetTrail();
    engine::Clock::Get().SetWall(engine::ToTicks({.year = 2018, .month = 6, .day = 15, .hour = 3}));
    engine::SetLogReceiver([this](engine::LogLevel level, std::string_view line) {
        if (level != engine::LogLevel::Info) complaints.emplace_back(line);
    });
}

WorldTest::~WorldTest() {
    world.Reset();
    engine::SetLogReceiver(nullptr);
}

void WorldTest::TearDown() {
    ExpectCaughtErrors(0);
    if (HasFailure()) std::cout << "What happened before:\n" << engine::Trail() << engine::Driver::Describe() << "\n";
}

bool WorldTest::HasComplaint(std::string_view part) const {
    return std::ranges::any_of(complaints, [&](const std::string& line) { return line.find(part) != line.npos; });
}

void WorldTest::ExpectCaughtErrors(int count) {
    EXPECT_EQ(engine::CaughtErrors(), count);
    engine::ForgetCaughtErrors();
}

void WorldTest::Step(int frames) {
    for (int i = 0; i < frames; ++i) world.Step();
}

void WorldTest::StepSeconds(double seconds) {
    const engine::Time end = engine::Clock::Get().RealNow() + engine::Time::Seconds(seconds);
    while (engine::Clock::Get().RealNow() < end) world.Step();
}

std::string WorldTest::TextsOf(std::string_view name) {
    const engine::SceneObject* object = engine::Driver::Find(name);
    return object ? TextsOf(*object) : "it doesn't show";
}

std::string WorldTest::TextsOf(const engine::SceneObject& object) {
    std::string texts;
    Read(object, texts);
    return texts;
}

std::string WorldTest::PictureOf(std::string_view name) {
    const engine::SceneObject* object = engine::Driver::Find(name);
    const auto* image = object ? object->Get<engine::Image>() : nullptr;
    return !image ? "it doesn't show" : image->GetSprite() ? image->GetSprite()->Name() : "";
}
