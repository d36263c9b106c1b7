#include <gtest/gtest.h>

#include "framework/CRC32.h"
#include "localworld/data/SheetWriter.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableDefines.h"

using Ostravins::TableDefines;
using Ostravins::Master::Message;
using Quon::MasterManager;
using Quon::MasterSet;

namespace {

TEST(MasterManager, KeepsSheetsThatOthersHoldWhenTheSetChanges) {
    MasterManager::New();
    EXPECT_FALSE(MasterManager::Instance()->IsInitialized());
    EXPECT_EQ(MasterManager::Instance()->Current(), nullptr);

    auto set = std::make_shared<MasterSet>(std::vector<MasterSet::Info>{});
    EXPECT_TRUE(set->IsDone());  // nothing to load
    set->AccessorManager()->RegisterAccessor(
        TableDefines::GameMessageCrc32, std::make_shared<Quon::BinarySheet::Accessor<Message>>(localworld::MakeSheet(
                                            Message::Table(), "Message", R"({"Msg_Public_10028200": "{1}, {0}"})")));
    MasterManager::Instance()->Attach(set);
    EXPECT_TRUE(MasterManager::Instance()->IsInitialized());
    EXPECT_EQ(OstravinsAccessorUtil::GetWorldBattleQuestName("Plain", "Lake"), "Lake, Plain");

    const auto texts = MasterManager::Instance()->Current()->GetAccessor<Message>(TableDefines::GameMessageCrc32);
    MasterManager::Instance()->Attach(std::make_shared<MasterSet>(std::vector<MasterSet::Info>{}));
    set->Dispose();
    EXPECT_FALSE(set->IsDone());
    EXPECT_EQ(OstravinsAccessorUtil::GetMessage(Tavro::NameId("Msg_Public_10028200"), *texts), "{1}, {0}");
    MasterManager::Destroy();
}

}  // namespace
