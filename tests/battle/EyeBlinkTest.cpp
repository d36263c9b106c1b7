#include <algorithm>

#include "battle/players/CharacterEyeBlink.h"
#include "engine/Assets.h"
#include "tests/support/WorldTest.h"

namespace {

class EyeBlinkTest : public WorldTest {};

TEST_F(EyeBlinkTest, ClosesForAMomentAndNeverStaysOpen) {
    const auto made = engine::Resources::Load<engine::Template>(CharacterEyeBlink::TemplateName);
    engine::SceneObject* face = made->Make(engine::SceneObject::Make("head"));
    auto* renderer = face->Get<engine::Renderer>();
    const auto shared = std::make_shared<engine::Material>("skin");
    renderer->materials = {shared};
    Step(2);
    int open = 0, closed = 0, longestOpen = 0, blinks = 0;
    for (int frame = 0; frame < 60 * 60; ++frame) {
        Step();
        if (renderer->materials.front()->GetColor("_SubTex").r > 0) {
            open = 0, ++closed;
        } else {
            if (closed > 0) {
                ++blinks;
                EXPECT_NEAR(closed, 24, 1);
            }
            closed = 0, longestOpen = std::max(longestOpen, ++open);
        }
    }
    EXPECT_GE(blinks, 60 / 5.4 - 1);
    EXPECT_LE(blinks, 60 / 3.4 + 1);
    EXPECT_LE(longestOpen, 5 * 60 + 1);
    EXPECT_EQ(shared->GetColor("_SubTex").r, 0) << "other faces keep their own eyes";
}

}  // namespace
