#include "home/town/FunctionRestrictionManager.h"

#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MasterSet.h"
#include "masterdata/MessageRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"

namespace {

template <class Row>
std::shared_ptr<Quon::BinarySheet::Accessor<Row>> Sheet(std::string_view rows) {
    return std::make_shared<Quon::BinarySheet::Accessor<Row>>(
        localworld::MakeSheet(Row::Table(), Row::Table().name, rows));
}

TEST_F(WorldTest, AStepOfTheStoryOpensFeaturesAndTellsOfTheFirst) {
    const auto texts = std::make_shared<Quon::MasterSet>(std::vector<Quon::MasterSet::Info>{});
    texts->AccessorManager()->RegisterAccessor(
        Ostravins::TableDefines::GameMessageCrc32, Sheet<Ostravins::Master::Message>(R"([
        {"ID": "Msg_Tutorial_10000401", "ja": "The temple"}, {"ID": "Msg_Tutorial_10000400", "ja": "The smith"},
        {"ID": "Msg_Tutorial_10000412", "ja": "He is strong"}, {"ID": "Msg_Tutorial_10000403", "ja": "More to wear"}])"));
    Quon::MasterManager::Instance()->Attach(texts);
    const auto steps = Sheet<Ostravins::Master::FunctionRestriction>(R"([
        {"ID": 1, "ReleaseEventID": 100, "Flg": 20}, {"ID": 2, "ReleaseEventID": 100, "Flg": 64}])");
    FunctionRestrictionManager features;
    features.ReleaseFunction(100, *steps);
    using enum FunctionRestrictionManager::FuncType;
    for (const auto open : {Temple, BlackSmith, SubEquip}) EXPECT_TRUE(features.IsReleaseFunction(open));
    for (const auto closed : {Shop, Quest}) EXPECT_FALSE(features.IsReleaseFunction(closed));
    EXPECT_EQ(features.GetReleaseFunctionMsg(100, *steps), "The temple\nThe smith\nHe is strong");
    EXPECT_EQ(features.GetReleaseFunctionMsg(200, *steps), "");
    Quon::MasterManager::Instance()->Dispose();
}

}  // namespace
