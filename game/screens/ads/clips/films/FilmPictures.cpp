/*
 * Shares one set of atlases among all users of the same film id and frees their pixels when the
 * last user lets go. Load starts the reading, and Ready and Failed report how it went.
 */
#include "game/screens/ads/clips/films/FilmPictures.h"

#include "engine/draw/Atlas.h"

#include <algorithm>
#include <map>
#include <string>

std::shared_ptr<FilmPictures> FilmPictures::Load(std::string_view id) {
    static auto* loaded = new std::map<std::string, std::weak_ptr<FilmPictures>, std::less<>>();
    // The map holds weak pointers, so it never keeps pictures alive; an expired entry is simply
    // loaded again.
    std::weak_ptr<FilmPictures>& known = (*loaded)[std::string(id)];
    auto pictures = known.lock();
    if (!pictures) {
        pictures = std::make_shared<FilmPictures>();
        for (const char* part : {"", "_land"}) {
            Atlas* atlas = Atlas::Find(fmt::format("clip_{}{}", id, part));
            if (atlas)
                pictures->l_atlases.push_back(atlas);
            else
                pictures->b_isMissing = true;
        }
    }
    // In full size, so that a second of a clip always looks the same, whatever was shown before.
    for (const Atlas* atlas : pictures->l_atlases) atlas->GetTexture()->ReadAhead(PictureSize::Full);
    known = pictures;
    return pictures;
}

FilmPictures::~FilmPictures() {
    for (Atlas* atlas : l_atlases) {
        atlas->GetTexture()->FreePixels();
        atlas->Release();
    }
}

bool FilmPictures::Ready() const {
    // Failed has to be checked first: with no atlas found, all_of over the empty list would be
    // true.
    return !Failed() &&
           std::ranges::all_of(l_atlases, [](const Atlas* atlas) { return atlas->GetTexture()->IsRead(); });
}

bool FilmPictures::Failed() const {
    return b_isMissing ||
           std::ranges::any_of(l_atlases, [](const Atlas* atlas) { return atlas->GetTexture()->IsBroken(); });
}
