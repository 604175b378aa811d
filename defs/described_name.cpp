#include "defs/described_name.h"

#include "assets/tf_mgr.h"
#include "defs/game_define.h"

namespace Tolvaran {

static bool isCapital(char c) { return c >= 'A' && c <= 'Z'; }

Str describedName(const Str& word, const Str& name) {
  std::string end = name.str();
  bool inSentence = TFMgr::Instance->get_SpaceConnect() && !word.empty() && !end.empty();
  if (inSentence && std::count_if(end.begin(), end.end(), isCapital) == 1 && isCapital(end[0]))
    end[0] = char(end[0] - 'A' + 'a');
  return GameDefine::JoinName({word, end});
}

}  // namespace Tolvaran
