#include "looks/Data.h"

#include <map>
#include <stdexcept>

#include "engine/Look.h"

namespace looks {
namespace {

template <class T>
struct Named {
    std::string_view name;
    T value;
};

constexpr Named<Hair> hairs[] = {
    {"short", Hair::Short},       {"parted", Hair::Parted},     {"spiky", Hair::Spiky},   {"combed", Hair::Combed},
    {"long", Hair::Long},         {"bob", Hair::Bob},           {"braids", Hair::Braids}, {"curls", Hair::Curls},
    {"ponytail", Hair::Ponytail}, {"straight", Hair::Straight}, {"bald", Hair::Bald}};
constexpr Named<Eyes> eyes[] = {
    {"calm", Eyes::Calm},   {"bright", Eyes::Bright}, {"keen", Eyes::Keen},     {"soft", Eyes::Soft},
    {"round", Eyes::Round}, {"narrow", Eyes::Narrow}, {"sleepy", Eyes::Sleepy}, {"sly", Eyes::Sly},
    {"bold", Eyes::Bold},   {"merry", Eyes::Merry}};
constexpr Named<Hat> hats[] = {{"none", Hat::None},   {"felt", Hat::Felt},           {"helm", Hat::Helm},
                               {"hood", Hat::Hood},   {"cook", Hat::Cook},           {"band", Hat::Band},
                               {"mitre", Hat::Mitre}, {"feathered", Hat::Feathered}, {"pointed", Hat::Pointed}};
constexpr Named<Clothes> clothes[] = {
    {"tunic", Clothes::Tunic},
    {"robe", Clothes::Robe},
    {"armour", Clothes::Armour},
    {"apron", Clothes::Apron},
    {"dress", Clothes::Dress}};
constexpr Named<Build> builds[] = {
    {"usual", Build::Usual},   {"slim", Build::Slim}, {"sturdy", Build::Sturdy}, {"stout", Build::Stout},
    {"strong", Build::Strong}, {"old", Build::Old},   {"child", Build::Child}};
constexpr Named<Beard> beards[] = {
    {"none", Beard::None}, {"full", Beard::Full}, {"moustache", Beard::Moustache}, {"goatee", Beard::Goatee}};
constexpr Named<Tool> tools[] = {
    {"sword", Tool::Sword},   {"greatsword", Tool::Greatsword},
    {"spear", Tool::Spear},   {"axe", Tool::Axe},
    {"bow", Tool::Bow},       {"wand", Tool::Wand},
    {"shield", Tool::Shield}, {"ladle", Tool::Ladle},
    {"hammer", Tool::Hammer}, {"book", Tool::Book},
    {"mug", Tool::Mug},       {"arrow", Tool::Arrow}};
constexpr Named<Magic> magics[] = {
    {"fire", Magic::Fire},
    {"ice", Magic::Ice},
    {"storm", Magic::Storm},
    {"dragon", Magic::Dragon},
    {"light", Magic::Light}};
constexpr Named<Form> forms[] = {
    {"plain", Form::Plain},
    {"curved", Form::Curved},
    {"broad", Form::Broad},
    {"wavy", Form::Wavy},
    {"fanged", Form::Fanged}};
constexpr Named<Species> species[] = {
    {"slime", Species::Slime}, {"wolf", Species::Wolf},     {"goblin", Species::Goblin},
    {"vine", Species::Vine},   {"wyvern", Species::Wyvern}, {"barrel", Species::Barrel}};

/// False when the data don't name it.
template <class T, std::size_t Count>
bool Take(const engine::Look& look, std::string_view key, const Named<T> (&known)[Count], T& value) {
    const std::string name = look.TextOf(key);
    if (name.empty()) return false;
    for (const auto& one : known)
        if (one.name == name) {
            value = one.value;
            return true;
        }
    throw std::runtime_error("nobody can draw the " + std::string(key) + " \"" + name + "\"");
}

}  // namespace

Held HeldOf(const engine::Look& look, std::string_view key) {
    Held held;
    Take(look, key, tools, held.tool);
    Take(look, "form", forms, held.form);
    Take(look, "magic", magics, held.magic);
    held.metal = look.ColorOf("metal", held.metal);
    held.grip = look.ColorOf("grip", held.grip);
    held.guard = look.ColorOf("guard", held.guard);
    return held;
}

void Dress(Person& person, const engine::Look& look) {
    Take(look, "hair", hairs, person.hair);
    person.hasFace |= Take(look, "eyes", eyes, person.eyes);
    Take(look, "hat", hats, person.hat);
    Take(look, "clothes", clothes, person.clothes);
    if (const std::string gender = look.TextOf("gender"); !gender.empty()) person.isFemale = gender == "female";
    Take(look, "build", builds, person.build);
    Take(look, "beard", beards, person.beard);
    person.hasPointedEars |= look.TextOf("ears") == "pointed";
    for (const auto& [key, color] :
         {std::pair("skin", &person.skin), std::pair("hairColor", &person.hairColor),
          std::pair("eyeColor", &person.eyeColor), std::pair("hatColor", &person.hatColor),
          std::pair("cloth", &person.cloth), std::pair("trim", &person.trim), std::pair("trousers", &person.trousers)})
        *color = look.ColorOf(key, *color);
    if (const Held held = HeldOf(look); held.tool != Tool::None) person.right = held;
    if (const Held held = HeldOf(look, "leftTool"); held.tool != Tool::None) person.left = held;
}

const Monster& MonsterOf(const engine::Look& look) {
    static std::map<const engine::Look*, Monster> read;
    const auto [known, isNew] = read.try_emplace(&look);
    Monster& monster = known->second;
    if (!isNew) return monster;
    Take(look, "species", species, monster.species);
    monster.color = look.ColorOf("color", monster.color);
    monster.belly = look.ColorOf("belly", monster.belly);
    monster.wearsCrown = look.TextOf("wears") == "crown";
    monster.wearsBow = look.TextOf("wears") == "bow";
    monster.right = HeldOf(look);
    monster.left = HeldOf(look, "leftTool");
    return monster;
}

}  // namespace looks
