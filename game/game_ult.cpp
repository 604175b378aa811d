/*
 * Converts colours, fills and merges described objects, makes digests and packs lists of numbers,
 * for the most part by handing the work to the core. Where members pass from one object to
 * another, the source first goes through FirstValues::lendPartsToCaller. SaveIntList and
 * LoadIntList are a pair and must agree on the packed form, or saved lists come back changed.
 */
#include "game/game_ult.h"

#include "core/crypto/crypto.h"
#include "core/log/call_stack.h"
#include "core/log/log.h"
#include "core/object/collector.h"
#include "core/script/first_values.h"
#include "core/state/raised.h"
#include "core/tables/inherit.h"
#include "core/tables/members.h"
#include "core/text/color_text.h"
#include "core/text/unicode.h"
#include "core/xml/xml_faults.h"
#include "defs/xml_text.h"
#include "engine/app/guarded.h"
#include "game/stage/stage.h"
#include "save/records/sl_int_list.h"

namespace Tolvaran {

Color GameUlt::HtmlString2Color(const Str& txt) {
  // No text means white and never reaches the parser.
  if (txt.empty()) return {1, 1, 1, 1};
  Color color;
  ColorHelper::TryParseHtmlString(txt, color);
  return color;
}

Str GameUlt::Color2HtmlString(const Color& color) { return ColorHelper::ToHtmlStringRGB(color); }

bool GameUlt::IsNullValue(const Value& value) {
  switch (value.kind()) {
    case Kind::None: return true;
    case Kind::Int64: return value.toWhole() == int(UNSET);
    // Both sides are narrowed to float, so that a double which came from a float still matches
    // UNSET.
    case Kind::Double: return float(value.toDouble()) == float(UNSET);
    case Kind::Vec2:
    // A vector has no UNSET of its own: one shorter than 0.00001 counts as not given, so a
    // deliberate zero can't be told apart.
    case Kind::Vec3: return value.toVec3().length() < 1e-5f;
    case Kind::Color: return value.toColor() == Color();
    case Kind::List: return value.toContainer(typeOf<List<Value>>)->count() == 0;
    default: return false;
  }
}

Ref<Object> GameUlt::InheritClass(Object* child, Object* parent) {
  const Raised forCaller(FirstValues::inheritsForCaller);
  FirstValues::lendPartsToCaller(*parent);
  // Changes child itself; the reference returned is to the same object, not to a copy.
  inherit(child, parent);
  return child;
}

Ref<Object> GameUlt::MergeClass(Object* AClass, Object* BClass) {
  const Raised forCaller(FirstValues::inheritsForCaller);
  FirstValues::lendPartsToCaller(*BClass);
  mergeInto(AClass, BClass);
  return AClass;
}

void GameUlt::SetTypeValue(Object* obj, const Str& name, const Value& value) { setByPath(obj, name, value); }

void GameUlt::FillText(Object* def, XmlText* text) {
  // The try stands inside the loop, so a bad path or value costs one member and the rest are still
  // filled.
  for (auto& element : text->Params) try {
      setTextByPath(def, element->Name, element->InnerText);
    } catch (const std::exception& e) {
      const std::string fault = formatText("{0}\n{1}-{2}-{3}-{4}", e.what(), def->getClass()->name, text->Name,
                                           element->Name, element->InnerText);
      const XmlFaults* reading = XmlFaults::now();
      // While XML is being read, its collector gets the fault; at other times it goes to the log.
      reading ? reading->tell(fault) : KLog::Err("{0}", fault);
    }
}

void GameUlt::CopyJsonProperty(Object* from, Object* to) {
  FirstValues::lendPartsToCaller(*from);
  copySavedMembers(from, to);
}

List<Str> GameUlt::GetStrings(Object* obj) {
  List<Str> paths = List<Str>::make();
  eachText(obj, [&](const std::string& path, const Str& text) {
    if (IsChinese(text)) paths.Add(path);
  });
  return paths;
}

Str GameUlt::getMD5ByHashAlgorithm(const Str& str) { return utf16Digest(str); }

List<uint8_t> GameUlt::getMD5ByHashAlgorithm2Bytes(const List<uint8_t>& bytes) {
  std::string digest = md5(std::string(bytes.begin(), bytes.end()));
  return List<uint8_t>(digest.begin(), digest.end());
}

Ref<SL_IntList> GameUlt::SaveIntList(List<int> values) {
  Ref<SL_IntList> packed = new SL_IntList;
  if (values.empty()) return packed;
  // Runs can be found only in sorted values, and the first is then the smallest, so no offset is
  // negative. For 7, 3, 4, 5 the smallest is 3, the run 3 to 5 becomes the pair 0, 3 in _nearGrid,
  // and 7 becomes 4 in _nonearGrid.
  values.Sort();
  packed->_mingrid = values[0];
  for (int i = 0; i < values.Count();) {
    // A duplicate ends a run but is kept: 3, 3, 4 gives a single 3 and then a run of two from 3.
    int start = values[i], length = 1;
    while (i + length < values.Count() && values[i + length] == start + length) ++length;
    int offset = start - packed->_mingrid;
    if (length == 1) {
      packed->_nonearGrid.Add(offset);
    } else {
      packed->_nearGrid.Add(offset);
      packed->_nearGrid.Add(length);
    }
    i += length;
  }
  return packed;
}

void GameUlt::LoadIntList(Out<List<int>> values, SL_IntList* packed) {
  constexpr int LongestRun = 1 << 20;  // in all; more than any map has cells
  if (!values) values = List<int>::make();
  values.Clear();
  // Single values come back before the runs, so the result need not be sorted: the example in
  // SaveIntList returns as 7, 3, 4, 5.
  for (int offset : packed->_nonearGrid) values.Add(int(int64_t(packed->_mingrid) + offset));
  for (int i = 0; i + 1 < packed->_nearGrid.Count(); i += 2) {
    int64_t start = int64_t(packed->_mingrid) + packed->_nearGrid[i];
    // Compared with the room left and before anything is added, so a damaged length can't fill the
    // memory. After 1000 values a run may have 1047576 at most.
    if (packed->_nearGrid[i + 1] > LongestRun - values.Count()) throw std::runtime_error("a packed list is damaged");
    for (int n = 0; n < packed->_nearGrid[i + 1]; ++n) values.Add(int(start + n));
  }
}

// Only raises a flag; nothing is collected during this call.
void GameUlt::GCCollect() { collectsRingsSoon = true; }
void GameUlt::DisposeAllWindows() {
  Engine::guarded("the end of the windows", [] { Stage::Get().CloseWindows(); });
}
Str GameUlt::GetStackTrace() { return callStack(); }

}  // namespace Tolvaran

#include "game/game_ult.inc"
