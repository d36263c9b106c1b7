#include "home/quest/choice/HomeQuestChapterListItem.h"

#include <algorithm>

#include "gameplay_common/MessageText.h"
#include "home/quest/QuestPicture.h"
#include "home/quest/choice/QuestChapter.h"
#include "masterdata/QuestRows.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/FlipButton.h"
#include "ui/SpriteCollection.h"
#include "ui/SpriteScriptableObject.h"

REGISTER_TEMPLATE("UI/Home/HomeQuestChapterListItem", HomeQuestChapterListItem)

using namespace Ostravins;

void HomeQuestChapterListItem::Init(int maxItemCount) {
    LimitedScrollItem::Init(maxItemCount);
    if (frameHeight == 0) frameHeight = frame->Size().y;
    frame->SetActive(false);
    SetAside(false);
    title->SetText(MessageText("Msg_Guild_10007900"));
}

void HomeQuestChapterListItem::SetOnSelect(engine::Action onSelect) {
    for (FlipButton* button : {bgButton.Get(), emergencyButton.Get(), eventButton.Get()})
        button->Setup(engine::Bind(this, [onSelect] { onSelect(); }));
}

void HomeQuestChapterListItem::Show(const QuestChapter& chapter, const SceneHome* home) {
    const bool isEmergency = chapter.Id == QuestChapter::Emergency;
    emergencyButton->Object()->SetActive(isEmergency);
    eventButton->Object()->SetActive(chapter.IsEvent());
    bgButton->Object()->SetActive(!isEmergency && !chapter.IsEvent());
    grFrameBg->Object()->SetActive(!chapter.IsEvent());
    eventFrameBg->Object()->SetActive(chapter.IsEvent());
    clear->Object()->SetActive(!isEmergency && chapter.IsCleared);
    newMark->Object()->SetActive(
        !isEmergency && !chapter.IsCleared && std::ranges::any_of(chapter.Quests, &QuestData::IsNew));
    if (chapter.IsEvent()) SetEventBanner(chapter, home);
    else if (!isEmergency) rank->SetText(std::to_string(chapter.Id));
    else if (Master::QuestBattleList quest; HomeShare::Tables()->Find(chapter.Quests.front()->ID, quest))
        QuestPicture::Show(*emergencyBanner, HomeShare::Icons(*home, HomeShare::IconType::QuestBanner).get(),
                           quest.BannerThumbnailValue(HomeShare::Tables()->Sheet<Master::QuestBattleList>()));
}

void HomeQuestChapterListItem::SetEventBanner(const QuestChapter& chapter, const SceneHome* home) {
    const QuestData& first = *chapter.Quests.front();
    limitText->SetText(MessageText("Msg_Guild_10009100"));
    limitTime->SetText(QuestData::GetRestTime(first.EndTime, true));
    for (engine::Text* text : {limitText.Get(), limitTime.Get()})
        text->Object()->SetActive(QuestData::EndsSoon(first.EndTime));
    const TableContainer& tables = *HomeShare::Tables();
    Master::QuestBattleList quest;
    Master::QuestEventBanner banner;
    if (!tables.Find(first.ID, quest) || !tables.Find(quest.BannerId, banner)) return;
    const auto* sheet = tables.Sheet<Master::QuestEventBanner>();
    const auto* pictures = HomeShare::HomeBanners(*home).get();
    QuestPicture::Show(*eventBanner, pictures, banner.BannerLabelValue(sheet));
    QuestPicture::Show(*eventPanelBg, pictures, banner.BannerPanelFrameValue(sheet));
}

void HomeQuestChapterListItem::OpenFrame(SceneHome* home, const engine::Template& questRow, const QuestChapter& chapter,
                                         float above, OnQuest onQuest) {
    Object()->SetAsLastSibling();
    frame->SetSize({frame->Size().x, frameHeight - above});
    unfolding.Open(frame);
    selectUI->Object()->SetActive(true);
    selectUI->Init(home);
    selectUI->ListSetup(questRow, chapter, std::move(onQuest));
    selectUI->ScalingItemsOpen();
}

void HomeQuestChapterListItem::CloseFrame() { unfolding.Close(); }

void HomeQuestChapterListItem::SelectUpdate() {
    if (frame->IsActive()) selectUI->UpdateLogic();
}

void HomeQuestChapterListItem::SetAside(bool isAside) {
    group->isInteractable = !isAside;
    group->alpha = isAside ? 0.4f : 1;
}
