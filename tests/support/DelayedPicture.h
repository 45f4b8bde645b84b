#pragma once

#include "engine/draw/Texture.h"
#include "engine/platform/PictureFile.h"
#include "tests/support/TemporaryFolder.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <fstream>
#include <iterator>

// A texture from a file that can't be read until Deliver is called, as on a slow disk.
class DelayedPicture {
public:
    DelayedPicture(int width, int height, const std::vector<uint8_t>& pixels) {
        if (!WritePicture(m_file, width, height, pixels.data())) throw std::runtime_error("can't write " + m_file);
        std::ifstream file(m_file, std::ios::binary);
        s_content.assign(std::istreambuf_iterator<char>(file), {});
        m_texture = Texture::FromFile("delayed", m_file, {});
        // From now on, whoever reads the file waits for its content.
        std::filesystem::remove(m_file);
        if (mkfifo(m_file.c_str(), 0600) != 0) throw std::runtime_error("can't make a pipe");
    }
    ~DelayedPicture() {
        if (!b_isDelivered && !m_texture->IsRead()) Deliver();
    }

    const TexturePtr& GetTexture() const { return m_texture; }
    void Deliver() {
        b_isDelivered = true;
        const int pipe = open(m_file.c_str(), O_WRONLY);  // waits for the reader
        if (write(pipe, s_content.data(), s_content.size()) != std::ssize(s_content))
            throw std::runtime_error("can't write into the pipe");
        close(pipe);
    }

private:
    TemporaryFolder m_folder;
    const std::string m_file = m_folder / "picture.png";
    std::string s_content;
    TexturePtr m_texture;
    bool b_isDelivered = false;
};
