#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <vector>

#include <sys/types.h>

struct _XDisplay;

// A virtual display (Xvfb) with one window, a mouse and a keyboard. Positions are in pixels from the upper left corner
// of the window's content.
class VirtualDisplay {
public:
    explicit VirtualDisplay(bool hasGlx = true);  // throws if Xvfb isn't installed
    ~VirtualDisplay();
    VirtualDisplay(const VirtualDisplay&) = delete;
    VirtualDisplay& operator=(const VirtualDisplay&) = delete;

    const std::string& Name() const { return s_name; }  // value for the environment variable DISPLAY

    bool HasWindow();  // looks for the visible window
    void Tap(int x, int y);
    void Drag(int x, int y, int byX, int byY);
    void PressKeys(std::initializer_list<const char*> names);  // together; X11's names, such as "F11"
    void SetLayout(const std::string& layout);                 // of the keyboard: "us", "jp"
    void PressPlace(unsigned code);                            // a key by X11's number, whatever the layout has there
    bool Type(const std::string& character);  // as players do, with Shift if needed; false: the layout doesn't have it
    // Full screen needs a window manager, which then owns the visible windows.
    void StartWindowManager();
    void WaitUntilIdle();  // until the display and the window manager have done what they were asked to do
    bool IsFullScreen();
    void CloseWindow();    // sends a close request, as the title bar's close button does
    void DestroyWindow();  // the display then refuses the program's requests for its window
    void WritePicture(const std::string& file);

    struct Picture {
        int i_width = 0, i_height = 0;
        std::vector<uint32_t> l_pixels;  // 0xRRGGBB, top row first
    };
    // The content of the window without its frame; empty unless all of it is visible.
    Picture ReadWindow();
    void MoveWindow(int x, int y);
    void ResizeWindow(int width, int height);
    void Minimise(bool on);  // needs a window manager
    void Maximise(bool on);  // needs one, too
    void Cover(bool on);     // with another window
    // Opens another program's window, which takes the focus and covers the left edge. Needs a window manager, which
    // gives the focus to a window that is clicked.
    void OpenOther(bool on);
    bool HasFocus();

private:
    void MoveMouse(int x, int y);
    void Press(bool down);
    bool HasWindowManager();
    unsigned long FocusedWindow();
    unsigned long ClientWindow();  // the window that the program opened; the visible one may be its frame

    pid_t i_server = -1, i_manager = -1;
    std::string s_name = ":";
    _XDisplay* m_display = nullptr;
    unsigned long i_window = 0, i_cover = 0, i_other = 0;
};
