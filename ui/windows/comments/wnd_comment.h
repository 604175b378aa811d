#pragma once
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_CommentItem.h"
#include "ui/bindings/UI_CommentWindow.h"
#include "ui/framework/window_ex.h"

namespace Tolvaran {

// What players say about one topic: the best comments and the newest, and a place for one's own.
class Wnd_Comment : public SingletonWindowEx<Wnd_Comment, UI::InGame::UI_CommentWindow>, public CommentsView {
  GAME_CLASS(Wnd_Comment)
 public:
  HIDDEN static void opensWith(CommentUIDef* topic, const Str& userName, bool modal);
  using Comment = CommentNetworkDataForGet;
  using Comments = List<Ref<Comment>>;

  void ModifyComment(const Str& commentName, const Str& commentID, const Str& msg);

  void ShowComments(const Str& commentName, const Str& commentMode, const Comments& list) override;
  void TimedOut() override;
  void LikeComment(const Str& commentName, const Comments& list) override;
  void UpdateSum(const Str& commentName, int userLikeSum) override;

  void OnInit() override;
  void OnShowUpdate(const Objects& objects) override;
  void OnUpdate() override;
  void OnHide() override;

 private:
  using Row = UI::InGame::UI_CommentItem;
  struct Column {
    UI::ListView* list = nullptr;
    const char* mode = nullptr;
    Comments comments;  // null until they have come
  };

  bool shows(const Str& topic) const { return commentData && commentData->Name == topic; }
  void reset();
  void scrolled(Column& column);
  void draw(Column& column);
  void drawRow(Column& column, int index, Row* row);
  void fill(Row& row, Comment* comment);
  void countLetters();
  void send();
  void post();
  // Where `former` is given, only into the lists that it stood in.
  void insertOwn(const Str& id, const Str& text, const Str& time, const Str& former = {});
  void toggleLike(Row* row, Comment* comment);
  void hide(Comment* comment);
  void tellOfSending(const Str& text);

  Ref<CommentUIDef> commentData;
  Str draftFor_;                 // the topic that the text in the input is meant for
  bool isScriptsTopic_ = false;  // its title and description may say anything
  Column best_, newest_;
  int asked_ = 0;  // of what is asked one after another: the best, the newest, the player's likes
};

}  // namespace Tolvaran
