-- What people do is seen: each work has its movement, a load is carried; the camera travels; a dome outlasts a save, and
-- so does the sight of somebody who has fallen.
local village = require "village"
game.new{seed = "valley", size = 96}
game.run(1)
local T = CS.Tolvaran
local at = village(10)
local people = T.World.Instance.map.Things:GetPlayerActiveNpcs()

local seen = {}
for _ = 1, 90 do
  game.run(0.5)
  for i = 0, people.Count - 1 do
    local view = people[i].view
    if view then
      seen[view.RealAni] = true
      if people[i].ItemInHand and people[i].CurAni == "Run" then assert(view.RealAni:find("banxiangzi"), view.RealAni) end
    end
  end
end
assert(seen.banxiangzi1 or seen.banxiangzi2, "nobody carries anything")
assert(seen.Run, "nobody goes with empty hands")

-- A script holds the label of a spear that is picked up and put down again: it has one name all the same.
local map, spear = T.World.Instance.map, T.ItemRandomMachine.RandomItem("Item_Spear")
T.MapCamera.Instance:ForceSetOSize(4)
T.MapCamera.Instance:LookKey(at(0, 0))
spear = map:DropItem(spear, at(0, 0))
game.watch(1)
local former = spear.View.hud
assert(former.IsShowing, "the spear has no name")
spear:PickUp()
spear = map:DropItem(spear, at(0, 0))
game.watch(1)
assert(spear.View.hud.IsShowing and not former.IsShowing, "two names stand over each other")

local puppet = T.ThingMgr.Instance:AddPuppet(3, at(2, -2))
puppet:PlayAnimation("Idle", false)
assert(puppet.view.RealAni == "ksxxIdle", "a puppet is shown as a beast: " .. puppet.view.RealAni)

local rider = require("cultivators").disciple(0, "Gong_1_Shui")
rider:EquipItem(T.ItemRandomMachine.RandomItem("Item_PaperHorse"))
local function rides()
  game.watch(1)
  rider:PlayAnimation("Idle", false)
  return rider.view.RealAni:find("[Rr]ide")
end
assert(rides(), "nobody mounts")
rider.Equip:UnEquipItem(T.g_emEquipType.Horse, true)
assert(not rides(), "he rides without a mount")

-- A script that errs in the folder of the ground's pictures leaves no white map.
local picture, folder = T.Stage.Get().MapPicture, game.folder .. "/FromScripts"
assert(os.execute(("mkdir -p '%s'"):format(folder)))
local function ground()
  picture:SaveGround(folder)
  return require("saves").read(folder .. "/color.png")
end
local painted = ground()
for _, name in ipairs{"", "nowhere"} do
  game.lua(("CS.Tolvaran.Stage.Get().MapPicture:LoadGround('%s')"):format(name))
  assert(ground() == painted, "the map is white")
end
assert(game.errors():find("nowhere", 1, true), "nobody hears why")

local camera, arrived = T.MapCamera.Instance, false
camera:PlayTable(1, {{at(10, 0), 6}, {at(-8, 4), 99}}, function() arrived = true end)
game.run(8)
local goal = T.GridMgr.Inst:Grid2Pos(at(-8, 4))
assert(arrived and math.abs(camera.Pos.x - goal.x) < 0.01 and camera.OSize == 20, "the camera doesn't arrive")

-- A script's share of nothing leads the view nowhere, and doesn't keep it.
game.lua"camera = CS.Tolvaran.MapCamera.Instance camera:MoveCamera(camera.Pos, 0/0, 0/0, 0/0, 0/0) camera:SetOSize(1/0)"
game.frames(2)
assert(camera.Pos.x > 0 and camera.OSize == 20, "the map stays black")
camera:LockOSize(9)
local widest = 0
arrived = false
camera:PlayTable(1, {{at(-8, 4), 15}}, function() arrived = true end)
for _ = 1, 600 do
  if arrived then break end
  game.frames(1)
  widest = math.max(widest, camera.OSize)
end
assert(arrived and widest > 12, "a journey doesn't zoom while the size is locked: " .. widest)
assert(camera.OSize == 9, "the locked size is lost")
camera:UnLockOSize()
camera:LockOSize(30)
camera:GlideTo(goal)
game.frames(60)
assert(camera.OSize == 30, "a jump zooms while the size is locked")
camera:UnLockOSize()

arrived = false
camera:PlayTable(1, {{at(20, 0), 6}, {at(-20, 0), 6}}, function() arrived = true end)
game.frames(3)
for _, place in ipairs{at(40, 0), at(-7, 4)} do camera:GlideTo(T.GridMgr.Inst:Grid2Pos(place)) end
game.frames(60)
goal = T.GridMgr.Inst:Grid2Pos(at(-7, 4))
assert(math.abs(camera.Pos.x - goal.x) < 0.01, "the last wish doesn't count")
assert(arrived, "nobody is told that a journey is over")

camera:ChangeCameraEffect(4)
game.watch(2)
camera:ChangeCameraEffect(0)

local domes = T.SineVFXMgr.Instance
for x = 0, 2, 2 do
  local covered = T.AreaMgr.Instance:CreateArea("Storage", at(x, -8))
  domes:AddSineVFX("Effect/dwy/Zhen/zhenshield/Sfx_ZhengFa", 1 - x / 4, "Area", tostring(covered.ID))
end
domes:RemoveSineVFX("Area", domes.infos[1].fromKey)
local fallen = T.World.Instance.map.Things:GetPlayerActiveNpcs()[0]
fallen:AddHealthState(T.g_emNpcHealthState.Downed)
local id, lying = fallen.ID, fallen.view.RealAni
game.load(game.save("dome"))
game.frames(1)
assert(T.ThingMgr.Instance:FindThingByID(id).view.RealAni == lying, "who has fallen stands up in a loaded game")
local looks = pcall(function() camera:LookKey(at(0, 0)) end) or pcall(function() return camera.Pos end)
assert(not looks, "the camera of the game before still looks somewhere")
game.run(1)
local kept = T.SineVFXMgr.Instance.infos
assert(kept.Count == 1 and kept[0].r == 1 and kept[0].vfxCtrl, "the dome is lost")

-- A loaded game lets the pictures and windows of the one before go.
local save = game.save("again")
game.load(save)
game.run(1)
local objects = game.objects()
for _ = 1, 6 do
  game.lua [[
    GameMain:GetMod("SimpleWindow"):Class("Note")
    for _ = 1, 5 do CS.Tolvaran.Wnd_Simple.CreateWindow("Note").window:Show() end]]
  game.load(save)
  game.run(1)
end
-- Some 70 come and go, on a busy machine twice as many. If each load left them, there would be 420.
assert(game.objects() < objects + 300, game.objects() - objects .. " objects stay")

-- Fighters are seen beside each other, and change sides when one has gone past the other.
local fighters, spot = T.World.Instance.map.Things:GetPlayerActiveNpcs(), T.GridMgr.Inst:Grid2Pos(at(0, 0))
for way = 10, -20, -1 do
  for i = 0, 1 do
    local npc = fighters[i]
    npc.LockMove, npc.FightBody.IsFighting = 1, true
    npc:SetPostion(T.Vector3(spot.x + i * way / 10, spot.y, 0))
    npc:PlayAnimation("Idle", false)
  end
  game.run(0.05)
  game.watch(1)
end
assert(fighters[1].view.Pos.x < fighters[0].view.Pos.x, "they are seen on each other's sides")
