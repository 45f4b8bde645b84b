#pragma once

#include <memory>
#include <string_view>
#include <vector>

class Atlas;

// The pictures of one world, read in the background. They are in memory while somebody holds them.
//
//   m_pictures = WorldPictures::Load("lantern_post");     // now
//   if (m_pictures->Ready()) m_stage->Open(*FindWorld("lantern_post"));
class WorldPictures {
public:
    static std::shared_ptr<WorldPictures> Load(std::string_view id);
    ~WorldPictures();

    bool Ready() const;   // Open needs to wait for nothing
    bool Failed() const;  // missing or broken

    const std::vector<Atlas*>& Atlases() const { return l_atlases; }

private:
    std::vector<Atlas*> l_atlases;
    bool b_isMissing = false;
};
