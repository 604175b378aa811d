/*
 * Matches what can be discovered with what the player has discovered. The Add methods turn
 * definitions into entries, which add() and AddData() file in m_IllDatas by book, chapter and
 * name. SetLighten() and SetHandMapData() write the player's side, and both ask mayNote() before a
 * new key is stored. SetLighten() ignores names without an entry, so definitions have to be handed
 * over before progress can be noted. The counts, too, go by the entries and not by the player's
 * notes.
 */
#include "story/handbook/all_illustrated_hand_mgr.h"

#include <set>
#include <tuple>

#include "core/files/script_reach.h"
#include "core/json/players_record.h"
#include "core/script/before_call.h"
#include "core/text/convert.h"
#include "defs/defs_loader.h"
#include "defs/item_data.h"
#include "defs/stand_ins.h"
#include "defs/table_rows.h"
#include "defs/thing_def.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "mods/mod_faults.h"
#include "npc/population/race_def.h"
#include "online/player_data_mgr.h"
#include "practice/formula_defs.h"
#include "practice/gong_def.h"
#include "practice/magic_def.h"
#include "story/enums/ill_hand_kind.h"
#include "story/enums/ill_hand_label.h"
#include "story/enums/ill_hand_type.h"
#include "story/events/event_defs.h"
#include "things/enums/item_lable.h"
#include "world/outer/place_def.h"
#include "world/schools/school_globle_mgr.h"

namespace Tolvaran {

using Book = IllHandType;
using Label = IllHandLabel;

namespace {

constexpr const char* Stories = "Settings/IllustratedHand/IHMapStories/IHMapStories.txt";
constexpr float WriteWithin = 60;

// This one building can be discovered but adds to neither the total nor the number discovered.
bool isCounted(const Str& name) { return name != "Building_RPG_YingTianTai"; }
// Finds "Base" anywhere in the name, with this capital: both "PlantBase" and "BaseRock" match,
// "Database" doesn't.
bool isBase(const Str& name) { return name.sv().find("Base") != std::string_view::npos; }

// Kinds of items not listed get None, which keeps them out of the handbook unless their definition
// names a chapter.
Label chapterOf(g_emItemLable item) {
  using enum g_emItemLable;
  switch (item) {
    case Wood:
    case WoodBlock:
    case Rock:
    case RockBlock:
    case Metal:
    case Leather:
    case Cloth:
    case MetalBlock: return Label::Material;
    case PlantProduct:
    case LeftoverMaterial: return Label::WOther;
    case Ingredient:
    case Meat:
    case Food: return Label::Food;
    case Bone:
    case Drug: return Label::Baowu;
    case Weapon:
    case Clothes:
    case Trousers:
    case Tool: return Label::Equip;
    case Dan: return Label::Dan;
    case SpellPaper:
    case LingStone:
    case SoulCrystal: return Label::DOther;
    case Treasure: return Label::Treasure;
    default: return Label::None;
  }
}

// What can be discovered without mods. Scripts can put anything into the handbook itself.
std::set<std::tuple<Book, Label, std::string>>& ofGame() {
  // Never freed, so it stays usable while other static objects are destroyed at exit. Entries are
  // only added, also across a reload of the settings.
  static auto& entries = *new std::set<std::tuple<Book, Label, std::string>>;
  return entries;
}

// What the game itself has always finds room, as there is only so much of it; but the player discovers it himself, and
// no mod for him.
bool mayNote(Book kind, Label label, const Str& name) {
  if (ofGame().contains({kind, label, name.str()})) return !ModFaults::isModAtWork();
  return PlayersRecord::hasRoom(name + name);  // some are written twice
}

}  // namespace

void AllIllustratedHandMgr::InitConfig() {
  // All managers hand theirs over again as they are read, and what a mod had may be gone.
  if (GameWatch::Instance()->ReloadSettings) m_IllDatas = nullptr;
  InitMapStories();
  InitNpcPratice();
}

PlayerI11HandData* AllIllustratedHandMgr::get_Data() const {
  // The cast isn't checked: PlayerIllustratedData has to hold a PlayerI11HandData.
  return static_cast<PlayerI11HandData*>(PlayerDataMgr::Instance()->PlayerIllustratedData.get());
}

// --- What the player has discovered ---

int AllIllustratedHandMgr::GetLighten(Book kind, Label lable, const Str& key) const {
  return get_Data()->LightenIll.get(kind).get(lable).get(key);
}

// Notes the state if the game's mode counts, the entry exists and the state is a new one. Scripts
// can raise a state but not lower it, and a first note also needs mayNote().
void AllIllustratedHandMgr::SetLighten(Book kind, Label lable, const Str& key, int state, bool noneedmode) {
  // Relies on the order of g_emGameMode: all modes after Challenge are those that don't count.
  if (!noneedmode && GameWatch::Instance()->Mode > g_emGameMode::Challenge) return;
  // The first chapter of the book that has the name wins. If none has it, the label stays None and
  // the check for an entry below ends the call.
  if (lable == Label::None)
    for (auto& [label, chapter] : m_IllDatas.get(kind))
      if (chapter.ContainsKey(key)) {
        lable = label;
        break;
      }
  const int before = GetLighten(kind, lable, key);
  if (!GetDatas(kind, lable).ContainsKey(key) || before == state) return;
  if (ScriptActs::now() && state < before) return;  // what the player has discovered stays
  // Asked just for keys not noted before, so raising a state from 1 to 2 needs no further room.
  if (!get_Data()->LightenIll.get(kind).get(lable).ContainsKey(key) && !mayNote(kind, lable, key)) return;
  get_Data()->LightenIll[kind][lable][key] = state;
  get_Data()->Upload(WriteWithin);
}

// The notes go by the story's name, so the number is translated first; an unknown number does
// nothing.
void AllIllustratedHandMgr::SetLighten_MapStory(int id) {
  if (IllHandMapStory* story = m_mapstory.get(id)) SetLighten(Book::Tessvar, Label::MapStory, story->name, 1);
}

// Any state from 1 up counts as discovered: entries with the states 0, 1 and 2 give 2 of 3.
void AllIllustratedHandMgr::GetLabelCount(Book type, Label label, Out<int> lightencount, Out<int> maxcount) const {
  lightencount = maxcount = 0;
  for (auto& [name, data] : GetDatas(type, label)) {
    if (!isCounted(name)) continue;
    ++maxcount;
    lightencount += GetLighten(type, label, name) >= 1;
  }
}

int AllIllustratedHandMgr::GetCount(Book type) const {
  int sum = 0, lit, all;
  for (auto& [own, labels] : m_IllDatas)
    for (auto& [label, chapter] : labels)
      if (type == Book::None || type == own) {
        GetLabelCount(own, label, lit, all);
        sum += all;
      }
  return sum;
}

// Walks the chapters in which the player has notes, but GetLabelCount() counts by the entries
// there are. A note on something whose definition is gone, such as that of a removed mod, doesn't
// count.
int AllIllustratedHandMgr::GetLightenCount(Book type) const {
  int sum = 0, lit, all;
  for (auto& [own, labels] : get_Data()->LightenIll)
    for (auto& [label, chapter] : labels)
      if (type == Book::None || type == own) {
        GetLabelCount(own, label, lit, all);
        sum += lit;
      }
  return sum;
}

// Finds or makes the record of a key and updates its two values. Unlike SetLighten() it doesn't
// ask whether the handbook has such an entry. A new record joins the player's data only if
// mayNote() agrees.
IllHandMapData* AllIllustratedHandMgr::SetHandMapData(Book kind, Label lable, const Str& key, int count, float fParam) {
  Ref data = GetHandMapData(kind, lable, key);
  if (!data) {
    data = new IllHandMapData;
    data->key = key;
    data->kind = kind;
    data->lable = lable;
    if (mayNote(kind, lable, key)) get_Data()->HandMapData[kind][lable][key] = data;
  }
  // How many fish he has caught, and the heaviest, no script tells him.
  const bool isKnown = std::ranges::any_of(ofGame(), [&](auto& entry) { return std::get<2>(entry) == key.sv(); });
  if (isKnown && isCalledByScript(this)) return data;
  // Zero means "leave as it is". With 5 stored, the game can set 3 or 7, but while a script acts
  // only 7 is taken.
  const auto maySet = [](auto value, auto before) { return value != 0 && (value > before || !ScriptActs::now()); };
  if (maySet(count, data->count)) data->count = count;
  if (maySet(fParam, data->fParam)) data->fParam = fParam;
  get_Data()->Upload(WriteWithin);
  return data;
}

IllHandMapData* AllIllustratedHandMgr::GetHandMapData(Book kind, Label lable, const Str& key) const {
  return get_Data()->HandMapData.get(kind).get(lable).get(key);
}

// --- What there is ---

AllIllustratedHandMgr::Chapter AllIllustratedHandMgr::GetDatas(Book kind, Label lable) const {
  return m_IllDatas.get(kind).get(lable);
}

IllHandMapStory* AllIllustratedHandMgr::GetIHMapStory(const Str& name) const {
  // The dictionary goes by number, so a name has to be searched for.
  for (auto& [id, story] : m_mapstory)
    if (story->name == name) return story;
  return nullptr;
}

// Entries without a name or with the label Dele are left out. A later entry replaces an earlier
// one of the same name in the chapter.
void AllIllustratedHandMgr::AddData(Book kind, Label lable, IllHandData* data) {
  if (lable != Label::Dele && !data->name.empty()) m_IllDatas[kind][lable][data->name] = data;
}

// Makes the entry and files it. It is remembered as the game's own only if the caller says so, no
// script is acting and the definition, if there is one, comes from no mod; mayNote() relies on
// that.
void AllIllustratedHandMgr::add(Book type, Label label, IllHandKind kind, const Str& name, const Str& shown,
                                DefBase* def, bool isOfGame) {
  Ref data = new IllHandData;
  data->kind = kind;
  data->type = type;
  data->label = label;
  data->name = name;
  data->displayname = shown;
  if (def) data->FromDLC = def->get_FirstDLC();
  if (isOfGame && !ScriptActs::now() && (!def || def->FromMod.empty())) ofGame().insert({type, label, name.str()});
  AddData(type, label, data);
}

void AllIllustratedHandMgr::addThing(ThingDef* def, Label label, IllHandKind kind, std::string_view placeholder) {
  if (def->_ThingName.empty()) return;
  // A label in the definition overrides the usual chapter and also admits base definitions and the
  // placeholder, which are otherwise skipped.
  if (def->IllustratedHandLabel != Label::None)
    label = def->IllustratedHandLabel;
  else if (isBase(def->Name) || def->Name == placeholder)
    return;
  add(Book::Environmental, label, kind, def->Name, def->get_ThingName(), def);
}

void AllIllustratedHandMgr::AddBuildingData(ThingDef* def) {
  addThing(def, Label::Building, IllHandKind::Building, "SYS_LOASBUILDING");
}
void AllIllustratedHandMgr::AddPlantData(ThingDef* def) {
  addThing(def, Label::Plant, IllHandKind::Plant, "SYS_LOSTPLANT");
}
void AllIllustratedHandMgr::AddRockData(ThingDef* def) {
  // Rocks share the chapter of the plants, where a rock and a plant of the same name would be one
  // entry.
  addThing(def, Label::Plant, IllHandKind::Rock, "SYS_LOSTPLANT");
}

void AllIllustratedHandMgr::AddItemData(ThingDef* def) {
  // The definition may be null, so this is checked before GetThingHandLabel(), which reads it.
  Label label = def && !def->_ThingName.empty() ? GetThingHandLabel(def) : Label::None;
  if (label != Label::None) add(Book::AllItem, label, IllHandKind::Item, def->Name, def->get_ThingName(), def);
}

void AllIllustratedHandMgr::AddSpellData(SpellDef* def) {
  if (!def->DisplayName.empty() && def->Name != "Spell_SYSLOST")
    add(Book::AllItem, Label::Spell, IllHandKind::Spell, def->Name, def->DisplayName, def);
}

void AllIllustratedHandMgr::AddWeatherData(WeatherDef* def) {
  Label own = def->IllustratedHandLabel;
  if (!def->DisplayName.empty())
    add(Book::Environmental, own != Label::None ? own : Label::Weather, IllHandKind::Weather, def->Name,
        def->DisplayName, def);
}

void AllIllustratedHandMgr::AddGongData(GongDef* def) {
  Label own = def->IllustratedHandLabel;
  if (def->DisplayName.empty() || (own == Label::None && def->Name == StandIn::Gong)) return;
  add(Book::MiaoFa, own != Label::None ? own : Label::Gong, IllHandKind::Gong, def->Name, def->DisplayName, def);
}

void AllIllustratedHandMgr::AddMagicData(MagicDef* def) {
  Label own = def->IllustratedHandLabel;
  if (!def->DisplayName.empty())
    add(Book::MiaoFa, own != Label::None ? own : Label::Magic, IllHandKind::Magic, def->Name, def->DisplayName, def);
}

void AllIllustratedHandMgr::AddSchoolData(SchoolData* def) {
  if (!def->Name.empty())
    add(Book::Tessvar, Label::School, IllHandKind::School, std::to_string(def->ID), def->Name, def);
}

void AllIllustratedHandMgr::AddPlaceDef(PlaceDef* def) {
  Label own = def->IllustratedHandLabel;
  bool standIn = isBase(def->Name) || def->Name == StandIn::Place;
  if (!def->DisplayName.empty() && (own != Label::None || !standIn))
    add(Book::Tessvar, own != Label::None ? own : Label::Place, IllHandKind::Place, def->Name, def->DisplayName, def);
}

void AllIllustratedHandMgr::AddRaceDef(RaceDef* def) {
  // Races have no chapter to fall back on, so one without a label of its own stays out.
  if (!def->DisplayName.empty() && !isBase(def->Name) && def->IllustratedHandLabel != Label::None)
    add(Book::ZhongShen, def->IllustratedHandLabel, IllHandKind::Race, def->Name, def->DisplayName, def);
}

Label AllIllustratedHandMgr::GetThingHandLabel(ThingDef* def) const {
  // Comes first, so that a label in the definition wins even for a base definition or one without
  // item data.
  if (def->IllustratedHandLabel != Label::None) return def->IllustratedHandLabel;
  if (isBase(def->Name) || def->Name == "SYS_LOASITEM" || !def->Item) return Label::None;
  return chapterOf(def->Item->Lable);
}

// The ways of practice have no definitions, so they are listed here. add() can't set an icon, nor
// a pack without a definition; both are put into the entry after it has been filed. DLC::_COUNT is
// also what an entry starts with.
void AllIllustratedHandMgr::InitNpcPratice() {
  struct Way {
    const char* name;
    const char* icon;
    DLC pack;
  };
  for (auto& way : std::initializer_list<Way>{{"NpcDiscipleOfJinDan", "res/Sprs/tujian/TJ_xianxiu01", DLC::_COUNT},
                                              {"NpcDiscipleOfGod", "res/Sprs/tujian/TJ_shenxiu01", DLC::Tessvar},
                                              {"NpcDiscipleOfBody", "res/Sprs/tujian/TJ_tixiu01", DLC::Drevan}}) {
    add(Book::MiaoFa, Label::Practice, IllHandKind::Practice, way.name, {}, nullptr);
    IllHandData& data = *m_IllDatas[Book::MiaoFa][Label::Practice][way.name];
    data.icon = way.icon;
    data.FromDLC = way.pack;
  }
}

void AllIllustratedHandMgr::InitMapStories() {
  // The stories are static and outlast the manager, so a second start reads them again only when
  // the settings are reloaded.
  if (m_mapstory && !GameWatch::Instance()->ReloadSettings) return;
  m_mapstory = Dict<int, Ref<IllHandMapStory>>::make();
  std::set<std::string> own;  // mods add to the table
  // The table is read twice: this pass collects the names of the game's own stories, the next one
  // loads all rows. A row whose name isn't in the set is passed on as not of the game.
  forEachRow(DefsLoader::LoadUntranslated(Stories),
             [&](auto& row) { own.insert(row.template Get<Str>("MapStoryID").str()); });
  forEachRow(DefsLoader::LoadTab(Stories, DefsLoader::FirstRow), [&](auto& row) {
    // Throws before the row reaches either the list of stories or the handbook.
    if (!parseInteger(row["ID"].sv())) throw std::invalid_argument("the ID is no number");
    auto story = readRow<IllHandMapStory>(row);
    m_mapstory[story->id] = story;
    add(Book::Tessvar, Label::MapStory, IllHandKind::MapStory, story->name, story->displayname, nullptr,
        own.contains(story->name.str()));
  });
}

}  // namespace Tolvaran

#include "story/handbook/all_illustrated_hand_mgr.inc"
