#include "framework/rooms/FileSandbox.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/Log.h"

std::optional<Bytes> FileSandbox::ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    Bytes content(static_cast<std::size_t>(file.tellg()));
    file.seekg(0).read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(content.size()));
    return file ? std::optional(std::move(content)) : std::nullopt;
}

// After a refusal, files are listed here whose changes were all carried out.
const FileSandbox::Change* FileSandbox::FindLast(const std::string& path) const {
    auto steps = changes.find(path);
    return steps == changes.end() || steps->second.empty() ? nullptr : &steps->second.rbegin()->second;
}

std::optional<Bytes> FileSandbox::Read(const std::string& path) const {
    const Change* last = FindLast(path);
    return last ? *last : ReadFile(path);
}

bool FileSandbox::Exists(const std::string& path) const {
    const Change* last = FindLast(path);
    return last ? last->has_value() : std::filesystem::exists(path);
}

void FileSandbox::Write(const std::string& path, Bytes content, Step step) {
    auto& steps = changes[path];
    steps.erase(steps.lower_bound(step), steps.end());  // the new content has them in it
    if (step == Step::Own) steps.clear();
    steps[step] = std::move(content);
}

void FileSandbox::Append(const std::string& path, std::span<const std::uint8_t> content) {
    auto& steps = changes[path];
    if (!steps.contains(Step::Gains)) steps[Step::Gains] = ReadFile(path).value_or(Bytes());
    for (auto& [step, change] : steps) {
        if (step < Step::Gains) continue;
        if (!change) change.emplace();
        change->insert(change->end(), content.begin(), content.end());
    }
}

void FileSandbox::Delete(const std::string& path) {
    changes.erase(path);
    if (std::filesystem::exists(path)) changes[path][Step::Deletions] = std::nullopt;
}

bool FileSandbox::MoveFiles() {
    for (Step step : {Step::Identifiers, Step::Gains, Step::Own, Step::Losses, Step::Deletions})
        for (auto& [path, steps] : changes) {
            auto change = steps.find(step);
            if (change == steps.end()) continue;
            std::error_code error;
            bool isDone = change->second ? Replace(path, *change->second)
                                         : !std::filesystem::remove(path, error) || !error;
            if (!isDone) {
                Log::Warning("## Could not write " + path);
                return false;
            }
            steps.erase(change);
            if (afterEachChange) afterEachChange();
        }
    changes.clear();
    return true;
}

bool FileSandbox::Replace(const std::string& path, std::span<const std::uint8_t> content) {
    const std::string fresh = path + ".new";
    std::error_code error;
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    int file = open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0666);
    if (file < 0) return false;
    bool isWhole = true;
    while (isWhole && !content.empty()) {
        ssize_t written = write(file, content.data(), content.size());
        isWhole = written > 0;
        if (isWhole) content = content.subspan(static_cast<std::size_t>(written));
    }
    isWhole = isWhole && fdatasync(file) == 0;
    isWhole = close(file) == 0 && isWhole && rename(fresh.c_str(), path.c_str()) == 0;
    if (!isWhole) unlink(fresh.c_str());
    return isWhole;
}
