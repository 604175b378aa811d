/*
 * Loads the dialogues of the game and its mods, finds them by mod and name, and carries out what
 * their nodes contain. Loading stores the definitions first, lays the translations over them, and
 * last turns the node lists into dictionaries. Dialogues being edited are read separately from the
 * map's own folder and kept under the key ModReplace. The conditions and scripts of nodes are run
 * through Lua under a guard, with the other party passed as both "him" and "target". The last
 * methods serve the node classes defined in Lua and the rules for linking nodes.
 */
#include "world/rpg/dlg_mgr.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/script/faults.h"
#include "core/script/g_lua_table.h"
#include "core/text/unicode.h"
#include "core/xml/xml.h"
#include "defs/xml_text.h"
#include "engine/app/guarded.h"
#include "game/game_watch.h"
#include "game/load_defs.h"
#include "game/stage/npc_picture.h"
#include "game/stage/stage.h"
#include "lua/lua_mgr.h"
#include "lua/script_class.h"
#include "mods/known_scripts.h"
#include "mods/mod_flag.h"
#include "mods/translations.h"
#include "npc/npc.h"
#include "world/rpg/rpg_map_mgr.h"

namespace Tolvaran {

// A faulty condition never holds: the talk goes on without what depends on it.
static bool holds(const Str& condition, Npc* player, Thing* t) {
  if (condition.empty()) return true;
  // Stays false if the script fails before giving a result.
  bool met = false;
  KnownScripts::add(condition.sv());  // only files have dialogues
  Engine::guarded("a condition of a dialogue", [&] {
    met = LuaMgr::Instance->NpcDoLuaWithResult(player, condition, {{"him", Value(t)}, {"target", Value(t)}}).toBool();
  });
  return met;
}

bool DlgNode::CheckNodeCondition(Tolvaran::Npc* player, Thing* t) { return holds(VisibleScript, player, t); }
bool DlgNode::canBeChosen(Tolvaran::Npc* player, Thing* t) { return holds(EnableScript, player, t); }

void DlgDef::indexNodes() {
  if (!Nodes) return;
  mapNodes = Dict<Str, Ref<DlgNode>>::make();
  for (auto& node : Nodes) mapNodes[node->Name] = node;
  // Dropping the list makes a second call return at once, with mapNodes kept. Of two nodes with
  // one name the later has won.
  Nodes = nullptr;
}

void DlgDef::allowScripts() const {
  Faults::afterMods = true;  // a dialogue that is being edited can come from anywhere
  constexpr std::string_view Tag = "[lua=";
  // Goes through mapNodes, so indexNodes must have run before.
  for (auto& [name, node] : mapNodes) {
    // The tag is sought in the lower-case copy, but the script is cut from the original, whose
    // case matters to Lua. In "Hi [LUA=foo()]" the tag is at 3, the script starts at 8 and ends
    // before the bracket at 13, giving "foo()". Both strings must therefore have the same byte
    // positions.
    const std::string words = node->Text.str(), small = lowerCase(words);
    for (size_t at = 0; (at = small.find(Tag, at)) != small.npos;) {
      at += Tag.size();
      KnownScripts::add(words.substr(at, words.find(']', at) - at));
    }
  }
}

Str DlgMgr::get_Desc() const { return TFMgr::Get("对话数据"); }

void DlgMgr::InitConfig() {
  if (needsLoading(mapDlgs)) ResLoadDefs();
}

void DlgMgr::ResLoadDefs() {
  constexpr std::string_view Folder = "Settings/RPG/Dialogues/";
  auto& mods = *ModsMgr::Instance;
  mapDlgs = Dict<Str, Dict<Str, Ref<DlgDef>>>::make();
  mods.LoadXmlDefs<DlgDefs>(Folder, [&](DlgDefs* file, const Str& flag) {
    for (auto& def : file->Defs) {
      def->FromMod = flag;
      def->ModName = modNameIn(flag);
      SetTempDef(def->Name, def, def->ModName);
    }
  });
  mods.LoadXmlDefsLanguage<XmlTexts>(Folder, [&](XmlTexts* file, const Str& flag) {
    translate(file, flag, [&](const XmlText& text) {
      // A translation first looks for the dialogue of its own mod and then for one stored without
      // a mod, so a mod can also translate the game's dialogues.
      DlgDef* own = GetDef(text.Name, modNameIn(flag));
      return own ? own : GetDef(text.Name);
    });
  });
  // Comes last, when replaced definitions are gone from mapDlgs and nothing here needs the Nodes
  // lists any more.
  for (auto& [mod, dialogues] : mapDlgs)
    for (auto& [name, def] : dialogues) def->indexNodes();
}

void DlgMgr::loadEdited() {
  auto& edited = mapDlgs[RPGMapMgr::ModReplace];
  // Emptied before the folder is checked, so without a MapDirPath no edited dialogue is left from
  // an earlier load.
  edited = Dict<Str, Ref<DlgDef>>::make();
  const std::filesystem::path folder = RPGMapMgr::MapDirPath.str() + "/Settings/RPG/Dialogues";
  if (RPGMapMgr::MapDirPath.empty()) return;
  auto all = [](auto&) { return true; };
  GFileUtil::ForeachFiles(folder, all, [&](const std::filesystem::path& file) {
    if (file.extension() != ".xml") return;
    // Caught for each file, so one with broken XML is logged and the rest are still read.
    try {
      auto text = GFileUtil::ReadTXT(file.string(), true);
      if (!text || text->empty()) return;
      for (auto& def : fromXml<DlgDefs>(*text, file.string())->Defs) {
        def->indexNodes();
        def->allowScripts();
        def->ModName = RPGMapMgr::ModReplace;
        edited[def->Name] = def;
      }
    } catch (const std::exception& e) { KLog::Err("Load Def Error:{0}\n{1}", file.string(), e.what()); }
  });
}

DlgDef* DlgMgr::GetDef(const Str& name, const Str& frommod) const {
  // An empty frommod is turned into the same key as in SetTempDef. There is no fallback from a mod
  // to the game here; a caller who wants one must ask twice, as ResLoadDefs does.
  auto dialogues = mapDlgs.get(frommod.empty() ? Str("") : frommod);
  return name.isNull() ? nullptr : dialogues.get(name).get();
}

void DlgMgr::SetTempDef(const Str& name, DlgDef* def, const Str& frommod) {
  // Keeps the definition's own name equal to its key. The nodes are not indexed here.
  def->Name = name;
  auto& dialogues = mapDlgs[frommod.empty() ? Str("") : frommod];
  if (!dialogues) dialogues = Dict<Str, Ref<DlgDef>>::make();
  dialogues[name] = def;
}

void DlgMgr::ExecuteNode(DlgNode* node, Npc* player, Thing* target) {
  constexpr float EffectSeconds = 3;
  if (!node->ExecuteScript.empty())
    Engine::guarded("a script of a dialogue", [&] {
      KnownScripts::add(node->ExecuteScript.sv());
      LuaMgr::Instance->NpcDoLua(player, node->ExecuteScript,
                                 {{"him", Value(target)}, {"target", Value(target)}, {"meobj", Value(player)}});
    });
  if (!node->Sound.empty()) GameWatch::Instance()->PlayVoice(node->Sound);
  player->PlayAnimationView(node->pAni);
  if (!node->pEffect.empty()) Stage::Get().ShowEffect(node->pEffect, player->get_ViewPos(), EffectSeconds);
  // Without a target the player's side has still been played. A target that is no Npc gets the
  // effect but no animation.
  if (!target) return;
  if (auto npc = as<Npc>(target)) npc->PlayAnimationView(node->tAni);
  if (!node->tEffect.empty()) Stage::Get().ShowEffect(node->tEffect, target->get_ViewPos(), EffectSeconds);
}

List<Str> DlgMgr::GetNodeList() const {
  auto results = LuaMgr::Instance->Run("return GameMain:GetMod('_DlgNodeMgr'):GetNodeList()");
  auto table = results.empty() ? nullptr : as<LuaTable>(results[0].toObject());
  if (!table) return KLog::Err("GetNodeList Error"), nullptr;
  auto names = List<Str>::make();
  // Lua arrays start at 1, so the last index is Length itself. Nil entries are skipped, and a
  // result that is no table gives null instead of an empty list.
  for (int i = 1; i <= table->Length(); ++i)
    if (Value name = table->Get(Value(i)); !name.isNull()) names.Add(name.toText());
  return names;
}

Ref<GLuaTable> DlgMgr::GetNodeTable(const Str& name) const {
  if (name.empty()) return nullptr;
  Ref<LuaTable> table = makeScriptClass("_DlgNodeMgr", "NewClass", name);
  // Wraps a new table at each call, unlike GetTalkActionClass, which keeps its own.
  return table ? new GLuaTable(table) : nullptr;
}

// All lines of a node lead to nodes of one kind.
emLineResult DlgMgr::CheckLink(emDlgNodeType from, emDlgNodeType FromExist, emDlgNodeType to) {
  using Type = emDlgNodeType;
  // Speech and function nodes can follow any node that is not None; an option can't come directly
  // after Begin. Nothing may lead to Begin or None.
  bool allowed =
      from != Type::None && (to == Type::Speech || to == Type::Function || (to == Type::Option && from != Type::Begin));
  if (!allowed) return emLineResult::None;
  // If the existing lines lead to speech and the new one to an option, the answer is ClearAdd. The
  // same kind again, or no lines yet, gives Add.
  return FromExist != Type::None && FromExist != to ? emLineResult::ClearAdd : emLineResult::Add;
}

}  // namespace Tolvaran

#include "world/rpg/dlg_mgr.inc"
