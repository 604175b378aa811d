#pragma once
// Small helpers that the whole game uses: texts, definitions, digests, packed lists, targets.
#include "core/log/log.h"
#include "core/random/general_random.h"
#include "core/text/convert.h"
#include "core/text/string_util.h"

namespace Tolvaran {

class Npc;
class SaveHead;
class Thing;
class ThingDef;
class XmlText;
namespace SaveLoad {
class SL_IntList;
}  // namespace SaveLoad

class GameUlt : public Object {
  GAME_CLASS(GameUlt)
 public:
  // What stands before a file of a player: whose it is.
  class FileHead : public Object {
    GAME_CLASS(FileHead, RECORD)
   public:
    Str UserID;
    Str NetSaveKey;
    int SeasonID = 0;
    int Target = 0;
  };

  // Heads: an encrypted text in front of a file's body. `len` is its length.
  static Ref<SaveHead> GetSaveHead(const Str& fileName, Out<int> len);  // an empty one for a damaged head
  HIDDEN static Ref<SaveHead> GetSaveHead(const Str& fileName);
  static Ref<FileHead> GetFileHead(const Str& fileName, Out<int> len);  // null if there is none
  static Ref<FileHead> LoadFileHead(const Str& originTxt, Out<int> len);
  static Str SaveHeadText(SaveHead* head);
  static Str RewriteFileHead(FileHead* head, int len, const Str& orginBytes);
  static void DoBindFileHeadToUser(const Str& filepath, const Str& toUser);
  static Str get_FileHeadUserID();

  // Numbers as texts. Chinese numerals only for players who read Chinese.
  static Str Num2Chinese(int number);
  static Str Num2BigString(int num);  // 0 to 10
  static Str Num2BigString_EN(int num);
  static Str Nums2BigString(int number);  // digit by digit
  static Str GetRateString(float rate);
  static Str Second2String(float s);  // when something happens, s game seconds from now
  static Str timeFromNow(float s, float secondOfDay);

  // How much better or worse a value is, as a row of plus or minus signs.
  static int GetPlusFlag(float v, float b, float offset, int range = 5);
  static Str GetPlusFlagString(float v, float b, float offset, bool needcolor = true, int range = 5);
  static Str GetFabaoValueDesc(float v, float bv, bool fan = false);

  // What tips tell of a thing.
  static Str GetWuTiBaseInfo(OrNull<Thing> thing, bool WrapBegin = false, bool WrapEnd = false);
  static Str GetTongLingDesc(OrNull<Thing> thing);
  static Str GetBeautyDesc(float p);
  static Str GetQualityDesc(float p);
  static Str GetRateDesc(int p);
  static Str GetLingPower(ThingDef* def, Thing* thing);
  static Str GetLingRange(ThingDef* def, Thing* thing);

  // Texts that players type.
  static constexpr int SaveNameMaxLength = 8;
  // Everything but ideographs, punctuation and the signs that files may not have. In UTF-8: the ranges between those.
  static constexpr const char* SaveNameRestrict =
      "^([0-9A-Za-z $+=^`]|\xC2[\xA0\xA2-\xA6\xA8-\xAA\xAC-\xB5\xB8-\xBA\xBC-\xBE]|[\xC3-\xDF][\x80-\xBF]"
      "|\xE0[\xA0-\xBF][\x80-\xBF]|\xE1[\x80-\xBF][\x80-\xBF]|\xE2[\x82-\xBF][\x80-\xBF]"
      "|\xE3(\x80\x85|\x81[\x80-\xBF]|\x82[\x80-\x9F\xA1-\xBF]|\x83[\x80-\xBA\xBC-\xBF]|[\x84-\xBF][\x80-\xBF])"
      "|\xE4[\x80-\xB7][\x80-\xBF]|[\xEA-\xEE][\x80-\xBF][\x80-\xBF]|\xEF[\xA4-\xB7][\x80-\xBF]"
      "|\xEF\xBC[\x90-\x99\xA1-\xBA]|\xEF\xBD[\x81-\x9A\xA6-\xBF]|\xEF\xBE[\x80-\x9D]"  // letters of full or half width
      "|[\xF0-\xF4][\x80-\xBF][\x80-\xBF][\x80-\xBF])+$";
  static bool WordCheck(const Str& s);  // holds a word that may not be shown
  static Str GetNewWord(const Str& s, bool needCheck = true);
  static bool CheckSpecialChar(const Str& s);
  static Str GetDefaultSaveName();
  static Str CutString(const Str& txt, int l, bool fixlang = false, int scale = 2);
  static Str RemoveHtmlAndUBBTag(const Str& html, int length = 0);
  static bool IsChinese(const Str& input);
  static Str Cn2Tw(const Str& txt);  // traditional characters

  static int Float2Int(float v) { return int(v); }
  static float ConvertToPercentage(const Str& valueStr);  // "12.5%" is 12.5
  static Color HtmlString2Color(const Str& txt);
  static Str Color2HtmlString(const Color& color);

  // Definitions and other described objects.
  static bool IsNullValue(const Value& value);
  static Ref<Object> InheritClass(Object* child, Object* parent);
  static Ref<Object> MergeClass(Object* AClass, Object* BClass);
  static void SetTypeValue(Object* obj, const Str& name, const Value& value);
  static void FillText(Object* def, XmlText* text);
  static void CopyJsonProperty(Object* from, Object* to);
  static List<Str> GetStrings(Object* obj);  // paths of its Chinese texts
  template <class T>
  static T String2Value(const Str& txt, T def) {
    return toValue<T>(txt, def);
  }
  template <class E>
  static E String2Enum(const Str& name) {
    if (auto value = parseValue<E>(name)) return *value;
    throw std::invalid_argument("no such member: " + name.str());
  }
  template <class E>
  static Set<E> SplitString2Enum(const Str& name);  // null when none of them is a member
  template <class T>
  static void Shuffle(List<T>& list);

  // Digests and packed lists of saves.
  static Str getMD5ByHashAlgorithm(const Str& str);  // of its UTF-16 form, as saves carry it
  static List<uint8_t> getMD5ByHashAlgorithm2Bytes(const List<uint8_t>& bytes);
  static Ref<SL_IntList> SaveIntList(List<int> values);  // sorts them
  static void LoadIntList(Out<List<int>> values, SL_IntList* intList);

  static void GCCollect();
  static void DisposeAllWindows();
  static Str GetStackTrace();
  // Whom an attack at this place is meant for.
  static Npc* GetAttackTargetByPos(Vec3 pos, OrNull<Thing> caster, bool checkselect = true);
  static Npc* GetAttackTargetByPos2(Vec3 pos, OrNull<Thing> caster, bool checkselect = true);
};

template <class E>
Set<E> GameUlt::SplitString2Enum(const Str& name) {
  Set<E> members;
  if (name.empty()) return members;
  for (std::string_view part : splitText(name, ",")) {
    if (auto value = parseValue<E>(part)) {
      members.Add(*value);
    } else {
      KLog::Err("Str:[{0}] Part[{1}]=>[{2}] Error.", name, part, cppName<E>());
    }
  }
  return members;
}

template <class T>
void GameUlt::Shuffle(List<T>& list) {
  static SeededRandom random = SeededRandom::fromClock();
  for (int n = list.Count(); n > 1; --n) std::swap(list[random.range(0, n)], list[n - 1]);
}

}  // namespace Tolvaran
