/*
 * Keeps what a spirit beast has on top of its NPC. All its named values but growth live as
 * properties of the NPC, so reading or changing them needs that NPC as well. AddP is the way in:
 * it hands the change to a linked companion and then to the beast itself, both through _AddP,
 * which writes the value, tells the player when a limit is reached and refreshes the extras. Apart
 * from that, actions are counted by day, the latest are listed, and the kind of food is kept by
 * place and by name.
 */
#include "npc/ls_data.h"

#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/beasts/beast_ids.h"
#include "practice/beasts/ling_shou_mgr.h"
#include "things/player_news.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

constexpr float MostAptitude = 100;
constexpr int DaysKept = 4;

}  // namespace

// --- Aptitudes ---

float* LsP::find(const Str& k) {
  for (auto [name, value] :
       {std::pair{"LingZhi", &LingZhi}, {"QiGan", &QiGan}, {"NeiDan", &NeiDan}, {"HuTi", &HuTi}, {"ShuFa", &ShuFa}})
    if (k == name) return value;
  return nullptr;
}
float LsP::get(const Str& k) const {
  const float* value = const_cast<LsP*>(this)->find(k);
  return value ? *value : 0;
}
void LsP::set(const Str& k, float v) {
  if (float* value = find(k)) *value = v;
  Resize();
}
void LsP::Resize() {
  for (float* v : {&LingZhi, &QiGan, &NeiDan, &HuTi, &ShuFa}) *v = std::clamp(*v, -MostAptitude, MostAptitude);
}
// The limit applies to each sum, so SubV doesn't always undo AddV: 90 and 20 give 100, and taking
// 20 away again leaves 80.
void LsP::add(const LsP* other, float times) {
  if (!other) return;
  LingZhi += other->LingZhi * times;
  QiGan += other->QiGan * times;
  NeiDan += other->NeiDan * times;
  HuTi += other->HuTi * times;
  ShuFa += other->ShuFa * times;
  Resize();
}
void LsP::AddV(const LsP* other) { add(other, 1); }
void LsP::SubV(const LsP* other) { add(other, -1); }
void LsP::ScaleV(float scale) {
  for (float* v : {&LingZhi, &QiGan, &NeiDan, &HuTi, &ShuFa}) *v *= scale;
}
bool LsP::TooSmall() const {
  for (float v : {LingZhi, QiGan, NeiDan, HuTi, ShuFa})
    if (std::abs(v) >= 1) return false;
  return true;
}

// --- The beast ---

const Dict<Str, Str>& LsData::propertyNames() {
  static const Dict<Str, Str> names{{"LingZhi", "LingShouLingZhi"},   {"QiGan", "LingShouQiGan"},
                                    {"NeiDan", "LingShouNeiDan"},     {"HuTi", "LingShouHuTi"},
                                    {"ShuFa", "LingShouShuFa"},       {"Fat", "LingShouFat"},
                                    {"Stronger", "LingShouStronger"}, {"Justice", "LingShouJustice"}};
  return names;
}
bool LsData::HasP(const Str& k) { return k == "GrowPercent" || propertyNames().ContainsKey(k); }

Npc* LsData::get_OtherVorrel() {
  if (VorrelType != 1 && VorrelType != 2) return nullptr;
  if (!other_) other_ = Npc::byId(OtherVorrelID);
  return other_;
}

float LsData::get(const Str& k, Npc* n) const {
  if (k == "GrowPercent") return GrowPercent;
  Str property = GetPropertyNameByP(k);
  return property.empty() ? 0 : n->GetProperty(property);
}

void LsData::AddP(Npc* n, const Str& k, float add) {
  // A companion takes no changes of its own; they reach it from the main beast through
  // UpdateLinkP.
  if (VorrelType == 2) return;
  UpdateLinkP(n, k, add);
  _AddP(n, k, add);
}
// The companion of a pair follows in everything but its mind.
void LsData::UpdateLinkP(Npc*, const Str& k, float add) {
  Npc* other = VorrelType == 1 && k != "LingZhi" ? get_OtherVorrel() : nullptr;
  if (other && other->LsInfo) other->LsInfo->_AddP(other, k, add);
}

void LsData::_AddP(Npc* n, const Str& k, float add) {
  if (k == "GrowPercent") {
    GrowPercent += add;
  } else if (Str property = GetPropertyNameByP(k); !property.empty()) {
    // With 100 seen and 120 real, a loss of 10 becomes one of 30, so that what is seen falls to
    // 90.
    if (add < 0)
      add += n->GetProperty(property) - n->GetPropertyReal(property);  // from what is seen, not from beyond the limit
    n->PropertyMgr->ModifierProperty(property, add);
    static const Dict<Str, int> limits{{"LingZhi", MessageId::MindAtLimit},
                                       {"QiGan", MessageId::SenseAtLimit},
                                       {"ShuFa", MessageId::ArtsAtLimit},
                                       {"NeiDan", MessageId::CoreAtLimit},
                                       {"HuTi", MessageId::GuardAtLimit}};
    if (int* message = add > 0 ? limits.find(k) : nullptr;
        message && n->GetProperty(property) < n->GetPropertyReal(property))
      PlayerNews::message(*message, n);
  }
  // Read back after the change, since a limit may have let less through than was added.
  if (k != "Justice") n->RefreshLsPExtra(k, int(get(k, n)));
}

void LsData::AddActionCount(const Str& action) {
  int today = World::Instance->DayCount;
  if (!dicActionCount.ContainsKey(today)) {
    // Old days go only when a new day gets its first action: on day 10, day 6 is removed and 7 to
    // 10 stay.
    for (int day : dicActionCount.Keys())
      if (today - day >= DaysKept) dicActionCount.Remove(day);
    dicActionCount[today] = Dict<Str, int>::make();
  }
  ++dicActionCount[today][action];
}
void LsData::GetActionCount(Dict<Str, int>& actCount) const {
  actCount = Dict<Str, int>::make();
  for (auto& [day, actions] : dicActionCount)
    for (auto& [action, count] : actions) actCount[action] += count;
}

// The last five, each once.
void LsData::AddHappenAction(const Str& action) {
  if (!LingShouMgr::Instance->GetActionDef(action)) return;
  if (!happens) happens = List<Ref<ActionHappen>>::make();
  // A repeated action moves to the end. That keeps the list in order of time, so the first entry
  // is the oldest and the one to drop.
  happens.RemoveAll([&](auto& old) { return old->action == action; });
  auto now = make<ActionHappen>();
  now->action = action;
  now->happen = World::Instance->TolSecondD;
  happens.Add(now);
  if (happens.Count() > 5) happens.RemoveAt(0);
}

// Takes over only these three, each in a container of its own, and null stays null. Growth,
// nutrition and the link to another beast remain those of this one.
void LsData::CopySerialized(LsData* from) {
  preInit = false;
  savek = from->savek ? from->savek.copy() : nullptr;
  LsActionWeight = from->LsActionWeight ? from->LsActionWeight.copy() : nullptr;
  happens = from->happens ? from->happens.copy() : nullptr;
}

// With other mods, a kind of food has another place in the list.
Str LsData::get_EatType() const {
  const List<Str> types = LingShouMgr::Instance ? LingShouMgr::Instance->GetAllFoodType() : List<Str>();
  return EatTypeIdx >= 0 && EatTypeIdx < types.Count() ? types[EatTypeIdx] : missingEatType_;
}
void LsData::set_EatType(const Str& name) {
  if (name.empty() || !LingShouMgr::Instance) return;
  // A kind that isn't in the list now has no valid place. Its name is kept beside it, so that
  // get_EatType still gives it and it isn't lost with the next save.
  EatTypeIdx = LingShouMgr::Instance->GetAllFoodType().IndexOf(name);
  missingEatType_ = name;
}

void LsData::AfterLoad() {
  // AddActionCount uses its dictionary without asking whether there is one, so it mustn't stay
  // null after loading.
  if (!dicActionCount) dicActionCount = Dict<int, Dict<Str, int>>::make();
  if (!dicPExtra) dicPExtra = Dict<Str, Ref<LsPropertyExtraLv>>::make();
}

}  // namespace Tolvaran

#include "npc/ls_data.inc"
