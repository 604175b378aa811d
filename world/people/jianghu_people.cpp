// People out of their numbers. Each group of draws seeds its own stream, so that all comes out the same every time.
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/tables/inherit.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_specail_flag.h"
#include "defs/thing_aspects.h"
#include "game/game_main.h"
#include "game/runtime_var.h"
#include "game/world.h"
#include "npc/enums/npc_sex.h"
#include "npc/enums/npc_title_type.h"
#include "npc/mind/npc_mood_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/gong_stage_level.h"
#include "story/events/game_event_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/enums/jh_npc_feature.h"
#include "world/people/facts.h"
#include "world/people/jianghu_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using ItemLabel = g_emItemLable;
// drawItem picks a label by position, so adding, removing or moving one changes the likes, hates
// and treasures of everybody for whom they are drawn.
const List<ItemLabel> JianghuMgr::sItemLables{
    ItemLabel::Wood,      ItemLabel::WoodBlock,    ItemLabel::Rock,       ItemLabel::RockBlock, ItemLabel::Metal,
    ItemLabel::Plant,     ItemLabel::PlantProduct, ItemLabel::Ingredient, ItemLabel::Meat,      ItemLabel::Leather,
    ItemLabel::Cloth,     ItemLabel::Weapon,       ItemLabel::Clothes,    ItemLabel::Trousers,  ItemLabel::Food,
    ItemLabel::Drug,      ItemLabel::Dan,          ItemLabel::MetalBlock, ItemLabel::Esoterica, ItemLabel::SpellPaper,
    ItemLabel::LingStone, ItemLabel::SoulCrystal,  ItemLabel::Treasure,   ItemLabel::Other};

namespace {

constexpr auto Own = GMathUtl::RandomType::emJianghu;
constexpr int Item = 0, Manual = 1;  // what is carried
constexpr int HardySect = 11;        // its people wear talismans against heat and cold instead of clothes

// The stream starts from the world's seed and this.
Dwy::GRandom* sow(int64_t offset) {
  // Every draw with Own takes from this stream until the next sow or until SetRander clears it.
  // Equal offsets in one world start equal streams, which is how a person comes out the same each
  // time without being stored.
  Ref generator = new Dwy::GRandom(uint32_t(seedSum(World::Instance->GlobleSeed, offset)));
  World::SetRander(Own, generator);
  return generator;
}
// The upper bound is left out: draw(1, 3) gives 1 or 2.
int draw(int from, int below) { return World::RandomRange(from, below, Own); }

SchoolData* sectOf(int lseed) { return SchoolGlobleMgr::Instance->GetSchoolData(JianghuNpcSeed::split(lseed).s); }
bool trainsTheBody(int lseed) { return sectOf(lseed) && sectOf(lseed)->BodyPractice; }
float difficulty() { return GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient; }

// --- Their bodies ---

int drawStrength(int stage) {
  // Stage 1 gives 1 to 3, stage 2 gives 4 to 6, stage 3 gives 7 to 9, stage 4 gives 10 or 11.
  // Stage 5 gives 12 without a draw, and other stages give 0.
  constexpr int Weakest[] = {0, 1, 4, 7, 10, 12};
  return stage >= 1 && stage <= 4 ? draw(Weakest[stage], Weakest[stage + 1]) : stage == 5 ? Weakest[5] : 0;
}

void makeGreatPower(Npc* npc, int lseed, g_emGongKind kind) {
  auto info = make<SpNpcInfo>();
  info->GType = int(kind);
  SpNpcMgr::Instance->CreateRandomModifierInfo(info);
  // Sown after the modifiers are drawn, so however many numbers those took, CreateSpNpc begins at
  // the same point.
  sow(lseed);
  SpNpcMgr::Instance->CreateSpNpc(npc, World::Instance->map, info, seedSum(World::Instance->GlobleSeed, lseed), 0,
                                  difficulty(), Own);
}

void giveTalismans(Npc* npc) {
  for (const char* spell : {"Spell_TempLow1", "Spell_TempHigh1"})
    if (ItemThing* talisman = ItemRandomMachine::RandomFu(spell, World::RandomRange(0.6f, 0.8f, Own)))
      npc->EquipItem(talisman);
}

void giveTreasures(Npc* npc, int lseed, const JianghuNpcDef& def, int strength) {
  JHNpcData* known = JianghuMgr::Instance->GetKnowNpcData(lseed);
  for (int i = 0; i < def.Carry.Count(); ++i) {
    // Each treasure has a stream of its own, so what one of them draws doesn't shift the next.
    sow(lseed + i);
    auto& treasure = *def.Carry[i];
    ItemThing* item = nullptr;
    if (treasure.ThingType == Manual)
      item = ThingMgr::Instance->AddEsotericaItem(0, strength / 2, World::Instance->map);
    if (treasure.ThingType == Item)
      item = ItemRandomMachine::RandomItem(treasure.ThingDef, treasure.Stuff, 0, 12, -1, 1, Own);
    if (!item) continue;
    // Counted from 1, so that 0 can mean a thing that is not one of their treasures. partWith
    // takes the 1 off again.
    item->JHNpcCarryIndex = i + 1;
    // A treasure already parted with is made and then removed at once. One that can't be equipped
    // goes the same way, so that none is left over without a bearer.
    if ((known && known->hasPartedWith(i)) || !npc->EquipItem(item, g_emEquipType::_ToolBegin))
      ThingMgr::Instance->RemoveThing(item);
  }
}

void addYearsOfPractice(Npc* npc, int lseed) {
  sow(lseed);
  // With a maximum age of 100 and an age of 20, left is 79 and 19.75 to about 69.1 years are
  // added. At least an eighth of the remaining time is thus kept, and somebody at the end of their
  // years isn't aged further.
  if (float left = npc->get_MaxAge() - npc->get_Age() - 1; left > 0)
    npc->PropertyMgr->AddAge(World::RandomRange(0.25f * left, 0.875f * left, Own), false);
  // Comes after the ageing because the amount is three times the new age: 60 years give 180.
  npc->PropertyMgr->ModifierProperty("NpcLingMaxValue", 0, 0, npc->get_Age() * 3);
  // Emptied first, so that the amount added next doesn't pile onto what was there. The maximum is
  // read after the modifier above for the same reason of order.
  npc->AddLing(-npc->get_LingV());
  npc->AddLing(npc->get_MaxLing() * World::RandomRange(0.75f, 1.f) * difficulty());
}

float renownAt(int stage) {
  return GameDefine::sGongLevel2KnowP[std::clamp(stage, 0, GameDefine::sGongLevel2KnowP.Count() - 1)];
}
// Sect 0 doesn't bind people together: two who both have 0 are not fellows.
bool ofOneSect(const JianghuNpcSeed& a, const JianghuNpcSeed& b) { return a.s > 0 && a.s == b.s; }

}  // namespace

Ref<JianghuNpcSeedParts> JianghuMgr::JHNpcLocaltionSeed2Data(int seed) {
  auto parts = make<JianghuNpcSeedParts>();
  auto [sect, stage, index] = JianghuNpcSeed::split(seed);
  parts->s = sect;
  parts->l = stage;
  parts->i = index;
  return parts;
}

int JianghuNpcSeed::GetSeed() const {
  // Not the same as the world's seed plus number(), since the sect weighs 1000000 here and 100000
  // there. Sect 2, stage 3, index 4 adds 2030004, while its number is 230004, so the two can't be
  // exchanged.
  return seedSum(World::Instance->GlobleSeed, int64_t(1000000) * s + Indexes * l + i);
}

int JianghuMgr::JHNpcData2LocaltionSeed(int school, int rlevel, int index) {
  return JianghuNpcSeed{school, rlevel, index}.number();
}

List<int> JianghuMgr::GetRandomSchoolNpcLSeeds(int school, int count, int min, int max, const Fn<bool(int)>& Con,
                                               int startindex, bool checkleave, bool norandom) {
  return SchoolGlobleMgr::Instance->GetRandomSchoolNpcIndex(school, count, min, max, Con, startindex, checkleave,
                                                            norandom);
}

static List<Str> hobbiesToDraw(bool withoutMods = false) {
  constexpr int Highest = 9999;
  auto ids = List<Str>::make();
  // Hobbies with higher ids can still be looked up through GetHobby, but they don't enter this
  // list.
  for (auto& [id, hobby] : JianghuMgr::sHabbies)
    if (id <= Highest && (hobby->isOfGame || !withoutMods)) ids.Add(std::to_string(id));
  return ids;
}

// addHobbies notes the list under this name and GetRandomHobby draws by it, so both have to use
// the same one.
constexpr const char* Hobbies = "Hobbies";
void NotedLists::addHobbies(bool withoutMods) {
  add(Hobbies, [&] { return hobbiesToDraw(withoutMods); });
}

int JianghuMgr::GetRandomHobby(GMathUtl::RandomType rt) const {
  const List<Str> ids = hobbiesToDraw();
  const int drawn = NotedLists::draw(Hobbies, ids, rt);
  // The draw gives a position in ids, not a hobby's id, and a negative one if there is nothing to
  // draw.
  return drawn < 0 ? 0 : toValue<int>(ids[drawn]);
}

JianghuNpcDef* JianghuMgr::templateOf(int lseed) const {
  return GetJianghuNpcDef(SchoolGlobleMgr::Instance->templateNameInLife(lseed));
}

// All about them is drawn each time anew, from the lists with which the game began: a mod or an update with more names
// or items would give others to all whom the player knows.
const List<Str>& JianghuMgr::namesFor(const Str& race, g_emNpcSex sex, bool family, bool withoutMods) const {
  NpcMgr& people = *NpcMgr::Instance;
  // The reference points into noted_, so whatever fills it below is kept for later calls. The
  // language is part of the key, which gives each language its own list.
  List<Str>& names = noted_.names[TFMgr::Instance->get_Language() + "/" + people.nameFile(race, sex, family)];
  if (names.empty() && withoutMods) names = people.allNames(race, sex, family, withoutMods);
  // Also reached when leaving out mods found nothing, so a race whose names come only from mods
  // still gets some.
  if (names.empty()) names = people.allNames(race, sex, family);
  return names;
}

void JianghuMgr::keepLists(const JianghuMgr& home) { noted_ = home.noted_; }

void JianghuMgr::noteLists(bool withoutMods) const {
  // The result of namesFor is not needed; the call fills entries that are still empty and leaves
  // filled ones alone. Repeating this at each save therefore adds no names to a list already
  // noted.
  for (auto& race : NpcMgr::m_mapRaceDefs.Keys())
    for (g_emNpcSex sex : {g_emNpcSex::Male, g_emNpcSex::Female})
      for (bool family : {true, false})
        if (!NpcMgr::Instance->nameFile(race, sex, family).empty()) namesFor(race, sex, family, withoutMods);
  noted_.note(withoutMods);
}

Str JianghuMgr::drawName(const Str& race, g_emNpcSex sex, bool family, GMathUtl::RandomType t) const {
  const List<Str>& names = namesFor(race, sex, family);
  // Three names give a draw of 1 to 3 and so the positions 0 to 2. Without names nothing is drawn
  // and the stream stays where it was.
  return names.empty() ? Str() : names[World::RandomRange(1, names.Count() + 1, t) - 1];
}

Str JianghuMgr::drawItem(int leastRate, int mostRate) const {
  return ThingMgr::Instance->RandomItemDefname(sItemLables[draw(0, sItemLables.Count())], leastRate, mostRate, Own);
}

List<Str> JianghuMgr::drawItems(int leastRate, int mostRate, const List<Str>& but) const {
  auto items = List<Str>::make();
  // One to four tries. A try that finds nothing, repeats an item or hits the excluded list isn't
  // made up for, so the result can be shorter or even empty.
  for (int n = draw(1, 5); n > 0; --n)
    if (Str item = drawItem(leastRate, mostRate); !item.empty() && !items.Contains(item) && !but.Contains(item))
      items.Add(item);
  return items;
}

List<Ref<DropItemData>> JianghuMgr::drawTreasures(int count, int stage) const {
  auto treasures = List<Ref<DropItemData>>::make();
  for (; count > 0; --count) {
    auto treasure = make<DropItemData>();
    // For stage 0 the rate isn't rolled at all, so mortals carry no manuals. Otherwise items range
    // from 4 to three times the stage, but at least to 5: stage 1 gives 4 to 5, stage 4 gives 4 to
    // 12.
    if (stage > 0 && World::RandomRate(0.3f, Own))
      treasure->ThingType = Manual;
    else
      treasure->ThingDef = stage > 0 ? drawItem(4, std::max(3 * stage, 5)) : drawItem(1, 5);
    if (treasure->ThingType == Manual || !treasure->ThingDef.empty()) treasures.Add(treasure);
  }
  return treasures;
}

// What is written down of them, with sex, race and names.
Ref<JianghuNpcDef> JianghuMgr::identityOf(int lseed) const {
  // A fresh object receives the written values, so the fields filled in below don't change the
  // shared template.
  auto def = make<JianghuNpcDef>();
  JianghuNpcDef* written = templateOf(lseed);
  inherit(def, written ? written : def->GetBase());
  if (def->Sex == g_emNpcSex::None) {
    sow(lseed);
    def->Sex = g_emNpcSex(draw(1, 3));
  }
  if (def->Race.empty()) def->Race = "Human";
  if (def->LastName.empty() || def->FristName.empty()) {
    sow(lseed);
    // The race has to be settled before the names, which are drawn from that race's lists.
    if (SchoolData* sect = sectOf(lseed); sect && !sect->Race.empty())
      def->Race = NpcMgr::Instance->GetRandomRace(sect->Race, Own);
    Str family = drawName(def->Race, def->Sex, true, Own);
    // Both names are drawn even if one is written down, so a written family name doesn't shift the
    // draw of the given one.
    Str given = drawName(def->Race, def->Sex, false, Own);
    if (def->LastName.empty()) def->LastName = family;
    if (def->FristName.empty()) def->FristName = given;
  }
  return def;
}

Ref<JianghuNpcDef> JianghuMgr::GetJHNpcDataByRandomSeed(int lseed) const {
  // Must live until the return: while it does, draws that consult NotedLists::inUse go by this
  // manager's noted lists.
  const auto asEver = asNoted();
  Ref<JianghuNpcDef> def = identityOf(lseed);
  // A written stage outranks the one in the number, and the draws below go by the result.
  if (def->GongLevel == g_emGongStageLevel::None) def->GongLevel = g_emGongStageLevel(JianghuNpcSeed::split(lseed).l);
  int stage = int(def->GongLevel);
  if (!def->Titles.empty()) {
    auto titles = splitText(def->Titles, ",");
    sow(lseed);
    def->Title = titles[draw(0, int(titles.size()))];
  }
  if (def->Feature == g_emJHNpc_Feature::None) {
    // Sowing anew for each group keeps them apart: a written title, for instance, leaves the drawn
    // feature as it was.
    sow(lseed);
    def->Feature = g_emJHNpc_Feature(draw(1, 7));
  }
  if (def->LikeItems.empty()) {
    sow(lseed + 1);
    def->LikeItems = drawItems(2, stage > 0 ? 12 : 4, {});
  }
  if (def->HateItems.empty()) {
    sow(lseed + 2);
    // Likes must be complete by now, since they are excluded here; otherwise one item could be
    // both liked and hated. Written hates don't pass through this check.
    def->HateItems = drawItems(0, stage > 0 ? 9 : 4, def->LikeItems);
  }
  // The count is the first number off the stream, and drawTreasures goes on with that same stream
  // through Own.
  if (def->Carry.empty()) def->Carry = drawTreasures(sow(lseed + 3)->RandRange(1, stage), stage);  // mortals: 0 or 1
  bool hasArt = def->Esoterica && (!def->Esoterica->Name.empty() || def->Esoterica->Type != g_emEsotericaType::None);
  // Mortals and people of sects that train the body get no drawn art.
  if (stage > 0 && !hasArt && !trainsTheBody(lseed)) {
    sow(lseed);
    // A new object rather than a change to the present one, which may belong to the template.
    def->Esoterica = new JianghuNpcDef::EsotericaData;
    def->Esoterica->Type = g_emEsotericaType(draw(1, 8));
  }
  if (def->Hobby.empty()) {
    sow(lseed);
    def->Hobby = List<int>::make();
    // One to three tries; repeats and empty draws are dropped, so there may be fewer hobbies than
    // tries.
    for (int n = draw(1, 4); n > 0; --n)
      if (int hobby = GetRandomHobby(Own); hobby != 0 && !def->Hobby.Contains(hobby)) def->Hobby.Add(hobby);
  }
  int everyNth = RuntimeVar::get_Var()->MoreApathy;
  // With MoreApathy at 3, number 230005 leaves a remainder of 1 and turns apathetic, while 230004
  // leaves 0 and doesn't. Only people with NoFeature are touched, and a value of 1 changes nobody,
  // as the remainder is then 0.
  if (everyNth > 0 && def->Feature == g_emJHNpc_Feature::NoFeature && lseed % everyNth == 1)
    def->Feature = g_emJHNpc_Feature::Apathy;
  // Ends this person's stream, so later draws with Own don't go on with it. Callers that need Own
  // have to sow again.
  World::SetRander(Own, nullptr);
  return def;
}

Str JianghuMgr::GetJHNpcName(int lseed, bool school, bool noschooljustname) const {
  // identityOf already settles race, sex and names, so items and hobbies needn't be drawn for a
  // name, and it agrees with the full definition.
  Str name = identityOf(lseed)->fullName();
  if (!school) return name;
  int sect = JHNpcLocaltionSeed2School(lseed);
  Str label = isSectOfTheWorld(sect) ? SchoolGlobleMgr::Instance->GetSchoolName(sect) : Str();
  // A sect outside 1 to 499 and a sect without a name are treated alike: the bare name if the
  // caller asked for that, otherwise the label for people of no sect.
  if (label.empty() && noschooljustname) return name;
  return formatText("{0}{1}{2}", label.empty() ? TFMgr::Get("[无门无派]") : Str(formatText("[{0}]", label)),
                    TFMgr::Instance->get_SpaceConnectStr(), name);
}

Npc* JianghuMgr::GetNpc(int lseed) {
  if (!ScriptActs::now()) return makeNpc(lseed);
  Ref<Npc>& shown = shownToScripts_[lseed];
  // Scripts get the same Npc back until it is no longer valid or has AtG set; then a new one takes
  // its place. Calls from elsewhere get a new one each time.
  if (!shown || !shown->IsValid || shown->AtG) shown = makeNpc(lseed);
  return shown;
}

Npc* JianghuMgr::makeNpc(int lseed) {
  auto [sect, stage, index] = JianghuNpcSeed::split(lseed);
  // Comes before the sowing below, because it clears Own when it ends.
  Ref<JianghuNpcDef> def = GetJHNpcDataByRandomSeed(lseed);
  int seed = seedSum(World::Instance->GlobleSeed, lseed);
  // Needed again here, since the definition's own hold on the noted lists ended with that call.
  const auto asEver = asNoted();
  Npc* npc = NpcRandomMechine::RandomNpc(def->Race, def->Sex, seed);
  if (!npc) return nullptr;
  sow(lseed);
  int strength = drawStrength(stage);
  auto wealth = g_emNpcRichLable(draw(0, 5));
  // From here on draws made without Own also repeat for this person. A return added between this
  // line and the reset near the end would leave the common stream on this seed.
  World::SetRandomSeed(seed);
  npc->SchoolID = sect;
  auto kind = trainsTheBody(lseed) ? g_emGongKind::Body : g_emGongKind::Dao;
  bool great = stage == int(g_emGongStageLevel::God2);
  if (great)
    makeGreatPower(npc, lseed, kind);
  else
    ThingMgr::Instance->EquptNpc(npc, strength, wealth,
                                 {.noClothes = strength == 0 && sect == HardySect, .enemy = true, .way = kind});
  if (sect == HardySect) giveTalismans(npc);
  npc->MakeTianqian(lseed, great);
  giveTreasures(npc, lseed, *def, strength);
  npc->AddTitle(def->Title, 0, g_emNpcTitleType::Normal, 4);
  npc->PropertyMgr->PrefixName = def->LastName;
  npc->PropertyMgr->SuffixName = def->FristName;
  if (NpcMoodMgr* moods = npc->get_MoodData()) moods->RemoveMoodByGroup("BecomeDisciple");
  // Strength 0 means that they don't practise, so neither age nor Ling is touched.
  if (strength > 0) addYearsOfPractice(npc, lseed);
  npc->SetSpecialFlag(g_emNpcSpecailFlag::JianghuLocaltionSeed, lseed);
  World::SetRandomSeed(0);  // or the same things would follow each of their visits
  return npc;
}

// --- Among themselves ---

bool JianghuMgr::CheckNpcKnowOther(int who, int other, Fact t) const {
  if (who == other) return false;
  auto knower = JianghuNpcSeed::split(who), known = JianghuNpcSeed::split(other);
  float renown = renownAt(known.l);
  // A written Fame outranks the stage's renown, and KnowEveryGod outranks both.
  if (JianghuNpcDef* written = templateOf(other); written && written->Fame > 0) renown = written->Fame;
  if (GameMain::Instance->KnowEveryGod) renown = 100;
  float closeness = ofOneSect(knower, known) ? 8 : 1;
  // The answer isn't stored; it follows from the pair and the fact. Swapping the two people gives
  // another offset, so one may know the other without being known in turn.
  sow(int64_t(who) + int(t) - other);
  // The gap in stages divides the chance: fellows of one sect three stages apart get 8 / 4, twice
  // the renown times the odds, while strangers get a quarter of it.
  return World::RandomRate(renown * closeness * (oddsOf(t, Odds::OthersKnow) / float(std::abs(knower.l - known.l) + 1)),
                           Own);
}

Fact JianghuMgr::CheckNpcKnowOtherOnly(int who, int other, Fact from, Fact to) const {
  Ref<JianghuNpcDef> def;
  for (Fact fact = from; fact <= to; fact = fact + 1) {
    if (!CheckNpcKnowOther(who, other, fact) || IsKnowNpc(other, fact)) continue;
    // The definition is drawn only once a fact has passed the checks above, and then kept. Drawing
    // it clears Own, which does no harm because CheckNpcKnowOther sows anew on every turn.
    if (!def) def = GetJHNpcDataBySeed(other);
    if (def->DataExits(fact)) return fact;
  }
  return Fact::None;
}

Fact JianghuMgr::GetNpcKnowByOtherMainType(int who, int target, Fact type) const {
  // The upper end is included, so a family of three runs from its first fact to the first plus 2.
  return CheckNpcKnowOtherOnly(who, target, familyOf(type), familyOf(type) + (familySize(type) - 1));
}

bool JianghuMgr::CheckNpcInterestOther(int who, int other) const {
  auto watcher = JianghuNpcSeed::split(who), watched = JianghuNpcSeed::split(other);
  sow(int64_t(who) - other);
  float whim = World::RandomRange(0.2f, 5.f, Own);
  float closeness = ofOneSect(watcher, watched) ? 0.1f : 0.05f;
  // Looking up counts by the gap and looking down counts as 1: stage 1 watching stage 4 gives 3,
  // stage 5 watching stage 2 gives 1.
  return World::RandomRate(whim * float(std::max(watched.l - watcher.l, 1)) * closeness * renownAt(watched.l), Own);
}

float JianghuMgr::GetFateBetween(Npc* npc1, Npc* npc2) const {
  // Both seeds are subtracted, so the order of the two doesn't matter. Widening before the minus
  // keeps the smallest int from overflowing.
  sow(-int64_t(npc1->Seed) - npc2->Seed);
  // Values below 0 are raised to 0; there is no upper limit here.
  return std::max(World::RandomNumberInNormalDistribution(0.5f, 0.19f, Own), 0.f);
}

}  // namespace Tolvaran
