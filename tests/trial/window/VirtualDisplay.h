#pragma once

#include <string>

#include <sys/types.h>

struct _XDisplay;

// A virtual display (Xvfb) with one window and a mouse. Positions are in pixels from the window's upper left corner.
class VirtualDisplay {
public:
    VirtualDisplay();  // throws if Xvfb isn't installed
    ~VirtualDisplay();
    VirtualDisplay(const VirtualDisplay&) = delete;
    VirtualDisplay& operator=(const VirtualDisplay&) = delete;

    const std::string& Name() const { return s_name; }  // value for the environment variable DISPLAY

    bool HasWindow();  // looks for the visible window
    void Tap(int x, int y);
    void Drag(int x, int y, int byX, int byY);
    void CloseWindow();  // sends a close request, as the title bar's close button does
    void WritePicture(const std::string& file);

private:
    void MoveMouse(int x, int y);
    void Press(bool down);

    pid_t i_server = -1;
    std::string s_name = ":";
    _XDisplay* m_display = nullptr;
    unsigned long i_window = 0;
    int i_left = 0, i_top = 0;
};
