/*
 * Loads the definitions of the topics, keeps the one open topic and moves its requests along frame
 * by frame. ShowCommentUI makes a topic current, and the requests about comments go out only for
 * that name; DeconstructCommentUI ends them and blanks it. Arrived pages wait in the lists until
 * Update passes them to the view, so it has to be called for them to appear. Init puts this
 * manager into Instance, after destroying another that was there.
 */
#include "online/comments/comment_mgr.h"

#include "core/crypto/comment_keys.h"
#include "core/files/script_reach.h"
#include "game/g_env.h"
#include "game/game_watch.h"
#include "game/stage/stage.h"
#include "mods/mods_mgr.h"
#include "online/account/platform_account.h"
#include "online/comments/p_invoke.h"
#include "online/user_mgr.h"
#include "save/globle_data_mgr.h"

namespace Tolvaran {

void CommentMgr::InitConfig() {
  // Read once, and again only while ReloadSettings is set; the dictionary is then built anew, not
  // added to.
  if (commentUIDefDict && !GameWatch::Instance()->ReloadSettings) return;
  commentUIDefDict = Dict<Str, Ref<CommentUIDef>>::make();
  auto breakLines = [](CommentUIDef& def) { def.Desc = replaceAll(def.Desc.str(), "\\n", "\n"); };
  ModsMgr::Instance->LoadXmlDefs<CommentUIDefs>("Settings/Comment", [&](CommentUIDefs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      if (!def || def->Name.empty()) continue;
      breakLines(*def);
      def->FromMod = flag;
      // Of two definitions with one name the later one read stays.
      commentUIDefDict[def->Name] = def;
    }
  });
  // Translated texts can bring the written \n back, so the breaks are made again. Descriptions
  // already done hold none any more and don't change.
  if (ModsMgr::Instance->DoXmlDefsLanguage("Settings/Comment", commentUIDefDict))
    for (auto& [name, def] : commentUIDefDict) breakLines(*def);
}

void CommentMgr::Init() {
  // Before the assignment, since Destroy sets Instance to null when it is the one destroyed.
  if (Instance && Instance != this) Instance->Destroy();  // the menu has one of its own
  Instance = this;
}

void CommentMgr::Destroy() {
  // Ends the open topic's requests only; those about fights outlive a topic and are ended
  // separately here.
  DeconstructCommentUI();
  for (auto& request : comment4NpcFight) request->end();
  comment4NpcFight.Clear();
  view = nullptr;
  currentCommentName_ = nullptr;
  if (Instance == this) Instance = nullptr;
}

// Everybody without an account would be the same player, and own all comments. A replay says and sends nothing in the
// name of whoever watches it.
bool CommentMgr::get_Offered() { return !GEnv::CommentAddress.empty() && UserMgr::get_IsLogin() && !replayPresses; }

Str CommentMgr::get_UserKey() { return CommentKeys::shown(PlatformAccount::commentKey()); }

Str CommentMgr::get_UserName() {
  Str name = UserMgr::get_ShowUserName();
  return name.empty() ? GlobleDataMgr::Instance->GetUserName() : name;
}

// Holds the shown form of the key, while secretID holds the key itself. hearLike compares an
// answer's user_id with this one.
Str CommentMgr::get_NetworkID() { return PInvoke::GenCommentPlayerNetworkID(get_UserName(), get_UserKey()); }
Str CommentMgr::secretID() { return PInvoke::GenCommentPlayerNetworkID(get_UserName(), PlatformAccount::commentKey()); }

void CommentMgr::ShowCommentUI(CommentUIDef* data, bool modal) {
  if (!data || !get_Offered()) return;
  // Opening the same topic again keeps its pages and running requests. For another one the old
  // state must go first, because DeconstructCommentUI also blanks the name that is set next.
  if (data->Name != currentCommentName_) DeconstructCommentUI();
  currentCommentName_ = data->Name;
  Stage::Get().ShowWindow("Wnd_Comment", {data, get_UserName(), modal});
}

void CommentMgr::ConstructCommentUI(Object* gObject, bool, bool modal, const List<Str>& strs) {
  Stage::Get().OfferComments(gObject, GetCommentData(strs), modal);
}
void CommentMgr::ConstructCommentUI(Object* gObject, bool, bool modal, CommentUIDef* commentUIDef,
                                    const Fn<Ref<CommentUIDef>()>& genDefFunc) {
  Stage::Get().OfferComments(gObject, commentUIDef, modal, genDefFunc);
}
Str CommentMgr::UpdateCommentTips(Object* gObject, const Str& previousTips, const Str& commentNameForTips) {
  return Stage::Get().CommentTips(gObject, previousTips, commentNameForTips);
}

void CommentMgr::DeconstructCommentUI() {
  for (auto& request : {hide_, modify_, sum_, like_, add_, newest_.slot, best_.slot}) request->end();
  // Lets go of the tables without emptying them: they stay in the cache, and
  // LaunchCommentNetworkForGet finds them when the topic is opened again.
  for (auto list : {&best_, &newest_}) list->shown = nullptr, list->count = list->pages = 0;
  IsNetworkForGetOver = true;
  currentCommentName_ = "";
}

void CommentMgr::Update(float dt) {
  CommentNetworkForAddTimer += dt;
  stepList(best_);
  stepList(newest_);
  // From the end, so that taking out entry i moves none that is still to be visited.
  for (int i = comment4NpcFight.Count(); i-- > 0;) stepFight(comment4NpcFight[i]);
}

}  // namespace Tolvaran

#include "online/comments/comment_mgr.inc"
