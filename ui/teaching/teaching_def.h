#pragma once
#include "defs/def_base.h"
#include "ui/teaching/teach_task.h"

namespace Tolvaran {

// A heading of the list of tasks beside the map, with its lines.
class TeachChapter : public Object {
  GAME_CLASS(TeachChapter)
 public:
  Str DisplayName = "";
  List<Str> Tasks = List<Str>::make();
};

// A lesson: the save that it is played on, and its steps. Files: Settings/Teaching/NUMBER_NAME.xml.
class TeachingDef : public NameDefBase {
  GAME_CLASS(TeachingDef)
 public:
  Str Type = "", DisplayName = "", Desc = "";
  Str Texpath = "";
  int Disable = UNSET;  // from 1 on it stands in no list, and begins without a card
  Str Load = "";
  Str Active = "";  // what is marked as finished; empty: the name
  List<Ref<TeachTask>> Tasks = List<Ref<TeachTask>>::make();
  int NoFog = 0;
  List<int> CleanItems = List<int>::make();  // ids of things that are taken from the map first
  XML_ITEM("Chapter") List<Ref<TeachChapter>> Chapters = List<Ref<TeachChapter>>::make();
  Str DLC = "";

  Str get_GetTexpath() const;
  Str GetTheType() const;
  HIDDEN Str recordName() const { return Active.empty() ? Name : Active; }
};

class TeachingDefs : public Object {
  GAME_CLASS(TeachingDefs)
 public:
  XML("List") XML_ITEM("TeachingDef") List<Ref<TeachingDef>> Defs = List<Ref<TeachingDef>>::make();
};

}  // namespace Tolvaran
