/*
 * Replaces the wheel's static lists with those from the configuration store. Each text is parsed
 * into a separate list, checked, and moved over the current one only after passing, so the four
 * settings succeed or fail independently.
 */
#include "game/model/economy/WheelSettings.h"

#include "engine/base/Log.h"
#include "game/model/player/AppConfigController.h"
#include "game/model/shell/ArrayUtility.h"

namespace {

constexpr float MAX_NUMBER = 1'000'000;

template <class T>
bool AreValid(const std::vector<T>& numbers, std::string_view text, size_t count) {
    const bool hasNoMore = std::ranges::count(text, ',') + 1 == static_cast<std::ptrdiff_t>(count);
    // NaN fails the first comparison, so it is refused just like a negative number.
    return hasNoMore && numbers.size() == count && std::ranges::all_of(numbers, [](T number) {
               return number >= 0 && static_cast<float>(number) <= MAX_NUMBER;
           });
}

// Gems have no weight here. Besides them, a wheel needs at least two other items.
bool FillsWheel(const std::vector<int>& chances) {
    // The default chances pass: there is a 0 among the first three entries, and seven of the later
    // weights are positive.
    constexpr int GEM_COUNT = 3;
    const auto others = chances.begin() + GEM_COUNT;
    return std::find(chances.begin(), others, 0) != others &&
           std::count_if(others, chances.end(), [](int chance) { return chance > 0; }) >= 2;
}

template <class T>
bool ReadList(std::vector<T>& numbers, const char* key, const std::string& text, bool (*suits)(const std::vector<T>&)) {
    // An unset text is no error, so it leaves the list alone without a warning.
    if (text.empty()) return false;
    std::vector<T> read;
    if constexpr (std::same_as<T, int>) {
        ArrayUtility::TransferIntArrayFromString(read, text);
    } else {
        ArrayUtility::TransferFloatArrayFromString(read, text);
    }
    // suits is null for the float lists, which have no rule beyond the checks in AreValid.
    if (!AreValid(read, text, numbers.size()) || (suits && !suits(read))) {
        Log::Warning("wheel: invalid {} \"{}\"; keeping the current values", key, text);
        return false;
    }
    numbers = std::move(read);
    return true;
}

}  // namespace

bool WheelSettings::FetchWheelConfiguration() {
    using Config = AppConfigController;
    ReadList<float>(gemsFromRemote, "wheel_diamonds", Config::WheelDiamondsSettings(), nullptr);
    ReadList<float>(specialItemChancesFromRemote, "wheel_specific_chances", Config::SpecificChances(), nullptr);
    ReadList<float>(timeSecFromRemote, "wheel_diamondtime_config", Config::DiamondTimeConfig(), nullptr);
    // Only the chances decide the result; the outcomes of the three reads above are dropped.
    return ReadList<int>(realItemchancesFromRemote, "wheel_chances", Config::WheelChancesSettings(), FillsWheel);
}
