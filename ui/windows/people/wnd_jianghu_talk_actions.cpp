// What the buttons of a talk lead to: topics, the actions of scripts, and items to hand over.
#include "core/log/log.h"
#include "core/script/g_lua_table.h"
#include "defs/thing_def.h"
#include "game/game_ult.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/panels/wnd_tip_pop_panel.h"
#include "ui/windows/people/wnd_jianghu_story.h"
#include "ui/windows/people/wnd_jianghu_talk.h"
#include "ui/windows/pickers/wnd_select_common.h"
#include "ui/windows/prompt.h"
#include "world/people/belongings.h"

namespace Tolvaran {

// Opens the story window to pick a topic and hands the pick to `talkAbout`. That method also
// decides what is remarked beside the topics: trust in an ordinary talk, or what cannot be got out
// of a soul.
void Wnd_JianghuTalk::chooseTopic(void (Conversation::*talkAbout)(SelectTargetData*, const Str&), bool toConvert) {
  // The pick comes later. It is dropped if nothing was chosen, or if by then the window shows
  // another talk or none.
  auto chosen = [self = Ref(this), asked = talk, talkAbout](SelectTargetData* topic, Str word) {
    if (topic && self->talk == asked) (asked.get()->*talkAbout)(topic, word);
  };
  auto& story = *Wnd_JianghuStory::get_Instance();
  // Conversion picks from the People page with descriptions of its own, and returns before any
  // remarks are set.
  if (toConvert)
    return story.SelectMode(talk->targetseed, chosen, Wnd_JianghuStory::People, "Quanhua",
                            method(talk.get(), &Conversation::GetQuanHuaDesc));
  story.SelectMode(talk->targetseed, chosen);
  if (talkAbout == &Conversation::TalkAbout)
    story.remarkBy([asked = talk](SelectTargetData* topic) { return asked->trustFor(*topic); });
  if (talkAbout == &Conversation::LingHunTalkAbout)
    story.remarkBy(
        [asked = talk](SelectTargetData* topic) { return asked->isBeyondSoul(*topic) ? tr("（问不出来）") : Str(); });
}

// What the special button does depends on the page begin() has set, since those page numbers are
// the kinds of conversation.
void Wnd_JianghuTalk::SpecialAction() {
  int kind = UIInfo->m_Mode->get_selectedIndex();
  if (kind == Conversation::Soul) chooseTopic(&Conversation::LingHunTalkAbout, false);
  if (kind == Conversation::Conversion) chooseTopic(&Conversation::QuanhuaTalkAbout, true);
  if (kind != Conversation::Dragon) return;
  // Holds the Conversation rather than reading `talk` later, so the coin goes to the talk it was
  // picked for. A null coin means nothing was picked.
  auto offer = [wish = talk](ItemThing* coin) {
    if (!coin) return;
    wish->offerCoin(coin);
    if (Wnd_StorySelect* story = Wnd_StorySelect::Newest) {
      story->set_modal(true);  // or it would lie under the talk
      story->BringToFront();
    }
  };
  SelectBagItem(offer, tr("选择祈福硬币"), Conversation::Coins);
}

// --- The actions of scripts ---

// Without `click` it is greyed.
void Wnd_JianghuTalk::addButton(const Str& title, const Str& tip, const Action<>& click) {
  // The button comes from a pool, so text, tooltip, greying and handler are all set anew.
  Element& button = *UIInfo->choices()->addItemFromPool();
  button.set_text(title);
  button.set_tooltip(tip);
  button.set_greyed(!click);
  button.onClick().clear();
  if (click) button.onClick().add([click] { click(); });
}

// Asks each script action for its title, tip and whether it can be used now, and lists them in
// place of the usual buttons. Runs again after an action, as the answers may have changed.
void Wnd_JianghuTalk::UpdateActions() {
  if (!talk) return;
  // From here on the buttons are the window's own. SetTempBntLua() sets this to true when a script
  // puts up its own.
  scriptsButtons_ = false;
  UIInfo->choices()->removeChildrenToPool();
  UIInfo->m_Mode->set_selectedIndex(ActionsPage);
  struct Offer {
    Str name, title, tip;
    bool enabled;
  };
  std::vector<Offer> offers;
  Npc *player = talk->player, *target = talk->target;
  // The try stands inside the loop, so a script that fails loses only its own entry and is logged.
  // An offer is added only after all three calls have succeeded.
  for (auto& name : JianghuMgr::Instance->GetTalkActionList(player, target)) try {
      if (GLuaTable* action = JianghuMgr::Instance->GetTalkActionClass(name))
        offers.push_back({name, action->CallFunction<Str>("GetName", player, target),
                          action->CallFunction<Str>("GetDesc", player, target),
                          action->CallFunction<bool>("CheckEnable", player, target)});
    } catch (const std::exception& e) { KLog::Err("{0}: {1}", name, e.what()); }
  // Usable actions come first and each group keeps its order: A (off), B (on), C (off), D (on)
  // become B, D, A, C.
  std::ranges::stable_partition(offers, &Offer::enabled);
  for (auto& offer : offers)
    addButton(offer.title, offer.tip,
              offer.enabled ? Action<>([this, name = offer.name] { DoTalkAction(name); }) : Action<>());
  // Added even when there are no offers, so there is always a way back.
  addButton(tr("返回"), {}, [this] { leaveActions(); });
}

void Wnd_JianghuTalk::leaveActions() {
  UIInfo->m_Mode->set_selectedIndex(Conversation::Plain);
  CurTalkActionName = {};
}

void Wnd_JianghuTalk::DoTalkAction(const Str& name) {
  // The script may end this talk, start another or put up buttons of its own. The list is rebuilt
  // only if none of that happened.
  Ref<Conversation> held = talk;
  CurTalkActionName = name;
  GLuaTable* action = JianghuMgr::Instance->GetTalkActionClass(name);
  // Set before the call, since the script reaches the window through this field.
  action->Set("TalkWindow", Value(this));
  action->CallFunctionNoRs("Action", held->player.get(), held->target.get());
  if (talk == held && !scriptsButtons_) UpdateActions();
}

// Each entry is a table with the title at 1 and the tip at 2; entries that are no tables are
// passed over. The flag keeps DoTalkAction() from replacing these buttons as soon as the script
// returns.
void Wnd_JianghuTalk::SetTempBntLua(LuaTable* bnts, const Action<Npc*, Npc*, int>& cb) {
  if (!talk || !bnts) return;
  scriptsButtons_ = true;
  auto& list = *UIInfo->choices();
  list.removeChildrenToPool();
  bnts->ForEach([&](const Value& key, const Value& entry) {
    auto texts = entry.to<LuaTable*>();
    if (!texts) return;
    addButton(texts->Get(1).to<Str>(), texts->Get(2).to<Str>(), [this, cb, number = key.to<int>()] {
      if (cb) cb(talk->player, talk->target, number);
    });
    // addButton() appends, so the last child is the one just made. It keeps its key as data.
    list.getChildAt(list.get_childCount() - 1)->set_data(key);
  });
}

void Wnd_JianghuTalk::Invite() {
  if (talk) talk->Invite();
}

// --- Items ---

void Wnd_JianghuTalk::pickItem(const Action<ItemThing*>& cb, const Str& title, const List<Str>& just,
                               const Str& refusal) {
  if (!talk) return;
  Ref<Npc> owner = talk->player;
  // Three lists filled in step: the picker answers with an index, which must mean the same item in
  // each of them. `just` limits the items by the name of their def; a null list lets all through.
  auto items = List<Ref<ItemThing>>::make();
  auto names = List<Str>::make(), tips = List<Str>::make();
  for (auto& item : belongingsOf(owner)) {
    if (just && !just.Contains(item->def->Name)) continue;
    items.Add(item);
    names.Add(item->GetName());
    tips.Add(GameUlt::RemoveHtmlAndUBBTag(Wnd_TipPopPanel::GetInfoTxt(item, owner)));  // its colours are for lacquer
  }
  // Picking nothing is allowed (least is 0) and reaches `cb` as null, so each callback has to
  // expect that. An answer of {2} gives items[2], which the closure has kept alive.
  auto chosen = [items, cb](List<int> which) { cb(which.empty() ? nullptr : items[which[0]].get()); };
  auto render = [items, refusal](Wnd_SelectCommon::Entry* entry, int i) {
    entry->set_icon(formatText("thingid://{0}", items[i]->ID));
    entry->set_data3(refusal);
  };
  Wnd_SelectCommon::get_Instance()->Select(names, chosen,
                                           {.least = 0, .title = title, .tips = tips, .draw = render, .modal = true});
}

void Wnd_JianghuTalk::SelectBagItem(const Action<ItemThing*>& cb, const Str& title, const List<Str>& just) {
  pickItem(cb, title.empty() ? tr("选择物品") : title, just, tr("无法选择该物品"));
}

void Wnd_JianghuTalk::SelectBagItemLua(const Action<Npc*, Npc*, ItemThing*>& cb) {
  // The talk is remembered at the time of asking, so the script hears of the same two people even
  // if the window has since moved on. The item may be null.
  SelectBagItem([between = talk, cb](ItemThing* item) { cb(between->player, between->target, item); });
}

void Wnd_JianghuTalk::Gift() {
  auto chosen = [between = talk](ItemThing* item) {
    if (!item) return;
    // The gift is held by a Ref because the confirmation may be answered much later.
    Action<> give = [between, gift = Ref(item)] { between->give(gift); };
    // Only a sacred relic needs a confirmation; anything else is given at once.
    item->get_IsGodFabao() ? Prompt::confirm(tr("{0}为信仰圣物，确定要赠送吗？", item->GetName()), give) : give();
  };
  // Calls pickItem() directly, as SelectBagItem() would bring its own wording for a refusal.
  pickItem(chosen, tr("送礼"), {}, tr("无法赠送该物品"));
}

}  // namespace Tolvaran
