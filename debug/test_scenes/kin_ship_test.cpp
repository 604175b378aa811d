/*
 * Makes up a founder with three generations of disciples and compares everyone with everyone,
 * themselves included. The lengths of two codes tell how many generations lie between them, and
 * their common end tells where the lines part; together these pick a name from the table.
 */
#include "debug/test_scenes/kin_ship_test.h"

#include "assets/tf_mgr.h"
#include "debug/test_scenes/test_scene.h"

namespace Tolvaran {

static const TestScene kinShipTestScene("KinShipTest", [](Wnd_TestScene& window) { window.root().add<KinShipTest>(); });

// By how many generations the first stands below the second, and how far back their lines part. Pairs that can't be
// have their place as a name.
static const std::map<int, std::array<const char*, 5>> names = {
    {-2, {"-20", "-21", "-22", "太师父", "师叔祖"}}, {-1, {"-10", "-11", "师父", "师叔", "师叔"}},
    {0, {"00", "自己", "师兄妹", "师兄妹", "04"}},   {1, {"10", "11", "徒弟", "师侄", "14"}},
    {2, {"20", "21", "22", "徒孙", "师侄孙"}},
};

Str KinShipTest::CheckShip(const ShipData& who, const ShipData& target) {
  const std::string &a = who.Value, &b = target.Value;
  constexpr int OtherLine = 100;
  // Codes must not be empty. Different last characters mean different founders, and the added 100
  // leads out of the table, so such a pair gets no name.
  int generations = int(a.size()) - int(b.size()) + (a.back() == b.back() ? 0 : OtherLine);
  auto parting = std::mismatch(a.rbegin(), a.rend(), b.rbegin(), b.rend()).first;
  // "000" and "010" share one character from the end, so the column is 1 + 3 - 1 = 3, in row 0.
  // Equal codes give 1, oneself.
  int column = 1 + int(std::max(a.size(), b.size())) - int(parting - a.rbegin());
  std::string key = formatText("{0},{1}", generations, column), pair = formatText("{0} to {1}", who.ID, target.ID);
  // A later pair with the same key replaces the earlier one.
  save[key] = pair;
  std::string text = pair + " :";
  if (auto row = names.find(generations); row != names.end() && column < int(row->second.size()))
    text += TFMgr::Get(row->second[size_t(column)]).str() + " " + key;
  KLog::Info("{0}", text);
  return text;
}

void KinShipTest::onFirstFrame() {
  ShipData founder{"0"};
  // The parent counts its disciples, so these calls have to be made on the same object, not on
  // copies.
  ShipData first = founder.AndChild(), second = founder.AndChild();
  ShipData a = first.AndChild(), b = first.AndChild(), c = second.AndChild(), d = second.AndChild();
  ShipData last = d.AndChild();
  const ShipData* all[] = {&founder, &first, &second, &a, &b, &c, &d, &last};
  save.clear();
  for (auto who : all)
    for (auto target : all) CheckShip(*who, *target);
  for (auto& [key, pair] : save) KLog::Info("{0} {1}", key, pair);
}

}  // namespace Tolvaran

#include "debug/test_scenes/kin_ship_test.inc"
