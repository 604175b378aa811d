-- Mods that a test makes: local mods = require "mods"
local mods = {shipped = debug.getinfo(1, "S").source:match("@(.*/)") .. "../../../data/"}  -- the game's own files

-- A file of the game's own Settings
function mods.read(file) return require "saves".read(mods.shipped .. "Settings/" .. file) end

-- Files are given by their path in the mod's folder. The answer is that folder.
function mods.make(name, files)
  local folder = game.folder .. "/Mods/" .. name
  files["Info.json"] = files["Info.json"] or ('{"Name": "%s", "GameVersion": 1}'):format(name)
  for file, text in pairs(files) do
    local path = folder .. "/" .. file
    assert(os.execute(("mkdir -p '%s'"):format(path:match("(.*)/"))))
    assert(io.open(path, "wb")):write(text):close()
  end
  return folder
end

-- A mod that is on alone, with one race after whatever parent.
function mods.race(mod, name, parent)
  mods.make(mod, {["Settings/Npc/Race/it.xml"] = ([[<RaceDefs><List>
    <RaceDef Name="%s" Parent="%s"/>
  </List></RaceDefs>]]):format(name, parent)})
  mods.use(mod)
end

-- Only these mods are on. Games that begin now read them.
function mods.use(...)
  local all, isUsed = CS.Tolvaran.ModsMgr.Instance, {}
  for _, name in ipairs{...} do isUsed[name] = true end
  all:Init(true)
  for _, mod in pairs(all.AllMods) do mod.Enable = isUsed[mod.Name] == true end
  all:SaveWorkShopInfos()
  all:Init(true)
  CS.Tolvaran.GameWatch.Instance.ReloadSettings = true
end

-- Another evening of the same game, with only these mods.
function mods.goOnWith(...)
  local save = game.save("evening")
  mods.use(...)
  game.load(save)
end

-- This mod is on alone, and goes on with new files: what is saved before has it as it was.
function mods.update(name, files)
  local save = game.save("update")
  mods.make(name, files)
  mods.use(name)
  game.load(save)
end

-- This hook of a script never ends, until the game leaves the frame: here after two seconds in place of a minute.
function mods.hang(hook, play)
  game.errors()
  game.longestFrame(2)
  game.lua(hook .. " = function() while true do end end")  -- ended after ten seconds
  play()
  game.longestFrame(60)
  assert(game.errors():find("frame: the game has failed", 1, true), "the frame went on to its end")
end

return mods
