/*
 * Puts translations into the texts of a loaded object tree, in place. Translate has _Load fill a
 * dictionary and a list of member paths from the archive's tables; textAt then follows a path from
 * object to object and returns the address of the text itself, so a hit is written straight into
 * its holder. Both tables are members that the next _Load clears, so they only serve one archive
 * at a time.
 */
#include "assets/tf_mgr_sl.h"

#include <filesystem>
#include <span>

#include "assets/tf_mgr.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "mods/mod_files.h"

namespace Tolvaran {
namespace {

namespace fs = std::filesystem;
using Steps = std::span<const std::string_view>;

constexpr std::string_view ArchiveFolders[] = {"/Assets/Resources/FightMap", "/Settings/TeachFile",
                                               "/Settings/RPG/Maps", "/Assets/Resources"};

struct Place {
  const Type* type = nullptr;
  void* at = nullptr;
};

// Keys that are no texts are compared as whole numbers: the step "3" finds the key 3.
bool isNamed(const Type& type, const void* key, std::string_view name) {
  Value value = load(type, key);
  return type.kind == Kind::Text ? value.toText() == name : parseValue<int>(name) == value.to<int>();
}

// By its key, or by its index in a list.
Place elementOf(Container& container, std::string_view name) {
  const Type& type = *container.type;
  const void* key = nullptr;
  void* element = nullptr;
  size_t position = 0;
  // Lists count from 0, so "areas.3" is the fourth element; a set gives no element.
  for (int index = 0; type.kind != Kind::Set && container.next(position, key, element); ++index)
    if (type.kind == Kind::Dict ? isNamed(*type.key, key, name) : parseValue<int>(name) == index)
      return {type.element, element};
  return {};
}

// Null where the path leads to nothing, or to something else.
Str* textAt(Object* holder, Steps steps) {
  if (!holder || steps.empty()) return nullptr;
  Place next;
  if (auto container = dynamic_cast<Container*>(holder)) {
    next = elementOf(*container, steps[0]);
  } else if (const Member* member = holder->getClass()->find(steps[0])) {
    next = {member->type, member->place(holder)};
    // A member without an address can still be passed through if its value is an object, but a
    // text there gives null, since nothing could be written to it.
    if (!next.at && isCounted(next.type->kind)) return textAt(member->get(holder).counted(), steps.subspan(1));
  }
  if (!next.at) return nullptr;
  // A text has to be the last step: a path that goes on below one leads to nothing.
  if (next.type->kind == Kind::Text) return steps.size() == 1 ? static_cast<Str*>(next.at) : nullptr;
  return isCounted(next.type->kind) ? textAt(load(*next.type, next.at).counted(), steps.subspan(1)) : nullptr;
}

}  // namespace

TFMgr_SL* TFMgr_SL::get_Instance() {
  static auto& instance = *new Ref<TFMgr_SL>(new TFMgr_SL);
  return instance;
}

void TFMgr_SL::_Load(const Str& tableFolder) {
  _tfTranslation.clear();
  paths_.clear();
  const auto places =
      ModsMgr::Instance->GetPath("Language/" + TFMgr::Instance->get_Language() + "/" + tableFolder, true);
  ModFiles::eachFile(places, ".txt", {}, [&](const std::string& file, const Str&) {
    bool words = file.ends_with("_Dictionary.txt");
    if (!words && !file.ends_with("_Config.txt")) return false;
    std::string table = ModFiles::read(file, false).value_or("");
    for (std::string_view row : splitText(table, "\r\n")) {
      auto cells = splitText(row, "\t");
      if (cells.size() < 2 || cells[1].empty()) continue;
      // The first translation read for a text stays, as try_emplace changes no entry.
      if (words)
        _tfTranslation.try_emplace(std::string(cells[0]), replaceAll(std::string(cells[1]), "\\n", "\n"));
      else
        paths_.emplace_back(cells[1]);
    }
    return true;
  });
  // Translate looks up "" for a path that leads nowhere. An entry for it would be a hit, written
  // through a null pointer.
  _tfTranslation.erase("");
}

void TFMgr_SL::Translate(Object* archive, const Str& path, const Str& folder) {
  bool known = std::find(std::begin(ArchiveFolders), std::end(ArchiveFolders), folder.sv()) != std::end(ArchiveFolders);
  if (!known || TFMgr::Instance->get_Language() == "cn") return;
  _Load("SL" + fs::path(path.str()).replace_extension().string());
  for (auto& memberPath : paths_) {
    Str* text = textAt(archive, splitText(memberPath, "."));
    // The text is looked up as it stands now, so a path listed twice looks up its own translation
    // the second time.
    if (auto found = _tfTranslation.find(text ? text->str() : ""); found != _tfTranslation.end()) *text = found->second;
  }
}

}  // namespace Tolvaran

#include "assets/tf_mgr_sl.inc"
