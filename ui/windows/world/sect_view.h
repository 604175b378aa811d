#pragma once
// The map of the world with what the sects have lately done: an arrow for a deed against or with another, a marker on
// the seat for news of the sect itself. They appear in the order in which they happened.
#include "ui/bindings/UI_BntPlace.h"
#include "ui/bindings/UI_WindowPlaces.h"
#include "ui/bindings/UI_map_jiantou.h"

namespace Tolvaran {

class SchoolMsgData;

class SectView {
 public:
  using Buttons = Dict<Str, Ref<UI::InGame::UI_BntPlace>>;

  void Init(UI::InGame::UI_WindowPlaces* ui, const Buttons& places);
  void toggle() { showschoolmsg ? HideSchoolInfo() : ShowSchoolInfo(); }
  void placesRebuilt();
  void UpdateSchoolInfo();  // after the places have moved

 private:
  struct Arrow {
    Ref<UI::InGame::UI_map_jiantou> ui;
    Ref<UI::InGame::UI_BntPlace> from, to;
  };

  void ShowSchoolInfo();
  void HideSchoolInfo();
  bool draw(const SchoolMsgData& news, float delay);  // false: it is not on the known map
  void AddJiantou(int school, UI::InGame::UI_BntPlace* to, const SchoolMsgData& news, float delay);
  UI::InGame::UI_BntPlace* seatOf(int school) const;
  static float lay(const Arrow& arrow);  // tells how long it has to be

  Ref<UI::InGame::UI_WindowPlaces> ui_;
  Buttons places_;
  std::vector<Arrow> arrows_;
  bool showschoolmsg = false;
};

}  // namespace Tolvaran
