// What messages say.
#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_race_type.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "story/messages/message_ids.h"
#include "story/messages/message_mgr.h"
#include "things/thing_mgr.h"

namespace Tolvaran {

namespace {

constexpr int ShortText = 9;

// Ids that aren't found are left out, so there may be fewer names than ids, or none.
std::string namesOf(const List<int>& things) {
  std::vector<std::string> names;
  for (int id : things)
    if (Thing* thing = ThingMgr::Instance->FindThingByID(id)) names.push_back(thing->GetName().str());
  return listNames(names);
}

// A negative branch means that there is none, which is no error. With two texts, branches 0 and 1
// are valid, while 2 is logged and gives an empty text.
Str branchOf(MessageAttribute* attribute, int branch) {
  if (branch < 0) return {};
  if (branch < attribute->_ContentBran.Count()) return attribute->_ContentBran[branch];
  KLog::Err("{0}", formatText(TFMgr::Get("消息属性{0}存在问题"), attribute->_Content));
  return {};
}

Str shorten(const Str& text) { return GameUlt::CutString(text, ShortText, true, 3); }

}  // namespace

MessageAttribute* MessageData::attribute() const { return MessageMgr::Instance->GetMessageAttribute(_AttributID); }

// The order doesn't matter: 3, 8 matches 8, 3. The equal counts rule out a mere part of the list,
// provided that no id is repeated within one.
bool MessageData::isAbout(const List<int>& things) const {
  return _ThingID.Count() == things.Count() &&
         std::ranges::all_of(things, [&](int id) { return _ThingID.Contains(id); });
}

// The places in the form shift: with things, {0} is their names and {1} the parameter; without
// them, {0} is the parameter and {1} is empty. The branch is {2} in both cases.
Str MessageData::MakeText(MessageAttribute* attribute, const Str& form) const {
  Str branch = branchOf(attribute, _BranNum);
  return _ThingID.empty() ? formatText(form, _Param, "", branch) : formatText(form, namesOf(_ThingID), _Param, branch);
}

void MessageData::SetDesc() {
  if (auto a = attribute()) _Desc = MakeText(a, a->_Content);
}

// The text is made at the first call and then kept, so later changes of names don't show in it.
// The suffix is added to a shortened text and ignored for a whole one.
Str MessageData::GetDesc(const Str& suffix, bool cut) {
  if (_Desc.empty()) SetDesc();
  return cut ? Str(shorten(_Desc).str() + suffix.str()) : _Desc;
}

// Without an attribute the parameter itself is the text. Unlike in MakeText, the parameter stays
// {1} even if there are no things.
Str MessageData::GetDesc(int id, int branch, const List<Ref<Thing>>& things, const Str& param) {
  MessageAttribute* attribute = MessageMgr::Instance->GetMessageAttribute(id);
  if (!attribute) return param;
  auto ids = List<int>::make();
  for (auto& thing : things) ids.Add(thing->ID);
  return formatText(attribute->_Content, namesOf(ids), param, branchOf(attribute, branch));
}

// The fallback is _Desc as it stands. Being const, this doesn't make it, so it is empty until
// SetDesc has run.
Str MessageData::get_TipsContent() const {
  MessageAttribute* a = attribute();
  return !a || a->_TipsContent.empty() ? _Desc : MakeText(a, a->_TipsContent);
}

Str MessageData::GetWholeContext(const Str& suffix, bool cut) const {
  MessageAttribute* a = attribute();
  Str whole = a ? a->_WholeContent : Str();
  return (cut ? shorten(whole) : whole).str() + suffix.str();
}

Str MessageData::GetTimeDes() const {
  return formatText(TFMgr::Get("[{0}前]"), GameDefine::Time2String(World::Instance->get_TolSecond() - _Time, true));
}

// They have none of the flying treasures of which the usual advice speaks.
static bool areBeasts(const List<int>& enemies) {
  return std::ranges::any_of(enemies, [](int id) {
    Npc* enemy = Npc::byId(id);
    return enemy && enemy->get_RaceType() == g_emNpcRaceType::Animal;
  });
}

// It keeps the names that were read, also of those who have left since. Reading it changes nothing that is saved.
Str MessageData::GetTipDes() {
  // The message's own tip comes first, then the one kept from an earlier call, then the advice on
  // beasts, and last the attribute's form. Each step runs only if the one before left nothing.
  if (!_TipDesc.empty()) return _TipDesc;
  MessageAttribute* a = attribute();
  if (tip.empty() && _AttributID == MessageId::RaidersComing && areBeasts(_ThingID))
    tip = TFMgr::Get("按住Shift多选几个人，点“攻击”（交叉的双剑），再点那只野兽，按“确定”。");
  if (tip.empty() && a && !a->_TipDesc.empty()) tip = MakeText(a, a->_TipDesc);
  return tip;
}

Str MessageData::GetAttType() const {
  MessageAttribute* a = attribute();
  return _IsRemove || !a ? Str("-1") : a->_Type;
}

// The key is the attribute's id followed by the ids of the things in their order: attribute 25
// about 3 and 14 gives "25314". It stays null when it isn't wanted or the attribute is unknown.
MessageAttribute* MessageMgr::GetMessageInfo(MessageData* m, Out<Str> key, bool needKey) {
  MessageAttribute* attribute = m->attribute();
  key = nullptr;
  if (!attribute || !needKey) return attribute;
  std::string text = std::to_string(m->_AttributID);
  for (int id : m->_ThingID) text += std::to_string(id);
  key = text;
  return attribute;
}

// The result is a sum of two flags: 1 for news of level 1 and 2 for news of level 2, so both
// together give 3. News of level 0 alone gives 0, the same as no news.
int MessageMgr::GetNpcTipsShow(Thing* npc) const {
  auto head = npc ? _NpcMessageHead.get(npc->ID) : Dict<int, Messages>();
  return head ? (head.get(1).empty() ? 0 : 1) + (head.get(2).empty() ? 0 : 2) : 0;
}

Str MessageMgr::GetNpcMsgs(Npc* npc) const {
  auto head = npc ? _NpcMessageHead.get(npc->ID) : Dict<int, Messages>();
  std::string text;
  if (!head) return text;
  // The levels are listed from 2 down to 0, so red lines come first and white ones last.
  for (auto [level, colour] : {std::pair(2, "FF0000"), {1, "D17300"}, {0, "FFFFFF"}})
    for (auto& m : head.get(level)) text += formatText("[color=#{0}]{1}[/color]\n", colour, m->GetDesc());
  return text;
}

}  // namespace Tolvaran

#include "story/messages/message_data.inc"
