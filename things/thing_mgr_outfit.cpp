// Clothes, weapons, treasures, skills and levels of NPCs who come from outside.
#include "core/text/convert.h"
#include "defs/enums/equip_type.h"
#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/npc_race_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/sp_npc_mgr.h"
#include "practice/body_practice.h"
#include "practice/enums/super_part_equpt_kind.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "practice/random_gongs/random_gong_mgr.h"
#include "story/events/game_event_mgr.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using Lable = g_emItemLable;

namespace {

// Levels count from 1 and are held to the list: with five modifiers, level 0 gives the first and
// level 9 the fifth. The list must not be empty.
const Str& ofLevel(const List<Str>& modifiers, int glevel) {
  return modifiers[std::clamp(glevel, 1, modifiers.Count()) - 1];
}

// The bounds of the quality and of the rate of what it wears. Scripts may have changed the table.
List<float> wealthOf(g_emNpcRichLable lable) {
  // Entries 0 and 1 bound the quality, 2 and 3 the rate. A row that is too short is replaced as a
  // whole, so the fixed indices used later are always there.
  auto row = GameDefine::mapNpcMakeRichData.get(lable);
  return row.Count() >= 4 ? row : List<float>{0.4f, 0.6f, 1, 1};
}

// One NPC being outfitted.
class Outfitter {
 public:
  Outfitter(Npc* npc, g_emNpcRichLable lable) : npc(npc), wealth(wealthOf(lable)) {}

  // Null is ignored, so what the random machines return can be passed in unchecked.
  void wear(ItemThing* item) {
    if (item) npc->EquipItemMaybeJingguai(item, g_emEquipType::None, 0.0001f);
  }

  void random(Lable lable, g_emSeason season = {}, const Str& stuff = {}) {
    // Quality is drawn anew for each item. The bounds of the rate are cut to whole numbers, so 2.9
    // counts as 2.
    float quality = World::RandomRange(wealth[0], wealth[1]);
    wear(ItemRandomMachine::RandomItem(lable, int(wealth[2]), int(wealth[3]), quality, season, stuff));
  }

  // Somebody reborn wears the material of the former life, if that is still known; for others it
  // stays empty. Trousers are put on in any case, while the upper clothes can be forbidden, and
  // four in five get them where the sex isn't female.
  void clothe(bool noClothes) {
    Str stuff;
    if (npc->Reaincarnate > 0)
      if (auto former = NpcMgr::Instance->GetReincarnateDataByID(npc->Reaincarnate, npc->IsPrefabNpc))
        stuff = former->ClothesStuff;
    g_emSeason season = npc->get_world()->Weather->GetSeason();
    if (!noClothes && (npc->get_Sex() == g_emNpcSex::Female || World::RandomRate(0.8f)))
      random(Lable::Clothes, season, stuff);
    random(Lable::Trousers, season, stuff);
  }

  // The gong that it practises; null if there is none for it.
  GongDef* chooseGong(g_emGongKind kind, int glevel) {
    // A school comes first, whatever kind was asked for. Next come kinds other than Dao, and Dao
    // too in the RPG editor, which pick by name. What is left is a random Dao gong with a lowest
    // level that follows from glevel.
    auto practice = PracticeMgr::Instance;
    RandomGongMgr& madeUp = *practice->RGongMgr;
    if (npc->GetSchoolID() >= 1) return practice->GetGongDef(madeUp.RandomSchoolGong(npc->GetSchoolID(), glevel));
    if (kind != g_emGongKind::Dao || GameWatch::Instance()->Mode == g_emGameMode::EditorRPG) {
      Str name = practice->RandomGong(kind);
      return name.empty() ? nullptr : practice->GetGongDef(name);
    }
    auto wanted = make<RandomRuleInfo>();
    wanted->minlv = madeUp.gLevel2MinGongLv(glevel);
    return madeUp.Random({}, wanted);
  }

  // Raises the NPC to the stage that fits glevel, then adds random progress towards the next neck,
  // if there is one. With a neck at 0.5 and a stage value of 1000 there is room for 500, so
  // between 0 and 490 is added and the neck isn't reached by this alone.
  void practise(GongDef* gong, int glevel) {
    auto& practice = npc->PropertyMgr->Practice;
    practice->Up2Disciple(gong->Name, gong->GetLogic2Stage(glevel));
    if (auto neck = practice->get_NextNeck())
      if (float room = neck->Location * practice->get_CurStageValue(); room > 0)
        practice->AddPractice(World::RandomRange(0.f, room - 10));
    practice->RefushAfterBeRobBody(false);
  }

  // The path for body gongs, which replaces skills, gold and treasures. For enemies the strength
  // of the modifier grows with morelearn: 3 gives (3 + 1) times 0.5 to 1.5, so 2 to 6.
  void trainBody(int glevel, int morelearn, bool callenemy) {
    ThingMgr::Instance->EquptNpcBodyPracticeSuperPart(npc);
    npc->AddModifier("Modifier_BodyPractice_GBase");
    npc->PropertyMgr->Practice->BodyPracticeData->AddZhenQi(100000000);
    if (callenemy)
      npc->AddModifier(ofLevel(GameDefine::FightBodyNpcAddModifiers, glevel),
                       (morelearn + 1) * World::RandomRange(0.5f, 1.5f));
  }

  void learnSkills(int morelearn) {
    auto& practice = npc->PropertyMgr->Practice;
    practice->RandomTree(true);
    // A copy, because names are taken out of it below and the manager's own list must stay whole.
    auto others = PracticeMgr::Instance->GetAllCanRandomGongName(g_emGongKind::Dao).copy();
    others.Remove(practice->get_Gong()->Name);
    // Each pick is removed, so no gong is learnt twice. If 5 are asked for and 3 are left, it ends
    // after 3.
    for (; morelearn > 0 && !others.empty(); --morelearn) {
      int i = World::RandomRange(0, others.Count());
      practice->RandomTree(false, others[i], true);
      others.RemoveAt(i);
    }
  }

  // Above level 2, somebody without gold gets some and is filled with ling. Up to level 2, ling is
  // set to between a tenth and all of the maximum. Somebody above level 2 who has gold already is
  // left alone.
  void formGold(bool vip, float goldadd) {
    auto& practice = npc->PropertyMgr->Practice;
    float most = practice->GetMaxAccumulativeLing();
    int level = int(practice->get_GongStateLevel());
    if (practice->GetGoldLevel() < 1 && level > 2) {
      // The chance of another round. A goldadd of 0.2 gives 0.6, which makes 2.5 rounds on
      // average; vip has 0.8, which makes 5. The limit of 0.9 matters, as with a chance of 1 the
      // loop would never end.
      float more = std::min(vip ? 0.8f : goldadd + 0.4f, 0.9f);
      float gold = 0;
      do gold += World::RandomRange(1000.f, 20000.f);
      while (World::RandomRate(more));
      practice->MakeGold(gold, 0);
      // The maximum is asked for again, since the value in most was taken before the gold was
      // made.
      practice->AccumulativeLing = practice->GetMaxAccumulativeLing();
    }
    if (level <= 2) practice->AccumulativeLing = World::RandomRange(0.1f, 1.f) * most;
  }

  void takeTreasures(int glevel) {
    // Fills up to the number that the NPC can fight with, at least one. If that is 3 and one is
    // worn already, two are made, each with a rate from 1 to glevel and full of ling.
    int wanted = std::clamp(int(npc->GetProperty(npc->NpcFightFabaoNum)), 1, MostMade);
    for (int i = npc->Equip ? npc->Equip->AtkFabaoCount : 0; i < wanted; ++i) {
      Ref<ItemThing> fabao = ItemRandomMachine::RandomItem(Lable::FightFabao, 1, glevel);
      wear(fabao);
      if (fabao) fabao->AddLing(fabao->get_MaxLing());
    }
  }

  Npc* npc;
  List<float> wealth;
};

}  // namespace

// Outfits only those of the Wisdom race, from the outside in: clothes, extras, then the gong and
// what builds on it. With justneed or a level below 1 it ends before the gong. The order counts,
// as skills, gold and body training all work on the practice that practise has begun.
void ThingMgr::EquptNpc(Npc* npc, int glevel, g_emNpcRichLable lable, bool justneed, bool vip, int morelearn,
                        float goldadd, bool noClothes, bool callenemy, g_emGongKind gongkind) {
  if (npc->get_RaceType() != g_emNpcRaceType::Wisdom) return;
  Outfitter outfit(npc, lable);
  bool dao = gongkind == g_emGongKind::Dao, rich = lable >= g_emNpcRichLable::Rich;
  outfit.clothe(noClothes);
  if (!justneed) {
    if (rich || World::RandomRate(0.5f)) outfit.random(Lable::Weapon);
    if (dao && World::RandomRate(0.001f)) outfit.random(Lable::TreasureFabao);
    if (rich && World::RandomRate(0.1f)) outfit.wear(ItemRandomMachine::RandomItem(Lable::Tool, 0, 5));
  }
  // This stands outside the block above, so a vip on the Dao way gets one even with justneed.
  if (dao && (vip || (!justneed && rich && World::RandomRate(0.01f)))) outfit.wear(ItemRandomMachine::RandomFu());
  if (justneed || glevel < 1) return;

  GongDef* gong = outfit.chooseGong(gongkind, glevel);
  if (!gong) return;
  outfit.practise(gong, glevel);
  // From here on it goes by the kind of the gong that was found, which may differ from gongkind
  // when a school chose it. Kinds other than Body and Dao end with the gong alone.
  if (gong->GongKind == g_emGongKind::Body) return outfit.trainBody(glevel, morelearn, callenemy);
  if (gong->GongKind != g_emGongKind::Dao) return;
  outfit.learnSkills(morelearn);
  outfit.formGold(vip, goldadd);
  if (vip || World::RandomRate(0.3f)) outfit.wear(AddEsotericaItem(0, glevel));
  if (vip || World::RandomRate(0.2f)) outfit.wear(ItemRandomMachine::RandomFu());
  if (callenemy) npc->AddModifier(ofLevel(GameDefine::FightNpcAddModifiers, glevel), World::RandomRange(1.f, 3.f));
  // With a maximum of 1000 and a coefficient of 1, this adds 750 to 1000.
  npc->AddLing(npc->get_MaxLing() * World::RandomRange(0.75f, 1.f) *
               GameEventMgr::Instance->GetCurDriver()->FightDifficultCoefficient);
  outfit.takeTreasures(glevel);
}

void ThingMgr::EquptNpcBodyPracticeSuperPart(Npc* npc) {
  auto& practice = npc->PropertyMgr->Practice;
  if (npc->AnimalHumanFrom) {
    int level = int(practice->get_GongStateLevel());
    // Certain above level 3, then 0.8 at level 3, 0.5 at level 2 and never below. This part
    // doesn't need body practice data; the rest of the method does.
    if (World::RandomRate(level > 3 ? 1.f : level == 3 ? 0.8f : level == 2 ? 0.5f : 0.f)) {
      npc->AnimalHumanFrom->state = 2;
      npc->SetAnimalHumanBodyType(2);
    }
  }
  auto& body = practice->BodyPracticeData;
  if (!body) return;
  using Kind = g_emSuperPartEquptKind;
  for (auto [kind, property] : {std::pair(Kind::Attack, "BodyPractice_SuperPartAtk_EquptMaxCount"),
                                std::pair(Kind::Defense, "BodyPractice_SuperPartDef_EquptMaxCount"),
                                std::pair(Kind::Effect, "BodyPractice_SuperPartBuff_EquptMaxCount")}) {
    // The upper bound of whole numbers is left out, as in learnSkills, so 2 to 6 parts are asked
    // for.
    auto parts = PracticeMgr::Instance->GetRandomSuperPart(kind, World::RandomRange(2, 7), npc->get_Race()->Body);
    // Room is made before anything is put on: 6 parts with a limit of 4 raise the limit by 2.
    if (int missing = parts.Count() - body->GetSuperPartEquptMaxCount(kind); missing > 0)
      npc->PropertyMgr->ModifierProperty(property, missing, 0, 0, 0);
    int slot = 0;
    for (auto& part : parts) {
      Str refusal = body->UnLockSuperPart(part, false);
      // An empty answer means unlocked just now and "exist" that it was there before; both can be
      // used. After any other answer the part is skipped and takes up no slot, so slots stay
      // without gaps.
      if (!refusal.empty() && refusal != "exist") continue;
      body->UpgradSuperPart2RandomLevel(part);
      body->EquptSuperPart(kind, part, slot++);
      // Attack parts fill slots 0 to 5 and stop there.
      if (kind == Kind::Attack && slot > 5) break;
    }
  }
}

// The NPC is made and outfitted but not handed to NpcMgr with a cell here, unlike in AddNormalNpc;
// that is left to the caller.
Npc* ThingMgr::CallNpc(const Str& race, g_emNpcRichLable lable, int glevel, int morelearn, float goldadd, int school,
                       bool callenemy) {
  Npc* npc = NpcRandomMechine::RandomNpc(race, g_emNpcSex::None, 0, {}, {}, {}, false, school);
  EquptNpc(npc, glevel, lable, {.arts = morelearn, .gold = goldadd, .enemy = callenemy});
  npc->MakeTianqian(npc->Seed, false);
  return npc;
}

Npc* ThingMgr::AddNormalNpc(const Str& race, g_emNpcSex sex, int key, const Str& type, const Str& levelstr,
                            const Str& gongkindstr) {
  constexpr int MostOrdinary = 20;  // stronger people are great powers
  int level = toValue<int>(levelstr);
  auto kind = g_emGongKind(toValue<int>(gongkindstr));
  Npc* npc = NpcRandomMechine::RandomNpc(race, sex, 0, {}, {}, {}, false, 0);
  npc->LockSelf = true;
  if (type == "monster") npc->MakeSelfToEliteEnemy(level, -1, false);
  // At level 20 a human is outfitted below in the ordinary way; at 21 CreateSpNpc takes over, gets
  // the key as well, and its result is returned at once, so AddNpc isn't called here. Types other
  // than "human" and "monster" are added without any outfit.
  if (type == "human" && level > MostOrdinary) {
    auto power = make<SpNpcInfo>();
    power->GType = int(kind);
    SpNpcMgr::Instance->CreateRandomModifierInfo(power);
    return SpNpcMgr::Instance->CreateSpNpc(npc, World::Instance->map, power, npc->Seed, key);
  }
  if (type == "human") EquptNpc(npc, level, g_emNpcRichLable::Normal, {.way = kind});
  NpcMgr::Instance->AddNpc(npc, key, World::Instance->map, g_emFightCamp::Friend);
  return npc;
}

}  // namespace Tolvaran
