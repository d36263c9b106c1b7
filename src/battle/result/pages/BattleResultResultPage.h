#pragma once

#include "battle/result/ResultPieces.h"

class BattleResultRewardPanel;
class ChangeSpriteImage;
class ResultAnim;

/// What a cleared quest has brought: time and rank, bonuses, gold and points, one after another.
class BattleResultResultPage : public BattleResultPage {
public:
    void Setup() override;
    void PageAction() override;
    void SkipPageAction() override;
    void SetQuestResult(std::uint32_t questId, bool questClear, bool isNewRecord, std::int64_t questTime,
                        std::uint32_t gPoint, std::uint32_t gTotalPoint);
    /// After the one above, which tells the rank.
    void SetReward(const BattleResultReward& reward, const engine::Template* rewardItem,
                   const engine::Template* itemIcon, const engine::Template* shine, BattleResultRewardPanel& panel);
    void ShineAnimeStop();

private:
    struct Piece {
        engine::Ref<ResultBaseObj> object;
        engine::Action onStart, onOpened;
    };
    /// 2 is the best.
    static int ClearRank(std::uint32_t questId, std::int64_t questTime);
    bool IsAction() const;
    void AddAnim(ResultBaseObj* object, ResultAnim* anim);

    PART(engine::Text, title);
    PART(engine::Text, questTime);
    PART(ResultScaleingObj, questTimeObj, "questTime");
    PART(ChangeSpriteImage, clearObject);
    PART(ResultScaleingObj, clearObjectObj, "clearObject");
    PART(ResultAnim, clearShineAnim);
    PART(ResultAnim, clearObjAnim);
    PART(ResultDispObj, clearObjAnimObj, "clearObjAnim");
    PART(ResultAnim, newRecordObject);
    PART(ResultDispObj, newRecordObjectObj, "newRecordObject");
    PART(engine::Text, newRecordWord, "newRecordObject");
    PART(ResultAnim, newFlash);
    PART(ResultDispObj, newFlashObj, "newFlash");
    PART(engine::Text, bonusTitle);
    PART(engine::Text, timeBonusTitle);
    PART(engine::Text, multiBonusTitle);
    PART(engine::Text, noContBonusTitle);
    PART(ResultTresureObj, timeBonus);
    PART(ResultTresureObj, multiBonus);
    PART(ResultTresureObj, noContBonus);
    PART(engine::Text, conquestTitle);
    PART(engine::Image, goldIcon);
    PART(engine::Text, goldWord);
    PART(engine::Text, goldText);
    PART(ResultSlideObj, goldTextObj, "goldText");
    PART(engine::Text, grpWord);
    PART(engine::Text, grpText);
    PART(ResultSlideObj, grpTextObj, "grpText");
    PART(engine::Text, totlaGrpWord);
    PART(engine::Text, totalGrpText);
    PART(ResultSlideObj, totalGrpTextObj, "totalGrpText");
    std::vector<Piece> tresureObjs;
    bool isNewRecode = false, isMaxRank = false;
};
