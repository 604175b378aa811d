#pragma once
#include "ui/bindings/UI_WindowGameMain.h"

namespace Tolvaran {

// Title, description and entry text of the map of an adventure. They show for a while when they change; in the editor
// they stay and can be written.
class MapInfoPanel {
 public:
  void Init(UI::InGame::UI_WindowGameMain* screen);
  void step(float realSeconds);

  // A null text changes nothing.
  void setTitle(const Str& title);
  void setDescription(const Str& description);
  void setContent(const Str& content);
  void addContent(const Str& line);
  void refresh();

 private:
  void initEditor();

  UI::InGame::UI_WindowGameMain* screen_ = nullptr;
  Str title_, description_, content_;
  float foldsIn_ = 0;
};

}  // namespace Tolvaran
