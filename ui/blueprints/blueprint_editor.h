#pragma once
// The page of the editors' window on which the player renames, deletes and shares his blueprints.
#include "core/tasks/task.h"
#include "ui/bindings/UI_BlueprintEditor.h"
#include "ui/blueprints/blueprint_data.h"

namespace Tolvaran {

class ModData;

class BlueprintEditor : public Object {
  GAME_CLASS(BlueprintEditor)
 public:
  static BlueprintEditor* get_Instance();  // shows the editors' window, if that has never been done
  static void Quit() { instance = nullptr; }
  HIDDEN static void keepUnsaved();

  void Open();
  void Uplist(bool Openfrist);
  void ClearShow();
  void OpenBlueprint(int key);

 private:
  void Init();
  BlueprintData* asEdited(int key) const;
  void _contentchange();
  void save(const List<int>& keys);
  void Modify();
  void SelectModify();
  void Dele();
  void SelectDele();
  void remove(const List<int>& keys);
  void NewBlueprint();
  void Close();

  // blueprint_editor_sharing.cpp
  Str whyNotShared() const;  // empty: the ticked ones can be
  void UploadData();
  static Task<> DoUploadData(Ref<BlueprintEditor> self, Str name, Str desc, Ref<ModData> data,
                             List<Str> itempreviewpaths);

  static inline Ref<BlueprintEditor> instance;
  Ref<UI::InGame::UI_BlueprintEditor> _uiinfo;
  List<int> selectlist = List<int>::make();     // the ticked ones
  Dict<int, Ref<BlueprintData>> modifydatadic;  // names and descriptions that aren't saved
  int curbluekey = 0;                           // the one that is shown
  bool isfirst = false;                         // he has been told how to make one
};

}  // namespace Tolvaran
