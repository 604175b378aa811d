#pragma once

namespace Tolvaran {

// One comment, as the service sends it and the cache keeps it.
class CommentNetworkDataForGet : public Object {
  GAME_CLASS(CommentNetworkDataForGet, RECORD)
 public:
  static constexpr const char* CommentTimeFormat = "yyyy/MM/dd HH:mm:ss";

  Str id;
  Str user_id;  // the writer's key
  Str msg_type;
  Str msg_type_des;
  Str msg;
  Str addtime;  // UTC, in the form above
  int sum_num = 0;
  bool user_like = false;
  Str user_name;
  bool access = false;  // came from the service; what did not is kept from run to run
};

// One page of a topic.
class CommentNetworkMsgForGet : public Object {
  GAME_CLASS(CommentNetworkMsgForGet, RECORD)
 public:
  int code = 0;
  Str msg;
  int count = 0;
  List<Ref<CommentNetworkDataForGet>> data;
};

// By topic, and by the comment's id
using CommentTable = Dict<Str, Ref<CommentNetworkDataForGet>>;
using CommentCache = Dict<Str, CommentTable>;

}  // namespace Tolvaran
