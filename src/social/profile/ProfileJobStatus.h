/*
 * Declares the job page and the item that its scroll list is filled with. The page holds the title
 * and the list, while an item holds the widgets for one job and gets its data through Show,
 * without keeping the job itself.
 */
#pragma once

#include <memory>

#include "engine/Canvas.h"
#include "ui/LimitedScrollItem.h"
#include "webapi/SocialRecords.h"

class ChangeSpriteImage;
class LimitedScrollListGrid;
class SpriteScriptableObject;
class TableContainer;
namespace Ostravins {
enum class GenderType : int;
}

class ProfileJobStatusListItem : public LimitedScrollItem {
public:
    void Show(const Ostravins::WebApi::Container::UserJob& job, Ostravins::GenderType gender,
              const TableContainer& tables, const std::shared_ptr<SpriteScriptableObject>& icons);

private:
    PART(engine::Image, bg, ".");
    PART(ChangeSpriteImage, jobIcon);
    PART(engine::Text, jobName);
    PART(engine::Text, jobLvText);
};

/// All jobs that a player has taken up.
class ProfileJobStatus : public Tavro::CustomBehaviour {
public:
    using UserJobs = engine::List<Ostravins::WebApi::Container::UserJob>;
    // The gender comes as the plain number of the user record and is cast to GenderType for each
    // item.
    void Init(TableContainer& container, std::uint32_t genderId, const UserJobs& userJobs,
              const std::shared_ptr<SpriteScriptableObject>& jobIcon);
    LimitedScrollListGrid* ScrollList() const { return scrollList; }

private:
    PART(engine::Text, titleText);
    PART(LimitedScrollListGrid, scrollList);
};
