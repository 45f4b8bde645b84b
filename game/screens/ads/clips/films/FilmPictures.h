#pragma once

#include <memory>
#include <string_view>
#include <vector>

class Atlas;

// The pictures of a film, loaded in the background. They are unloaded when the last reference is released.
//
//   m_pictures = FilmPictures::Load("lantern_post");
//   if (m_pictures->Ready()) m_filmPlayer->Open(*FindFilmInfo("lantern_post"));
class FilmPictures {
public:
    static std::shared_ptr<FilmPictures> Load(std::string_view id);
    ~FilmPictures();

    bool Ready() const;   // FilmPlayer::Open won't block
    bool Failed() const;  // a picture is missing or damaged

    const std::vector<Atlas*>& Atlases() const { return l_atlases; }

private:
    std::vector<Atlas*> l_atlases;
    bool b_isMissing = false;
};
