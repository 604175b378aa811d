#pragma once

namespace Tolvaran {
class JHNpcData;
class JianghuSecretUnlockData;
enum class g_emItemLable;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

class SL_Jianghu : public Object {
  GAME_CLASS(SL_Jianghu, RECORD)
 public:
  Dict<int, Ref<JHNpcData>> KnowNpcs;
  List<int> UnLockClues;
  List<Ref<JianghuSecretUnlockData>> UnLockSecretDatas;
  bool NewStory = false;
  Dict<Str, List<Str>> NameLists;  // what people are drawn from: names by language and file, pasts, traits and others
  Dict<g_emItemLable, Dict<Str, int>> ItemRates;  // what they like, hate, wear and carry is drawn from these
};

}  // namespace Tolvaran::SaveLoad
