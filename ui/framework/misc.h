#pragma once
#include "core/object/in_out.h"
#include "uikit/list_view.h"

namespace Tolvaran {

class ItemEquptData;
class PropertyDef;
class Wnd_Message;
enum class g_emAchievementCountKind;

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

  // Whether so many days have passed, or the time has come: then the record moves on.
  static bool DayCheck(InOut<int> recordday, int day, int add);
  static bool TimeCheck(InOut<double> time, double now, double dur, float minscale, float maxscale);
  // From `starti` to `stopi`, or to the end if that lies before it. Draws from the world's random numbers.
  template <class T>
  static void Shuffle(List<T> list, int starti = 0, int stopi = -1) {
    if (list.empty() || starti == stopi) return;
    starti = std::clamp(starti, 0, list.Count() - 1);
    if (stopi < starti || stopi >= list.Count()) stopi = list.Count() - 1;
    for (int i = starti; i < stopi; ++i) std::swap(list[i], list[drawIndex(i, stopi)]);
  }

  static Str Input2IntText(const Str& text, int max);  // digits only, at most `max`
  static float AddReduce(float subp, float reduce) { return 1 - (1 - subp) * (1 - reduce); }
  static float SubReduce(float subp, float reduce) { return reduce == 1 ? 0 : 1 - (1 - subp) / (1 - reduce); }

  static void SetDefV(OrNull<Object> defBase);  // gives its members their declared defaults
  static Value GetDefV(const Str& className, const Str& field);
  static Ref<Object> CreateTable();              // an empty one, for scripts
  static void Delay(const Str& lua, float sec);  // runs the script after some seconds of the game
  static Str FormatItemEquipDataStr(ItemEquptData* data, PropertyDef* pdef, float scale);

  static void UnLockAchievement(int id);
  static bool IsUnLockAchievement(int id);
  static void CheckAchievement(g_emAchievementCountKind kind, float fV, const Str& sV = {}, bool eq = false);
  static void AddCount(g_emAchievementCountKind kind, float v);

 private:
  static int drawIndex(int least, int most);
};

}  // namespace Tolvaran
