-- With a charm of the five porters, goods fly to their store, and nobody walks for them.
local colony = require "colony"
local T = CS.Tolvaran
colony.start{seed = "valley", size = 96, quiet = true}
colony.area("Storage", 3, 3)
for _, porter in ipairs(colony.people()) do
  assert(porter:EquipItem(T.ItemRandomMachine.RandomItem("Item_PorterCharm"), T.g_emEquipType._ToolBegin))
end
colony.give("Item_Coal", 30, colony.site(1, 1))
local coal, carried
colony.await(colony.Day, function()
  for _, porter in ipairs(colony.people()) do
    if colony.job(porter) == "JobCarry" then
      carried = true
      assert(not tostring(porter.JobEngine.CurJob:GetCurToil()):find("ToilGoto"), "a porter walks")
    end
  end
  for _, item in pairs(T.ThingMgr.Instance:GetThingList(T.g_emThingType.Item)) do
    if item.def.Name == "Item_Coal" then coal = item end
  end
  return not coal.SpaceThing and "the coal isn't in the store"
end, 0.1)
assert(carried and coal.Count == 30)
