/*
 * Gathers a whole saved game under one root, SL_GAME. Its members are mostly references to records
 * that belong to single managers, with a few plain values, lists and dictionaries between them.
 * The record has no logic: whoever saves assigns the members, and whoever loads reads them back.
 * To follow one manager's data, start from its member here and go to the header of that record.
 */
#pragma once

namespace Tolvaran {
class DifficultyPack;
class FightMapData;
class RuntimeVar;
class SchoolMgr;
}  // namespace Tolvaran

namespace Tolvaran::SaveLoad {

// Declaring these is enough because SL_GAME holds them by Ref; code that looks inside a member
// needs the header of its record as well.
class SL_CangJingGe;
class SL_ChallengeDra;
class SL_DataFactorDra;
class SL_Difficult;
class SL_ESOTERICAL;
class SL_EVENTDRIVER;
class SL_ElixirGas;
class SL_FABAOS;
class SL_JOBS;
class SL_Jianghu;
class SL_LingShou;
class SL_MISSILE;
class SL_MODIFIERS;
class SL_MSGS;
class SL_MSGSHOW;
class SL_Mutation;
class SL_NMSGS;
class SL_OTHERSCHOOL;
class SL_Outspread;
// Spelled with a small l, as in sl_place.h; a tidier spelling here would declare another type.
class SL_PlACE;
class SL_RPGInfo;
class SL_RPGLoadExtra;
class SL_RandomG;
class SL_Repair;
class SL_SKILL;
class SL_STORY;
class SL_SchoolSche;
class SL_SpNpc;
class SL_TEACH;
class SL_TongLing;
class SL_Taught;
class SL_Trade;
class SL_VFX;
class SL_WarehouseReceiveData;
class SL_World;
class SL_ZHEN;

// A saved game: every manager keeps its data in a member of its own.
class SL_GAME : public Object {
  GAME_CLASS(SL_GAME, RECORD)
 public:
  int MapSize = 0;
  Str Version;
  Ref<SL_World> World;
  Ref<SL_JOBS> Jobs;
  // Refers to the SchoolMgr itself, where most neighbours have an SL_ record made for saving.
  Ref<SchoolMgr> School;
  List<int> FengshuiUnits = List<int>::make();  // rooms and buildings that count for the sect
  Ref<SL_MSGS> Msg;
  Ref<SL_NMSGS> NMsg;
  Ref<SL_MODIFIERS> Modifier;
  Ref<SL_ESOTERICAL> Esoterica;
  Ref<SL_SKILL> Skill;
  Ref<SL_MISSILE> Missile;
  Ref<SL_FABAOS> Fabao;
  Ref<SL_EVENTDRIVER> EventDriver;
  Ref<SL_PlACE> Place;
  Ref<SL_STORY> Story;
  Ref<SL_TEACH> Teach;
  List<List<int>> HotNpc;
  int AutoUpdateJob = 0;
  int AutoJobType = 0;
  Str Seed;
  Str ModSave;
  Dict<Str, float> LoopIntervalDict;
  Dict<Str, Ref<FightMapData>> FightMaps;
  Ref<SL_Repair> Repair;
  Ref<SL_SpNpc> SpNpc;
  Ref<SL_OTHERSCHOOL> OtherSchool;
  Ref<SL_VFX> Vfxs;
  Ref<SL_ZHEN> Zhens;
  // SL_EVENTDRIVER has a reference of this type too, DifPack; this one stands at the top of the
  // save.
  Ref<DifficultyPack> DPack;
  Ref<SL_RandomG> RandomGong;
  Ref<SL_Taught> Taught;
  Ref<SL_CangJingGe> CangJingGe;
  Ref<SL_Trade> Trade;
  Ref<SL_Outspread> Outspread;
  Ref<SL_Jianghu> Jianghu;
  Ref<SL_SchoolSche> Sche;
  Ref<SL_TongLing> TongLing;
  Ref<SL_LingShou> LingShouData;
  Ref<SL_MSGSHOW> MsgShow;
  Ref<SL_Difficult> slDifficult;
  Ref<RuntimeVar> DImmortal;
  Ref<SL_RPGInfo> RPGInfo;
  Ref<SL_RPGLoadExtra> RPGExtra;
  // Has the same type as MiscellaneousDra, so the compiler won't notice if the two are swapped.
  Ref<SL_DataFactorDra> TreasureBookDra;
  Ref<SL_ChallengeDra> ChallengeDra;
  Ref<SL_DataFactorDra> MiscellaneousDra;
  Ref<SL_ElixirGas> ElixirGas;
  Ref<SL_WarehouseReceiveData> WarehouseReward;
  Ref<SL_Mutation> Mutation;
};

}  // namespace Tolvaran::SaveLoad
