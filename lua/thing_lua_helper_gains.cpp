// Items that scripts hand out.
#include "lua/thing_lua_helper_base.h"

#include "defs/thing_aspects.h"
#include "game/by_weight.h"
#include "game/game_ult.h"
#include "lua/scripting.h"
#include "map/map.h"
#include "practice/practice_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

using namespace Scripting;

namespace {

using Tally = std::vector<std::pair<Str, int>>;

// Folds an item into the running totals by its shown name, so stacks of different definitions that
// share a name become one entry. New names go to the end, which keeps the order of first sight for
// the stable sort in tellAll.
void count(Tally& tally, ItemThing* item) {
  Str name = item->GetName();
  auto known = std::ranges::find(tally, name, &Tally::value_type::first);
  if (known == tally.end())
    tally.emplace_back(name, item->Count);
  else
    known->second += item->Count;
}
// Takes the tally by value because it sorts its own copy, smallest sum first; equal sums keep the
// order in which they were counted. With apart, Wood 5 and Stone 2 give "Stone X 2 Wood X 5 ", as
// the pattern stands untranslated, with a closing space. An empty tally still adds an empty line.
void tellAll(Tally tally, bool apart) {
  std::ranges::stable_sort(tally, {}, &Tally::value_type::second);
  std::string line;
  for (auto& [name, sum] : tally) {
    const bool follows = apart && !line.empty();  // some languages put a comma before it
    line = follows ? formatText(TFMgr::Get("{0} {1} X {2:N0}"), line, name, sum)
                   : line + formatText("{0} X {1:N0}", name, sum);
  }
  GameDefine::AddTempDescLine(apart && !line.empty() ? line + " " : line);
}

// Draws one row, or null if none can be drawn. The pointer is borrowed from the list, so use it
// while the list still holds the row.
DropItemData* drawByWeight(const List<Ref<DropItemData>>& rows) {
  std::vector<DropItemData*> likely;
  for (auto& row : rows)
    if (!row->ThingDef.empty() && row->Rate > 0) likely.push_back(row);
  // The index counts within the filtered vector, not within rows: if row 0 is left out for a Rate
  // of 0, index 0 means row 1.
  int drawn = placeByWeight(likely, byRate);
  return drawn < 0 ? nullptr : likely[drawn];
}

}  // namespace

void ThingLuaHelperBase::putDown(ItemThing* item, bool needclick) {
  thing()->get_map()->DropItem(item, thing()->Key, {.click = needclick});
}

// The line gets the name as {0} and the count as {1}. A null record leaves out the story record,
// but the item is still dropped and announced.
void ThingLuaHelperBase::gain(const char* record, const char* line, ItemThing* item, bool needclick) {
  Str name = item->GetName();  // a stack on the ground may take it in
  int count = item->Count;
  putDown(item, needclick);
  tell(line, name, count);
  if (record) MapStoryMgr::TryRecord(record, {item});
}

List<Ref<ItemThing>> ThingLuaHelperBase::DropAwardItem(const Str& name, int count, const Str& stuff, int ArtIndex,
                                                       float q) {
  auto& things = *ThingMgr::Instance;
  Ref<Object> art;
  // One art is picked for the whole award, so its stacks look alike. A negative ArtIndex leaves
  // the art alone, 0 picks at random, and higher values count from one: 3 asks for art 2.
  if (ArtIndex >= 0) art = ArtIndex == 0 ? things.RandomArtData(name) : things.GetArtData(name, ArtIndex - 1);
  auto items = thing()->get_map()->DropItems(name, stuff, count, 0, {.found = false, .carry = false});
  if (!items) return nullptr;
  Tally tally;
  for (auto& item : items) {
    if (art) item->SetArtData(art);
    // A q of zero or less leaves the quality the item came with.
    if (q > 0) item->SetQuality(q);
    // The parameter count hides the helper of that name, hence the qualified call. Counting has to
    // come before putDown, because a stack on the ground may absorb the item.
    Tolvaran::count(tally, item);
    putDown(item, true);
  }
  tellAll(tally, false);
  MapStoryMgr::TryRecord("DropAwardItem", {items});
  return items;
}

ItemThing* ThingLuaHelperBase::DropRandomItem(const Str& lable, int minr, int maxr, bool FsItem) {
  Ref item = ItemRandomMachine::RandomItem(GameUlt::String2Enum<g_emItemLable>(lable), minr, maxr);
  if (!item) return nullptr;
  // The state is set and the message sent before gain puts the item down, while it is still sure
  // to be a stack of its own.
  if (FsItem) {
    item->FSItemState = 1;
    MessageMgr::Instance->AddMessage(MessageId::BearsOnFengshui, {item});
  }
  gain("DropRandomItem", "{0} X {1}", item, false);
  return item;
}

ItemThing* ThingLuaHelperBase::DropEsoteric(const Str& name) {
  Ref item = ThingMgr::Instance->AddSysEsotericaItem(0, name, World::Instance->map);
  if (item) gain("DropEsoteric", "获得秘籍：{0} X {1}", item);
  return item;
}

void ThingLuaHelperBase::DropFabao(int kind, const Str& oitemname, const Str& osutff, const Str& name, const Str& desc,
                                   float q, int rate, int godcount) {
  if (Ref item = makeFabao(kind, oitemname, osutff, name, desc, q, rate, godcount))
    gain("DropFabao", "{0} X {1}", item);
}

ItemThing* ThingLuaHelperBase::DropEsotericCustomize(const Str& namePrefix, int nKind, int nEsoericaType,
                                                     float valueCoe, int difficulty, int gongLevel,
                                                     const Str& valueDesc) {
  Ref item = makeBook(namePrefix, nKind, nEsoericaType, valueCoe, difficulty, gongLevel, valueDesc);
  gain(nullptr, "获得秘籍：《{0}》 X {1}", item);
  return item;
}

void ThingLuaHelperBase::DropSuperPartItem(const Str& superpartname) {
  Ref item = ItemRandomMachine::GetSuperPartItem(superpartname);
  if (!item) return;
  putDown(item, true);
  // The part's name is the third argument but is shown second: an item "Sword" with part "Edge"
  // reads "Sword[Edge] X 1".
  tell("{0}[{2}] X {1}", item->GetName(), item->Count, PracticeMgr::Instance->GetSuperPartName(superpartname));
}

// The meaning of p depends on the name. With a name, p is the seed and the fourth argument is -1;
// without one, the seed is drawn at random and p moves to the fourth argument. So p = 0.5 is a
// seed for a named spell only.
void ThingLuaHelperBase::DropSpell(int level, const Str& name, float p) {
  float seed = name.empty() ? float(World::RandomRange(-1000000, 1000000)) : p;
  Ref item = PracticeMgr::Instance->RandomSpellItem({}, name, seed, name.empty() ? p : -1, level);
  if (item) gain("DropSpell", "获得符咒：{0} X {1}", item);
}

void ThingLuaHelperBase::DropAwardItemFromCache(const List<Ref<DropItemData>>& cache, int mode, int count) {
  if (!cache) return;
  // Tally and list span all rounds, so count = 3 still gives one line and one story record, not
  // three.
  Tally tally;
  List<Ref<Thing>> dropped;
  for (int i = 0; i < count; ++i)
    for (auto& item :
         thing()->get_map()->DropItems(cache, thing(), 0, {.found = false, .carry = false, .mode = mode})) {
      Tolvaran::count(tally, item);
      putDown(item, false);
      dropped.Add(item);
    }
  tellAll(tally, true);
  MapStoryMgr::TryRecord("DropAwardItemFromCache", {dropped});
}

// A nonzero mode draws at most one row per round by weight. Mode 0 rolls each row on its own Rate,
// so a single round may yield several books or none.
void ThingLuaHelperBase::DropEsotericFromCache(const List<Ref<DropItemData>>& cache, int mode, int count) {
  std::vector<Str> names;
  for (int i = 0; i < count; ++i) {
    if (mode != 0) {
      if (auto row = drawByWeight(cache)) names.push_back(row->ThingDef);
      continue;
    }
    for (auto& row : cache)
      if (World::RandomRate(row->Rate)) names.push_back(row->ThingDef);
  }
  // Dropping starts only after the last draw, so nothing DropEsoteric does can come between the
  // rolls. Each book is announced and recorded by itself, and a name drawn twice is dropped twice.
  for (auto& name : names) DropEsoteric(name);
}

}  // namespace Tolvaran
