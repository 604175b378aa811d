-- Two makers copy the same folder and keep the names in it. Each mod shows its own pictures and windows.
local mods = require "mods"
local T = CS.Tolvaran
local function make(name, needed, files)
  files["Info.json"] = ('{"Name": "%s", "GameVersion": 1, "UIPackage": "Bells", "ParentModInfo": ["%s,1"]}'):format(name, needed)
  files["Settings/ThingDef/bell.xml"] = ([[<ThingDefs><List><ThingDef Name="Item_%sBell" Parent="ItemBase" Type="Item">
    <TexPath>Bells/bell.png</TexPath></ThingDef></List></ThingDefs>]]):format(name)
  files["Scripts/bell.lua"] = ([[local It = GameMain:NewMod("%s")
    function It:Picture() return 'Bells/bell.png' end
    function It:Sign() return CS.Tolvaran.UI.Components.create("ui://Bells/Sign"):getChild("words").text end]]):format(name)
  mods.make(name, files)
end
for _, name in ipairs{"Ann", "Tom"} do
  make(name, "", {["Resources/Bells/bell.png"] = name, ["Bells_fui.bytes"] = "Sign w=9 h=9\n  words is=text text=" .. name .. "\n"})
end
make("Choir", "Ann", {["Bells_fui.bytes"] = "Other w=9 h=9\n"})  -- has none, but needs Ann's
mods.make("Varnish", {["Resources/Bells/bell.png"] = "Varnish"})

local function shown(path) return io.open(T.ModsMgr.Instance:GetFileExist("Resources/" .. path)):read("a") end
local function check(name, picture)
  local def = T.ThingMgr.Instance:GetDef(T.g_emThingType.Item, "Item_" .. name .. "Bell")
  assert(shown(def.TexPath) == picture, name .. "'s bell looks like " .. shown(def.TexPath) .. "'s")
  assert(shown(game.lua(("return GameMain:GetMod('%s'):Picture()"):format(name))) == picture)
end
mods.use("Ann", "Tom", "Choir")
game.new{seed = "valley", size = 96, quiet = true}
for name, whose in pairs{Ann = "Ann", Tom = "Tom", Choir = "Ann"} do check(name, whose) end
for _, name in ipairs{"Ann", "Tom"} do
  local sign = game.lua(("return GameMain:GetMod('%s'):Sign()"):format(name))
  assert(sign == name, name .. "'s window is " .. sign .. "'s")
end

-- Who brings nothing but pictures means to replace those of others.
mods.use("Ann", "Tom", "Varnish")
game.new{seed = "valley", size = 96, quiet = true}
for _, name in ipairs{"Ann", "Tom"} do check(name, "Varnish") end
