#include "engine/base/Clock.h"
#include "engine/data/Json.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

#include <benchmark/benchmark.h>

namespace {

class Busy : public Component {
public:
    void OnFrame() override { f_age += Clock::FrameTime(); }
    float f_age = 0;
};
REGISTER_COMPONENT(Busy);

void FrameOfComponents(benchmark::State& state) {
    Scenes::Clear();
    SceneObject& parent = SceneObject::Make("All");
    for (int i = 0; i < state.range(0); ++i) SceneObject::Make("One", &parent).Add<Busy>();
    Frame::Run();
    for (auto _ : state) Frame::Run();
    Scenes::Clear();
}
BENCHMARK(FrameOfComponents)->Arg(1000)->Unit(benchmark::kMicrosecond);

void CopyAndDestroyObject(benchmark::State& state) {
    Scenes::Clear();
    SceneObject& original = SceneObject::Make("Tile", nullptr, false);
    original.Add<Busy>();
    SceneObject::Make("Sprite", &original).Add<Busy>();
    for (auto _ : state) {
        original.Copy(nullptr, true, true).Destroy();
        Scenes::FreeDestroyed();
    }
    Scenes::Clear();
}
BENCHMARK(CopyAndDestroyObject)->Unit(benchmark::kMicrosecond);

// About the size of a player's record.
struct Record {
    static constexpr int FIELDS = 120;
    std::array<std::string, FIELDS> l_names;
    std::array<double, FIELDS> l_values{};
    Record() {
        for (int i = 0; i < FIELDS; ++i) l_names[i] = "d_field" + std::to_string(i);
    }
    void Bind(Binder& binder) {
        for (int i = 0; i < FIELDS; ++i) binder.Field(l_names[i].c_str(), l_values[i]);
    }
};

void WriteAndReadRecord(benchmark::State& state) {
    Record record;
    for (int i = 0; i < Record::FIELDS; ++i) record.l_values[i] = i / 7.0;
    for (auto _ : state) benchmark::DoNotOptimize(Json::Read(Json::Write(record), record));
}
BENCHMARK(WriteAndReadRecord)->Unit(benchmark::kMicrosecond);

}  // namespace
