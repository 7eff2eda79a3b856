#pragma once

#include <nlohmann/json.hpp>
#include <string>

// Short notation for long regular tables. A list of the sources holds rows; a row may say
//
//     "like": "hatchback"                  what it doesn't say itself stands in the file's "Templates"
//     "for": {"league": 8, "type": [..]}   one row for every combination; a number counts from 0
//     "_price": ..                         a value for use in the others only
//
// and a value may be
//
//     "crate_{type}_{league}"              words of "for", and other fields of the row, put in; a text that is one
//                                          such word becomes its value
//     {"join": ["{mass}", [100, 4000]]}    lists behind one another
//     {"each": {..}, "make": ".."}         a list with one value for every combination, as with "for"
//     {"by": "type", "gold": 3, ..}        chosen by a word; "else" for all others
//     {"first": 100, "times": 1.2, "plus": 5, "at": "league"}   100, then each time · 1.2 + 5: the number at the
//                                          word's place in its list. With "count" instead of "at" it is a list of
//                                          so many. "step" is the finest unit (1); no number keeps more than three
//                                          digits. "text": "silver:#" puts it into a text.
//     {"product": [.., ..]}                numbers multiplied, rounded alike
namespace Configuration {

using Json = nlohmann::ordered_json;

// The rows that the given one stands for. Throws std::runtime_error that tells what is wrong.
std::vector<Json> ExpandRow(const Json& row, const Json& templates);

}  // namespace Configuration
