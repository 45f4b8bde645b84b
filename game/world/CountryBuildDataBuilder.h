#pragma once

// The balance of the countries' buildings. Nothing depends on it yet.
struct CountryBuildDataBuilder {
    static void RemapDictionary() {}
};
