/*
 * Lets the player pick a group of thoughts that share a fragment and sends the animal to think
 * about them with JobYsThink. The pick is kept as TState in the thoughts themselves; showAll works
 * out think2Consider and ConsiderFrag from it, then draws the rows and cards that read them.
 * ShowNpc must set the animal, its race and its rule before the window is shown. While the animal
 * considers or a fight is on, onlySee turns the window into a mere view that OnUpdate keeps fresh.
 */
#include "ui/windows/npc/wnd_a2h_create_agg.h"

#include "game/define/game_define.h"
#include "game/enums/game_mode.h"
#include "game/stage/stage.h"
#include "game/world.h"
#include "things/player_news.h"
#include "ui/bindings/UI_A2HThinkCard.h"
#include "ui/bindings/UI_A2HThinkConsider.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/npc/npc_page.h"
#include "ui/windows/npc/thought_cards.h"
#include "ui/windows/prompt.h"
#include "uikit/root.h"
#include "work/job_npc_engine.h"
#include "work/jobs/evolution_jobs.h"
#include "work/jobs/new_job.h"

namespace Tolvaran {

using namespace UI::InGame;
using Mgr = HumanoidEvolutionMgr;

static bool inFight() { return gameModeIs(g_emGameMode::Fight); }

// Every final node makes it quicker.
static float thinkingTime(AnimalToHuman& mind) { return float(std::max(600 - 50 * mind.thinkFinals.Count(), 10)); }

void Wnd_A2HCreateAgg::ShowNpc(Npc* animal) {
  // A null animal, one that can't think or one of an unknown race leaves the window as it is, so
  // later code can rely on npcRaceDef.
  HERaceInfoDef* race = animal && animal->get_ThinkableAnimal() ? Mgr::RaceInfos.GetDef(animal->RaceDefName) : nullptr;
  if (!race) return;
  auto window = get_Instance();
  // Set before ShowOrUpdate, as drawing reads all three. The single window is reused, so a second
  // animal simply takes the place of the first.
  window->npc = animal;
  window->npcRaceDef = race;
  window->herule = Mgr::Rules.GetDef(race->RaceRule);
  window->ShowOrUpdate();
}

AnimalToHuman& Wnd_A2HCreateAgg::mind() const { return *npc->A2H; }

void Wnd_A2HCreateAgg::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  set_modal(true);
  set_closeButton(ui.closeButton());
  ConstructCommentUI(ui.m_frame->m_Btn_Comment, {CommentSecondaryUITypes::EmotionAndThinkingOfAnimal});
  // The renderers index the animal's lists at drawing time. After a list has changed, its number
  // of items must be set again.
  ui.m_thinks->itemRenderer = [this](int i, Element* row) { showThought(row, mind().thinkFrags[i], false); };
  ui.m_vthinks->itemRenderer = [this](int i, Element* row) { showThought(row, mind().thinkFragCaches[i], true); };
  ui.m_aggs->itemRenderer = [this](int i, Element* card) {
    showAggregate(*as<UI_A2HAggCard>(card), *npc, mind().thinkAggregates[i], true);
  };
  ui.m_clearconsider->onClick().add(this, &Wnd_A2HCreateAgg::ClearConsider);
  ui.m_consider->onClick().add(this, &Wnd_A2HCreateAgg::ClickCreateAgg);
  ui.m_consider->setTooltip([this](Element*, Value) { return npc ? GetCreateAggTip() : Str(); });
  CenterOn(Root::instance(), true);
}

void Wnd_A2HCreateAgg::OnShowUpdate(const Objects& objs) {
  Stage::Get().ShowMiniHelp("63");
  SingletonWindowEx::OnShowUpdate(objs);
  if (npc) showAll();
}

void Wnd_A2HCreateAgg::OnHide() {
  SingletonWindowEx::OnHide();
  // Emptied while npc is still set, because the renderers read it. TState isn't touched here, so a
  // pick can be found again when the window next opens for this animal.
  for (auto& list : {UIInfo->m_thinks, UIInfo->m_vthinks, UIInfo->m_aggs}) list->set_numItems(0);
  ConsiderableFrag = nullptr;
  think2Consider = nullptr;
  ConsiderFrag = {};
  npc = nullptr;
  npcRaceDef = nullptr;
  herule = nullptr;
}

void Wnd_A2HCreateAgg::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  // Looks at most once per world frame, and not at all while the player can pick, since those
  // actions redraw the window themselves.
  if (!npc || !onlySee || std::exchange(lastFrame, World::Instance->FrameCount) == World::Instance->FrameCount) return;
  // Back to gathering means that the thinking has ended, so everything is drawn anew and onlySee
  // is lifted, unless a fight still holds it.
  mind().ConsiderS == AnimalToHuman::Gathering ? showAll() : showProgress();
}

void Wnd_A2HCreateAgg::showProgress() {
  bool thinking = mind().ConsiderS == AnimalToHuman::Considering;
  auto job = as<JobYsThink>(npc->JobEngine->get_CurJob());
  const float left = job ? job->get_SecondsLeft() : 0;
  // The job and the state are read apart: an animal that considers without the job at hand shows a
  // plain text and an empty bar instead of the seconds left.
  UIInfo->state()->set_text(job ? tr("思考中，剩余{0:N0}秒", left, GameDefine::Time2String(left))
                                : tr(thinking ? "正在思考" : ""));
  UIInfo->progressBar()->set_visible(thinking);
  UIInfo->progressBar()->set_value(job ? job->get_Progress() * 100 : 0);
}

// --- Showing

void Wnd_A2HCreateAgg::showAll() {
  // The order matters: the rows read ConsiderableFrag, think2Consider and onlySee, so these must
  // be settled before UpdateThinks and UpdateConsider.
  ConsiderableFrag = AnimalToHuman::sharedFragments(mind().allThoughts());
  FindOutTStateConsider();
  onlySee = mind().ConsiderS == AnimalToHuman::Considering || inFight();
  UIInfo->m_inconsider->set_selectedIndex(onlySee);
  showProgress();
  UIInfo->m_aggs->set_numItems(mind().thinkAggregates.Count());
  UpdateThinks();
  UpdateConsider();
}

void Wnd_A2HCreateAgg::FindOutTStateConsider() {
  bool thinking = mind().ConsiderS == AnimalToHuman::Considering;
  think2Consider = mind().selectedThoughts();
  // Drops surplus picks from the end and clears their TState too, so that the mind and this list
  // agree. What is already being considered is left alone.
  while (!thinking && think2Consider.Count() > AnimalToHuman::ThreeToOne) {
    think2Consider.last()->TState = 0;
    think2Consider.RemoveAt(think2Consider.Count() - 1);
  }
  auto shared = AnimalToHuman::sharedFragments(think2Consider);
  ConsiderFrag = shared.empty() ? Str() : shared[0];
  // Picks that no longer share a fragment are worthless, so the whole selection is cleared, in the
  // mind as well as here.
  if (thinking || !shared.empty()) return;
  mind().RemoveAllTState();
  think2Consider.Clear();
}

void Wnd_A2HCreateAgg::UpdateThinks() {
  auto& ui = *UIInfo;
  int present = mind().thinkFrags.Count(), remembered = mind().thinkFragCaches.Count();
  ui.m_thinks->set_numItems(present);
  ui.m_vthinks->set_numItems(remembered);
  ui.thoughtsTitle()->set_text(tr("思绪片段({0}/{1})", present, npcRaceDef->MaxThink));
  ui.memoriesTitle()->set_text(tr("记忆({0}/{1})", remembered, npcRaceDef->MaxThinkCache));
  // Affects the present thoughts alone; the remembered ones keep their look.
  ui.m_thinks->set_greyed(onlySee);
}

void Wnd_A2HCreateAgg::showThought(Element* entry, ThinkFrag* thought, bool remembered) {
  auto& row = *as<UI_A2HThinkConsider>(entry);
  // The handlers below copy this Ref, so a click can't meet a thought that was destroyed after
  // leaving the list.
  Ref held = thought;
  bool picked = think2Consider.Contains(thought);
  HEFragmentDef* main = Mgr::Fragments.GetDef(thought->mainFragment());
  row.m_InPool->set_selectedIndex(remembered);
  row.m_inconsider->set_selectedIndex(onlySee);
  // A remembered thought goes by its main fragment if that is known, otherwise by its full
  // description.
  row.m_desc->set_text(remembered && main ? main->GetFormatDisplayName(herule, true)
                                          : thought->GetNormalDesc(herule, true));
  row.m_removecountdown->set_text(formatText("{0}", thought->RemoveCountDown));
  row.m_bg->set_greyed(picked);
  ConstructCommentUI(row.m_Btn_Comment, {CommentSecondaryUITypes::Emotion, thought->mainFragment()});
  row.m_eye->set_visible(thought->Conflict > 0);
  row.m_used->set_visible(hasHadItsEffect(*npc, thought->mainFragment()));
  row.m_del->set_visible(remembered);
  // A picked memory can't be deleted: answers() ignores a greyed button, so the pick has to be
  // cleared first.
  row.m_del->set_greyed(picked);
  // Offered only when one of its fragments is considerable, the same search by which AddConsider
  // finds the name.
  row.m_consider->set_visible(!thought->frags.Find([&](auto& one) { return ConsiderableFrag.Contains(one); }).empty());
  row.m_consider->set_selected(picked);
  row.m_consider->set_skin(picked ? "btnred" : "btnjade");
  row.m_consider->set_tooltip(tr(picked ? "清空已选择的思绪片段" : "将该思绪片段加入思考"));

  row.setTooltip([=, this](Element*, Value) { return npc ? GetThinkToolTip(*held, remembered) : Str(); });
  row.onClick().set([&row] { Root::instance()->showTooltip(row.tooltipText(), 0); });
  auto answers = [](Element* button, const Action<>& act) {
    button->onClick().set([button, act](UI::Event* click) {
      // A greyed button returns before stop(), so the click passes on to the row, which shows its
      // tooltip. A live button stops it, and no tooltip covers the result.
      if (button->get_greyed()) return;
      click->stop();
      act();
    });
  };
  // picked is the value from the time of drawing, so the rows must be redrawn after each change of
  // the pick.
  answers(row.m_consider, [=, this] { picked ? ClearConsider() : AddConsider(held); });
  answers(row.m_remember, [=, this] { ClickRememberThink(held); });
  answers(row.m_del, [=, this] { ClickDeleteThink(held); });
}

Str Wnd_A2HCreateAgg::GetThinkToolTip(ThinkFrag& thought, bool remembered, const Str& only) const {
  Str text = "";
  // An empty only takes in all fragments; the cards of the pick pass the shared one to leave out
  // the rest.
  for (auto& frag : thought.frags)
    if (only.empty() || frag == only)
      text += Mgr::Instance->GetFragDesc(npc, frag) + (thought.frags.Count() > 1 ? "\n" : "");
  return onDark(remembered && !text.empty() ? tr("{0}\n{1}次思考后遗忘", text, thought.RemoveCountDown) : text);
}

void Wnd_A2HCreateAgg::UpdateConsider() {
  auto& ui = *UIInfo;
  HEFragmentDef* shared = ConsiderFrag.empty() ? nullptr : Mgr::Fragments.GetDef(ConsiderFrag);
  ui.m_showconsider->set_selectedIndex(!think2Consider.empty() && !inFight());
  for (int i = 0; auto& card : {ui.m_think1, ui.m_think2, ui.m_think3}) {
    // i moves on only when a card gets a thought, so two thoughts fill the first two cards and
    // leave the third empty. Without a known shared fragment all three are empty.
    ThinkFrag* thought = shared && i < think2Consider.Count() ? think2Consider[i++].get() : nullptr;
    card->m_Empty->set_selectedIndex(!thought);
    card->m_title->set_text(thought ? shared->GetFormatDisplayName(herule, true) : "");
    card->set_tooltip(thought ? GetThinkToolTip(*thought, false, ConsiderFrag) : "");
    if (!thought) continue;
    card->m_Rate->set_selectedIndex(std::max(shared->Level, 0));
    card->m_type->set_selectedIndex(pageOfFragmentKind(shared->Type));
  }
}

// --- Picking, remembering, forgetting

void Wnd_A2HCreateAgg::AddConsider(ThinkFrag* thought) {
  // The first considerable fragment of the clicked thought decides the group, even if it has
  // others.
  Str name = thought->frags.Find([&](auto& one) { return ConsiderableFrag.Contains(one); });
  if (name.empty()) return;
  mind().RemoveAllTState();
  think2Consider = {Ref(thought)};
  // Others with the same fragment join in list order until the group is full. For a group of
  // three, the clicked thought and the first two matches are taken, however many more there are.
  for (auto& other : mind().allThoughts())
    if (other != thought && other->frags.Contains(name) && think2Consider.Count() < AnimalToHuman::ThreeToOne)
      think2Consider.Add(other);
  // An incomplete group is no pick at all. What remains is written to TState, from which showAll
  // can restore it.
  if (think2Consider.Count() < AnimalToHuman::ThreeToOne) think2Consider.Clear();
  for (auto& picked : think2Consider) picked->TState = 1;
  ConsiderFrag = think2Consider.empty() ? Str() : name;
  UpdateThinks();
  UpdateConsider();
}

void Wnd_A2HCreateAgg::ClearConsider() {
  // showAll reads the pick back from the mind, so clearing it there is enough.
  mind().RemoveAllTState();
  showAll();
}

void Wnd_A2HCreateAgg::ClickRememberThink(ThinkFrag* thought) {
  if (mind().thinkFragCaches.Count() >= npcRaceDef->MaxThinkCache) return Prompt::tell(tr("无法记下更多的片段"));
  auto remember = [this, held = Ref(thought)] {
    // From the first confirmed time on, thoughts are remembered without asking again.
    showRememberMsg = true;
    // The question may be answered after the window was closed or the thought was lost.
    if (!npc || !mind().thinkFrags.Contains(held)) return;
    mind().MoveThink_Think2Cache(held);
    // A remembered thought starts its countdown afresh from ThinkLast, whatever was left of it
    // before.
    held->RemoveCountDown = npcRaceDef->ThinkLast;
    UpdateThinks();
  };
  showRememberMsg ? remember() : Prompt::confirm(tr("是否确定记忆该思绪片段，记忆后将无法放回。"), remember);
}

void Wnd_A2HCreateAgg::ClickDeleteThink(ThinkFrag* thought) {
  Prompt::confirm(tr("是否确定删除该思绪片段，删除以后无法恢复。"), [this, held = Ref(thought)] {
    if (!npc) return;
    // The index is looked up on answering, as the list may have changed since the question. All is
    // redrawn because one thought less can leave a fragment with too few to share it.
    mind().RemoveThinkInCache(mind().thinkFragCaches.IndexOf(held));
    showAll();
  });
}

// --- Thinking

Str Wnd_A2HCreateAgg::GetCreateAggTip() const {
  // An empty text means that it may think; ClickCreateAgg refuses on any other.
  if (!npc->get_CanDoAction()) return tr("当前状态无法思考");
  if (npc->JobEngine->IsInJob("JobYsToHuman")) return tr("{0}正在觉醒灵智，无法思考。", npc->GetName());
  return {};
}

void Wnd_A2HCreateAgg::ClickCreateAgg() {
  if (onlySee || !GetCreateAggTip().empty()) return;
  // Thinking without a pick is allowed. The question then warns that no aggregate will come of it,
  // though the thoughts not remembered are still cleared.
  HEFragmentDef* shared = think2Consider.empty() ? nullptr : Mgr::Fragments.GetDef(ConsiderFrag);
  HECombineDef* result = shared ? Mgr::Combines.GetDef(Mgr::F2A(shared->Type)) : nullptr;
  Str question = result ? tr("此次思考将消耗所选思绪片段，产生{0}：{1}{2}，并清除所有未记忆的片段。是否确定？",
                             result->DisplayName, shared->DisplayName,
                             tr(hasHadItsEffect(*npc, ConsiderFrag) ? "（已被使用，再次使用属性将不会叠加）" : ""))
                        : tr("是否确定开始思考，该次思考将不会产生任何思绪，并将清除所有未记忆的思绪片段");
  Prompt::confirm(question, [this] { CreateAgg(); });
}

void Wnd_A2HCreateAgg::CreateAgg() {
  if (!npc) return;
  // Lasts 600 less 50 for each final node, but at least 10: 4 nodes give 400, 12 nodes give 10.
  npc->JobEngine->BeginJob(newJob<JobYsThink>(thinkingTime(mind())));
  // Tested before the state changes, so that an animal that didn't take up the job isn't marked as
  // considering.
  if (!npc->JobEngine->IsInJob("JobYsThink")) return Prompt::tell(tr("当前状态无法思考"));
  mind().SetConsiderS(AnimalToHuman::Considering, npc);
  PlayerNews::endMessage(MessageId::WaitsToThink, npc);
  // Redraws with onlySee now set, so the pick can't be changed while it thinks.
  showAll();
}

}  // namespace Tolvaran

#include "ui/windows/npc/wnd_a2h_create_agg.inc"
