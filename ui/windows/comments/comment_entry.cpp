/*
 * Ties UI elements to topics of players' comments in two ways. A button keeps its topic in the
 * click handler; other elements carry it in data5, where UpdateCommentTips() finds it again for
 * the tooltip. Both ways ask offered() before they show anything, and CommentMgr opens the
 * comments.
 */
#include "ui/windows/comments/comment_entry.h"

#include "assets/tf_mgr.h"
#include "core/files/script_reach.h"
#include "online/comments/comment_mgr.h"

namespace Tolvaran {

namespace {

CommentUIDef* topicOf(UI::Element* element) { return as<CommentUIDef>(element->get_data5().toObject()); }

bool offered() { return CommentMgr::Instance && CommentMgr::get_Offered(); }

}  // namespace

void ConstructCommentUI(UI::Element* button, CommentUIDef* topic, bool modal, const CommentTopicMaker& genDefFunc,
                        bool ofScript) {
  // A topic is needed even with genDefFunc, which only replaces it at the click: visibility and
  // tooltip go by this one.
  button->set_visible(offered() && topic);
  button->set_tooltip(topic ? formatText(TFMgr::Get("显示关于{0}的评论"), topic->Title) : Str());
  button->onClick().set([topic = Ref(topic), modal, genDefFunc, ofScript](UI::Event* event) {
    // Lives to the end of the handler and so covers genDefFunc as well as the opening.
    const ScriptActs inItsName(ScriptActs::now() || ofScript);
    Ref<CommentUIDef> shown = genDefFunc ? genDefFunc() : topic;
    event->stop();
    CommentMgr::Instance->ShowCommentUI(shown, modal);
  });
}

void ConstructCommentUI(UI::Element* button, const List<Str>& topic, bool modal) {
  ConstructCommentUI(button, CommentMgr::GetCommentData(topic), modal);
}

void addCommentInlet(UI::Element* element, CommentUIDef* topic) {
  element->set_data5(topic);
  element->onRightClick().set([topic = Ref(topic)] {
    if (topic && offered()) CommentMgr::Instance->ShowCommentUI(topic);
  });
}

Str UpdateCommentTips(UI::Element* element, const Str& previousTips, const Str& commentNameForTips) {
  CommentUIDef* topic = element ? topicOf(element) : nullptr;
  if (!topic || !offered()) return "";
  std::string tips, gap = previousTips.empty() ? "" : "\n\n";
  CommentUIDef* other = CommentMgr::GetCommentData({commentNameForTips});
  for (auto def : {topic, other})
    if (def && !def->Tips.empty()) tips += gap + def->Tips.str();
  // previousTips isn't part of the result, which only starts with the break that sets it apart:
  // after "A", a single tip "B" gives an empty line, B, another empty line and this sentence.
  return tips + (tips.empty() ? gap : "\n\n") + formatText(TFMgr::Get("显示关于{0}的评论"), topic->Title);
}

}  // namespace Tolvaran
