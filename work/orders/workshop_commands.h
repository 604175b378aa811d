/*
 * Declares the orders for making items and for melting; the making order saves its ProduceKind,
 * which OnInit fills through given and CouldBeFind reads to tell personal work from common work.
 */
#pragma once
// Orders for workshops.
#include "work/orders/command.h"

namespace Tolvaran {

enum class g_emProduceKind;

class CommandMakeItem : public Command {
  GAME_CLASS(CommandMakeItem)
 public:
  SAVED g_emProduceKind ProduceKind = {};

  HIDDEN void given(g_emProduceKind kind) { ProduceKind = kind; }
  void OnInit(const List<Value>& objs) override { takeGiven(this, objs); }
  bool CouldBeFind(Npc* npc) override;
};

class CommandMelting : public Command {
  GAME_CLASS(CommandMelting)
 public:
  bool CouldBeFind(Npc* npc) override;
};

}  // namespace Tolvaran
