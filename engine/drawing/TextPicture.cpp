/*
 * Writes a text with simple tags into a texture and notes where each stretch of it lies. Write has
 * Split turn the text into lines of runs, lets Wrap break those that are too long, and then has
 * Measure find the size of each line. Only when the whole size is known can the texture be made
 * and DrawRun fill it. The letters are white there, and their colours are kept in the pieces.
 */
#include "engine/drawing/TextPicture.h"

#include <SDL_ttf.h>

#include <charconv>
#include <utility>

namespace {

constexpr int UsualSize = 13, LargestSize = 500;

// A stretch of text that looks the same throughout.
struct Run {
    std::string text;
    int size, style;
    std::optional<Color> color;
    // Points into the settings' text, so a run must not outlive it.
    std::string_view tag;  // that made it so
    int width = 0;
};

struct Line {
    std::vector<Run> runs;  // at least one
    int width = 0, ascent = 0, height = 0;
};

std::optional<Color> ReadColor(std::string_view text) {
    constexpr std::pair<std::string_view, Color32> Names[] = {
        {"black", {0, 0, 0}},      {"white", {255, 255, 255}}, {"red", {255, 0, 0}},
        {"green", {0, 128, 0}},    {"blue", {0, 0, 255}},      {"yellow", {255, 235, 0}},
        {"orange", {255, 165, 0}}, {"purple", {128, 0, 128}}};
    for (auto [name, color] : Names)
        if (name == text) return color;
    return Color32::FromHex(text);
}

// False when it is no tag but text.
bool ApplyTag(std::string_view tag, std::vector<Run>& styles) {
    if (tag.starts_with('/')) {
        // Only the innermost tag can be closed: in <b><i>x</b> the last tag is shown as text. The
        // first style has no tag, so it is never taken off and the stack never runs empty.
        if (styles.back().tag.empty() || styles.back().tag != tag.substr(1)) return false;
        styles.pop_back();
        return true;
    }
    // Starts from the style around it, so nested tags add up.
    Run style = styles.back();
    style.tag = tag.substr(0, tag.find('='));
    // For size=20 this is 20. A tag without = would start past its own end, where substr throws,
    // so the start is held at the end and the value is empty.
    std::string_view value = tag.substr(std::min(tag.size(), style.tag.size() + 1));
    if (tag == "b") {
        style.style |= TTF_STYLE_BOLD;
    } else if (tag == "i") {
        style.style |= TTF_STYLE_ITALIC;
    } else if (style.tag == "size") {
        // Fails on an empty value, on letters and on a number too large for an int. Leading digits
        // are enough, so 20px gives 20.
        if (std::from_chars(value.data(), value.data() + value.size(), style.size).ec != std::errc())
            return false;
        style.size = std::clamp(style.size, 1, LargestSize);
    } else if (style.tag == "color") {
        style.color = ReadColor(value);
        if (!style.color) return false;
    } else {
        return false;
    }
    styles.push_back(style);
    return true;
}

std::vector<Line> Split(const TextSettings& settings) {
    int size = settings.size > 0 ? std::min(settings.size, LargestSize) : UsualSize;
    std::vector<Run> styles{{{}, size, static_cast<int>(settings.style), {}, {}}};
    // Each line begins with a run in the current style, even if it stays empty. That gives blank
    // lines a height.
    std::vector<Line> lines{{{styles.back()}}};
    const std::string& text = settings.text;
    for (std::size_t i = 0; i < text.size(); ++i) {
        std::size_t end = text[i] == '<' && settings.isRich ? text.find('>', i) : std::string::npos;
        // A tag that isn't accepted falls through, and its bracket is added like any other letter.
        if (end != std::string::npos && ApplyTag(std::string_view(text).substr(i + 1, end - i - 1), styles)) {
            lines.back().runs.push_back(styles.back());
            i = end;
        } else if (text[i] == '\n') {
            lines.push_back({{styles.back()}});
        } else if (text[i] == '\t') {  // a run of its own
            lines.back().runs.push_back(styles.back());
            lines.back().runs.back().text = text[i];
            lines.back().runs.push_back(styles.back());
        } else {
            lines.back().runs.back().text += text[i];
        }
    }
    return lines;
}

// A damaged save may ask for any spacing.
int Times(int pixels, float spacing) {
    // The order of the arguments matters: for a spacing that is not a number, std::min returns the
    // 100, so the cast gets a finite value.
    return static_cast<int>(static_cast<float>(pixels) * std::max(0.f, std::min(100.f, spacing)));
}

void Measure(Line& line, const Font& font, float tabSize) {
    for (Run& run : line.runs) {
        TTF_Font* face = font.In(run.size, run.style);
        bool isTab = run.text == "\t";
        TTF_SizeUTF8(face, isTab ? " " : run.text.c_str(), &run.width, nullptr);
        // A tab is as wide as so many blanks, wherever it stands: with a blank of 5 pixels and a
        // tabSize of 4 it takes 20. It doesn't line up columns.
        if (isTab) run.width = Times(run.width, tabSize);
        line.width += run.width;
        line.ascent = std::max(line.ascent, TTF_FontAscent(face));
        line.height = std::max(line.height, TTF_FontLineSkip(face));
    }
}

// Breaks it between words.
void Wrap(const Line& line, int width, const Font& font, std::vector<Line>& into) {
    into.emplace_back();
    int used = 0;
    for (const Run& run : line.runs) {
        Run part = run;
        part.text.clear();
        into.back().runs.push_back(part);
        for (std::size_t from = 0, end; from < run.text.size(); from = end) {
            // Searches past the first letter, so that a blank stays with the word after it: "a bc
            // d" gives "a", " bc" and " d".
            end = std::min(run.text.find(' ', from + 1), run.text.size());
            std::string word = run.text.substr(from, end - from);  // with the blank before it
            int length = 0;
            TTF_SizeUTF8(font.In(run.size, run.style), word.c_str(), &length, nullptr);
            // A word wider than the whole width stays in one piece on a line of its own, for
            // nothing is broken off while the line is empty.
            if (used > 0 && used + length > width) {
                into.push_back({{part}});
                if (word.starts_with(' ')) word.erase(0, 1);
                used = 0;
            }
            into.back().runs.back().text += word;
            used += length;
        }
    }
}

void DrawRun(const Run& run, TTF_Font* face, Texture2D& into, int left, int top) {
    std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> drawn(
        TTF_RenderUTF8_Blended(face, run.text.c_str(), {255, 255, 255, 255}), SDL_FreeSurface);
    if (!drawn) throw std::runtime_error(std::string("A text can't be drawn: ") + TTF_GetError());
    // Cut to the texture, since the drawn letters can be larger than the room left for them.
    int width = std::min(drawn->w, into.GetWidth() - left);
    int height = std::min(drawn->h, into.GetHeight() - top);
    for (int y = 0; y < height; ++y) {
        auto* row = static_cast<const std::uint8_t*>(drawn->pixels) + y * drawn->pitch;
        for (int x = 0; x < width; ++x)  // the highest byte is how opaque a pixel is
            into.SetPixel(left + x, into.GetHeight() - 1 - top - y, {255, 255, 255, row[x * 4 + 3]});
    }
}

}  // namespace

void TextPicture::Write(const TextSettings& settings) {
    if (written == settings) return;
    written = settings;
    // Cleared before anything else, so that a text without width leaves no pieces and no size
    // behind.
    pieces.clear();
    size = {};

    const Font& font = settings.font ? *settings.font : Font::GetDefault();
    std::vector<Line> lines = Split(settings);
    if (settings.width > 0)
        for (const Line& line : std::exchange(lines, {})) Wrap(line, settings.width, font, lines);
    std::vector<int> tops;
    int width = 0, height = 0;
    for (Line& line : lines) {
        Measure(line, font, settings.tabSize);
        width = std::max(width, line.width);
        tops.push_back(height);
        height += Times(line.height, settings.lineSpacing);
    }
    // The last line counts in full, whatever the spacing. Two lines of 20 with a spacing of 1.5
    // start at 0 and 30 and make 50; with a spacing below 1 the last would otherwise be cut off.
    height = tops.back() + lines.back().height;
    if (width == 0) return;

    if (!texture) texture = New<Texture2D>();
    texture->Resize(width, height, {255, 255, 255, 0});
    size = {static_cast<float>(width), static_cast<float>(height)};
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Takes 0, 1 or 2 halves of the spare width: of 30 pixels, 0, 15 or 30. The clamp holds
        // other saved values to these.
        int left = (width - lines[i].width) * std::clamp(static_cast<int>(settings.alignment), 0, 2) / 2;
        for (const Run& run : lines[i].runs) {
            TTF_Font* face = font.In(run.size, run.style);
            // Sets all runs of a line on one baseline. Where the line's ascent is 30, a face with
            // an ascent of 12 starts 18 lower.
            int top = tops[i] + lines[i].ascent - TTF_FontAscent(face), runHeight = TTF_FontHeight(face);
            if (run.width > 0 && run.text != "\t") {
                DrawRun(run, face, *texture, left, top);
                // Lines are counted from the top, but the area from the bottom: with a height of
                // 50, a run 20 high at top 30 starts at 0.
                pieces.push_back({{static_cast<float>(left), static_cast<float>(height - top - runHeight),
                                   static_cast<float>(run.width), static_cast<float>(runHeight)},
                                  run.color});
            }
            left += run.width;
        }
    }
}
