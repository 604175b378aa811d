/*
 * Draws the card of an aggregate: its fragment gives the title, type and rate, and its combination
 * heads the tooltip. Without a known fragment the card becomes an empty place with a hint of what
 * to choose.
 */
#include "ui/windows/npc/thought_cards.h"

#include "npc/npc.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/panels/texts.h"

namespace Tolvaran {

using Mgr = HumanoidEvolutionMgr;

int pageOfFragmentKind(const Str& kind) { return kind == Mgr::FRAG_TARGET ? 1 : kind == Mgr::FRAG_EMOTION ? 2 : 0; }

bool hasHadItsEffect(Npc& animal, const Str& frag) { return !animal.A2H->NoEffectFrag->IsNoEffectFrag(frag); }

void showAggregate(UI::InGame::UI_A2HAggCard& card, Npc& animal, ThinkAggregate* aggregate, bool colouredTip) {
  static constexpr const char* wanted[] = {"请选择一个理智思绪", "请选择一个认知思绪", "请选择一个感知思绪"};
  HEFragmentDef* frag = aggregate ? Mgr::Fragments.GetDef(aggregate->frag) : nullptr;
  bool used = frag && hasHadItsEffect(animal, aggregate->frag);
  card.m_used->set_visible(used);
  card.m_title->set_text(frag ? frag->DisplayName : "");
  card.m_removecountdown->set_text(frag ? formatText("{0}", aggregate->RemoveCountDown) : "");
  static constexpr const char* kinds[] = {"AScene", "ATarget", "AEmotion"};
  // An empty place takes its kind from the page that m_type already shows, so the caller must set
  // that first: page 1 gives ATarget.
  Str about = aggregate ? aggregate->Combine : Str(kinds[card.m_type->get_selectedIndex()]);
  ConstructCommentUI(card.m_Btn_Comment, {CommentSecondaryUITypes::Emotion, about});
  // Leaves m_type as the caller set it; the line after changes it to suit the fragment.
  if (!frag) return card.set_tooltip(tr(wanted[card.m_type->get_selectedIndex()]));
  card.m_type->set_selectedIndex(pageOfFragmentKind(frag->Type));
  // A negative level is shown as page 0.
  card.m_Rate->set_selectedIndex(std::max(frag->Level, 0));
  HECombineDef* combination = Mgr::Combines.GetDef(aggregate->Combine);
  card.set_tooltip(formatText("{0}{1}\n{2}\n{3}", combination ? combination->DisplayName : aggregate->Combine,
                              tr(used ? "（效果已存在）" : ""), tr("{0}次思考后遗忘", aggregate->RemoveCountDown),
                              Mgr::Instance->GetFragDesc(&animal, aggregate->frag, !colouredTip)));
}

}  // namespace Tolvaran
