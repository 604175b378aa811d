-- A temple where lots are drawn. Nothing that a lot brings lasts before it is kept, so one can be put back.
local T = CS.Tolvaran
local Lots = GameMain:NewMod("Lots")
local stories = T.MapStoryMgr

local lots = {
  function(me)
    me:AddMsg("上签：“枯木逢春，行囊自重。”")
    me:DropAwardItem("Item_LingStone", 12)
  end,
  function(me)
    me:AddMsg("中签：“读书百遍，其义自见。”")
    me:AddTreeExp(30)
  end,
  function(me)
    me:AddMsg("中签：“与人方便，自己方便。”")
    stories.TryRecordWait(function() me:AddSchoolScore(1, 3) end)
  end,
  function(me)
    me:AddMsg("下签：“前路有坎，且看脚下。”")
    me:AddDamage("Cut1", "LeftFoot", 0.1)
  end,
}

function Lots:Draw(me, place)
  if me.test then return end
  stories.BeginRecordReroll()
  lots[world:RandomInt(1, #lots + 1)](me)
  me:AddMsg("还没有落定：这支签可以放回去。")
  me.jump = true
  stories.Instance:TriggerStorySelection("Story_Lots_Keep", me.npcObj, place)
end

function Lots:Keep() stories.EndRecordReroll(true) end

function Lots:Return(me)
  stories.EndRecordReroll(false)
  if not me.test then lots[world:RandomInt(1, #lots + 1)](me) end
end
