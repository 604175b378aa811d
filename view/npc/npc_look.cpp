#include "view/npc/npc_look.h"

#include <span>

#include "core/text/convert.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "npc/enums/equip_type.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_specail_flag.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/race_def.h"
#include "things/item_thing.h"
#include "view/mods/flat_model.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr Color32 Skins[] = {{243, 211, 179}, {232, 194, 158}, {218, 175, 138}, {196, 150, 112}, {160, 116, 84}};
constexpr Color32 Cloths[] = {{143, 180, 216}, {223, 233, 242}, {154, 196, 154}, {201, 138, 138},
                              {216, 197, 138}, {168, 149, 200}, {106, 127, 149}, {190, 160, 130}};
constexpr Color32 WorkCloths[] = {{190, 160, 120}, {118, 146, 176}, {176, 112, 92},  {128, 158, 122},
                                  {206, 188, 140}, {140, 126, 160}, {104, 140, 144}, {200, 150, 150}};

std::string lower(std::string_view text) {
  std::string result(text);
  for (char& c : result) c = char(std::tolower(static_cast<unsigned char>(c)));
  return result;
}

std::optional<Color32> clothColor(Npc& npc, g_emEquipType type) {
  ItemThing* worn = npc.Equip ? npc.Equip->GetEquip(type) : nullptr;
  if (!worn) return {};
  auto stuff = materialOf(worn->StuffDef);
  Color color = stuff ? stuff->get_ColorWhenBeMain() : worn->def->get_Color();
  return color == Color(1, 1, 1, 1) ? std::optional<Color32>() : Color32(color);
}

int cutOf(Npc& npc, g_emEquipType type) {
  ItemThing* worn = npc.Equip ? npc.Equip->GetEquip(type) : nullptr;
  EquipData* equip = worn && worn->def->Item ? worn->def->Item->Equip.get() : nullptr;
  return equip ? equip->ModelID : 0;
}

// Hair turns grey late in life.
Color32 hairColor(Npc& npc) {
  float most = std::max(npc.get_MaxAge(), 1.f);
  float old = std::clamp((npc.get_Age() / most - 0.6f) / 0.3f, 0.f, 1.f);
  if (npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_WHITEHAIR)) old = 1;
  return lerp(Color32{42, 38, 48}, Color32{206, 206, 212}, old);
}

// A half-demon keeps the ears and the tail, or the like, of the animal that it was.
void addAnimalMarks(Figure& person, const std::string& animal) {
  auto add = [&](const std::string& mark, const char* beside, std::array<FigurePart::View, 3> views) {
    std::string picture = "npc/" + animal + "_" + mark;
    if (!Pictures::exists(picture + "_f")) return;
    int bone = std::ranges::find(person.parts(), beside, &FigurePart::slot)->bone;
    person.set({mark, picture, bone, views});
  };
  add("ears", "head", {{{67}, {67}, {67}}});
  add("tail", "clothes", {{{3}, {58}, {3}}});
}

// The figure's style that comes closest to the portrait's; 0 is none.
int hairStyle(int ofPortrait, bool female) {
  constexpr int Men[] = {1, 2, 1, 7, 6, 8, 6, 3, 0, 2, 7, 6}, Women[] = {5, 3, 2, 8, 3, 5, 0};
  auto styles = female ? std::span<const int>(Women) : Men;
  return styles[size_t(std::abs(ofPortrait)) % styles.size()];
}

Figure personOf(Npc& npc) {
  PersonLook look;
  auto pick = [&](int salt, int count) {
    return int((uint32_t(npc.Seed ? npc.Seed : npc.ID) * 2654435761u >> salt) % uint32_t(count));
  };
  bool female = npc.GetLogicSex() == g_emNpcSex::Female;
  look.skin = Skins[std::clamp(npc.BodyColor, 0, 4)];
  look.hair = hairColor(npc);
  look.hairStyle = hairStyle(npc.HairID, female);
  look.beard = !female && (npc.HuziID > 0 || npc.get_Age() > 50);
  Color32 own = (npc.Rank == g_emNpcRank::Worker ? WorkCloths : Cloths)[pick(8, 8)];
  look.clothes = clothColor(npc, g_emEquipType::Clothes).value_or(own);
  look.trousers = clothColor(npc, g_emEquipType::Trousers).value_or(look.clothes);
  look.clothesTrim = look.trousersTrim = lerp(look.clothes, Color{1, 1, 1, 1}, 0.7f);
  if (npc.Rank == g_emNpcRank::Worker && !female && pick(16, 4) == 0) look.hat = "strawhat";
  if (ItemThing* hat = npc.GetEquip(g_emEquipType::Hat))
    if (Str own = hat->GetEquptMod(); Pictures::exists("npc/" + own + "_f")) look.hat = own.str();
  Figure figure = Figure::person(look);
  figure.girth = npc.BodyType == g_emNpcBodyType::Big ? 1.2f : npc.BodyType == g_emNpcBodyType::Strong ? 1.1f : 1;
  wearCuts(figure, cutOf(npc, g_emEquipType::Clothes), cutOf(npc, g_emEquipType::Trousers));
  if (npc.AnimalHumanFrom && !npc.get_LikeHuman()) addAnimalMarks(figure, lower(npc.AnimalHumanFrom->FromRace.sv()));
  return figure;
}

// A spirit beast shows how it was fed and trained: stout, brawny, dark when it has turned evil.
float traitOf(Npc& beast, const char* trait) {
  if (!beast.LsInfo) return 0;
  Str shape;
  float amount;
  Npc::NpcLsPValue2ViewPropertyValue(trait, beast.LsInfo->get(trait, &beast), shape, amount);
  return amount;
}

Figure animalOf(Npc& npc, const std::string& kind) {
  Figure figure = Figure::animal(kind);
  figure.girth = 1 + 0.25f * traitOf(npc, "Fat") + 0.15f * traitOf(npc, "Stronger");
  return figure;
}

Str modelPathOf(Npc& npc) {
  Str own = npc.GetNpcModPath();
  return !own.empty() ? own : npc.get_Race() ? npc.get_Race()->GetMod(npc.get_Sex()) : Str("human");
}

std::string kindOf(Npc& npc) { return lower(modelPathOf(npc).sv()); }

}  // namespace

std::shared_ptr<const FlatModel> flatModelOf(Npc& npc) { return FlatModel::find(modelPathOf(npc)); }

bool isPerson(Npc& npc) {
  if (flatModelOf(npc)) return false;
  return !Pictures::exists("animal/" + kindOf(npc) + "_body_s") && (!npc.get_Race() || npc.get_IsSmartRace());
}

Figure figureOf(Npc& npc) {
  auto flat = flatModelOf(npc);
  Figure figure = flat ? flat->figure() : isPerson(npc) ? personOf(npc) : animalOf(npc, kindOf(npc));
  figure.tint = tintOf(npc);
  return figure;
}

Color tintOf(Npc& npc) {
  if (npc.get_IsZombie()) return {0.6f, 0.7f, 0.6f};
  if (npc.IsCorpse) return {0.72f, 0.72f, 0.78f};
  if (!npc.get_IsPuppet())
    return lerp(Color{1, 1, 1}, Color{0.72f, 0.54f, 0.6f}, std::max(traitOf(npc, "Justice"), 0.f));
  auto stuff = materialOf(npc.StuffDef);
  return stuff ? lerp(stuff->get_ColorWhenBeMain(), Color{1, 1, 1}, 0.4f) : Color{0.75f, 0.63f, 0.47f};
}

void wearCuts(Figure& person, int clothes, int trousers) {
  constexpr int Cuts = 10;
  for (FigurePart part : std::vector(person.parts()))
    for (auto [cloth, cut] : {std::pair{"npc/torso", clothes}, {"npc/sleeve", clothes}, {"npc/skirt", trousers}})
      if (cut > 0 && cut <= Cuts && part.picture.starts_with(cloth)) {
        part.picture.insert(std::strlen(cloth), "_cut" + std::to_string(cut));
        person.set(part);
      }
}

void wear(Figure& person, const Worn& worn) {
  auto head = std::ranges::find(person.parts(), "head", &FigurePart::slot);
  if (head == person.parts().end()) return;
  FigurePart lids{"lids", "npc/lids", head->bone, {{{61}, {-1}, {61}}}, head->color};
  constexpr int Spine = 1;
  FigurePart back{"back",
                  "npc/tool_" + worn.onBack,
                  Spine,
                  {{{1, false, {0.17f, 0.5f}}, {70, false, {-0.12f, 0.42f}}, {1, true, {-0.17f, 0.45f}}}}};
  FigurePart quilt{"quilt", "npc/quilt", -1, {{{58}, {58}, {58}}}};
  for (auto& [part, on] : {std::pair{lids, worn.eyesClosed}, {back, !worn.onBack.empty()}, {quilt, worn.quilt}})
    on ? person.set(part) : person.remove(part.slot);
}

std::string toolFor(std::string_view name) {
  static constexpr std::pair<const char*, const char*> known[] = {
      {"pick", "pick"},   {"axe", "axe"},     {"sickle", "hoe"}, {"hoe", "hoe"},     {"hammer", "hammer"},
      {"spear", "spear"}, {"bow", "bow"},     {"fan", "fan"},    {"broom", "broom"}, {"brush", "brush"},
      {"rod", "rod"},     {"staff", "staff"}, {"sword", "sword"}};
  std::string text = lower(name);
  for (auto& [part, tool] : known)
    if (text.find(part) != text.npos) return tool;
  return {};
}

std::string toolOfModel(const Str& path) {
  std::string name = lower(path.sv().substr(path.sv().rfind('/') + 1));
  return !name.empty() && Pictures::exists("npc/tool_" + name) ? name : std::string();
}

}  // namespace Tolvaran
