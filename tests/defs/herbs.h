/*
 * Declares small definition and row types for the loader tests, whose fields cover defaults, unset
 * values, lists, keys, renamed columns and fields kept out of the files.
 */
#pragma once
#include "defs/defs_loader.h"

namespace Tolvaran {

enum class HerbKind { None, Root, Leaf };

class HerbDef : public InheritDefBase, public IDefParser {
  GAME_CLASS(HerbDef)
 public:
  Str DisplayName;
  DEFAULT(10) int Price = UNSET;
  int Water = UNSET;
  List<Str> Uses;
  // Counts the Parse calls, which shows whether a definition was completed more than once.
  XML("") int parsed = 0;

  void Parse() override { ++parsed; }
};
using HerbDefs = DefsBase<HerbDef>;

class SoilDef : public IntDefBase, public IDefParser {
  GAME_CLASS(SoilDef)
 public:
  Str Title;
  XML("") int parsed = 0;

  void Parse() override { ++parsed; }
};
using SoilDefs = DefsBase<SoilDef>;

class HerbRow : public Object {
  GAME_CLASS(HerbRow)
 public:
  KEY Str ID;
  COLUMN("Desc") Str Text;
  HerbKind Kind = HerbKind::Leaf;
  int Count = 7;
  float Rate = 0;
  bool Rare = false;
  NO_COLUMN int Cache = 3;
};

}  // namespace Tolvaran
