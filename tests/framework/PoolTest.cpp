#include "framework/ObjectPool.h"
#include "framework/SceneObjectPool.h"
#include "framework/Singleton.h"
#include "tests/support/WorldTest.h"

namespace {
struct Piece : Tavro::CustomBehaviour {};
struct Single : Tavro::Singleton<Single> {};
struct Shared : SingletonBehaviour<Shared> {};
}  // namespace

TEST(ObjectPool, HandsOutTheLastReturnedFirstAndDoubles) {
    int made = 0;
    Tavro::ObjectPool<int> pool(2, [&] { return std::make_shared<int>(made++); });
    Tavro::ObjectPool<int>::ObjectBag a, b, c;
    ASSERT_TRUE(pool.TryAlloc(a) && pool.TryAlloc(b) && pool.TryAlloc(c));
    EXPECT_EQ(std::vector({a.Index, b.Index, c.Index}), std::vector({1, 0, 2}));
    EXPECT_EQ(*c.Obj(), 2);
    EXPECT_EQ(pool.Capacity(), 4);
    pool.Free(a);
    pool.Free(a);
    pool.Free(-1);
    pool.Free(4);
    Tavro::ObjectPool<int> other(2);
    other.Free(b);
    EXPECT_EQ(pool.Count(), 2);
    ASSERT_TRUE(pool.TryAlloc(a));
    EXPECT_EQ(a.Index, 1);
}

TEST(ObjectPool, GrowsFromNothing) {
    Tavro::ObjectPool<int> pool(0);
    Tavro::ObjectPool<int>::ObjectBag bag;
    EXPECT_EQ(bag.Index, -1);
    ASSERT_TRUE(pool.TryAlloc(bag));
    EXPECT_EQ(bag.Obj(), nullptr);
    EXPECT_EQ(pool.Capacity(), 1);
}

class FrameworkWorld : public WorldTest {};

TEST_F(FrameworkWorld, SceneObjectPoolHandsOutEachInstanceOnce) {
    auto* source = engine::SceneObject::Make("piece");
    source->Add<Piece>();
    auto* parent = engine::SceneObject::Make("parent");
    Tavro::SceneObjectPool<Piece> pool;
    pool.Setup(parent, 3, parent);
    EXPECT_EQ(pool.GetFreeInstance(), nullptr) << "that is no piece";
    pool.Setup(source, 3, parent);
    EXPECT_EQ(parent->ChildCount(), 3u);
    Piece* first = pool.GetFreeInstance();
    EXPECT_EQ(first->PoolIndex(), 2);
    EXPECT_FALSE(first->Object()->IsActiveSelf());
    Piece* second = pool.GetFreeInstance();
    EXPECT_EQ(pool.GetFreeInstance()->PoolIndex(), 0);
    EXPECT_EQ(pool.GetFreeInstance(), nullptr);
    second->Object()->SetActive(true);
    second->Object()->SetParent(nullptr);
    pool.ReturnInstance(second);
    pool.ReturnInstance(second);
    EXPECT_EQ(second->Object()->Parent(), parent);
    EXPECT_EQ(pool.GetFreeInstance(), second);
    EXPECT_EQ(pool.GetFreeInstance(), nullptr);
}

TEST_F(FrameworkWorld, SingletonsAreMadeOnFirstUse) {
    Single::Destroy();
    EXPECT_FALSE(Single::IsValid());
    engine::Ref<Single> first = Single::Instance();
    EXPECT_TRUE(Single::IsValid());
    Single* second = Single::New();
    EXPECT_EQ(first, nullptr);
    EXPECT_EQ(Single::Instance(), second);

    Shared* shared = Shared::Instance();
    EXPECT_EQ(shared->Object()->Name(), "SingletonSceneObject");
    engine::Ref<Shared> copy = engine::SceneObject::Make("other")->Add<Shared>();
    world.LoadScene("PoolTestNowhere");
    Step(3);
    EXPECT_EQ(Shared::Instance(), shared);
    EXPECT_EQ(copy, nullptr);
}
