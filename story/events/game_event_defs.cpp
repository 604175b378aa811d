// Reading and finding the definitions of events, drivers and weathers.
#include "core/files/file_util.h"
#include "core/log/assert.h"
#include "core/log/log.h"
#include "core/script/given_names.h"
#include "core/tables/inherit.h"
#include "core/text/first_hints.h"
#include "core/text/string_util.h"
#include "core/text/unicode.h"
#include "core/xml/xml.h"
#include "defs/defs_loader.h"
#include "defs/table_rows.h"
#include "defs/xml_text.h"
#include "game/difficulty_mgr.h"
#include "game/difficulty_pack.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/mod_files.h"
#include "save/records/sl_eventdriver.h"
#include "story/events/event_base.h"
#include "story/events/game_event_mgr.h"

namespace Tolvaran {

namespace {

constexpr const char* Drivers = "Settings/World/EventDriver.xml";
constexpr const char* Events = "Settings/World/Events";

// The definitions are static and outlast a single game, so they are read once. ReloadSettings
// makes the Init methods read them again.
bool mustRead(bool known) { return !known || GameWatch::Instance()->ReloadSettings; }

// Great dangers don't wait longer than that.
void limitProtection(EventDriverDef* driver) {
  // Changes the driver in place. A second call finds nothing above 1000, so GetDriverDef and
  // GetCurDriver may both run it. A Lv4 type with 1500 comes down to 300, one with 900 keeps its
  // 900, and types of other names keep whatever they have.
  for (auto& type : driver->Types)
    if (type->ProtectTime > 1000) {
      if (type->Name == "Lv4") type->ProtectTime = 300;
      if (type->Name == "Lv3") type->ProtectTime = 200;
    }
}

// A language may bring the drivers' texts in a single file as well.
void translateDrivers(const Dict<Str, Ref<EventDriverDef>>& drivers) try {
  // No such file, or an empty one, leaves the texts as they are. An error while reading it is
  // logged and goes no further, so a broken translation can't stop the loading.
  const Str file = ModFiles::GetLanguageFile(Drivers);
  auto text = file.empty() ? std::nullopt : GFileUtil::ReadTXT(file);
  if (!text || text->empty()) return;
  for (auto& words : fromXml<XmlTexts>(*text, file.str())->texts)
    if (EventDriverDef* driver = words->Name.isNull() ? nullptr : drivers.get(words->Name).get())
      GameUlt::FillText(driver, words);
} catch (const std::exception& e) { KLog::Err("{0}", e.what()); }

// An unknown flag is no condition.
g_emWorldFlag flagOf(const DefsLoader::TabRow& row) {
  // The default value stands for "no condition", and mayHappen tests for just that. An unknown
  // name is reported and then treated the same way.
  const Str name = row["WorldFlag"];
  if (name.empty()) return {};
  auto flag = parseValue<g_emWorldFlag>(name);
  if (!flag) reportBadRow(row, formatText("there is no world flag {0}", name));
  return flag.value_or(g_emWorldFlag());
}

// The game's own events are read first, and have all kinds that its drivers draw.
void tellIfNeverDrawn(const EventData& event, const DefsLoader::TabRow& row, const std::vector<std::string_view>& drawn,
                      FirstHints& hints) {
  // Looks at the index of kinds before InitEvents has added this event to it. So a mod's new kind
  // is reported for its first event only: the second already finds the kind there.
  if (event.FromMod.empty() || event.Kind.empty() || GameEventMgr::m_mapKind2Ids.ContainsKey(event.Kind)) return;
  reportBadRow(row, formatText("events of the kind {0} never come by chance, only {1}{2}", event.Kind,
                               joinText(", ", drawn), hints(event.Kind.sv(), drawn)));
}

void tellOfTaken(int number, const DefsLoader::TabRow& row) {
  reportBadRow(row, formatText("another event has the number {0}; this one never comes", number));
}

// An empty name passes, for an event without a class shows its text and does nothing else. A class
// that exists but doesn't derive from EventBase is refused.
bool isEventClass(const Str& name) {
  const Class* type = name.empty() ? EventBase::classInfo() : findClassByShortName(name);
  return type && type->isA(EventBase::classInfo());
}

// Gathered when the first wrong class name needs hints, then kept for later ones.
const std::vector<std::string_view>& eventClasses() {
  static std::vector<std::string_view> names;
  if (names.empty())
    for (const Class* type : allClasses())
      if (type->isA(EventBase::classInfo())) names.push_back(type->shortName());
  return names;
}

}  // namespace

Color WeatherDef::get_SunColor() const { return GameUlt::HtmlString2Color(SunColorTxt); }

void GameEventMgr::InitDriver() {
  if (!mustRead(bool(m_mapDrives))) return;
  KLog::Dbg("Load GameEventDrivers");
  m_mapDrives = Dict<Str, Ref<EventDriverDef>>::make();
  for (auto& place : ModFiles::placesOfGameAndPlayer(Drivers))
    ModFiles::LoadXmlFile<EventDriverDefs>(place.path, [](auto file, auto&) {
      // Holds the names of this one file. A driver repeated within a file is logged and the first
      // one stays, while a driver of the same name from a later place replaces the earlier one in
      // m_mapDrives.
      auto read = Dict<Str, Ref<EventDriverDef>>::make();
      for (auto& def : file->Drivers)
        if (read.ContainsKey(def->Name))
          KLog::Err("there are two drivers {0}", def->Name);
        else
          m_mapDrives[def->Name] = read[def->Name] = def;
    });
  // Texts come after all places are read, so that they reach the drivers that were left in the map
  // and not ones replaced since.
  ModsMgr::Instance->DoXmlDefsLanguage("Settings/World/EventDriver", m_mapDrives);
  translateDrivers(m_mapDrives);
  KLog::Dbg("Load GameEventDrivers Count:{0}", m_mapDrives.Count());
}

void GameEventMgr::InitEvents() {
  if (!mustRead(bool(m_mapEvents))) return;
  // Both maps are made anew together: RandomEvent takes numbers from m_mapKind2Ids and uses what
  // m_mapEvents has for them without a test for null.
  m_mapEvents = Dict<int, Ref<EventData>>::make();
  m_mapKind2Ids = Dict<Str, List<int>>::make();
  // Views into the Kind of events that m_mapEvents keeps, used for the hints while the rows are
  // read.
  std::vector<std::string_view> drawn;  // kinds
  FirstHints hints;
  forEachRow(DefsLoader::LoadTabFolder(Events, DefsLoader::FirstRow), [&](auto& row) {
    auto event = readRow<EventData>(row);
    if (event->ID == 0) return;
    // The first row with a number keeps it. Later ones are reported and left out before they can
    // touch either map.
    if (m_mapEvents.ContainsKey(event->ID)) return tellOfTaken(event->ID, row);
    // FirstCheck asks whether RuntimeFlag is empty and whether it starts with "NO_", so a stray
    // blank would change the answer.
    for (Str* text : {&event->RuntimeFlag, &event->FromDLC, &event->FromDLC2})
      if (!text->empty()) *text = Str(trimmed(text->sv()));
    // With a weight of 0 RandomEvent passes it over, but it stays in the map and can still be
    // found by its number.
    if (!isEventClass(event->ClassName)) {
      event->Weight = 0;  // it would end each draw among the events of its kind
      reportBadRow(
          row, formatText("there is no event {0}{1}", event->ClassName, hints(event->ClassName.sv(), eventClasses())));
    }
    event->WorldFlag = flagOf(row);
    // Where the event was written down. reportFailure names file and row when an event of a mod
    // fails later.
    event->FromMod = row.Flag();
    event->File = row.table().Source;
    event->Row = row.Row();
    // Has to come before the kind is entered below, or the kind would seem known.
    tellIfNeverDrawn(*event, row, drawn, hints);
    m_mapEvents[event->ID] = event;
    // The list is a shared handle: what is added to ids after the assignment is in the map's list
    // too. Events without a kind are gathered under the empty name.
    auto ids = m_mapKind2Ids.get(event->Kind);
    if (!ids) {
      m_mapKind2Ids[event->Kind] = ids = List<int>::make();
      if (event->FromMod.empty() && !event->Kind.empty()) drawn.push_back(event->Kind.sv());
    }
    ids.Add(event->ID);
  });
  // A blank cell in a translation keeps the original text.
  forEachTranslation(Events, m_mapEvents, [](EventData& event, auto& row) {
    for (auto [text, column] : {std::pair(&event.Name, "Name"),
                                {&event.Desc, "Desc"},
                                {&event.sParam1, "sParam1"},
                                {&event.sParam2, "sParam2"}})
      if (Str translated = row[column]; !translated.empty()) *text = translated;
  });
}

void GameEventMgr::InitWeather() {
  if (!mustRead(bool(m_mapWeathers))) return;
  KLog::Dbg("Load WeatherDef");
  // Init later gives these names to the handbook, so only weathers that come from no mod are
  // taken, and none twice.
  illhanditem = List<Str>::make();
  DefsLoader::LoadXmlInheritDefs<WeatherDefs>("Settings/Weather", m_mapWeathers, {.each = [](WeatherDef* def, auto) {
                                                if (def->FromMod.empty() && !illhanditem.Contains(def->Name))
                                                  illhanditem.Add(def->Name);
                                              }});
  KLog::Dbg("Load WeatherDef Count:{0}", m_mapWeathers.Count());
}

// The name must be known. What comes back is the shared definition, already limited, so a change
// to it shows everywhere; GetNewDriverDef is for changing.
EventDriverDef* GameEventMgr::GetDriverDef(const Str& name) {
  GException::G_Assert(m_mapDrives.ContainsKey(name), name);
  EventDriverDef* def = DefsLoader::GetDef(name, m_mapDrives);
  limitProtection(def);
  return def;
}

Ref<EventDriverDef> GameEventMgr::GetNewDriverDef(const Str& name) {
  Ref copy = new EventDriverDef;
  EventDriverDef* from = GetDriverDef(name);
  inherit(copy, from);
  copy->_Init = true;
  // A list of its own with a new record for each type, so that changing a type in the copy leaves
  // the definition as it was.
  copy->Types = List<Ref<EventDriverTypeData>>::make();
  for (auto& type : from->Types) {
    copy->Types.Add(new EventDriverTypeData);
    GameUlt::CopyJsonProperty(type, copy->Types.last());
  }
  return copy;
}

// Made at the first call and kept. A difficulty pack goes before the driver named in Data. Without
// a pack this is the shared definition itself and not a copy. The limit is applied here again
// because a driver made from a pack need not have passed through GetDriverDef.
EventDriverDef* GameEventMgr::GetCurDriver() {
  if (CurDriver) return CurDriver;
  CurDriver = Data->DifPack ? DifficultyMgr::Instance->MakeDriver(Data->DifPack) : Ref(GetDriverDef(Data->Driver));
  limitProtection(CurDriver);
  return CurDriver;
}

// Null if the game has no pack. Otherwise ClosedDLC is sure to be there, so callers needn't test
// for it.
DifficultyPack* GameEventMgr::GetDifPack() {
  DifficultyPack* pack = Data->DifPack;
  if (pack && !pack->ClosedDLC) pack->ClosedDLC = Set<Str>::make();
  return pack;
}

void GameEventMgr::SetDifPack(DifficultyPack* pack) {
  Data->DifPack = pack;
  // GetCurDriver returns the driver it has kept, so a new pack would have no effect unless the
  // driver were made anew here.
  CurDriver = DifficultyMgr::Instance->MakeDriver(pack);
}

// An empty name means no weather and gives null. Any other name has to be known.
WeatherDef* GameEventMgr::GeWeatherDef(const Str& name) {
  if (name.empty()) return nullptr;
  if (!m_mapWeathers.ContainsKey(name)) GivenNames::deny(name, m_mapWeathers);
  GException::G_Assert(m_mapWeathers.ContainsKey(name), name);
  return DefsLoader::GetDef(name, m_mapWeathers);
}

bool GameEventMgr::HasAffixWeather(const Str& name) const {
  // For "Rain" it looks for a weather "Affix_Rain".
  return !name.empty() && m_mapWeathers.ContainsKey("Affix_" + name.str());
}

// For numbers that must exist. Step and TriggerEvent ask m_mapEvents themselves, as they have to
// cope with a number that is gone.
EventData* GameEventMgr::GetEventData(int id) const {
  EventData* event = m_mapEvents.get(id);
  GException::G_Assert(event, std::to_string(id));
  return event;
}

}  // namespace Tolvaran

#include "story/events/event_defs.inc"
