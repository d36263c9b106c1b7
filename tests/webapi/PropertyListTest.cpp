#include "webapi/PropertyList.h"

#include <gtest/gtest.h>

using Quon::PropertyList;

TEST(PropertyList, AnIdBelongsToOneTypeOfValue) {
    PropertyList list(2);
    list.SetProperty<int>(7, 1);
    list.SetProperty<std::string>(7, "a");
    EXPECT_EQ(list.SetProperty<float>(7, 1.0f), nullptr);  // no room for a third type
    EXPECT_EQ(list.GetProperty(7), list.GetProperty<int>(7));
    list.RemoveProperty<int>(7);
    EXPECT_EQ(list.GetProperty<std::string>(7)->Value(), "a");
    list.Clear();
    EXPECT_NE(list.SetProperty<float>(7, 1.0f), nullptr);
    EXPECT_EQ(list.All().size(), 1u);
}

TEST(PropertyList, AnOldPropertyNeverDeletesTheOneInItsPlace) {
    PropertyList list(2);
    const auto old = list.SetProperty<int>(1, 5)->shared_from_this();
    list.RemoveProperty(*old);
    list.SetProperty<int>(1, 6);
    EXPECT_TRUE(list.ContainsProperty(*old));  // by type and id
    old->Delete();
    EXPECT_EQ(list.GetProperty<int>(1)->Value(), 6);
}

TEST(PropertyList, CallbacksTakeOverReadingWritingAndRelease) {
    PropertyList list(1);
    int released = 0, written = 0;
    auto* property = list.SetProperty<int>(1, 5, nullptr, nullptr, [&](auto&) { ++released; });
    EXPECT_EQ(released, 1);
    list.SetProperty<int>(1, 6, nullptr, [&](auto&, int value) { written = value; });
    EXPECT_EQ(written, 6);
    EXPECT_EQ(property->Value(), 5);
    list.SetPropertyDynamic<int>(
        1, [](auto&) { return 9; }, nullptr, nullptr, true);
    EXPECT_EQ(property->Value(), 9);
    property->Delete();
    EXPECT_FALSE(list.ContainsProperty(1));
    EXPECT_EQ(released, 3);
    EXPECT_EQ(list.SetProperty<int>(2, 4, nullptr, nullptr, nullptr, false)->Value(),
              0);  // not writable from the start
}
