#pragma once

#include <functional>
#include <string>
#include <vector>

// Everything that developers can open in the game, listed in the panel "Pages". Entries are registered next to their
// code:
//   const bool b_isFontsPageListed = DebugPages::AddScene("Inventory", "Fonts", "Fonts");
//   const bool b_isAtlasPanelListed = DebugPages::AddPanel("Inventory", "Atlases", &DrawAtlases);   // with <imgui.h>
namespace DebugPages {

struct Entry {
    std::string s_group, s_name;
    std::function<bool()> m_isOpen;
    std::function<void(bool open)> m_setOpen;
};

bool Add(Entry entry);
// Loads a scene in addition to the current ones; a second press unloads it.
bool AddScene(std::string group, std::string name, std::string scene);
// Opens a window with that name, filled by the function.
bool AddPanel(std::string group, std::string name, void (*draw)(), bool isOpen = false);

const std::vector<Entry>& All();
const Entry* Find(const std::string& name);

}  // namespace DebugPages
