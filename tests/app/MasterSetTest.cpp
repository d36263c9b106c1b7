#include "masterdata/MasterSet.h"

#include "app/AssetBundleManager.h"
#include "engine/Assets.h"
#include "framework/CRC32.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/ItemRows.h"
#include "masterdata/MessageRows.h"
#include "tests/app/StoreBench.h"

using Ostravins::Master::ItemList;
using Ostravins::Master::Message;
using Quon::MasterSet;
using Quon::BinarySheet::rowType;

namespace {

class MasterSetTest : public StoreTest {
protected:
    /// Puts sheets into the bundle "master".
    void Make(const std::vector<std::pair<std::string, Bytes>>& sheets) {
        engine::BundleWriter bundle;
        for (const auto& [name, bytes] : sheets)
            bundle.Add(MasterSet::MakeAssetName(name), engine::AssetKind::Bytes, bytes);
        Serve("master", bundle.Finish(), 0, "Master");
        ServeManifest({{"master"}});
        Start();
        DownloadAll();
    }
    void Finish(MasterSet& set) {
        EXPECT_TRUE(world.StepUntil([&] { return set.Update(), set.IsDone(); }, 60));
    }
    int References() {
        return AssetBundles::AssetBundleManager::VirtualStorage()->GetFileDetail("master")->ReferencedCounter();
    }
    static Bytes Texts(const char* rows) { return localworld::MakeSheet(Message::Table(), "Texts", rows); }
};

TEST_F(MasterSetTest, RegistersWhatTheBundleHolds) {
    Bytes damaged = Texts(R"({"a": "damaged"})");
    damaged[damaged.size() - 30] ^= 1;
    Make({{"Texts", Texts(R"({"a": "first"})")},
          {"enemy/Texts", Texts(R"({"a": "second"})")},
          {"Damaged", damaged},
          {"Group1", Texts(R"({"a": "of a group"})")}});
    std::vector<std::string> invalid;
    MasterSet set({{1, "Texts", &rowType<Message>},
                   {1, "enemy/Texts", &rowType<Message>},
                   {2, "Missing", &rowType<ItemList>},
                   {3, "Damaged", &rowType<Message>}},
                  {{9, "Group1", &rowType<Message>}}, [&](const std::string& name) { invalid.push_back(name); });
    set.Update();
    EXPECT_FALSE(set.IsDone());
    EXPECT_EQ(set.AccessorManager()->GetAccessor(1), nullptr);
    Finish(set);

    Message row;
    const auto texts = set.AccessorManager()->GetAccessor<Message>(1);
    ASSERT_NE(texts, nullptr);
    ASSERT_TRUE(texts->FindUInt32(Tavro::NameId("a"), row));
    EXPECT_EQ(row.jaValue(texts), "first");
    EXPECT_EQ(set.AccessorManager()->GetAccessor(2), nullptr);
    EXPECT_NE(set.AccessorManager()->GetAccessor(3), nullptr);
    EXPECT_EQ(invalid, std::vector{MasterSet::MakeAssetName("Damaged")});
    EXPECT_NE(set.GroupAccessorManager()->GetGroupAccessor<Message>(9), nullptr);

    EXPECT_EQ(References(), 0);
    set.Dispose();
    EXPECT_EQ(row.jaValue(texts), "first");  // a story goes on reading its sheet
}

}  // namespace
