/*
 * Gives one person far more endless modifiers than a save may hold and another person a single
 * one, then saves and looks for their IDs in the JSON. The limit has to fall on the one who has
 * too many.
 */
#include "core/json/json.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "save/records/sl_game.h"
#include "save/records/sl_modifiers.h"
#include "story/modifiers/modifier_base.h"
#include "story/modifiers/modifier_mgr.h"

namespace Tolvaran {

TEST(SavedModifiers, WhatSomebodyHasWithoutEndTakesNothingFromOthers) {
  ModifierMgr modifiers;
  const auto give = [&](NpcPropertyMgr* to, const char* name) {
    auto modifier = make<ModifierBase>();
    modifier->Mgr = to;
    modifier->def = make<ModifierDef>();
    modifier->def->Name = name;
    modifiers.RegisterModifier(modifier);
    return modifier;
  };
  const auto person = [] {
    auto properties = make<NpcPropertyMgr>();
    properties->me = make<Npc>();
    return properties;
  };
  const auto one = person(), other = person();
  const auto warmth = give(one, "Warm");
  constexpr int Many = 200'000;  // more than a save may hold
  // They share one definition, so that just the number of modifiers grows.
  for (int i = 0; i < Many; ++i) give(one, "Warm")->def = warmth->def;
  const int last = give(other, "Calm")->ID;

  SaveLoad::SL_GAME game;
  modifiers.Save(&game);
  const std::string text = toJson(game.Modifier);
  // With IDs given out in order, this one belongs to the first person, whose 200,001 modifiers
  // come before the other's. It has to be missing, or the limit was never reached and the next
  // check would prove nothing.
  EXPECT_EQ(text.find("\"" + std::to_string(Many) + "\":"), text.npos) << "there is room for all";
  EXPECT_NE(text.find("\"" + std::to_string(last) + "\":"), text.npos);
}

}  // namespace Tolvaran
