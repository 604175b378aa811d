#pragma once
// Comparisons, searches in sorted lists, and objects and methods by their names.
#include "core/object/class.h"
#include "core/text/convert.h"
#include "core/text/format.h"

namespace Tolvaran::VUD {

enum class KE_COND_OPERATION {
  emKOp_Null,
  emKOp_Greater,
  emKOp_GreaterEqual,
  emKOp_Less,
  emKOp_LessEqual,
  emKOp_Equal,
  emKOp_NoEqual,
  emKOp_Count
};

struct KLib {
  template <class T>
  static bool JudgeResult(T value, T judge, KE_COND_OPERATION op) {
    switch (op) {
      case KE_COND_OPERATION::emKOp_Greater: return value > judge;
      case KE_COND_OPERATION::emKOp_GreaterEqual: return value >= judge;
      case KE_COND_OPERATION::emKOp_Less: return value < judge;
      case KE_COND_OPERATION::emKOp_LessEqual: return value <= judge;
      case KE_COND_OPERATION::emKOp_Equal: return value == judge;
      case KE_COND_OPERATION::emKOp_NoEqual: return value != judge;
      default: return false;
    }
  }

  static int SetBit(int source, int index, bool on);
  static bool GetBit(int source, int index) { return source >> (index & 31) & 1; }

  // The texts of the elements; empty ones are left out.
  template <class Items>
  static std::string GetListString(const Items& items, std::string_view separator = ",") {
    std::string text;
    for (const auto& item : items) {
      std::string part = Arg(item).text();
      if (part.empty()) continue;
      if (!text.empty()) text += separator;
      text += part;
    }
    return text;
  }

  // The smallest value that two ascending lists share.
  template <class List, class T>
  static bool FindValueInSortLists(const List& a, const List& b, T& found) {
    for (auto i = a.begin(), j = b.begin(); i != a.end() && j != b.end();) {
      if (*i == *j) {
        found = *i;
        return true;
      }
      *i < *j ? void(++i) : void(++j);
    }
    return false;
  }
};

struct KMiscUtil {
  // For work that is due every `interval`; what is left over counts for the next time.
  static bool NeedUpdate(float interval, float dt, float& runTime) {
    runTime += dt;
    if (runTime < interval) return false;
    runTime -= interval;
    return true;
  }

  // Where a value belongs in a sorted list: before those equal to it, or after them. compare(element, value) is below 0
  // for elements that come before the value.
  template <class List, class V, class Compare>
  static int BinarySearchInsert(List& list, const V& value, Compare compare, bool left) {
    int low = 0, high = int(std::size(list));
    while (low < high) {
      int middle = (low + high) / 2, order = compare(list[middle], value);
      if (order < 0 || (order == 0 && !left)) {
        low = middle + 1;
      } else {
        high = middle;
      }
    }
    return low;
  }
  template <class List, class V, class Compare>
  static int BinarySearchEx(List& list, const V& value, Compare compare) {  // -1 when it isn't there
    int index = BinarySearchInsert(list, value, compare, true);
    return index < int(std::size(list)) && compare(list[index], value) == 0 ? index : -1;
  }

  // "key=value" of the command line.
  template <class T>
  static T GetCmdLineValue(std::string_view key, T otherwise, bool ignoreCase = true) {
    auto text = commandLineText(key, ignoreCase);
    return text ? toValue<T>(*text) : otherwise;
  }

 private:
  static std::optional<std::string> commandLineText(std::string_view key, bool ignoreCase);
};

// Nothing here throws: what can't be done is logged and gives null.
struct KReflection {
  static Ref<Object> GetClassInstance(std::string_view name, const std::vector<Value>& arguments = {},
                                      std::string_view space = {});
  static Value CallObjectMethod(Object* object, std::string_view method, const std::vector<Value>& arguments = {});
};

// Frame rates of this library; the game has its own.
struct KGlobalDefine {
  static constexpr unsigned GAME_FPS = 20, PRESENT_FPS = 60;
  static constexpr double PRESENT_TIME = 1.0 / PRESENT_FPS, BREATHE_TIME = 1.0 / GAME_FPS;
  static unsigned CalcFrame(float seconds) { return seconds <= 0 ? 0 : unsigned(std::ceil(GAME_FPS * seconds)); }
};

}  // namespace Tolvaran::VUD
