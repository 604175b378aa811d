/*
 * Works out what a plan is worth with at most a core in it, and puts that into marked-up lines of
 * text. GetNormalShapeInfo has Evaluate build a temporary Zhen from the shape and an optional
 * core, turns its node count, pressure and stability into three lines, and adds the slot suits of
 * the main node on request. All this hangs on the main node's definition: without one, Evaluate
 * returns a Zhen with a fresh effect object and no shape, and the text is empty.
 */
#include "practice/formations/zhen_shape_description.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"

namespace Tolvaran {

// The needed amount comes first and carries the colour: needed 6 with 8 carried is a green 6
// before /8, with 5 carried a red one. Equal amounts are green.
static Str limitLine(const char* value, const Str& label, float needed, float carried) {
  return formatText("<ti v='{0}'>{1}:[color=#{2}]{3}[/color]/{4}</ti>", value, label,
                    carried >= needed ? "009900" : "FF0000", needed, carried);
}

Str scaleLine(const Zhen& z) {
  return limitLine("NpcNodeCountNumPowerup", TFMgr::Get("阵法规模"), z.get_fZhenNodeCount(),
                   z.coreNpc ? z.coreNpc->get_ZhenKeyPointNum() : 0);
}

Str loadLine(const Zhen& z) {
  return limitLine("NpcZhenPressurePowerup", TFMgr::Get("阵法负荷"), z.get_fPressureValue(),
                   z.coreNpc ? z.coreNpc->get_ZhenEnginePower() : 0);
}

Str stabilityLine(float stability) {
  // Zero already counts as failing: it takes the red form, the only one that prints {2}.
  return formatText(stability > 0 ? "<ti v='Stability'>{0}:[color=#009900]{1:0.#}[/color]</ti>"
                                  : "<ti v='Stability'>{0}:[color=#FF0000]{1:0.#}({2})[/color]</ti>",
                    TFMgr::Get("阵法稳定度"), stability, TFMgr::Get("无法结阵"));
}

Str describeAmount(const Str& format, float amount) {
  return format.empty() ? Str("") : Str(formatText(format, amount, amount >= 0 ? "+" : ""));
}

Str joinLines(const List<Str>& lines, std::string_view between) {
  std::string text;
  for (int i = 0; i < lines.Count(); ++i) text.append(i ? between : "").append(lines[i].sv());
  return text;
}

static ZhenNodeDef* mainNodeOf(ZhenShape* shape) {
  return shape && !shape->nodes.empty() ? shape->nodes[0]->get_def() : nullptr;
}

Ref<Zhen> ZhenShape_DescriptExtension::Evaluate(ZhenShape* shape, Npc* fakeNpc) {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  auto z = make<Zhen>();
  z->TotalEffectV = make<ZhenEffectV>();
  ZhenNodeDef* main = mainNodeOf(shape);
  if (!main) return z;
  z->shape = shape;
  z->fBasePressureValue = mgr.GetPressure(shape);
  z->fBaseStability = mgr.GetStability(shape);
  z->TotalEffectV = mgr.DicValue2ZhenEffectV(z, {mgr.GetSlotSuitEffectV(shape, main->SlotSuits)});
  z->coreNpc = fakeNpc;
  // Both values are asked for with z's own pressure and node count, so z gets its shape, base
  // values and effects first.
  if (fakeNpc) {
    z->fRunnerReduceCostAdd = fakeNpc->GetZhenPowerCostCoe(z->get_fPressureValue());
    z->fStabilityCoreNpcAddv = fakeNpc->GetStabilityNpcAddv(int(z->get_fZhenNodeCount()));
  }
  return z;
}

// List is a handle, so lines added here reach the caller's list although it is passed by value.
void ZhenShape_DescriptExtension::addSlotSuits(List<Str> lines, ZhenNodeDef& main, ZhenShape* shape,
                                               const char* afterName) {
  ZhenMgr& mgr = *ZhenMgr::Instance;
  for (auto& name : main.SlotSuits) {
    SlotSuitDef* suit = mgr.GetSlotSuitDef(name);
    if (!suit) continue;
    bool complete;
    // This call sets complete, which picks the colour in the next one.
    lines.Add(mgr.GetSlotSuitSimpleLinkInfoWithName(suit, shape, complete) + afterName);
    mgr.GetZhenSlotSuitInfoStr(suit, lines, false, complete ? "99FF00" : "999999");
    lines.Add("");
  }
}

Str ZhenShape_DescriptExtension::GetNormalShapeInfo(ZhenShape* shape, Npc* fakeNpc, bool showSlotSuit,
                                                    bool skipSpecialThree) {
  ZhenNodeDef* main = mainNodeOf(shape);
  if (!main) return {};
  auto lines = List<Str>::make();
  if (!skipSpecialThree) {
    Ref<Zhen> z = Evaluate(shape, fakeNpc);
    lines = {scaleLine(*z), loadLine(*z), stabilityLine(z->get_fTotalStability())};
  }
  if (showSlotSuit) addSlotSuits(lines, *main, shape, ":");
  return joinLines(lines);
}

}  // namespace Tolvaran

#include "practice/formations/zhen_shape_description.inc"
