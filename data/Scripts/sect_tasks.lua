-- Other sects begin to ask things of the player once he has a sect of his own.
local T = CS.Tolvaran
local SectTasks = GameMain:NewMod("SectTasks")

function SectTasks:OnStep()
  if self.open or not T.SchoolMgr.Instance.Created or T.GameMain.Instance.NoEvent then return end
  T.TradeMgr.Instance.SchoolTask.TASK_OPEN = true
  self.open = true
end
