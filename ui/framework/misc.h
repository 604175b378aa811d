#pragma once
#include "uikit/list_view.h"

namespace Tolvaran {

class DefBase;
class ItemEquptData;
class PropertyDef;
class Wnd_Message;

// Small things that many windows need.
class Misc : public Object {
  GAME_CLASS(Misc)
 public:
  static Wnd_Message* InputTxt(const Str& title, const Action<Str>& callback, const Str& defaultstr, int bnt);
  static Wnd_Message* ShowMsg(const Str& msg, bool modal);
  static Wnd_Message* MsgBox(const Str& title, const Str& msg, const Action<Str>& callback);

  // "Wood:3/5", green when there is enough, else red.
  static Str GetCompareDescText(const Str& desc, float has, float need);
  static Str GetCompareDescText(const Str& desc, float has, const Str& extra);

  // The list's entry at this index, or a new one.
  template <class T>
  static T* GetOrAddChild(UI::ListView* list, int index, bool* isCreate = nullptr) {
    bool isNew = index >= list->get_childCount();
    if (isCreate) *isCreate = isNew;
    return dynamic_cast<T*>(isNew ? list->addItemFromPool() : list->getChildAt(index));
  }

  static bool DayCheck(Out<int> recordday, int day, int add);
  static bool TimeCheck(Out<double> time, double now, double dur, float minscale, float maxscale);

  static Str Input2IntText(const Str& text, int max);  // digits only, at most `max`
  static float AddReduce(float subp, float reduce) { return 1 - (1 - subp) * (1 - reduce); }
  static float SubReduce(float subp, float reduce) { return reduce == 1 ? 0 : 1 - (1 - subp) / (1 - reduce); }

  static void SetDefV(Object* defBase);  // gives its members their declared defaults
  static void Delay(const Str& lua, float sec);
  static Str FormatItemEquipDataStr(ItemEquptData* data, PropertyDef* pdef, float scale);
};

}  // namespace Tolvaran
