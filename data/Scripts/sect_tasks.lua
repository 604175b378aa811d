-- Other sects begin to ask things of the player once he has a sect of his own.
local T = CS.Tolvaran
local SectTasks = GameMain:NewMod("SectTasks")

local AsksForHelp = 103  -- a message
local known = 0          -- offers, when they were counted last

local function offers() return T.TradeMgr.Instance.SchoolTask.SchoolWaitAccept or {Count = 0} end

-- The others come many at once, and the sects announce them.
local function tellOfUrgentOffers()
  local waiting = offers()
  for i = known, waiting.Count - 1 do
    local task = T.TradeMgr.Instance:GetTaskDef(waiting[i].TaskName)
    if task and task.Force > 0 and task.AddWaitNotify < 1 then
      local sect = T.SchoolGlobleMgr.Instance:GetSchoolName(waiting[i].FromSchool)
      T.MessageMgr.Instance:AddMessage(AsksForHelp, nil, sect .. " · " .. task.DisplayName)
    end
  end
  known = waiting.Count
end

function SectTasks:OnStep()
  if not self.open then
    if not T.SchoolMgr.Instance.Created or T.GameMain.Instance.NoEvent then return end
    T.TradeMgr.Instance.SchoolTask.TASK_OPEN = true
    self.open = true
    known = offers().Count
  end
  tellOfUrgentOffers()
end
