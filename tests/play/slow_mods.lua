-- Whatever the game asks the scripts of a slow mod, it adds up: the mod rests, and the game goes on, saves and loads. The
-- scripts of another mod have all their turns meanwhile.
local mods, saves = require "mods", require "saves"
local T = CS.Tolvaran
local OfModules = {"OnBeforeInit", "OnInit", "OnAfterLoad", "OnStep", "OnSave", "OnLoad", "OnSyncSave", "OnSyncLoad", "OnLeave"}
local OfThings = {"Init", "AfterLoad", "GetSaveData", "LoadData"}

local Long = 20000000  -- rounds
local function make(mod, count, rounds)
  local script = {([[
    calls, year, rounds%s = calls or {}, 1, %d
    local function act(hook, name, it, text)
      calls["%s " .. hook] = (calls["%s " .. hook] or 0) + 1
      for _ = 1, rounds%s do end
      if hook:find "Load" and type(text) == "string" then it.text = text end
      return hook:find "Sa" and (it.text or name .. " in year " .. year) or nil
    end]]):format(mod, rounds, mod, mod, mod)}
  local items = {}
  for i = 1, count do  -- each function has a line of its own, or the game would end all of them as one
    script[#script + 1] = ("local module = GameMain:NewMod('%s%d')"):format(mod, i)
    script[#script + 1] = ("local class = GameMain:GetMod('ThingHelper'):Class('%s%d')"):format(mod, i)
    for owner, hooks in pairs{module = OfModules, class = OfThings} do
      for _, hook in ipairs(hooks) do
        script[#script + 1] = ("function %s:%s(text) return act('%s', '%s%d', self, text) end"):format(owner, hook, hook, mod, i)
      end
    end
    items[i] = ([[<ThingDef Name="Item_%s%d" Parent="ItemBase" Type="Item"><ThingName>%s</ThingName>
      <ClassName>%s%d</ClassName><MaxStack>1</MaxStack><Item Kind="Material" Lable="Other"/></ThingDef>]]):format(mod, i, mod, mod, i)
  end
  mods.make(mod, {["Scripts/it.lua"] = table.concat(script, "\n"),
                  ["Settings/ThingDef/it.xml"] = "<ThingDefs><List>" .. table.concat(items) .. "</List></ThingDefs>"})
end
make("Slow", 40, 0)
make("Sound", 2, 0)
mods.use("Slow", "Sound")

game.new{seed = "valley", size = 96, quiet = true}
game.run(2)
local map = T.World.Instance.map
local key = map.Things:GetPlayerActiveNpcs()[0].Key
for mod, count in pairs{Slow = 40, Sound = 2} do
  for i = 1, count do map:DropItems("Item_" .. mod .. i, nil, 1, key) end
end
game.run(1)
game.save("before")
game.noErrors()

local function calls(what) return game.lua(("return calls['%s'] or 0"):format(what)) end
local function check(hooks)
  for _, hook in ipairs(hooks) do
    local slow, sound = calls("Slow " .. hook), calls("Sound " .. hook)
    assert(sound >= 2, hook .. " of a sound mod has come " .. sound .. " times")
    assert(slow < 40, hook .. " of a slow mod has come " .. slow .. " times")
  end
end
game.secondsOfMod(0.2)
game.lua("calls, year, roundsSlow = {}, 2, " .. Long)
local save = game.save("slow")
check{"OnSave", "GetSaveData"}
local text = saves.read(game.file(save))
for i = 1, 2 do
  local _, count = text:gsub("Sound" .. i .. " in year 2", "")
  assert(count == 2, "the save holds older data of a sound mod")
end
assert(text:find("Slow40 in year 1", 1, true), "what a slow mod gave before is lost")
assert(game.errors():find("Slow/Scripts/it.lua:%d+: the scripts keep the game waiting"), "nobody tells which mod is slow")

make("Slow", 40, Long)
mods.use("Slow", "Sound")
game.load(save)
check{"OnBeforeInit", "OnInit", "OnAfterLoad", "OnLoad", "Init", "AfterLoad", "LoadData"}
T.LuaMgr.Instance:GetModSyncSaveData()
check{"OnSyncSave"}

-- The game has caught up, and is played on without the slow mod.
game.lua "roundsSlow = 0"
game.secondsOfMod(30)
game.run(5)
make("Slow", 40, 0)
mods.goOnWith("Sound")
game.run(1)
assert(calls "Sound LoadData" == 2)
