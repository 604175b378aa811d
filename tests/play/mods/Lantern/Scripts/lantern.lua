GameMain:NewMod("Lantern").OnInit = function(self) self.lit = true end
