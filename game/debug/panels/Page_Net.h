#pragma once

#include "engine/base/Maths.h"

#include <deque>
#include <string>

class NetConnection;

// The panel "Match session": into rooms and out of them without the screens of matches, and the last lines of what
// happened there.
class Page_Net {
public:
    // With the switch b_mpLog of DebugOptions. Six digits tell the colour.
    static void Log(const std::string& text) { Log(text, "aaaaaa"); }
    static void Log(const std::string& text, const std::string& colour);
    static void Clear();

    static std::string s_info();
    static void Draw();

private:
    // Colours stand apart: what others wrote can't change them.
    struct Line {
        std::string s_text;
        Colour m_colour;
        int i_times = 1;  // one after the other
    };
    static inline std::deque<Line> l_log;  // the newest last

    static void DrawRooms(NetConnection& connection);
    static void DrawPlayers();
    static void DrawChat(NetConnection& connection);
    static void DrawLog();
    static void Net_List();
    static void Net_Chat(const std::string& text);
};
