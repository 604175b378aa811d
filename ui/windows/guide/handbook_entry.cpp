/*
 * Turns one record of the handbook into what a window can draw: a title, a picture, a frame, a
 * tooltip and whether it has been discovered. The constructor does the lookups once, going by the
 * record's kind to the manager that holds the matching definition, and leaves the results in plain
 * fields. topic() builds on the title, tip and lit found there, so the same record must be passed
 * to both. The managers' instances are used without a check, so they must exist before an entry is
 * made.
 */
#include "ui/windows/guide/handbook_entry.h"

#include "core/text/convert.h"
#include "defs/building_data.h"
#include "defs/enums/thing_type.h"
#include "defs/plant_data.h"
#include "defs/thing_def.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/comment_topics.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "practice/formations/zhen_defs.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/magic_def.h"
#include "practice/practice_mgr.h"
#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/event_defs.h"
#include "story/events/game_event_mgr.h"
#include "story/handbook/illustrated_hand_txt.h"
#include "things/thing_mgr.h"
#include "ui/windows/panels/texts.h"
#include "world/outer/place_def.h"
#include "world/outer/places_mgr.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

namespace {

// The picture of an entry, and what the handbook tells of it.
using Facts = std::pair<Str, Str>;

template <class Def>
Str descOf(Def* def) {
  // A lookup that found nothing gives an empty text, so factsOf can pass on its result without
  // testing it first.
  return def ? def->Desc : Str();
}

Facts ofThing(g_emThingType type, const Str& name) {
  // The picture is an address put together from the type's number and the name, so it is returned
  // even if there is no definition. In that case just the description is empty. For a discovered
  // building the constructor later adds a material after a comma.
  ThingDef* def = ThingMgr::Instance->GetDef(type, name, false);
  return {formatText("thing://{0},{1}", int(type), name), def ? def->get_Desc() : Str()};
}

Facts ofPlant(const Str& name) {
  Facts facts = ofThing(g_emThingType::Plant, name);
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Plant, name, false);
  // The lines about the crop follow the description on a new line, and just for plants with a
  // harvest time above zero. Other plants keep the bare description that ofThing found.
  if (def && def->Plant && def->Plant->HarvestDays > 0) facts.second += "\n" + cropText(def);
  return facts;
}

// What a building is shown in.
Str materialOfBuilding(const Str& name) {
  ThingDef* def = ThingMgr::Instance->GetDef(g_emThingType::Building, name, false);
  if (!def || !def->Building) return {};
  // Floors and roofs are shown in wood without asking which materials suit them. Other buildings
  // take the first one that the manager lists, or an empty name if it lists none.
  if (def->Building->IsFloor > 0 || def->Building->IsRoof > 0) return "Item_Wood";
  auto fitting = ThingMgr::Instance->GetBuildingAllStuff(name);
  return fitting.empty() ? Str() : fitting[0]->Name;
}

Facts ofRace(const Str& name) {
  RaceDef* race = NpcMgr::Instance->GetRaceDef(name);
  LsRaceInfo* beast = LingShouMgr::dicLsRaceInfo.get(name);
  // The text of a spirit beast wins if it has one. Otherwise the race's own description is used
  // with its products appended, and a name known to neither table gives two empty texts.
  return {race ? race->TexPath : Str(),
          beast && !beast->desc.empty() ? beast->desc : descOf(race) + (race ? productsOf(*race) : Str())};
}

// The position in the list below plus one is the frame: Boss stands at index 2 and gives 3, the
// frame that Practice gets without a look at its label. A kind other than Race starts at the end
// of the list and so gets 0, even if its label is one of those listed.
int frameOf(const IllHandData& data) {
  using enum IllHandLabel;
  if (data.kind == IllHandKind::Practice) return 3;
  // The order is part of the result: the window uses the number as the index of a background, so
  // moving a label here changes its colour.
  const IllHandLabel framed[] = {Animal, LsAnimal, Boss, JYAnimal, YsAnimal};
  auto found = data.kind == IllHandKind::Race ? std::ranges::find(framed, data.label) : std::end(framed);
  return found == std::end(framed) ? 0 : int(found - framed) + 1;
}

// Picks the source by kind. Things, plants and races have pictures of their own, weather and
// places choose between two, a practice brings its icon in the record, and the remaining kinds
// share one fixed picture per kind.
Facts factsOf(const IllHandData& data) {
  const Str& name = data.name;
  switch (data.kind) {
    case IllHandKind::Item: return ofThing(g_emThingType::Item, name);
    case IllHandKind::Building: return ofThing(g_emThingType::Building, name);
    case IllHandKind::Plant: return ofPlant(name);
    // Rocks are looked up among the plants, but through ofThing, so no lines about a crop are
    // added.
    case IllHandKind::Rock: return ofThing(g_emThingType::Plant, name);
    case IllHandKind::Race: return ofRace(name);
    case IllHandKind::Spell:
      return {"res/Sprs/object/object_fuzhou02b", descOf(PracticeMgr::Instance->GetSpellDef(name))};
    case IllHandKind::Gong: return {"res/Sprs/ui/icon_TYgongfa01", descOf(PracticeMgr::Instance->GetGongDef(name))};
    case IllHandKind::Weather: {
      WeatherDef* def = GameEventMgr::Instance->GeWeatherDef(name);
      // The larger choice is TexPath; Icon stands in when that is empty. The text is the name, not
      // a description.
      return {def->TexPath.empty() ? def->Icon : def->TexPath, def->DisplayName};
    }
    case IllHandKind::Magic: {
      MagicDef* def = PracticeMgr::Instance->GetMagicDef(name);
      return {"res/Sprs/ui/icon_TYshentong01", def ? def->get_Desc() : Str()};
    }
    case IllHandKind::School:
      // A school's record carries its number written as text, which has to be converted before the
      // lookup.
      return {"res/Sprs/ui/icon_TYmenpai01", descOf(SchoolGlobleMgr::Instance->GetSchoolData(toValue<int>(name.sv())))};
    case IllHandKind::Place: {
      PlaceDef* def = PlacesMgr::Instance->GetPlaceDef(name);
      return {def->Icon.empty() ? Str("res/Sprs/map/map_tongyong01") : def->Icon, def->Desc};
    }
    case IllHandKind::MapStory: {
      auto story = AllIllustratedHandMgr::Instance->GetIHMapStory(name);
      return {"res/Sprs/ui/icon_chuandao01", story ? story->desc : Str()};
    }
    case IllHandKind::Zhen: {
      ZhenSuitDef* def = ZhenMgr::Instance->GetSuitDef(name);
      return {"res/Sprs/ui/icon_TYshangguzhengfa01", def ? def->Description : Str()};
    }
    case IllHandKind::SlotSuit:
      // Slot suits and practices have their descriptions in the comments' table, not with a
      // manager of definitions.
      return {"res/Sprs/ui/icon_TYzhengfa01",
              descOf(CommentMgr::GetCommentData({CommentSecondaryUITypes::ZhenSlotSuit, name}))};
    case IllHandKind::Practice: return {data.icon, descOf(CommentMgr::GetCommentData({name}))};
  }
  // A kind without a case above gets neither picture nor text.
  return {};
}

}  // namespace

HandbookEntry::HandbookEntry(const IllHandData& data) {
  auto& handbook = *AllIllustratedHandMgr::Instance;
  auto [picture, desc] = factsOf(data);
  // A practice takes its title from the comments' table if it has an entry there. Without one, and
  // for the other kinds, the record's displayname is used.
  Ref way = data.kind == IllHandKind::Practice ? CommentMgr::GetCommentData({data.name}) : nullptr;
  title = way ? way->Title : data.displayname;
  icon = picture;
  frame = frameOf(data);
  // Just the value 1 counts as discovered. The window's filter makes the same comparison, and the
  // two must agree, or the list would show grey entries among the owned ones.
  lit = handbook.GetLighten(data.type, data.label, data.name) == 1;
  // The material is added only after discovery, so this line needs both icon and lit to be set
  // already.
  if (lit && data.kind == IllHandKind::Building) icon = formatText("{0},{1}", icon, materialOfBuilding(data.name));
  // Fish have a record of the catch as well. It may be null, and then a discovered fish shows its
  // description alone.
  auto caught = data.label == IllHandLabel::Fish ? handbook.GetHandMapData(data.type, data.label, data.name) : nullptr;
  // An undiscovered entry tells how to discover it and keeps its description back, although that
  // has been looked up by now.
  if (!lit)
    tip = tr(IllustratedHandTxt::UnLockDesc(data.kind, data.label));
  else if (caught)
    tip = tr("{0}\n最大重量：{1:f1}斤\n捕获数量：{2}", desc, caught->fParam, caught->count);
  else
    tip = desc;
}

Ref<CommentUIDef> HandbookEntry::topic(const IllHandData& data) const {
  using Window = CommentSecondaryUITypes;
  // Built on the first call and kept. The kinds listed here get a topic made from their name,
  // title and tip; Gong, SlotSuit and Practice are missing because they are handled separately
  // below.
  static const std::map<IllHandKind, const char*> made = {{IllHandKind::Item, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Spell, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Building, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Plant, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Rock, CommentNormalInletTypes::Thing},
                                                          {IllHandKind::Weather, CommentMainUITypes::Weather},
                                                          {IllHandKind::Magic, CommentGongSubclassTypes::Magic},
                                                          {IllHandKind::School, Window::SectSummary},
                                                          {IllHandKind::Place, Window::Location},
                                                          {IllHandKind::Race, CommentNpcTypes::Animal},
                                                          {IllHandKind::MapStory, Window::MapStory},
                                                          {IllHandKind::Zhen, Window::ZhenGraph}};
  // An entry that is still undiscovered has no topic either.
  if (!lit || !CommentMgr::Instance) return nullptr;  // the menu has none
  // A Gong's topic is built from its definition, so title and tip are not passed along.
  if (data.kind == IllHandKind::Gong)
    return CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::Gong,
                                                           PracticeMgr::Instance->GetGongDef(data.name));
  if (auto kind = made.find(data.kind); kind != made.end())
    return CommentMgr::GenCommentUIDef(kind->second, data.name, title, tip);
  // What is left is looked up in the table instead of being made, in the same table that gave
  // factsOf the description.
  return CommentMgr::GetCommentData({data.kind == IllHandKind::SlotSuit ? Window::ZhenSlotSuit : "", data.name});
}

}  // namespace Tolvaran
