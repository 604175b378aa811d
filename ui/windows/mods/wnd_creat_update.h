#pragma once
#include "mods/mod_data.h"
#include "ui/bindings/UI_CreatUpdate.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// The player names and describes what he has made, before an editor shares it.
class Wnd_CreatUpdate : public WindowEx<UI::InGame::UI_CreatUpdate> {
  GAME_CLASS(Wnd_CreatUpdate)
 public:
  // Name, description, the record with the main picture, and the further pictures
  using Share = Action<Str, Str, ModData*, List<Str>>;

  static Wnd_CreatUpdate* Show(const Share& backaction, const Str& modname, const List<Str>& previewslist = {});
  void _callback(const Dict<uint64_t, Ref<ModData>>& obj);  // a sharing service tells of earlier uploads

  void OnInit() override;
  void OnHide() override;

 private:
  void ShowPreview(const List<Str>& paths);
  void Update(ModData* earlier);
  void Up();
  void share(ModData* record);

  Share _Action;
  Ref<ModData> currModData;  // the earlier upload that this one replaces
  List<Str> _previewpaths;
};

}  // namespace Tolvaran
