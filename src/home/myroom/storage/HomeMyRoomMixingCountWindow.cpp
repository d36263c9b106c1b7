#include "home/myroom/storage/HomeMyRoomMixingCountWindow.h"

#include <algorithm>

#include "engine/Assets.h"
#include "gameplay_common/GameSound.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/ItemSetIcon.h"
#include "gameplay_common/MessageText.h"
#include "home/myroom/shared/CountSlider.h"
#include "home/town/HomeShare.h"
#include "ui/FlipButton.h"
#include "ui/ResultAnim.h"

REGISTER_TEMPLATE("UI/Home/HomeMyRoomMixingCountWindow", HomeMyRoomMixingCountWindow)

void HomeMyRoomMixingCountWindow::Init(SceneHome* homeScene, const std::shared_ptr<engine::Template>& iconPrefab) {
    home = homeScene;
    icons = iconPrefab;
    if (!resultItem) resultItem = iconPrefab->Make<itemSetIcon>(resultIconRoot);
    title->SetText(MessageText("Msg_MyRoom_10009900"));
    word->SetText(MessageText("Msg_MyRoom_10009901"));
    resultTitle->SetText(MessageText("Msg_MyRoom_10009902"));
    materialTitle->SetText(MessageText("Msg_MyRoom_10009905"));
    resultItemPossessionText->SetText(MessageText("Msg_MyRoom_10009903"));
    CountSlider::Bind(slider, minus, plus, engine::Bind(this, [this](std::uint32_t count) {
                          constexpr std::uint32_t slideSound = 1100140;
                          if (!IsOpen()) return;
                          ShowCount(count);
                          using Ostravins::GameSound;
                          if (auto* sounds = GameSound::FindSoundPlayer(GameSound::PlayerType::Common))
                              sounds->Request(slideSound);
                      }));
}

void HomeMyRoomMixingCountWindow::SetCallback(engine::Callback<void(std::uint32_t)> yesCallback,
                                              engine::Action noCallback) {
    yesButton->SetButtonText(MessageText("Msg_MyRoom_10010000"));
    yesButton->Setup(engine::Bind(this, [this, yesCallback = std::move(yesCallback)] {
        if (IsOpen()) yesCallback(selectCount);  // a press while it closes would mix again
    }));
    noButton->SetButtonText(MessageText("Msg_Public_10008800"));
    noButton->Setup(engine::Bind(this, [noCallback = std::move(noCallback)] { noCallback(); }));
}

std::uint32_t HomeMyRoomMixingCountWindow::MostMixes(const RecipeItem& first, const RecipeItem& second) {
    std::uint32_t most = 999;
    for (const RecipeItem* item : {&first, &second})
        if (item->count > 0) most = std::min(most, item->possession / item->count);
    return most;
}

void HomeMyRoomMixingCountWindow::Open(const RecipeItem& result, const RecipeItem& first, const RecipeItem& second) {
    SetRecipe(result, first, second);
    mixAnim->Object()->SetActive(false);
    window.OpenOver(Object(), bg->Object(), engine::Bind(this, &HomeMyRoomMixingCountWindow::Close));
}

void HomeMyRoomMixingCountWindow::SetRecipe(const RecipeItem& result, const RecipeItem& first,
                                            const RecipeItem& second) {
    resultRecipe = result;
    material1Recipe = first;
    material2Recipe = second;
    const std::uint32_t most = MostMixes(first, second);
    CountSlider::SetMost(slider, minus, plus, most);
    minCounText->SetText(MessageText("Msg_MyRoom_10008000", result.count));
    maxCountText->SetText(MessageText("Msg_MyRoom_10008000", std::uint64_t{most} * result.count));
    resultItem->SetItemIcon(home, result.id, static_cast<Ostravins::RewardCategory>(result.category));
    resultItemName->SetText(result.name);
    resultItemDesc->SetText(result.desc);
    material1->SetMaterialItem(home, icons, first);
    material2->SetMaterialItem(home, icons, second);
    ShowCount(1);
}

void HomeMyRoomMixingCountWindow::ShowCount(std::uint32_t count) {
    selectCount = count;
    const std::uint64_t made = std::uint64_t{count} * resultRecipe.count;
    nowCountText->SetText(MessageText("Msg_MyRoom_10009908", made));
    resultItemPossession->SetText(MessageText("Msg_MyRoom_10009904", resultRecipe.possession + made));
    for (const auto& [row, item] :
         {std::pair(material1.Get(), &material1Recipe), std::pair(material2.Get(), &material2Recipe)})
        row->ChangeNeedWindowCount(
            count * item->count, item->possession - count * item->count, resultItemPossessionText->GetText());
}

void HomeMyRoomMixingCountWindow::Close() { window.Close(); }

void HomeMyRoomMixingCountWindow::PlayMix(engine::Action playSE, engine::Action finishCallback) {
    mixAnim->Object()->SetActive(true);
    mixAnim->SetFinishCallback(std::move(finishCallback));
    mixAnim->StartAnim(false);
    playSE();
}
