/*
 * Completes definitions from their parents, settles what happens when a mod replaces one, and
 * reads the tables of the game and the mods. Completion goes up the line of parents first, so that
 * a definition inherits from one that is already whole. The table loaders join the files of a
 * folder into Rows that keep the flag of the mod they came from, and readKeyed makes records of
 * them. Many faults in the data are reported to the mod concerned, and loading goes on.
 */
#include "defs/defs_loader.h"

#include <map>
#include <unordered_set>

#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/json/lost_names.h"
#include "core/random/math_util.h"
#include "core/state/puts_back.h"
#include "core/state/raised.h"
#include "core/tables/table_record.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "core/xml/xml_faults.h"
#include "defs/from_settings.h"
#include "defs/most_made.h"
#include "defs/table_rows.h"
#include "mods/mod_faults.h"
#include "mods/mod_files.h"
#include "mods/mod_flag.h"
#include "mods/translations.h"

namespace Tolvaran {

static std::unordered_map<std::string, DefsLoader::Table> tabCache;

// Takes over from the parent what the definition leaves open. findParent may complete the parent
// and so come back here; begun holds the definitions under way. If A names B and B names A, A
// starts, B starts, and the second call for A is reported and returns. B then finds A incomplete
// and takes its class's defaults, and A inherits from B.
void DefsLoader::complete(InheritDefBase* def, const std::function<InheritDefBase*()>& findParent) {
  static std::unordered_set<const InheritDefBase*> begun;
  // The size is tested first: a definition refused for depth must not get into begun, since what
  // takes it out again is set up only below.
  if (begun.size() > size_t(MostAncestors) || !begun.insert(def).second) {
    const char* fault = begun.contains(def) ? "{0} {1} is its own ancestor" : "{0} {1} has too many ancestors";
    return ModFaults::tellOf(def->FromMod, formatText(fault, def->getClass()->shortName(), def->Name));
  }
  const AtEnd end([&] { begun.erase(def); });

  const Raised ofDefinition(LostNames::listening, false);  // what it names stands in no save
  const DefBase* parent = findParent();
  // A parent that could not be completed is passed over for the defaults of the class.
  if (!parent || !static_cast<const InheritDefBase*>(parent)->_Init) parent = def->GetBase();
  if (parent) inherit(def, parent);
  // Set before Parse, so that a Parse which looks up its own definition doesn't start the
  // completion again. Parse comes last because it works from the inherited members too.
  def->_Init = true;
  if (auto parser = dynamic_cast<IDefParser*>(def)) parser->Parse();
}

bool DefsLoader::isIncomplete(const Object& def) {
  return def.getClass()->isA(InheritDefBase::classInfo()) && !static_cast<const InheritDefBase&>(def)._Init;
}

// Parents are found by name, so anything but a dictionary with text keys is left alone. The parent
// is completed by the same method before it is returned, which takes the line of ancestors from
// the top down.
void DefsLoader::completeWithin(Container& defs, Object& def) {
  if (!isIncomplete(def) || defs.type->kind != Kind::Dict || defs.type->key->kind != Kind::Text) return;
  GameActs itself;  // whoever looks first
  auto& own = static_cast<InheritDefBase&>(def);
  complete(&own, [&]() -> InheritDefBase* {
    // find gives the place of the entry, not the entry: null if the name is missing, while the
    // entry itself may be null as well.
    auto parent = own.Parent.isNull() ? nullptr : static_cast<InheritDefBase**>(defs.find(&own.Parent));
    if (!parent || !*parent) return nullptr;
    completeWithin(defs, **parent);
    return *parent;
  });
}

// Gaps are known only while an XML reading is under way; otherwise the list is empty, so callers
// needn't ask. The reference points into that reading and must not be kept beyond it.
static const std::vector<const Member*>& gapsOf(const Object* def) {
  static const std::vector<const Member*> none;
  const XmlFaults* reading = XmlFaults::now();
  if (!reading) return none;
  const auto known = reading->gaps.find(def);
  return known == reading->gaps.end() ? none : known->second.members;
}

bool DefsLoader::lacks(const Object* def, std::string_view member) {
  return std::ranges::any_of(gapsOf(def), [&](const Member* gap) { return gap->name == member; });
}

// Puts the values of the replaced definition where the new one has gaps, then does the same in the
// records that both have. The classes must be equal, because a member's place in one object is
// used for the other. Where both share one record, the first test ends the descent.
void DefsLoader::fillGaps(Object* own, const Object* replaced) {
  if (own == replaced || own->getClass() != replaced->getClass()) return;
  for (const Member* gap : gapsOf(own)) store(*gap->type, gap->place(own), load(*gap->type, gap->place(replaced)));
  for (const Member& member : own->getClass()->fields) {
    if (member.type->kind != Kind::Object) continue;
    auto part = *static_cast<Object**>(member.place(own));
    auto former = *static_cast<Object* const*>(member.place(replaced));
    if (part && former) fillGaps(part, former);
  }
}

// What a definition says itself, and otherwise than the one that it changes: "Building.Produces"
static void eachChange(const Object* own, const Object* replaced, const std::string& before,
                       const std::function<void(const std::string& member)>& use) {
  if (own == replaced || own->getClass() != replaced->getClass()) return;
  const auto& gaps = gapsOf(own);
  for (const Member& member : own->getClass()->fields) {
    // No XML name means the member's own name, but an empty one means that it isn't in the file
    // and can't be an author's change.
    const bool isFromFile = !member.field->xml || *member.field->xml;
    if (!isFromFile || isUnset(*member.type, member.place(own)) || std::ranges::count(gaps, &member) > 0) continue;
    const Value said = load(*member.type, member.place(own)), former = load(*member.type, member.place(replaced));
    if (said == former) continue;
    // Goes into a record only if both sides have one. With a Building on each side a new count
    // gives "Building.MaxCount"; if the former has none, the whole "Building" is named.
    const bool isRecord = member.type->kind == Kind::Object && said.toObject() && former.toObject();
    std::string_view nameInFile = member.field->xml ? member.field->xml : member.name;
    if (nameInFile.starts_with('@')) nameInFile.remove_prefix(1);  // an attribute
    const std::string path = before + std::string(nameInFile);
    isRecord ? eachChange(said.toObject(), former.toObject(), path + ".", use) : use(path);
  }
}

// Remembers for each member of a definition the mod whose value counts, and tells a mod when a
// later one overrides it. If mod A changes Rate and then mod B changes Rate and Count, A is told
// that it lost Rate, and B stands for both from then on. The losses are gathered by mod, so each
// gets one message.
void DefsLoader::noteChange(const DefBase* def, const Str& name, const std::string& kind, const DefBase* replaced,
                            std::string_view folder) {
  struct Changes {
    Str latest;                          // the mod that has changed it last
    std::map<std::string, Str> members;  // the mods whose changes count
  };
  static std::map<std::string, Changes> changed;
  auto& [latest, members] = changed[formatText("{0}/{1}/{2}", folder, kind, name)];
  // In an unbroken chain the replaced definition comes from the mod noted last. If not, the notes
  // are from an earlier reading and would blame mods wrongly. At the first change both are null
  // for a definition of the game's own, and nothing is cleared.
  if (std::exchange(latest, def->FromMod) != replaced->FromMod) members.clear();  // mods are read anew
  std::map<Str, std::string> lost;
  eachChange(def, replaced, "", [&](const std::string& member) {
    if (member == "Parent") return;
    Str& mod = members[member];
    if (!mod.empty() && mod != def->FromMod) lost[mod] += (lost[mod].empty() ? "" : ", ") + member;
    mod = def->FromMod;
  });
  for (auto& [mod, what] : lost) ModFaults::tellOfNamesake(mod, def->FromMod, folder, name, what);
}

// Moves on to the next table once the row is past the last. A loop, because tables that end before
// the start row have nothing to give: with a start of 3, one of two rows is skipped whole.
void DefsLoader::Rows::Iterator::skipEnded() {
  while (table_ < rows_->tables_.size() && row_ > rows_->tables_[table_].first->Row()) {
    ++table_;
    row_ = rows_->start_;
  }
}

DefsLoader::Table DefsLoader::LoadTab(const std::string& file, bool cache) {
  // What is in the cache is used even if the caller doesn't ask for caching. A null from a failed
  // opening is kept as well and not tried again until ClearTabCache.
  if (auto found = tabCache.find(file); found != tabCache.end()) return found->second;
  Table table = ModsMgr::Instance->OpenTableLanguageOveride(file);
  if (cache) tabCache[file] = table;
  return table;
}

// Goes past the cache. The null flag marks the rows as belonging to no mod.
DefsLoader::Rows DefsLoader::LoadTab(const std::string& file, int startrow) {
  Rows rows(startrow);
  if (Table table = ModsMgr::Instance->OpenTableLanguageOveride(file)) rows.add(table, nullptr);
  return rows;
}

DefsLoader::Rows DefsLoader::LoadUntranslated(const std::string& file) {
  Rows rows(FirstRow);
  if (Table table = ModFiles::tableOfPlayerOrGame(file)) rows.add(table, nullptr);
  return rows;
}

void DefsLoader::ClearTabCache() {
  tabCache.clear();
  ++settingsReadings;
}

// What nobody would read in it
static void checkForm(const KTabObject& table, int startrow, const Str& flag, const std::string& file) {
  if (startrow != DefsLoader::FirstRow) return;
  const std::string* second = table.cell(2, 1);
  const bool isAll = !flag.isNull() && table.Row() == 2;
  if (second && (isAll || parseValue<int>(*second)))
    ModFiles::reportBadFile(file, formatText("{0}:2: nobody reads this line: the second explains the titles", file));
  if (!flag.isNull() && table.ColumnCount() < 2)
    ModFiles::reportBadFile(file, formatText("{0}:1: there is no tab between the columns", file));
}

// Authors take the next free number, and don't know of each other.
static void tellOfSharedNumbers(const DefsLoader::Rows& rows) {
  std::unordered_map<int, ModData*> takenBy;
  for (auto row : rows) {
    // Rows without a flag are the game's own and may be changed by mods, so they count as 0, which
    // is passed over.
    const int number = row.Flag().empty() ? 0 : row.Get<int>("ID");
    ModData* mod = number ? ModsMgr::Instance->Mods.get(modNameIn(row.Flag())).get() : nullptr;
    if (!mod) continue;
    // For a new number try_emplace enters this mod, and the exchange gives it back, so nothing is
    // reported. If mod A had 7 and B now has it too, it gives A and leaves B there for the next
    // comparison.
    ModData* other = std::exchange(takenBy.try_emplace(number, mod).first->second, mod);
    // A mod that needs the other knows of it and may take its number on purpose.
    if (other != mod && !mod->needs(other->Name))
      reportBadRow(row,
                   formatText("the mod {0} has the number {1}, too, and only one of them counts", other->Name, number));
  }
}

// Gives each untranslated row together with a function that looks up a column in the translation
// by ID, and falls back to the row's own text where the translation is missing or empty. Without a
// translation file places stays empty, so words isn't touched. The function refers to locals and
// is valid only during the call.
void forEachWorded(const std::string& file, const std::function<void(const DefsLoader::TabRow&, const Worded&)>& use) {
  const DefsLoader::Table words = ModFiles::OpenTableLanguage(file);
  std::unordered_map<std::string, int> places;
  for (int row = DefsLoader::FirstRow; words && row <= words->Row(); ++row)
    places[words->GetValue<std::string>(row, "ID", {})] = row;
  forEachRow(DefsLoader::LoadUntranslated(file), [&](auto& row) {
    const auto place = places.find(row["ID"].str());
    use(row, [&](const char* column) {
      const Str text = place == places.end() ? Str() : words->GetValue<Str>(place->second, column, {});
      return text.empty() ? row[column] : text;
    });
  });
}

DefsLoader::Rows DefsLoader::LoadTabFolder(std::string_view folder, int startrow) {
  Rows rows(startrow);
  ModsMgr::Instance->LoadTable(folder, [&](Table table, const Str& flag, const std::string& file) {
    checkForm(*table, startrow, flag, file);
    rows.add(table, flag);
  });
  return rows;
}

DefsLoader::Rows rowsByNumber(std::string_view folder) {
  DefsLoader::Rows rows = DefsLoader::LoadTabFolder(folder, DefsLoader::FirstRow);
  tellOfSharedNumbers(rows);
  return rows;
}

DefsLoader::Rows DefsLoader::LoadTabFolderLanguage(std::string_view folder, int startrow, bool readCnIfLangFail) {
  Rows rows(startrow);
  ModsMgr::Instance->LoadTableLanguage(folder, [&](Table table, const Str& flag, const std::string& file) {
    checkForm(*table, startrow, flag, file);
    rows.add(table, flag);
  });
  // Falls back only if there are no rows at all; single lines that lack a translation are not
  // filled in.
  return rows.empty() && readCnIfLangFail ? LoadTabFolder(folder, startrow) : rows;
}

// The record of a faulty row keeps its place in the list, with what could be read: the others are found by position.
void DefsLoader::readRow(Object* o, const TabRow& row) {
  try {
    TableForm::of(o->getClass()).read(o, row.table(), row.Row(), ModFiles::reportBadFile);
  } catch (const std::exception& e) { reportBadRow(row, e.what()); }
}

// Works in two passes: the first creates a record from each row and hands it to keep under its
// key, the second puts the translated cells into the records that find returns. Translations
// without a record are skipped. What happens to a key that comes twice is up to keep.
void DefsLoader::readKeyed(std::string_view folder, int startrow, const Class* type, const Keep& keep,
                           const Find& find) {
  const TableForm& form = TableForm::of(type);
  // Without a key column no record could be found again, so nothing is read.
  if (!form.key) {
    KLog::Err("load folder:{0} to type:{1} error. no tabRoot", folder, type->name);
    return;
  }
  forEachRow(LoadTabFolder(folder, startrow), [&](const TabRow& row) {
    Ref<Object> o = type->create();
    form.read(o, row.table(), row.Row(), ModFiles::reportBadFile);
    keep(row[form.key], o);
  });
  // No fallback here, or the untranslated rows, already read above, would be read a second time.
  forEachRow(LoadTabFolderLanguage(folder, startrow, false), [&](const TabRow& row) {
    if (Object* o = find(row[form.key])) form.readFilled(o, row.table(), row.Row(), ModFiles::reportBadFile);
  });
}

Str DefsLoader::RandomLine(const std::string& file, int start) {
  const Table table = LoadTab(file, true);
  if (!table || table->Row() < start) return nullptr;
  // The upper end is excluded, hence the 1 added: with a start of 3 and 5 rows it draws 3, 4 or 5.
  // The check before ensures that there is at least one row to draw.
  return table->GetValue<Str>(GMathUtl::RandomRange(start, table->Row() + 1), 1, nullptr);
}

// Draws one piece of a single cell, or gives null if the table or the cell is missing. The cell
// "a|b|c" split at '|' gives position 0, 1 or 2. The table is cached, so repeated draws don't open
// the file again.
Str DefsLoader::RandomString(const std::string& file, int row, int col, char split) {
  const Table table = LoadTab(file, true);
  const std::string* cell = table ? table->cell(row, col) : nullptr;
  if (!cell) return nullptr;
  const auto pieces = splitText(*cell, std::string_view(&split, 1));
  return pieces[GMathUtl::RandomRange(0, int(pieces.size()))];
}

}  // namespace Tolvaran
