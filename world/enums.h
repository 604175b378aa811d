/*
 * Gathers the enumerations in one header. Several are also defined one by one under world/enums,
 * so a source file cannot include both forms, and a change to one has to be made in the other.
 */
#pragma once
// Enumerations of this folder. Their numbers stand in saves and scripts.

namespace Tolvaran {

enum class OutsBuildType { None, Point, Region, Wonder };
enum class SchoolTaskTargetType { Self, Other, Enemy };
// The values are numbered by position, so a kind inserted in the middle would shift those after
// it.
enum class g_emExploreKind {
  None,
  Free,
  Join,
  Story,
  GoodFight,
  BadFight,
  Visit,
  Treasure,
  Find,
  City,
  HighFind,
  Secret,
  Visit_Old,
  Story_Cold,
  Find_Cold,
  HighFind_Cold,
  Secret_Cold,
  HighFind_SpPlace,
  Story_XiuLian_Jin,
  Story_XiuLian_Mu,
  Story_XiuLian_Shui,
  Story_XiuLian_Huo,
  Story_XiuLian_Tu,
  HighFind_Jin,
  HighFind_Mu,
  HighFind_Shui,
  HighFind_Huo,
  HighFind_Tu,
  Story_QiSha,
  Story_MuBai,
  Story_JianZhong,
  Story_YiJieLieFeng,
  Story_TianJi,
  BaoZang_DengXian,
  BaoZang_FeiLei,
  BaoZang_YuJingTan,
  BaoZang_XieDiLing,
  BaoZang_TaoHuaZhang,
  BaoZang_ChiLianYuan,
  BaoZang_LiHenHai,
  BaoZang_YuLun,
  BaoZang_XuanKong,
  BaoZang_QingLianShan,
  LingWu_DanXia,
  LingWu_JiuHua1,
  LingWu_JiuHua2,
  LingWu_LongHu,
  Story_LingZhiGet,
  Story_LingZhiBeg,
  GodStory
};
enum class g_emJHNpc_Feature { None, NoFeature, Weak, Naive, Greedy, Tenacity, Apathy };
enum class g_emRPG_Element_Type {
  None,
  All,
  Npc,
  Mine,
  Plant,
  Building,
  Trap,
  Drug,
  Food,
  Equip,
  OtherItem,
  // Leaves a gap: OtherItem is 10, and 11 to 14 are not used.
  Item = 15
};
enum class g_emSchoolData {
  NumWorker,
  NumDisciple,
  NumDie,
  KillNormal,
  KillDisciple,
  Help,
  Explore,
  FoundPlace,
  FoundEsoterica,
  Fabao,
  Danyao,
  Fu,
  Magic,
  WaitReceive,
  WaitAccept
};
// Runs from worst to best, Hatred at 1 to Respect at 6, with None below them at 0.
enum class g_emSchoolRelationRank { None, Hatred, Hostility, Cold, Neutral, Friendly, Respect };
enum class g_emSchoolScoreType { None, Base, Good, Bad };
enum class g_emSchoolState { None, Normal, Close, Die };
// Each value after None is a single bit, so they can be combined: NoDisciple and NoDao give 5.
enum class g_emWorldEnterNpcFlag { None, NoDisciple, NoWorker, NoDao = 4, NoBody = 8, NoGod = 16 };

}  // namespace Tolvaran
