/*
 * Shows people inside rich text in two ways. The "npc" tag becomes an image whose address leads a
 * loader back to show, which fills a card from the living NPC. The "NpcInfo" tag needs no NPC:
 * described builds plain marked-up text from its attributes. install has to run first, as it sets
 * both handlers and the card's resource.
 */
#include "ui/framework/html_npc_info.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "defs/enums/npc_base_property_type.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/life_skills.h"
#include "npc/population/npc_trait_defs.h"
#include "ui/bindings/UI_NpcMiniInfo.h"
#include "ui/framework/starof_david.h"
#include "ui/windows/menu/base_value_chart.h"
#include "uikit/text/markup.h"

namespace Tolvaran {

constexpr int CardWidth = 340, CardHeight = 330;

void HtmlNpcInfo::install() {
  resource = "ui://InGame/NpcMiniInfo";
  UI::setTagHandler("npc", [](const Str& id) {
    return formatText("<img src='{0}{1}' width='{2}' height='{3}'/>", Address, toValue<int>(id.sv()), CardWidth,
                      CardHeight);
  });
  UI::setTagHandler("NpcInfo", &HtmlNpcInfo::described);
}

Str HtmlNpcInfo::described(const Str& attributes) {
  auto said = [text = attributes.str()](const std::string& name) {
    // The form is strict: a space before the name, and one on each side of the equals sign. An
    // attribute that is missing or written otherwise counts as empty.
    const std::string opening = " " + name + " = \"";
    size_t at = text.find(opening);
    if (at == text.npos) return std::string();
    at += opening.size();
    return text.substr(at, text.find('"', at) - at);
  };

  std::vector<std::string> values, skills;
  const std::string property = said("Property"), skill = said("Skill");
  for (int i = 0; auto value : splitText(property, ",")) {
    // The last spoke of the chart is the potential, which has a name of its own; the values before
    // it are base properties in the order of their enum. Values beyond the spokes are dropped.
    bool potential = i == BaseValueChart::Spokes - 1;
    Str name = potential ? TFMgr::Get("潜力") : GameDefine::GetBasePropertyName(g_emNpcBasePropertyType(i));
    if (++i <= BaseValueChart::Spokes) values.push_back(formatText("{0} {1}", name, value));
  }
  for (size_t i = 0; auto levelAndLoveText : splitText(skill, "|")) {
    auto levelAndLove = splitText(levelAndLoveText, ",");
    // Each entry is "level,love", and its place tells the skill. Entries of level 0 are left out
    // but still counted, so the later ones keep their names.
    bool known = levelAndLove.size() == 2 && i < std::size(LifeSkills);
    if (known && levelAndLove[0] != "0")
      skills.push_back(formatText("{0} {1}", GameDefine::GetSkillName(LifeSkills[i]), levelAndLove[0]));
    ++i;
  }
  std::string card = formatText(
      "[b]{0}[/b]  {1}  {2}\n{3}\n{4}\n{5}\n", said("Name"), TFMgr::Get(said("Gender") == "1" ? "女" : "男"),
      TFMgr::Get("{0}岁", {Str(said("Age"))}), said("Desc"), joinText(" · ", values), joinText(" · ", skills));
  for (const char* list : {"Story", "Feature"})
    if (!said(list).empty()) card += replaceAll(said(list), "|", " · ") + "\n";
  return card + "\n";
}

static Str summary(Npc& npc) {
  Str text = TFMgr::Get("{0}岁", {int(npc.get_Age())});
  for (auto& feature : npc.PropertyMgr->FeatureList) text = text + " · " + feature->DisplayName;
  return text;
}

void HtmlNpcInfo::show(UI::Loader& loader, Npc* npc) {
  if (resource.empty()) return KLog::Warn("HtmlNpcInfo has no resource");
  // The loader's address now names the card's component, which is filled right after.
  loader.set_url(resource);
  auto card = as<UI::InGame::UI_NpcMiniInfo>(loader.get_component());
  if (!card) return;
  card->m_npcname->set_text(npc->GetName());
  card->m_Sex->set_selectedIndex(npc->get_Sex() == g_emNpcSex::Female);
  card->summary()->set_text(summary(*npc));
  BaseValueChart::label(*card->baseValues(), npc);
  StarofDavid::NewView(card->baseValues()->m_FiveBase, {0.25f, 0.55f, 0.5f, 0.7f})
      ->UpdateData(BaseValueChart::valuesOf(*npc));
}

}  // namespace Tolvaran
