#include "engine/Physics.h"

#include "engine/SceneObject.h"
#include "tests/support/WorldTest.h"

using namespace engine;

namespace {

std::vector<std::string> told;

struct Toucher : Component {
    std::function<void()> react;
    void OnTriggerEnter(Collider& other) {
        told.push_back(Object()->Name() + "+" + other.Object()->Name());
        if (react) react();
    }
    void OnTriggerExit(Collider& other) { told.push_back(Object()->Name() + "-" + other.Object()->Name()); }
};

class PhysicsTest : public WorldTest {
protected:
    PhysicsTest() { told.clear(); }
    template <class C>
    C* Make(const char* name, Vec3 place, SceneObject* parent = nullptr) {
        SceneObject* object = SceneObject::Make(name, parent);
        object->SetPosition(place);
        object->Add<Toucher>();
        return object->Add<C>();
    }
    /// One physics step at least.
    void StepOnce() { Step(2); }
    std::vector<std::string> Told() { return std::exchange(told, {}); }
};

using Names = std::vector<std::string>;

TEST_F(PhysicsTest, ContactsBeginAndEndOnceSortedByTrigger) {
    auto* a = Make<SphereCollider>("a", {0, 0, 0});
    Make<SphereCollider>("b", {10, 0, 0});
    Make<SphereCollider>("c", {10.5f, 0, 0});
    StepOnce();
    EXPECT_EQ(Told(), (Names{"b+c", "c+b"}));
    a->Object()->SetPosition({10.2f, 0, 0});
    StepOnce();
    EXPECT_EQ(Told(), (Names{"a+b", "a+c", "b+a", "c+a"}));
    StepOnce();
    EXPECT_EQ(Told(), Names{});
    a->Object()->SetPosition({0, 0, 0});
    StepOnce();
    EXPECT_EQ(Told(), (Names{"a-b", "a-c", "b-a", "c-a"}));
}

TEST_F(PhysicsTest, SwitchedOffAndOnAgainItTouchesAnew) {
    auto* a = Make<SphereCollider>("a", {0, 0, 0});
    Make<SphereCollider>("b", {0, 0, 0});
    StepOnce();
    Told();
    a->SetEnabled(false);
    StepOnce();
    EXPECT_EQ(Told(), Names{});
    a->SetEnabled(true);
    StepOnce();
    EXPECT_EQ(Told(), (Names{"b+a", "a+b"}));
    a->SetEnabled(false);
    a->SetEnabled(true);
    StepOnce();
    EXPECT_EQ(Told(), (Names{"b+a", "a+b"}));
}

TEST_F(PhysicsTest, LayersBodiesAndSolidsKeepApart) {
    auto* body = SceneObject::Make("body")->Add<Body>();
    Make<SphereCollider>("hand", {0, 0, 0}, body->Object());
    Make<SphereCollider>("foot", {0, 0, 0}, body->Object());
    auto* wall = Make<SphereCollider>("wall", {0, 0, 0});
    wall->Object()->SetLayer(16);
    SetLayersMeet(0, 16, false);
    EXPECT_FALSE(LayersMeet(16, 0));
    StepOnce();
    EXPECT_EQ(Told(), Names{});
    SetLayersMeet(16, 0, true);
    StepOnce();
    EXPECT_EQ(Told().size(), 4u);
}

TEST_F(PhysicsTest, LayersComeFromTheDataFile) {
    EXPECT_EQ(LayerByName("PlayerAttack"), 9);
    EXPECT_EQ(LayerByName("Nothing"), -1);
    EXPECT_TRUE(LayersMeet(9, 13) && LayersMeet(13, 9) && LayersMeet(0, 8));
    EXPECT_FALSE(LayersMeet(9, 12) || LayersMeet(13, 10) || LayersMeet(9, 0) || LayersMeet(0, 9) || LayersMeet(-1, 40));
    EXPECT_FALSE(LayersMeet(9, 10) || LayersMeet(12, 13)) << "nobody strikes his own side";
}

TEST_F(PhysicsTest, ShapesMeetWhereTheyShould) {
    struct Case { const char* what; std::function<Collider*(Vec3)> make; Vec3 touching, apart; };
    auto* box = Make<BoxCollider>("box", {0, 0, 0});
    box->size = {4, 2, 2};
    box->Object()->SetLocalEuler({0, 45, 0});  // its long side lies along x = -z
    const auto capsule = [this](Vec3 at) {
        auto* made = Make<CapsuleCollider>("capsule", at);
        made->radius = 0.5f, made->height = 6, made->axis = 1;
        return made;
    };
    const auto stretched = [&](Vec3 scale) {
        return [&capsule, scale](Vec3 at) {
            auto* made = capsule(at);
            made->Object()->SetLocalScale(scale);
            return made;
        };
    };
    const auto sphere = [this](Vec3 at) { return Make<SphereCollider>("sphere", at); };
    const auto other = [this](Vec3 at) { return Make<BoxCollider>("other", at); };
    for (const Case& c : std::vector<Case>{
             {"sphere", sphere, {1.6f, 0, -1.6f}, {1.6f, 0, 1.6f}},
             {"capsule", capsule, {1.6f, 3.5f, -1.6f}, {1.6f, 4.6f, -1.6f}},
             {"broad capsule", stretched({4, 1, 1}), {1.6f, 0, 1.6f}, {2.5f, 0, 2.5f}},
             {"deep capsule", stretched({1, 1, 4}), {1.6f, 0, 1.6f}, {2.5f, 0, 2.5f}},
             {"box", other, {1.5f, 0, -1.5f}, {1.5f, 0, 1.5f}}}) {
        auto* made = c.make(c.touching);
        StepOnce();
        EXPECT_EQ(Told().size(), 2u) << c.what;
        made->Object()->SetPosition(c.apart);
        StepOnce();
        EXPECT_EQ(Told().size(), 2u) << c.what;  // and left
        DestroyNow(made->Object());
    }
}

TEST_F(PhysicsTest, WideAndFarThingsAreFoundToo) {
    auto* field = Make<SphereCollider>("field", {0, 0, 0});
    field->radius = 500;
    auto* all = Make<SphereCollider>("all", {0, 0, 0});
    all->radius = 400;
    Make<SphereCollider>("far", {-300, 0, 200});
    Make<SphereCollider>("off", {-3e30f, 0, 0});
    StepOnce();
    EXPECT_EQ(Told(), (Names{"field+all", "field+far", "all+field", "all+far", "far+field", "far+all"}));
}

TEST_F(PhysicsTest, HandlersMayTakeThingsAway) {
    auto* a = Make<SphereCollider>("a", {0, 0, 0});
    auto* b = Make<SphereCollider>("b", {0, 0, 0});
    Make<SphereCollider>("c", {0, 0, 0});
    a->Object()->Get<Toucher>()->react = [&] { DestroyNow(b->Object()), a->SetEnabled(false); };
    StepOnce();
    EXPECT_EQ(Told(), Names{"a+b"});
}

TEST_F(PhysicsTest, BodiesMoveByVelocityOrToTheirTarget) {
    auto* body = SceneObject::Make("body")->Add<Body>();
    body->SetVelocity({10, 0, 0});
    StepSeconds(1);
    EXPECT_NEAR(body->Position().x, 10, 0.21);
    body->MovePosition({1, 2, 3});
    StepOnce();
    EXPECT_NEAR(body->Position().z, 3, 1e-5);
    body->usesGravity = true;
    Physics::SetGround(1, 0);
    StepSeconds(2);
    EXPECT_EQ(body->Position().y, 1);
}

TEST_F(PhysicsTest, WallsHoldBodiesBackSideways) {
    const auto wall = [this](Vec3 at, Vec3 size, const char* layer) {
        auto* box = Make<BoxCollider>("wall", at);
        box->size = size, box->isTrigger = false;
        box->Object()->SetLayer(LayerByName(layer));
        return box;
    };
    wall({5, 0, 0}, {0.2f, 4, 40}, "MapObstacle");
    wall({0, 0, 5}, {40, 4, 0.2f}, "Building");
    wall({0, 0, -5}, {40, 4, 0.2f}, "Gimmick");
    struct Case { const char* what; Vec3 velocity, end; int layer = 8; bool isTrigger = false; };
    for (const Case& c :
         {Case{"along a wall", {4, 0, -2}, {4.5f, 0, -4}},
          {"into a corner", {8, 0, 8}, {4.5f, 0, 4.5f}},
          {"fast against a thin wall", {200, 0, 0}, {4.5f, 0, 0}},
          {"against one that holds it back", {0, 0, -20}, {0, 0, -4.5f}},
          {"through one that holds others back", {0, 0, -20}, {0, 0, -40}, LayerByName("EnemyZ")},
          {"over it", {20, 3, 0}, {40, 6, 0}},
          {"who meets nobody", {20, 0, 0}, {40, 0, 0}, LayerByName("Dummy")},
          {"a trigger", {20, 0, 0}, {40, 0, 0}, 8, true}}) {
        auto* body = SceneObject::Make("body")->Add<Body>();
        auto* round = Make<CapsuleCollider>("round", {0, 0, 0}, body->Object());
        round->radius = 0.4f, round->isTrigger = c.isTrigger;
        round->Object()->SetLayer(c.layer);
        if (c.velocity.y > 0) body->SetPosition({0, 3.1f, 0});
        const Vec3 start = body->Position();
        body->SetVelocity({c.velocity.x, 0, c.velocity.z});
        for (int i = 0; i < 120; ++i) Step();
        const Vec3 way = body->Position() - start;
        EXPECT_NEAR(way.x, c.end.x, 0.45f) << c.what;
        EXPECT_NEAR(way.z, c.end.z, 0.45f) << c.what;
        EXPECT_EQ(way.y, 0) << c.what;
        DestroyNow(body->Object());
    }

    auto* body = SceneObject::Make("body")->Add<Body>();
    Make<SphereCollider>("round", {0, 0, 0}, body->Object())->isTrigger = false;
    body->MovePosition({20, 0, 0});
    StepOnce();
    EXPECT_EQ(body->Position().x, 20) << "a jump passes walls";
    body->MovePosition({5.05f, 0, 0});
    StepOnce();
    EXPECT_NEAR(body->Position().x, 5.6f, 1e-3) << "but ends in none";
}

TEST_F(PhysicsTest, QueriesSeeThingsAsTheyStandNow) {
    auto* a = Make<SphereCollider>("a", {0, 5, 0});
    a->Object()->SetLayer(8);
    auto* b = Make<BoxCollider>("b", {0, 2, 0});
    b->isTrigger = false;
    Physics::SetGround(0, 31);
    std::array<Collider*, 4> found{};
    EXPECT_EQ(Physics::OverlapSphere({0, 4, 0}, 0.6f, AllLayers, found), 1u);
    EXPECT_EQ(found[0], a);
    EXPECT_EQ(Physics::OverlapSphere({0, 4, 0}, 0.6f, 1, found), 0u);
    EXPECT_EQ(Physics::OverlapSphere({0, 4, 0}, 9, AllLayers, std::span(found).first(1)), 1u);
    const Quat turned = FromEuler({0, 45, 0});
    EXPECT_EQ(Physics::OverlapBox({2, 2, 2}, {0.1f, 0.1f, 2.2f}, turned, AllLayers, found), 1u);
    EXPECT_EQ(found[0], b);
    EXPECT_EQ(Physics::OverlapBox({2, 2, 2}, {2.2f, 0.1f, 0.1f}, turned, AllLayers, found), 0u);
    EXPECT_EQ(Physics::OverlapBox({0, 4.4f, 0}, {1, 0.2f, 1}, NoRotation, AllLayers, found), 1u);
    EXPECT_EQ(found[0], a);
    RayHit hit;
    struct Case { Vec3 from; float length; LayerMask layers; bool hits; Collider* what; float distance; };
    for (const Case& c :
         {Case{{0, 9, 0}, 20, AllLayers, true, a, 3.5f},
          {{0, 9, 0}, 20, 1, true, b, 6.5f},
          {{0, 9, 0}, 20, 1u << 31, true, nullptr, 9},
          {{0, 9, 0}, 3, AllLayers, false, nullptr, 0},
          {{0, 5, 0}, 20, AllLayers, true, b, 2.5f},
          {{7, 9, 0}, 20, 1, false, nullptr, 0}}) {
        ASSERT_EQ(Physics::Raycast(c.from, {0, -2, 0}, c.length, c.layers, hit), c.hits) << c.distance;
        if (!c.hits) continue;
        EXPECT_EQ(hit.collider, c.what);
        EXPECT_NEAR(hit.distance, c.distance, 1e-3);
        EXPECT_NEAR(hit.normal.y, 1, 1e-3);
    }
    EXPECT_TRUE(Physics::SphereCast({1, 9, 0}, 1, {0, -1, 0}, 20, 1u << 8, hit));
    EXPECT_FALSE(Physics::Raycast({0, 9, 0}, {0, 0, 0}, 20, AllLayers, hit));
}

}  // namespace
