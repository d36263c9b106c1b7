#include "social/chat/ChatStampTable.h"

#include "gameplay_common/GameMessageUtil.h"
#include "masterdata/Accessor.h"
#include "masterdata/MasterManager.h"
#include "masterdata/MessageRows.h"
#include "masterdata/ShopRows.h"
#include "masterdata/TableDefines.h"
#include "ui/SpriteScriptableObject.h"

using Ostravins::TableDefines;
namespace Master = Ostravins::Master;

ChatStampTable::ChatStampTable(std::shared_ptr<SpriteScriptableObject> pictures) : sprites(std::move(pictures)) {
    const auto* sheets = Quon::MasterManager::Instance()->Current();
    if (!sheets) return;
    stamps = sheets->GetAccessor<Master::ChatStampData>(TableDefines::ChatStampDataCrc32);
    categories = sheets->GetAccessor<Master::ChatStampCategory>(TableDefines::ChatStampCategoryCrc32);
    texts = sheets->GetAccessor<Master::Message>(TableDefines::MessageChatStampCrc32);
}

std::vector<ChatStampTable::Category> ChatStampTable::Categories() const {
    std::vector<Category> all;
    Master::ChatStampCategory category;
    for (int i = 0; categories && categories->GetRow(i, category); ++i)
        all.push_back({category.ID, category.StampCategoryIconNameValue(*categories), {}});
    Master::ChatStampData stamp;
    for (int i = 0; stamps && stamps->GetRow(i, stamp); ++i)
        for (Category& one : all)
            if (one.id == stamp.StampCategory) one.stamps.push_back(stamp.ID);
    return all;
}

ChatStampTable::Picture ChatStampTable::StampPicture(std::uint32_t stampId) const {
    Master::ChatStampData stamp;
    return stamps && stamps->FindUInt32(stampId, stamp) ? Icon(stamp.StampFileNameValue(*stamps)) : Picture();
}

ChatStampTable::Picture ChatStampTable::Icon(const std::string& name) const {
    Picture picture;
    if (sprites) sprites->GetSpriteAndMaterial(name, picture.sprite, picture.material);
    return picture;
}

std::string ChatStampTable::Text(std::uint32_t stampId) const {
    Master::ChatStampData stamp;
    return stamps && texts && stamps->FindUInt32(stampId, stamp)
               ? GameMessageUtil::GetMessage(*texts, stamp.StampMessageId)
               : "";
}
