#pragma once
#include "engine/visual/drawable.h"

namespace Tolvaran {

class LingMapData;

// Plays the flow of ling on a copy of a map's ling, away from the game, and shows it as a landscape.
class lingtest : public Engine::Drawable {
  GAME_CLASS(lingtest)
 public:
  static constexpr const char* temp_file = "ling.dat";  // in the player's folder, like the other
  static constexpr const char* rec_file = "lingrec.txt";

  int viewx = -1, viewy = -1;  // the cell that is marked
  bool showvalue = true, showsvalue = false, showtocalc = false, showaura = false;
  bool record = false;  // writes down each flow
  bool AutoRun = false;

  HIDDEN static void Save(LingMapData* data, const Str& filepath = temp_file);
  HIDDEN void Load(const Str& filepath = temp_file);
  void xLoad();
  void Step() { UpdateLQ(CellsPerStep); }
  void UpdateLQ(int Count);
  void UpdateLingUnit(int dkey);

  HIDDEN int Size = 0;
  HIDDEN std::vector<float> values, svalues, lingadd;  // by cell
  HIDDEN int curPoint = -1;                            // the cell that came last; -1 between rounds

  HIDDEN void draw(Engine::DrawQueue& queue) override;

 protected:
  void onFixedStep() override;

 private:
  static constexpr int CellsPerStep = 100;
  float tocalc(int key) const { return values[key] - lingadd[key]; }
  void write(int from, float strength, int to, float there, float flow) const;
  float highest() const;
  void drawLayer(Engine::DrawQueue& queue, const std::vector<float>& layer, Color color) const;
  void drawCross(Engine::DrawQueue& queue) const;
};

}  // namespace Tolvaran
