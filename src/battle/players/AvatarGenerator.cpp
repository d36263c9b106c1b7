#include "battle/players/AvatarGenerator.h"

#include <algorithm>

#include "battle/players/AvatarData.h"
#include "battle/players/AvatarUtil.h"
#include "battle/players/EquipmentController.h"
#include "battle/players/NodeData.h"
#include "battle/players/PlayerAvatarData.h"
#include "battle/players/UpperBodyControler.h"
#include "battle/players/WeaponModelController.h"
#include "engine/Look.h"
#include "engine/Strings.h"
#include "looks/Data.h"
#include "looks/Standing.h"

REGISTER_TEMPLATE(AvatarPiece::TemplateName, AvatarPiece)
REGISTER_TEMPLATE(AvatarGenerator::TemplateName, AvatarGenerator)

using engine::SceneObject, engine::Vec2, engine::Vec3;

namespace {

using Kind = AvatarGenerator::AvatarPartsKind;

// The shaders by which materials know what colours they take.
constexpr const char *HairShader = "KX/Character/SkinRim", *SkinShader = "KX/Character/SkinOnEyeRim2",
                     *TransparentBodyShader = "KX/Character/TransparentBody";

/// Axes and bows are held in the left hand.
bool IsHeldLeft(std::uint8_t motionType) { return motionType == 4 || motionType == 5; }

/// Whether another part hides the piece.
bool IsExcluded(std::span<const AvatarPart* const> parts, const std::string& category, const std::string& piece) {
    for (const AvatarPart* part : parts)
        for (const auto& exclusion : part->ExclusionParts)
            if (exclusion.partName == category && std::ranges::any_of(exclusion.exclusionParts, [&](const auto& text) {
                    return piece.find(text) != piece.npos;
                }))
                return true;
    return false;
}

}  // namespace

void AvatarGenerator::OnMade() {
    nodeData->HeadRoot = head;
    nodeData->NeckRoot = neck;
    nodeData->LeftHandRoot = leftHand;
    nodeData->RightHandRoot = rightHand;
}

void AvatarGenerator::Build(std::span<const AvatarPart* const> parts, std::span<const AvatarPartsKind> kinds,
                            std::uint8_t motionType, bool transparentBody, bool isIgnoreProbes) {
    for (std::size_t i = 0; i < std::min(parts.size(), kinds.size()); ++i) {
        const AvatarPart& part = *parts[i];
        if (part.ModelDatas.empty()) continue;
        AddBones(part);
        SceneObject* location = nullptr;
        if (kinds[i] == Kind::RightWeapon) location = IsHeldLeft(motionType) ? leftHand : rightHand;
        else if (kinds[i] == Kind::LeftWeapon) location = leftHand;
        if (location) {
            HandEffects& hand = location == leftHand ? left : right;
            Show(hand, nullptr, location);
            hand.all = part.Effects;
        }
        for (std::size_t piece = 0; piece < part.ModelDatas.size(); ++piece) {
            SceneObject* placed = Replace(part, piece, kinds[i], location);
            if (!placed) continue;
            placed->GetInChildren<engine::Renderer>(true)->usesProbes = !isIgnoreProbes;
            if (IsExcluded(parts, part.PartName, placed->Name())) placed->SetActive(false);
        }
    }
    if (transparentBody) BuildTransparentBody();
    figure = nullptr;
    equipmentControllers.clear();
    for (EquipmentController* controller : Object()->AllInChildren<EquipmentController>())
        equipmentControllers.push_back(controller);
    SetColor();
}

SceneObject* AvatarGenerator::Replace(const AvatarPart& part, std::size_t index, Kind kind, SceneObject* location) {
    const AvatarPart::ModelDataSet& data = part.ModelDatas[index];
    SceneObject* piece = data.renderer ? data.renderer->Make(location ? location : Object()) : nullptr;
    if (!piece) return nullptr;
    auto* renderer = piece->GetInChildren<engine::Renderer>(true);
    if (!renderer) {
        engine::DestroyNow(piece);
        return nullptr;
    }
    piece->SetName(data.name);
    partsObjects.push_back(piece);
    worn.push_back({piece, part.Look});
    if (renderer->materials.empty() && !location)
        renderer->materials = {std::make_shared<engine::Material>(kind == Kind::Hair ? HairShader : SkinShader)};
    for (const engine::MaterialPtr& material : renderer->materials)
        for (const auto& [name, texture] : data.textureDatas)
            material->SetColor(name.empty() ? looks::MainTexture : name, texture);
    return piece;
}

// --- what shines through

void AvatarGenerator::BuildTransparentBody() {
    for (engine::Renderer* renderer : Object()->AllInChildren<engine::Renderer>(true)) {
        auto* copy = SceneObject::Make(renderer->Object()->Name() + "_TransparentBody", renderer->Object())
                         ->Add<engine::Renderer>();
        copy->materials.assign(renderer->materials.size(), std::make_shared<engine::Material>(TransparentBodyShader));
        copy->renderQueue = renderer->renderQueue + transparentBodyRenderQueueOffset;
        renderer->renderQueue += playerBodyRenderQueueOffset;
        transparentBodyRenderer.push_back(copy);
    }
    SetTransparentBodyColor(transparentBodyColor);
}

void AvatarGenerator::SetTransparentBodyColor(engine::Color color) {
    transparentBodyColor = color;
    for (const auto& renderer : transparentBodyRenderer)
        if (renderer)
            for (const engine::MaterialPtr& material : renderer->materials) material->SetColor("_Color", color);
}

// --- taking off

SceneObject* AvatarGenerator::Item(int index) const {
    return index >= 0 && static_cast<std::size_t>(index) < partsObjects.size()
               ? partsObjects[static_cast<std::size_t>(index)].Get()
               : nullptr;
}

std::string AvatarGenerator::GetOriginalName(std::string name) {
    for (const std::string_view end : {" (Instance)", "(Clone)"}) name.resize(std::min(name.rfind(end), name.size()));
    return name;
}

std::string AvatarGenerator::GetModifier(const std::string& name) {
    const std::vector<std::string> words = engine::Split(name, '_');
    return words.size() > 1 ? words[words.size() - 2] : name;
}

std::string AvatarGenerator::GetCategory(const SceneObject& piece) {
    return GetModifier(GetOriginalName(piece.Name()));
}

void AvatarGenerator::RemoveCategory(std::string_view category) {
    figure = nullptr;
    std::erase_if(partsObjects, [category](const engine::Ref<SceneObject>& piece) {
        if (piece && GetCategory(*piece) != category) return false;
        if (piece) engine::Destroy(piece.Get());
        return true;
    });
}

void AvatarGenerator::Clear() {
    figure = nullptr;
    for (const auto& piece : std::exchange(partsObjects, {}))
        if (piece) engine::Destroy(piece.Get());
    for (HandEffects* hand : {&left, &right}) {
        Show(*hand, nullptr, nullptr);
        hand->all.clear();
    }
}

// --- what glows in its hands

AvatarGenerator::HandEffects* AvatarGenerator::EffectsOf(std::string_view category) {
    const std::string hand = engine::ToLower(category);
    return hand == "wep" ? &right : hand == "shd" ? &left : nullptr;
}

/// It keeps the offset that it was made with.
void AvatarGenerator::Show(HandEffects& hand, const engine::Template* effect, SceneObject* place) {
    if (hand.shown) engine::Destroy(hand.shown.Get());
    hand.shown = effect ? effect->Make(place) : nullptr;
}

void AvatarGenerator::ShowEffect(std::string_view category, const engine::Template* effect) {
    if (HandEffects* hand = EffectsOf(category)) Show(*hand, effect, hand == &right ? rightHand : leftHand);
}

void AvatarGenerator::ShowEffect(std::string_view category, int index) {
    const HandEffects* hand = EffectsOf(category);
    const bool isThere = hand && index >= 0 && static_cast<std::size_t>(index) < hand->all.size();
    ShowEffect(category, isThere ? hand->all[static_cast<std::size_t>(index)].get() : nullptr);
}

void AvatarGenerator::ShowEffect(std::string_view category, std::string_view effectName) {
    const engine::Template* named = nullptr;
    if (const HandEffects* hand = EffectsOf(category))
        for (const auto& effect : hand->all)
            if (effect && effect->Name() == effectName) named = effect.get();
    ShowEffect(category, named);
}

// --- bones

const std::map<std::string, engine::Ref<SceneObject>>& AvatarGenerator::Bones() {
    const auto add = [this](const auto& self, SceneObject& bone) -> void {
        bones.emplace(bone.Name(), &bone);
        for (std::size_t i = 0; i < bone.ChildCount(); ++i) self(self, *bone.Child(i));
    };
    if (bones.empty()) add(add, *upperBody);
    return bones;
}

SceneObject* AvatarGenerator::FindBone(std::string_view name) const { return AvatarUtil::FindAllChild(Object(), name); }

void AvatarGenerator::AddBones(const AvatarPart& part) {
    std::vector<SceneObject*> added;
    for (const auto& bones : part.AddBones)
        if (SceneObject* chain = bones ? bones->Make() : nullptr) {
            AddBone(*chain);
            added.push_back(chain);
        }
    for (SceneObject* chain : added) SetEquipmentController(*chain);
    if (!added.empty())
        for (EquipmentController* controller : Object()->AllInChildren<EquipmentController>())
            controller->InitController(Object());
    for (SceneObject* chain : added) engine::DestroyNow(chain);  // what the skeleton took over stays
}

/// The skeleton's bones sway as those of the chain do.
void AvatarGenerator::SetEquipmentController(SceneObject& chain) {
    for (const EquipmentController* settings : chain.AllInChildren<EquipmentController>(true))
        if (SceneObject* bone = AvatarUtil::FindAllChild(Object(), settings->Object()->Name()))
            static_cast<EquipmentController*>(bone->AddComponent(settings->Type()))->CopyController(*settings);
}

bool AvatarGenerator::AddBone(SceneObject& addBone) {
    SceneObject* base = AvatarUtil::FindAllChild(Object(), addBone.Name());
    if (base) AddBone(*base, addBone);
    return base;
}

/// Merges where names are the same; what is new hangs under the last that was known.
void AvatarGenerator::AddBone(SceneObject& baseBone, SceneObject& addBone) {
    std::vector<SceneObject*> added;
    for (std::size_t i = 0; i < addBone.ChildCount(); ++i) {
        SceneObject* child = addBone.Child(i);
        if (SceneObject* known = AvatarUtil::FindAllChild(&baseBone, child->Name())) AddBone(*known, *child);
        else added.push_back(child);
    }
    for (SceneObject* child : added) child->SetParent(&baseBone, false);
}

void AvatarGenerator::SetAvatarColorData(const ColorData& colors) {
    colorData = colors;
    figure = nullptr;
    SetColor();
}

void AvatarGenerator::SetAvatarColorData(const PlayerAvatarData& looks) {
    SetAvatarColorData(
        {.HairTint = looks.HairTintColor,
         .HairEmissive = looks.HairEmissiveColor,
         .HairRim = looks.HairRimColor,
         .SkinTint = looks.SkinTintColor,
         .SkinEmissive = looks.SkinEmissiveColor,
         .SkinRim = looks.SkinRimColor,
         .Skin = looks.SkinColor});
}

void AvatarGenerator::SetColor() {
    for (engine::Renderer* renderer : Object()->AllInChildren<engine::Renderer>(true))
        for (const engine::MaterialPtr& material : renderer->materials) {
            const bool isHair = material->Name() == HairShader;
            if (!isHair && material->Name() != SkinShader) continue;
            material->SetColor("_TintColor", isHair ? colorData.HairTint : colorData.SkinTint);
            material->SetColor("_EmissiveColor", isHair ? colorData.HairEmissive : colorData.SkinEmissive);
            material->SetColor("_RimColor", isHair ? colorData.HairRim : colorData.SkinRim);
            if (!isHair) material->SetColor("_SkinColor", colorData.Skin);
        }
}

void AvatarGenerator::OnLateFrame() {
    for (const auto& controller : equipmentControllers)
        if (controller) controller->UpdateController();
}

/// Whoever wears nothing that says otherwise is a dummy for clothes, without hair or face.
const looks::Person& AvatarGenerator::Figure() {
    if (figure) return *figure;
    constexpr engine::Color dummy = looks::Hex(0xd8c8b0);
    figure = engine::MakeOwn<looks::Person>(looks::Person{
        .hasFace = false, .hair = looks::Hair::Bald, .skin = dummy, .cloth = dummy, .trim = dummy, .trousers = dummy});
    std::erase_if(worn, [](const auto& part) { return !part.first; });
    std::string all;
    for (const engine::Color& color : {colorData.Skin, colorData.HairTint})
        all.append(reinterpret_cast<const char*>(&color), sizeof color);
    for (const auto& [piece, text] : worn) {
        if (!piece->IsActiveSelf()) continue;
        all.append(piece->Parent() == leftHand ? "left" : "").append(text);
        const engine::Look& look = engine::Look::Of(text);
        if (piece->Parent() == leftHand) figure->left = looks::HeldOf(look);
        else if (piece->Parent() == rightHand) figure->right = looks::HeldOf(look);
        else looks::Dress(*figure, look);
    }
    figure->id = std::hash<std::string>()(all);  // those who look alike share their pictures
    if (!figure->hasFace) return *figure;
    figure->skin = {Vec3(colorData.Skin), 1};
    figure->hairColor = {Vec3(colorData.HairTint), 1};
    return *figure;
}

/// What stands before such a body lets it shine through.
void AvatarGenerator::OnGround(engine::PictureArea&) {
    constexpr float atOnePlace = -0.05f;  // a king may land on him
    if (!transparentBodyRenderer.empty())
        looks::KeepInSight(Object()->Position() + looks::StagingOf(*Object()).aside, 0.6f, 1.2f, atOnePlace);
}

void AvatarGenerator::OnPicture(engine::PictureArea& area) {
    constexpr float tilt = 0.6f, shadow = 0.36f;
    looks::View view;
    if (!looks::IsSeen(*Object(), tilt, view)) return;
    looks::Moment moment = looks::MomentOf(animator);
    moment.isMine = !transparentBodyRenderer.empty();
    if (moment.isMine) view.alpha = 1;  // like a ghost he would be lost in his own fight
    looks::DrawShadow(area, view, shadow);
    looks::DrawPerson(area, view, Figure(), moment);
}

void AvatarGenerator::DrawPortrait(engine::PictureArea& area, engine::Rect box) {
    const looks::Person& person = Figure();
    area.Keep("portrait " + std::to_string(person.id), box,
              [&](engine::PictureArea& inside) { looks::DrawPortrait(inside, box, &person); });
}
