#pragma once

#include <string>

#include <sys/types.h>

struct _XDisplay;

// A display in memory (Xvfb) with one window on it and a mouse. Places are pixels of the window, from its upper left.
class VirtualDisplay {
public:
    VirtualDisplay();  // throws when there is no Xvfb
    ~VirtualDisplay();
    VirtualDisplay(const VirtualDisplay&) = delete;
    VirtualDisplay& operator=(const VirtualDisplay&) = delete;

    const std::string& Name() const { return s_name; }  // for the variable DISPLAY

    bool HasWindow();  // finds the window that is shown
    void Tap(int x, int y);
    void Drag(int x, int y, int byX, int byY);
    void CloseWindow();  // asks the program, as the cross in the title bar does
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
