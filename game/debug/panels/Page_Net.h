#pragma once

#include "engine/base/Maths.h"

#include <deque>
#include <string>

class NetConnection;

// The panel "Match session": joins and leaves rooms without the match screens, and shows the latest log messages.
class Page_Net {
public:
    // Logs a line if b_mpLog is set in DebugOptions. The colour has six hexadecimal digits.
    static void Log(const std::string& text) { Log(text, "aaaaaa"); }
    static void Log(const std::string& text, const std::string& colour);
    static void Clear();

    static std::string s_info();
    static void Draw();

private:
    // Stored separately, so that messages of other players can't contain colours.
    struct Line {
        std::string s_text;
        Colour m_colour;
        int i_occurrences = 1;  // number of repetitions
    };
    static inline std::deque<Line> l_log;  // newest last

    static void DrawRooms(NetConnection& connection);
    static void DrawPlayers();
    static void DrawChat(NetConnection& connection);
    static void DrawLog();
    static void Net_List();
    static void Net_Chat(const std::string& text);
};
