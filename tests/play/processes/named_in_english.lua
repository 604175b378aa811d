-- An English sect, which named_in_chinese.lua goes on with
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96}
local things, map, key = T.ThingMgr.Instance, colony.map(), colony.people()[1].Key
assert(things:AddBuildingThing(key + 2, "Workbench", map, "Item_WoodBlock"):GetName() == "Wooden workbench")
things:AddBuildingThing(key - 3, "Workbench", map, "Item_WoodBlock"):SetName("Old Faithful")
things:AddSysEsotericaItem(key, "Book_Fields", map)
colony.people()[1]:SetName("")  -- a script takes a nickname away
game.save("english")
