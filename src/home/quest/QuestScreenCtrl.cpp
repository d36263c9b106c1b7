#include "home/quest/QuestScreenCtrl.h"

#include "gameplay_common/OstravinsSystemUtil.h"
#include "webapi/ClientDatabase.h"

std::shared_ptr<UIControllerBase::HeaderAttachmentData> QuestRank::ForHeader() {
    auto shown = std::make_shared<UIControllerBase::HeaderOstravinsRankData>();
    Ostravins::WebApi::Container::UserMain user;
    Ostravins::Database::ClientDatabase::MyAccount()->GetUserMain(user);
    shown->Rank = user.gRank;
    shown->Point = Ostravins::OstravinsSystemUtil::GetCalcUserGPoint(user.gPoint);
    return shown;
}
