#include "engine/platform/Window.h"

#include <gtest/gtest.h>

namespace {

// Tests leave the window open for the next one. At the exit, SDL would close it before objects that need it.
class OpenWindow : public testing::Environment {
    void TearDown() override { Window::Close(); }
};
const testing::Environment* const environment = testing::AddGlobalTestEnvironment(new OpenWindow);

}  // namespace
