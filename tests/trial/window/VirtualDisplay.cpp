/*
 * Runs an Xvfb server as a child process, connects to it through Xlib and plays the user by
 * sending mouse and key events through XTest. The constructor returns once the server accepts a
 * connection; an optional window manager is a second child. Windows are found in two steps:
 * HasWindow finds the visible top-level window, then ClientWindow looks for the program's own
 * window inside a possible frame. XSync makes sure that the server has processed the requests, but
 * the program or the window manager may still react later.
 */
#include "tests/trial/window/VirtualDisplay.h"

#include "tests/support/BusyThreads.h"

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <csignal>
#include <fstream>
#include <memory>
#include <stdexcept>
#include <utility>

#include <X11/XKBlib.h>
#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <X11/extensions/XTest.h>
#include <X11/keysym.h>

namespace {

// In microseconds: one frame at 60 per second is 1,000,000 / 60 = 16,667, and a tap lasts four of
// them, 66,668.
constexpr useconds_t A_FRAME = 16'667, A_TAP = 4 * A_FRAME;

// Xvfb chooses a free display number and writes it to this descriptor.
constexpr int NUMBER_DESCRIPTOR = 3;

// Xlib calls the error handler through a plain function pointer, so the lambda in the constructor
// can't capture and finds its state here. This serves one VirtualDisplay at a time.
Display* m_ownDisplay = nullptr;
XErrorHandler m_previousErrorHandler = nullptr;

}  // namespace

VirtualDisplay::VirtualDisplay(bool hasGlx) {
    int number[2];
    if (pipe2(number, O_CLOEXEC) != 0) throw std::runtime_error("can't create a pipe");
    i_server = fork();
    if (i_server == 0) {
        // Ends the server even if the test program dies without running the destructor. The
        // setting survives the exec.
        prctl(PR_SET_PDEATHSIG, SIGTERM);
        const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
        dup2(nowhere, STDERR_FILENO);
        // dup2 onto the same descriptor does nothing and would leave its close-on-exec flag set,
        // so the flag is cleared by hand.
        if (number[1] == NUMBER_DESCRIPTOR) {
            fcntl(NUMBER_DESCRIPTOR, F_SETFD, 0);
        } else {
            // The copy doesn't inherit the close-on-exec flag, so it stays open in Xvfb.
            dup2(number[1], NUMBER_DESCRIPTOR);
        }
        execlp("Xvfb", "Xvfb", "-displayfd", "3", "-screen", "0", "800x1400x24", "-nolisten", "tcp", "-noreset",
               hasGlx ? "+extension" : "-extension", "GLX", nullptr);
        _exit(127);
    }
    // The parent has to give up its write end before reading, otherwise read would never see the
    // end of the pipe when the server fails.
    close(number[1]);
    char digit = 0;
    while (read(number[0], &digit, 1) == 1 && digit != '\n') s_name += digit;
    close(number[0]);
    // The name begins as ":", so the answer "99\n" makes it ":99". A length of 1 means that the
    // server ended without writing a number.
    m_display = s_name.size() > 1 ? XOpenDisplay(s_name.c_str()) : nullptr;
    if (!m_display) {
        // No destructor runs after a constructor that throws, so the child is ended and reaped
        // here.
        kill(i_server, SIGKILL);
        waitpid(i_server, nullptr, 0);
        throw std::runtime_error("Xvfb doesn't start: is it installed?");
    }
    // Windows may disappear at any moment. Errors of other connections end the program, as usual.
    m_ownDisplay = m_display;
    m_previousErrorHandler = XSetErrorHandler([](Display* display, XErrorEvent* error) {
        return display == m_ownDisplay ? 0 : m_previousErrorHandler(display, error);
    });
}

// Disconnects while the server still runs, since Xlib by default ends the whole program when a
// connection breaks. The error handler stays until then, for errors that arrive during the last
// exchange.
VirtualDisplay::~VirtualDisplay() {
    XCloseDisplay(m_display);
    XSetErrorHandler(m_previousErrorHandler);
    kill(i_server, SIGTERM);
    waitpid(i_server, nullptr, 0);
    if (i_manager >= 0) waitpid(i_manager, nullptr, 0);  // ends without its display
}

void VirtualDisplay::StartWindowManager() {
    i_manager = fork();
    if (i_manager != 0) return WaitWhile([this] { return !HasWindowManager(); });
    const int nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(nowhere, STDERR_FILENO);
    setenv("DISPLAY", s_name.c_str(), 1);
    execlp("openbox", "openbox", nullptr);
    _exit(127);
}

// Window managers tell by a property of the root window that they are there.
bool VirtualDisplay::HasWindowManager() {
    Atom type = 0;
    int format = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* content = nullptr;
    XGetWindowProperty(m_display, DefaultRootWindow(m_display),
                       XInternAtom(m_display, "_NET_SUPPORTING_WM_CHECK", False), 0, 1, False, AnyPropertyType, &type,
                       &format, &count, &rest, &content);
    if (content) XFree(content);
    return count > 0;
}

// They answer each other, so neither may be busy twice in a row.
void VirtualDisplay::WaitUntilIdle() {
    XSync(m_display, False);
    // The lambda keeps its own count of idle checks in a row: idle, busy, idle, idle gives 1, 0,
    // 1, 2, and the last one ends the wait.
    WaitWhile([this, quiet = 0]() mutable {
        quiet = HasBusyThread(i_server) || (i_manager >= 0 && HasBusyThread(i_manager)) ? 0 : quiet + 1;
        return quiet < 2;
    });
}

// Goes through the direct children of the root window, which X lists from bottom to top. The loop
// doesn't stop at a match, so the topmost one remains in i_window, or 0 if there is none.
bool VirtualDisplay::HasWindow() {
    Window root = 0, parent = 0, *windows = nullptr;
    unsigned count = 0;
    i_window = 0;
    if (XQueryTree(m_display, DefaultRootWindow(m_display), &root, &parent, &windows, &count) == 0) return false;
    for (unsigned i = 0; i < count; ++i) {
        XWindowAttributes shown;
        // A window that has vanished since the query fails the first test and is skipped. The
        // width bound keeps out the windows of OpenOther (60) and Cover (90).
        const bool isSeen = XGetWindowAttributes(m_display, windows[i], &shown) != 0 && shown.map_state == IsViewable &&
                            shown.c_class == InputOutput && shown.width > 100;
        if (!isSeen) continue;
        i_window = windows[i];
    }
    if (windows) XFree(windows);
    return i_window != 0;
}

// Turns content positions into screen positions: with the content at (20, 40), (100, 100) becomes
// (120, 140). Without a window, they count from the screen's corner. The pause gives the program a
// frame to notice each position.
void VirtualDisplay::MoveMouse(int x, int y) {
    int left = 0, top = 0;
    Window child = 0;
    if (const Window client = ClientWindow())
        XTranslateCoordinates(m_display, client, DefaultRootWindow(m_display), 0, 0, &left, &top, &child);
    XTestFakeMotionEvent(m_display, -1, left + x, top + y, CurrentTime);
    XSync(m_display, False);
    usleep(A_FRAME);
}

// Pauses after the press as well as after the release, so a program that looks at the button once
// per frame sees both states.
void VirtualDisplay::Press(bool down) {
    XTestFakeButtonEvent(m_display, Button1, down, CurrentTime);
    XSync(m_display, False);
    usleep(A_TAP);
}

void VirtualDisplay::Tap(int x, int y) {
    MoveMouse(x, y);
    Press(true);
    Press(false);
}

void VirtualDisplay::Drag(int x, int y, int byX, int byY) {
    constexpr int STEPS = 8;
    MoveMouse(x, y);
    Press(true);
    // Multiplying before dividing makes the last step hit the target exactly: byX = 100 gives 12,
    // 25, 37 and so on up to 100.
    for (int step = 1; step <= STEPS; ++step) MoveMouse(x + byX * step / STEPS, y + byY * step / STEPS);
    Press(false);
}

// Without a window manager, the window below the mouse receives the keys. With one, a new window does so a moment after
// it has appeared.
bool VirtualDisplay::HasFocus() { return i_manager < 0 || FocusedWindow() == ClientWindow(); }

unsigned long VirtualDisplay::FocusedWindow() {
    Window focused = 0;
    int ignored = 0;
    XGetInputFocus(m_display, &focused, &ignored);
    return focused;
}

// The mouse goes into the window first, because it decides who gets the keys when no window
// manager runs. The keys go down in the given order, stay down together for four frames and are
// released in the same order.
void VirtualDisplay::PressKeys(std::initializer_list<const char*> names) {
    MoveMouse(100, 100);
    WaitWhile([this] { return !HasFocus(); });
    for (const bool down : {true, false}) {
        for (const char* name : names) {
            XTestFakeKeyEvent(m_display, XKeysymToKeycode(m_display, XStringToKeysym(name)), down, CurrentTime);
        }
        XSync(m_display, False);
        usleep(A_TAP);
    }
}

void VirtualDisplay::SetLayout(const std::string& layout) {
    const pid_t program = fork();
    if (program == 0) {
        execlp("setxkbmap", "setxkbmap", "-display", s_name.c_str(), "-layout", layout.c_str(), nullptr);
        _exit(127);
    }
    int state = 0;
    waitpid(program, &state, 0);
    // The status is 0 only after a normal exit with code 0, so a missing setxkbmap, which gives
    // 127, throws too.
    if (state != 0) throw std::runtime_error("setxkbmap doesn't know the layout " + layout);
}

void VirtualDisplay::PressPlace(unsigned code) {
    MoveMouse(100, 100);
    for (const bool down : {true, false}) XTestFakeKeyEvent(m_display, code, down, CurrentTime);
    XSync(m_display, False);
}

// Expects X's name of the character: for letters and digits that is the character itself, but for
// "!" it is "exclam". The layout is fetched on each call, so a change by SetLayout counts, and
// keys without Shift are tried before those with it.
bool VirtualDisplay::Type(const std::string& character) {
    const KeySym wanted = XStringToKeysym(character.c_str());
    const std::unique_ptr<XkbDescRec, void (*)(XkbDescPtr)> layout(
        XkbGetMap(m_display, XkbAllClientInfoMask, XkbUseCoreKbd),
        [](XkbDescPtr map) { XkbFreeKeyboard(map, 0, True); });
    for (const unsigned modifiers : {0u, unsigned{ShiftMask}}) {
        // The counter is wider than KeyCode: if max_key_code is 255, an 8-bit one would wrap to 0
        // and never leave the loop.
        for (unsigned code = layout->min_key_code; code <= layout->max_key_code; ++code) {
            unsigned used = 0;
            KeySym found = NoSymbol;
            if (!XkbTranslateKeyCode(layout.get(), KeyCode(code), modifiers, &used, &found) || found != wanted)
                continue;
            const unsigned shift = XKeysymToKeycode(m_display, XK_Shift_L);
            if (modifiers != 0) XTestFakeKeyEvent(m_display, shift, True, CurrentTime);
            PressPlace(code);
            if (modifiers != 0) XTestFakeKeyEvent(m_display, shift, False, CurrentTime);
            XSync(m_display, False);
            return true;
        }
    }
    return false;
}

bool VirtualDisplay::IsFullScreen() {
    XWindowAttributes shown;
    const int screen = DefaultScreen(m_display);
    return HasWindow() && XGetWindowAttributes(m_display, i_window, &shown) != 0 &&
           shown.width == DisplayWidth(m_display, screen) && shown.height == DisplayHeight(m_display, screen);
}

// Asks the program to close and leaves the decision to it. The request goes to the window that the
// latest search left in i_window, so HasWindow must have found one before.
void VirtualDisplay::CloseWindow() {
    XEvent request{};
    request.xclient.type = ClientMessage;
    request.xclient.window = i_window;
    request.xclient.message_type = XInternAtom(m_display, "WM_PROTOCOLS", False);
    request.xclient.format = 32;
    request.xclient.data.l[0] = static_cast<long>(XInternAtom(m_display, "WM_DELETE_WINDOW", False));
    request.xclient.data.l[1] = CurrentTime;
    XSendEvent(m_display, i_window, False, NoEventMask, &request);
    XSync(m_display, False);
}

void VirtualDisplay::DestroyWindow() {
    XDestroyWindow(m_display, ClientWindow());
    XSync(m_display, False);
}

void VirtualDisplay::WritePicture(const std::string& file) {
    const int screen = DefaultScreen(m_display);
    const int width = DisplayWidth(m_display, screen), height = DisplayHeight(m_display, screen);
    XImage* picture = XGetImage(m_display, DefaultRootWindow(m_display), 0, 0, static_cast<unsigned>(width),
                                static_cast<unsigned>(height), AllPlanes, ZPixmap);
    if (!picture) return;
    std::ofstream out(file, std::ios::binary);
    out << "P6\n" << width << ' ' << height << "\n255\n";
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const unsigned long pixel = XGetPixel(picture, x, y);
            const std::array<char, 3> colour{static_cast<char>(pixel >> 16), static_cast<char>(pixel >> 8),
                                             static_cast<char>(pixel)};
            out.write(colour.data(), colour.size());
        }
    }
    XDestroyImage(picture);
}

// Descends from the visible window, through the topmost child each time, until a window has a
// class hint. A window that has one itself is returned directly; if the path ends without one, the
// result is 0.
unsigned long VirtualDisplay::ClientWindow() {
    HasWindow();
    Window root = 0, parent = 0, *windows = nullptr, client = i_window;
    XClassHint names{};
    while (client != 0 && XGetClassHint(m_display, client, &names) == 0) {
        unsigned count = 0;
        const bool isKnown = XQueryTree(m_display, client, &root, &parent, &windows, &count) != 0;
        client = isKnown && count > 0 ? windows[count - 1] : 0;
        if (windows) XFree(windows);
    }
    if (names.res_name) XFree(names.res_name);
    if (names.res_class) XFree(names.res_class);
    return client;
}

VirtualDisplay::Picture VirtualDisplay::ReadWindow() {
    const Window client = ClientWindow();
    const int screen = DefaultScreen(m_display);
    XWindowAttributes shown;
    int left = 0, top = 0;
    Window child = 0;
    if (i_cover != 0 || client == 0 || XGetWindowAttributes(m_display, client, &shown) == 0 ||
        shown.map_state != IsViewable)
        return {};
    XTranslateCoordinates(m_display, client, DefaultRootWindow(m_display), 0, 0, &left, &top, &child);
    // XGetImage fails for a window that reaches beyond the screen, so this is tested first: a
    // width of 800 at left = 1 ends at 801, past the screen's 800.
    if (left < 0 || top < 0 || left + shown.width > DisplayWidth(m_display, screen) ||
        top + shown.height > DisplayHeight(m_display, screen))
        return {};
    XImage* image = XGetImage(m_display, client, 0, 0, static_cast<unsigned>(shown.width),
                              static_cast<unsigned>(shown.height), AllPlanes, ZPixmap);
    if (!image) return {};
    Picture picture{shown.width, shown.height, {}};
    for (int y = 0; y < shown.height; ++y) {
        for (int x = 0; x < shown.width; ++x)
            picture.l_pixels.push_back(static_cast<uint32_t>(XGetPixel(image, x, y) & 0xFFFFFF));
    }
    XDestroyImage(image);
    return picture;
}

// A window manager receives such a request in place of the server, so the window may move only
// after this has returned. WaitUntilIdle covers that time.
void VirtualDisplay::MoveWindow(int x, int y) {
    XMoveWindow(m_display, ClientWindow(), x, y);
    XSync(m_display, False);
}

void VirtualDisplay::ResizeWindow(int width, int height) {
    XResizeWindow(m_display, ClientWindow(), static_cast<unsigned>(width), static_cast<unsigned>(height));
    XSync(m_display, False);
}

void VirtualDisplay::Minimise(bool on) {
    // A minimised window isn't viewable, so ClientWindow couldn't find it again. The call with
    // true stores it for the call with false and must come first.
    static Window minimised = 0;
    if (on) {
        minimised = ClientWindow();
        XIconifyWindow(m_display, minimised, DefaultScreen(m_display));
    } else {
        XMapWindow(m_display, minimised);
    }
    XSync(m_display, False);
}

// Window managers take state changes as a message to the root window that names the client: 1 adds
// both states, 0 removes them.
void VirtualDisplay::Maximise(bool on) {
    const auto atom = [this](const char* name) { return static_cast<long>(XInternAtom(m_display, name, False)); };
    XEvent request{};
    request.xclient.type = ClientMessage;
    request.xclient.window = ClientWindow();
    request.xclient.message_type = static_cast<Atom>(atom("_NET_WM_STATE"));
    request.xclient.format = 32;
    request.xclient.data.l[0] = on;
    request.xclient.data.l[1] = atom("_NET_WM_STATE_MAXIMIZED_VERT");
    request.xclient.data.l[2] = atom("_NET_WM_STATE_MAXIMIZED_HORZ");
    XSendEvent(m_display, DefaultRootWindow(m_display), False, SubstructureRedirectMask | SubstructureNotifyMask,
               &request);
    XSync(m_display, False);
}

// Narrower than what HasWindow looks for.
void VirtualDisplay::OpenOther(bool on) {
    if (!on) {
        XDestroyWindow(m_display, std::exchange(i_other, 0));
        XSync(m_display, False);
        return WaitWhile([this] { return !HasFocus(); });
    }
    i_other = XCreateSimpleWindow(m_display, DefaultRootWindow(m_display), 0, 0, 60, 400, 0, 0, 0x00FF00);
    XMapWindow(m_display, i_other);
    XSync(m_display, False);
    WaitWhile([this] { return FocusedWindow() != i_other; });
}

void VirtualDisplay::Cover(bool on) {
    if (on) {
        XSetWindowAttributes attributes{};
        // Makes a window manager leave this window alone, so unlike the one of OpenOther it gets
        // no frame.
        attributes.override_redirect = True;
        attributes.background_pixel = 0xFF00FF;
        i_cover = XCreateWindow(m_display, DefaultRootWindow(m_display), 50, 50, 90, 1100, 0, CopyFromParent,
                                InputOutput, nullptr, CWOverrideRedirect | CWBackPixel, &attributes);
        XMapWindow(m_display, i_cover);
    } else {
        XDestroyWindow(m_display, std::exchange(i_cover, 0));
    }
    XSync(m_display, False);
}
