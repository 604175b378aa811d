/*
 * Gives windows and scripts short ways to message boxes, coloured texts, interval checks, declared
 * defaults and achievements. The functions keep no state of their own: the interval checks advance
 * a record that the caller owns, and the rest pass their work to the message window, the class
 * data, the script manager or the game's achievement manager. Those managers must exist before the
 * functions that use them are called.
 */
#include "ui/framework/misc.h"

#include <charconv>

#include "assets/tf_mgr.h"
#include "core/object/class.h"
#include "core/text/format.h"
#include "game/game_watch.h"
#include "game/world.h"
#include "lua/lua_mgr.h"
#include "npc/item_equpt_data.h"
#include "npc/property_def.h"
#include "npc/property_texts.h"
#include "story/progress/achievement_mgr.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

Wnd_Message* Misc::InputTxt(const Str& title, const Action<Str>& callback, const Str& defaultstr, int bnt) {
  return Wnd_Message::Show(defaultstr, bnt, callback, true, title, Wnd_Message::Input, 0, defaultstr);
}

Wnd_Message* Misc::ShowMsg(const Str& msg, bool modal) { return Wnd_Message::Show(msg, Wnd_Message::Ok, {}, modal); }

Wnd_Message* Misc::MsgBox(const Str& title, const Str& msg, const Action<Str>& callback) {
  return Wnd_Message::Show(msg, Wnd_Message::OkCancel, callback, true, title);
}

// Having exactly what is needed counts as enough and shows green.
Str Misc::GetCompareDescText(const Str& desc, float has, float need) {
  return formatText("{0}:[color={3}]{1}[/color]/{2}", desc, has, need, has >= need ? "#009900" : "#FF0000");
}

// Without a needed amount, anything above 0 is green; otherwise `extra` follows in brackets, in
// red.
Str Misc::GetCompareDescText(const Str& desc, float has, const Str& extra) {
  if (has > 0) return formatText("{0}:[color=#009900]{1}[/color]", desc, has);
  return formatText("{0}:[color=#FF0000]{1}({2})[/color]", desc, has, extra);
}

// The record holds the last day that passed and moves to `day` itself, so skipped days aren't made
// up. With record 10 and `add` 3, day 12 fails; day 15 passes and the next is 18, not 16.
bool Misc::DayCheck(InOut<int> recordday, int day, int add) {
  if (day < recordday + add) return false;
  recordday = day;
  return true;
}

bool Misc::TimeCheck(InOut<double> time, double now, double dur, float minscale, float maxscale) {
  if (now < time) return false;
  time = now + dur * (minscale < maxscale ? World::RandomRange(minscale, maxscale) : minscale);
  return true;
}

// `most` itself can be drawn, hence the + 1. Shuffle relies on this to let an entry change places
// with the last one.
int Misc::drawIndex(int least, int most) { return World::RandomRange(least, most + 1); }

Str Misc::Input2IntText(const Str& text, int max) {
  std::string digits;
  for (char c : text.sv())
    if (c >= '0' && c <= '9') digits += c;
  // Null stays null, while a text without digits becomes empty.
  if (digits.empty()) return text.isNull() ? text : Str("");
  int value = 0;
  auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  // With only digits left, parsing can fail only by overflow, which also gives `max`. Signs are
  // gone by now: "-12a3" is read as 123. Leading zeros stay in the result.
  return error != std::errc() || value > max ? formatText("{0}", max) : digits;
}

void Misc::SetDefV(Object* defBase) {
  if (defBase) defBase->getClass()->applyDefaults(defBase);
}

Value Misc::GetDefV(const Str& className, const Str& field) {
  const Class* c = findClassByShortName(className);
  const Member* member = c ? c->find(field) : nullptr;
  // The defaults are read from a throwaway object. An unknown class or field, or a member whose
  // owner has no defaults, gives an empty Value.
  Ref<Object> sample = member && member->owner->defaults ? c->create() : nullptr;
  if (!sample) return {};
  c->applyDefaults(sample);
  return member->get(sample);
}

Ref<Object> Misc::CreateTable() { return LuaMgr::Instance->get_Env()->NewTable(); }

// The text travels as a value: quotes in it end nothing.
void Misc::Delay(const Str& lua, float sec) {
  LuaMgr::Instance->NpcDoLua(nullptr, "GameMain:GetMod('_TimeScript'):AddWaitScript(delaySeconds, delayText)",
                             {{"delaySeconds", sec}, {"delayText", lua}});
}

Str Misc::FormatItemEquipDataStr(ItemEquptData* data, PropertyDef* pdef, float scale) {
  const Str& name = pdef->DisplayName;
  // The first figure that isn't 0 decides the text, and the others aren't shown. Shares become
  // percentages: 0.15 at scale 2 reads 30.00%.
  if (data->baddp != 0) return TFMgr::Get("基础{0}: {1:F2}{2}", {name, data->baddp * scale * 100, "%"});
  if (data->baddv != 0) return TFMgr::Get("基础{0}: {1:F2}{2}", {name, data->baddv * scale, ""});
  bool relative = data->addp != 0;
  float value = relative ? data->addp * scale * 100 : data->addv * scale;
  Str amount = relative ? formatText("{0:F2}%", value) : figureOfChange(pdef->get_ValueRelativeFormat(), value);
  // Only a plus is added here, as a negative figure brings its own sign; 0 gets none.
  return formatText("{0}: {1}{2}", name, value > 0 ? "+" : "", amount);
}

// Looked up at each call, so it follows the GameWatch and manager of the moment.
static AchievementMgr& achievements() { return *GameWatch::Instance()->Achievement; }

void Misc::UnLockAchievement(int id) { achievements().UnLockAchievement(id); }
bool Misc::IsUnLockAchievement(int id) { return achievements().IsUnLockAchievement(id); }
void Misc::AddCount(g_emAchievementCountKind kind, float v) { achievements().AddCount(kind, v); }
void Misc::CheckAchievement(g_emAchievementCountKind kind, float fV, const Str& sV, bool eq) {
  achievements().CheckAchievement(kind, fV, sV, eq);
}

}  // namespace Tolvaran

#include "ui/framework/misc.inc"
