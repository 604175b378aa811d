/*
 * Does the work that several script helpers share: it fills values into translated texts, looks up
 * sects, uncovers places and makes treasures and books. An unknown sect gives an empty or zero
 * answer, while a book that can't be made is an error for the script that asked. What discover
 * finds out also becomes a line of the running story's result.
 */
#include "lua/scripting.h"

#include "fight/fabao_data.h"
#include "game/world.h"
#include "things/enums/item_lable.h"
#include "things/item_random_machine.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran::Scripting {

// Players would read "{1}". Where no value is given at all, the sign may stand in somebody's name.
static void tellOfEmptyPlaces(const Str& txt, int values) {
  constexpr int MostPlaces = 10;
  // Starts at the first number without a value: with one value given it looks for "{1" up to "{9".
  // The closing bracket is left out of the search, so that a place with a format, such as
  // "{1:F0}", is found too.
  for (int i = values; values && i < MostPlaces; ++i)
    if (txt.sv().find("{" + std::to_string(i)) != txt.sv().npos && GivenNames::isByMod())
      GivenNames::tell(formatText("nothing is put in the place of {{{0}}} in \"{1}\"", i, txt),
                       [] { return std::string(); });
}

Str filledIn(const Str& txt, Rest objs) {
  tellOfEmptyPlaces(txt, objs.Count());
  auto values = List<Value>::make();
  for (auto& value : objs) values.Add(value);
  return TFMgr::Get(txt, values);
}

Str schoolName(int id) {
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(id);
  return school ? school->Name : Str();
}

int schoolRank(int id) {
  SchoolData* school = SchoolGlobleMgr::Instance->GetSchoolData(id);
  return school ? int(school->Rank) : 0;
}

bool discover(const Str& place) {
  if (place.empty()) return false;
  // Must come before the unlocking, as the name is used below to fetch a definition that is read
  // without a test for null.
  check(place, PlacesMgr::m_mapPlaces);
  bool found = PlacesMgr::Instance->UnLockPlace(place);
  if (found)
    tell("发现新的地点：{0}", PlacesMgr::Instance->GetPlaceDef(place)->DisplayName);
  else
    tell("但是这个地点你已经知道了");
  return found;
}

ItemThing* makeFabao(int kind, const Str& item, const Str& stuff, const Str& name, const Str& desc, float quality,
                     int rate, int godcount) {
  // Kind 0 is made for fights; every other number gives the treasure label.
  auto label = kind == 0 ? g_emItemLable::FightFabao : g_emItemLable::TreasureFabao;
  ItemThing* fabao = ItemRandomMachine::RandomFabao(label, 0, 12, quality, item, stuff, rate, true);
  if (!fabao) return nullptr;
  // An empty name or description leaves the one that the item was made with.
  if (!name.empty()) fabao->SetName(name);
  if (!desc.empty()) fabao->SetDesc(desc);
  fabao->Fabao->AddGodCount(godcount);
  return fabao;
}

ItemThing* makeBook(const Str& namePrefix, int element, int type, float valueCoe, int difficulty, int gongLevel,
                    const Str& valueDesc) {
  ItemThing* book = ThingMgr::Instance->AddEsotericaItemCustomize(0, World::Instance->map, namePrefix,
                                                                  g_emElementKind(element), g_emEsotericaType(type),
                                                                  valueCoe, difficulty, gongLevel, valueDesc);
  // Never null, unlike makeFabao: if no book was made, this throws with the prefix as the name
  // that was wrong.
  return &existing(book, namePrefix);
}

}  // namespace Tolvaran::Scripting
