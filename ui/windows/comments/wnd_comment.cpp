/*
 * Runs the comment window for one topic. OnShowUpdate takes the topic and sets asked_, after which
 * OnUpdate sends the requests one after another: the best list, the newest list, the sum of likes.
 * Answers come back through ShowComments, LikeComment and UpdateSum, which drop them if another
 * topic is shown by then. What the player posts, changes, likes or hides alters the local lists
 * without waiting for the service's answer. OnHide sets commentData to null, which is why methods
 * that can be reached late test it first.
 */
#include "ui/windows/comments/wnd_comment.h"

#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/text/date.h"
#include "core/text/units.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "online/account/platform_account.h"
#include "online/as_typed.h"
#include "online/user_mgr.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_LikeBtn.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_TaskItem.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/bindings/UI_bnt_kicknpc.h"
#include "ui/framework/show_window.h"
#include "ui/windows/account/wnd_change_nick_name.h"
#include "ui/windows/comments/wnd_comment_modify.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

namespace {

// OnUpdate steps through these with ++asked_, from Best as 0 to Nothing as 3, so their order is
// the order of the requests and Nothing must stay last.
enum Asking { Best, Newest, Likes, Nothing };

// Comments carry the time of Greenwich.
Str localTimeOf(const Str& time) {
  std::tm parts{};
  const char* end = strptime(time.c_str(), "%Y/%m/%d %H:%M:%S", &parts);
  if (!end) return time;
  // timegm takes the parsed fields as UTC; mktime would take them as local time and shift the
  // result by the zone's offset.
  return formatDate(std::chrono::system_clock::from_time_t(timegm(&parts)),
                    CommentNetworkDataForGet::CommentTimeFormat);
}

void setLiked(CommentNetworkDataForGet& comment, bool liked) {
  // Adds the difference between the new state and the old, so repeating a state changes nothing: 4
  // likes become 4+1-0=5, and a second call gives 5+1-1=5.
  comment.sum_num += int(liked) - int(comment.user_like);
  comment.user_like = liked;
}

// One swap keeps the order, since only neighbours with as many likes are passed over.
bool moveByLikes(Wnd_Comment::Comments& all, int index) {
  int likes = all[index]->sum_num, place = index;
  // Likes of 5,4,4 followed by a 4 just raised to 5 give place 1, and the swap makes 5,5,4,4. When
  // a like is taken back from the first of 5,5,4, the list reads 4,5,4, place is 1 again and the
  // result is 5,4,4.
  if (all[index]->user_like)
    while (place > 0 && all[place - 1]->sum_num < likes) --place;
  else
    while (place + 1 < all.Count() && all[place + 1]->sum_num > likes) ++place;
  if (place == index) return false;
  std::swap(all[index], all[place]);
  return true;
}

bool removeById(Wnd_Comment::Comments& all, const Str& id) {
  return all.RemoveAll([&](auto& comment) { return comment->id == id; }) > 0;
}

// Under the name that the player chooses now, the account's next comments appear.
Task<> changeName() {
  Ref<Wnd_ChangeNickName> window = showWindow<Wnd_ChangeNickName>(true);
  co_await Until([&] { return !window->WaitRs.empty(); });
  Str name = window->WaitRs;
  window->Hide();
  if (name == "Cancel") co_return;
  // The callback holds its own copy of name, because this coroutine may have ended before the
  // account answers.
  PlatformAccount::SetName(name, [name](bool success) {
    if (!success) return Prompt::tell(TFMgr::Get("网络错误,请检查网络稍后再试"));
    UserMgr::DwyUserName = name;
    Wnd_Comment::get_Instance()->UIInfo->m_TextField_UserName->set_text(asTyped(CommentMgr::get_UserName()));
  });
}

}  // namespace

void Wnd_Comment::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  useFrame(this, ui.m_frame);
  best_ = {ui.m_List_Best, CommentMgr::Like, {}};
  newest_ = {ui.m_List_Newest, CommentMgr::Time, {}};
  for (auto column : {&best_, &newest_}) {
    column->list->setVirtual();
    column->list->itemRenderer = [this, column](int index, Element* row) { drawRow(*column, index, as<Row>(row)); };
    column->list->get_scrollPane()->onScroll().add([this, column] { scrolled(*column); });
  }
  ui.m_TextField_Sum->tickBox()->set_visible(false);  // no task to tick off
  ui.m_TextField_Comment->m_title->onChanged().add([this] { countLetters(); });
  ui.m_Btn_Comment->onClick().add([this] { send(); });
  ui.m_TextField_UserName->set_tooltip(TFMgr::Get("点击更改道号"));
  ui.m_TextField_UserName->onClick().add([] { GameWatch::Instance()->StartMonoCoroutine(changeName()); });
  ui.m_Btn_Refresh->onClick().add([this] {
    reset();
    asked_ = Best;
  });
}

void Wnd_Comment::OnShowUpdate(const Objects& objects) {
  SingletonWindowEx::OnShowUpdate(objects);
  if (inLesson()) return Hide();
  // Expects the topic, the user's name and, if wanted, a flag for modal; without a named topic the
  // rest is skipped.
  auto topic = objects.Count() < 2 ? nullptr : as<CommentUIDef>(objects[0].toObject());
  if (!topic || topic->Name.empty()) return;
  CommentMgr::Instance->view = this;
  set_modal(objects.Count() > 2 && objects[2].toBool());
  // Set before the test below, so that showing the same topic again renews the lists without
  // clearing them first.
  asked_ = Best;
  if (shows(topic->Name)) return;
  auto& ui = *UIInfo;
  commentData = topic;
  // Noted now, because send() runs later, when ScriptActs::now() may answer differently.
  isScriptsTopic_ = ScriptActs::now();
  reset();
  // draftFor_ outlives OnHide, so an unsent text is still there when its topic is opened again,
  // and is cleared for a different one.
  if (std::exchange(draftFor_, topic->Name) != topic->Name) ui.m_TextField_Comment->m_title->set_text("");
  ui.m_frame->set_title(topic->Title);
  ui.m_TextField_Desc->set_title(topic->Desc);
  ui.m_TextField_UserName->set_text(asTyped(objects[1].toText()));
  countLetters();
}

void Wnd_Comment::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  auto& service = *CommentMgr::Instance;
  // One request at a time: the next waits until IsNetworkForGetOver is true.
  if (asked_ == Nothing || !commentData || !service.IsNetworkForGetOver) return;
  if (asked_ == Likes)
    service.LaunchCommentNetworkForSum(commentData);
  else
    service.LaunchCommentNetworkForGet(commentData->Name, asked_ == Best ? CommentMgr::Like : CommentMgr::Time);
  ++asked_;
}

void Wnd_Comment::OnHide() {
  SingletonWindowEx::OnHide();
  best_.comments = newest_.comments = nullptr;
  commentData = nullptr;
  if (!CommentMgr::Instance || CommentMgr::Instance->view != this) return;
  CommentMgr::Instance->view = nullptr;
  CommentMgr::Instance->DeconstructCommentUI();
}

void Wnd_Comment::reset() {
  for (auto column : {&best_, &newest_}) {
    column->comments = nullptr;
    column->list->set_numItems(0);
  }
  UIInfo->waiting()->set_visible(true);
  UIInfo->nothingSaid()->set_visible(false);
  UIInfo->noAnswer()->set_visible(false);
  UIInfo->m_TextField_Sum->set_title("");
}

// --- The lists ---

void Wnd_Comment::ShowComments(const Str& commentName, const Str& commentMode, const Comments& list) {
  if (!shows(commentName)) return;
  Column& column = commentMode == CommentMgr::Like ? best_ : newest_;
  column.comments = list;
  // Both lists are redrawn, since scrolled() puts its waiting row into both and draw() takes it
  // off again.
  for (auto each : {&best_, &newest_})
    if (each->comments) draw(*each);
  UIInfo->waiting()->set_visible(false);
  UIInfo->nothingSaid()->set_visible(list.empty());
  UIInfo->noAnswer()->set_visible(false);
}

void Wnd_Comment::draw(Column& column) {
  column.list->set_numItems(column.comments.Count());
  // The number of rows can be the same while the comments in them have changed, so the visible
  // rows are refreshed explicitly.
  column.list->refreshVirtualList();
}

void Wnd_Comment::TimedOut() {
  asked_ = Nothing;
  for (auto column : {&best_, &newest_}) column->list->set_numItems(0);
  UIInfo->waiting()->set_visible(false);
  UIInfo->nothingSaid()->set_visible(false);
  UIInfo->noAnswer()->set_visible(true);
}

void Wnd_Comment::UpdateSum(const Str& commentName, int userLikeSum) {
  if (shows(commentName)) UIInfo->m_TextField_Sum->set_title(std::to_string(userLikeSum));
}

// At the end of the lists stands a row that waits for the next page of the one that was scrolled there.
void Wnd_Comment::scrolled(Column& column) {
  if (!commentData || !best_.comments || !newest_.comments) return;
  const bool atEnd = column.list->get_scrollPane()->get_percY() >= 1;
  // With 20 comments, the end calls for 21 rows and any other position for 20. Where the count
  // fits already, the scroll event is ignored, so staying at the end does not send the same
  // request again.
  if (column.list->get_numItems() == column.comments.Count() + atEnd) return;
  for (auto each : {&best_, &newest_}) {
    each->list->set_numItems(each->comments.Count() + atEnd);
    each->list->refreshVirtualList();
  }
  if (atEnd) CommentMgr::Instance->LaunchCommentNetworkForGet(commentData->Name, column.mode);
}

void Wnd_Comment::drawRow(Column& column, int index, Row* row) {
  bool waits = index >= column.comments.Count();
  row->line()->set_visible(!waits);
  row->comment()->set_visible(!waits);
  row->waiting()->set_visible(waits);
  if (!waits) fill(*row, column.comments[index]);
}

void Wnd_Comment::fill(Row& row, Comment* comment) {
  const bool own = comment->user_id == CommentMgr::get_UserKey();
  row.m_TextField_PlayerID->set_text(asTyped(comment->user_name));
  row.m_TextField_Comment->set_text(asTyped(comment->msg));
  row.m_TextField_LikeNum->set_text(std::to_string(comment->sum_num));
  row.m_TextField_Timestamp->set_text(localTimeOf(comment->addtime));
  row.m_Btn_Like->set_selected(comment->user_like);
  row.m_Btn_Like->set_enabled(!own);
  // set() replaces the handler that a reused row had for an earlier comment; add() would leave
  // both. The handlers here hold a Ref, so the record outlives a change of the lists.
  row.m_Btn_Like->onClick().set([this, row = &row, kept = Ref(comment)] { toggleLike(row, kept); });
  row.m_Btn_Modify->set_visible(own);
  row.m_Btn_Hide->set_visible(own);
  row.m_Btn_Modify->onClick().set([this, kept = Ref(comment)] {
    showWindow<Wnd_CommentModify>(commentData->Name, kept->id, kept->user_name, kept->msg);
  });
  row.m_Btn_Hide->onClick().set(
      [this, kept = Ref(comment)] { Prompt::confirm(CommentMgr::get_MessageOfHide(), [this, kept] { hide(kept); }); });
}

// --- What the player does ---

void Wnd_Comment::countLetters() {
  size_t count = unitCount(UIInfo->m_TextField_Comment->m_title->get_text());
  UIInfo->m_textlen->set_text(formatText("{0}/{1}", count, CommentMgr::CommentLengthLimit));
}

void Wnd_Comment::send() {
  if (!commentData) return;
  const Str text = UIInfo->m_TextField_Comment->m_title->get_text();
  if (text.empty()) return Prompt::tell(CommentMgr::get_MessageOfEmptyComment());
  // A text of exactly the limit is refused too.
  if (unitCount(text) >= CommentMgr::CommentLengthLimit) return Prompt::tell(CommentMgr::get_MessageOfExceedLimit());
  if (!isScriptsTopic_ && !isInModsLanguage()) return post();
  Prompt::confirm(ownText("这是公开的评论，所有玩家都能看到你写的内容。确定要发表吗？"), [this] { post(); });
}

void Wnd_Comment::post() {
  // The confirmation may be answered after the window was hidden, so the topic is tested again.
  if (!commentData) return;
  auto& input = *UIInfo->m_TextField_Comment->m_title;
  Str text = input.get_text(), id, time;
  // id and time come out of this call and are used for the entry inserted below. On refusal the
  // text stays in the input for another try.
  if (!CommentMgr::Instance->LaunchCommentNetworkForAdd(commentData, text, id, time))
    return Prompt::tell(CommentMgr::get_MessageOfCooldown());
  input.set_text("");
  countLetters();
  insertOwn(id, text, time);
  tellOfSending(text);
}

void Wnd_Comment::insertOwn(const Str& id, const Str& text, const Str& time, const Str& former) {
  for (auto column : {&best_, &newest_}) {
    auto& all = column->comments;
    if (!all) continue;
    Ref comment = CommentMgr::Instance->GenFakeCommentNetworkData(id, text, time);
    if (!former.empty()) {
      // The record that the service has sent is changed already, and keeps its likes.
      Ref<Comment> old;
      for (auto& other : all)
        if (other->id == id || other->id == former) old = other;
      // A list that holds neither id, for instance because that page has not been loaded, stays as
      // it is.
      if (!old) continue;
      if (old->id == id) comment = old;
      all.Remove(old);
    }
    // Newest first means the front there; in the best list the entry goes to the end.
    column == &best_ ? all.Add(comment) : all.Insert(0, comment);
    draw(*column);
  }
  UIInfo->nothingSaid()->set_visible(false);
}

void Wnd_Comment::ModifyComment(const Str& commentName, const Str& commentID, const Str& msg) {
  if (!shows(commentName) || !best_.comments || !newest_.comments) return;
  Wnd_CommentModify::get_Instance()->Hide();
  Str id, time;
  if (!CommentMgr::Instance->LaunchCommentNetworkForModify(commentData, commentID, msg, id, time)) return;
  insertOwn(id, msg, time, commentID);
  tellOfSending(msg);
}

void Wnd_Comment::toggleLike(Row* row, Comment* comment) {
  if (!commentData) return;
  setLiked(*comment, !comment->user_like);
  row->m_TextField_LikeNum->set_text(std::to_string(comment->sum_num));
  row->m_Btn_Like->set_selected(comment->user_like);
  CommentMgr::Instance->LaunchCommentNetworkForLike(commentData, comment->id, comment->user_like);
}

// The service has counted it: now the best list takes its new order.
void Wnd_Comment::LikeComment(const Str& commentName, const Comments& list) {
  if (!shows(commentName) || !best_.comments || !newest_.comments) return;
  for (auto& liked : list) {
    // toggleLike() may have set the same state already; setLiked() then adds nothing, so the like
    // is not counted twice.
    for (auto column : {&best_, &newest_})
      for (auto& comment : column->comments)
        if (comment->id == liked->id) setLiked(*comment, liked->user_like);
    // Stops once the record has moved, or one that moved further down would be met again.
    for (int i = 0; i < best_.comments.Count(); ++i)
      if (best_.comments[i]->id == liked->id && moveByLikes(best_.comments, i)) break;
  }
  draw(best_);
  draw(newest_);
}

void Wnd_Comment::hide(Comment* comment) {
  if (!commentData) return;
  CommentMgr::Instance->LauchCommentNetworkForHide(commentData, comment->id);
  for (auto column : {&best_, &newest_}) {
    if (!column->comments) continue;
    // The caller's Ref keeps comment alive here, since its id is read again after the first list
    // has let go of it.
    removeById(column->comments, comment->id);
    draw(*column);
  }
}

// Only in Simplified Chinese are comments reviewed before others see them.
void Wnd_Comment::tellOfSending(const Str& text) {
  if (!TFMgr::Instance->get_IsSimpleChinese()) return;
  // A true WordCheck() only puts a notice and a blank line before the usual message; the comment
  // has been handed to the service by then.
  Str censored = GameUlt::WordCheck(text) ? CommentMgr::get_MessageOfCensor() + "\n\n" : Str("");
  Prompt::tell(censored + CommentMgr::get_MessageOfSendComment());
}

}  // namespace Tolvaran

#include "ui/windows/comments/wnd_comment.inc"
