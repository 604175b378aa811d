#pragma once
#include "ui/bindings/UI_OnlineContent.h"
#include "ui/framework/window_ex.h"
#include "ui/logic/ui_logic_mode_global.h"
#include "ui/windows/mods/download_queue.h"
#include "ui/windows/mods/mod_widgets.h"
#include "ui/windows/mods/shared_content.h"

namespace Tolvaran {

// The browser of what players share. Without a sharing service it lists the player's own making, with its switches.
class Wnd_OnlineContentUI : public SingletonWindowEx<Wnd_OnlineContentUI, UI::InGame::UI_OnlineContent>,
                            public IEscOverride {
  GAME_CLASS(Wnd_OnlineContentUI)
 public:
  using Mods = Dict<uint64_t, Ref<ModData>>;
  enum View { OtherWorld, Workshop, PickInstalled };

  // The action and the list are those of PickInstalled: mods as ParentModInfo writes them.
  void ShownLineMod(int type, const Action<List<Str>>& backaction = {}, const List<Str>& modDatas = {});
  void OpenCustom();  // starts the game in which the editors run
  int get_Pagenum() const { return pagenum; }

  // For a sharing service (wnd_online_content_ui_service.cpp)
  void GetBack(const Mods& obj);
  void GetHotBack(const Mods& obj);
  void Enqueue(uint64_t id);
  void DownBack(uint64_t obj, bool suc);
  void VoteBack(bool suc, uint64_t id, bool good);
  void uservoteinfo(bool suc, uint64_t id, int vote);

  void OnInit() override;
  void Esc() override { Close(); }
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Row = ModWidgets::Row;

  void addTagFilters();
  void addTypeButtons();
  void setTag(const Str& tag, bool wanted);
  void LinkCloud(bool init);  // asks for the list anew; init: from its first page
  void CleanContentInfo();
  void showPage();
  void addRow(ModData* mod);
  void ShowModContent(ModData* modData, const Str& typetxt);
  Row* rowOf(uint64_t id) const;
  void Close();

  void SubMod(Row& row, ModData& mod);
  void DoSubMob(bool sub, uint64_t id);
  void ConfirmSub(bool sub, uint64_t id);
  void showSubscribed(bool subscribed);
  void StartDown(uint64_t id);

  static inline SharedContent mods;
  static inline bool m_notip = false;
  int Type = OtherWorld, pagenum = 1, hotnum = 0;
  List<Str> Tags, selectModDatas;
  Str searchtxt;
  Action<List<Str>> Backaction;
  DownloadQueue queue_;
  uint64_t currmod = 0;
  bool InLink = false, isModify = false, SetHot = false, subscribed_ = false;
  float hotshowtime = 0;
};

}  // namespace Tolvaran
