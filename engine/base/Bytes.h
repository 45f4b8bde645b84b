#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <string_view>

// Binary records in big-endian byte order.

class ByteWriter {
public:
    explicit ByteWriter(std::string& bytes) : s_bytes(bytes) {}

    void Byte(int value) { s_bytes.push_back(static_cast<char>(value)); }  // the low 8 bits
    void Int16(int value) {
        Byte(value >> 8);
        Byte(value);
    }
    void Int32(int value) {
        Int16(value >> 16);
        Int16(value);
    }
    void Float(float value) { Int32(std::bit_cast<int>(value)); }
    void Zeros(size_t count) { s_bytes.append(count, '\0'); }

private:
    std::string& s_bytes;
};

// Reading past the end returns zeros and sets an error flag.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : s_bytes(bytes) {}

    int Byte() {
        if (i_next >= s_bytes.size()) {
            b_hasFailed = true;
            return 0;
        }
        return static_cast<unsigned char>(s_bytes[i_next++]);
    }
    int Int16() {  // signed
        const int high = Byte();
        return static_cast<int16_t>(high << 8 | Byte());
    }
    int Int32() {
        const auto high = static_cast<uint32_t>(Int16()) << 16;
        return static_cast<int>(high | (static_cast<uint32_t>(Int16()) & 0xFFFF));
    }
    float Float() { return std::bit_cast<float>(Int32()); }
    void Skip(size_t count) {
        if (count > Left()) b_hasFailed = true;
        i_next += count < Left() ? count : Left();
    }

    size_t Position() const { return i_next; }
    size_t Left() const { return s_bytes.size() - i_next; }
    bool HasFailed() const { return b_hasFailed; }

private:
    std::string_view s_bytes;
    size_t i_next = 0;
    bool b_hasFailed = false;
};
