// Necks that are broken without thunder: by chance, with a golden core, a god's city or a talisman.
#include "core/text/convert.h"
#include "core/text/format.h"
#include "defs/enums/element_kind.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "map/weather_map_data.h"
#include "npc/item_equpt_data.h"
#include "npc/npc.h"
#include "npc/npc_base_property.h"
#include "npc/npc_property_mgr.h"
#include "npc/npc_skill_data.h"
#include "npc/population/npc_mgr.h"
#include "practice/gods/god_practice.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "things/things_bag.h"
#include "work/enums/job_toil_state.h"
#include "work/toils/breakthrough_toil.h"

namespace Tolvaran {

// Called for each step of a neck without thunder. Chance only has to sit out its CostTime; the
// other kinds do their own work and decide when to end.
void ToilBrokenNeck::stepNeck(float dt, KStateQUnit* unit) {
  switch (neckKind()) {
    case Neck::Chance: return spend(unit, neck()->CostTime);
    case Neck::Gold: return stepGold(dt, unit);
    case Neck::GodCity: return stepGodCity(dt, unit);
    case Neck::FuPractice: return stepTalisman(unit);
    default: return end(unit, false);
  }
}

// The core grows while the ling lasts, and slower once it is perfect.
void ToilBrokenNeck::stepGold(float dt, KStateQUnit* unit) {
  auto practice = npc->get_Practice();
  auto grow = [&](float& core, std::optional<g_emElementKind> element, float share) {
    float speed = practice->GoldEffectSpeed(npc->Key, element, share);
    // A perfect core slows down in proportion to its size: at 200000 it grows at half speed, at
    // 400000 at a quarter.
    bool perfect = GameDefine::GetValueByMap(GameDefine::GoldDanLevel, core) == 1;
    core += (perfect ? speed / (core / 100000) : speed) * dt;
  };
  npc->AddLing(-practice->BaseAbsorbEffectGold() * dt);
  // The light divides the growth between two cores: with a yang of 0.7 the fire core grows with a
  // share of 0.7 and the water core with 0.3.
  if (practice->get_Gong()->YinYang == 1) {
    const float yang = NpcPractice::yangOf(World::Instance->Weather->GetLight());
    grow(gold, g_emElementKind::Huo, yang);
    grow(yingold, g_emElementKind::Shui, 1 - yang);
    // A yang of 1 could leave this core at 0, the value it keeps in methods that make one core
    // only.
    if (yingold == 0) yingold = 0.01f;
  } else {
    grow(gold, {}, 1);
  }
  // Ling is the clock here, not time: whoever starts with half his ling starts at 50%, and the
  // toil ends when none is left.
  SetProgress(1 - npc->get_LingV() / npc->get_MaxLing());
  if (npc->get_LingV() <= 0) end(unit, true);
}

void ToilBrokenNeck::stepGodCity(float dt, KStateQUnit* unit) {
  GodPractice* godhood = npc->get_Practice()->GodPracticeData;
  if (!godhood) return end(unit, true);
  // The picture isn't saved, so it is made on the first step, which covers a loaded toil too.
  if (!GodCity) GodCity = Stage::Get().ShowEffect("Mod/GodPractice/CityMini", npc->Pos);
  const int cells = GodPractice::cityCells(godhood->AddGodCityScore(godhood->GetBuildCitySpeed(nullptr, 0) * dt));
  GodCity->SendEffectMessage("SetCellCount", cells);
  // Chapters 1, 2 and 3 begin at 30%, 60% and 90% of the building time. The last one told is
  // saved, so loading doesn't tell it again, and chapter 0 is passed over in silence.
  const int chapter = std::clamp(int(unit->keeptime / GameDefine::GODCITY_BUILDNEED * 10 / 3), 0, 3);
  if (std::exchange(godcitystory, chapter) != chapter)
    NpcMgr::Instance->TriggerNpcStory(formatText("BuildGodCity_{0}", chapter), npc);
  spend(unit, GameDefine::GODCITY_BUILDNEED);
  if (cells >= GodPractice::MostCells) end(unit, true);
}

// --- Talismans ---

void ToilBrokenNeck::stepTalisman(KStateQUnit* unit) {
  constexpr float PaintsAt = 0.3f;
  // The game rests while he is asked, so this asks again only if another's talisman took the painter from him.
  if (unit->keeptime >= PaintsAt * neck()->CostTime && fubrokenstate == 0) {
    Stage::Get().Changed("select", npc);
    Stage::Get().LookAt(npc->Key);
    // The window may answer late, so the callback holds a reference to this toil, and
    // takeTalisman() checks that it still runs.
    Action<Str, float, int, bool> painted = [self = Ref(this)](const Str& name, float p, int power, bool notemp) {
      self->takeTalisman(name, p, power, notemp);
    };
    Stage::Get().ShowWindow("Wnd_FuPatinter", {Value(), npc, Value(painted)});
  }
  spend(unit, neck()->CostTime);
}

void ToilBrokenNeck::takeTalisman(const Str& name, float p, int power, bool notemp) {
  if (State != g_emJobToilState::Runing || !npc || !npc->IsValid || !npc->IsBrokenNeck) return;  // too late
  // Set before the answer is looked at, so that a refusal isn't followed by another question.
  fubrokenstate = 1;
  // No name and a p of 0 mean that nothing was painted: he loses all his ling and the toil fails.
  if (name.empty() && p == 0) {
    npc->AddLing(-npc->get_LingV());
    return FinishToil(false);
  }
  ItemThing* talisman = PracticeMgr::Instance->RandomSpellItem("Item_SpellPaper", name, p, -1, -1, notemp, 2);
  fubrokenname = name;
  // Only the ID is kept, and burnTalismanIn() looks the talisman up by it; if it is gone by then,
  // no mark is made.
  fubrokenfuid = talisman->ID;
  fubrokenselect = !notemp;
  fubrokenlevel = power;
  npc->Bag->AddItem(talisman);
}

void ToilBrokenNeck::burnTalismanIn() {
  auto talisman = as<ItemThing>(ThingMgr::Instance->FindThingByID(fubrokenfuid));
  if (!talisman) return;
  auto practice = npc->get_Practice();
  auto mark = make<NpcFuPracticeData>();
  mark->funame = fubrokenname;
  mark->quality = talisman->GetQualityEquipValue(false);
  mark->isselect = fubrokenselect;
  mark->level = fubrokenlevel + 1;
  mark->fupower = 2 * practice->GetBrokenRate(0, npc->Key);
  // The mark gets its own copy of the effects, so it doesn't depend on what becomes of the
  // talisman.
  mark->equptDatas = talisman->EquptData.copy();
  practice->BrokenSpells.Add(mark);

  // With a rate of 0.5 fupower is 1; a quality of 1.2 and a chosen level of 1, counted as 2, then
  // turn an addv of 10 into 1 * 1.2 * 10 * 2 = 24.
  auto scaled = [&](float v) { return mark->fupower * (mark->quality * v * float(mark->level)); };
  NpcPropertyMgr& his = *npc->PropertyMgr;
  for (auto& effect : mark->equptDatas) {
    if (effect->Type == 0 && !effect->name.empty()) {
      his.ModifierProperty(effect->name, scaled(effect->addv), scaled(effect->addp), scaled(effect->baddv),
                           scaled(effect->baddp));
    } else if (effect->Type == 1) {
      const auto skill = toValue<g_emNpcSkillType>(effect->name, {});
      // Levels are whole, so fractions are cut off: 1.9 gives one level and 0.9 none.
      if (int levels = int(scaled(effect->addv))) his.SkillData->AddSkillLevelAddion(skill, levels);
      if (int levels = int(scaled(effect->baddv))) his.SkillData->AddSkillLevelOverAddion(skill, levels);
    } else if (effect->Type == 2) {
      for (int i = 0; i < effect->basefive.Count(); ++i)
        his.BaseData->AddAddion(g_emNpcBasePropertyType(i), 0, scaled(effect->basefive[i] / 10));
    }
  }
}

}  // namespace Tolvaran
