#pragma once

#include <functional>
#include <string>
#include <vector>

// What developers can open over the game, all in the panel "Pages". Whoever has something says so beside its code:
//   const bool b_isListed = DebugPages::AddScene("Inventory", "Fonts", "Fonts");
//   const bool b_isListed = DebugPages::AddPanel("Inventory", "Atlases", &DrawAtlases);   // with <imgui.h>
namespace DebugPages {

struct Entry {
    std::string s_group, s_name;
    std::function<bool()> m_isOpen;
    std::function<void(bool open)> m_setOpen;
};

bool Add(Entry entry);
// Loaded on top of what is there; pressed again, it goes.
bool AddScene(std::string group, std::string name, std::string scene);
// A window of its own with that name, in which the function draws.
bool AddPanel(std::string group, std::string name, void (*draw)(), bool isOpen = false);

const std::vector<Entry>& All();
const Entry* Find(const std::string& name);

}  // namespace DebugPages
