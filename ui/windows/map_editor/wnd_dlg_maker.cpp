/*
 * Edits one dialogue as a graph of nodes, loads and saves it as XML and tries it out in the game.
 * Nodes enter graph_ through New, Load or the menu; dialogue() gathers them into a DlgDef and
 * text() serializes that, so comparing text() with kept_ tells whether there are unsaved changes.
 * kept_, left_ and leftIn_ are static and outlive the window: leave fills them, OnShowUpdate
 * restores from them and keepUnsaved writes out what is unsaved. Save leads through write to
 * writeDialogue, which replaces one dialogue inside a file or starts a new file.
 */
#include "ui/windows/map_editor/wnd_dlg_maker.h"

#include <filesystem>
#include <pugixml.hpp>
#include <sstream>

#include "assets/own_text.h"
#include "core/files/file_util.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/script/allowance.h"
#include "core/text/convert.h"
#include "core/text/date.h"
#include "core/time/machine.h"
#include "engine/app/guarded.h"
#include "game/enums/game_mode.h"
#include "game/game_watch.h"
#include "npc/enums/npc_rich_lable.h"
#include "npc/npc.h"
#include "save/day_copies.h"
#include "things/made_items/xml_helper.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/slider_h_common.h"
#include "ui/windows/adventure/wnd_dlg.h"
#include "ui/windows/map_editor/dialogue_layout.h"
#include "ui/windows/map_editor/edited_folder.h"
#include "ui/windows/map_editor/wnd_node_edit.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/file_chooser.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using NodeKind = emDlgNodeType;

void Wnd_DlgMaker::OnInit() {
  SingletonWindowEx::OnInit();
  auto& ui = *UIInfo;
  set_closeButton(ui.m_frame->closeButton());
  SetFull();
  graph_.bind(ui.m_root);
  graph_.onOpen = [this](DlgNode* node) {
    Wnd_NodeEdit::get_Instance()->Show(node, [this, node = Ref(node)] { graph_.refresh(node); });
  };
  auto bind = [this](UI::Element* button, void (Wnd_DlgMaker::*act)()) {
    button->onClick().set([this, act] { (this->*act)(); });
  };
  ui.arrangeButton()->onClick().set([this] { graph_.layOut(true); });
  bind(ui.testButton(), &Wnd_DlgMaker::Test);
  for (auto [button, act] :
       {std::pair{ui.openButton(), &Wnd_DlgMaker::chooseFile}, {ui.newButton(), &Wnd_DlgMaker::New}})
    button->onClick().set([this, act = act] {
      // Both buttons throw the present graph away, so they ask first unless its text is the kept
      // one. The prompt holds a Ref to the window until it is answered.
      if (text() == kept_) return (this->*act)();
      Prompt::confirm(ownText("现在退出未保存的数据将丢失"), [self = Ref(this), act] { (self.get()->*act)(); });
    });
  bind(ui.saveButton(), &Wnd_DlgMaker::Save);
  bind(ui.removeButton(), &Wnd_DlgMaker::RemoveTestNpcs);
  bind(ui.reloadButton(), &Wnd_DlgMaker::Reload);

  constexpr float Whole = 100;
  Wnd_SliderHCommon::Init(ui.zoomSlider(), UI::ProgressTitle::None, false, 1, {}, false);
  UI::Slider* zoom = ui.zoomSlider()->bar();
  zoom->set_max(Whole);
  zoom->set_value(Whole);
  zoom->onChanged().add([this, zoom] { graph_.zoom(zoom->get_value() / Whole); });

  menu_ = make<UI::PopupMenu>();
  auto offer = [this](const char* caption, NodeKind kind, const char* text) {
    menu_->addItem(tr(caption), [this, kind, text] {
      DlgNode* node = graph_.add(kind, EditedFolder::word(tr(text)), {}, MapCamera::pointerFromTop());
      if (kind == NodeKind::Function) node->HideDlg = 1;
    });
  };
  offer("新建对话节点", NodeKind::Speech, "新对话");
  offer("新建选项节点", NodeKind::Option, "新选项");
  offer("新建功能节点", NodeKind::Function, "新功能");
  ui.m_root->onRightClick().add([this] { menu_->show(); });
}

void Wnd_DlgMaker::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // He finds what he had when it was closed, also after a trial of the map.
  if (!graph_.nodes.empty()) return;
  if (!left_ || leftIn_ != std::string(EditedFolder::root())) return New();
  // Load takes the text it loads as kept. left_ may have unsaved changes, so the former kept_ is
  // put back and they still count as unsaved.
  const std::string kept = kept_;
  Load(left_);
  kept_ = kept;
}

void Wnd_DlgMaker::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  clickback = Wnd_Dlg::shown() != nullptr;  // parts of a talk need the game to run
}

void Wnd_DlgMaker::OnHide() {
  leave();
  RemoveTestNpcs();
  SingletonWindowEx::OnHide();
}

void Wnd_DlgMaker::leave() {
  // Asked before writePlaces, which can change the text: boxes that were merely moved don't make a
  // kept dialogue count as changed.
  const bool isKept = text() == kept_;
  graph_.writePlaces();
  if (isKept) kept_ = text();
  left_ = dialogue();
  leftIn_ = EditedFolder::root();
  left_->Name = UIInfo->nameInput()->get_text();
  // Load and keepUnsaved read mapNodes, so the index must be made here.
  left_->indexNodes();
}

// --- Files

Ref<DlgDef> Wnd_DlgMaker::dialogue() const {
  // The name is left out, so text() stays the same when just the name field changes.
  auto def = make<DlgDef>();
  def->Nodes = graph_.nodes.Values();
  return def;
}

static std::string textOf(const DlgDef* dialogue) { return XmlHelper::XmlSerialize(dialogue).str(); }

std::string Wnd_DlgMaker::text() const { return textOf(dialogue().get()); }

void Wnd_DlgMaker::New() {
  CurDefName = "";
  UIInfo->nameInput()->set_text("");
  graph_.clear();
  graph_.add(NodeKind::Begin, EditedFolder::word(tr("入口")), DialogueStart);
  graph_.link(DialogueStart, graph_.add(NodeKind::Speech, EditedFolder::word(tr("你好！")))->Name);
  graph_.layOut(true);
  kept_ = text();
}

void Wnd_DlgMaker::chooseFile() {
  auto folder = EditedFolder::dialogues();
  std::error_code missing;
  FileChooser chooser{tr("选择对话文件"), {".xml"}, [self = Ref(this)](Str file) { self->Open(file); }};
  chooser.open(std::filesystem::is_directory(folder, missing) ? folder : EditedFolder::root());
}

// A file that is missing or empty starts a new dialogue. One that can't be parsed, is marked
// JustEditor or is over the limits brings a message, and one without dialogues does nothing; in
// both cases the graph stays as it was. Of several dialogues the first is taken.
void Wnd_DlgMaker::Open(const Str& file) {
  std::optional<std::string> text;
  Ref<DlgDefs> read;
  try {
    text = GFileUtil::ReadTXT(file.sv(), true);
    if (!text || text->empty()) return New();
    Allowance::use(file.str(), [&] { read = fromXml<DlgDefs>(*text, file.str()); });
  } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
  constexpr int MostNodes = 1000, MostLinks = 3000;  // each is drawn, and a dialogue of the game has some thirty
  DlgDef* first = read && !read->Defs.empty() ? read->Defs[0].get() : nullptr;
  // Summed over the nodes: 500 nodes with 7 links each make 3500 and are refused, though the nodes
  // alone would pass.
  int links = 0;
  if (first)
    for (auto& node : first->Nodes) links += node->Links.Count();
  if (!read || (first && (first->JustEditor == 1 || first->Nodes.Count() > MostNodes || links > MostLinks)))
    return Prompt::tell(tr("所选对话文件数据异常无法读取"));
  if (!first) return;
  first->indexNodes();
  Load(first);
}

// The editor works on nodes of its own, which the player saves and passes on. The game never has them, not even for a
// trial: the scripts of mods may change what it has.
static Ref<DlgNode> copyOf(const DlgNode& node) {
  Ref<DlgNode> copy = new DlgNode(node);
  // A list of its own: links drawn in the editor must not appear in the dialogue it came from.
  copy->Links = node.Links.copy();
  return copy;
}

void Wnd_DlgMaker::Load(DlgDef* def) {
  CurDefName = def->Name;
  UIInfo->nameInput()->set_text(def->Name);
  graph_.clear();
  for (auto& [name, node] : def->mapNodes) {
    Ref own = copyOf(*node);
    // Only a missing speaker is filled in: [TARGET] for speech, [PLAYER] for options. It happens
    // before kept_ is taken, so it doesn't count as a change.
    if (own->Npc.isNull())
      own->Npc = own->Type == NodeKind::Speech ? "[TARGET]" : own->Type == NodeKind::Option ? "[PLAYER]" : Str();
    graph_.add(own);
  }
  graph_.layOut(false);
  kept_ = text();
}

void Wnd_DlgMaker::LoadByName(const Str& name) {
  if (DlgDef* def = DlgMgr::Instance->GetDef(name)) Load(def);
}

// A file can hold many dialogues, and the editor shows one of them. The others stay as somebody has written them, with
// their notes.
class DialogueFile {
 public:
  explicit DialogueFile(const std::filesystem::path& file) : file_(file) {
    const auto text = GFileUtil::ReadTXT(file.string(), true);  // throws if it is there and can't be read
    isNew_ = !text;
    // parse_full keeps comments and the declaration, which the default would drop. A file that
    // isn't there begins as an empty root, in which named finds nothing.
    const auto result = document_.load_string(text.value_or("<DlgDefs/>").c_str(), pugi::parse_full);
    if (!result) throw std::runtime_error(file.string() + ": " + result.description());
  }
  bool isNew() const { return isNew_; }
  pugi::xml_node named(const Str& name) const {
    return document_.document_element().child("List").find_child_by_attribute("Def", "Name", name.c_str());
  }
  void put(const DlgDefs* one, const Str& name) {
    pugi::xml_document written;
    // The dialogue is serialized as a document of its own and parsed again, to get a node that can
    // be copied over.
    written.load_string(XmlHelper::XmlSerialize(one).c_str());
    auto list = document_.document_element().child("List");
    if (!list) list = document_.document_element().append_child("List");
    // The new node goes in right behind the former, which is then removed, so the dialogue keeps
    // its place among the others. With no former it goes to the end, and remove_child does nothing
    // with the null node.
    const auto former = named(name), fresh = written.document_element().child("List").child("Def");
    former ? list.insert_copy_after(fresh, former) : list.append_copy(fresh);
    list.remove_child(former);
    std::ostringstream text;
    document_.save(text, "  ", pugi::format_default | pugi::format_no_declaration);
    const std::string error = FileTools::Write(text.str(), file_.parent_path(), file_.filename());
    if (!error.empty()) throw std::runtime_error(error);
  }

 private:
  std::filesystem::path file_;
  pugi::xml_document document_;
  bool isNew_ = false;
};

// Where the game would find the dialogue: in one file with others, or in one that bears another name. A new dialogue
// gets a file of its own.
static std::filesystem::path placeOfDialogue(const Str& name) {
  std::filesystem::path found;
  const auto look = [&](const std::filesystem::path& file) {
    // The first match settles the folder; after that, files in other folders are skipped, and
    // within the folder the last match wins.
    const bool isCopy = !found.empty() && file.parent_path() != found.parent_path();  // in a folder below
    if (isCopy || file.extension() != ".xml") return;
    try {
      if (DialogueFile(file).named(name)) found = file;
    } catch (const std::exception& e) { KLog::Warn("{0}", e.what()); }
  };
  if (isFolder(EditedFolder::dialogues()))
    GFileUtil::ForeachFiles(
        EditedFolder::dialogues(), [](auto&) { return true; }, look);
  return found.empty() ? std::filesystem::path(EditedFolder::dialogues()) / (name.str() + ".xml") : found;
}

void Wnd_DlgMaker::Save() {
  if (GameWatch::Instance()->Mode != g_emGameMode::EditorRPG) return;
  graph_.writePlaces();
  auto named = [self = Ref(this)](const Str& name) {
    if (name.empty()) return;
    if (Str fault = EditedFolder::faultOfFileName(name); !fault.empty()) return Prompt::tell(fault);
    // Asks also when a file called like that is there without such a dialogue in it, since
    // placeOfDialogue then gives its path.
    if (!isThere(placeOfDialogue(name))) return self->write(name);
    Prompt::confirm(ownText("已经有名为{0}的对话项目，是否覆盖？", {name}), [self, name] { self->write(name); });
  };
  Wnd_Message::Show("", Wnd_Message::OkCancel, named, true, tr("保存"), Wnd_Message::Input, 0,
                    UIInfo->nameInput()->get_text());
}

static void writeDialogue(Ref<DlgDef> def, const Str& name) {
  def->Name = name;
  auto all = make<DlgDefs>();
  all->Defs.Add(def);
  const Str note = EditedFolder::word(tr("注：请尽量使用游戏编辑工具来进行修改对话，以免出现不可预计的错误"));
  const auto place = placeOfDialogue(name);
  // This comes before the file changes. DialogueFile throws on a file it can't parse, so such a
  // file is left as it is.
  DayCopies::keepEdited(place);
  DialogueFile file(place);
  if (file.isNew())
    XmlHelper::Save(name + ".xml", EditedFolder::dialogues(), all.get(), note);
  else
    file.put(all, name);
}

// Beside the one that was saved last, as the map is.
void Wnd_DlgMaker::keepUnsaved() {
  // An open window brings left_ up to date first; a closed one did so in OnHide.
  if (auto window = shown()) window->leave();
  if (!left_ || leftIn_ != EditedFolder::root()) return;
  // Made without a name, as in dialogue(), or the name would make the texts differ.
  auto def = make<DlgDef>();
  def->Nodes = left_->mapNodes.Values();
  if (textOf(def.get()) == kept_) return;
  // A dialogue called Feast is written as Feast_ and the time, beside the saved one. A name that
  // can't be a file name is dropped, and the time stands alone.
  const Str name = EditedFolder::faultOfFileName(left_->Name).empty() ? left_->Name : Str();
  Engine::guarded("the edited dialogue", [&] {
    writeDialogue(def, (name.empty() ? "" : name.str() + "_") + formatDate(Machine::now(), "yyyy-MM-dd_HH-mm-ss"));
  });
}

void Wnd_DlgMaker::write(const Str& name) {
  try {
    writeDialogue(dialogue(), name);
  } catch (const std::exception& e) { return Prompt::tell(tr("保存失败：{0}", e.what())); }
  UIInfo->nameInput()->set_text(name);
  // Reached only after a successful write; a failed one leaves the changes unsaved.
  kept_ = text();
  Prompt::tell(tr("保存成功"));
}

void Wnd_DlgMaker::Reload() {
  DlgMgr::Instance->ResLoadDefs();
  Prompt::tell(tr("重载完成"));
}

// --- Trying it out

// An id that is nobody's gives a stranger.
Ref<Npc> Wnd_DlgMaker::testPerson(UI::Element* idField, Ref<Npc> former) {
  constexpr int Level = 10;
  // An id in the field goes before the former person. Text that is no number becomes 0.
  if (Str id = idField->get_text(); !id.empty()) former = Npc::byId(int(parseInteger(id).value_or(0)));
  if (former && former->IsValid) return former;
  Ref<Npc> stranger = ThingMgr::Instance->CallNpc("Human", g_emNpcRichLable::Richest, Level);
  // Only strangers made here are listed, so RemoveTestNpcs doesn't remove people who were found by
  // their id.
  made_.Add(stranger->ID);
  return stranger;
}

void Wnd_DlgMaker::Test() {
  constexpr const char* Trial = "__Test__";
  auto def = make<DlgDef>();
  for (auto& [name, node] : graph_.nodes) def->mapNodes[name] = copyOf(*node);
  def->allowScripts();
  // Stored under this name before the window opens, since Show is given just the name.
  DlgMgr::Instance->SetTempDef(Trial, def);
  TestNpc1 = testPerson(UIInfo->firstPerson(), TestNpc1);
  TestNpc2 = testPerson(UIInfo->secondPerson(), TestNpc2);
  Wnd_Dlg::get_Instance()->Show(Trial, TestNpc1, TestNpc2, true);
}

void Wnd_DlgMaker::RemoveTestNpcs() {
  TestNpc1 = TestNpc2 = nullptr;
  // The set is emptied before the removals, and ids whose person is gone are skipped.
  for (int id : std::exchange(made_, Set<int>::make()))
    if (Npc* npc = Npc::byId(id)) ThingMgr::Instance->RemoveThing(npc);
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_dlg_maker.inc"
