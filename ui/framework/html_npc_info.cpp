#include "ui/framework/html_npc_info.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "core/text/convert.h"
#include "core/text/format.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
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
}

static Str summary(Npc& npc) {
  Str text = TFMgr::Get("{0}岁", {int(npc.get_Age())});
  for (auto& feature : npc.PropertyMgr->FeatureList) text = text + " · " + feature->DisplayName;
  return text;
}

void HtmlNpcInfo::show(UI::Loader& loader, Npc* npc) {
  if (resource.empty()) return KLog::Warn("HtmlNpcInfo has no resource");
  loader.set_url(resource);
  auto card = as<UI::InGame::UI_NpcMiniInfo>(loader.get_component());
  if (!card) return;
  card->m_npcname->set_text(npc->GetName());
  card->m_Sex->set_selectedIndex(npc->get_Sex() == g_emNpcSex::Female);
  card->m_n50->set_text(summary(*npc));
  BaseValueChart::label(*card->m_n88, npc);
  StarofDavid::NewView(card->m_n88->m_FiveBase, {0.25f, 0.55f, 0.5f, 0.7f})->UpdateData(BaseValueChart::valuesOf(*npc));
}

}  // namespace Tolvaran
