#pragma once

// What a server may send in place of a record, a list or a map, with everything left out.
inline constexpr const char* kSparsePayloads[] = {
    "null",
    "{}",
    "[null]",
    "[{}, null]",
    R"({"1": null})",
    R"({"Groups": [null, {}, null], "Treasure": [null], "Data": [null], "Temp": [null]})"};
