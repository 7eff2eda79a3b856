#include "tools/configuration/Rows.h"

#include <cmath>
#include <functional>
#include <map>
#include <stdexcept>

namespace Configuration {

namespace {

struct Word {
    Json value;
    int place;  // in the list of its values, from 0
};
using Words = std::map<std::string, Word>;

Json Resolve(const Json& value, const Words& words);

const Word& Find(const Words& words, const std::string& name) {
    auto found = words.find(name);
    if (found == words.end()) throw std::runtime_error("there is no word \"" + name + "\"");
    return found->second;
}

std::string Shown(const Json& value) { return value.is_string() ? value.get<std::string>() : value.dump(); }

Json Fill(const std::string& text, const Words& words) {
    std::string filled;
    for (size_t at = 0; at < text.size(); ++at) {
        size_t end = text[at] == '{' ? text.find('}', at) : text.npos;
        if (end == text.npos) {
            filled += text[at];
            continue;
        }
        const Json& value = Find(words, text.substr(at + 1, end - at - 1)).value;
        if (value == text) throw std::runtime_error(text + " refers to itself");
        Json resolved = Resolve(value, words);
        if (at == 0 && end + 1 == text.size()) return resolved;
        filled += Shown(resolved);
        at = end;
    }
    return filled;
}

Json Rounded(double value, double step) {
    for (double unit = step; std::abs(value) >= 1000 * unit; unit *= 10) step = unit * 10;
    double steps = std::round(value / step), rounded = step < 1 ? steps / std::round(1 / step) : steps * step;
    if (rounded == std::floor(rounded) && std::abs(rounded) < 1e9) return static_cast<int64_t>(rounded);
    return rounded;
}

void ForEach(const Json& axes, Words& words, const std::function<void()>& make);

double Number(const Json& row, const char* key, double otherwise, const Words& words) {
    auto found = row.find(key);
    return found == row.end() ? otherwise : Resolve(*found, words).get<double>();
}

Json Series(const Json& row, const Words& words) {
    double value = Number(row, "first", 0, words), times = Number(row, "times", 1, words);
    double plus = Number(row, "plus", 0, words), step = Number(row, "step", 1, words);
    auto shown = [&] {
        Json number = Rounded(value, step);
        if (!row.contains("text")) return number;
        std::string text = Shown(Resolve(row["text"], words));
        return Json(text.replace(text.find('#'), 1, number.dump()));
    };
    if (row.contains("at")) {
        for (int i = Find(words, row["at"]).place; i > 0; --i) value = value * times + plus;
        return shown();
    }
    Json list = Json::array();
    for (int i = static_cast<int>(Number(row, "count", 0, words)); i > 0; --i, value = value * times + plus)
        list.push_back(shown());
    return list;
}

Json Resolve(const Json& value, const Words& words) {
    if (value.is_string()) return Fill(value.get<std::string>(), words);
    if (value.is_array()) {
        Json list = Json::array();
        for (const Json& entry : value) list.push_back(Resolve(entry, words));
        return list;
    }
    if (!value.is_object()) return value;
    if (value.contains("first")) return Series(value, words);
    if (value.contains("product")) {
        double product = 1;
        for (const Json& factor : value["product"]) product *= Resolve(factor, words).get<double>();
        return Rounded(product, Number(value, "step", 1, words));
    }
    if (value.contains("join")) {
        Json list = Json::array();
        for (const Json& part : value["join"])
            for (const Json& entry : Resolve(part, words)) list.push_back(entry);
        return list;
    }
    if (value.contains("each")) {
        Json list = Json::array();
        Words inner = words;
        ForEach(value["each"], inner, [&] { list.push_back(Resolve(value["make"], inner)); });
        return list;
    }
    if (value.contains("by")) {
        std::string word = Shown(Find(words, value["by"]).value);
        auto chosen = value.contains(word) ? value.find(word) : value.find("else");
        if (chosen == value.end()) throw std::runtime_error("nothing is said for \"" + word + "\"");
        return Resolve(*chosen, words);
    }
    throw std::runtime_error("what does this mean: " + value.dump().substr(0, 60));
}

void ForEach(const Json& axes, Json::const_iterator axis, Words& words, const std::function<void()>& make) {
    if (axis == axes.end()) return make();
    Json values = Resolve(axis.value(), words);
    if (values.is_number()) {
        int count = values;
        values = Json::array();
        for (int i = 0; i < count; ++i) values.push_back(i);
    }
    int place = 0;
    for (const Json& value : values) {
        words[axis.key()] = {value, place++};
        ForEach(axes, std::next(axis), words, make);
    }
}
void ForEach(const Json& axes, Words& words, const std::function<void()>& make) {
    ForEach(axes, axes.begin(), words, make);
}

}  // namespace

std::vector<Json> ExpandRow(const Json& given, const Json& templates) {
    Json row = given;
    while (row.contains("like")) {
        std::string name = row["like"];
        row.erase("like");
        if (!templates.contains(name)) throw std::runtime_error("there is no template \"" + name + "\"");
        for (auto& [key, value] : templates[name].items())
            if (!row.contains(key)) row[key] = value;
    }
    Words words;
    for (auto& [key, value] : row.items()) words[key] = {value, 0};
    std::vector<Json> rows;
    ForEach(row.contains("for") ? row["for"] : Json::object(), words, [&] {
        Json made = Json::object();
        for (auto& [key, value] : row.items())
            if (key != "for" && key[0] != '_') made[key] = Resolve(value, words);
        rows.push_back(std::move(made));
    });
    return rows;
}

}  // namespace Configuration
