#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iostream>

// Prints what the servers of a failed test have logged. Their processes write to this folder.
inline void PrintServerLogsAfterFailure(const std::filesystem::path& folder) {
    if (!testing::Test::HasFailure()) return;
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() != ".log" || file.file_size() == 0) continue;
        std::cout << file.path().filename().string() << ":\n" << std::ifstream(file.path()).rdbuf() << std::endl;
    }
}
