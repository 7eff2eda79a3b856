#include "tools/sources/AwaitScan.h"

#include <cctype>
#include <set>

namespace Tools {

namespace {

struct Token {
    std::string text;
    int line;
    int match = -1;  // the other bracket
};

class Source {
public:
    explicit Source(const std::string& text) { Read(text), Match(); }

    std::vector<AwaitFault> Scan() const {
        std::vector<AwaitFault> faults;
        for (int i = 0; i < Count(); ++i) {
            if (Is(i, "co_await") && !Is(i - 1, "operator"))
                if (std::string reason = Judge(i); !reason.empty()) faults.push_back({tokens[i].line, reason});
            if (Is(i, "StartTask") && Is(i + 1, "(") && Is(i + 2, "[") && IsCalled(i + 2))
                faults.push_back(
                    {tokens[i].line, "StartTask gets the lambda, not its call: its captures would be gone"});
        }
        return faults;
    }

private:
    int Count() const { return static_cast<int>(tokens.size()); }
    const std::string& Text(int i) const {
        static const std::string none;
        return i >= 0 && i < Count() ? tokens[i].text : none;
    }
    bool Is(int i, const char* text) const { return Text(i) == text; }
    static bool IsWord(const std::string& text) {
        return !text.empty() && (std::isalnum(static_cast<unsigned char>(text[0])) || text[0] == '_');
    }

    void Read(const std::string& text) {
        int line = 1;
        for (size_t i = 0; i < text.size();) {
            char c = text[i];
            if (c == '\n')
                ++line, ++i;
            else if (std::isspace(static_cast<unsigned char>(c)))
                ++i;
            else if (text.compare(i, 2, "//") == 0)
                i = std::min(text.find('\n', i), text.size());
            else if (text.compare(i, 2, "/*") == 0) {
                for (size_t end = std::min(text.find("*/", i + 2), text.size() - 2) + 2; i < end; ++i)
                    line += text[i] == '\n';
            } else if (text.compare(i, 2, "R\"") == 0) {
                std::string close = ")" + text.substr(i + 2, text.find('(', i) - i - 2) + "\"";
                size_t end = std::min(text.find(close, i), text.size() - close.size()) + close.size();
                for (; i < end; ++i) line += text[i] == '\n';
                tokens.push_back({"0", line});
            } else if (c == '"' || (c == '\'' && !(i > 0 && std::isalnum(static_cast<unsigned char>(text[i - 1]))))) {
                for (++i; i < text.size() && text[i] != c; ++i)
                    if (text[i] == '\\') ++i;
                ++i;
                tokens.push_back({"0", line});
            } else if (IsWord({c})) {
                size_t start = i;
                while (i < text.size() && (IsWord({text[i]}) || text[i] == '\'')) ++i;
                tokens.push_back({text.substr(start, i - start), line});
            } else {
                size_t length = text.compare(i, 2, "->") == 0 || text.compare(i, 2, "::") == 0 ? 2 : 1;
                tokens.push_back({text.substr(i, length), line});
                i += length;
            }
        }
    }

    void Match() {
        std::vector<int> open;
        for (int i = 0; i < Count(); ++i) {
            const std::string& text = tokens[i].text;
            if (text == "(" || text == "[" || text == "{")
                open.push_back(i);
            else if ((text == ")" || text == "]" || text == "}") && !open.empty()) {
                tokens[i].match = open.back();
                tokens[open.back()].match = i;
                open.pop_back();
            }
        }
    }

    // Whether a brace opens statements: the body of a function, lambda or control statement.
    bool IsBlock(int brace) const {
        static const std::set<std::string> before = {"",     ")",  "{",   "}",       ";",     "]",        ":",
                                                     "else", "do", "try", "mutable", "const", "noexcept", "override"};
        if (before.contains(Text(brace - 1))) return true;
        for (int i = brace - 1; i >= 0 && i > brace - 20; --i) {  // -> Task<int> {
            if (Is(i, "->")) return true;
            if (!IsWord(Text(i)) && !Is(i, "<") && !Is(i, ">") && !Is(i, "::") && !Is(i, ",") && !Is(i, "*"))
                return false;
        }
        return false;
    }
    bool IsControl(int open) const {
        int word = open - 1;
        if (Is(word, "constexpr")) --word;
        return Is(word, "if") || Is(word, "while") || Is(word, "switch");
    }

    std::string Judge(int await) const {
        int start = await;
        while (start > 0) {
            int i = start - 1;
            if (Is(i, ";")) break;
            if (Is(i, "{")) {
                if (IsBlock(i)) break;
                return "a wait inside braces: await first, build after";
            }
            if (Is(i, "(") && Is(i - 1, "for")) break;
            if (Is(i, "(") && IsControl(i)) return "a wait in a condition: first the value, then the decision";
            if (Is(i, "}") && IsBlock(tokens[i].match) && !Is(start, ",") && !Is(start, ")")) break;
            if (Is(i, ")") && (IsControl(tokens[i].match) || Is(tokens[i].match - 1, "for"))) break;
            start = tokens[i].match >= 0 && tokens[i].match < i ? tokens[i].match : i;
        }
        for (int i = start; i < Count() && !Is(i, ";"); ++i) {
            if ((Is(i, "}") || Is(i, ")")) && tokens[i].match < start) break;
            if (Is(i, "?")) return "a wait beside ?: : use if and else";
            if (Is(i, "throw")) return "a wait in a throw: the text first, then throw";
            if (Is(i, "[") && CapturesByValue(i)) return "a lambda that captures by value beside a wait: name it above";
            if (!Is(i, "{")) continue;
            if (!IsBlock(i)) return "braces beside a wait: give the value a name above";
            i = tokens[i].match;  // the body of a lambda is judged on its own
            if (i < 0) break;
        }
        return "";
    }

    bool IsCalled(int lambda) const {
        int body = tokens[lambda].match;
        while (body >= 0 && body < Count() && !Is(body, "{")) body = Is(body, "(") ? tokens[body].match : body + 1;
        return body >= 0 && body < Count() && tokens[body].match >= 0 && Is(tokens[body].match + 1, "(");
    }

    bool CapturesByValue(int open) const {
        int close = tokens[open].match;
        bool indexed = IsWord(Text(open - 1)) && !Is(open - 1, "co_await") && !Is(open - 1, "return");
        if (close < 0 || indexed || Is(open - 1, "]") || Is(open - 1, ")") || Is(close + 1, "=")) return false;
        for (int i = open + 1; i < close; ++i) {
            if (Is(i, "&")) {
                if (IsWord(Text(i + 1))) ++i;
            } else if (!Is(i, ",") && !Is(i, "this"))
                return true;
        }
        return false;
    }

    std::vector<Token> tokens;
};

}  // namespace

std::vector<AwaitFault> ScanAwaits(const std::string& source) { return Source(source).Scan(); }

}  // namespace Tools
