#include "view/npc/npc_look.h"

#include "core/text/convert.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/population/race_def.h"
#include "things/item_thing.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr Color32 Skins[] = {{243, 211, 179}, {232, 194, 158}, {218, 175, 138}, {196, 150, 112}, {160, 116, 84}};
constexpr Color32 Cloths[] = {{143, 180, 216}, {223, 233, 242}, {154, 196, 154}, {201, 138, 138},
                              {216, 197, 138}, {168, 149, 200}, {106, 127, 149}, {190, 160, 130}};
constexpr Color32 Working{176, 150, 118};

std::string lower(std::string_view text) {
  std::string result(text);
  for (char& c : result) c = char(std::tolower(static_cast<unsigned char>(c)));
  return result;
}

std::optional<Color32> clothColor(Npc& npc, g_emEquipType type) {
  ItemThing* worn = npc.Equip ? npc.Equip->GetEquip(type) : nullptr;
  if (!worn) return {};
  auto stuff = worn->StuffDef && worn->StuffDef->Item ? worn->StuffDef->Item->BeMaterial.get() : nullptr;
  Color color = stuff ? stuff->get_ColorWhenBeMain() : worn->def->get_Color();
  return color == Color(1, 1, 1, 1) ? std::optional<Color32>() : Color32(color);
}

// Hair turns grey late in life.
Color32 hairColor(Npc& npc) {
  float most = std::max(npc.get_MaxAge(), 1.f);
  float old = std::clamp((npc.get_Age() / most - 0.6f) / 0.3f, 0.f, 1.f);
  return lerp(Color32{42, 38, 48}, Color32{206, 206, 212}, old);
}

Figure personOf(Npc& npc) {
  PersonLook look;
  auto pick = [&](int salt, int count) {
    return int((uint32_t(npc.ID + npc.Seed) * 2654435761u >> salt) % uint32_t(count));
  };
  bool female = npc.GetLogicSex() == g_emNpcSex::Female;
  look.skin = Skins[std::clamp(npc.BodyColor, 0, 4)];
  look.hair = hairColor(npc);
  look.hairStyle = 1 + std::abs(npc.HairID + (female ? 1 : 0)) % 8;
  look.beard = !female && (npc.HuziID > 0 || npc.get_Age() > 50);
  Color32 own = npc.Rank == g_emNpcRank::Worker ? Working : Cloths[pick(8, 8)];
  look.clothes = clothColor(npc, g_emEquipType::Clothes).value_or(own);
  look.trousers = clothColor(npc, g_emEquipType::Trousers).value_or(look.clothes);
  look.clothesTrim = look.trousersTrim = lerp(look.clothes, Color{1, 1, 1, 1}, 0.7f);
  return Figure::person(look);
}

}  // namespace

Figure figureOf(Npc& npc) {
  RaceDef* race = npc.get_Race();
  std::string kind = race ? lower(race->Mod.sv()) : "human";
  bool animal = Pictures::exists("animal/" + kind + "_body_s") || (race && !npc.get_IsSmartRace());
  Figure figure = animal ? Figure::animal(kind) : personOf(npc);
  if (npc.get_IsPuppet()) figure.tint = {190, 160, 120, 255};
  if (npc.get_IsZombie()) figure.tint = {150, 180, 150, 255};
  return figure;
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

}  // namespace Tolvaran
