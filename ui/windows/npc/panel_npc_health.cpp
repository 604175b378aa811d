/*
 * Shows how far a person's body still works and lists its damaged and lost parts. UpdateData sets
 * the person and rebuilds the wound list, and NpcHealthChanged runs it again for the same person.
 * The function bars and the health bar are instead refreshed in OnUpdate, which therefore needs
 * UpdateData to have run first. Wounds of one part are merged by name into rows, whose tips come
 * from GetTip.
 */
#include "ui/windows/npc/panel_npc_health.h"

#include "core/text/list_fix.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "game/enums/event.h"
#include "npc/enums/damage_lable.h"
#include "npc/npc_body_data.h"
#include "npc/population/body_def.h"
#include "npc/population/npc_defs.h"
#include "practice/enums/body_part_kind.h"
#include "ui/bindings/UI_DamageInfoListItem.h"
#include "ui/bindings/UI_FiveForceFlag.h"
#include "ui/bindings/UI_Item_Damages.h"
#include "ui/bindings/UI_JinengProgressBar.h"
#include "ui/bindings/UI_NormalProgressBar.h"

namespace Tolvaran {

using namespace UI::InGame;
using Capacity = g_emNpcBasePropertyType;

namespace {

// From Pain on
constexpr const char* FunctionDesc[] = {
    "痛感({0:P0})\n受伤会导致疼痛，当疼痛超过一定值会影响意识。",
    "意识({0:P0})\n大脑受伤会影响该值，意识影响工作效率，当意识过低会导致昏迷。",
    "经脉({0:P0})\n经脉受伤会影响该值，经脉影灵气最大值及修炼效率，经脉过低会导致无法修炼。",
    "移动({0:P0})\n下肢受伤会影响该值，移动影响走路速度和一些体力工作的效率。",
    "身手({0:P0})\n上肢受伤会影响该值，身手影响大部分工作的效率。",
    "感知({0:P0})\n眼睛与耳朵受伤会影响该值，感知影响视野范围和精细工作的效率。"};

// The enum's order matters here: inner damage is the run of labels from Jin up to, but not
// including, 1000.
bool isInner(g_emDamageLable label) { return label >= g_emDamageLable::Jin && int(label) < 1000; }

void UpdateDamageLabel(UI_DamageInfoListItem& item, g_emDamageLable label) {
  bool ofSoul = label == g_emDamageLable::Soul, marked = ofSoul || isInner(label);
  item.m_Mode->set_selectedIndex(marked);
  item.m_Five->set_selectedIndex(marked);
  // Page 8 is for the soul. Labels before Ling use their value less one, so 3 gives page 2, and
  // the remaining inner ones share page 7.
  if (marked)
    item.elementMark()->m_Fouls->set_selectedIndex(ofSoul ? 8 : label < g_emDamageLable::Ling ? int(label) - 1 : 7);
}

Str describe(BodyPartDef& def) {
  Str affects = "";
  // Function kinds count from 1 while the capacities start at Pain, hence the shift: kind 1
  // becomes Pain, kind 3 the capacity two after it.
  for (auto& function : def.Function)
    affects += "\n   " + GameDefine::GetBasePropertyName(Capacity(int(function->Kind) + int(Capacity::Pain) - 1));
  return tr("{0}\n类型：{1}\n致命部位：{2}\n\n影响：{3}", def.DisplayName,
            def.Kind == g_emBodyPartKind::Any ? tr("无") : TFMgr::Get(GameDefine::BodyPartTxt.get(def.Kind)),
            tr(def.Deadly > 0 ? "是" : "否"), affects);
}

Str trendOf(NpcDamage& wound) {
  if (wound.TreatValue > 0 && wound.Progress < 1)
    return tr("[color=#FF0000]{0}后完全恶化[/color]", GameDefine::Time2String((1 - wound.Progress) / wound.TreatValue));
  if (wound.TreatValue < 0 && wound.Progress > 0)
    return tr("[color=#006B12]{0}后痊愈[/color]", GameDefine::Time2String(wound.Progress / -wound.TreatValue));
  return tr("[color=#909090]不变[/color]");
}

}  // namespace

Panel_NpcHealth::Panel_NpcHealth(UI_NpcHealthPanel* p) : Panel(p) {
  Panel->healthBar()->m_title->set_color(Color32(255, 248, 232));
  follow(g_emEvent::NpcHealthChanged, [this] { UpdateData(npc); });
}

void Panel_NpcHealth::UpdateData(Npc* me) {
  npc = me;
  auto& body = *npc->PropertyMgr->BodyData;
  Panel->wounds()->removeChildrenToPool();
  Panel->inGoodHealth()->set_visible(body.DamageParts.empty() && body.RemovedParts.empty());
  Panel->causeOfDeath()->set_text(npc->get_IsDeath() && !npc->DieCause.empty() ? tr("死因：{0}", npc->DieCause)
                                                                               : Str());
  for (auto& part : body.DamageParts) addPart(*part, false);
  // A part whose parent is lost too gets no row, so a lost limb appears once and not again for
  // everything that hung on it.
  for (auto& part : body.RemovedParts)
    if (!body.RemovedParts.Contains(part->Parent)) addPart(*part, true);
}

void Panel_NpcHealth::addPart(NpcBodyPart& part, bool lost) {
  auto entry = addRow<UI_Item_Damages>(Panel->wounds());
  entry->set_name(formatText("{0}", Panel->wounds()->get_childCount() - 1));
  entry->m_Mode->set_selectedIndex(lost);
  entry->partName()->set_text(part.def->DisplayName);
  entry->m_partP->set_text(lost ? formatText("{0:P0}", 0) : formatText("{0:P1}", part.Integrity));
  entry->set_tooltip(describe(*part.def));

  auto list = entry->wounds();
  // Rows come from a pool and may still hold the wounds of the part they showed before.
  list->removeChildrenToPool();
  list->set_informationOnly(true);
  auto add = [&](const Str& title, g_emDamageLable label, const Str& cause, const UI::TooltipProvider& tip) {
    auto row = addRow<UI_DamageInfoListItem>(list);
    row->set_name(formatText("{0}", list->get_childCount() - 1));
    row->set_title(title);
    row->m_cause->set_text(cause);
    row->setTooltip(tip);
    UpdateDamageLabel(*row, label);
  };
  // A lost part gets this row first, with the default label and no tip. Wounds still recorded on
  // it follow below.
  if (lost) add(tr("已失去"), {}, "", {});
  // Gathers wounds under their display name, so several of a kind make one row. The first supplies
  // the label, and the cause is filled in only if all share the same origin: two cuts from
  // different sources leave it blank.
  auto merged = make<ListFix>();
  for (auto& wound : part.Damages) merged->AddItem(wound->def->DisplayName, 0, {}, wound);
  merged->ItemDid([&](const Str& title, float, const Str&, const List<Value>& wounds) {
    auto& first = *as<NpcDamage>(wounds[0].toObject());
    auto isAlike = [&](const Value& wound) { return as<NpcDamage>(wound.toObject())->From == first.From; };
    const Str cause = std::ranges::all_of(wounds, isAlike) ? first.From : Str();  // the tip tells those of each
    // The provider keeps its own copy of the wound list, because it is used after this method has
    // returned. It builds the text when asked, so the figures are those of that moment.
    add(title, first.def->Lable, cause, [this, wounds](UI::Element*, const Value&) {
      Str text = "";
      for (auto& wound : wounds) text += Str(text.empty() ? "" : "\n-\n") + GetTip(*as<NpcDamage>(wound.toObject()));
      return onDark(text);
    });
  });
}

// Without a part, or with one that has no integrity left, only the origin is told, as treatment
// and trend no longer matter there.
Str Panel_NpcHealth::GetTip(NpcDamage& wound) const {
  Str origin = wound.From.empty() ? Str("") : tr("来自:{0}", wound.From);
  if (!wound.Part || wound.Part->Integrity <= 0) return origin;
  Str trend = npc->get_IsDeath() ? tr("[color=#909090]不变[/color]") : trendOf(wound);  // the dead don't heal
  // True while the wound worsens or stands still. It adds a warning only where a treatment or a
  // medicine is at work, since otherwise there is nothing to call insufficient.
  bool noBetter = wound.TreatValue >= 0 && wound.Progress <= 1;
  if (wound.TreatDuration > 0) {
    trend += tr("\n已治疗(剩余:{0:N0}s)", wound.TreatDuration, GameDefine::Time2String(wound.TreatDuration));
    if (noBetter) trend += tr("\n[color=#D06508]治疗效果不好或自身恢复力太差，请提高治疗效果或自身恢复力。[/color]");
  }
  if (npc->PropertyMgr->BodyData->GetDamageLableTreat(wound.def->Lable) != 0) {
    trend += tr("\n丹药生效中");
    if (noBetter) trend += tr("\n[color=#D06508]药效不足或自身恢复力太差，请使用更好的药物或提高自身恢复力。[/color]");
  }
  Str text = tr("影响:{0:N2}%\n程度:{1:N2}%({4:N4})\n疼痛:{2}\n趋势:{3}\n{5}", wound.GetValue() * 100,
                wound.Progress * 100, wound.def->Pain, trend, wound.TreatValue, origin);
  if (isInner(wound.def->Lable)) text += tr("\n[color=#9e6404]内门伤害只能靠服用对应的丹药才能治疗[/color]");
  // The format ends in a line break followed by the origin, so an unknown origin would leave an
  // empty line at the end.
  return withoutLastBreak(text);
}

// One index picks the capacity, its bar and its description. The enum from Pain on, the children
// of the list and FunctionDesc must therefore keep the same order.
void Panel_NpcHealth::UpdateFunctions() {
  bool lifeless = npc->get_IsPuppet() || npc->get_IsZombie();
  for (int i = 0; i < int(std::size(FunctionDesc)); ++i) {
    auto capacity = Capacity(int(Capacity::Pain) + i);
    float value = npc->get_IsDeath() ? 0 : npc->PropertyMgr->GetBodyFunction(capacity);
    // Pain is shown relative to the person's tolerance. As this test comes first, puppets and
    // zombies keep their pain value. Of their other functions only movement and operation are
    // left, and the rest read zero.
    if (capacity == Capacity::Pain)
      value = share(value, npc->GetProperty("PainTolerance"));
    else if (lifeless && capacity != Capacity::Movement && capacity != Capacity::Operation)
      value = 0;
    auto bar = as<UI_JinengProgressBar>(Panel->capacities()->getChildAt(i));
    bar->m_text->set_text(GameDefine::GetBasePropertyName(capacity));
    bar->set_value(value * 100);
    // Pain of the living gets two decimals, the other figures none: 0.125 reads 12.50% as pain.
    bar->m_level->set_text(formatText(i == 0 && !npc->get_IsDeath() ? "{0:F2}%" : "{0:N0}%", value * 100));
    bar->set_tooltip(tr(FunctionDesc[i], value));
  }
}

void Panel_NpcHealth::OnUpdate(float) {
  UpdateFunctions();
  Panel->healthBar()->set_value(npc->get_HealthValue() * 100);
}

}  // namespace Tolvaran

#include "ui/windows/npc/panel_npc_health.inc"
