/*
 * Looks for what would go wrong when an SVG is drawn here, and returns each fault as a sentence.
 * FindFaults gathers them from several searches: FindCuts really draws the picture on a wider page
 * and measures what sticks out, while the others search the text with regular expressions. One
 * search that fails doesn't stop the rest.
 */
#include "engine/drawing/SvgCheck.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>
#include <regex>
#include <set>
#include <sstream>

namespace {

constexpr int Margin = 20;      // how far around the page it looks
constexpr Uint32 Visible = 64;  // less is the soft rim of a line that ends at the edge

const std::set<std::string> DrawnTags{"svg",    "g",       "defs",           "path",           "rect",
                                      "circle", "ellipse", "line",           "polyline",       "polygon",
                                      "stop",   "title",   "linearGradient", "radialGradient", "desc"};

// Gives an empty text both for a missing attribute and for an empty one. The blank asked for
// before the name keeps width from matching within stroke-width. The name goes into the pattern as
// it is, so it must hold no special characters.
std::string GetAttribute(const std::string& tag, const std::string& name) {
    std::smatch found;
    return std::regex_search(tag, found, std::regex("\\s" + name + "=\"([^\"]*)\"")) ? found.str(1) : "";
}

// What the pattern's group finds, each once.
std::set<std::string> FindAll(const std::string& svg, const std::string& pattern) {
    const std::regex regex(pattern);
    return {std::sregex_token_iterator(svg.begin(), svg.end(), regex, 1), {}};
}

// Draws it on a page that is wider on all sides.
std::vector<std::string> FindCuts(const std::string& svg) {
    std::smatch root;
    if (!std::regex_search(svg, root, std::regex("<svg[^>]*>"))) return {"it has no <svg>"};
    if (GetAttribute(root.str(), "overflow") == "hidden") return {};
    // Without a viewBox the page starts at 0 0 and takes its size from width and height.
    const std::string box = GetAttribute(root.str(), "viewBox");
    std::istringstream page(box.empty() ? "0 0 " + GetAttribute(root.str(), "width") + " " +
                                              GetAttribute(root.str(), "height")
                                        : box);
    int x = 0, y = 0, width = 0, height = 0;
    page >> x >> y >> width >> height;
    std::ostringstream wider;
    const int fullWidth = width + 2 * Margin, fullHeight = height + 2 * Margin;
    // Puts a new root tag before all that followed the old one. A box of 0 0 100 60 becomes -20
    // -20 140 100, at one pixel for each unit, so that pixels can be counted as units below.
    wider << "<svg width=\"" << fullWidth << "\" height=\"" << fullHeight << "\" viewBox=\"" << x - Margin
          << " " << y - Margin << " " << fullWidth << " " << fullHeight << "\">" << root.suffix();
    // The stream reads from this text without copying it, so it must outlive the stream.
    const std::string text = wider.str();
    const std::unique_ptr<SDL_RWops, int (*)(SDL_RWops*)> stream(
        SDL_RWFromConstMem(text.data(), static_cast<int>(text.size())), SDL_RWclose);
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> drawn(IMG_LoadSVG_RW(stream.get()),
                                                                     SDL_FreeSurface);
    if (!drawn) return {IMG_GetError()};

    struct Side {
        const char* name;
        int reach;
    } left{"left", 0}, right{"right", 0}, top{"top", 0}, bottom{"bottom", 0};
    for (int row = 0; row < drawn->h; ++row) {
        const auto* texels =
            reinterpret_cast<const Uint32*>(static_cast<const char*>(drawn->pixels) + row * drawn->pitch);
        for (int column = 0; column < drawn->w; ++column) {
            if ((texels[column] & drawn->format->Amask) >> drawn->format->Ashift < Visible) continue;
            // The page starts at column 20, so a pixel in column 17 reaches 3 beyond it. On the
            // right, with a width of 100, column 122 also gives 3. No reach can exceed the margin,
            // even if the drawing goes on further.
            left.reach = std::max(left.reach, Margin - column);
            right.reach = std::max(right.reach, column + 1 - Margin - width);
            top.reach = std::max(top.reach, Margin - row);
            bottom.reach = std::max(bottom.reach, row + 1 - Margin - height);
        }
    }
    std::vector<std::string> cuts;
    for (const Side& side : {left, right, top, bottom})
        if (side.reach > 0)
            cuts.push_back("it is cut at the " + std::string(side.name) + ", where it reaches " +
                           std::to_string(side.reach) + " beyond its page");
    return cuts;
}

// A gradient is measured by its shape, or by the page if it says so. The one is drawn right only in percent,
// the other only in plain numbers.
std::vector<std::string> FindWrongMeasures(const std::string& svg) {
    std::vector<std::string> faults;
    for (const std::string& gradient : FindAll(svg, "<((?:linear|radial)Gradient[^>]*)>"))
        for (const char* name : {"x1", "y1", "x2", "y2", "cx", "cy", "r", "fx", "fy"}) {
            const std::string value = GetAttribute(gradient, name);
            // Without gradientUnits a gradient is measured by its shape. So cx="0.5" is reported
            // and cx="50%" is not; with userSpaceOnUse, 50% is the fault.
            const bool wantsPercent = GetAttribute(gradient, "gradientUnits") != "userSpaceOnUse";
            if (!value.empty() && value.ends_with('%') != wantsPercent)
                faults.push_back("a gradient's " + std::string(name) + "=\"" + value +
                                 "\" is drawn wrongly: " +
                                 (wantsPercent ? "give it in percent" : "give it as a plain number"));
        }
    return faults;
}

}  // namespace

std::vector<std::string> SvgCheck::FindFaults(const std::string& svg) {
    std::vector<std::string> faults = FindCuts(svg);
    // A letter must follow the bracket, which passes over closing tags, comments and the XML
    // declaration.
    for (const std::string& tag : FindAll(svg, "<([A-Za-z][^\\s/>]*)"))
        if (!DrawnTags.contains(tag)) faults.push_back("<" + tag + "> can't be drawn");
    for (const std::string& attribute : FindAll(svg, "\\s(clip-path|mask|filter)="))
        faults.push_back(attribute + " can't be drawn");
    std::ranges::move(FindWrongMeasures(svg), std::back_inserter(faults));
    return faults;
}
