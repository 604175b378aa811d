/*
 * Turns the state of an NPC into a figure that can be drawn. figureOf() takes a mod's flat model
 * if there is one, else builds a person or an animal, and tints the result. For people, personOf()
 * first collects skin, hair, head and clothes in a PersonLook, and changes single parts once the
 * figure stands: cuts, marks of the race, lost limbs. The functions for tools and wear() serve
 * what is carried, and dressedIn() shows clothes without an NPC. Nothing is kept here, so a change
 * shows when the figure is built again.
 */
#include "view/npc/npc_look.h"

#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/unicode.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/npc_race_type.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"
#include "game/game_ult.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_rank.h"
#include "npc/enums/npc_sex.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/population/face.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "npc/population/reincarnate_data.h"
#include "things/item_thing.h"
#include "things/spirits/tong_ling_mgr.h"
#include "things/thing_mgr.h"
#include "view/mods/flat_model.h"
#include "view/npc/portrait_parts.h"
#include "view/things/item_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// Build and sex multiply: a big woman gets 1.2 * 1.04 * 0.95, about 1.19.
float statureOf(Npc& npc) {
  constexpr float Usual = 1.2f, ShorterLadies = 0.95f;
  const float built = npc.BodyType == g_emNpcBodyType::Big      ? 1.04f
                      : npc.BodyType == g_emNpcBodyType::Strong ? 1.02f
                                                                : 1;
  return Usual * built * (npc.get_Sex() == g_emNpcSex::Female ? ShorterLadies : 1);
}

constexpr Color32 Skins[] = {{240, 196, 156}, {252, 226, 204}, {202, 146, 104}, {206, 164, 116}, {176, 160, 148}};
// The cloth and its edges. Whatever isn't made of a known material has the colours of cloth.
std::pair<Color32, Color32> colorsOf(const ThingDef* material, g_emNpcSex sex, int model) {
  auto stuff = materialOf(material);
  // The list has to hold at least two colours, first the cloth and then its edge.
  List<Color> colors = ThingMgr::Instance->GetClothesColor(stuff ? stuff->ClothesColorID : 1, sex, model);
  return {colors[0], colors[1]};
}

// An alpha of 0 marks cloth that isn't there. It has to be replaced after the garments have set
// their colours, or the gap would stay transparent.
void showThroughCloth(PersonLook& look, Color32 below) {
  for (Color32* cloth : {&look.clothes, &look.clothesTrim, &look.trousers, &look.trousersTrim})
    if (cloth->a == 0) *cloth = below;
}

// Hair turns grey late in life.
Color32 hairColor(Npc& npc, int way) {
  constexpr Color32 Young[] = {{58, 52, 67},    {158, 106, 66}, {146, 62, 48}, {52, 72, 122},
                               {206, 164, 100}, {126, 70, 116}, {62, 112, 98}, {112, 132, 156}};
  static_assert(std::size(Young) == Tolvaran::Face::HairWays);
  float most = std::max(npc.get_MaxAge(), 1.f);
  // Greying starts at 60% of the greatest age and is complete at 90%: of 100 years, 75 give one
  // half. The lower limit of 1 above avoids a division by zero.
  float old = std::clamp((npc.get_Age() / most - 0.6f) / 0.3f, 0.f, 1.f);
  if (npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_WHITEHAIR)) old = 1;
  return lerp(Young[way], Color32{254, 254, 255}, old);
}

// The same style as on the portrait; 0 is none. The ladies' follow the men's. Under a hat the hair is loose.
constexpr int LooseMan = 6, LooseLady = 16;
int hairStyle(int ofPortrait, bool female) {
  constexpr int Men = 11, Ladies = 5, BaldMan = 8, BaldLady = 6;
  if (ofPortrait < 1 || ofPortrait == (female ? BaldLady : BaldMan)) return 0;
  // Men have the styles 1 to 11 and ladies 12 to 16, and higher numbers of the portrait wrap
  // around: 7 gives a lady 13, and 12 gives a man 1.
  return female ? Men + (ofPortrait - 1) % Ladies + 1 : (ofPortrait - 1) % Men + 1;
}

// How his race differs from humans, if he is of one that does.
RaceSpecialModDef* specialLookOf(Npc& npc) {
  return NpcMgr::Instance ? NpcMgr::Instance->GetRaceSpecialModDef(npc.RaceDefName, npc.get_Sex()) : nullptr;
}

// People who were once a plant, an item or a building have hair that shows it.
std::string hairOfThing(Npc& npc) {
  // The thing may be gone by now; then the text is empty, and personOf() gives ordinary hair.
  Thing* origin = npc.ThingToHuman ? ThingMgr::Instance->FindThingByID(npc.ThingToHuman->thingid) : nullptr;
  return origin ? lowerCase(PortraitParts::hairOfThing(origin->def, origin->ThingType).sv()) : std::string();
}

// With an animal's head its size follows the body, which a human's doesn't.
float headSizeOf(Npc& npc) {
  float size = npc.BodyType == g_emNpcBodyType::Big ? 1 : npc.BodyType == g_emNpcBodyType::Strong ? 0.95f : 0.85f;
  return npc.get_Sex() == g_emNpcSex::Female ? size * 0.95f : size;
}

// Parts of the animal: "wolf_ears" on the head, "wolf_tail" behind the body.
void addMark(Figure& person, const std::string& mark, bool onHead) {
  const std::string picture = "npc/" + lowerCase(mark);
  if (!Pictures::exists(picture + "_f")) return;
  // The mark moves with the bone of the head or the clothes, so the figure must already have that
  // part.
  const int bone = std::ranges::find(person.parts(), onHead ? "head" : "clothes", &FigurePart::slot)->bone;
  using Views = std::array<FigurePart::View, 3>;
  // The numbers are the drawing orders in the three views: ears stay at 67, while the tail lies
  // low at 4 except in the second view, where 58 lifts it.
  person.set({onHead ? "ears" : "tail", picture, bone, onHead ? Views{{{67}, {67}, {67}}} : Views{{{4}, {58}, {4}}}});
}

// Lost limbs are missing; a wooden leg stands for a leg.
void showLosses(Figure& person, const NpcBodyData& body) {
  auto take = [&](std::initializer_list<const char*> slots) {
    for (const char* slot : slots) person.remove(slot);
  };
  if (body.PartIsBroken("LeftMetacarpal")) take({"Lhands"});
  if (body.PartIsBroken("RightMetacarpal")) take({"Rhands"});
  // A lost forearm takes the hand with it, whether or not the hand counts as broken itself.
  if (body.PartIsBroken("LeftRadiusAndUlna")) take({"Lhands", "Larms", "Larms trim"});
  if (body.PartIsBroken("RightRadiusAndUlna")) take({"Rhands", "Rarms", "Rarms trim"});
  for (auto [part, slot] : {std::pair{"LeftTibia", "Llegs"}, {"RightTibia", "Rlegs"}}) {
    if (!body.PartIsBroken(part)) continue;
    auto leg = std::ranges::find(person.parts(), slot, &FigurePart::slot);
    if (leg == person.parts().end()) continue;
    // The copy keeps the leg's slot, bone and places, so the wood moves just as the leg did.
    FigurePart wooden = *leg;
    wooden.picture = "npc/pegleg";
    auto trousers = std::ranges::find(person.parts(), "trousers", &FigurePart::slot);
    // The ending "_bare" comes from cutOf() by way of wearCuts(), so losses have to be shown after
    // the cuts.
    if (trousers != person.parts().end() && trousers->picture.ends_with("_bare"))  // no robe hides the leg
      for (FigurePart::View& view : wooden.views) view.order += 25;
    // White leaves the picture its own colours; otherwise the wood would take on those of the leg.
    wooden.color = {255, 255, 255, 255};
    person.set(wooden);
    // With two wooden legs the right one counts, as it comes last.
    person.lame = std::string_view(slot) == "Llegs" ? BodySide::Left : BodySide::Right;
  }
}

std::string cutNamed(int model) {
  constexpr int Cuts = 10;
  // Models outside 1 to 10 have no pictures of their own and give an empty text, which leaves the
  // usual cut.
  return model > 0 && model <= Cuts ? "_cut" + std::to_string(model) : std::string();
}

void wearCuts(Figure& person, const std::string& clothes, const std::string& trousers) {
  // Goes through a copy, because set() changes the figure's own list.
  for (FigurePart part : std::vector(person.parts()))
    for (auto& [cloth, cut] : {std::pair{"npc/torso", clothes}, {"npc/sleeve", clothes}, {"npc/skirt", trousers}})
      if (!cut.empty() && part.picture.starts_with(cloth)) {
        // The cut goes right behind the name of the cloth, and what follows stays: "npc/torso"
        // becomes "npc/torso_cut3".
        part.picture.insert(std::strlen(cloth), cut);
        person.set(part);
      }
}

int modelOf(Npc& npc, ItemThing* garment) {
  EquipData* equip = garment && garment->def->Item ? garment->def->Item->Equip.get() : nullptr;
  return equip ? ThingMgr::Instance->GetClothesModIndex(equip->ModelID, npc.get_Sex()) : 0;
}

// Whoever lacks a garment shows his skin there, and what is worn below; the young wear a whole white robe.
void dress(Npc& npc, PersonLook& look) {
  constexpr Color32 Underclothes{240, 236, 226};
  // Decides what shows through gaps: skin on grown-ups, white cloth on the young. Garments that
  // are worn overwrite the colours set here.
  const Color32 below = NpcRelation::isGrownUp(npc) ? look.skin : Underclothes;
  look.trousers = look.clothes = Underclothes;
  look.trousersTrim = look.clothesTrim = below;
  if (ItemThing* worn = npc.GetEquip(g_emEquipType::Clothes))
    std::tie(look.clothes, look.clothesTrim) = colorsOf(worn->StuffDef, npc.get_Sex(), modelOf(npc, worn));
  if (ItemThing* worn = npc.GetEquip(g_emEquipType::Trousers))
    std::tie(look.trousers, look.trousersTrim) = colorsOf(worn->StuffDef, npc.get_Sex(), modelOf(npc, worn));
  showThroughCloth(look, below);
  ItemThing* cape = npc.GetEquip(g_emEquipType::Cape);
  if (CapeData* data = cape ? cape->GetCapeData() : nullptr) {
    auto stuff = materialOf(cape->StuffDef);
    // The cape's own colour comes first, then that of its material, and last that of its
    // definition.
    look.cape = !data->ColorR.empty() ? GameUlt::HtmlString2Color(data->ColorR)
                : stuff               ? stuff->get_ColorWhenBeMain()
                                      : cape->def->get_Color();
    if (!data->ColorG.empty()) look.capeTrim = GameUlt::HtmlString2Color(data->ColorG);
  }
}

std::string cutOf(Npc& npc, g_emEquipType type) {
  ItemThing* worn = npc.GetEquip(type);
  // Three cases: a garment gives its cut, a grown-up without one is bare, and a young person
  // without one keeps the usual cut, which serves as the white robe.
  return worn ? cutNamed(modelOf(npc, worn)) : NpcRelation::isGrownUp(npc) ? "_bare" : "";
}

Figure personOf(Npc& npc) {
  PersonLook look;
  const bool female = npc.get_Sex() == g_emNpcSex::Female;
  RaceSpecialModDef* special = specialLookOf(npc);
  const bool beastly = special && !npc.get_LikeHuman();
  look.skin = Skins[std::clamp(npc.get_ViewBodyColor(), 0, 4)];
  // The race's list may be shorter or longer than the five usual skins, so the index is limited by
  // its own length.
  if (beastly && !special->SkinColor.empty())
    look.skin = GameUlt::HtmlString2Color(
        special->SkinColor[std::clamp(npc.get_ViewBodyColor(), 0, special->SkinColor.Count() - 1)]);
  look.hairOfItsOwn = hairOfThing(npc);
  const int way = look.hairOfItsOwn.empty() ? Tolvaran::Face::hairWayOf(npc) : 0;
  if (female) look.hairWay = way;
  look.hair = hairColor(npc, way);
  look.hairStyle = hairStyle(npc.get_ViewHairID(), female);
  if (!female && !beastly) look.beard = std::clamp(npc.HuziID, 0, 6);
  if (female) look.head = "head_lady";
  dress(npc, look);
  if (ItemThing* hat = npc.GetEquip(g_emEquipType::Hat))
    if (Str own = hat->GetEquptMod();
        Pictures::exists(LooseAssets::namesAFile(own.sv()) ? own.str() : "npc/" + own.str() + "_f"))
      look.hat = own.str();
  if (npc.IsSleeping) look.hat.clear();
  if (beastly) {
    look.hairStyle = 0;
    const std::string own = lowerCase(formatText(special->HeadName.sv(), special->ModelName));
    if (special->ReplaceHead > 0 && Pictures::exists("npc/" + own + "_f")) look.head = own;
    // Ornaments of such races are shown in place of a hat, so a real hat keeps them away.
    if (int ornament = npc.get_ViewHairID(); special->NoHair == 0 && ornament >= 1 && ornament <= 6 && look.hat.empty())
      look.hat = "monster_hair" + std::to_string(ornament);
  }

  // Comes after the hat and the race are settled: sleepers have lost their hat by now, and beastly
  // heads have style 0, which must not turn into loose hair.
  if (!look.hat.empty() && look.hairStyle > 0) look.hairStyle = female ? LooseLady : LooseMan;
  Figure figure = Figure::person(look);
  figure.scale = statureOf(npc);
  figure.girth = npc.BodyType == g_emNpcBodyType::Big ? 1.25f : npc.BodyType == g_emNpcBodyType::Strong ? 1.1f : 1;
  if (beastly) figure.headSize = headSizeOf(npc);
  wearCuts(figure, cutOf(npc, g_emEquipType::Clothes), cutOf(npc, g_emEquipType::Trousers));
  if (beastly && (special->Tail > 0 || special->Back > 0)) addMark(figure, special->ModelName.str() + "_tail", false);
  if (special && !beastly && !special->FeatureMod.empty())
    addMark(figure, special->FeatureMod.str(), special->FeatureBip == "Bip001 Head");
  figure.leftHanded = npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_LEFTHANDED);
  // Set before the losses are shown, so that a wooden leg decides on which side he limps.
  if (npc.HasSpecialFlag(g_emNpcSpecailFlag::FLAG_LAME)) figure.lame = BodySide::Right;
  if (NpcBodyData* body = npc.get_BodyData()) showLosses(figure, *body);
  return figure;
}

// A spirit beast shows how it was fed and trained: stout, brawny, dark when it has turned evil.
float traitOf(Npc& beast, const char* trait) {
  // Without this record a trait counts as 0, which leaves girth and tint unchanged.
  if (!beast.LsInfo) return 0;
  Str shape;
  float amount;
  Npc::NpcLsPValue2ViewPropertyValue(trait, beast.LsInfo->get(trait, &beast), shape, amount);
  return amount;
}

Figure animalOf(Npc& npc, const std::string& kind) {
  Figure figure = Figure::animal(kind);
  // Both traits add up: 0.5 for "Fat" and 1 for "Stronger" give 1 + 0.125 + 0.15 = 1.275.
  figure.girth = 1 + 0.25f * traitOf(npc, "Fat") + 0.15f * traitOf(npc, "Stronger");
  return figure;
}

Str modelPathOf(Npc& npc) {
  // The most particular model wins: his own, then that of the person he was reborn as, then that
  // of his race, and "human" if he has none.
  if (Str own = npc.GetNpcModPath(); !own.empty()) return own;
  auto person =
      npc.Reaincarnate > 0 ? NpcMgr::Instance->GetReincarnateDataByID(npc.Reaincarnate, npc.IsPrefabNpc) : nullptr;
  return person && !person->Mod.empty() ? person->Mod
         : npc.get_Race()               ? npc.get_Race()->GetMod(npc.get_Sex())
                                        : Str("human");
}

std::string kindOf(Npc& npc) { return lowerCase(modelPathOf(npc).sv()); }

}  // namespace

std::shared_ptr<const FlatModel> flatModelOf(Npc& npc) { return FlatModel::find(modelPathOf(npc)); }

bool isPerson(Npc& npc) {
  if (flatModelOf(npc)) return false;
  const bool likePeople = !npc.get_Race() || npc.get_IsSmartRace() || npc.get_RaceType() == g_emNpcRaceType::Puppet;
  // Even a race that counts as people is drawn as an animal if there is a picture of such a body
  // for its model.
  return likePeople && !Pictures::exists("animal/" + kindOf(npc) + "_body_s");
}

Figure figureOf(Npc& npc) {
  auto flat = flatModelOf(npc);
  Figure figure = flat ? flat->figure() : isPerson(npc) ? personOf(npc) : animalOf(npc, kindOf(npc));
  figure.tint = tintOf(npc);
  return figure;
}

Color tintOf(Npc& npc) {
  // The order matters: a zombie keeps its green even if it counts as a corpse.
  if (npc.get_IsZombie()) return {0.6f, 0.7f, 0.6f};
  if (npc.IsCorpse) return {0.72f, 0.72f, 0.78f};
  // Puppets take the colour of their material unless their race keeps its own. For others only a
  // positive "Justice" darkens: at 0 or below the tint is white, at 1 it is the full second
  // colour.
  if (!npc.get_IsPuppet() || (npc.get_Race() && npc.get_Race()->KeepModColor > 0))
    return lerp(Color{1, 1, 1}, Color{0.72f, 0.54f, 0.6f}, std::max(traitOf(npc, "Justice"), 0.f));
  auto stuff = materialOf(npc.StuffDef);
  return stuff ? stuff->get_ColorWhenBeMain() : Color{1, 1, 1};
}

Color32 colorOfSide(Npc& npc) {
  // Hostility is tested first, so hostile people are red as well and don't get the blue of their
  // kind.
  if (npc.get_IsEnemyThing()) return {255, 90, 99};
  if (npc.get_IsSmartRace()) return npc.get_IsDisciple() ? Color32{130, 144, 255} : Color32{142, 210, 255};
  return npc.get_IsEliteEnemy() ? Color32{255, 233, 92} : Color32{70, 255, 147};
}

Figure dressedIn(int model, g_emNpcSex sex, PersonLook look) {
  const int cut = ThingMgr::Instance->GetClothesModIndex(model, sex);
  // No material is given, so the colours are those of cloth, and the trousers get the same as the
  // clothes.
  std::tie(look.clothes, look.clothesTrim) = colorsOf(nullptr, sex, cut);
  std::tie(look.trousers, look.trousersTrim) = std::tie(look.clothes, look.clothesTrim);
  // There is no age to ask for here, so gaps show skin.
  showThroughCloth(look, look.skin);
  Figure figure = Figure::person(look);
  wearCuts(figure, cutNamed(cut), cutNamed(cut));
  return figure;
}

void wear(Figure& person, const Worn& worn) {
  constexpr int Spine = 1;
  person.eyes = worn.eyesClosed ? Figure::Eyes::Shut : Figure::Eyes::Blinking;
  FigurePart back{"back",
                  toolPicture(worn.onBack),
                  Spine,
                  {{{1, false, {0.17f, 0.5f}}, {70, false, {-0.12f, 0.42f}}, {1, true, {-0.17f, 0.45f}}}}};
  FigurePart second{"second on back",
                    back.picture,
                    Spine,
                    {{{1, true, {-0.17f, 0.5f}}, {70, true, {0.12f, 0.42f}}, {2, true, {-0.12f, 0.47f}}}}};
  back.color = second.color = worn.color;
  FigurePart quilt{"quilt", "npc/quilt", -1, {{{58}, {58}, {58}}}};
  const bool any = !worn.onBack.empty();
  // Parts that are no longer worn are removed, so the same figure can be passed again after each
  // change. A pair counts only if there is something on the back.
  for (auto& [part, on] : {std::pair{back, any}, {second, any && worn.pair}, {quilt, worn.quilt}})
    on ? person.set(part) : person.remove(part.slot);
}

std::string toolOf(ItemThing& weapon) {
  constexpr const char* byKind[] = {"", "sword", "spear", "weapon_huan1", "bow", "hammer"};
  if (weapon.IsNormalWeapon) return {};
  // The model's own picture comes first, then a word in the name, and last the kind of weapon,
  // which is limited to the six entries of the list.
  std::string own = toolOfModel(weapon.GetEquptMod());
  if (own.empty()) own = toolFor(weapon.def->Name);
  EquipData* equip = weapon.def->Item ? weapon.def->Item->Equip.get() : nullptr;
  return own.empty() && equip ? byKind[std::clamp(int(equip->WeaponKind), 0, 5)] : own;
}

Color32 colorOfTool(ItemThing& weapon) {
  // An alpha of 0 means that the weapon has no colour of its own; then white leaves the picture as
  // it is.
  return weapon.GetEquptColor().a > 0 ? Color32(ItemView::colorOf(weapon)) : Color32{255, 255, 255, 255};
}

std::string toolFor(std::string_view name) {
  static constexpr std::pair<const char*, const char*> known[] = {
      {"pick", "pick"},   {"axe", "axe"},     {"sickle", "hoe"}, {"hoe", "hoe"},     {"hammer", "hammer"},
      {"spear", "spear"}, {"bow", "bow"},     {"fan", "fan"},    {"broom", "broom"}, {"brush", "brush"},
      {"rod", "rod"},     {"staff", "staff"}, {"sword", "sword"}};
  std::string text = lowerCase(name);
  // The first word found wins, so the order of the list counts: "pickaxe" gives "pick" and not
  // "axe".
  for (auto& [part, tool] : known)
    if (text.find(part) != text.npos) return tool;
  return {};
}

std::string toolOfModel(const Str& path) {
  if (LooseAssets::namesAFile(path.sv())) return Pictures::exists(path.sv()) ? path.str() : std::string();
  // Keeps what follows the last slash; without one, rfind() gives npos, which wraps to 0 when 1 is
  // added, and the whole path is the name.
  std::string name = lowerCase(path.sv().substr(path.sv().rfind('/') + 1));
  return !name.empty() && Pictures::exists("npc/tool_" + name) ? name : std::string();
}

}  // namespace Tolvaran
