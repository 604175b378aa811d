#pragma once
// Reads settings folders, from the game and its mods: XML definitions into dictionaries, tables row by row.
//
//   DefsLoader::LoadXmlInheritDefs<LsActionDefs>("Settings/LingShou/Action", dicLsAction);
//   LsActionDef* def = DefsLoader::GetDef("Sing", dicLsAction);       // completed from its parents
//   for (auto row : DefsLoader::LoadTabFolder("Settings/Gift", 3)) gifts.Add(row.Get<int>("ID"));
#include <unordered_map>

#include "core/tables/inherit.h"
#include "defs/def_base.h"
#include "defs/defs_base.h"
#include "defs/most_made.h"
#include "mods/made_by_player.h"
#include "mods/mod_faults.h"
#include "mods/mods_mgr.h"
#include "mods/translations.h"

namespace Tolvaran {

class DefsLoader {
 public:
  using Table = std::shared_ptr<const KTabObject>;
  static constexpr int FirstRow = 3;  // below the titles and what explains them

  class TabRow {
   public:
    TabRow(const KTabObject* table, const Str& flag, int row) : table_(table), flag_(flag), row_(row) {}
    const Str& Flag() const { return flag_; }  // of the mod, or null
    int Row() const { return row_; }
    const KTabObject& table() const { return *table_; }
    // The cell of a column, by number or title; null if it isn't there.
    template <class Column>
    Str operator[](const Column& column) const {
      return Get<Str>(column);
    }
    template <class T, class Column>
    T Get(const Column& column, T otherwise = T{}) const {
      return table_->GetValue<T>(row_, column, std::move(otherwise));
    }

   private:
    const KTabObject* table_;
    Str flag_;
    int row_;
  };

  // The rows of several tables, from a start row on.
  class Rows {
   public:
    class Iterator {
     public:
      Iterator(const Rows* rows, size_t table) : rows_(rows), table_(table), row_(rows->start_) { skipEnded(); }
      TabRow operator*() const {
        auto& [table, flag] = rows_->tables_[table_];
        return {table.get(), flag, row_};
      }
      Iterator& operator++() {
        ++row_;
        skipEnded();
        return *this;
      }
      bool operator==(const Iterator& o) const { return table_ == o.table_ && row_ == o.row_; }

     private:
      void skipEnded();
      const Rows* rows_;
      size_t table_;
      int row_;
    };

    explicit Rows(int start) : start_(start) {}
    void add(Table table, const Str& flag) { tables_.emplace_back(std::move(table), flag); }
    bool empty() const { return tables_.empty(); }
    Iterator begin() const { return {this, 0}; }
    Iterator end() const { return {this, tables_.size()}; }

   private:
    std::vector<std::pair<Table, Str>> tables_;
    int start_;
  };

  // What is different about a folder
  template <class Defs, class Def, class K = Str>
  struct Reading {
    std::function<List<Ref<Def>>&(Defs*)> list = &Defs::Defs;  // in which a file has them
    // Told of each that takes its place, and which one had it: also when that comes back.
    std::function<void(Def* def, Def* former)> each = {};
    std::function<bool(Def* def, Def* former)> mayReplace = {};
    std::function<K(const Str&)> keyOfText = {};  // the number that a translation's name means
  };
  // Fills the dictionary anew from all *.xml files of a folder; a later definition replaces one of the same key.
  template <class Defs, class K, class Def>
  static void LoadXmlInheritDefs(std::string_view folder, Dict<K, Ref<Def>>& dict,
                                 const std::type_identity_t<Reading<Defs, Def, K>>& reading = {});

  // Completes the definition from its parents when it is first asked for. Null if there is none.
  template <class V>
  static V* GetDef(const Str& key, const Dict<Str, Ref<V>>& dic);
  template <class V>
  static V* GetDef(int key, const Dict<int, Ref<V>>& dic) {
    return dic.get(key);
  }
  // The same for a definition that somebody has found in its dictionary by himself
  static bool isIncomplete(const Object& def);
  static void completeWithin(Container& defs, Object& def);
  // With a stand-in for those that are missing.
  template <class V>
  static V* GetDef(const Str& key, const Dict<Str, Ref<V>>& dic, const Str& lost) {
    V* def = GetDef(key, dic);
    return def ? def : dic.get(lost).get();
  }

  // A mod may change a definition by one that names itself as its parent: the rest is as it was. Any other takes the
  // whole place of its namesake, which is told of if that is another mod's.
  template <class Def>
  static void takeAfter(Def* def, Def* replaced, std::string_view folder) {
    if (!replaced) return;
    const bool isChange = def->Parent == def->Name;
    if constexpr (requires { def->OtherWorld; })
      if (!isChange && def->OtherWorld == 1) return;  // adventures bring the player's own designs along
    KeptTexts::follow(def, replaced);
    if (!isChange) return ModFaults::tellOfNamesake(replaced->FromMod, def->FromMod, folder, def->Name);
    if (!def->FromMod.empty()) {
      std::string kind;
      if constexpr (requires { requires std::is_enum_v<decltype(def->Type)>; }) kind = std::to_string(int(def->Type));
      noteChange(def, def->Name, kind, replaced, folder);
    }
    inherit(def, replaced);
    fillGaps(def, replaced);
    def->Parent = replaced->Parent;
  }

  // A mod's definition that is its own ancestor would leave all of its family with nothing: what it replaced stays. One
  // that is new has no parent. `read` holds all that were read, in their order; `tell` hears of what comes back.
  template <class Def>
  static void endRings(Dict<Str, Ref<Def>>& defs, const std::vector<Ref<Def>>& read, std::string_view folder,
                       const std::type_identity_t<std::function<void(Def* def, Def* former)>>& tell);

  // Whether a mod's definition, which is just being read, says nothing of a number, choice or switch.
  static bool lacks(const Object* def, std::string_view member);

  static Table LoadTab(const std::string& file, bool cache);
  static Rows LoadTab(const std::string& file, int startrow);
  static Rows LoadUntranslated(const std::string& file);  // the game's own, where a translation holds texts only
  static Rows LoadTabFolder(std::string_view folder, int startrow);
  static Rows LoadTabFolderLanguage(std::string_view folder, int startrow, bool readCnIfLangFail);
  // One object for each row: by its KEY column and translated, or in the order of the rows.
  template <class T>
  static void LoadTabFolder(std::string_view folder, int startrow, Dict<Str, Ref<T>>& dic);
  template <class T>
  static void LoadTabFolder(std::string_view folder, int startrow, List<Ref<T>>& list);

  // From a cached table: the first cell of any row, a piece of any cell.
  static Str RandomLine(const std::string& file, int start);
  static Str RandomString(const std::string& file, int row, int col, char split);
  static void ClearTabCache();

 private:
  template <class Defs, class K, class Def>
  static std::vector<Ref<Def>> readFiles(std::string_view folder, Dict<K, Ref<Def>>& dict,
                                         const Reading<Defs, Def, K>& reading);
  // Tells of it if two mods change the same of a definition: only the later one's counts.
  static void noteChange(const DefBase* def, const Str& name, const std::string& kind, const DefBase* replaced,
                         std::string_view folder);
  // From a definition that this one changes
  static void fillGaps(Object* def, const Object* replaced);
  using Keep = std::function<void(const Str& key, Ref<Object> o)>;
  using Find = std::function<Object*(const Str& key)>;
  static void readKeyed(std::string_view folder, int startrow, const Class* type, const Keep& keep, const Find& find);
  static void readRow(Object* o, const TabRow& row);
  // Empties the collection instead of replacing it, so that everybody who holds it sees the new content.
  template <class Collection>
  static void emptyOrNew(Collection& all) {
    all ? all.Clear() : void(all = Collection::make());
  }
  // Parents that lead back to the definition are reported and cut.
  static void complete(InheritDefBase* def, const std::function<InheritDefBase*()>& findParent);
};

template <class Defs, class K, class Def>
std::vector<Ref<Def>> DefsLoader::readFiles(std::string_view folder, Dict<K, Ref<Def>>& dict,
                                            const Reading<Defs, Def, K>& reading) {
  emptyOrNew(dict);
  std::vector<Ref<Def>> read;
  ModsMgr::Instance->LoadXmlDefs<Defs>(folder, [&](Defs* file, const Str& flag) {
    for (auto& def : reading.list(file)) {
      if (!MadeByPlayer::cut(def)) continue;
      def->FromMod = flag;
      const Ref<Def> former = dict.get(def->GetKey());
      if constexpr (std::is_base_of_v<NameDefBase, Def>) {
        const auto stays = [&](auto& other) {
          return other->Name == def->Name && MadeByPlayer::keepsPlace(*other, *def);
        };
        if (MadeByPlayer::reads && MadeByPlayer::isLeftOut(*def, std::ranges::any_of(read, stays), folder)) continue;
      }
      if constexpr (std::is_base_of_v<InheritDefBase, Def>)
        takeAfter(def.get(), former.get(), folder);
      else if (former)
        KeptTexts::follow(def, former);
      if (former && reading.mayReplace && !reading.mayReplace(def, former)) continue;
      dict[def->GetKey()] = def;
      read.push_back(def);
      if (reading.each) reading.each(def, former);
      if constexpr (!std::is_base_of_v<InheritDefBase, Def>) {
        if (auto parser = dynamic_cast<IDefParser*>(def.get())) parser->Parse();
      }
    }
  });
  return read;
}

template <class Defs, class K, class Def>
void DefsLoader::LoadXmlInheritDefs(std::string_view folder, Dict<K, Ref<Def>>& dict,
                                    const std::type_identity_t<Reading<Defs, Def, K>>& reading) {
  const auto read = readFiles(folder, dict, reading);
  if constexpr (std::is_base_of_v<InheritDefBase, Def>) endRings(dict, read, folder, reading.each);
  if constexpr (std::is_same_v<K, Str>) {
    ModsMgr::Instance->DoXmlDefsLanguage(folder, dict);
  } else if (reading.keyOfText) {
    ModsMgr::Instance->DoXmlDefsLanguage(
        folder, [&](const Str& name) -> DefBase* { return dict.get(reading.keyOfText(name)); });
  }
}

template <class Def>
void DefsLoader::endRings(Dict<Str, Ref<Def>>& defs, const std::vector<Ref<Def>>& read, std::string_view folder,
                          const std::type_identity_t<std::function<void(Def*, Def*)>>& tell) {
  const auto isOwnAncestor = [&](const Def* def) {
    const Def* ancestor = def;
    for (int steps = MostAncestors; ancestor && steps > 0; --steps) {
      ancestor = ancestor->Parent.empty() ? nullptr : defs.get(ancestor->Parent).get();
      if (ancestor == def) return true;
    }
    return false;
  };
  std::unordered_map<std::string_view, std::vector<Ref<Def>>> namesakes;  // only if there is a ring
  bool areWhole;
  do {
    areWhole = true;
    for (auto& [name, def] : defs) {
      if (def->FromMod.empty() || !isOwnAncestor(def)) continue;
      areWhole = false;  // with the former one those before it may stand in a ring of their own
      if (namesakes.empty())
        for (auto& other : read) namesakes[other->Name.sv()].push_back(other);
      auto& earlier = namesakes[name.sv()];  // the later ones have been left out, and don't come back
      while (!earlier.empty() && earlier.back() != def) earlier.pop_back();
      while (!earlier.empty() && earlier.back() == def) earlier.pop_back();
      const bool isNew = earlier.empty();
      const char* fault = isNew ? "{0} is its own ancestor" : "{0} is its own ancestor, and is left out";
      ModFaults::tellOf(def->FromMod, formatText(fault, name), std::string(folder.substr(folder.find('/') + 1)), name);
      if (isNew) {
        def->Parent = {};
      } else {
        const Ref<Def> dropped = std::exchange(def, earlier.back());
        if (tell) tell(def, dropped);
      }
    }
  } while (!areWhole);
}

template <class V>
V* DefsLoader::GetDef(const Str& key, const Dict<Str, Ref<V>>& dic) {
  V* def = key.isNull() ? nullptr : dic.get(key).get();
  if constexpr (std::is_base_of_v<InheritDefBase, V>) {
    if (def && !def->_Init) complete(def, [&] { return GetDef(def->Parent, dic); });
  }
  return def;
}

template <class T>
void DefsLoader::LoadTabFolder(std::string_view folder, int startrow, Dict<Str, Ref<T>>& dic) {
  emptyOrNew(dic);
  readKeyed(
      folder, startrow, T::classInfo(), [&](const Str& key, Ref<Object> o) { dic[key] = static_cast<T*>(o.get()); },
      [&](const Str& key) -> Object* { return dic.get(key); });
}

template <class T>
void DefsLoader::LoadTabFolder(std::string_view folder, int startrow, List<Ref<T>>& list) {
  emptyOrNew(list);
  for (TabRow row : LoadTabFolder(folder, startrow)) {
    list.Add(make<T>());
    readRow(list.last(), row);
  }
}

// A dictionary of definitions with its folder and, if given, the key that stands in for unknown ones.
template <class Defs, class Def, class K = Str>
class DefLoaderT {
 public:
  DefLoaderT() = default;
  explicit DefLoaderT(K otherwise) : otherwise_(std::move(otherwise)) {}

  void LoadDef(std::string_view folder, const DefsLoader::Reading<Defs, Def, K>& reading = {}) {
    DefsLoader::LoadXmlInheritDefs<Defs>(folder, defs_, reading);
  }
  Def* GetDef(const K& key) const {
    Def* def = DefsLoader::GetDef(key, defs_);
    return def || !otherwise_ ? def : DefsLoader::GetDef(*otherwise_, defs_);
  }
  // Nothing happens before the definitions are loaded.
  void AddDef(const K& key, Def* def) {
    if (defs_) defs_[key] = def;
  }
  void RemoveDef(const K& key) { defs_.Remove(key); }
  void ClearAll() { defs_ = nullptr; }
  const Dict<K, Ref<Def>>& ForEachKey() const { return defs_; }

 private:
  Dict<K, Ref<Def>> defs_;
  std::optional<K> otherwise_;
};

}  // namespace Tolvaran
