#pragma once
#include "defs/def_base.h"

namespace Tolvaran {

// A topic that players can comment on.
class CommentUIDef : public DefBase {
  GAME_CLASS(CommentUIDef)
 public:
  Str Name;   // one of comment_topics.h, and what it is about
  Str Notes;  // of the file's author
  Str Title;
  Str Desc;
  Str Tips;
  Str SpecialInlet;  // another way to open it than its button
  bool m_bFromMod = false;
};

class CommentUIDefs : public Object {
  GAME_CLASS(CommentUIDefs)
 public:
  XML("List") XML_ITEM("CommentUIDef") List<Ref<CommentUIDef>> Defs;
};

}  // namespace Tolvaran
