-- How long the editor of items and its choices take to open, with 100 items.
local player, steps, figures = require "player", require "steps", require "figures"
local T = CS.Tolvaran
player.press(steps.menu().m_CustomEditor)
steps.confirm()
local hub = steps.window("Wnd_CustomEditorMgr").contentPane
player.press(hub.m_ReincarnationEditor.m_back)
steps.confirm()
local page = hub.m_n149
player.press(hub.m_ReincarnationFunction2)
player.press(page.m_bluelist.m_list:getChildAt(0))
player.press(steps.window("Wnd_CustomSelectType").contentPane.m_n342:getChildAt(3))
local store = T.CustomItemMgr.Instance
for i = 1, 100 do
  local item = T.CustomItemData()
  item.Name, item.Type, item.TDef = "Item" .. i, T.CustItemType.Weapon, T.ThingDef()
  item.TDef.Name, item.TDef.ThingName, item.TDef.Type = item.Name, item.Name, T.g_emThingType.Item
  store:AddItemData(item)
end

local function first(name, open)
  figures.first(name, function()
    local shown = open()
    game.hit{x = game.width / 2, y = game.height / 2}
    if shown then shown:Hide() end
  end)
end
first("editor_of_items", function() T.CustomItemEditor.Instance:Open() end)
first("effects_of_items", function() return T.Wnd_SettingModify.DoShow(nil, T.CustItemType.Weapon, nil) end)
first("choice_of_icons", function() return T.Wnd_SelectIcon.DoShow("", nil) end)
first("choice_of_weapons", function() return T.Wnd_SelectModle.DoShow("", T.g_emWeaponKind.Sword, nil) end)
first("choice_of_materials", function() return T.Wnd_SelectSP.DoShow(nil, 2, nil) end)
