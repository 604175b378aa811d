/*
 * Lets the player paint a talisman with the pointer and judges the result. Strokes are gathered in
 * painting_, on a scale of 0 to 100 for each side of the paper, and compared with the template of
 * the chosen talisman or, on blank paper, with all templates. finish works out a name and a value,
 * and handOver passes them to the callback. The window serves three uses, told apart by the
 * arguments in OnShowUpdate: ordinary painting, a breakthrough where painting costs ling, and
 * saving a pattern as a picture.
 */
#include "ui/windows/practice/wnd_fu_patinter.h"

#include <numbers>

#include "core/files/file_util.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/state/puts_back.h"
#include "core/text/string_util.h"
#include "game/define/game_define.h"
#include "game/world.h"
#include "practice/formula_defs.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/work_of_art.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_TipContextScroll2.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/art_texts.h"
#include "ui/windows/prompt.h"
#include "uikit/graph.h"
#include "uikit/list_view.h"
#include "uikit/snapshot.h"

namespace Tolvaran {
namespace {

// addFix is a bonus on the likeness. GoodEnough is compared after the bonus, Recognisable before
// it: a likeness of 0.35 scores 0.5 and passes for a chosen talisman, but is too little to be
// recognised on blank paper.
constexpr float addFix = 0.15f, GoodEnough = 0.45f, Recognisable = 0.7f;
constexpr int Powers = 5, Breakthrough = 2;
constexpr const char* BlankTip = "似乎随便画画就可以得到神奇的结果。";

// What it says of itself, and what the best one on such paper does.
Str aboutTalisman(SpellDef& spell, int paperRate) {
  const float most = ArtEquipValue * PracticeMgr::strengthOnPaper(paperRate);
  auto changes = changesOf(spell.Effects, spell.BaseFive, spell.SkillEffects, most);
  return changes.empty()
             ? spell.Desc
             : join({spell.Desc, "\n", tr("用{0}阶符纸，画得分毫不差：", paperRate), "\n", joinText("\n", changes)});
}

// Each step of power costs ten times the one before: 1, 10, 100, 1000 and 10000 ling for powers 0
// to 4.
float lingAt(int power) { return std::pow(10.f, float(power)); }

void drawFigure(UI::Graph& paper, const Brushwork& figure, float width, const Color& color) {
  constexpr int Corners = 12;
  // The stroke is a copy, so turning its points from percent into pixels leaves the figure itself
  // unchanged.
  for (auto stroke : figure.strokes) {
    for (auto& point : stroke) {
      point = {point.x * paper.get_width() / 100, point.y * paper.get_height() / 100};
      // A twelve-cornered dab at each point rounds the joints and ends of the lines, and makes a
      // stroke of a single point visible.
      std::vector<Vec2> dab;
      for (int i = 0; i < Corners; ++i) {
        float angle = float(i) * 2 * std::numbers::pi_v<float> / Corners;
        dab.push_back(point + Vec2{std::cos(angle), std::sin(angle)} * (width / 2));
      }
      paper.drawPolygon(dab, color);
    }
    for (size_t i = 1; i < stroke.size(); ++i) paper.drawLine({stroke[i - 1], stroke[i]}, width, color);
  }
}

}  // namespace

void Wnd_FuPatinter::Show(const Painted& cb, Npc* npc, bool waithide, int paperRate) {
  // Set before the window is shown, because OnShowUpdate leads to the description, which names the
  // paper's rate.
  get_Instance()->paperRate_ = paperRate;
  get_Instance()->ShowOrUpdate({Value(cb), npc});
  get_Instance()->waithide = waithide;
}

void Wnd_FuPatinter::ShowForFuBroken(Npc* npc, const Action<Str, float, int, bool>& cb) {
  // Hiding first ends an earlier use: OnHide drops its callback and tells an unfinished
  // breakthrough that it was given up.
  get_Instance()->Hide();
  get_Instance()->ShowOrUpdate({Value(), npc, Value(cb)});
}

void Wnd_FuPatinter::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  set_modal(true);
  useFrame(this, info.m_frame);
  info.m_Center->onTouchBegin().add([this](UI::Event* event) { paint(event->position, true); });
  info.m_Center->onTouchMove().add([this](UI::Event* event) { paint(event->position, false); });
  info.m_Center->onTouchEnd().add([this] { drowing = false; });
  info.doneButton()->onClick().add([this] { finish(); });
  info.clearButton()->onClick().add([this] { ChangePower(selectpower); });
  // Hands over the best value remembered for this talisman without any painting. The button is
  // enabled only if there is such a value, so not for blank paper and not in a breakthrough.
  info.memoryButton()->onClick().add(
      [this] { handOver(SelectName, World::Instance->GetFuValue(SelectName), false, /*quick=*/true); });
  info.talismans()->onClickItem().add([this](UI::Event* event) {
    Str name = clickedEntry<Element>(event)->get_data().toText();
    // Clicking the talisman already chosen does nothing, so the painting isn't lost by accident.
    if (name != SelectName)
      startOver("是否切换符咒种类，此操作会导致刷新符咒绘制面板且不会退还灵力。", [=, this] { ChangeFuKind(name); });
  });
  info.powers()->onClickItem().add([this](UI::Event* event) {
    int power = UIInfo->powers()->getChildIndex(clickedEntry<Element>(event));
    if (power != selectpower && !clickedEntry<Element>(event)->get_greyed())
      startOver("是否切换绘制模式，此操作会导致刷新符咒绘制面板且不会退还灵力。", [=, this] { ChangePower(power); });
  });
}

void Wnd_FuPatinter::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // A single argument that is true means saving a pattern. Two bring the callback and the person,
  // and a third the callback of a breakthrough.
  savesPattern_ = objs.Count() == 1 && objs[0].to<bool>();
  if (objs.Count() > 1) {
    CallBack = objs[0].isNull() ? Painted() : objs[0].to<Painted>();
    npc = as<Npc>(objs[1].toObject());
  }
  if (objs.Count() > 2) BrokenCallBack = objs[2].to<Action<Str, float, int, bool>>();
  selectpower = 0;
  willhide = false;
  takesStrokes_ = true;
  UIInfo->m_Mode->set_selectedIndex(BrokenCallBack ? Breakthrough : 0);
  listTalismans();
  // Begins with blank paper. This also clears the old painting by way of ChangePower, and needs
  // the list filled first so the right entry gets marked.
  ChangeFuKind("");
}

void Wnd_FuPatinter::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  bool spent = false;
  if (BrokenCallBack && npc) {
    // Ling is spent on each update while the pointer is down, even if it doesn't move. Once less
    // than one more frame's worth is left, the stroke ends.
    if (drowing) npc->AddLing(-lingPerFrame());
    spent = npc->get_LingV() < lingPerFrame();
    drowing &= !spent;
    UIInfo->m_lingvalue->set_value(share(npc->get_LingV(), npc->get_MaxLing()) * 100);
    UIInfo->lingText()->set_text(formatText("{0:F0}", npc->get_MaxLing()));
    listPowers();
  }
  // When the ling has run out, the painting can be finished even if the paper is empty.
  UIInfo->doneButton()->set_enabled(spent || !painting_.strokes.empty());
}

void Wnd_FuPatinter::OnHide() {
  SingletonWindowEx::OnHide();
  CallBack = {};
  waithide = false;
  npc = nullptr;
  // A callback still here means nothing was handed over. It hears an empty name and the value 0,
  // as the breakthrough waits for an answer.
  if (auto givenUp = std::exchange(BrokenCallBack, {})) givenUp(Str(), 0, 0, false);
}

// For a caller that asked the window to wait. It closes only after something has been handed over,
// as willhide is set there.
void Wnd_FuPatinter::DoHide() {
  if (willhide) Hide();
}

// --- What is to be painted

void Wnd_FuPatinter::listTalismans() {
  auto add = [this](const Str& name, const Str& title, const Str& tip, bool enabled) {
    auto entry = UIInfo->talismans()->addItemFromPool();
    entry->set_data(name);
    entry->set_text(title);
    entry->set_tooltip(tip);
    entry->set_enabled(enabled);
  };
  // In a breakthrough, a talisman already selected in one of the person's records is shown but
  // can't be chosen again.
  auto inUse = [this](const Str& name) {
    return BrokenCallBack && npc && std::ranges::any_of(npc->get_Practice()->BrokenSpells, [&](auto& record) {
             return record->isselect && record->funame == name;
           });
  };
  UIInfo->talismans()->removeChildrenToPool();
  add("", tr("空白"), tr(BlankTip), true);
  // A talisman is listed if it is unlocked for all, if there is no person to ask, or if the person
  // knows it.
  for (auto& name : PracticeMgr::s_mapSpellDefs.Keys())
    if (auto spell = PracticeMgr::Instance->GetSpellDef(name);
        spell->UnLock >= 1 || !npc || npc->get_Practice()->Spells.Contains(name))
      add(name, spell->DisplayName, spell->Desc, !inUse(name));
}

void Wnd_FuPatinter::listPowers() {
  constexpr float LeastFrames = 10;
  for (int power = 0; power < Powers; ++power) {
    auto& button = *as<UI::Button>(UIInfo->powers()->getChildAt(power));
    // A power is offered only if the ling lasts for at least ten frames: power 2 needs 10 * 100 =
    // 1000.
    bool weak = npc->get_LingV() < LeastFrames * lingAt(power);
    button.set_selected(power == selectpower);
    button.set_greyed(weak);
    button.set_tooltip(GameDefine::GetDrawFuLevelDes(power) +
                       (weak ? Str("\n" + ArtText::red(tr("角色当前灵力不足以驱动此术！"))) : Str("")));
  }
}

// Ling that has gone into a painting is lost with it.
void Wnd_FuPatinter::startOver(const char* question, const Action<>& change) {
  // Only a breakthrough uses up ling, so elsewhere, or with nothing painted yet, the change is
  // made without a question.
  if (!BrokenCallBack || painting_.strokes.empty()) return change();
  Prompt::confirm(tr(question), change);
}

// Sets the talisman and its guide pattern; an empty name means blank paper without a guide. The
// painting is thrown away at the end through ChangePower.
void Wnd_FuPatinter::ChangeFuKind(const Str& name) {
  auto& info = *UIInfo;
  auto spell = name.empty() ? nullptr : PracticeMgr::Instance->GetSpellDef(name);
  float best = spell && !BrokenCallBack ? World::Instance->GetFuValue(name) : 0;
  SelectName = name;
  pattern_ = spell ? Brushwork::ofTemplate(spell->Template) : Brushwork();
  for (int i = 0; i < info.talismans()->get_childCount(); ++i)
    as<UI::Button>(info.talismans()->getChildAt(i))
        ->set_selected(info.talismans()->getChildAt(i)->get_data().toText() == name);
  info.m_title->set_text(spell ? spell->DisplayName : tr("空白"));
  info.m_txtn5->set_text(!spell ? tr(BlankTip) : BrokenCallBack ? spell->Desc : aboutTalisman(*spell, paperRate_));
  info.memoryButton()->set_enabled(best > 0);
  info.bestValue()->set_text(best > 0 ? formatText("{0:P0}", best) : Str(""));
  ChangePower(selectpower);
}

// Also serves to clear the paper, when called with the present power. Strokes and drowing are
// reset together, since paint() relies on there being a stroke while drowing is set.
void Wnd_FuPatinter::ChangePower(int power) {
  selectpower = power;
  painting_ = {};
  drowing = false;
  showPaper();
}

// --- Painting

float Wnd_FuPatinter::lingPerFrame() const { return lingAt(selectpower); }

void Wnd_FuPatinter::SetMousePainter(bool paints) {
  takesStrokes_ = paints;
  // Barring the pointer also ends a stroke under way. Allowing it again doesn't resume one; that
  // takes a new press.
  drowing &= paints;
}

void Wnd_FuPatinter::paint(Vec2 pixels, bool newStroke) {
  auto& paper = *UIInfo->m_Center;
  // Decided only when the pointer goes down. A stroke that was stopped for lack of ling therefore
  // doesn't go on with the next movement.
  if (newStroke) drowing = takesStrokes_ && (!BrokenCallBack || !npc || npc->get_LingV() >= lingPerFrame());
  if (!drowing) return;
  if (newStroke) painting_.strokes.emplace_back();
  Vec2 at = paper.fromGlobal(pixels);
  // Pixels become percent of the paper, kept between 2 and 98 so the brush stays off the edge. On
  // paper 400 wide, 200 becomes 50 and -10 becomes 2.
  at = {std::clamp(at.x / paper.get_width() * 100, 2.f, 98.f), std::clamp(at.y / paper.get_height() * 100, 2.f, 98.f)};
  auto& stroke = painting_.strokes.back();
  // Movements of less than 1 percent are skipped, which keeps the strokes short. The first point
  // has nothing to be compared with and is kept.
  if (!stroke.empty() && std::hypot(at.x - stroke.back().x, at.y - stroke.back().y) < 1) return;
  stroke.push_back(at);
  showPaper();
}

void Wnd_FuPatinter::showPaper() {
  auto& paper = *UIInfo->m_Center;
  paper.clear();
  // The guide is drawn first, so that the player's strokes lie over it.
  drawFigure(paper, pattern_, 20, Color32(212, 170, 84));
  drawFigure(paper, painting_, 14, Color32(168, 40, 28));
}

// A pattern for a talisman of somebody's own
void Wnd_FuPatinter::savePattern() {
  auto folder = std::filesystem::path(GFileUtil::DataFolder()) / "Fu";
  makeFolders(folder.string());
  int number = 1;
  while (isThere(folder / formatText("pattern{0}.png", number))) ++number;
  std::string file = (folder / formatText("pattern{0}.png", number)).string();
  {
    // The pattern is empty only within this block, so the picture must be taken here. The
    // showPaper after the block brings the guide back on screen.
    const Meanwhile withoutGuide(pattern_, {});  // it is no part of what was painted
    showPaper();
    if (UI::saveSnapshot(*UIInfo->m_Center, writable(file), 1)) Prompt::tell(tr("图案已保存到：{0}", file));
  }
  showPaper();
}

void Wnd_FuPatinter::finish() {
  if (savesPattern_) return savePattern();
  if (!SelectName.empty()) {
    // A likeness of 0.5 scores 0.65, and anything from 0.85 up gives the full 1. A score that is
    // too low falls through to the nameless result below.
    float score = std::min(addFix + painting_.similarity(pattern_), 1.f);
    if (score >= GoodEnough) return handOver(SelectName, score, false);
  } else {
    Str found;
    // The bar rises with each better match, so the closest template wins, and one that only equals
    // the bar doesn't count.
    float best = Recognisable;
    for (auto& [name, spell] : PracticeMgr::s_mapSpellDefs)
      if (float alike = painting_.similarity(Brushwork::ofTemplate(spell->Template)); alike > best)
        std::tie(found, best) = std::pair{name, alike};
    if (!found.empty()) return handOver(found, std::min(addFix + best, 1.f), true);
  }
  // Nothing recognisable: the name stays empty and the value is a number derived from the
  // painting, no score. A key of 0 is replaced by a random number.
  int key = painting_.key();
  handOver({}, float(key ? key : World::RandomRange(1, 4)), true);
}

// Passes the result on in one of two ways. If the caller asked to wait, the window stays open but
// takes no strokes until SetMousePainter allows them again or it is shown anew. Otherwise it
// closes first and the callbacks run afterwards.
void Wnd_FuPatinter::handOver(const Str& name, float value, bool notemp, bool quick) {
  if (willhide && !takesStrokes_) return;  // whoever opened it is still busy with the last one
  drowing = false;
  // Copied, because Hide clears CallBack by way of OnHide.
  auto painted = CallBack;
  willhide = waithide;
  if (painted && waithide) {
    SetMousePainter(false);
    return painted(name, value, {}, notemp, quick);
  }
  // Taken out before Hide, or OnHide would report the breakthrough as given up. Calling back only
  // after Hide also lets a callback open the window again without its new settings being wiped.
  auto broken = std::exchange(BrokenCallBack, {});
  Hide();
  if (painted) painted(name, value, {}, notemp, quick);
  if (broken) broken(name, value, selectpower, notemp);
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_fu_patinter.inc"
