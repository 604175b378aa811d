-- Mods that a test makes: local mods = require "mods"
local mods = {}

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

-- Only this mod is on, or none. Games that begin now read it.
function mods.use(name)
  local all = CS.Tolvaran.ModsMgr.Instance
  all:Init(true)
  for _, mod in pairs(all.AllMods) do mod.Enable = mod.Name == name end
  all:SaveWorkShopInfos()
  all:Init(true)
end

return mods
