/*
 * Makes pictures by moving the camera over the map and joining screen captures into one image,
 * which is saved as a JPEG. A button's request goes through run, which admits one photo at a time
 * and hides the window meanwhile. DoTakePhoto and DoTakeFullPhoto then choose the rectangle and
 * the zoom, photograph captures it piece by piece, and OnTakePhoto writes the file and tells the
 * player where it is. A PhotoSession holds the game still during the captures and restores the
 * camera when it goes out of scope.
 */
#include "ui/windows/hud/wnd_camera.h"

#include <filesystem>

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/files/script_reach.h"
#include "core/files/there.h"
#include "core/files/write_fence.h"
#include "core/log/log.h"
#include "core/state/raised.h"
#include "core/text/date.h"
#include "core/text/format.h"
#include "core/time/machine.h"
#include "engine/app/time.h"
#include "engine/draw/device.h"
#include "game/define/game_define.h"
#include "map/map.h"
#include "map/running.h"
#include "online/account/bs_client.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_ComboBox.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt3.h"
#include "ui/framework/system_pause.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/prompt.h"
#include "uikit/root.h"
#include "uikit/snapshot.h"
#include "view/map/map_camera.h"
#include "view/texture_files.h"

namespace Tolvaran {

using Engine::Image;

namespace {

void showInterface(bool shown) {
  Root::instance()->set_visible(shown);
  Root::instance()->set_touchable(shown);
}

// While one lives, the game stands still without its interface, and the camera may look anywhere.
class PhotoSession {
 public:
  explicit PhotoSession(float size) {
    SystemPause::hold();
    Engine::Time::setScale(0);  // else rain and smoke move on from tile to tile
    if (TeachExMgr::Instance) TeachExMgr::Instance->LockInput();
    showInterface(false);
    camera->NoFix = camera->IsFreeze = true;
    camera->ForceLOD = 0;
    camera->ForceSetOSize(size);
  }

  Engine::Handle<MapCamera> camera = MapCamera::Instance;  // a game may end meanwhile

 private:
  // These initialisers run before the constructor's body, so they record the camera as it was
  // before the body changes it. They read camera, which therefore has to stay declared above them.
  // Taking lockthing away keeps the camera from following someone between tiles.
  Vec3 oldPlace_ = camera->get_Pos();
  float oldSize_ = camera->get_OSize();
  Ref<Thing> followed_ = std::exchange(camera->lockthing, nullptr);
  // Declared last so that it is destroyed first, while the values it puts back still exist. It
  // also runs when an exception ends the photo.
  AtEnd<> end_{[this] {
    if (camera) {
      camera->NoFix = camera->IsFreeze = false;
      camera->ForceLOD = -1;
      camera->ForceSetOSize(oldSize_);
      camera->LookPos(oldPlace_);
      camera->lockthing = followed_;
    }
    showInterface(true);
    if (TeachExMgr::Instance) TeachExMgr::Instance->UnLockInput();
    Engine::Time::setScale(1);
    SystemPause::release();
  }};
};

// A rectangle of the map, put together from screens that each show `size` cells above and below their middle.
Task<Image> photograph(Vec2 middle, Vec2 cells, float size) {
  constexpr int FramesToSettle = 3;
  const PhotoSession session(size);
  auto& camera = session.camera;

  co_await EndOfFrame();
  // This first capture only gives the tile's measures. A tile 1080 pixels high with size 4.5 shows
  // 9 cells, so a cell has 120 pixels, and 32 by 18 cells make a picture of 3840 by 2160, or four
  // tiles of 1920 by 1080.
  Image tile = Engine::Device::capture();
  float pixels = float(tile.height) / (2 * size);  // of a cell
  Image picture(int(std::round(cells.x * pixels)), int(std::round(cells.y * pixels)));
  for (int low = 0; low < picture.height; low += tile.height)
    for (int left = 0; left < picture.width && camera; left += tile.width) {
      // The tile's middle in cells: the rectangle's lower left corner plus the pixels up to the
      // tile's centre. With the numbers above and the middle at (50, 50), the corner is (34, 41),
      // and the lower right tile is centred at (58, 45.5).
      Vec2 at =
          middle - cells / 2 + Vec2{float(left) + float(tile.width) / 2, float(low) + float(tile.height) / 2} / pixels;
      camera->LookPos(Vec3(at));
      for (int i = 0; i < FramesToSettle; ++i) co_await NextFrame();
      co_await EndOfFrame();
      tile = Engine::Device::capture();
      // Tiles in the last row and column may stick out of the picture, so only the part inside is
      // copied: of a picture 4000 pixels wide, the third tile of 1920 fills 160.
      for (int y = 0; y < std::min(tile.height, picture.height - low); ++y)
        std::copy_n(&tile.at(0, y), std::min(tile.width, picture.width - left), &picture.at(left, low + y));
    }
  co_return picture;
}

// Lays the picture of the interface over that of the map. Both begin in the lower left corner.
void layOver(Image& picture, const Image& interface) {
  for (int y = 0; y < std::min(picture.height, interface.height); ++y)
    for (int x = 0; x < std::min(picture.width, interface.width); ++x) {
      const Color32 above = interface.at(x, y);  // multiplied by its alpha
      // The colour above already contains its alpha, so only the one below is scaled: 128 with
      // alpha 128 over 200 gives 128 + 99 = 227. The limit keeps a sum above 255 from wrapping
      // round to dark.
      auto over = [&](uint8_t a, uint8_t b) { return uint8_t(std::min(a + b * (255 - above.a) / 255, 255)); };
      Color32& p = picture.at(x, y);
      p = {over(above.r, p.r), over(above.g, p.g), over(above.b, p.b)};
    }
}

constexpr const char* Sizes[] = {"1×", "2×", "3×"};

float screenShape() { return Root::instance()->get_width() / Root::instance()->get_height(); }

}  // namespace

void Wnd_Camera::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->m_frame->closeButton());
  set_dragArea(UIInfo->m_frame->getChild("dragArea"));
  auto filters = List<Str>::make();
  for (auto& effect : GameDefine::CameraEffect) filters.Add(TFMgr::Get(effect[0]));
  UIInfo->filters()->set_items(filters);
  UIInfo->filters()->onChanged().add([this] {
    if (MapCamera::Instance) MapCamera::Instance->ChangeCameraEffect(UIInfo->filters()->get_selectedIndex());
  });
  UIInfo->sizes()->set_items(List<Str>(std::begin(Sizes), std::end(Sizes)));
  UIInfo->sizes()->set_selectedIndex(0);
  UIInfo->bareBox()->set_selected(true);
  UIInfo->photoButton()->onClick().add([this] { TakePhoto(); });
  UIInfo->wholeMapButton()->onClick().add([this] { TakeAllPhoto(); });
  CenterOn(Root::instance());
}

void Wnd_Camera::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  // Noted anew at each showing, because isAllowed later asks who opened the window, not who
  // presses the button.
  isPlayersChoice_ = !ScriptActs::now();
  UIInfo->filters()->set_selectedIndex(0);
  Wnd_GameMain::AddTopTipWin(this);  // other windows can be photographed
}

void Wnd_Camera::OnHide() {
  SingletonWindowEx::OnHide();
  Wnd_GameMain::RemoveTopTipWin(this);
  UIInfo->filters()->set_selectedIndex(0);
  if (MapCamera::Instance) MapCamera::Instance->ChangeCameraEffect(0);
}

void Wnd_Camera::run(Task<> photo) {
  if (takes_) return;  // scripts could begin a thousand, each as large as the map
  if (Root::instance()->brokenOut && ScriptActs::now()) return;  // a photo hides what the player needs
  const ScriptActs whose = inItsName();
  // The window and the photo are parameters, not captures: a coroutine keeps its parameters, while
  // the captures would die with this temporary lambda at the first wait. The Ref keeps the window
  // alive until the photo is done.
  GameWatch::Instance()->StartMonoCoroutine([](Ref<Wnd_Camera> window, Task<> photo) -> Task<> {
    const Raised taking(window->takes_);
    window->set_visible(false);
    try {
      co_await std::move(photo);
    } catch (const std::exception& e) { KLog::Err("{0}", e.what()); }
    window->set_visible(true);
  }(this, std::move(photo)));
}

bool Wnd_Camera::isAllowed() {
  auto window = shown();
  return !Root::instance()->brokenOut || (window && window->isPlayersChoice_);
}

void Wnd_Camera::TakePhoto() {
  run(DoTakePhoto(UIInfo->sizes()->get_selectedIndex(), UIInfo->bareBox()->get_selected()));
}

void Wnd_Camera::TakeAllPhoto() {
  if (!isAllowed()) return;
  Prompt::confirm(TFMgr::Get("生成全景图片需要一定的时间，请不要移动鼠标并耐心等待直到提示完成。"),
                  [this] { run(DoTakeFullPhoto(UIInfo->sizes()->get_selectedIndex())); });
}

Task<> Wnd_Camera::DoTakePhoto(int level, bool hideUI) {
  co_await NextFrame();
  co_await EndOfFrame();
  // Asked after the waiting, since the player may have broken out to his menu in those frames.
  if (!isAllowed()) co_return;
  level = std::clamp(level, 0, int(std::size(Sizes)) - 1);  // each takes more memory than the last
  if (!MapCamera::Instance || (level == 0 && !hideUI)) {
    OnTakePhoto(Engine::Device::capture());
    co_return;
  }
  std::optional<Image> interface;
  // Must come before photograph, which hides the interface. The unit grows with the level so that
  // the snapshot's pixels fit the enlarged picture.
  if (!hideUI) interface = UI::snapshot(*Root::instance(), Root::instance()->get_unit() * float(level + 1));
  float size = MapCamera::Instance->get_OSize();
  Vec2 cells{2 * size * screenShape(), 2 * size};
  Image picture = co_await photograph(MapCamera::Instance->get_Pos().xy(), cells, size / float(level + 1));
  if (interface) layOver(picture, *interface);
  OnTakePhoto(picture);
}

Task<> Wnd_Camera::DoTakeFullPhoto(int level) {
  if (!isAllowed()) co_return;
  float side = float(currentMap()->Size);
  constexpr int Largest = 16384;  // pixels across; more would take gigabytes
  const int most = std::max(Largest / std::max(Engine::Device::width(), 1), 1);
  // The number of tiles side by side. A map of 128 at level 2 wants 2 * 3 = 6; a screen 1920 wide
  // allows 8, so it stays 6, while one 3840 wide allows only 4.
  int across = std::min(std::clamp(currentMap()->Size / 64, 1, 2) * (level + 1), most);
  // Whole coordinates are the middles of cells, so a map of 128 reaches from -0.5 to 127.5 and its
  // middle is 63.5.
  Vec2 cells{side, side}, middle = cells / 2 - Vec2{0.5f, 0.5f};
  OnTakePhoto(co_await photograph(middle, cells, side / float(across) / screenShape() / 2));
}

Str Wnd_Camera::GetFileName() {
  std::string time = formatDate(Machine::now(), "yyyy-MM-dd HH_mm_ss");
  std::string save = std::filesystem::path(GameWatch::Instance()->LoadFile.str()).filename().string();
  return save.empty() ? time : save + " " + time;
}

void Wnd_Camera::OnTakePhoto(const Image& picture) {
  // A bare name for the message below, in case finding the folder already fails.
  std::string file = GetFileName().str() + ".jpg";
  bool saved = !picture.empty();
  try {
    const bool ofScript = ScriptActs::caused();  // the player's own pictures are for him to take
    const std::string folder = ofScript ? GFileUtil::LocateFile("ScreenShot") : BSClient::GetDCIMPath();
    const std::string name = folder + "/" + GetFileName().str();
    file = name + ".jpg";
    // Names are exact to the second, so a second picture within it gets " 2" appended instead of
    // replacing the first.
    for (int more = 2; isThere(file); ++more) file = name + " " + std::to_string(more) + ".jpg";
    // Lives to the end of the try block, so it covers making the folder as well as writing the
    // file.
    std::optional<FreeWriting> intoThePlayersPictures;
    if (!ofScript) intoThePlayersPictures.emplace();
    makeFolders(folder);
    if (saved) TextureFiles::saveJpeg(picture, file);
  } catch (const std::exception& e) {
    KLog::Err("{0}", e.what());
    saved = false;
  }
  if (saved) LastFile = file;
  Prompt::tell(formatText(saved ? TFMgr::Get("截图已保存到相册：\n({0})") : TFMgr::Get("截图无法保存：\n({0})"), file));
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_camera.inc"
