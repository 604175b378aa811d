#pragma once
// Help pages, short hints, and the entries of the command bars and the build menu.
#include "defs/def_base.h"

namespace Tolvaran {

class ThingDef;

class UIHelpDef : public Object {
  GAME_CLASS(UIHelpDef)
 public:
  XML("@Name") Str Name;
  XML("@Root") Str Root;
  XML("@Type") Str Type;
  XML("@Def") Str Def;
  Str Title;
  Str Text;
  Str Icon;
};
class UIHelpDefs : public Object {
  GAME_CLASS(UIHelpDefs)
 public:
  static constexpr const char* XmlRoot = "Helps";
  XML("List") XML_ITEM("Help") List<Ref<UIHelpDef>> Datas;
};

class MiniHelpDef : public Object {
  GAME_CLASS(MiniHelpDef)
 public:
  int ID = 0;
  Str Txt;
  Str Link;
  Str Voice;
  Str Pic;
};

class UIMainMenuListDef_Data : public SimpeDLCCheckXMLAttr {
  GAME_CLASS(UIMainMenuListDef_Data)
 public:
  XML("@Kind") Str Kind;  // "Builds", or a list of commands
  XML("@Unlock") int Unlock = 0;
  XML("@BuildMode") int BuildMode = 0;
  XML("@UnLockShow") bool UnLockShow = true;
  XML("@Type") Str Type;    // tab
  XML("@Label") Str Label;  // group within the tab
  XML("@Name") Str Name;
  XML("@DataName") Str DataName;
  XML("@ExName") Str ExName;
  XML("@CMDType") Str CMDType;
  XML("@Display") Str Display;
  XML("@Desc") Str Desc;
  XML("@Icon") Str Icon;
  XML("@Parent") Str Parent;
  XML("") Ref<ThingDef> Def;  // picked by the player
  XML("@Sort") int Sort = 0;

  Str get_ObjName() const { return DataName.empty() ? Name : DataName; }
};
class UIMainMenuListDefs : public Object {
  GAME_CLASS(UIMainMenuListDefs)
 public:
  static constexpr const char* XmlRoot = "MainList";
  XML("List") XML_ITEM("Data") List<Ref<UIMainMenuListDef_Data>> Datas;
};

}  // namespace Tolvaran
