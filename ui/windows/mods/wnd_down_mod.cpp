/*
 * Shows the mods named in a list, follows their downloads and records which of them the player
 * switches on. ShowDownMods opens the window with its two bulk buttons disabled; GetBack fills in
 * the rows and enables them. Enqueue and DownBack then drive queue_ one download at a time, while
 * OnUpdate watches the current one for a stall. Switching a mod changes just the Enable flag of
 * the entry in _getmods; OnHide carries the flags into ModsMgr if _type is Applies, then hands
 * _getmods to the caller's action.
 */
#include "ui/windows/mods/wnd_down_mod.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "engine/app/time.h"
#include "game/game_watch.h"
#include "mods/mods_mgr.h"
#include "ui/bindings/UI_CreatModBtn.h"
#include "ui/bindings/UI_ModActiveBtn.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ProgressBar1.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/windows/menu/wnd_new_save.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {
namespace {

// The values are page indices of a row's m_type, so their order must match the pages there.
enum RowPage { Absent, Downloaded };
constexpr float StalledAfter = 20;  // seconds

void setState(ModWidgets::Row& row, const char* state) { row.face()->m_num->set_text(TFMgr::Get(state)); }

}  // namespace

void Wnd_DownMod::OnInit() {
  SingletonWindowEx::OnInit();
  UIInfo->m_alldown->onClick().add([this] { AllDown(); });
  UIInfo->m_allactive->onClick().add([this] { AllActive(); });
  UIInfo->m_back->onClick().add([this] { Close(); });
  UIInfo->m_frame->closeButton()->onClick().add([this] { Close(); });
  set_modal(true);
}

void Wnd_DownMod::ShowDownMods(const List<Str>& mods, const Action<Mods>& backaction, int type) {
  // With an empty list nothing opens and the action is not called.
  if (mods.empty()) return;
  _mods = mods;
  _backaction = backaction;
  _type = type;
  _getmods = nullptr;
  haddownsuc = false;
  queue_ = {};
  ShowOrUpdate();
  UIInfo->m_modlist->removeChildren();
  UIInfo->m_mload->set_visible(true);
  UIInfo->m_alldown->set_enabled(false);
  UIInfo->m_allactive->set_enabled(false);
  UIInfo->m_downnum->set_text(TFMgr::Get("正在下载 ： 0"));
  UIInfo->m_downstate->set_text("");
  CenterOn(Root::instance(), true);
}

void Wnd_DownMod::GetBack(const Mods& objs) {
  if (!get_isShowing()) return;
  _getmods = objs;
  m_modbtndic.clear();
  UIInfo->m_mload->set_visible(false);
  UIInfo->m_modlist->removeChildren();
  // A mod that came back without a name gets no row here, so the loop over _mods below lists it as
  // failed.
  for (auto& [id, mod] : objs)
    if (!mod->DisplayName.empty()) addRow(mod);
  UIInfo->m_alldown->set_enabled(true);
  UIInfo->m_allactive->set_enabled(true);

  // Mods without an id all have 0, and are told apart by their names.
  Dict<Str, Str> unknown;
  for (auto& text : _mods) {
    auto entry = ModEntry::parse(text);
    // Keyed by id, or by name if the id is 0: two entries with id 42 give one row, while two with
    // id 0 named A and B give two.
    if (!m_modbtndic.contains(entry.id))
      unknown[entry.id == 0 ? entry.name : Str(std::to_string(entry.id))] = entry.name;
  }
  for (auto& [key, name] : unknown) {
    // These rows stay out of m_modbtndic, so AllDown and AllActive pass over them.
    Row* row = ModWidgets::addRow(*UIInfo->m_modlist, name, "");
    row->m_sub->set_enabled(false);
    setState(*row, "[color=#FF0000]模组商店获取失败[/color]");
  }
}

void Wnd_DownMod::addRow(ModData* mod) {
  Str tags = ModWidgets::tagsOf(*mod, true);
  Row* row = ModWidgets::addRow(*UIInfo->m_modlist, mod->DisplayName, tags);
  row->set_tooltip(formatText("{0}\n\n{1}", mod->DisplayName, tags));
  row->face()->m_vote->set_text(std::to_string(mod->get_Score()));
  setState(*row, "未下载");
  row->m_sub->onChanged().set([this, row] {
    ModWidgets::setWaiting(*row, row->m_sub->get_selected());
    UIInfo->m_downnum->set_text(queue_.countText());
  });
  row->useButton()->onChanged().set([this, row, mod = Ref(mod)] { activate(*mod, row->useButton()->get_selected()); });
  m_modbtndic[mod->get_uID()] = row;
}

Wnd_DownMod::Row* Wnd_DownMod::rowOf(uint64_t id) const {
  auto found = m_modbtndic.find(id);
  return found == m_modbtndic.end() ? nullptr : found->second.get();
}

// Without a row the flag stays as it was. The choice takes effect later, in apply.
void Wnd_DownMod::activate(ModData& mod, bool active) {
  Row* row = rowOf(mod.get_uID());
  if (!row) return;
  row->useButton()->set_selected(active);
  setState(*row, active ? "已激活" : "等待激活");
  mod.Enable = active;
}

void Wnd_DownMod::AllDown() {
  for (auto& [id, row] : m_modbtndic) {
    if (row->m_sub->get_selected() || !row->m_sub->get_enabled() || row->m_type->get_selectedIndex() != Absent)
      continue;
    row->m_sub->set_selected(true);
    // The event makes the row's onChanged handler run, as a click by the player would.
    row->m_sub->send(UI::EventType::Changed);
  }
}

void Wnd_DownMod::AllActive() {
  for (auto& [id, row] : m_modbtndic)
    if (row->m_type->get_selectedIndex() == Downloaded) activate(*_getmods.get(id), true);
}

// While another download runs, the id just waits in downlist until DownBack asks the queue for the
// next one.
void Wnd_DownMod::Enqueue(uint64_t id) {
  queue_.downlist.Add(id);
  if (!queue_.isDownloading) StartDown(id);
  UIInfo->m_downnum->set_text(queue_.countText());
}

void Wnd_DownMod::StartDown(uint64_t id) {
  queue_.start(id);
  ModData* mod = _getmods.get(id);
  // An id that the service did not describe counts as failed at once, and DownBack moves on to the
  // next in the queue.
  if (!mod) return DownBack(id, false);
  UIInfo->m_downstate->set_text(DownloadQueue::waitingText(*mod));
  downtimer = 0;
  fristerr = false;
  if (Row* row = rowOf(id)) {
    row->m_sub->set_enabled(false);
    setState(*row, "正在下载");
  }
}

void Wnd_DownMod::DownBack(uint64_t obj, bool suc) {
  if (!get_isShowing() || queue_.ignores(obj)) return;
  ModData* mod = _getmods.get(obj);
  haddownsuc |= suc;
  if (!suc && mod) DownloadQueue::tellFailure(*mod);
  if (Row* row = rowOf(obj)) {
    row->m_type->set_selectedIndex(suc ? Downloaded : Absent);
    if (suc) {
      mod->IsInstall = true;
      row->useButton()->set_enabled(true);
      activate(*mod, false);  // the player decides
    } else {
      // Unticked and enabled again, the row can be picked by another AllDown, which skips ticked
      // rows.
      row->m_sub->set_selected(false);
      setState(*row, "[color=#FF0000]下载失败[/color]");
    }
    row->face()->m_down->set_value(0);
    row->m_sub->set_enabled(true);
    ModWidgets::setWaiting(*row, false);
  }
  // Cleared before the next download starts, because StartDown writes its own text here.
  UIInfo->m_downstate->set_text("");
  if (auto next = queue_.finish()) StartDown(*next);
  UIInfo->m_downnum->set_text(queue_.countText());
}

void Wnd_DownMod::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!queue_.isDownloading || queue_.ModDownloading == 0) return;
  // fristerr is reset only in StartDown, so a stall is acted on once per download.
  if (downtimer >= StalledAfter && !std::exchange(fristerr, true)) {
    downtimer = 0;
    auto platform = GameWatch::Instance()->gmod;
    if (platform == GameWatch::GMode::WG) return DownBack(queue_.ModDownloading, false);
    if (platform == GameWatch::GMode::ST)
      Prompt::tell(TFMgr::Get("{0} 下载超时，请检查网络连接，或移至Steam下载界面恢复下载",
                              {_getmods.get(queue_.ModDownloading)->DisplayName}));
  }
  // Time counts only in frames where both byte counters are equal, which includes 0 of 0. Frames
  // with a difference do not reset it: 12 seconds at 0 of 0 and a later 8 at equal counts make 20.
  if (punBytesDownloaded == punBytesTotal) downtimer += Engine::Time::realDelta();
}

void Wnd_DownMod::Close() {
  if (!queue_.busy()) return Hide();
  Prompt::confirm(ownText("有资源未下载完成，退出将被取消，确定要退出吗？"), [self = Ref(this)] { self->Hide(); });
}

void Wnd_DownMod::apply() {
  ModsMgr& catalogue = *ModsMgr::Instance;
  // A finished download calls for a reload even if no switch was touched.
  bool changed = haddownsuc;
  for (auto& [id, mod] : _getmods) {
    if (!mod->IsInstall) continue;
    ModData* installed = catalogue.FindMod({}, mod->ID, false);
    // A mod that the catalogue does not know counts as switched off, so enabling it is a change
    // and leaving it off is none.
    changed |= mod->Enable != (installed && installed->Enable);
    if (installed)
      installed->Enable = mod->Enable;
    else if (mod->Enable)
      catalogue.waitActiveMods.Add(id);
  }
  if (!changed) return;
  catalogue.SaveWorkShopInfos();
  catalogue.Init(true);
}

void Wnd_DownMod::OnHide() {
  SingletonWindowEx::OnHide();
  queue_ = {};
  m_modbtndic.clear();
  // Must come before apply, which fills this list anew.
  ModsMgr::Instance->waitActiveMods.Clear();
  if (_type == Applies) apply();
  // The action is taken out before it is called, so it runs once, and one set by a ShowDownMods
  // call from inside it survives.
  if (auto back = std::exchange(_backaction, nullptr)) back(_getmods);
  if (auto list = Wnd_NewSave::shown()) list->UpdateSaveFile();
}

}  // namespace Tolvaran

#include "ui/windows/mods/wnd_down_mod.inc"
