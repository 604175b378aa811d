#pragma once

namespace Tolvaran {

// Texts that stand one after another in their element. Places outside read as null and can't be written.
class StringList : public Object {
  GAME_CLASS(StringList)
 public:
  XML_FLAT XML_ITEM("li") List<Str> V;

  int get_Count() const { return V.Count(); }
  Str get(int i) const { return isInside(i) ? V[i] : Str(); }
  void set(int i, const Str& text) {
    if (isInside(i)) V[i] = text;
  }

 private:
  bool isInside(int i) const { return i >= 0 && i < V.Count(); }
};

}  // namespace Tolvaran
