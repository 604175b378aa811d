/*
 * Fills the list of faulty mods and the two tables of known mods from tab-separated texts. Both
 * fetch through one helper, which takes a text from the web or from the built-in assets and hands
 * the parsed table to a callback. The results lie in shared containers, which stay empty until
 * that callback has run.
 */
#include "mods/mod_lists.h"

#include "core/text/convert.h"
#include "core/text/string_util.h"
#include "defs/defs_loader.h"
#include "engine/assets/assets.h"
#include "engine/web/web.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"

namespace Tolvaran {
namespace {

void fetchTable(const std::string& name, const std::function<void(const KTabObject&)>& use) {
  // Copies of the name and the callback are kept, as the answer may come after this call has
  // returned.
  auto read = [=](const std::string& text) {
    // A text that gives no table ends here: the callback isn't run.
    if (auto table = KTabReader::OpenString(text, name)) use(*table);
  };
  auto readBuiltIn = [=] { read(Engine::Assets::bytes("WeGameModsData/" + name).value_or("")); };
  if (GEnv::RepairAddress.empty()) return readBuiltIn();
  Engine::Web::get(GEnv::RepairAddress.str() + "/" + name,
                   [=](Engine::WebRequest& request) { request.failed() ? readBuiltIn() : read(request.answer); });
}

Str cell(const KTabObject& table, int row, const char* column) { return table.GetValue(row, column, std::string()); }

}  // namespace

void ModsMgr::InitErr() {
  // The list is made before the fetch, so a second call returns at once, even while the first
  // still waits.
  if (ErrModsList) return;
  ErrModsList = List<uint64_t>::make();
  fetchTable("ErrMods.txt", [](const KTabObject& table) {
    for (int row = DefsLoader::FirstRow; row <= table.Row(); ++row) {
      auto id = toValue<uint64_t>(cell(table, row, "ModID"));
      int platform = toValue<int>(cell(table, row, "GMod"));
      // With gmod 2, rows with 0 or 2 count, and one with 3 is passed over.
      bool counts = platform == 0 || platform == int(GameWatch::Instance()->gmod);
      if (id != 0 && counts && !ErrModsList.Contains(id)) ErrModsList.Add(id);
    }
    if (!ErrModsList.empty()) KLog::Dbg("Load Err Mods Count:{0}", ErrModsList.Count());
  });
}

void WeGameDataDeal::InitWGData() {
  otherworkmods = decltype(otherworkmods)::make();
  nmods = decltype(nmods)::make();
  auto exclude = [](const KTabObject& table) {
    for (int row = DefsLoader::FirstRow; row <= table.Row(); ++row)
      for (auto* mods : {&otherworkmods, &nmods}) mods->Remove(toValue<uint64_t>(cell(table, row, "ID")));
    KLog::Dbg("Load Valid Count:{0}", otherworkmods.Count() + nmods.Count());
  };
  fetchTable("WegameMods.txt", [=](const KTabObject& table) {
    for (int row = DefsLoader::FirstRow; row <= table.Row(); ++row) {
      auto mod = make<ModData>();
      mod->ID = cell(table, row, "ID");
      if (mod->get_uID() == 0) continue;
      mod->DisplayName = cell(table, row, "DisplayName");
      mod->set_SubNum(toValue<uint64_t>(cell(table, row, "SubNum")));
      mod->UpdateTime = toValue<uint32_t>(cell(table, row, "Updatetime"));
      Str tags = cell(table, row, "Tags");
      // The tags must be complete before ofOtherWorld() chooses the table below.
      for (auto tag : splitText(tags, ",")) mod->Tags.Add(Str(tag));
      (mod->ofOtherWorld() ? otherworkmods : nmods)[mod->get_uID()] = mod;
    }
    KLog::Dbg("Load All Mods Count:{0}", otherworkmods.Count() + nmods.Count());
    // Asked for only now: fetched side by side, the exclusions could come first and find nothing
    // to remove.
    fetchTable("WegameExcludeMods.txt", exclude);
  });
}

}  // namespace Tolvaran

#include "mods/mod_lists.inc"
