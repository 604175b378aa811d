/*
 * Gives the windows of body tempering their common lookups, names and label list, and turns a
 * waiting result into a run that can be carried out. The lookups return references without a
 * check, so the person must have body practice data and the names must be defined. Most functions
 * only read; takeResult changes the record, since it removes the result it converts.
 */
#include "ui/windows/practice/body_views.h"

#include "core/random/grandom.h"
#include "defs/enums/thing_type.h"
#include "defs/most_made.h"
#include "defs/thing_def.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran::BodyViews {

BodyPractice& recordOf(Npc& npc) { return *npc.get_Practice()->BodyPracticeData; }
BodyQuenchingLabelDef& labelDef(const Str& name) { return *PracticeMgr::Instance->GetBodyQuenchingLabelDef(name); }
BPQuenchingMethodDef& methodDef(const Str& name) { return *PracticeMgr::Instance->GetBodyQuenchingMethodDef(name); }
// Whole division makes bands of three: rates 3 to 5 give 1, and 7 gives 2. Negative rates end at
// 0, as a controller page can't be negative.
int colourOf(const Str& label) { return std::max(labelDef(label).Rate / 3, 0); }

Str partName(Npc& npc, const Str& part) {
  auto found = npc.get_BodyData()->GetPart(part);
  // A part that the body doesn't have is shown by the name passed in.
  return found ? found->def->DisplayName : part;
}

Str iconOfMaterial(const Str& item) {
  return item.empty() ? Str("res/Sprs/ui/icon_fashuzengqiang01") : Str("thing://2," + item);
}

Str nameOfMaterial(const Str& item) {
  return item.empty() ? tr("精元") : ThingMgr::Instance->GetDef(g_emThingType::Item, item, true)->get_ThingName();
}

Str descOfMaterial(const Str& item) {
  return item.empty() ? Str() : "\n" + ThingMgr::Instance->GetDef(g_emThingType::Item, item, true)->get_Desc();
}

int listLabels(UI::ListView& list, Npc& npc, const Str& part) {
  auto data = recordOf(npc).GetQuenchingData(part);
  int room = recordOf(npc).GetPartMaxLabelCount(part);
  list.set_numItems(data ? data->ls.Count() : 0);
  for (int i = 0; i < list.get_childCount(); ++i) {
    auto& label = data->ls[i];
    auto& def = labelDef(label->n);
    auto entry = as<UI::Component>(list.getChildAt(i));
    entry->set_text(formatText("{0}({1}/{2})", def.DisplayName, label->l, def.MaxLevel));
    entry->set_tooltip(def.Desc);
    entry->getController("Rate")->set_selectedIndex(colourOf(label->n));
    // Labels beyond the part's room stay in the list but are greyed: with room for two, the third,
    // at index 2, is the first grey one.
    entry->set_greyed(i >= room);
  }
  return list.get_childCount();
}

Ref<DoQuenchingData> takeResult(Npc& npc, const Str& part, int index) {
  constexpr std::string_view FromCache = "NEEDCACHE_";
  constexpr int MostSeed = 999999999;
  auto& waiting = recordOf(npc).DidQueching;
  // The Ref keeps the result alive after it is removed from the list below. The index must be a
  // valid one, for it isn't checked.
  Ref result = waiting[part][index];
  waiting[part].RemoveAt(index);
  // A part with nothing left waiting loses its entry altogether.
  if (waiting[part].empty()) waiting.Remove(part);

  auto& method = methodDef(result->m);
  auto run = make<DoQuenchingData>();
  run->part = part;
  run->item = result->i;
  run->method = result->m;
  run->seeds = List<int>::make();
  // What follows the prefix is kept: NEEDCACHE_abc sets mustcache to abc.
  if (auto flag = method.SpecialFlag.sv(); flag.starts_with(FromCache)) run->mustcache = flag.substr(FromCache.size());
  run->offered = result->offered;
  // A result that already brings its draws uses them as they are, and nothing is rolled.
  if (result->left) return run->seeds = result->left, run;
  auto stream = result->s ? GMathUtl::RandomType::emBodyPractice : GMathUtl::RandomType{};
  // A stored seed gets a generator of its own, so the same result yields the same draws each time.
  if (result->s) World::SetRander(stream, new Dwy::GRandom(uint32_t(result->s)));
  for (int i = 0; i < std::min(method.RollCount, MostMade); ++i)
    run->seeds.Add(World::RandomRange(-MostSeed, MostSeed, stream));
  // Takes the seeded generator away again, lest later draws on this stream go on from it.
  if (result->s) World::SetRander(stream, nullptr);
  return run;
}

}  // namespace Tolvaran::BodyViews
