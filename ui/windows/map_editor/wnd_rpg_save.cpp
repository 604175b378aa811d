/*
 * Lists the maps below one mod's folder and either writes the edited map there or opens one of
 * them in the editor. On the saving page a clicked row or a typed name leads to _DoSave, which
 * checks the name and hands over to write, with a question in between if the map exists. On the
 * loading page a row leads to LoadSave. The rows and names are rebuilt together by UpdateSaveFile
 * after a write or deletion. Callbacks of the dialogs hold a Ref to the window, since it may be
 * closed before they run.
 */
#include "ui/windows/map_editor/wnd_rpg_save.h"

#include <filesystem>
#include <set>

#include "assets/own_text.h"
#include "core/files/file_util.h"
#include "core/files/listing.h"
#include "core/log/log.h"
#include "core/text/date.h"
#include "core/text/unicode.h"
#include "core/time/machine.h"
#include "defs/gone_for_now.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/terrain_data.h"
#include "mods/mod_flag.h"
#include "mods/mods_mgr.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_trait_defs.h"
#include "npc/population/race_def.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "things/made_items/custom_item_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_LoadLable.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/framework/input_mgr.h"
#include "ui/framework/system_pause.h"
#include "ui/windows/making/items/custom_item_editor.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/menu/wnd_main_menu.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "world/rpg/rpg_defs.h"
#include "world/rpg/rpg_map_mgr.h"
#include "world/rpg/rpg_world_info_def.h"
#include "world/rpg/sl_rpg_info.h"

namespace Tolvaran {

namespace fs = std::filesystem;

Wnd_RPGSave* Wnd_RPGSave::ShowSaveWnd(int type, const Str& path) {
  auto window = make<Wnd_RPGSave>();
  // Both fields are needed before the window shows: OnInit picks the page by type, and OnShown
  // lists the folder in path.
  window->type = type;
  window->path = path;
  window->ShowOrUpdate();
  return window;
}

void Wnd_RPGSave::OnInit() {
  OneTimeDialog::OnInit();
  UIInfo->set_opaque(false);
  UIInfo->m_type->set_selectedIndex(type);
  set_closeButton(UIInfo->m_frame->closeButton());
  auto& fresh = *UIInfo->newSave();
  fresh.set_title(tr("存为新的地图"));
  // This row stands for a map that does not exist yet, so there is nothing to delete and no state
  // to report.
  for (UI::Element* unused : std::initializer_list<UI::Element*>{fresh.deleteButton(), fresh.m_error, fresh.m_loadmod})
    unused->set_visible(false);
  fresh.onClick().set([this] { askName(); });
}

void Wnd_RPGSave::OnShown(const Objects& objs) {
  OneTimeDialog::OnShown(objs);
  // The input lock and the pause taken here are given back in OnHide, so the two methods have to
  // stay in balance.
  if (InputMgr::Instance) InputMgr::Instance->set_LockInput(true);
  SystemPause::hold();
  UpdateSaveFile();
}

void Wnd_RPGSave::OnHide() {
  if (InputMgr::Instance) InputMgr::Instance->set_LockInput(false);
  SystemPause::release();
  OneTimeDialog::OnHide();
}

// An empty name gives the folder that holds all the maps, which is how UpdateSaveFile gets its
// starting point.
std::string Wnd_RPGSave::folderOf(const Str& map) const { return path.str() + "/Settings/RPG/Maps/" + map.str(); }

void Wnd_RPGSave::UpdateSaveFile() {
  // With an error code the time query does not throw. A file whose time can't be read gets the
  // smallest time and sorts to the end.
  std::error_code missing;
  std::vector<std::pair<fs::file_time_type, std::string>> maps;
  for (auto& entry : entriesIn(folderOf("")))
    if (RPGMapMgr::holdsMap(entry.path().string()))
      maps.emplace_back(entry.last_write_time(missing), entry.path().filename());
  // The pairs compare by time and then by name, so maps written at the same moment come in reverse
  // order of name.
  std::ranges::sort(maps, std::greater());
  names = List<Str>::make();
  auto& list = *UIInfo->saves();
  list.removeChildrenToPool();
  for (auto& [written, map] : maps) {
    Str name = map;
    names.Add(name);
    auto row = as<UI::InGame::UI_LoadLable>(list.addItemFromPool());
    row->set_title(name);
    row->set_tooltip(Str(formatDate(std::chrono::file_clock::to_sys(written), "yyyy-MM-dd HH:mm:ss")));
    row->m_loadmod->set_visible(false);
    row->m_error->set_visible(false);
    row->deleteButton()->onClick().set([this, name](UI::Event* event) {
      event->stop();  // the row would save or load
      Delete(name);
    });
    // On the saving page a click means overwriting. The name is in names, so _DoSave asks before
    // anything is written.
    row->onClick().set([this, name] {
      if (type == Loading) return LoadSave(name);
      set_name(name);
      _DoSave();
    });
  }
}

// --- Writing

void Wnd_RPGSave::askName() {
  // The suggested answer is the name of the open map. Without one, an empty folder suggests the
  // last part of its path, so "Mods/Alpha" gives "Alpha", and otherwise the current time is used.
  // The time is written without colons, which Windows does not allow in file names.
  Str known = RPGMapMgr::Instance->MapName;
  if (known.empty() && names.empty()) known = fs::path(path.str()).filename().string();  // where its world begins
  auto take = [self = Ref(this)](const Str& answer) {
    self->set_name(answer);
    self->_DoSave();
  };
  Wnd_Message::Show(tr("请输入存档名"), Wnd_Message::OkCancel, take, true, tr("存档"), Wnd_Message::Input, 0,
                    known.empty() ? Str(formatDate(Machine::now(), "yyyy-MM-dd_HH-mm-ss")) : known);
}

void Wnd_RPGSave::_DoSave() {
  // The trimmed name is stored back, because the checks below, the question and write all read it
  // from the window. A refused name only shows a message; nothing has been written by then.
  set_name(Str(std::string(trimmed(get_name().sv()))));
  if (GameUlt::WordCheck(get_name())) return Prompt::tell(tr("文中含有敏感词汇，请斟酌后重书。"));
  if (get_name().empty()) return Prompt::tell(tr("请输入存档名"));
  if (Str fault = EditedFolder::faultOfFileName(get_name()); !fault.empty()) return Prompt::tell(fault);
  if (!names.Contains(get_name())) {
    // A world is called like the map on which it begins, and would take the place of the game's.
    const RPGWorldInfoDef* world = RPGMapMgr::WorldInfos.get(get_name());
    if (world && world->isOfGame) return Prompt::tell(tr("游戏自己有一场冒险叫{0}，请换一个名字。", get_name()));
    return write();
  }
  // Only the confirmed answer writes. The Ref keeps the window, and with it the name, until then.
  Prompt::confirm(
      ownText("确定要覆盖存档{0}吗？", {get_name()}), [self = Ref(this)] { self->write(); }, tr("存档"));
}

// What the player has designed himself goes along with his map. The names of what comes from other mods come back.
static std::set<std::string> packDesigns() {
  const Str root = EditedFolder::root();
  // This can be null. Then no design is packed, and whatever carries a mod's name counts as
  // foreign.
  const auto own = ModsMgr::GetModDataFromPath(root);
  std::set<std::string> foreign;
  // Content without a mod's name is not foreign, nor is that of the edited mod or of the mods it
  // needs.
  const auto isOthers = [&](const Str& mod) { return !mod.empty() && !(own && (mod == own->Name || own->needs(mod))); };
  const auto note = [&]<class Def>(const Def* def) {
    if (!def) return;
    const bool isGone = std::ranges::any_of(StandIn::withNames<Def>(), [=](auto& gone) { return gone.second == def; });
    if (isGone) foreign.insert(def->Name.str());  // its mod is off, and nothing else is known of it
    if (isOthers(modNameIn(def->FromMod))) foreign.insert(def->DisplayName.str());
  };
  const auto design = [](const Str& name) { return CustomItemMgr::get_Instance()->stored(name); };
  std::set<CustomItemData*> designs;
  const auto things = ThingMgr::Instance->m_mapThingbyID;
  for (auto& object : RPGMapMgr::Instance->info().Objects) {
    // Entries may remain for things that are no longer on the map; these have no say in what the
    // map needs.
    if (!things.ContainsKey(object->thingid)) continue;
    if (object->talk && isOthers(object->talk->get_TalkFromMod())) foreign.insert(object->talk->key.str());
    for (auto& option : object->opts) note(RPGMapMgr::Opts.get(option->templateName).get());
  }
  for (auto& [id, thing] : things) {
    auto item = as<ItemThing>(thing);
    if (CustomItemData* manual = item && own ? design(item->EsotericaID) : nullptr) designs.insert(manual);
    if (auto npc = as<Npc>(thing)) {
      if (const RaceDef* race = npc->get_Race(); race && race->isLost()) foreign.insert(npc->RaceDefName.str());
      note(npc->get_Race());
      note(npc->PropertyMgr->Practice->get_Gong());
      for (auto& trait : npc->PropertyMgr->FeatureList) note(trait.get());
    }
    // The kind of a thing and its material are judged separately, as each can come from another
    // mod.
    for (const ThingDef* def : {thing->def.get(), thing->StuffDef.get()}) {
      if (def && isGoneForNow(def)) foreign.insert(def->Name.str());
      if (!def || !isOthers(modNameIn(def->FromMod))) continue;
      // A design the player made is packed instead of being named as foreign.
      if (CustomItemData* made = own ? design(def->Name) : nullptr)
        designs.insert(made);
      else
        foreign.insert(def->get_ThingName().str());
    }
  }
  const TerrainData& ground = *World::Instance->map->Terrain;
  // Both layers of a cell count, as the lower one is saved too when something covers it. The set
  // keeps a ground that fills thousands of cells down to one entry.
  for (int key = 1; key < GridMgr::Inst->GridCount; ++key)
    for (const TerrainDef* layer : {ground.GetTerrain(key), ground.GetTerrainUnder(key)}) note(layer);
  auto names = List<Str>::make();
  for (auto& item : designs) names.Add(item->Name);
  // addLinked gets the list before the loop, so designs it adds are packed as well. Each name in
  // the list has to be one that design finds, because the result is dereferenced.
  CustomItemEditor::addLinked(names);
  for (auto& name : names)
    if (!CustomItemEditor::giveAlong(*design(name), root)) foreign.insert(design(name)->GetItemDisplayName().str());
  return foreign;
}

void Wnd_RPGSave::write() {
  try {
    // The description and the designs go first, the map itself after them. An exception in any
    // step skips the rest and ends in the message below.
    EditedFolder::describe(EditedFolder::root());
    std::string foreign;
    for (auto& name : packDesigns()) foreign += "\n" + name;
    RPGMapMgr::Instance->TxtSave(folderOf(get_name()));
    // The editor takes over the new name and folder only once TxtSave has returned, so a map that
    // could not be written leaves it on the former one.
    RPGMapMgr::Instance->MapName = get_name();
    RPGMapMgr::Instance->EditFolder = folderOf(get_name());
    EditedFolder::lead(get_name());
    Prompt::tell(
        foreign.empty()
            ? tr("存档完成")
            : tr("存档完成。这些来自别的模组，没有那些模组的玩家只会看到未知物品，或者什么也没有：{0}", foreign));
  } catch (const std::exception& e) {
    KLog::Err("the map {0}: {1}", get_name(), e.what());
    Prompt::tell(tr("保存失败：{0}", e.what()));
  }
  // The list is read again after a failure too, as part of the files may have been written. A
  // window closed in the meantime has no list to fill.
  if (!get_disposed()) UpdateSaveFile();
}

// --- Reading and deleting

void Wnd_RPGSave::LoadSave(const Str& file) {
  // Reading is refused while the game itself is saving.
  if (GameWatch::Instance()->Saving) return Prompt::tell(tr("存档正在进行，无法读档，请稍候...\n"), tr("读取存档"));
  auto load = [self = Ref(this), file] {
    RPGMapMgr::EditorRPGMap(self->folderOf(file));
    EditedFolder::use(self->path);
  };
  // From the main menu there is no progress to lose, so the question is left out.
  if (Wnd_MainMenu::Instance && Wnd_MainMenu::Instance->get_isShowing()) return load();
  Prompt::confirm(ownText("当前未保存的进度将会丢失，确定要读取存档{0}吗？", {file}), load, tr("读档"));
}

void Wnd_RPGSave::Delete(const Str& file) {
  Prompt::confirm(ownText("确定要删除存档{0}吗？这将不可逆转。", {file}), [self = Ref(this), file] {
    // A failed deletion is reported, but the list is still read again, so it shows what is really
    // in the folder.
    Str fault = RPGMapMgr::deleteMap(self->folderOf(file));
    if (!fault.empty()) Prompt::tell(tr("删除失败：{0}", fault));
    if (self->get_disposed()) return;
    self->UpdateSaveFile();
    try {
      // names runs from the newest to the oldest: of three maps, index 2 is the one written
      // longest ago, and it is made the leading one.
      if (!self->names.empty()) EditedFolder::lead(self->names[self->names.Count() - 1]);  // the first of them
    } catch (const std::exception& e) { Prompt::tell(tr("保存失败：{0}", e.what())); }
  });
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rpg_save.inc"
