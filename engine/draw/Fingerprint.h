#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <cstring>
#include <type_traits>

// Hash of everything that affects a picture: equal fingerprints mean equal pictures.
class Fingerprint {
public:
    void Add(uint64_t part) {
        i_value = (i_value ^ part) * 0x9E3779B97F4A7C15u;
        i_value ^= i_value >> 32;
    }
    void Add(float part) { Add(uint64_t{std::bit_cast<uint32_t>(part)}); }
    // For trivially copyable types without padding.
    template <class T>
        requires(std::is_trivially_copyable_v<T> && sizeof(T) % 4 == 0 && !std::is_arithmetic_v<T>)
    void Add(const T& part) {
        std::array<uint32_t, sizeof(T) / 4> words;
        std::memcpy(words.data(), &part, sizeof(T));
        for (size_t i = 0; i + 1 < words.size(); i += 2) Add(uint64_t{words[i]} << 32 | words[i + 1]);
        if constexpr (sizeof(T) / 4 % 2 == 1) Add(uint64_t{words.back()});
    }
    // For unpredictable content: makes the fingerprint different from all others.
    void MakeUnique() { Add(NewStamp()); }

    bool operator==(const Fingerprint&) const = default;

    // Returns a unique number, which represents contents that are too large to be compared.
    static uint64_t NewStamp() {
        static uint64_t last = 0;
        return ++last;
    }

private:
    uint64_t i_value = 0x243F6A8885A308D3u;
};
