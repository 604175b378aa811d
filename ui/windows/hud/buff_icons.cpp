/*
 * Turns the modifiers of an NPC into a row of small badges with a short name, a fill, a stack
 * count and a tooltip. showBuffs walks the modifier list, skips what isShownBuff refuses and gives
 * the next free badge to showBadge. The overload for modifiers goes through the general one first
 * and then puts the fuller tooltip over the bare name.
 */
#include "ui/windows/hud/buff_icons.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/game_define.h"
#include "game/game_main.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "story/modifiers/modifier_base.h"
#include "ui/bindings/UI_bufficon.h"
#include "ui/framework/misc.h"

namespace Tolvaran {

static Str nameOf(ModifierBase* modifier) {
  return modifier->GetName().empty() ? modifier->def->Name : modifier->GetName();
}

// One Chinese character, or two letters.
static Str initials(const Str& name) {
  // Each round takes one byte and then the UTF-8 continuation bytes (10xxxxxx) behind it, so a
  // three-byte character is not cut apart. A name that is too short just ends the loop.
  std::string_view text = name.sv();
  size_t end = 0;
  for (int left = TFMgr::Instance->get_SpaceConnect() ? 2 : 1; left > 0 && end < text.size(); --left) do
      ++end;
    while (end < text.size() && (text[end] & 0xc0) == 0x80);
  return std::string(text.substr(0, end));
}

bool isShownBuff(ModifierBase* modifier) {
  return modifier->IsVaild && (modifier->def->Display > 0 || GameMain::Instance->ShowAllBuff);
}

Str buffTitle(ModifierBase* modifier) {
  Vec2 time = modifier->GetCurDuration();
  Str stack = modifier->Stack > 1 ? formatText("({0})", modifier->Stack) : "";
  // A negative time.y leaves the time out. Otherwise time.x is the share already spent: y = 60 and
  // x = 0.25 leave 45.
  if (time.y < 0) return nameOf(modifier) + stack;
  return formatText(TFMgr::Get("{1}{2}  剩余:{0}"), GameDefine::Time2String(std::max(time.y * (1 - time.x), 0.f)),
                    nameOf(modifier), stack);
}

void showBadge(UI::Element* badge, const Str& name, float fill, int stack) {
  auto& icon = *as<UI::InGame::UI_bufficon>(badge);
  icon.set_title(initials(name));
  icon.set_tooltip(name);
  icon.m_n59->set_fillAmount(fill);
  icon.m_n62->set_text(stack > 1 ? formatText("{0}", stack) : "");
}

void showBadge(UI::Element* badge, ModifierBase* modifier) {
  showBadge(badge, nameOf(modifier), 1 - modifier->GetCurDuration().x, modifier->Stack);
  badge->set_tooltip(buffTitle(modifier) + "\n" + modifier->GetDesc());
}

void showBuffs(UI::ListView& list, Npc* npc, int most) {
  int shown = 0;
  for (auto& modifier : npc->PropertyMgr->m_lisModifiers)
    if (shown < most && isShownBuff(modifier)) showBadge(Misc::GetOrAddChild<UI::Element>(&list, shown++), modifier);
  // Badges are reused from the front, so only the surplus goes back: after 5 badges, 3 modifiers
  // remove those from index 3 on.
  if (shown < list.get_childCount()) list.removeChildrenToPool(shown);
}

}  // namespace Tolvaran
