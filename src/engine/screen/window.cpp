#include "engine/core/log.h"
#include "engine/screen/screen.h"
#include <SDL2/SDL.h>
#include <algorithm>
#include <optional>

namespace {

struct KeyName {
    SDL_Keycode code;
    Key key;
};
constexpr KeyName Keys[] = {
    {SDLK_ESCAPE, Key::Back},
    {SDLK_AC_BACK, Key::Back},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_SPACE, Key::Space},
    {SDLK_TAB, Key::Tab},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
};

struct WindowCloser {
    void operator()(SDL_Window *window) const
    {
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};
using WindowHandle = std::unique_ptr<SDL_Window, WindowCloser>;

class WindowScreen final : public Screen {
public:
    explicit WindowScreen(WindowHandle window) : window_(std::move(window)) { fitPicture(); }

    double nextFrame() override;
    void show() override;
    void typeInto(const Rect *area) override;
    void setFullScreen(bool full) override
    {
        SDL_SetWindowFullscreen(window_.get(), full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    }

protected:
    void readInput() override;

private:
    using Kind = InputEvent::Kind;

    void fitPicture();
    void read(const SDL_Event &event);
    void readKey(const SDL_KeyboardEvent &event);
    void readFinger(const SDL_TouchFingerEvent &event);
    void readWindow(const SDL_WindowEvent &event);
    void pointMouse(Kind kind, int x, int y, Vec2 wheel = {});

    WindowHandle window_;
    std::vector<std::optional<SDL_FingerID>> fingers_; // by pointer
    uint64_t lastFrame_ = 0;
    bool exposed_ = true; // the display has lost what was shown
    bool minimized_ = false;
};

void WindowScreen::fitPicture()
{
    int width = 0, height = 0;
    SDL_GetWindowSizeInPixels(window_.get(), &width, &height);
    if (width != picture().width() || height != picture().height())
        resize(width, height);
    exposed_ = true;
}

double WindowScreen::nextFrame()
{
    // Nobody sees a minimised window: it goes on slowly, for what runs by the clock.
    const double due = minimized_ ? 0.25 : 1.0 / 60;
    const double second = double(SDL_GetPerformanceFrequency());
    const auto passed = [&] { return double(SDL_GetPerformanceCounter() - lastFrame_) / second; };
    if (lastFrame_ == 0)
        lastFrame_ = SDL_GetPerformanceCounter() - uint64_t(due * second);
    if (passed() < due)
        SDL_Delay(uint32_t((due - passed()) * 1000 + 0.5));
    const double seconds = passed();
    lastFrame_ = SDL_GetPerformanceCounter();
    return seconds;
}

void WindowScreen::show()
{
    const bool changed = painter().finish();
    if (!changed && !exposed_)
        return;
    SDL_Surface *surface = SDL_GetWindowSurface(window_.get());
    if (!surface || surface->w != picture().width() || surface->h != picture().height())
        return; // between two sizes; the next frame has the new one
    const PixelBox all{0, 0, surface->w, surface->h};
    const PixelBox part = exposed_ ? all : painter().changed();
    exposed_ = false;
    const int size = int(surface->format->BytesPerPixel), pitch = picture().width() * 4;
    auto *to = static_cast<uint8_t *>(surface->pixels) + part.top * surface->pitch + part.left * size;
    SDL_ConvertPixels(part.right - part.left, part.bottom - part.top, SDL_PIXELFORMAT_RGB888,
                      picture().row(part.top) + part.left, pitch, surface->format->format, to,
                      surface->pitch);
    const SDL_Rect area{part.left, part.top, part.right - part.left, part.bottom - part.top};
    SDL_UpdateWindowSurfaceRects(window_.get(), &area, 1);
}

void WindowScreen::typeInto(const Rect *area)
{
    if (!area)
        return SDL_StopTextInput();
    int width = 0, height = 0;
    SDL_GetWindowSize(window_.get(), &width, &height);
    const float scale = float(width) / size().x;
    const SDL_Rect place{int(area->x * scale), int((size().y - area->top()) * scale), int(area->w * scale),
                         int(area->h * scale)};
    SDL_SetTextInputRect(&place); // the choice of Chinese characters opens beside it
    SDL_StartTextInput();
}

void WindowScreen::readInput()
{
    SDL_Event event;
    while (SDL_PollEvent(&event))
        read(event);
}

void WindowScreen::read(const SDL_Event &event)
{
    switch (event.type) {
    case SDL_QUIT:
        return push({Kind::Close});
    case SDL_WINDOWEVENT:
        return readWindow(event.window);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return readKey(event.key);
    case SDL_TEXTINPUT:
        return push({.kind = Kind::Text, .text = event.text.text});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return readFinger(event.tfinger);
    case SDL_MOUSEMOTION:
        return pointMouse(Kind::PointerMove, event.motion.x, event.motion.y);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT)
            pointMouse(event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
                       event.button.x, event.button.y);
        return;
    case SDL_MOUSEWHEEL:
        return pointMouse(Kind::Wheel, event.wheel.mouseX, event.wheel.mouseY,
                          {event.wheel.preciseX, event.wheel.preciseY});
    }
}

// Mouse places come in the desktop's units, which are larger than a pixel on a dense display.
void WindowScreen::pointMouse(Kind kind, int x, int y, Vec2 wheel)
{
    int width = 0, height = 0;
    SDL_GetWindowSize(window_.get(), &width, &height);
    const float scale = float(picture().width()) / float(std::max(width, 1));
    push({.kind = kind, .position = toCanvas(Vec2{float(x), float(y)} * scale), .wheel = wheel});
}

void WindowScreen::readFinger(const SDL_TouchFingerEvent &event)
{
    auto place = std::ranges::find(fingers_, std::optional(event.fingerId));
    if (place == fingers_.end())
        place = std::ranges::find(fingers_, std::optional<SDL_FingerID>());
    if (place == fingers_.end())
        place = fingers_.emplace(place);
    *place = event.fingerId;

    const int pointer = int(place - fingers_.begin());
    const Vec2 position = toCanvas({event.x * float(picture().width()), event.y * float(picture().height())});
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::PointerDown
                      : event.type == SDL_FINGERUP ? Kind::PointerUp
                                                   : Kind::PointerMove;
    push({.kind = kind, .pointer = pointer, .position = position});
    if (kind == Kind::PointerUp) {
        push({.kind = Kind::PointerGone, .pointer = pointer});
        place->reset();
    }
}

void WindowScreen::readKey(const SDL_KeyboardEvent &event)
{
    const bool down = event.type == SDL_KEYDOWN;
    const SDL_Keycode code = event.keysym.sym;
    if (down && !event.repeat && (code == SDLK_F11 || (code == SDLK_RETURN && event.keysym.mod & KMOD_ALT)))
        return setFullScreen(!(SDL_GetWindowFlags(window_.get()) & SDL_WINDOW_FULLSCREEN_DESKTOP));
    if (down && code == SDLK_v && event.keysym.mod & KMOD_CTRL) {
        const std::unique_ptr<char, void (*)(void *)> pasted(SDL_GetClipboardText(), SDL_free);
        return push({.kind = Kind::Text, .text = pasted ? pasted.get() : ""});
    }
    const auto *found = std::ranges::find(Keys, code, &KeyName::code);
    if (found == std::end(Keys))
        return;
    // A key that is held steers and erases on and on, but presses a button or goes back only once.
    const bool presses = found->key == Key::Enter || found->key == Key::Space || found->key == Key::Back;
    if (!event.repeat || !presses)
        push({.kind = down ? Kind::KeyDown : Kind::KeyUp,
              .key = found->key,
              .shift = (event.keysym.mod & KMOD_SHIFT) != 0});
}

void WindowScreen::readWindow(const SDL_WindowEvent &event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
    case SDL_WINDOWEVENT_EXPOSED:
        return fitPicture();
    case SDL_WINDOWEVENT_LEAVE:
        return push({Kind::PointerGone});
    case SDL_WINDOWEVENT_MINIMIZED:
        minimized_ = true;
        return push({Kind::AppHidden});
    case SDL_WINDOWEVENT_RESTORED:
        if (minimized_)
            push({Kind::AppShown});
        minimized_ = false;
        return;
    }
}

}

std::unique_ptr<Screen> openWindow(const std::string &title, bool fullScreen)
{
    // The picture comes finished from the processor; a way through the graphics card would only start later.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO)) {
        Log::error(std::string("There is no display to open a window on: ") + SDL_GetError());
        return nullptr;
    }
    // Where SDL finds no display it draws into the void, and nobody would see the game.
    if (!SDL_getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
        Log::error("There is no display to open a window on; --no-display plays without one");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    const uint32_t flags =
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    WindowHandle window(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                         int(Screen::ReferenceSize.x), int(Screen::ReferenceSize.y), flags));
    if (!window) {
        Log::error(std::string("The window can't be opened: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_SetWindowMinimumSize(window.get(), int(Screen::ReferenceSize.x) / 2,
                             int(Screen::ReferenceSize.y) / 2);
    SDL_StopTextInput();
    return std::make_unique<WindowScreen>(std::move(window));
}
