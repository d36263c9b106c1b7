/*
 * Runs the making of a character: first the job, then the looks. Setup gathers texts and pictures
 * from the master data and gives them to jobSelect and avatarSelect, of which one is shown at a
 * time. Their callbacks come back here, where selected takes the choices and the scene is told to
 * rebuild, recolour or move the camera. selected holds the looks as indexes from 0, not as IDs of
 * the master data; GetAvatarData translates them.
 */
#include "home/charamake/CharacterMakingRoot.h"

#include <span>

#include "engine/Input.h"
#include "engine/Strings.h"
#include "framework/CRC32.h"
#include "framework/FadeController.h"
#include "gameplay_common/GameMessageUtil.h"
#include "gameplay_common/MessageText.h"
#include "home/charamake/SceneCharacterMaking.h"
#include "masterdata/Accessor.h"
#include "masterdata/AvatarRows.h"
#include "masterdata/JobRows.h"
#include "masterdata/MessageRows.h"
#include "masterdata/TableContainer.h"
#include "ui/CommonUI.h"
#include "ui/InputMask.h"
#include "ui/OpenWindow.h"
#include "ui/SpriteScriptableObject.h"
#include "webapi/ClientDatabase.h"

REGISTER_COMPONENT(CharacterMakingRoot)

using Tavro::NameId;
namespace Master = Ostravins::Master;

namespace {

// How many options are offered of each kind. An option whose row is missing is still there, only
// without a picture.
constexpr std::uint32_t hairPartNum = 5, hairColorNum = 10, skinColorNum = 4, eyePartNum = 10, voiceNum = 5;
constexpr std::uint32_t voiceNumberSize = 30;

/// The master data count men's parts from 101 and women's from 201.
std::uint32_t PartId(std::uint32_t genderId, std::uint32_t index) { return 101 + genderId * 100 + index; }

using Options = CharacterMakingAvatarSelect::Options;
using SpriteData = CharacterMakingToggleGroup::SpriteData;

Options MakeTexts(std::initializer_list<std::uint32_t> messages) {
    Options options;
    for (const std::uint32_t id : messages) options.push_back({{}, GameMessageUtil::GetMessage(id)});
    return options;
}

/// Empty for a row or a picture that there is none of.
template <class Accessor, class Row>
SpriteData FindIcon(const Accessor& accessor, std::uint32_t id, const SpriteScriptableObject* icons, Row row) {
    // row comes in by value: it only fixes the type to read and serves as the buffer, so one
    // function does for parts and colours alike.
    SpriteData found;
    if (accessor && icons && accessor->FindUInt32(id, row))
        icons->GetSpriteAndMaterial(row.IconValue(accessor), found.Sprite, found.Material);
    return found;
}

}  // namespace

void CharacterMakingRoot::Setup(SceneCharacterMaking& owner, const TableContainer& tables, const Icons& icons) {
    // First of all, because SetupAvatarSelect binds to the scene and ActivateJobSelect calls it.
    scene = &owner;
    SetupJobSelect(tables, icons);
    SetupAvatarSelect(tables, icons);
    // From here on the callbacks may touch the scene; choices reported during the setup above are
    // only stored.
    isReady = true;
    ActivateJobSelect();
}

void CharacterMakingRoot::SetupJobSelect(const TableContainer& tables, const Icons& icons) {
    jobSelect->Setup(MakeJobData(tables, icons));
    jobSelect->SetOkButtonAction(engine::Bind(this, &CharacterMakingRoot::DecideJobAction));
}

void CharacterMakingRoot::SetupAvatarSelect(const TableContainer& tables, const Icons& icons) {
    avatarSelect->Setup(
        GetResourcePackage(tables, icons),
        {.changeEvent = engine::Bind(this, &CharacterMakingRoot::ChangeAvatarEvent),
         .changeMenu = engine::Bind(this, &CharacterMakingRoot::ChangeMenuEvent),
         .decide = engine::Bind(scene, &SceneCharacterMaking::DecideAction),
         .playVoice = engine::Bind(this, [this] { scene->PlayRandomVoice(selected.GenderId, selected.VoiceId); })});
}

std::vector<CharacterMakingJobSelect::JobData> CharacterMakingRoot::MakeJobData(const TableContainer& tables,
                                                                                const Icons& icons) const {
    std::vector<CharacterMakingJobSelect::JobData> datas;
    engine::List<Ostravins::WebApi::Container::Job> jobs{};
    Ostravins::Database::ClientDatabase::MyAccount()->GetJobs(jobs);
    for (const auto& job : jobs) {
        auto& data = datas.emplace_back();
        data.jobId = job.jID;
        Master::JobList row;
        // The job stays in the list with its ID but without name or picture, so it can still be
        // chosen.
        if (!tables.GetJobList(job.jID, row)) continue;
        if (const auto& names = tables.JobNameAccessor())
            data.name = GameMessageUtil::GetMessage(*names, row.NameMsgID);
        if (const auto& descs = tables.JobDescAccessor())
            data.desc = GameMessageUtil::GetMessage(*descs, row.DescMsgID);
        if (icons.job)
            icons.job->GetSpriteAndMaterial(row.DetailmageIdValue(tables.JobAccessor()), data.sprite, data.material);
    }
    return datas;
}

CharacterMakingAvatarSelect::ResourcePackage CharacterMakingRoot::GetResourcePackage(const TableContainer& tables,
                                                                                     const Icons& icons) {
    using Change = ChangeEventType;
    CharacterMakingAvatarSelect::ResourcePackage package;
    const auto options = [&](Change type) -> Options& { return package.OptionDatas[static_cast<std::size_t>(type)]; };
    package.EditGroupData = MakeTexts({NameId("Msg_CharacterMake_10001400"), NameId("Msg_CharacterMake_10001500"),
                                       NameId("Msg_CharacterMake_10001600"), NameId("Msg_CharacterMake_10001700")});
    options(Change::Gender) = MakeTexts({NameId("Msg_CharacterMake_10001900"), NameId("Msg_CharacterMake_10002000")});
    const auto addParts =
        [&](Change type, std::uint32_t count, const auto& accessor, const SpriteScriptableObject* from) {
            // Each option has both pictures, men's first, to match the genderId that
            // ChangeToggleIcon uses as index. For i = 2 they come from rows 103 and 203.
            for (std::uint32_t i = 0; i < count; ++i)
                options(type).push_back({{FindIcon(accessor, PartId(0, i), from, Master::AvatarPartsData()),
                                          FindIcon(accessor, PartId(1, i), from, Master::AvatarPartsData())},
                                         ""});
        };
    const auto addColors = [&](Change type, std::uint32_t count, const auto& accessor, auto row) {
        // Colour rows count from 1, so option 0 takes row 1. One picture serves both genders.
        for (std::uint32_t i = 0; i < count; ++i)
            options(type).push_back({{FindIcon(accessor, i + 1, icons.color, row)}, ""});
    };
    addParts(Change::HairType, hairPartNum, tables.AvatarHairDataAccessor(), icons.hair);
    addColors(Change::HairColor, hairColorNum, tables.AvatarHairColorDataAccessor(), Master::AvatarHairColorData());
    addColors(Change::SkinColor, skinColorNum, tables.AvatarSkinColorDataAccessor(), Master::AvatarSkinColorData());
    addParts(Change::EyeColor, eyePartNum, tables.AvatarEyeColorDataAccessor(), icons.color);
    const std::string voice = MessageText("Msg_CharacterMake_10002700");
    // The texts count from 1, while VoiceId stays the index from 0.
    for (std::uint32_t i = 1; i <= voiceNum; ++i)
        options(Change::Voice).push_back({{}, engine::FormatText(voice, i, voiceNumberSize)});
    return package;
}

void CharacterMakingRoot::ActivateJobSelect() {
    jobSelect->Object()->SetActive(true);
    avatarSelect->Object()->SetActive(false);
    // selected is left alone, so the looks chosen so far are kept for when a job is decided again.
    scene->DestroyAvatar();
    titleText->SetText(MessageText("Msg_CharacterMake_10000900"));
}

void CharacterMakingRoot::ActivateAvatarSelect() {
    avatarSelect->Object()->SetActive(true);
    jobSelect->Object()->SetActive(false);
    scene->CreateAvatar();
    titleText->SetText(MessageText("Msg_CharacterMake_10001300"));
}

void CharacterMakingRoot::DecideJobAction() {
    // Stored before ActivateAvatarSelect, which creates the avatar at once.
    selected.JobId = jobSelect->GetChoiseJobId();
    ActivateAvatarSelect();
    // Comes back through ChangeMenuEvent, which also sends the camera to its initial position.
    avatarSelect->ChangeMenu(MenuType::Gender);
    avatarSelect->ChangeToggleIcon(selected.GenderId);
}

void CharacterMakingRoot::ChangeMenuEvent(MenuType menuType) {
    if (!isReady) return;  // what a menu tells while it is set up
    switch (menuType) {
        case MenuType::Job: return ActivateJobSelect();
        case MenuType::Hair:
        case MenuType::SkinAndEye: return scene->CameraTweenToHeadPos();
        default: return scene->CameraTweenToInitialPos();
    }
}

void CharacterMakingRoot::ChangeAvatarEvent(ChangeEventType type, int id) {
    // In the order of ChangeEventType, which is the index; a new type needs its place here too.
    std::uint32_t* const places[] = {&selected.GenderId,    &selected.HairId, &selected.HairColorId,
                                     &selected.SkinColorId, &selected.EyeId,  &selected.VoiceId};
    std::uint32_t& place = *places[static_cast<std::size_t>(type)];
    const bool isSame = place == static_cast<std::uint32_t>(id);
    place = static_cast<std::uint32_t>(id);
    if (!isReady) return;
    // Comes before the check of isSame, so that a second tap on the same voice plays it again.
    if (type == ChangeEventType::Voice) return scene->PlayRandomVoice(selected.GenderId, selected.VoiceId);
    if (isSame) return;
    // Colours are set on the avatar that stands there; another gender, hair or eye choice creates
    // it anew. The indexes stay when the gender changes, so hair 2 goes from part 103 to 203.
    if (type == ChangeEventType::HairColor || type == ChangeEventType::SkinColor) return scene->SetColor();
    scene->CreateAvatar();
    if (type == ChangeEventType::Gender) avatarSelect->ChangeToggleIcon(selected.GenderId);
}

// Works on a copy, so selected keeps its indexes. For gender 1 with hair 2 and hair colour 0 it
// gives 203 and 1; VoiceId is passed on as it is.
CharacterMakingRoot::AvatarData CharacterMakingRoot::GetAvatarData() const {
    AvatarData data = selected;
    data.HairId = PartId(selected.GenderId, selected.HairId);
    data.EyeId = PartId(selected.GenderId, selected.EyeId);
    ++data.HairColorId;
    ++data.SkinColorId;
    return data;
}

void CharacterMakingRoot::UpdateLogic() {
    // The order counts: CloseUppermost acts as well as answers, so it is asked only once the key
    // is pressed and neither mask nor fade is in the way. If it closes a window, that uses up the
    // press and the page stays. On the job page the key does nothing more.
    const CommonUI* common = CommonUI::Instance();
    if (engine::Input::KeyPressed(engine::Key::Back) && !common->InputMask()->IsMaskActive() &&
        common->FadeCtrl()->IsFadeState() == FadeController::FadeState::None && !OpenWindow::CloseUppermost() &&
        avatarSelect->Object()->IsActive())
        avatarSelect->ChangeBackAction();
}
