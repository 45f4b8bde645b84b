#pragma once

#include "engine/data/Cipher.h"
#include "engine/data/Preferences.h"
#include "game/model/player/PlayerDataController.h"
#include "tests/support/SceneFixture.h"
#include "tests/support/TemporaryFolder.h"

#include <filesystem>

#include <unistd.h>

// The program with an empty or prepared data folder. Restart keeps only what is on the disk, as after a kill.
class RecordFixture : public SceneFixture {
protected:
    static constexpr double START_TIME = 1'700'000'000;

    void SetUp() override {
        SceneFixture::SetUp();
        Clock::UseManual(START_TIME);
        Preferences::Open(m_folder);
    }
    void TearDown() override {
        SceneFixture::TearDown();
        PlayerData::ForgetSeenBuildings();
        Preferences::Open({});
        std::error_code ignored;  // a server that is just ending may still write
        for (const auto& left : std::filesystem::directory_iterator(m_folder)) {
            std::filesystem::remove_all(left, ignored);
        }
    }

    static PlayerDataController& Start() {
        PlayerDataController& controller = SceneObject::Make("Player").Add<PlayerDataController>();
        controller.Init();
        return controller;
    }
    PlayerDataController& Restart() {
        Scenes::Clear();
        // A server that is just starting may still hold the folder's lock.
        for (int i = 0; i < 5000 && !Preferences::Open(m_folder); ++i) usleep(1000);
        return Start();
    }
    static void Store(std::string_view record) { Preferences::SetText("data", Cipher::Encrypt(record)); }
    static std::string Stored() { return Cipher::Decrypt(Preferences::Text("data")).value_or(""); }

    TemporaryFolder m_folder;
};

// Counts how often an event is raised.
template <class... Args>
class EventCounter : public Tracked {
public:
    explicit EventCounter(Event<Args...>& event) : m_event(event) {
        event.Add(this, std::function<void(Args...)>([this](Args...) { ++i_count; }));
    }
    ~EventCounter() override { m_event.Remove(this); }
    int i_count = 0;

private:
    Event<Args...>& m_event;
};
