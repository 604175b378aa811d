#pragma once
#include <map>

#include "ui/bindings/UI_DownModWindow.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/mods/download_queue.h"
#include "ui/windows/mods/mod_widgets.h"

namespace Tolvaran {

// The mods that another one needs: the player downloads them and switches them on.
class Wnd_DownMod : public SingletonWindowEx<Wnd_DownMod, UI::InGame::UI_DownModWindow>, public IEscOverride {
  GAME_CLASS(Wnd_DownMod)
 public:
  using Mods = Dict<uint64_t, Ref<ModData>>;
  enum Type { Applies, HandsBack };  // what becomes of the player's choices

  // `mods` are written as in ParentModInfo. The action hears what the service has told of them; null if nothing.
  void ShowDownMods(const List<Str>& mods, const Action<Mods>& backaction, int type);

  // For a sharing service
  void GetBack(const Mods& objs);
  void Enqueue(uint64_t id);
  void DownBack(uint64_t obj, bool suc);
  uint64_t punBytesDownloaded = 0, punBytesTotal = 0;

  void OnInit() override;
  void Esc() override { Close(); }
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Row = ModWidgets::Row;

  void addRow(ModData* mod);
  Row* rowOf(uint64_t id) const;
  void StartDown(uint64_t id);
  void activate(ModData& mod, bool active);
  void AllDown();
  void AllActive();
  void Close();
  void apply();

  List<Str> _mods;
  Mods _getmods;
  Action<Mods> _backaction;
  int _type = HandsBack;
  std::map<uint64_t, Ref<Row>> m_modbtndic;
  DownloadQueue queue_;
  float downtimer = 0;
  bool haddownsuc = false, fristerr = false;
};

}  // namespace Tolvaran
