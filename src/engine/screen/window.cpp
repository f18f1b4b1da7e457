#include "engine/core/log.h"
#include "engine/screen/screen.h"
#include "engine/store/files.h"
#include "engine/text/delimited.h"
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

// Letters and digits go by their place, so that they lie under the same fingers on every keyboard.
struct KeyPlace {
    SDL_Scancode place;
    Key key;
};
constexpr KeyPlace KeyPlaces[] = {
    {SDL_SCANCODE_W, Key::W},      {SDL_SCANCODE_A, Key::A},      {SDL_SCANCODE_S, Key::S},
    {SDL_SCANCODE_D, Key::D},      {SDL_SCANCODE_J, Key::J},      {SDL_SCANCODE_K, Key::K},
    {SDL_SCANCODE_L, Key::L},      {SDL_SCANCODE_U, Key::U},      {SDL_SCANCODE_I, Key::I},
    {SDL_SCANCODE_O, Key::O},      {SDL_SCANCODE_R, Key::R},      {SDL_SCANCODE_0, Key::Digit0},
    {SDL_SCANCODE_1, Key::Digit1}, {SDL_SCANCODE_2, Key::Digit2}, {SDL_SCANCODE_3, Key::Digit3},
    {SDL_SCANCODE_4, Key::Digit4},
};

Key keyOf(const SDL_Keysym &struck)
{
    if (const auto *named = std::ranges::find(Keys, struck.sym, &KeyName::code); named != std::end(Keys))
        return named->key;
    const auto *placed = std::ranges::find(KeyPlaces, struck.scancode, &KeyPlace::place);
    return placed != std::end(KeyPlaces) ? placed->key : Key::None;
}

struct WindowCloser {
    void operator()(SDL_Window *window) const
    {
        SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};
using WindowHandle = std::unique_ptr<SDL_Window, WindowCloser>;

// How the player left the window. Kept apart from the save, which may travel to another display.
struct WindowShape {
    int width = int(Screen::ReferenceSize.x), height = int(Screen::ReferenceSize.y); // when not full
    bool isFull = false;

    bool operator==(const WindowShape &) const = default;
    std::string format() const { return join(std::array{width, height, int(isFull)}, " "); }
    static WindowShape parse(std::string_view text);
};

WindowShape WindowShape::parse(std::string_view text)
{
    WindowShape shape;
    if (const auto words = split(text, " "); words.size() == 3)
        shape = {toInt(words[0]).value_or(shape.width), toInt(words[1]).value_or(shape.height),
                 toBool(words[2]).value_or(false)};
    return shape;
}

// The title bar needs room too, and its height is known only once the window stands.
void fitRoom(SDL_Window *window, WindowShape &shape)
{
    SDL_PumpEvents();
    SDL_Rect room;
    if (SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room))
        return;
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
    room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
    if (shape.width <= room.w && shape.height <= room.h)
        return;
    shape.width = std::min(shape.width, room.w);
    shape.height = std::min(shape.height, room.h);
    SDL_SetWindowSize(window, shape.width, shape.height);
    SDL_SetWindowPosition(window, room.x + (room.w - shape.width) / 2, room.y + (room.h - shape.height) / 2);
}

class WindowScreen final : public Screen {
public:
    WindowScreen(WindowHandle window, WindowShape shape, std::string shapeFile)
        : Screen(1, 1), window_(std::move(window)), opened_(shape), shape_(shape),
          shapeFile_(std::move(shapeFile))
    {
        fitPicture();
    }
    ~WindowScreen() override
    {
        if (!shapeFile_.empty() && shape_ != opened_)
            replaceFile(shapeFile_, shape_.format());
    }

    double nextFrame() override;
    double busy() const override { return busy_; }
    void show() override;
    void typeInto(const Rect *area) override;
    bool hasFocus() const override { return hasFocus_; }

protected:
    void readInput() override;

private:
    using Kind = InputEvent::Kind;

    void fitPicture();
    void switchFullScreen();
    bool paintsSurface() const;
    void copy(const SDL_Rect &area);
    void read(const SDL_Event &event);
    void readKey(const SDL_KeyboardEvent &event);
    void readFinger(const SDL_TouchFingerEvent &event);
    void readWindow(const SDL_WindowEvent &event);
    void pointMouse(Kind kind, int x, int y, Vec2 wheel = {});

    WindowHandle window_;
    WindowShape opened_, shape_;
    std::string shapeFile_;
    SDL_Surface *surface_ = nullptr;                   // the window's, until its size changes
    std::vector<std::optional<SDL_FingerID>> fingers_; // by pointer
    uint64_t lastFrame_ = 0;
    double busy_ = 0;
    bool exposed_ = true; // the display has lost what was shown
    bool minimized_ = false, hasFocus_ = true;
};

void WindowScreen::fitPicture()
{
    exposed_ = true;
    surface_ = SDL_GetWindowSurface(window_.get());
    if (!surface_) // the pixels of the old one are gone; show() asks again
        return resize(picture().width(), picture().height());
    if (!paintsSurface())
        return resize(surface_->w, surface_->h);
    SDL_FillRect(surface_, nullptr, 0xFF000000);
    paintOn(Picture(surface_->w, surface_->h, static_cast<uint32_t *>(surface_->pixels)));
}

void WindowScreen::switchFullScreen()
{
    shape_.isFull = !shape_.isFull;
    SDL_SetWindowFullscreen(window_.get(), shape_.isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (!shape_.isFull)
        fitRoom(window_.get(), shape_);
}

// Nothing needs to be copied when the display takes our pixels as they are.
bool WindowScreen::paintsSurface() const
{
    return surface_->format->format == SDL_PIXELFORMAT_RGB888 && surface_->pitch == surface_->w * 4;
}

double WindowScreen::nextFrame()
{
    // Nobody sees a minimised window: it goes on slowly, for what runs by the clock.
    const double due = minimized_ ? 0.25 : 1.0 / 60;
    const double second = double(SDL_GetPerformanceFrequency());
    const auto passed = [&] { return double(SDL_GetPerformanceCounter() - lastFrame_) / second; };
    if (lastFrame_ == 0)
        lastFrame_ = SDL_GetPerformanceCounter() - uint64_t(due * second);
    busy_ = minimized_ ? 0 : passed();
    if (passed() < due)
        SDL_Delay(uint32_t((due - passed()) * 1000 + 0.5));
    const double seconds = passed();
    lastFrame_ = SDL_GetPerformanceCounter();
    return seconds;
}

void WindowScreen::show()
{
    if (!painter().finish() && !exposed_)
        return;
    const PixelBox whole{0, 0, picture().width(), picture().height()};
    std::vector<SDL_Rect> areas;
    for (const PixelBox &part : exposed_ ? std::span(&whole, 1) : painter().changedParts()) {
        areas.push_back({part.left, part.top, part.right - part.left, part.bottom - part.top});
        if (surface_ && !paintsSurface())
            copy(areas.back());
    }
    exposed_ = false;
    if (SDL_UpdateWindowSurfaceRects(window_.get(), areas.data(), int(areas.size())) != 0)
        fitPicture(); // the window has got another surface
}

void WindowScreen::copy(const SDL_Rect &area)
{
    const int size = int(surface_->format->BytesPerPixel);
    SDL_ConvertPixels(area.w, area.h, SDL_PIXELFORMAT_RGB888, picture().row(area.y) + area.x,
                      picture().width() * 4, surface_->format->format,
                      static_cast<uint8_t *>(surface_->pixels) + area.y * surface_->pitch + area.x * size,
                      surface_->pitch);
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
        return switchFullScreen();
    if (down && code == SDLK_v && event.keysym.mod & KMOD_CTRL) {
        const std::unique_ptr<char, void (*)(void *)> pasted(SDL_GetClipboardText(), SDL_free);
        return push({.kind = Kind::Text, .text = pasted ? pasted.get() : ""});
    }
    const Key key = keyOf(event.keysym);
    if (key == Key::None)
        return;
    // A key that is held steers and erases on and on, but presses a button or goes back only once.
    const bool presses = key == Key::Enter || key == Key::Space || key == Key::Back || key >= Key::J;
    if (!event.repeat || !presses)
        push({.kind = down ? Kind::KeyDown : Kind::KeyUp,
              .key = key,
              .shift = (event.keysym.mod & KMOD_SHIFT) != 0});
}

void WindowScreen::readWindow(const SDL_WindowEvent &event)
{
    switch (event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        if (!shape_.isFull)
            shape_ = {event.data1, event.data2};
        return fitPicture();
    case SDL_WINDOWEVENT_EXPOSED:
        exposed_ = true;
        return;
    case SDL_WINDOWEVENT_LEAVE:
        return push({Kind::PointerGone});
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST:
        hasFocus_ = event.event == SDL_WINDOWEVENT_FOCUS_GAINED;
        return;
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

static bool hasUsualColours()
{
    SDL_DisplayMode mode;
    return SDL_GetDesktopDisplayMode(0, &mode) == 0 && SDL_PIXELLAYOUT(mode.format) == SDL_PACKEDLAYOUT_8888;
}

std::unique_ptr<Screen> openWindow(const std::string &title, const std::string &shapeFile)
{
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
    // The picture comes finished from the processor; a way through the graphics card would only start later.
    // Wayland has no other, nor have displays with more than eight bits for a colour.
    if (SDL_GetCurrentVideoDriver() == std::string_view("x11") && hasUsualColours())
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    WindowShape shape = WindowShape::parse(readFile(shapeFile).value_or(""));
    const uint32_t flags =
        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (shape.isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    WindowHandle window(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                         shape.width, shape.height, flags));
    if (!window) {
        Log::error(std::string("The window can't be opened: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_SetWindowMinimumSize(window.get(), int(Screen::ReferenceSize.x) / 2,
                             int(Screen::ReferenceSize.y) / 2);
    if (!shape.isFull)
        fitRoom(window.get(), shape);
    SDL_StopTextInput();
    return std::make_unique<WindowScreen>(std::move(window), shape, shapeFile);
}
