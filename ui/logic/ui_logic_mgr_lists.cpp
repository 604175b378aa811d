// The lists of orders and buildings, help pages, hints, sayings, and what the sect has unlocked.
#include <random>
#include <set>

#include "assets/tf_mgr.h"
#include "core/text/nearest.h"
#include "core/time/machine.h"
#include "defs/building_data.h"
#include "defs/defs_loader.h"
#include "defs/enums/thing_type.h"
#include "defs/thing_def.h"
#include "game/define/game_define.h"
#include "game/game_watch.h"
#include "mods/mod_faults.h"
#include "things/thing_mgr.h"
#include "ui/logic/ui_logic_mgr.h"
#include "world/schools/school_mgr.h"

namespace Tolvaran {

class LngData;
class TeachData;

namespace {

// Read once for all games
auto& helps = *new Dict<Str, Ref<UIHelpDef>>;
auto& hints = *new Dict<int, Ref<MiniHelpDef>>;
auto& sayings = *new Dict<int, Ref<UILogicMgr::TeachData>>;

// Passes take() each row whose ID isn't 0. The try stands inside the loop, so a row that throws,
// in Get or in take, is logged and the next ones are still read. If the table is missing, that is
// only logged, and the list that the caller has just cleared stays empty.
void readRows(const char* file, const std::function<void(int id, const DefsLoader::TabRow&)>& take) {
  auto table = ModsMgr::Instance->OpenTableLanguageOveride(file);
  if (!table) return KLog::Dbg("{0} is missing", file);
  DefsLoader::Rows rows(DefsLoader::FirstRow);
  rows.add(table, {});
  for (auto row : rows) try {
      if (int id = row.Get<int>("ID"); id != 0) take(id, row);
    } catch (const std::exception& e) { KLog::Err("{0}\nROW:{1}\n{2}", file, row.Row(), e.what()); }
}

// Null for orders other than Build, so callers must check before they read the building.
ThingDef* buildingOf(const UIMainMenuListDef_Data& entry) {
  return entry.CMDType == "Build" ? ThingMgr::Instance->GetDef(g_emThingType::Building, entry.get_ObjName()) : nullptr;
}

}  // namespace

void UILogicMgr::InitConfig() {
  // helps also serves as the mark that all three lists are loaded. ReloadSettings makes them be
  // read again.
  if (helps && !GameWatch::Instance()->ReloadSettings) return;
  InitHelpData();
  InitMiniHelpData();
  InitTeacherData();
}

void UILogicMgr::InitHelpData() {
  helps = Dict<Str, Ref<UIHelpDef>>::make();
  ModsMgr::Instance->LoadXmlDefsLanguageOveride<UIHelpDefs>("Settings/Ui/Help", [](UIHelpDefs* file, const Str&) {
    for (auto& page : file->Datas) {
      // The first page of a name wins; later ones are dropped.
      if (helps.ContainsKey(page->Name)) continue;
      std::string text = page->Text.str();
      // Puts each picture on a line of its own. The step of 2 passes the new line break and the
      // bracket: in "a[img]" the tag is found at 1 and moves to 2, and the search goes on at 3.
      // With a step of 1 it would find the same tag forever.
      for (size_t at = 0; (at = text.find("[img]", at)) != text.npos; at += 2) text.insert(at, "\n");
      page->Text = text;
      helps[page->Name] = page;
    }
  });
}

void UILogicMgr::InitMiniHelpData() {
  hints.Clear();
  readRows("Settings/Ui/MiniHelp.txt", [](int id, const DefsLoader::TabRow& row) {
    auto hint = make<MiniHelpDef>();
    hint->ID = id;
    hint->Txt = row["Txt"];
    hint->Link = row["Link"];
    hint->Voice = row["Voice"];
    hint->Pic = row["Pic"];
    // Here a later row with the same ID replaces the earlier one, unlike the help pages.
    hints[id] = hint;
  });
}

void UILogicMgr::InitTeacherData() {
  sayings.Clear();
  readRows("Settings/Ui/Teacher.txt", [](int id, const DefsLoader::TabRow& row) {
    if (id < 0) return;
    auto saying = make<TeachData>();
    saying->id = id;
    saying->txt = row["TXT"];
    saying->UnLock = row.Get<int>("Unlock");
    sayings[id] = saying;
  });
}

// The list keeps the page alive, and a reload drops it, so don't hold the bare pointer across
// InitConfig.
UIHelpDef* UILogicMgr::GetHelpDef(const Str& name) const { return helps.get(name); }
MiniHelpDef* UILogicMgr::GetMiniHelpData(int id) const { return hints.get(id); }

List<Ref<UIHelpDef>> UILogicMgr::GetHelpChildren(const Str& name) const {
  auto children = List<Ref<UIHelpDef>>::make();
  for (auto& [key, page] : helps)
    if (page->Root == name) children.Add(page);
  return children;
}

Str UILogicMgr::GetTeacherData(int id) const {
  auto saying = sayings.get(id);
  return saying ? GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), saying->txt) : Str();
}

// Has its own random numbers, so that a saying doesn't change what happens in the world.
Str UILogicMgr::GetRandomTeacher() const {
  static std::minstd_rand dice(Machine::chance());
  std::vector<int> known;
  for (auto& [id, saying] : sayings)
    if (saying->UnLock >= 0 && saying->UnLock <= SchoolMgr::Instance->UnLockLevel) known.push_back(id);
  // The check for an empty list must come before the remainder, as dividing by a size of 0 is
  // undefined. At level 2, sayings with UnLock 0, 1 and 2 are in the draw, those with -1 or 3 are
  // not.
  return known.empty() ? "" : GetTeacherData(known[dice() % known.size()]);
}

// --- The lists ---

// A mod's entry may open a tab of its own, but one that is nearly called like another is a slip.
static void checkTab(const UIMainMenuListDef_Data& entry, const Str& tab, const Dict<Str, Str>& known,
                     const Str& flag) {
  std::vector<std::string_view> shown;
  for (auto& [name, word] : known) shown.insert(shown.end(), {name.sv(), word.sv()});
  // An exact match with a name or its translation passes. Otherwise only a near match is reported;
  // a tab that resembles nothing counts as new and passes silently.
  if (std::ranges::find(shown, tab.sv()) != shown.end()) return;
  if (const std::string meant = didYouMean(tab.sv(), shown); !meant.empty())
    ModFaults::tellOf(flag, formatText("the build menu has no {0}{1}", tab, meant), "Ui/MainList", entry.Name);
}

// An entry is shown only where one of the game's own is.
static void checkWord(const UIMainMenuListDef_Data& entry, const Str& word, std::set<std::string>& known,
                      const Str& flag) {
  // The words of the game's own entries (empty flag) are collected as they are read, so a mod's
  // entry is measured against those that came before it.
  if (flag.empty()) known.insert(word.str());
  if (!known.contains(word.str()))
    ModFaults::tellOf(
        flag,
        formatText("{0} stands in no menu: nobody knows \"{1}\"{2}", entry.Name, word, didYouMean(word.sv(), known)),
        "Ui/MainList", entry.Name);
}

void UILogicMgr::readMenus() {
  constexpr const char* Folder = "Settings/Ui/MainList";
  // Starting values for when no blueprint entry turns up. They must be set before the entries are
  // read, because file() overwrites them with the tab and label it finds.
  AllBlueprintType = MyBlueprintType = OffsetBlueprintType = WBlueprintType = TFMgr::Get("蓝图");
  AllBlueprintLabel = TFMgr::Get("全部");
  MyBlueprintLabel = TFMgr::Get("我的蓝图");
  OffsetBlueprintLabel = TFMgr::Get("官方蓝图");
  WBlueprintLabel = TFMgr::Get("分享的蓝图");
  // file() only appends to most of these, so without clearing them a second reading would list
  // entries twice.
  MainMenuListDatas.Clear();
  MainMenuListSonDatas.Clear();
  MainMenuListBuildingLable.Clear();
  m_Types.Clear();

  Dict<Str, Ref<LngData>> translations;  // by the entry's name, and by its name with the mod's flag
  ModsMgr::Instance->LoadXmlDefsLanguage<LngDatas>(Folder, [&](LngDatas* file, const Str& flag) {
    for (auto& texts : file->Datas) translations[texts->Name] = translations[texts->Name + "|" + flag] = texts;
  });
  Dict<Str, Ref<LngData>> english;
  ModsMgr::Instance->LoadXmlDefs<LngDatas>(formatText("Settings/Language/{0}/{1}", TFMgr::DefaultLanguage, Folder),
                                           [&](LngDatas* file, const Str& flag) {
                                             if (!flag.empty()) return;
                                             for (auto& texts : file->Datas) english[texts->Name] = texts;
                                           });
  // A mod's entry that isn't translated goes to the tab and the group which the game's own entries have made of the
  // name, or of the English one: whoever writes in English has players who read something else.
  Dict<Str, Str> tabs, labels;
  std::set<std::string> kinds, orders;
  ModsMgr::Instance->LoadXmlDefs<UIMainMenuListDefs>(Folder, [&](auto* list, const Str& flag) {
    for (auto& entry : list->Datas) {
      checkWord(*entry, entry->Kind, kinds, flag);
      checkWord(*entry, entry->CMDType, orders, flag);
      // The text that came with the same flag goes first; the plain name, under which the last
      // file read has won, is the fallback.
      auto texts = translations.get(entry->Name + "|" + flag, translations.get(entry->Name));
      if (!texts) texts = make<LngData>();
      auto take = [](Str& text, const Str& translated) { text = translated.empty() ? text : translated; };
      const LngData* own = flag.empty() ? english.get(entry->Name).get() : nullptr;
      // Settles the final name of a tab or label and records how others may call it. Say one of
      // the game's own entries has "A", translated "B", in English "C": known then leads A, B and
      // C to B, and an untranslated mod entry that says "C" lands in B. The first record of a name
      // stays. The translation is recorded before name is overwritten, since the old name is the
      // key.
      auto sort = [&](Str& name, const Str& translated, const Str& inEnglish, Dict<Str, Str>& known) {
        if (!translated.empty() && !known.ContainsKey(name)) known[name] = translated;
        name = translated.empty() ? known.get(name, name) : translated;
        if (flag.empty() && !known.ContainsKey(name)) known[name] = name;
        if (!inEnglish.empty() && !known.ContainsKey(inEnglish)) known[inEnglish] = name;
        if (!flag.empty() && translated.empty()) checkTab(*entry, name, known, flag);
      };
      take(entry->Display, texts->Display);
      take(entry->Desc, texts->Desc);
      sort(entry->Type, texts->Type, own ? own->Type : Str(), tabs);
      sort(entry->Label, texts->Label, own ? own->Label : Str(), labels);
      // Comes last because file() uses Type and Label as keys, and they are final only now.
      file(entry);
    }
  });
  auto& builds = MainMenuListDatas["Builds"];
  auto& types = m_Types["Builds"].items();
  // Tabs are ordered by the Sort of the entry filed first in each, not by their lowest. First
  // entries with 3, 1, 1 put the second tab first, then the third, then the first. Index 0 exists
  // because file() adds the entry before it notes its type.
  std::stable_sort(types.begin(), types.end(),
                   [&](const Str& a, const Str& b) { return builds[a][0]->Sort < builds[b][0]->Sort; });
}

void UILogicMgr::file(UIMainMenuListDef_Data* entry) {
  if (!entry->Parent.empty()) {
    // A child is kept apart from the tabs, so the unlock checks below don't see it. There is one
    // for each kind, order and parent; a later one replaces it.
    MainMenuListSonDatas[entry->Kind + entry->CMDType + entry->Parent] = entry;
    return;
  }
  Str type = entry->Type.empty() ? Str("Main") : entry->Type;
  MainMenuListDatas[entry->Kind][type].Add(entry);
  if (auto& types = m_Types[entry->Kind]; !types.Contains(type)) types.Add(type);
  if (entry->Kind != "Builds" || entry->Label.empty()) return;
  if (auto& labels = MainMenuListBuildingLable[type]; !labels.Contains(entry->Label)) labels.Add(entry->Label);
  // Lets the blueprint entries decide where their tabs are. An entry without a label has returned
  // above and leaves the starting values alone.
  auto namesTab = [&](const char* name, Str& tabType, Str& tabLabel) {
    if (entry->Name == name) tabType = type, tabLabel = entry->Label;
  };
  namesTab("BlueprintCreat", AllBlueprintType, AllBlueprintLabel);
  namesTab("MyBlueprintCreat", MyBlueprintType, MyBlueprintLabel);
  namesTab("_BlueprintCreat", OffsetBlueprintType, OffsetBlueprintLabel);
  namesTab("WBlueprintCreat", WBlueprintType, WBlueprintLabel);
}

// One usable entry opens the whole tab. An order other than Build needs only the sect's level; a
// building must also unlock by itself or be in the sect's list. listType is the name as filed, so
// translated, or "Main" for entries without a type.
bool UILogicMgr::CheckBuildKindUnlock(const Str& listkind, const Str& listType) const {
  auto& school = *SchoolMgr::Instance;
  for (auto& entry : MainMenuListDatas.get(listkind).get(listType)) {
    if (entry->Unlock > school.UnLockLevel) continue;
    if (entry->CMDType != "Build") return true;
    auto def = buildingOf(*entry);
    if (def && (def->Building->AutoUnLock > 0 || school.IsBuildingInUnLockList(def->Name))) return true;
  }
  return false;
}

Str UILogicMgr::GetUnLockDesc(int old, int now) const {
  Str lines;
  for (auto& [kind, tabs] : MainMenuListDatas)
    for (auto& [type, entries] : tabs)
      for (auto& entry : entries) {
        // The lower bound is left out and the upper one included: going from 2 to 4 tells of 3 and
        // 4. Calls for successive levels thus repeat nothing.
        if (entry->Unlock <= old || entry->Unlock > now || !entry->UnLockShow) continue;
        auto def = entry->Display.empty() ? buildingOf(*entry) : nullptr;
        lines = lines + TFMgr::Get("[color=#D06508][{0}][/color]已解锁\n",
                                   {def ? def->get_ThingName() : TFMgr::Get(entry->Display)});
      }
  return lines;
}

}  // namespace Tolvaran
