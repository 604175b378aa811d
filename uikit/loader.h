#pragma once
#include "uikit/element.h"

namespace Tolvaran::UI {

// Shows the picture or the component of a URL.
class Loader : public Element {
  GAME_CLASS(Loader)
 public:
  Str get_url() const;
  void set_url(const Str& v);  // the same URL again does nothing; null or empty clears
  Color get_color() const;
  void set_color(const Color& v);
  Component* get_component() const;  // what a "ui://" address of a component shows
  void reload();

  // The game registers its own subclass before the first component is made.
  static void setFactory(Loader* (*make)());

 protected:
  virtual void loadExternal();  // for every URL that is not the toolkit's
  void loadFailed();
};

}  // namespace Tolvaran::UI
