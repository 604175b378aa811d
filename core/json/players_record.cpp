/*
 * Keeps the player's record small and joins it with what others have written to its file. Values
 * are walked by their Type: dropLong shortens them in place, and join merges three states of one
 * value, mine, before and theirs. mendRead shortens a record that was read, joinOthers merges into
 * it, and text shortens it and gives its JSON. hasRoom and mayCount limit what one game may add;
 * they share counters that beginGame sets back, so it has to run when a game starts.
 */
#include "core/json/players_record.h"

#include <map>
#include <set>
#include <stdexcept>

#include "core/files/record_file.h"
#include "core/files/script_reach.h"
#include "core/json/json.h"
#include "core/json/written_size.h"
#include "core/log/log.h"
#include "core/object/container.h"
#include "core/tables/storage.h"

namespace Tolvaran {

namespace {

bool dropLong(const Type& type, void* place, size_t longest);

// A text under a text key that begins with "Mod." stays, however long it is. The key itself is
// still measured, as dropLong asks isLong first.
bool mayBeLong(const Type& named, const void* name, const Type& element) {
  return named.kind == Kind::Text && element.kind == Kind::Text &&
         PlayersRecord::isKeptByScripts(static_cast<const Str*>(name)->sv());
}

bool isLong(const Type* type, const void* text, size_t longest) {
  return type && type->kind == Kind::Text && static_cast<const Str*>(text)->size() > longest;
}

bool isGap(const Type& type, const void* place) { return type.kind == Kind::Object && !load(type, place).counted(); }

void dropLong(Container& all, size_t longest) {
  const Type& type = *all.type;
  const Type* named = type.kind == Kind::Set ? type.element : type.key;  // null in lists
  const void* key;
  void* element;
  std::vector<Value> others;  // of a list
  for (size_t at = 0; all.next(at, key, element);) {
    bool drops = named && isLong(named, key, longest);
    if (!drops && type.kind != Kind::Set && !(named && mayBeLong(*named, key, *type.element)))
      drops = isGap(*type.element, element) || dropLong(*type.element, element, longest);
    if (!named) {
      if (!drops) others.push_back(load(*type.element, element));
    } else if (drops) {
      all.remove(Stored(*named, load(*named, key)).place());  // a copy: the entry's own key goes with it
    }
  }
  // Sets and tables have lost their entries one by one above. A list is refilled only if something
  // fell out: of five elements with one gap, the other four are stored again in their order.
  if (named || others.size() == all.count()) return;
  all.clear();
  for (auto& kept : others) store(*type.element, all.add(nullptr), kept);
}

// Whether the value itself has to go
bool dropLong(const Type& type, void* place, size_t longest) {
  if (type.kind == Kind::Text) return isLong(&type, place, longest);
  Object* held = isCounted(type.kind) && type.kind != Kind::Func ? load(type, place).counted() : nullptr;
  if (!held) return false;
  // A container never goes as a whole: it is shortened in place, and the comma gives false.
  if (isContainer(type.kind)) return dropLong(*static_cast<Container*>(held), longest), false;
  // One text that is too long condemns the whole object around it, so a list loses that element
  // and a table that entry.
  for (auto& member : held->getClass()->saved)
    if (member.field && dropLong(*member.type, member.place(held), longest)) return true;
  return false;
}

std::string textOf(const Type& type, const void* place) {
  JsonWriter out;
  ObjectWriter(out).value(type, place);
  return std::string(out.str());
}

Container* contentOf(const Type& type, const void* place) {
  return place && isContainer(type.kind) ? static_cast<Container*>(load(type, place).counted()) : nullptr;
}

// before: null if there was none
void join(const Type& type, void* mine, const void* before, const void* theirs) {
  Container *own = contentOf(type, mine), *former = contentOf(type, before), *others = contentOf(type, theirs);
  if (!own || !others) {
    // Without two containers one side wins. Before 5, here 5, there 8 gives 8; if it is 6 here, 6
    // stays. Without a former value mine stays, too.
    const bool isSame = before && textOf(type, mine) == textOf(type, before);
    if (isSame) store(type, mine, load(type, theirs));
    return;
  }
  const void* key;
  void* element;
  // Holds the JSON of what is listed here or was before. An element taken out here is still in
  // former, so it doesn't come back, and one that theirs has twice is added once.
  std::set<std::string> listed;
  for (Container* list : {own, former})
    for (size_t at = 0; type.kind == Kind::List && list && list->next(at, key, element);)
      listed.insert(textOf(*type.element, element));
  for (size_t at = 0; others->next(at, key, element);) {
    if (type.kind == Kind::List) {
      if (listed.insert(textOf(*type.element, element)).second)
        store(*type.element, own->add(nullptr), load(*type.element, element));
      continue;
    }
    void *here = own->find(key), *then = former ? former->find(key) : nullptr;
    if (!here && then) continue;  // it was taken out here
    const bool isNew = !here;
    if (isNew) here = own->add(key);
    if (type.kind == Kind::Set) continue;
    // If both sides have added the same key, then is null, and a plain value stays as it is here.
    isNew ? store(*type.element, here, load(*type.element, element)) : join(*type.element, here, then, element);
  }
}

}  // namespace

void PlayersRecord::joinOthers(Object& record, const std::string& file,
                               const std::function<Ref<Object>(std::string)>& read) {
  const auto change = RecordFile::changeByOthers(file);
  if (!change) return;
  try {
    // Both are read before the first member is joined, so a failure in reading leaves the record
    // as it was.
    Ref before = read(change->before), theirs = read(change->now);
    if (!before || !theirs) throw std::runtime_error("no record");
    for (auto& member : record.getClass()->saved)
      if (member.field && !Storage::isClear(*member.type, member.place(theirs)))  // an older version has fewer members
        join(*member.type, member.place(&record), member.place(before), member.place(theirs));
  } catch (const std::exception& e) {
    KLog::Err("{0}: {1}", file, e.what());
    RecordFile::putAside(file);
  }
}

static size_t taken[2];  // by what the game does for itself, and by what scripts cause
static auto& deedsByScripts = *new std::map<std::string, int>;
static bool toldOfFullRoom = false;

void PlayersRecord::beginGame() {
  taken[false] = taken[true] = 0;
  deedsByScripts.clear();
  toldOfFullRoom = false;
}

bool PlayersRecord::hasRoom(std::string_view name) {
  constexpr size_t Around = 40;  // what else is written with a name
  const size_t size = writtenSize(name) + Around;
  size_t& before = taken[ScriptActs::caused()];
  // A refused name adds nothing, so a shorter one may still fit. With a written size of 24 a name
  // takes 64 bytes, and 4096 of them fill the 262144 exactly.
  if (before + size > MostOfGame) {
    if (!std::exchange(toldOfFullRoom, true))
      KLog::Err("Scripts note too much among what the player has reached: what finds no room isn't kept");
    return false;
  }
  before += size;
  return true;
}

bool PlayersRecord::mayCount(const std::string& deed) {
  constexpr int MostByScripts = 5000;  // of each, in one game
  // What the game does by itself isn't counted here. For scripts the 5000th time still passes, the
  // 5001st doesn't.
  return !ScriptActs::caused() || ++deedsByScripts[deed] <= MostByScripts;
}

static void dropLongMembers(Object& record, size_t longest) {
  for (auto& member : record.getClass()->saved)
    if (member.field && dropLong(*member.type, member.place(&record), longest)) {
      KLog::Err("{0} is too long to be remembered", member.name);
      member.set(&record, Value());
    }
}

void PlayersRecord::mendRead(Object* record) {
  if (record) dropLongMembers(*record, LongestName);
}

std::string PlayersRecord::text(Object& record) {
  constexpr size_t LongestOfPlayer = 60;  // that he sets or reaches himself
  std::string text;
  // The rounds go with 1000, 500, 250, 125 and 62, each on what the last one left, and end at the
  // first text that fits.
  for (size_t longest = LongestName; longest > LongestOfPlayer; longest /= 2) {
    dropLongMembers(record, longest);
    text = toJson(&record);
    if (text.size() <= MostBytes) break;
    KLog::Err("{0} has been filled by scripts: what is long in it is dropped", record.getClass()->shortName());
  }
  return text;
}

}  // namespace Tolvaran
