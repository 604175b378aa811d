-- A script that is stuck within one instruction, which nothing can end, costs the player no game: it goes on without
-- scripts, can be saved, and has them again when it is loaded.
local mods, player, saves, steps = require "mods", require "player", require "saves", require "steps"
local T = CS.Tolvaran
game.patience(0.5)

local Fill = saves.read(mods.shipped .. "../tests/support/crowded_table.lua")
mods.make("Bell", {["Scripts/bell.lua"] = Fill .. [[
  local Bell, rung = GameMain:NewMod("Bell"), 0
  function Bell:OnStep()
    rung = rung + 1
    if STICKS then fill({})[0.3] = true end
  end
  function Bell:OnSave() return "rung " .. rung end
  function Bell:OnLoad(text) rung = tonumber(text:match("%d+")) end
]]})
mods.make("Clapper", {["Scripts/clapper.lua"] = Fill .. "fill(_G)", ["Scripts/tongue.lua"] = Fill .. "fill(_G)"})

local function scriptsRun() return game.lua("return 1") == 1 end
local function getsStuck()
  game.lua("STICKS = true")
  game.attend()
  steps.await("the script to be stuck", 60, function() return not scriptsRun() end)
  player.waitUntil("the message", function()
    local message = steps.shown("Wnd_Message")
    return message and message.UIInfo.m_text.text:find("Bell/Scripts/bell.lua", 1, true)
  end)
  steps.look("told")
  steps.settle()
  game.attend(false)
  local before = T.World.Instance.TolSecond
  steps.run(5)
  assert(T.World.Instance.TolSecond > before + 3, "the game stands still")
end

mods.use("Bell")
game.new{seed = "valley", size = 96, quiet = true}
game.run(5)
local first = saves.read(game.file(game.save("before"))):match("Bell %d+:(rung %d+)")
getsStuck()
local save = game.save("after")
assert(saves.read(game.file(save)):find(first, 1, true), "what the mod had kept is lost")

-- It comes again in the next game. Whoever switches the mod off has all scripts, and the mod's data wait for it.
game.load(save)
assert(scriptsRun())
getsStuck()
mods.use()
game.load(save)
steps.settle()
game.errors()
game.run(20)
assert(scriptsRun())
game.noErrors()
assert(saves.read(game.file(game.save("without"))):find(first, 1, true))

-- A file that is stuck while it is read is left out alone, also if only the game's next global is.
mods.use("Bell", "Clapper")
game.attend()
game.load(save)
assert(game.lua("return GameMain:GetMod('Bell') ~= nil"))
player.waitUntil("word of the new mod", function() return steps.shown("Wnd_Message") end)
steps.confirm()
game.frames(30)  -- the next one takes no click that was meant for this one
local _, named = steps.told("以下模组的脚本出错，存档中保留它们原有的数据，直到脚本修好：\n{0}"):gsub("Clapper", "")
assert(named == 1, "a mod with two such files is named " .. named .. " times")
