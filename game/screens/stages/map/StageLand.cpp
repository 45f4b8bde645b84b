#include "game/screens/stages/map/StageLand.h"

#include "game/records/Countries.h"
#include "game/rules/LevelDataReader.h"
#include "game/session/StageProgress.h"

#include <algorithm>
#include <limits>

namespace {

StageLand::Country MakeCountry(std::string_view code, float begins) {
    const Country* known = Country::Find(code);
    const Country& country = known ? *known : COUNTRIES.front();
    return {Country::KeyOf(country.code), begins, Colour::Hex(country.meadow)};
}

// Below the row of its first stage; above that row if only the row's last stage belongs to the country.
constexpr float BeginOf(int stage) {
    constexpr int IN_ROW = 3;
    const int row = (stage - 1) / IN_ROW, place = (stage - 1) % IN_ROW;
    return (static_cast<float>(row) + (place == IN_ROW - 1 ? 0.5f : -0.5f)) * StageLand::ROW_HEIGHT;
}

std::vector<StageLand::Country> LoadCountries() {
    std::vector<StageLand::Country> countries;
    for (int stage = 1; stage <= LevelModeProcess::LevelMaxCount; ++stage) {
        const std::optional<LevelConfigData> data = LevelDataReader::Load(stage);
        if (!data) continue;
        StageLand::Country country = MakeCountry(data->mapid, BeginOf(stage));
        if (countries.empty() || countries.back().code != country.code) countries.push_back(std::move(country));
    }
    if (countries.empty()) countries.push_back(MakeCountry("", 0));
    countries.front().begins = std::numeric_limits<float>::lowest();
    return countries;
}

// The last country that begins below that height.
size_t IndexAt(float height) {
    const auto& all = StageLand::Countries();
    const auto next = std::ranges::upper_bound(all, height, {}, &StageLand::Country::begins);
    return static_cast<size_t>(std::max<std::ptrdiff_t>(next - all.begin() - 1, 0));
}

}  // namespace

const std::vector<StageLand::Country>& StageLand::Countries() {
    static const std::vector<Country> countries = LoadCountries();
    return countries;
}

const StageLand::Country& StageLand::At(float height) { return Countries()[IndexAt(height)]; }

Colour StageLand::GroundAt(float height) {
    constexpr float FOG_HEIGHT = BeginOf(LevelModeProcess::LevelMaxCount) + ROW_HEIGHT / 2;
    if (height > FOG_HEIGHT)
        return Maths::Lerp(GroundAt(FOG_HEIGHT), Colour{}, std::min((height - FOG_HEIGHT) / GRADIENT_LENGTH, 1.0f));
    const size_t above = IndexAt(height + GRADIENT_LENGTH / 2);
    const Country& country = Countries()[above];
    const float share = (height - country.begins) / GRADIENT_LENGTH + 0.5f;
    if (above == 0 || share >= 1) return country.ground;
    return Maths::Lerp(Countries()[above - 1].ground, country.ground, Maths::Clamp01(share));
}

const StageLand::Country* StageLand::BorderNear(float height, float within) {
    const Country& country = At(height + within);
    return country.begins > height - within ? &country : nullptr;
}
