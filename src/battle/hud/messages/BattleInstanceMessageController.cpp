#include "battle/hud/messages/BattleInstanceMessageController.h"

#include <algorithm>

#include "battle/hud/messages/BattleInstanceMessageObj.h"
#include "battle/scene/OstravinsBattleUtil.h"
#include "engine/Shown.h"
#include "gameplay_common/GenderType.h"
#include "gameplay_common/IconCategory.h"
#include "gameplay_common/OstravinsSystemUtil.h"
#include "masterdata/JobRows.h"
#include "masterdata/OstravinsAccessorUtil.h"
#include "masterdata/TableContainer.h"
#include "ui/ChangeSpriteImage.h"
#include "ui/OpenWindow.h"

REGISTER_COMPONENT(BattleInstanceMessageController)

void BattleInstanceMessageController::Init(float width, SpriteTable skillIcons, TableContainer* tables,
                                           SpriteTable jobIcons) {
    if (!isInitialized) {
        skillIconSprite = std::move(skillIcons);
        jobIconSprite = std::move(jobIcons);
        tableContainer = tables;
        MakePool(MsgType::Default, "UI/Battle/BattleInstanceMessageObj");
        MakePool(MsgType::Skill, "UI/Battle/BattleInstanceSkillObj");
        MakePool(MsgType::Job, "UI/Battle/BattleInstanceJobObj");
        isInitialized = true;
    }
    isActive = true;
    Object()->SetActive(true);
    activeObj = nullptr;
    screenWidth = width;
}

void BattleInstanceMessageController::MakePool(MsgType type, const char* resource) {
    for (int i = 0; i < ObjectNum; ++i) {
        auto* object = OstravinsBattleUtil::InstantiateObj<BattleInstanceMessageObj>(resource, Object(), false);
        if (!object) return;
        object->Init();
        PoolOf(type).push_back(object);
    }
}

void BattleInstanceMessageController::Reset() {
    isActive = true;
    Object()->SetActive(true);
    messageQueue.clear();
    while (!activeObjects.empty()) Free(activeObjects.back().object);
    activeObj = nullptr;
}

void BattleInstanceMessageController::Stop() {
    isActive = false;
    Object()->SetActive(false);
    std::vector<engine::Action> ends;
    while (!activeObjects.empty()) ends.push_back(Free(activeObjects.front().object));
    for (MessageData& data : std::exchange(messageQueue, {})) ends.push_back(std::move(data.EndCallback));
    for (const engine::Action& end : ends) engine::RunGuarded("end of a message", end);
}

void BattleInstanceMessageController::Register(MessageData data) {
    if (isActive) messageQueue.push_back(std::move(data));
    else data.EndCallback();
}
void BattleInstanceMessageController::RegisterMessage(const std::string& message, engine::Action endCallback) {
    Register({.MsgType = MsgType::Default, .Message = message, .EndCallback = std::move(endCallback)});
}
void BattleInstanceMessageController::RegisterFirst(const std::string& message, engine::Action endCallback) {
    if (messageQueue.empty()) return RegisterMessage(message, std::move(endCallback));
    engine::Action& last = messageQueue.back().EndCallback;
    last = engine::Bind(this, [last, end = std::move(endCallback)] { last(), end(); });
    messageQueue.push_front({.MsgType = MsgType::Default, .Message = message});
}
void BattleInstanceMessageController::RegisterSkill(Ostravins::IconCategory category, std::uint32_t skillId,
                                                    const std::string& message, engine::Action endCallback) {
    Register({.MsgType = MsgType::Skill,
              .Message = message,
              .EndCallback = std::move(endCallback),
              .IconCategory = category,
              .SkillId = skillId});
}
void BattleInstanceMessageController::RegisterJob(std::uint32_t jobId, std::int32_t genderId,
                                                  const std::string& message, engine::Action endCallback) {
    Register({.MsgType = MsgType::Job,
              .Message = message,
              .EndCallback = std::move(endCallback),
              .JobId = jobId,
              .GenderId = genderId});
}

bool BattleInstanceMessageController::IsHidden() const {
    if (!OpenWindow::Uppermost()) return false;
    engine::Vec3 corners[4];
    Object()->WorldCorners(corners);
    const auto middle = engine::Vec2(corners[0] + corners[2]) * 0.5f;
    return std::ranges::any_of(engine::WhatShows(), [middle](const engine::Shown& item) {
        return item.order > 0 && item.isDrawn && !item.backdrop && item.Contains(middle);  // windows alone are lifted
    });
}

void BattleInstanceMessageController::UpdateLogic() {
    if (activeObj || messageQueue.empty() || PoolOf(messageQueue.front().MsgType).empty()) return;
    const auto isAwaited = [](const MessageData& data) { return static_cast<bool>(data.EndCallback); };
    if (IsHidden() && std::ranges::none_of(messageQueue, isAwaited)) return;
    const MessageData data = std::move(messageQueue.front());
    messageQueue.pop_front();
    Emit(data);
}

void BattleInstanceMessageController::Emit(const MessageData& data) {
    auto& pool = PoolOf(data.MsgType);
    const engine::Ref<BattleInstanceMessageObj> object = pool.back();
    pool.pop_back();
    activeObj = object;
    activeObjects.push_back({object, data.EndCallback});
    SetIcon(*object, data);
    object->EmitMessage(
        data.Message, slideTime, viewTime, screenWidth, engine::Bind(this, [this] { activeObj = nullptr; }),
        engine::Bind(this, [this, object] { Free(object)(); }), data.MsgType == MsgType::Default);
    if (data.MsgType != MsgType::Default)
        OstravinsBattleUtil::PlaySE(
            OstravinsBattleUtil::LearnSkillSoundReqId, Ostravins::GameSound::PlayerType::Battle);
}

void BattleInstanceMessageController::SetIcon(BattleInstanceMessageObj& object, const MessageData& data) const {
    if (!tableContainer) return;
    if (const auto* skill = dynamic_cast<BattleInstanceSkillObj*>(&object)) {
        engine::SpritePtr sprite;
        engine::MaterialPtr material;
        Ostravins::OstravinsSystemUtil::GetIcon(
            *tableContainer, skillIconSprite, data.IconCategory, data.SkillId, sprite, material);
        if (sprite && material) skill->SkillIcon()->SetImageSpriteAndMaterial(sprite, material);
    } else if (const auto* job = dynamic_cast<BattleInstanceJobObj*>(&object)) {
        Ostravins::Master::JobList row{};
        const auto& jobs = tableContainer->JobAccessor();
        if (jobIconSprite && jobs && jobs->FindUInt32(data.JobId, row))
            OstravinsAccessorUtil::SetJobSpriteAndMaterial(
                row, static_cast<Ostravins::GenderType>(data.GenderId), *jobs, *jobIconSprite, *job->JobIcon(), false);
    }
}

engine::Action BattleInstanceMessageController::Free(BattleInstanceMessageObj* object) {
    const auto shown = std::ranges::find(activeObjects, object, [](const Shown& at) { return at.object.Get(); });
    if (shown == activeObjects.end()) return nullptr;
    engine::Action end = std::move(shown->endCallback);
    activeObjects.erase(shown);
    if (!object) return end;
    object->EndSequence();
    object->Object()->SetActive(false);
    PoolOf(object->Type()).push_back(object);
    return end;
}

void BattleInstanceMessageController::EndSequence() {
    if (activeObj) activeObj->EndSequence();
}

void BattleInstanceMessageController::EndSequenceComplete() {
    if (!activeObj) return;
    Free(activeObj);
    activeObj = nullptr;
}
