// The pages of clues and secrets: motives, participants and evidence are picked, and the truth is deduced from them.
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "ui/bindings/UI_Bnt_SelectClue.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_ItemJianghuStorySecret.h"
#include "ui/bindings/UI_JianghuStBtn.h"
#include "ui/bindings/UI_NpcBLoadLable.h"
#include "ui/bindings/UI_RichTextJianghuSecret.h"
#include "ui/bindings/UI_dzbtn.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/people/choices.h"
#include "ui/windows/people/wnd_jianghu_story.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

using namespace UI::InGame;
using Clue = JianghuClueData;

// Used as page numbers of an item's m_Mode, so the values have to stay in step with the pages of
// the layout.
enum SecretState { Open, WorkedOn, Told };
// Page numbers of a row's m_Mode, which is why they are not consecutive. addRow() also takes the
// indent and the expand button from them.
enum RowKind { Heading = 0, ClueRow = 5 };

JianghuMgr& people() { return *JianghuMgr::Instance; }

// Rows come from a pool and may still carry what their last use left. Name, click handler and
// choice are therefore emptied here, and a caller that needs them sets them afterwards.
UI_MainSotryNpcTreeNode& addRow(UI::ListView& list, RowKind kind, const Str& title, const Str& tip) {
  auto& row = *as<UI_MainSotryNpcTreeNode>(list.addItemFromPool());
  row.m_Mode->set_selectedIndex(kind);
  row.m_indent->set_width(kind == Heading ? 0 : 22);
  row.m_expandButton->set_visible(kind == Heading);
  row.set_text(title);
  row.set_tooltip(tip);
  row.set_name({});
  row.onClick().clear();
  setChoice(row, nullptr);
  return row;
}

void addClue(UI::ListView& list, Clue& clue) {
  auto& row = addRow(list, ClueRow, clue.Title, tr("{0}\n来源：{1}\n{2}", clue.Title, clue.Source, clue.GetTxt()));
  row.set_name(std::to_string(clue.Id));
  row.clueText()->set_text(GameUlt::CutString(clue.GetTxt(), 25, true, 2));
  row.m_ClueType->set_selectedIndex(clue.Type);
  setChoice(row, new SelectTargetData(SelectTargetData::Clue, {}, clue.Id));
}

}  // namespace

// Groups the unlocked clues by the secret they belong to, then rebuilds the list with a heading
// for each group. A negative SelectClueKind lets all kinds through; otherwise only clues of that
// kind are listed. Ids without clue data are passed over.
void Wnd_JianghuStory::UpdateClues() {
  Dict<int, List<Ref<Clue>>> bySecret;
  for (int id : people().UnLockClues)
    if (Clue* clue = people().GetClueData(id); clue && (SelectClueKind < 0 || clue->Type == SelectClueKind))
      bySecret[clue->Secret].Add(clue);
  auto& list = *UIInfo->m_cluelist;
  list.removeChildrenToPool();
  for (auto& [id, clues] : bySecret) {
    // May be null: the clues are then still listed, under a heading that says the secret is lost.
    JianghuSecretData* secret = people().GetSecretData(id);
    bool folded = foldedSecrets_.contains(id);
    auto& heading = addRow(list, Heading, secret ? secret->Name : tr("丢失"), secret ? secret->Desc : Str());
    heading.m_expandButton->setPivot(0.5f, 0.5f);
    heading.m_expandButton->set_rotation(folded ? 0 : 90);
    // `folded` is the state at the time the row was built. That is enough, because a click
    // rebuilds the list and gives each heading a new handler. An open group (false) is entered in
    // foldedSecrets_, and the rebuild then draws its heading at 0 degrees without clues.
    heading.onClick().set(UI::Handler([this, which = id, folded](UI::Event* event) {
      event->stop();
      setMember(foldedSecrets_, which, !folded);
      UpdateClues();
    }));
    if (!folded)
      for (auto& clue : clues) addClue(list, *clue);
  }
  explainEmpty(list, "还没有线索。江湖中人的闲谈里，往往藏着线索。");
}

void Wnd_JianghuStory::UpdateSecrets() {
  auto& list = *UIInfo->secrets();
  list.removeChildrenToPool();
  for (auto& record : people().UnLockSecrets) {
    int id = record->id;
    JianghuSecretData* secret = people().GetSecretData(id);
    if (!secret) continue;
    auto& item = *as<UI_ItemJianghuStorySecret>(list.addItemFromPool());
    item.set_name(std::to_string(id));
    setChoice(item, new SelectTargetData(SelectTargetData::Secret, {}, id));
    item.secretName()->set_text(secret->Name);
    item.secretName()->set_tooltip(secret->Desc);
    // Once a branch has been deduced, `point` leads to its data and that description is shown.
    // Without such data the secret's own description stands.
    JianghuSecretData* outcome = people().GetSecretData(record->point);
    item.m_Desc->set_text(GameDefine::GetFixedStory(static_cast<Npc*>(nullptr), (outcome ? outcome : secret)->Desc));
    // A secret without branches has nothing to deduce and counts as told from the start. With
    // point 0 and two branches it is WorkedOn if it is the one last picked for, else Open.
    bool told = record->point != 0 || secret->Branchs.empty(), current = id == lastsecretid;
    item.m_Mode->set_selectedIndex(told ? Told : current ? WorkedOn : Open);
    if (told) continue;

    // Indexed by clue kind, so the order must be that of Clue::Motive, Participant and Evidence.
    // picks_ is indexed the same way.
    UI_Bnt_SelectClue* pickers[] = {item.motivePicker(), item.participantPicker(), item.evidencePicker()};
    for (int kind : {Clue::Motive, Clue::Participant, Clue::Evidence}) {
      // picks_ belongs to one secret at a time, lastsecretid, so the other items show no count.
      pickers[kind]->countText()->set_text(current ? std::to_string(picks_[kind].Count()) : "");
      pickers[kind]->onClick().set(this, &Wnd_JianghuStory::SelectClueBegin, id, kind);
    }
    item.pickers()->set_visible(mode() != Choosing);
    // Each of the three kinds needs a clue: counts of 2, 1 and 0 leave the button greyed.
    bool complete = current && std::ranges::none_of(picks_, &List<int>::empty);
    item.deduceButton()->set_greyed(!complete);
    item.deduceButton()->set_tooltip(complete ? Str() : tr("动机、参与者和证据各选至少一条，才能推导。"));
    // A pooled item may still have CheckTruth() attached, so the handler is dropped first and
    // added again only when the picks are complete.
    item.deduceButton()->onClick().clear();
    if (complete) item.deduceButton()->onClick().add(this, &Wnd_JianghuStory::CheckTruth);
  }
  explainEmpty(list, "还没有听说什么隐秘。选中上山的来客，按“交流”，谈得投机便会有所耳闻。");
}

// --- Picking ---

void Wnd_JianghuStory::SelectClueBegin(int secretid, int kind) {
  // Stores the new secret and compares it with the former one. Coming back to secret 3 after
  // secret 3 keeps its picks; going on to secret 5 empties all three lists.
  if (std::exchange(lastsecretid, secretid) != secretid) picks_ = {};
  // The secret is used unchecked. The id comes from a button of UpdateSecrets(), which leaves out
  // secrets without data.
  auto given = people().GetSecretData(secretid)->Default;
  List<int> must = given ? given->cluesOfKind(kind) : nullptr;
  // The secret's default clues are always among the picks. The check keeps them from being added
  // twice when the same kind is opened again.
  for (int clue : must)
    if (!picks_[kind].Contains(clue)) picks_[kind].Add(clue);
  // Has to be set before UpdateClues(), which filters by it. SelectClueOK() later uses it to find
  // the list to fill.
  SelectClueKind = kind;
  foldedSecrets_.clear();  // what is sought may be in them
  setMode(PickingClues, Clues);
  UpdateClues();
  if (must)
    for (int clue : picks_[kind]) AddClueListItem(clue, must.Contains(clue));
}

// The row itself carries the state of the pick: its data is the clue's id, and greyed means it
// cannot be taken back. toggleClue() and SelectClueOK() read both or one of these from it.
void Wnd_JianghuStory::AddClueListItem(int clue, bool must) {
  auto& entry = *as<UI_NpcBLoadLable>(UIInfo->pickedClues()->addItemFromPool());
  Clue* data = people().GetClueData(clue);
  entry.plate()->m_npcname->set_text(people().GetClueTitle(clue));
  entry.set_tooltip(data ? data->GetTxt() : Str());
  entry.set_data(clue);
  entry.set_greyed(must);
  entry.removeButton()->set_visible(!must);
  entry.removeButton()->onClick().set(this, &Wnd_JianghuStory::toggleClue, clue);
}

// Adds the clue if it is not in the picked list, else removes it, so a clue cannot stand there
// twice. A greyed entry is found too, but stays.
void Wnd_JianghuStory::toggleClue(int clue) {
  auto& picked = *UIInfo->pickedClues();
  for (int i = 0; i < picked.get_childCount(); ++i) {
    Element& entry = *picked.getChildAt(i);
    if (entry.get_data().to<int>() != clue) continue;
    if (!entry.get_greyed()) picked.removeChildToPoolAt(i);
    return;
  }
  AddClueListItem(clue, false);
}

// Replaces the picks of the current kind with what the picked list shows. This must come before
// SelectClueNo(), which empties that list and sets SelectClueKind to -1, no longer an index.
void Wnd_JianghuStory::SelectClueOK() {
  auto& picked = *UIInfo->pickedClues();
  List<int>& picks = picks_[SelectClueKind] = nullptr;
  for (int i = 0; i < picked.get_childCount(); ++i) picks.Add(picked.getChildAt(i)->get_data().to<int>());
  SelectClueNo();
}

// The way out for both answers. Called alone it leaves picks_ as it was, since toggling changes
// only the rows on screen.
void Wnd_JianghuStory::SelectClueNo() {
  UIInfo->pickedClues()->removeChildrenToPool();
  SelectClueKind = -1;
  setMode(Browsing, AnyPage);
  turnTo(Secrets);
  // The updates below go through people(), which dereferences Instance without a check.
  if (!JianghuMgr::Instance) return;
  UpdateClues();
  UpdateSecrets();
}

// --- Deducing ---

void Wnd_JianghuStory::CheckTruth() {
  // The question is answered later: the Ref keeps the window object alive until then, and
  // get_isShowing() drops the answer if the window has been closed meanwhile.
  Prompt::confirm(
      tr("隐秘的“真相”往往不止一个，不同的线索和参与者可能会得到不一样故事。\n[color=#ff0000]一旦解密将不可逆转，"
         "请谨慎选择。[/color]\n确定要使用当前的选择进行推导吗？"),
      [self = Ref(this)] {
        if (self->get_isShowing()) self->deduce();
      },
      tr("隐秘"));
}

void Wnd_JianghuStory::deduce() {
  // Names the three lists by position, in the order of the clue kinds.
  auto& [Motivation, Participant, Evidence] = picks_;
  auto branch = people().CheckSecretTruth(lastsecretid, Motivation, Participant, Evidence);
  // Without a matching branch the player is told what is wrong and nothing changes, so he can go
  // on from the same picks.
  if (!branch) return Prompt::tell(people().whatIsAmiss(lastsecretid, Motivation, Participant, Evidence));
  people().SecretChange2Branch(lastsecretid, branch);
  UpdateClues();
  UpdateNpcs();
  UpdateSecrets();
}

}  // namespace Tolvaran
