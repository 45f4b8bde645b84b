#include "engine/scene/Scenes.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layout.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"

#include <benchmark/benchmark.h>

namespace {

// A screen of 300 rows, each with an anchored sprite and a label.
SceneObject& MakeScreen() {
    Scenes::Clear();
    SceneObject& panel = SceneObject::Make("Panel");
    panel.SetLocalScale(1.0f / 640);  // one unit is one pixel
    panel.Add<Panel>();
    SceneObject& grid = SceneObject::Make("Grid", &panel);
    grid.Add<Grid>();
    for (int i = 0; i < 300; ++i) {
        SceneObject& row = SceneObject::Make("Row", &grid);
        row.Add<SpriteWidget>();
        SceneObject::Make("Mark", &row).Add<Widget>().AnchorTo(row);
        SceneObject::Make("Text", &row).Add<Label>().SetText("Row");
    }
    for (int i = 0; i < 10; ++i) Layout::Run();
    return panel;
}

void IdleLayout(benchmark::State& state) {
    MakeScreen();
    for (auto _ : state) Layout::Run();
    Scenes::Clear();
}
BENCHMARK(IdleLayout)->Unit(benchmark::kMicrosecond);

void LayoutOfAMovingScreen(benchmark::State& state) {
    SceneObject& panel = MakeScreen();
    float x = 0;
    for (auto _ : state) {
        panel.SetLocalPosition({x += 1, 0});
        Layout::Run();
    }
    Scenes::Clear();
}
BENCHMARK(LayoutOfAMovingScreen)->Unit(benchmark::kMicrosecond);

// A score that counts up: the text changes in each frame.
void CountingLabel(benchmark::State& state) {
    Scenes::Clear();
    SceneObject& object = SceneObject::Make("Score");
    object.SetLocalScale(1.0f / 640);  // one unit is one pixel
    Label& label = object.Add<Label>();
    label.SetSize(300, 80);
    label.SetFontSize(62);
    int score = 10000;
    for (auto _ : state) {
        label.SetText(std::to_string(++score));
        benchmark::DoNotOptimize(label.TextSize());
    }
    Scenes::Clear();
}
BENCHMARK(CountingLabel)->Unit(benchmark::kMicrosecond);

}  // namespace
