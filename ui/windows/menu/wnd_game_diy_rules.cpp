// The page on which the player makes the hardest game harder still. A rule is a single one, a collection of such, or a
// choice among some.
#include "ui/windows/menu/wnd_game_diy.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/dl_control.h"
#include "game/difficulty_mgr.h"
#include "game/enums/dlc.h"
#include "game/game_watch.h"
#include "game/immortal_achievement_def.h"
#include "story/progress/achievement_mgr.h"
#include "ui/bindings/UI_NameLable3.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_diy_immortalitemAndroid.h"
#include "ui/framework/misc.h"
#include "ui/windows/menu/reached_level.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {
namespace {

// The values are the indexes of the three buttons that showRule gives a collection (custom, all
// off, all on), so the order here and the order there must stay the same.
enum CollectionButton { Mixed, AllOff, AllOn };
// The colours that the label of the level has at each rate, darker: this line stands on paper.
constexpr Color32 RateOnPaper[] = {{106, 90, 76},  {106, 90, 76}, {106, 90, 76},
                                   {143, 111, 60}, {176, 96, 42}, {168, 58, 43}};

// The definition is dereferenced untested, so the name must be a defined one;
// UpdateImmortalLevelInfo tests the pointer itself instead.
ImmortalConstraintDef& ruleOf(const Str& name) { return *DifficultyMgr::IConstraints.GetDef(name); }

// Joins the achievements from two lists of names and skips a name without a definition or without
// data. The heading is added last and only to a text that has entries, so an empty result means
// that there is nothing to tell; showRule hides the mark on that ground.
Str achievementsOf(ImmortalConstraintDef& rule) {
  Str text;
  for (auto& names : {DifficultyMgr::GetConstraintAchievement4Single(rule.Name), rule.ShowImmortalAchievement})
    for (auto& name : names) {
      auto def = DifficultyMgr::IAchievement.GetDef(name);
      auto data = def ? GameWatch::Instance()->Achievement->GetAchievementData(def->Achievement) : nullptr;
      if (!data) continue;
      Str done = AchievementMgr::isUnlocked(def->Achievement) ? TFMgr::Get("[color=#008800]（已完成）[/color]") : Str();
      text += "\n" + data->Name + done + "\n" + data->Desc;
    }
  return text.empty() ? text : TFMgr::Get("可完成成就：") + text;
}

}  // namespace

// A copy, because RemoveClosedDLCConstraints takes names out of the pack while it walks through
// them.
std::vector<Str> Wnd_GameDIY::chosenRules() const {
  std::vector<Str> names;
  for (auto& name : pack->Constraints) names.push_back(name);
  return names;
}

// A choice or a collection can be selected as soon as one member has its content usable; a single
// rule is judged by its own name. Selector goes before Collection if a rule has both.
bool Wnd_GameDIY::IsDefSelectAble(ImmortalConstraintDef& rule) const {
  auto usable = [this](const Str& name) {
    return ruleOf(name).CheckDLCState([this](DLC which) { return _DLCUseable(which); });
  };
  auto& members = rule.Selector ? rule.Selector : rule.Collection;
  return members ? std::ranges::any_of(members, usable) : usable(rule.Name);
}

void Wnd_GameDIY::RemoveClosedDLCConstraints() {
  if (get_CantModifier()) return;
  for (auto& name : chosenRules())
    if (!IsDefSelectAble(ruleOf(name))) pack->RemoveConstraint(name);
}

// Rules whose content is closed leave the pack before the page is drawn, so that neither the rows
// nor the points count them. AwakeAchievement also comes first, as the rows read GameWatch's
// Achievement.
void Wnd_GameDIY::openRules() {
  if (!get_IsHardCore()) return Prompt::tip(TFMgr::Get("只有上古大能才能挑战金仙模式。"));
  GameWatch::Instance()->AwakeAchievement();
  RemoveClosedDLCConstraints();
  UIInfo->m_EditImmortal->set_selectedIndex(1);
  showRules();
}

// Rows are reused by index, and one counter runs through rules and members alike: a collection
// with two members at the top takes rows 0, 1 and 2, and the next rule gets row 3.
void Wnd_GameDIY::showRules() {
  auto& list = *UIInfo->m_immortallist;
  int rows = 0;
  for (auto& name : DifficultyMgr::ImmortalConstraintC) {
    showRule(ruleOf(name), false, Misc::GetOrAddChild<UI::Element>(&list, rows++));
    for (auto& member : ruleOf(name).Collection)
      showRule(ruleOf(member), true, Misc::GetOrAddChild<UI::Element>(&list, rows++));
  }
  UpdateImmortalLevelInfo();
}

void Wnd_GameDIY::showRule(ImmortalConstraintDef& rule, bool inGroup, UI::Element* element) {
  auto& row = *as<UI::InGame::UI_diy_immortalitemAndroid>(element);
  bool selectable = IsDefSelectAble(rule), some = false;
  // Besides its result the call fills some, which tells a collection that is partly chosen from
  // one that is off.
  bool active = DifficultyMgr::IsConstraintActive(
      &rule, [this](Str name) { return IsDefSelected(name); }, some);
  std::vector<Str> buttons{TFMgr::Get("关闭"), TFMgr::Get("开启")};
  int chosen = active && selectable;
  if (rule.Collection) {
    buttons = {TFMgr::Get("自定义"), TFMgr::Get("全关"), TFMgr::Get("全开")};
    chosen = active ? AllOn : some ? Mixed : AllOff;
  } else if (rule.Selector) {
    // Without the "on" button only "off" is left at index 0, and the options follow from 1. The
    // size before each push is thus the index that the option is about to get.
    buttons.pop_back();
    for (auto& option : rule.Selector) {
      if (IsDefSelected(option)) chosen = int(buttons.size());
      buttons.push_back(ruleOf(option).get_MustDisplay());
    }
  }
  // A collection gets no such note, and neither does a rule whose first content pack is _COUNT, as
  // there is none to name.
  Str lacking = selectable || rule.Collection || rule.get_FirstDLC() == DLC::_COUNT
                    ? Str()
                    : TFMgr::Get("（需要激活{0}才能挑战）", {DLControl::GetDLCName(rule.get_FirstDLC())});
  Str details = inGroup ? rule.Desc : achievementsOf(rule);
  row.m_type->set_selectedIndex(inGroup);
  row.name()->set_text(rule.get_MustDisplay());
  row.about()->set_text(rule.Desc + lacking);
  row.achievementsMark()->set_visible(!details.empty());
  row.achievementsMark()->set_tooltip(details);
  row.set_enabled(selectable);
  row.choices()->set_enabled(!get_CantModifier());
  row.choices()->set_numItems(int(buttons.size()));
  for (int i = 0; i < int(buttons.size()); ++i) {
    row.choices()->getChildAt(i)->set_text(buttons[i]);
    // Button i of a choice stands for option i - 1; button 0 switches the choice off and needs no
    // content.
    row.choices()->getChildAt(i)->set_enabled(!rule.Selector || i == 0 ||
                                              IsDefSelectAble(ruleOf(rule.Selector[i - 1])));
  }
  row.choices()->set_selectedIndex(chosen);
  // The handler is set, not added, since showRules draws the same rows again after a choice and
  // handlers would pile up. It refers to the rule itself, which therefore has to outlive the row's
  // handler.
  row.choices()->onClickItem().set(
      [this, &rule, list = row.choices().get()] { chooseRule(rule, list->get_selectedIndex()); });
}

void Wnd_GameDIY::chooseRule(ImmortalConstraintDef& rule, int button) {
  auto set = [this](const Str& name, bool on) { on ? pack->AddConstraint(name) : pack->RemoveConstraint(name); };
  if (rule.Collection) {
    // Custom changes nothing in the pack; the members are chosen in their own rows.
    if (button == Mixed) return;
    for (auto& member : rule.Collection) set(member, button == AllOn);
  } else if (rule.Selector) {
    // Counting starts at 1, so button 0 matches no option and removes them all. Button 2 adds the
    // second option and removes the others, which keeps the choice exclusive.
    for (int i = 1; auto& option : rule.Selector) set(option, i++ == button);
  } else {
    set(rule.Name, button == 1);
  }
  // The whole list is drawn again, because a member also changes the button of its collection and
  // the sum of points.
  showRules();
}

void Wnd_GameDIY::UpdateImmortalLevelInfo() {
  auto& info = *UIInfo;
  int points = 0;
  for (auto& name : pack->Constraints)
    if (auto rule = DifficultyMgr::IConstraints.GetDef(name)) points += rule->Point;
  Str reached = DifficultyMgr::GetFitImmortalLevel(points);
  // No level may be reached yet. Then level is null, the title falls back to the fixed one and the
  // rate to 0.
  auto level = reached.empty() ? nullptr : DifficultyMgr::ILevel.GetDef(reached);
  Str title = level ? level->DisplayName : TFMgr::Get("真仙");
  info.m_immortalpoint->set_max(float(DifficultyMgr::GetMaxImmortalLevelPoint()));
  info.m_immortalpoint->set_value(float(points));
  const int rate = level ? level->Rate : 0;
  showReachedLevel(*info.m_immortallevel, title, rate);
  info.rulesText()->set_text(points == 0 ? TFMgr::Get("未选择金仙挑战") : title);
  // The clamp keeps the index within the six colours: a rate of 7 would take the last one.
  info.rulesText()->set_color(RateOnPaper[std::clamp(rate, 0, 5)]);
}

}  // namespace Tolvaran
