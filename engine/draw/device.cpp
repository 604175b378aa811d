/*
 * Owns the program's single OpenGL context, either behind an SDL window or in memory through EGL,
 * and the frame buffer that pictures go to. All state sits in one record, which open() fills,
 * resize() and drawCoarsely() adapt, and close() resets. Drawing goes straight to the window at
 * full size, or into a texture when there is no window or fewer pixels are wanted; present() then
 * enlarges that texture into the window.
 */
#include "engine/draw/device.h"

#define EGL_NO_X11
#define MESA_EGL_NO_X11_HEADERS
#include <SDL.h>
#undef SDL_VIDEO_DRIVER_X11  // its headers define words such as None
#include <SDL_syswm.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <pthread.h>

namespace Tolvaran::Engine {
namespace {

struct Context {
  DeviceOptions options;
  SDL_Window* window = nullptr;
  SDL_GLContext sdl = nullptr;
  EGLDisplay display = EGL_NO_DISPLAY;
  EGLContext egl = EGL_NO_CONTEXT;
  GLuint frameBuffer = 0, colors = 0;
  bool drawing = false, coarse = false;
  int screenWidth = 1, screenHeight = 1;  // the options hold what is drawn
};
Context now;
// Stands outside the record, because close() resets that and the count must go on growing.
int opened = 0;

// Xlib ends a program whose screen has gone, unless that wants to go on.
void outliveScreen() {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(now.window, &info) || info.subsystem != SDL_SYSWM_X11) return;
  void* display;
  // With the X11 part of SDL's header switched off, the union has no named member for it. The
  // display pointer comes first there, so it is copied from the raw bytes.
  std::memcpy(&display, info.info.dummy, sizeof display);
  void* library = SDL_LoadObject("libX11.so.6");
  if (!library) return;
  auto lose = [](void*) {
    // The window is forgotten before the call, so that a second error does not report the loss
    // again.
    if (std::exchange(now.window, nullptr)) Device::whenLost();
    now.sdl = nullptr;
    return 0;
  };
  using OnLoss = void (*)(int (*)(void* display));
  using AfterLoss = void (*)(void* display, void (*)(void* display, void*), void*);
  if (auto set = OnLoss(SDL_LoadFunction(library, "XSetIOErrorHandler"))) set(lose);
  // Looked up by name, as not every libX11 has it. The empty handler takes the place of the one
  // that would exit.
  if (auto set = AfterLoss(SDL_LoadFunction(library, "XSetIOErrorExitHandler")))
    set(
        display, [](void*, void*) {}, nullptr);
}

// On failure, what was already made stays in the record, and open() clears it away through
// close().
bool openWindow() {
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // the program has its own, which ask nothing
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  SDL_StopTextInput();  // it begins with it, and an input method would take the game's keys
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
  // No depth buffer is needed: what is drawn later covers what was drawn before.
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE;
  if (now.options.fullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
  now.window = SDL_CreateWindow(now.options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                now.options.width, now.options.height, flags);
  if (now.window) now.sdl = SDL_GL_CreateContext(now.window);
  if (!now.sdl) return false;
  outliveScreen();
  SDL_GL_SetSwapInterval(0);  // the frame rate is kept by the frame's own clock
  // The window system may give another size than the one asked for, as with full screen. open()
  // passes this real size on to resize().
  SDL_GL_GetDrawableSize(now.window, &now.options.width, &now.options.height);
  return true;
}

// Needs neither a screen nor a graphics card.
bool openMemory() {
  // This context has no surface and so no default frame buffer, which is why fitPicture() makes
  // one whenever there is no window.
  now.display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
  if (now.display == EGL_NO_DISPLAY || !eglInitialize(now.display, nullptr, nullptr)) return false;
  eglBindAPI(EGL_OPENGL_API);
  const EGLint wanted[] = {
      EGL_CONTEXT_MAJOR_VERSION,           3,       EGL_CONTEXT_MINOR_VERSION, 3, EGL_CONTEXT_OPENGL_PROFILE_MASK,
      EGL_CONTEXT_OPENGL_CORE_PROFILE_BIT, EGL_NONE};
  now.egl = eglCreateContext(now.display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, wanted);
  return now.egl != EGL_NO_CONTEXT && eglMakeCurrent(now.display, EGL_NO_SURFACE, EGL_NO_SURFACE, now.egl);
}

void makeFrameBuffer() {
  glGenFramebuffers(1, &now.frameBuffer);
  glGenTextures(1, &now.colors);
  glBindTexture(GL_TEXTURE_2D, now.colors);
  // The same order of colours as a window's: the software renderer has a faster way for it.
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, now.options.width, now.options.height, 0, GL_BGRA, GL_UNSIGNED_BYTE, nullptr);
  // The default filter expects smaller levels, and without them the texture would count as
  // incomplete.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glBindFramebuffer(GL_FRAMEBUFFER, now.frameBuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, now.colors, 0);
}

// Two thirds of the height, counted from 1080 at most and not below 480 unless the screen itself
// is lower: 2160 and 1080 both give 720, 600 gives 480, and 400 stays 400.
int coarseHeight(int height) {
  constexpr int UsualScreen = 1080, Least = 480;
  return std::clamp(std::min(height, UsualScreen) * 2 / 3, std::min(Least, height), height);
}

// Keeps the screen's proportions: 2560 by 1440 drawn coarsely becomes 1280 by 720. The frame
// buffer is thrown away and made anew on each call, so its name must not be kept by others.
void fitPicture() {
  int height = now.coarse ? coarseHeight(now.screenHeight) : now.screenHeight;
  now.options.width = std::max(now.screenWidth * height / now.screenHeight, 1);
  now.options.height = height;
  if (now.frameBuffer) {
    glDeleteTextures(1, &now.colors);
    glDeleteFramebuffers(1, &now.frameBuffer);
    now.frameBuffer = now.colors = 0;
  }
  if (now.drawing && (!now.window || height < now.screenHeight)) makeFrameBuffer();
}

void enlargePicture() {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, now.frameBuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  // A scissor left over from drawing would also cut the copy.
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, now.options.width, now.options.height, 0, 0, now.screenWidth, now.screenHeight,
                    GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

}  // namespace

bool Device::open(const DeviceOptions& options) {
  // Opening again first gives up the old context, with everything that belonged to it.
  close();
  now.options = options;
  now.screenWidth = options.width, now.screenHeight = options.height;
  if (options.screen == Screen::None) return true;
  now.drawing = options.screen == Screen::Window ? openWindow() : openMemory();
  if (!now.drawing) {
    close();
    return false;
  }
  // A process that splits off leaves the drawing to this one.
  [[maybe_unused]] static const int known = pthread_atfork(nullptr, nullptr, [] {
    now.drawing = false;
    now.frameBuffer = 0;
  });
  opened++;
  resize(now.options.width, now.options.height);
  return true;
}

// Contexts go before the window and the display they belong to. The reset at the end makes a
// second call do nothing.
void Device::close() {
  if (now.sdl) SDL_GL_DeleteContext(now.sdl);
  if (now.window) SDL_DestroyWindow(now.window);
  if (now.egl != EGL_NO_CONTEXT) {
    eglMakeCurrent(now.display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(now.display, now.egl);
  }
  if (now.display != EGL_NO_DISPLAY) eglTerminate(now.display);
  now = {};
}

bool Device::drawing() { return now.drawing; }
SDL_Window* Device::window() { return now.window; }
int Device::width() { return now.options.width; }
int Device::height() { return now.options.height; }
unsigned Device::frameBuffer() { return now.frameBuffer; }
// The first opened context gives 1, the next 2. Zero means that nothing is drawn, so it never
// matches a real context.
int Device::generation() { return now.drawing ? opened : 0; }

void Device::resize(int width, int height) {
  now.screenWidth = std::max(width, 1);
  now.screenHeight = std::max(height, 1);
  fitPicture();
}

void Device::drawCoarsely(bool coarse) {
  if (std::exchange(now.coarse, coarse) != coarse) fitPicture();
}

void Device::present() {
  if (now.window && now.frameBuffer) enlargePicture();
  // A swap shows the window's picture; in memory there is nothing to swap, so this waits until the
  // drawing is done.
  if (now.window)
    SDL_GL_SwapWindow(now.window);
  else if (now.drawing)
    glFinish();
}

// Has the size of what is drawn, which is smaller than the screen when drawing coarsely. Without a
// context it is plain black. Rows come from the bottom up, as the PNG functions expect them.
Image Device::capture() {
  Image image(width(), height(), {0, 0, 0, 255});
  if (!now.drawing) return image;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, now.frameBuffer);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
  // Blending leaves all sorts of alpha behind, which would make holes in a saved picture.
  for (Color32& p : image.pixels) p.a = 255;
  return image;
}

}  // namespace Tolvaran::Engine
