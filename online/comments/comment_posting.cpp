// What the player does with comments. The lists show it at once; an answer doesn't change them any more.
#include "assets/own_text.h"
#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "core/text/date.h"
#include "core/text/units.h"
#include "core/time/machine.h"
#include "game/game_watch.h"
#include "online/comments/comment_mgr.h"
#include "online/comments/p_invoke.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {

namespace {

constexpr float AddCooldown = 30;  // seconds
constexpr int DescLimit = 200;

int platform() { return int(GameWatch::Instance()->gmod); }

std::string cut(const Str& text, int limit) { return std::string(firstUnits(text, limit)); }

// For requests whose answer changes nothing here. send still needs a handler to call, and clears
// the topic after it.
void nothing(const CommentReply&) {}

// Everybody can read it, and it stands there in his name.
void needPlayer() {
  // A script gets an exception, not a false, so it can't take the refusal for a cooldown or an
  // empty text.
  if (ScriptActs::now()) throw std::runtime_error("only the player himself comments");
}

}  // namespace

// Greenwich time with leading zeros, like the times that sortable makes, so the player's new
// comment falls into its right place among those of the service.
Str CommentMgr::timeNow() {
  return formatDate(universalTime(Machine::now()), CommentNetworkDataForGet::CommentTimeFormat);
}

Str CommentMgr::get_MessageOfSendComment() { return TFMgr::Get("管理者审核通过后其他同道中人方可看见此评论"); }
Str CommentMgr::get_MessageOfCensor() { return TFMgr::Get("该评论中包含敏感词汇"); }
Str CommentMgr::get_MessageOfCooldown() { return TFMgr::Get("请调息片刻静待下次评论"); }
Str CommentMgr::get_MessageOfEmptyComment() { return TFMgr::Get("评论不能为空"); }
Str CommentMgr::get_MessageOfExceedLimit() { return TFMgr::Get("评论长度超出限制"); }
Str CommentMgr::get_MessageOfModify() { return ownText("确定完成修改并提交？"); }
Str CommentMgr::get_MessageOfHide() { return ownText("确定抹去此评论吗？"); }

// False means that nothing was sent, and both outputs are then null. On success they hold the new
// comment's id and time, the same that went into the lists.
bool CommentMgr::LaunchCommentNetworkForAdd(CommentUIDef* def, const Str& comment, Out<Str> msgID, Out<Str> timestamp) {
  needPlayer();
  msgID = timestamp = nullptr;
  // The timer starts at 30, equal to the cooldown, so the first comment of a run needs no wait.
  if (!isOpen(def) || CommentNetworkForAddTimer < AddCooldown) return false;
  // Restarted ahead of the checks below, so a call that returns false there has begun a new wait
  // too.
  CommentNetworkForAddTimer = 0;
  Str now = timeNow();
  auto made = PInvoke::GenCommentNetworkUriFormatForAdd(
      secretID(), def->Name, GlobleDataMgr::Instance->GetPlatformLanguage(), platform(), comment, now);
  if (comment.empty() || made.id.empty() || made.data.empty()) return false;
  add_->post(def->Name,
             {{"msg_id", made.id.str()},
              {"msg_type_des", cut(def->Desc, DescLimit)},
              {"msg", cut(comment, CommentLengthLimit)},
              {"data", made.data.str()}},
             nothing);
  // Called once for each list, so that each holds a record of its own and sorts the comment in at
  // once, without waiting for the answer.
  for (auto list : {&best_, &newest_}) remember(*list, GenFakeCommentNetworkData(made.id, comment, now), {});
  msgID = made.id;
  timestamp = now;
  return true;
}

void CommentMgr::LaunchCommentNetworkForLike(CommentUIDef* def, const Str& commentId, bool likeComment) {
  needPlayer();
  if (!isOpen(def)) return;
  Str data = PInvoke::GenCommentNetworkUriFormatForLike(secretID(), def->Name, likeComment, platform());
  like_->post(def->Name, {{"msg_id", commentId.str()}, {"data", data.str()}},
              [this](const CommentReply& reply) { hearLike(reply); });
}

void CommentMgr::hearLike(const CommentReply& reply) {
  auto liked = fromJson<CommentNetworkDataForGet>(reply.msg, "the comment service");
  // Compared while user_id is still the full network id; below it is replaced by the key alone,
  // which would never match. An answer about somebody else's like is dropped, and so is a JSON
  // null.
  if (!liked || liked->user_id != get_NetworkID()) return;
  auto player = PInvoke::ParseCommentPlayerNetworkID(liked->user_id);
  liked->user_name = player.name;
  liked->user_id = player.key;
  if (view) view->LikeComment(currentCommentName_, {liked});
}

// Needs no needPlayer, unlike its neighbours: it only asks for a number and says nothing in the
// player's name.
void CommentMgr::LaunchCommentNetworkForSum(CommentUIDef* def) {
  if (!isOpen(def)) return;
  Str data = PInvoke::GenCommentNetworkUriFormatForSum(secretID(), platform());
  sum_->post(def->Name, {{"data", data.str()}}, [this](const CommentReply& reply) {
    auto sum = parseNumber<int>(reply.text());
    // Tests whether a number was read, not whether it differs from zero, so a sum of 0 reaches the
    // view and an unreadable text doesn't.
    if (view && sum) view->UpdateSum(currentCommentName_, *sum);
  });
}

// A changed comment gets a new id: msg_id names the old one and _msg_id the one made here, which
// the caller gets back in msgID. The cooldown is neither asked for nor restarted.
bool CommentMgr::LaunchCommentNetworkForModify(CommentUIDef* def, const Str& commentId, const Str& msg, Out<Str> msgID,
                                               Out<Str> timestamp) {
  needPlayer();
  msgID = timestamp = nullptr;
  if (!isOpen(def)) return false;
  Str now = timeNow();
  auto made = PInvoke::GenCommentNetworkUriFormatForModify(secretID(), msg, now);
  if (msg.empty() || made.id.empty() || made.data.empty()) return false;
  modify_->post(def->Name,
                {{"msg_id", commentId.str()},
                 {"msg", cut(msg, CommentLengthLimit)},
                 {"data", made.data.str()},
                 {"_msg_id", made.id.str()}},
                nothing);
  // The old id goes along as the one replaced, where a new comment passes an empty one.
  for (auto list : {&best_, &newest_}) remember(*list, GenFakeCommentNetworkData(made.id, msg, now), commentId);
  msgID = made.id;
  timestamp = now;
  return true;
}

void CommentMgr::LauchCommentNetworkForHide(CommentUIDef* def, const Str& commentId) {
  needPlayer();
  if (!isOpen(def)) return;
  Str data = PInvoke::GenCommentNetworkUriFormatForHide(secretID());
  hide_->post(def->Name, {{"msg_id", commentId.str()}, {"data", data.str()}}, nothing);
  // The tables belong to the cache, so the comment is gone from there as well. With 9 entries
  // against a count of 10, stepList notices the change and shows the list anew.
  for (auto list : {&best_, &newest_}) list->shown.Remove(commentId);
}

}  // namespace Tolvaran
