/*
 * Describes a portrait as a number for each part, and turns these numbers into the paths of
 * pictures. One `choose` takes them from an existing person and tells whether he is ugly; the
 * other draws lots from the sex, age and build in the data. Both replace basicpart, which `paths`
 * and `colorsOfClothes` read, so it must be filled before these are called. Human faces and beast
 * faces part ways at get_IsHumanFace() in choosing as well as in naming, and the same slot can
 * mean different things in the two. The lots depend on the order in which they are drawn.
 */
#include "view/npc/portrait_parts.h"

#include <map>
#include <span>

#include "core/text/format.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/thing_type.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/draw/pictures.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/npc_equip_data.h"
#include "npc/population/face.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using enum NpcRolepaintPart;

namespace {

constexpr const char* Folder = "res/Sprs/rolepainting/";
// Chosen by the Hair number of a beast face: 1 to 5 stand for these in order, so a new one can't
// simply be put in between.
constexpr const char* Ornaments[] = {"daoguan01", "douli01", "faji01", "shushengmao01", "touguan01"};

// The words are parts of picture names. A race that isn't listed here counts as human.
constexpr std::pair<const char*, const char*> RaceWords[] = {
    {"YGBear", "xiong"},  {"YGFrog", "wa"},    {"YGSnake", "she"},  {"YGCattle", "niu"},
    {"YGRabbit", "tu"},   {"YGCat", "mao"},    {"YGWolf", "lang"},  {"YGChicken", "ji"},
    {"YGTiger", "laohu"}, {"YGBoar", "yezhu"}, {"YGTurtle", "gui"}, {"YGVorrel", "vorrel"}};

// Ears and tails of the beast folk, by race and sex
constexpr std::array<const char*, 3> Features[] = {
    {"YGBear", "xiongnan01", "xiongnan01"}, {"YGFrog", "wanan01", "wanv01"},
    {"YGSnake", "shenan01", "shenv01"},     {"YGCattle", "niunan01", "niunv01"},
    {"YGRabbit", "tunan01", "tunv01"},      {"YGCat", "maonan01", "miaonv01"},
    {"YGWolf", "langnan01", "langnv01"},    {"YGChicken", "jinan01", "jilady01"},
    {"YGTiger", "laohunan01", "laohunv01"}, {"YGBoar", "yezhunan01", "yezhunv01"},
    {"YGVorrel", "vorrel01", "vorrel01"}};

// isUgly() looks parts up with at(), which throws for a part without an entry.
const std::map<NpcRolepaintPart, std::vector<int>> UglyParts = {
    {Body, {3}}, {LeftEye, {9, 3, 4}}, {RightEye, {9, 3, 4}}, {Mouth, {3}}, {Nose, {3, 4, 5}}, {Hair, {5, 6, 9}},
    {Ear, {2}}};

int normal(float middle, float spread, int least, int most) { return FaceLots::draw(middle, spread, least, most); }
bool chance(float rate) { return World::RandomRate(rate, World::RandomType::emNpcRolepaint); }

// The number of the picture for a lost eye, which differs by sex and between children and
// grown-ups.
int lostEyeOf(const FaceLots& face) { return face.male ? (face.child ? 8 : 3) : (face.child ? 10 : 8); }

// Boys have head 5 and girls 6, each one more at size 3. Grown-ups below size 2 share head 2; at
// size 2 a man has 3 and a woman 4.
int headOf(const FaceLots& face, g_emNpcBodyType body) {
  int size = int(body);
  if (face.child) return 5 + !face.male + (size == 3);
  return size < 2 ? 2 : size + (face.male ? 1 : 2);
}

void setEyes(NpcRolepaintPartData& data, const FaceLots& face, int left, int right, bool lostLeft, bool lostRight) {
  // With both eyes lost one picture serves for the pair: 9 is the number whose name carries no
  // side in humanParts().
  if (lostLeft && lostRight) {
    data.basicpart[LeftEye] = 0;
    data.basicpart[RightEye] = 9;
    return;
  }
  data.basicpart[LeftEye] = lostLeft ? lostEyeOf(face) : left;
  data.basicpart[RightEye] = lostRight ? lostEyeOf(face) : right;
}

// Healthy eyes get no entry at all, and animalParts() relies on that: a 0 here is a patch, not a
// missing value.
void setAnimalEyes(NpcRolepaintPartData& data, bool lostLeft, bool lostRight) {
  int lost = lostLeft && lostRight ? 1 : 0;  // 1 ruined, 0 under a patch
  if (lostLeft) data.basicpart[LeftEye] = lost;
  if (lostRight) data.basicpart[RightEye] = lost;
}

// Also sets inShirt and clothcolor on the way. Without clothes, or with clothes that have no equip
// data, the number is 0.
int clothesOf(Npc& npc, NpcRolepaintPartData& data) {
  ItemThing* worn = npc.GetEquip(g_emEquipType::Clothes);
  data.inShirt = !worn && NpcRelation::isGrownUp(npc);
  // Without a material the color that the data already had stays.
  if (auto stuff = materialOf(worn ? worn->StuffDef.get() : nullptr)) data.clothcolor = stuff->ClothesColorID;
  EquipData* equip = worn && worn->def->Item ? worn->def->Item->Equip.get() : nullptr;
  return equip ? ThingMgr::Instance->GetClothesModIndex(equip->ModelID, npc.get_Sex()) : 0;
}

}  // namespace

bool NpcRolepaintPartData::get_IsHumanFace() const {
  // likeHuman wins over the race: such a person has a human face, to which features() adds the
  // marks of his race.
  return likeHuman == 1 || PortraitParts::GetRaceStr(race) == "Human";
}

Str PortraitParts::hairOfThing(const ThingDef* def, g_emThingType type) {
  // The thing's own hair comes first, then one by its type. Other types get an empty name, for
  // which humanHair() draws no hair.
  if (def && !def->TonglingHair.empty()) return def->TonglingHair;
  return type == g_emThingType::Building ? "hairjianzhu"
         : type == g_emThingType::Plant  ? "hairzhiwu"
         : type == g_emThingType::Item   ? "hairwupin02"
                                         : "";
}

Str PortraitParts::GetRaceStr(const Str& race) {
  for (auto& [name, word] : RaceWords)
    if (race == name) return word;
  return "Human";
}

// These are words from GetRaceStr(), not races. marks() needs them to choose the damage that fits
// the head.
bool PortraitParts::headsDifferBySex(const Str& word) { return word == "tu" || word == "mao" || word == "vorrel"; }

static bool isUgly(NpcRolepaintPart part, int id) { return std::ranges::count(UglyParts.at(part), id) > 0; }

// Repeatable for the same person as far as Face and his own fields are; no lots are drawn in this
// function itself. The result tells whether any of his parts counts as ugly.
bool PortraitParts::choose(Npc& npc, NpcRolepaintPartData& data) {
  Face his = Face::of(npc);
  data.agelevel = his.ageLevel;
  data.basicpart = Dict<NpcRolepaintPart, int>::make();
  auto& part = data.basicpart;
  part[Body] = int(npc.BodyType);
  part[Cloth] = clothesOf(npc, data);
  // Without body data nothing is lost. With it, an eye is lost if its part is missing or has no
  // integrity left.
  auto lost = [body = npc.get_BodyData()](const char* name) {
    NpcBodyPart* eye = body ? body->GetPart(name) : nullptr;
    return body && (!eye || eye->Integrity <= 0);
  };
  bool lostLeft = lost("LeftEye"), lostRight = lost("RightEye");
  if (!data.get_IsHumanFace()) {
    part[Head] = 1;
    setAnimalEyes(data, lostLeft, lostRight);
    // For beast faces this slot holds an ornament or flower, not a hairstyle.
    if (npc.AnimalHumanFrom) part[Hair] = npc.AnimalHumanFrom->AnimalHairID;
    if (data.agelevel >= 3) part[Beard] = 1;
    // Beast faces have no human eyes, mouth or nose to judge, so only the build counts.
    return isUgly(Body, part[Body]);
  }
  FaceLots face{!data.get_IsFemale(), his.ageLevel == 0, data.appearanceLevel};
  // A head that was stored is used only if the face is a kept one and the number isn't 0;
  // otherwise build, age and sex decide.
  part[Head] = his.kept && npc.HeadID ? npc.HeadID : headOf(face, npc.BodyType);
  setEyes(data, face, his.leftEye, his.rightEye, lostLeft, lostRight);
  part[Mouth] = his.mouth;
  part[Nose] = his.nose;
  part[Eyebrows] = his.eyebrows;
  // Whoever was a thing has no number here; humanHair() finds his hair by what he was.
  part[Hair] = npc.ThingToHuman ? 0 : npc.HairID;
  part[Ear] = his.ear;
  // One slot for two things: the beard of a man, the ornament of a woman or girl. Boys have
  // neither.
  part[Beard] = face.male ? (face.child ? 0 : npc.HuziID) : npc.ShipinID;
  // Judges the eyes of the face itself and not the entries in `part`, as a lost eye would
  // otherwise be compared by the number of its patch or scar.
  return isUgly(Body, part[Body]) || isUgly(LeftEye, his.leftEye) || isUgly(RightEye, his.rightEye) ||
         isUgly(Mouth, his.mouth) || isUgly(Nose, his.nose) || isUgly(Hair, part[Hair]) ||
         (!face.child && isUgly(Ear, his.ear));
}

// Makes up a face from what the data already holds: sex, age level, build, race and looks must be
// set before. Adding, dropping or moving a draw changes the faces that follow from the same lots.
void PortraitParts::choose(NpcRolepaintPartData& data) {
  data.basicpart = Dict<NpcRolepaintPart, int>::make();
  auto& part = data.basicpart;
  part[Body] = int(data.bodytype);
  part[Cloth] = normal(1, 4, 1, 4);
  FaceLots face{data.sex == g_emNpcSex::Male, data.agelevel == 0, data.appearanceLevel};
  if (!data.get_IsHumanFace()) {
    part[Head] = 1;
    // Each eye is lost 5 times in 100, both together about once in 400.
    bool left = chance(0.05f), right = chance(0.05f);
    setAnimalEyes(data, left, right);
    // 0 means no ornament. The flower, number 6, is never drawn here.
    part[Hair] = normal(0, 5, 0, 5);
    if (!face.male && chance(0.5f)) part[Topknot] = 6;
    if (data.agelevel > 2) part[Beard] = 1;
    return;
  }
  part[Head] = face.child ? headOf(face, data.bodytype) : int(data.bodytype) < 2 ? 2 : int(data.bodytype) + 1;
  int eyes = face.eyes();
  bool left = chance(0.05f), right = chance(0.05f);
  setEyes(data, face, eyes, eyes, left, right);
  // setEyes() has just put 9 there; a child gets the lost eye of its age instead, 8 for a boy and
  // 10 for a girl.
  if (left && right && face.child) part[RightEye] = lostEyeOf(face);
  part[Mouth] = face.mouth();
  part[Nose] = face.looks < 1 ? normal(1, 2, 1, 2) : face.male ? normal(1, 4, 1, 4) : normal(1, 3, 1, 3);
  part[Eyebrows] = face.eyebrows();
  // 3 in 100 are bald: -1 is below 1, where humanHair() stops.
  part[Hair] = chance(0.03f) ? -1 : face.male ? normal(1, 7, 1, 7) : normal(1, 5, 1, 5);
  part[Ear] = normal(1, 2, 1, 2);
  // The age is tested first, so the young don't use up a lot here.
  const bool another = data.agelevel > 1 && chance(0.15f);
  if (another && !face.male) normal(1, 4, 1, 4);  // chooses nothing, but the ornament depends on it
  // Women always get an ornament, men a beard only if `another` came up. Whether a man's beard is
  // seen depends on his age in humanParts().
  part[Beard] = another || !face.male ? normal(1, 5, 1, 5) : 0;
}

// --- Names of pictures ---

namespace {

// At least two digits, as the names of the pictures have them: 3 becomes "03".
std::string two(int id) { return formatText("{0:00}", id); }

// The hair behind the head, by sex, that goes with what a thing turned human has in front.
std::string behindOf(const std::string& hair, bool female) {
  static constexpr std::pair<const char*, const char*> ofMen[] = {
      {"hairkunlun", "hair01b"}, {"hairqinglian", "hair01b"}, {"hairqiqianwu", "hair01b"}, {"hairwupin02", "hair01b"}};
  static constexpr std::pair<const char*, const char*> ofLadies[] = {
      {"hairzixiao", "hair02b"},    {"hairxixiadongtian", "hair02b"}, {"hairkunlun", "hair02b"},
      {"hairwucailian", "hair05b"}, {"hairjitiangong", "hair05b"},    {"hairmukuteng", "hair05b"},
      {"hairqinglian", "hair05b"},  {"hairhehuan", "hair05b"},        {"hairqiqianwu", "hair05b"},
      {"hairjianzhu", "hair03b"},   {"hairwupin02", "hair03b"}};
  // The two lists differ in length, so they need a span as their common type.
  auto all = female ? std::span<const std::pair<const char*, const char*>>(ofLadies) : ofMen;
  for (auto& [front, behind] : all)
    if (hair == front) return behind;
  // Empty for hair that has nothing behind the head; the caller then leaves that layer out.
  return {};
}

void humanHair(const NpcRolepaintPartData& data, const std::string& start, PortraitPaths& all) {
  if (data.isjg == 1) {
    // The definition may be null, in which case hairOfThing() still answers by the type.
    ThingDef* was = ThingMgr::Instance ? ThingMgr::Instance->GetDef(data.jgthingtype, data.jgprototype) : nullptr;
    const std::string hair = PortraitParts::hairOfThing(was, data.jgthingtype).str();
    const char* sex = data.get_IsFemale() ? "lady" : "man";
    if (hair.empty()) return;
    all[size_t(Hair)] = formatText("{0}chengjing-{1}-LH{1}_{2}_{3}", Folder, sex, hair, data.haircolor);
    if (std::string behind = behindOf(hair, data.get_IsFemale()); !behind.empty())
      all[size_t(BZ)] = start + "_" + behind + "_" + std::to_string(data.haircolor);
    return;
  }
  int id = data.basicpart.get(Hair);
  bool female = data.get_IsFemale();
  // Besides numbers below 1, the 6 of women and the 8 of men stand for no hair.
  if (id < 1 || id == (female ? 6 : 8)) return;  // bald
  std::string color = "_" + std::to_string(data.haircolor), hair = start + "_hair" + two(id);
  // Men's hair from 2 on is a single picture. For men's 1 and all of women's, "a" goes in front
  // and "b" behind the head: number 1 in color 2 gives "_hair01a_2" and "_hair01b_2".
  if (!female && id > 1) {
    all[size_t(Hair)] = hair + color;
    return;
  }
  all[size_t(Hair)] = hair + "a" + color;
  all[size_t(BZ)] = hair + "b" + color;
}

std::string clothes(const NpcRolepaintPartData& data) {
  // The build comes first, with three digits: build 2 in clothes 3 is "002_cloth03", and in a
  // shirt "002_shirt".
  return data.inShirt ? formatText("{0:000}_shirt", int(data.bodytype))
                      : formatText("{0:000}_cloth{1:00}", int(data.bodytype), data.basicpart.get(Cloth));
}

void humanParts(const NpcRolepaintPartData& data, PortraitPaths& all) {
  const char* sex = data.get_IsFemale() ? "lady" : "man";
  std::string start = formatText("{0}{1}-LH{1}", Folder, sex);
  // Skins 0 to 2 become 1 to 3, and others are brought into that range. A child, at level 0, uses
  // the pictures of level 1.
  int skin = std::clamp(data.bodycolor + 1, 1, 3), level = std::max(data.agelevel, 1);
  auto id = [&](NpcRolepaintPart part) { return data.basicpart.get(part); };
  std::string ofSkin = "_" + std::to_string(skin);
  auto eye = [&](NpcRolepaintPart part, const char* side) {
    // Eyes have a picture for each side, except 9, which has the same name for both.
    return start + "_YJ" + two(id(part)) + (id(part) == 9 ? "" : side);
  };
  all[size_t(Body)] = start + formatText("{0:000}_body01", id(Body)) + ofSkin;
  all[size_t(Cloth)] = start + clothes(data);
  all[size_t(Head)] = start + "_head" + two(id(Head)) + ofSkin;
  all[size_t(LeftEye)] = eye(LeftEye, "L");
  all[size_t(RightEye)] = eye(RightEye, "R");
  all[size_t(Mouth)] = start + "_ZUI" + two(id(Mouth));
  all[size_t(Nose)] = start + "_BZ" + two(id(Nose)) + ofSkin;
  // Eyebrows come in two ages only: levels 1 and 2 share "_1", and from 3 on it is "_3".
  all[size_t(Eyebrows)] = start + "_MM" + two(id(Eyebrows)) + (level < 3 ? "_1" : "_3");
  all[size_t(Ear)] = start + "_ER" + two(id(Ear)) + ofSkin;
  // A pack may bring one picture of such ears for everybody; ours have the colour of the skin.
  const std::string shared = std::string(Folder) + "man-LHman_ER02";
  if (id(Ear) == (data.get_IsFemale() ? 3 : 2) && Engine::Pictures::exists(shared)) all[size_t(Ear)] = shared;
  // A man's beard shows from the age of 30 and changes with his age level; a woman's ornament
  // shows at any age and always has the ending 1.
  if (id(Beard) > 0 && (data.age >= 30 || data.get_IsFemale()))
    all[size_t(Beard)] = start + "_PJ" + two(id(Beard)) + "_" + std::to_string(data.get_IsFemale() ? 1 : level);
  humanHair(data, start, all);
}

void animalParts(const NpcRolepaintPartData& data, PortraitPaths& all) {
  std::string word = PortraitParts::GetRaceStr(data.race).str(), sex = data.get_IsFemale() ? "lady" : "man";
  // Only these two kinds have heads and ornaments by sex under the common name. Those of "vorrel"
  // come from its own set, ofVorrel.
  bool bySex = word == "tu" || word == "mao";
  const std::string kind = std::string(Folder) + "monster_half-monster_" +
                           (!bySex                ? "TY_"
                            : data.get_IsFemale() ? "lady_"
                                                  : "Man_");
  const std::string ofVorrel = std::string(Folder) + "vorreli DLC-monster_";
  all[size_t(Body)] = formatText("{0}monster_half-monster_{1}_body{2:00}", Folder, sex, data.basicpart.get(Body));
  all[size_t(Cloth)] = formatText("{0}{1}-LH{1}{2}", Folder, sex, clothes(data));
  all[size_t(Head)] = (word == "vorrel" ? ofVorrel + sex + "_" : kind) + word + "01";
  // The layer behind the head, which holds back hair in a human portrait, is filled for each kind
  // here.
  all[size_t(BZ)] = formatText("{0}monster_half-monster_TY_{1}01_beishi", Folder, word);
  constexpr int Flower = 6;  // the same for all kinds
  if (int ornament = data.basicpart.get(Hair); ornament == Flower)
    all[size_t(Hair)] = std::string(Folder) + "monster_half-monster_lady_hua01";
  else if (ornament >= 1 && ornament < Flower)
    all[size_t(Hair)] = (word == "vorrel" ? ofVorrel + "TY_" : kind) + word + "01_" + Ornaments[ornament - 1];
  if (data.basicpart.get(Beard) > 0) all[size_t(Beard)] = kind + word + "01_old";
  // find() tells an eye without an entry, which adds no picture, from a 0, which is a patch.
  auto eye = [&](NpcRolepaintPart part, const char* side) {
    if (auto id = data.basicpart.find(part))
      all[size_t(part)] =
          formatText("{0}monster_half-monster_TY_{1}{2}01", Folder, side, *id ? "pohuaiyan" : "yanzhao");
  };
  eye(LeftEye, "L");
  eye(RightEye, "R");
}

void features(const NpcRolepaintPartData& data, PortraitPaths& all) {
  // This race has no pair at the sides. Its picture takes the layer behind the head, in place of
  // any back hair that humanParts() put there.
  if (data.race == "YGTurtle") {
    all[size_t(BZ)] = formatText("{0}monster_half-monster_TY_gui01_beishi", Folder);
    return;
  }
  for (auto& [race, male, female] : Features) {
    if (data.race != race) continue;
    std::string path = formatText("{0}{1}-monster_tezheng_{2}", Folder,
                                  race == std::string_view("YGVorrel") ? "vorreli DLC" : "monster_tezheng",
                                  data.get_IsFemale() ? female : male);
    // These two have one picture without a side, which goes into both slots; the others have one
    // ending in L and one in R.
    bool sides = data.race != "YGChicken" && data.race != "YGFrog";
    all[size_t(MonsterLeft)] = path + (sides ? "L" : "");
    all[size_t(MonsterRight)] = path + (sides ? "R" : "");
  }
}

}  // namespace

PortraitPaths PortraitParts::paths(const NpcRolepaintPartData& data) {
  PortraitPaths all;
  if (!data.get_IsHumanFace()) {
    animalParts(data, all);
    return all;
  }
  humanParts(data, all);
  // Must come after humanParts(), or back hair would replace what features() puts behind the head.
  if (data.likeHuman == 1) features(data, all);
  return all;
}

List<Color> PortraitParts::colorsOfClothes(const NpcRolepaintPartData& data) {
  const auto colors = ThingMgr::colorsOfClothes(data.clothcolor, data.sex, data.basicpart.get(Cloth));
  return colors ? colors : List<Color>{{1, 1, 1, 1}, {1, 1, 1, 1}};  // white, as on the map
}

// What lies on top of the face, in this order: the given extras, imprints, scars, then damage.
// Unlike paths(), it doesn't need basicpart.
std::vector<Str> PortraitParts::marks(const NpcRolepaintPartData& data) {
  std::vector<Str> all(data.otherlist.begin(), data.otherlist.end());
  for (int sign : data.imprintlist) all.push_back(formatText("{0}man-LH001_YinJ0{1}", Folder, sign));
  for (int scar : data.scarlist) all.push_back(formatText("{0}man-LH001_BH0{1}", Folder, scar));
  // Beasts whose heads are the same for both sexes use the damage made for "man", even if they are
  // female.
  const bool bySex = data.get_IsHumanFace() || headsDifferBySex(GetRaceStr(data.race));
  const char* sex = data.get_IsFemale() && bySex ? "lady" : "man";
  // 0 is an unharmed face; 2 gives "_SS02".
  if (data.facedemage > 0) all.push_back(formatText("{0}{1}-LH{1}_SS{2:00}", Folder, sex, data.facedemage));
  return all;
}

}  // namespace Tolvaran
