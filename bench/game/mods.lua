-- What 100 mods of 100 definitions each add to the start: ./play --headless bench/game/mods.lua
local T = CS.Tolvaran
local home = T.ModUpload.newFolder("bench"):match("(.*)/Uploads/")

local function start()
  local begin, managers = os.clock(), T.MainManager()
  T.ModsMgr.Instance:Init(true)
  T.GameWatch.Instance.ReloadSettings = true
  managers:ResPreInit(false)
  managers:Destroy()
  return os.clock() - begin
end

start()
local without = start()
for mod = 1, 100 do
  local folder = ("%s/Mods/%d"):format(home, mod)
  os.execute(("mkdir -p '%s/Settings/ThingDef'"):format(folder))
  -- With this tag a mod is on from the start.
  io.open(folder .. "/Info.json", "w"):write(('{"Name": "%d", "GameVersion": 1, "Tags": ["OtherWorld"]}'):format(mod)):close()
  local file = io.open(folder .. "/Settings/ThingDef/items.xml", "w"):write("<ThingDefs><List>")
  for item = 1, 100 do
    file:write(('<ThingDef Name="Item_%d_%d" Parent="ItemBase" Type="Item"><ThingName>%d</ThingName></ThingDef>'):format(mod, item, item))
  end
  file:write("</List></ThingDefs>"):close()
end
print(("figure mods %g"):format(start() - without))
assert(T.ThingMgr.s_AllItemNames:Contains("Item_100_100"))
