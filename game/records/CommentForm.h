#pragma once

#include <string>

// The form for the player's suggestions.
struct CommentForm {
    bool b_gameplay = false, b_control = false, b_sound = false, b_art = false, b_ui = false, b_others = false;
    std::string s_comment;
};
