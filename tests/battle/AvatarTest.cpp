#include "battle/players/AvatarData.h"
#include "battle/players/AvatarGenerator.h"
#include "battle/players/AvatarTable.h"
#include "battle/players/EquipmentController.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAnimationController.h"
#include "battle/players/PlayerAnimationEventTrigger.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/players/UpperBodyControler.h"
#include "battle/players/WeaponModelController.h"
#include "battle/world/AttackHitTrigger.h"
#include "engine/Physics.h"
#include "framework/CRC32.h"
#include "masterdata/AvatarRows.h"
#include "masterdata/ItemRows.h"
#include "masterdata/TableDefines.h"
#include "tests/support/MasterTables.h"
#include "tests/support/WorldTest.h"
#include "webapi/SocialRecords.h"

using namespace Ostravins;
using engine::Animator, engine::SceneObject;
using Kind = AvatarGenerator::AvatarPartsKind;

namespace {

class LooksTest : public testing::Test {
protected:
    LooksTest() {
        tables.Set<Master::EquipList>(TableDefines::EquipmentListNameCrc32, R"([
            {"Id": 11, "EquipType": 1, "EquipGroup": 1, "AssetBundleName": "b1", "AvatarParts": "sword"},
            {"Id": 17, "EquipType": 7, "EquipGroup": 2, "AssetBundleName": "b2", "AvatarParts": "shield"},
            {"Id": 21, "EquipType": 9, "EquipGroup": 2, "AssetBundleName": "b3", "AvatarParts": "hat"}])");
        tables.Set<Master::EquipUpgradeMaterial>(
            TableDefines::EquipUpgradeMaterialCrc32, R"([{"Id": [11, 3]}, {"Id": [17, 1]}, {"Id": [21, 1]}])");
        tables.Set<Master::AvatarPartsData>(
            TableDefines::AvatarHairPartsDataCrc32, R"([{"ID": 101, "Model": "hair"}])");
        tables.Set<Master::AvatarHairColorData>(
            TableDefines::AvatarHairColorDataCrc32, R"([{"ID": 1, "TintColor": "#ff0000", "RimColor": "nonsense"}])");
    }
    MasterTables tables;
    PlayerAvatarData looks;
};

TEST_F(LooksTest, ComeFromTheServersRecord) {
    WebApi::Container::UserData user;
    user.uName = "Ann";
    user.geID = 1;
    user.hidehelm = 2;
    user.slot1 = engine::List<std::uint32_t>{11, 3, 2};
    user.slot2 = engine::List<std::uint32_t>{17, 1};
    user.slot3 = engine::List<std::uint32_t>{21, 9};
    looks.CreateFromAPIDatas(user, tables);
    EXPECT_EQ(looks.UserName, "Ann");
    EXPECT_EQ(looks.HairPartName, "hair");
    EXPECT_EQ(looks.EyePartName, "Chr_ply_man_face_0010") << "no row, so the usual one";
    EXPECT_EQ(looks.HairTintColor, engine::Color(1, 0, 0, 1));
    EXPECT_EQ(looks.HairRimColor, engine::White);
    EXPECT_EQ(looks.FaceId, 1u);
    EXPECT_EQ(looks.RightWeaponPartName, "sword");
    EXPECT_EQ(looks.RightWeaponAwakeLevel, 2u);
    EXPECT_EQ(looks.LeftWeaponType, WeaponType::Shield);
    EXPECT_EQ(looks.HacsId, 21u);
    EXPECT_EQ(looks.HacsPartName, "") << "there is no such level of it";
    EXPECT_FALSE(looks.IsHideHacs);

    user.slot1 = engine::List<std::uint32_t>{0};
    looks.CreateFromAPIDatas(user, tables);
    EXPECT_EQ(looks.RightWeaponAwakeLevel, 0u) << "that hand is empty now";
    looks.ClearWeaponData();
    EXPECT_TRUE(looks.RightWeaponPartName.empty() && looks.RightWeaponType == WeaponType::None);
    user.slot1 = user.slot2 = engine::Absent;
    looks.CreateFromAPIDatas(user, tables);
    EXPECT_EQ(looks.RightWeaponId, 0u) << "a record without weapons is none to fail on";
}

TEST_F(LooksTest, ComeFromAText) {
    looks.VoiceId = 7;
    looks.CreateFromJson(R"({"UserName": null, "HairId": 201, "Gender": 2, "IsHideHacs": true,
                             "SkinColor": {"r": 0.5, "g": 1, "b": 0, "a": 1}})");
    EXPECT_EQ(looks.HairId, 201u);
    EXPECT_EQ(looks.Gender, GenderType::Female);
    EXPECT_TRUE(looks.IsHideHacs);
    EXPECT_EQ(looks.SkinColor, engine::Color(0.5f, 1, 0, 1));
    EXPECT_EQ(looks.VoiceId, 0u) << "what it leaves out is empty";
}

class AvatarTest : public WorldTest {
protected:
    AvatarGenerator* generator =
        engine::Resources::Load<engine::Template>(AvatarGenerator::TemplateName)->Make<AvatarGenerator>();
    SceneObject* body = generator->Object();
    static AvatarData Part(const char* name, const char* description) {
        return AvatarData(std::string(name) + "_asset", description);
    }
};

TEST_F(AvatarTest, PartsFindTheirPlacesAndHideOthers) {
    const AvatarData bow = Part("bow", R"({"pieces": ["Avatar/Equipment5"]})"),
                     shield = Part("shield", R"({"pieces": ["Avatar/Equipment7"]})"),
                     hat = Part("hat", R"({"partName": "hacs", "hides": {"hair": ["long"]}})"),
                     hair = Part("hair_long", R"({"partName": "hair"})");
    const AvatarPart* parts[] = {&bow.AvatarPart(), &shield.AvatarPart(), &hat.AvatarPart(), &hair.AvatarPart()};
    const Kind kinds[] = {Kind::RightWeapon, Kind::LeftWeapon, Kind::Hacs, Kind::Hair};
    generator->Build(parts, kinds, 5);
    EXPECT_TRUE(generator->LeftHand()->Find("bow")->Get<WeaponModelController>()->HitCollision());
    EXPECT_TRUE(generator->LeftHand()->Find("shield"));
    EXPECT_EQ(generator->RightHand()->ChildCount(), 0u);
    for (const char* node : {"Head", "Neck", "LeftHand", "RightHand"}) {
        const auto* place = body->GetInChildren<NodeData>()->GetNode(Tavro::NameId(node));
        ASSERT_TRUE(place) << node << ": effects hold to it";
        EXPECT_STRCASEEQ(place->Name().c_str(), node);
    }
    EXPECT_TRUE(body->Find("hat")->IsActive());
    EXPECT_FALSE(body->Find("hair_long")->IsActive());

    generator->SetAvatarColorData({.HairTint = {1, 0, 0, 1}, .SkinTint = {0, 1, 0, 1}});
    const auto tint = [&](const char* piece) {
        return body->Find(piece)->Get<engine::Renderer>()->materials.at(0)->GetColor("_TintColor");
    };
    EXPECT_EQ(tint("hair_long"), engine::Color(1, 0, 0, 1));
    EXPECT_EQ(tint("hat"), engine::Color(0, 1, 0, 1));
}

TEST_F(AvatarTest, ABodyWithASilhouetteIsThereTwice) {
    const AvatarData hat = Part("hat", R"({"partName": "hacs"})");
    const AvatarPart* parts[] = {&hat.AvatarPart()};
    constexpr Kind kinds[] = {Kind::Hacs};
    generator->Build(parts, kinds, 1, true, true);
    generator->SetTransparentBodyColor({0, 0, 1, 1});
    const auto* piece = body->Find("hat")->Get<engine::Renderer>();
    const auto* copy = body->Find("hat/hat_TransparentBody")->Get<engine::Renderer>();
    EXPECT_FALSE(piece->usesProbes);
    EXPECT_LT(copy->renderQueue, piece->renderQueue) << "drawn before the body, so that this covers it";
    EXPECT_EQ(copy->materials.at(0)->GetColor("_Color"), engine::Color(0, 0, 1, 1));
}

TEST_F(AvatarTest, ACatalogueFindsPartsByNameAndCategory) {
    const AvatarTables tables("all", R"({"tables": [{"parts": [
        {"name": "short", "partName": "hair"}, {"name": "plate", "partName": "armo", "textures": {"": [1, 0, 0, 1]}},
        {"name": "long", "partName": "hair"}, {"name": "short", "partName": "face"}]}]})");
    EXPECT_FALSE(tables.Item(-1) || tables.Item(tables.Count()));
    const AvatarTable& table = *tables.Item(0);
    ASSERT_EQ(table.GetParts("hair").size(), 2u);
    EXPECT_EQ(table.GetParts("hair")[1]->Name, "long");
    EXPECT_TRUE(table.GetParts("legs").empty());
    EXPECT_EQ(table.GetAllAvatarPartNames().at("short")->PartName, "hair");

    constexpr Kind clothes[] = {Kind::Body};
    const AvatarPart* plate[] = {table.GetParts("armo").front()};
    generator->Build(plate, clothes, 1);
    EXPECT_EQ(
        generator->Item(0)->Get<engine::Renderer>()->materials.at(0)->GetColor("_MainTex"), engine::Color(1, 0, 0, 1));
    EXPECT_EQ(generator->Bones().at("head"), generator->Head());
    EXPECT_EQ(AvatarGenerator::GetOriginalName("a_hair_1(Clone) (Instance)"), "a_hair_1");
}

TEST_F(AvatarTest, PartsAreTakenOffAgainAndHandsGlow) {
    const AvatarData sword = Part("sword", R"({"pieces": ["Avatar/Equipment1"], "effects": ["Avatar/Piece"]})"),
                     hair = Part("Chr_ply_man_hair_0010", R"({"partName": "hair"})");
    const AvatarPart* parts[] = {&sword.AvatarPart(), &hair.AvatarPart()};
    const Kind kinds[] = {Kind::RightWeapon, Kind::Hair};
    generator->Build(parts, kinds, 1);
    generator->ShowEffect("WEP", 0);
    EXPECT_EQ(generator->RightHandEffect()->Parent(), generator->RightHand());
    generator->ShowEffect("wep", 1);
    EXPECT_FALSE(generator->RightHandEffect()) << "there is no such one";
    generator->ShowEffect("wep", "Avatar/Piece");
    EXPECT_TRUE(generator->RightHandEffect());

    generator->RemoveCategory("hair");
    Step();
    EXPECT_FALSE(body->Find("Chr_ply_man_hair_0010"));
    EXPECT_EQ(generator->Item(0), generator->RightHand()->Find("sword"));
    EXPECT_FALSE(generator->Item(1));
    generator->Clear();
    Step();
    EXPECT_EQ(generator->RightHand()->ChildCount(), 0u);
    generator->ShowEffect("wep", 0);
    EXPECT_FALSE(generator->RightHandEffect()) << "an empty hand";
}

TEST_F(AvatarTest, MotionsFollowTheirParametersAndEnd) {
    auto* control = SceneObject::Make("player")->Add<PlayerAnimationController>();
    control->Setup();
    control->Wince();
    EXPECT_TRUE(control->IsWinceFinished()) << "before there is a body nobody waits for one";
    EXPECT_FALSE(control->IsIdle());

    auto* hears = body->Add<PlayerAnimationEventTrigger>();
    control->SetBody(body, 1);
    control->Wince();
    StepSeconds(0.3);
    control->Wince();  // struck again
    StepSeconds(0.3);
    EXPECT_FALSE(control->IsWinceFinished());
    StepSeconds(0.2);
    EXPECT_TRUE(control->IsWinceFinished());

    control->Move(1);
    control->Death();
    StepSeconds(1.1);
    EXPECT_TRUE(control->IsDeathLoop());
    control->Revive();
    StepSeconds(1.1);
    EXPECT_TRUE(control->IsFinishRevive());

    control->Building();
    StepSeconds(0.4);
    EXPECT_EQ(hears->CurBuildingTrigger(), PlayerAnimationEventTrigger::BuildingTrigger::BuildingThrowStart);
    control->PlayActionMotion(3, 0);
    EXPECT_TRUE(body->Get<Animator>()->IsState("Action3"));
    control->StartStopFrame();
    StepSeconds(1);
    EXPECT_EQ(body->Get<Animator>()->NormalizedTime(), 0);
}

TEST_F(AvatarTest, TheUpperBodyAimsWithItsWeapon) {
    auto* upperBody = body->Get<UpperBodyControler>();
    Step(2);
    const engine::Vec3 straight = generator->RightHand()->Position();
    upperBody->SetYaw(90);
    Step(2);
    EXPECT_NEAR(generator->RightHand()->Position().z, -straight.x, 1e-3f);
    upperBody->ResetYaw();
    Step();
    EXPECT_NEAR(generator->RightHand()->Position().x, straight.x, 1e-3f);
    upperBody->PitchAnimation(1, 40, 2);
    StepSeconds(0.5);
    EXPECT_LT(generator->RightHand()->Forward().y, -0.6f);
    StepSeconds(0.6);
    EXPECT_NEAR(generator->RightHand()->Forward().y, 0, 1e-3f);
}

}  // namespace
