// The comments of the open topic, page by page: the best and the newest.
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {

namespace {

constexpr int PageLimit = 10;
constexpr float Patience = 10;  // seconds

// The time of a comment with leading zeros, so that times sort as texts.
Str sortable(const Str& time) {
  int year, month, day, hour, minute, second;
  // Reads numbers with or without leading zeros: "2024/3/5 7:08:09" becomes "2024/03/05 07:08:09".
  // Left as it was, "2024/3" would sort after "2024/10".
  if (std::sscanf(time.c_str(), "%4d/%2d/%2d %2d:%2d:%2d", &year, &month, &day, &hour, &minute, &second) != 6)
    throw std::runtime_error("a comment without its time");
  return formatText("{0:0000}/{1:00}/{2:00} {3:00}:{4:00}:{5:00}", year, month, day, hour, minute, second);
}

void complete(CommentNetworkDataForGet& comment) {
  auto writer = PInvoke::ParseCommentPlayerNetworkID(comment.user_id);
  comment.user_name = writer.key.isNull() ? GlobleDataMgr::Instance->GetUserName() : writer.name;
  if (!writer.key.isNull()) comment.user_id = writer.key;
  comment.addtime = sortable(comment.addtime);
  comment.access = true;
}

}  // namespace

// Asks for the page after the last one that came. IsNetworkForGetOver is shared by both orders, so
// while a page of one is on its way a call for the other returns at once as well.
void CommentMgr::LaunchCommentNetworkForGet(const Str& commentName, const Str& commentNetworkModeForGet) {
  if (commentName.empty() || commentName != currentCommentName_ || !IsNetworkForGetOver) return;
  if (commentNetworkModeForGet != Like && commentNetworkModeForGet != Time)
    return KLog::Info("comments have no order {0}", commentNetworkModeForGet);
  CommentList& list = commentNetworkModeForGet == Like ? best_ : newest_;
  int page = list.pages + 1;
  // A reference into the cache: a table made here is stored there, and list.shown then names the
  // same table, so what takePage adds is cached too.
  CommentTable& known = list.cache[currentCommentName_];
  if (!known) known = CommentTable::make();
  list.shown = known;
  Str data = PInvoke::GenCommentNetworkUriFormatForGet(secretID(), currentCommentName_, page, PageLimit, list.mode,
                                                       GlobleDataMgr::Instance->GetPlatformLanguage());
  IsNetworkForGetOver = false;
  list.slot->post(currentCommentName_, {{"data", data.str()}},
                  [this, &list, page](const CommentReply& reply) { takePage(list, page, reply); });
}

// Everything that can be wrong with the answer is found before list.shown is touched. One comment
// without a proper time throws in complete, and the list stays as it was.
void CommentMgr::takePage(CommentList& list, int page, const CommentReply& reply) {
  IsNetworkForGetOver = true;
  auto received = fromJson<CommentNetworkMsgForGet>(reply.msg, "the comment service");
  if (!received || !received->data) throw std::runtime_error("no comments in the answer");
  received->data.RemoveAll([](auto& comment) { return !comment; });
  for (auto& comment : received->data) complete(*comment);
  // Drops only what the service had sent. The player's own comments, with access still false, stay
  // until the service sends the same id and replaces them.
  if (page == 1)  // what came earlier may be gone
    for (auto& id : list.shown.Keys())
      if (list.shown[id]->access) list.shown.Remove(id);
  // An empty page doesn't count: with 2 pages here and an empty third, the next call asks for page
  // 3 again.
  if (!received->data.empty()) list.pages = page;
  for (auto& comment : received->data) list.shown[comment->id] = comment;
  // No table has -1 entries, so stepList shows the list again even when ten comments were replaced
  // by ten others.
  list.count = -1;
}

void CommentMgr::stepList(CommentList& list) {
  auto& slot = *list.slot;
  bool got = list.pages > 0, failed = slot.timedOut(Patience);
  if (failed && !slot.commentNameLock.empty()) IsNetworkForGetOver = true;
  // The state that send leaves after a good answer: start time still set, topic gone. It lets an
  // empty first page through, where pages stays 0, so that the view learns there are no comments.
  bool answered = slot.timestamp >= 0 && slot.commentNameLock.empty() && !failed;
  if ((got || answered) && list.shown.Count() != list.count) {
    auto comments = list.shown.Values();
    if (&list == &best_)
      comments.Sort([](auto& a, auto& b) { return a->sum_num > b->sum_num; });
    else
      comments.Sort([](auto& a, auto& b) { return a->addtime > b->addtime; });
    list.count = list.shown.Count();
    // Back to idle, or timedOut would turn true ten seconds after an answer that did come.
    if (answered) slot.timestamp = -1;
    if (view) view->ShowComments(currentCommentName_, list.mode, comments);
  } else if (failed && !got) {
    best_.slot->end();
    newest_.slot->end();
    IsNetworkForGetOver = true;
    if (view) view->TimedOut();
  }
}

bool CommentMgr::rests(const CommentList& list) {
  // False until the list was asked for once; then true when a page has come, or when its slot is
  // idle and no question is open.
  return list.shown && (list.pages > 0 || (list.slot->timestamp < 0 && list.slot->commentNameLock.empty()));
}

bool CommentMgr::ResetTimedOut() const { return rests(best_) && rests(newest_); }

}  // namespace Tolvaran
