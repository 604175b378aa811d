/*
 * Finds the kind of a weapon, or of the one an Npc has equipped, with None wherever a link on the
 * way is null.
 */
#pragma once
#include "defs/enums/weapon_kind.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/item_thing.h"

namespace Tolvaran {

inline g_emWeaponKind weaponKindOf(const ItemThing* weapon) {
  const auto item = weapon && weapon->def ? weapon->def->Item.get() : nullptr;
  return item && item->Equip ? item->Equip->WeaponKind : g_emWeaponKind::None;
}
inline g_emWeaponKind weaponKindOf(const Npc& npc) {
  // Without Equip the overload above gets null.
  return weaponKindOf(npc.Equip ? npc.Equip->GetWeapon() : nullptr);
}

}  // namespace Tolvaran
