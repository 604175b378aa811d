#pragma once
// Ways to players' comments. Without a comment service none of them shows.
#include "online/comments/comment_topics.h"
#include "online/comments/comment_ui_def.h"
#include "ui/bindings/UI_HelpBtn.h"

namespace Tolvaran {

using CommentTopicMaker = Fn<Ref<CommentUIDef>()>;  // asked when the button is pressed

// For a button that only opens comments. It stays hidden while there is no topic. ofScript: a script may have made the
// topic up.
void ConstructCommentUI(UI::Element* button, CommentUIDef* topic, bool modal = false,
                        const CommentTopicMaker& genDefFunc = {}, bool ofScript = false);
void ConstructCommentUI(UI::Element* button, const List<Str>& topic, bool modal = false);

// An element with a life of its own: a right click opens the comments, and its tooltip says so.
void addCommentInlet(UI::Element* element, CommentUIDef* topic);
// What a tooltip tells of that; empty for all other elements.
Str UpdateCommentTips(UI::Element* element, const Str& previousTips, const Str& commentNameForTips = {});

}  // namespace Tolvaran
