#include "engine/device/Files.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/Log.h"

std::optional<std::vector<std::uint8_t>> Files::Read(const std::string& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::vector<std::uint8_t> content(static_cast<std::size_t>(file.tellg()));
    file.seekg(0).read(reinterpret_cast<char*>(content.data()), static_cast<std::streamsize>(content.size()));
    return file ? std::optional(std::move(content)) : std::nullopt;
}

bool Files::Replace(const std::string& path, std::span<const std::uint8_t> content) {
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
    isWhole = close(file) == 0 && isWhole && Move(fresh, path);
    if (!isWhole) unlink(fresh.c_str());
    return isWhole;
}

bool Files::Move(const std::string& from, const std::string& to) {
    std::error_code error;
    if (std::filesystem::is_directory(to, error)) {
        Log::Warning("## " + to + " is a folder: it is set aside");
        std::filesystem::remove_all(to + ".damaged", error);
        std::filesystem::rename(to, to + ".damaged", error);
    }
    std::filesystem::rename(from, to, error);
    return !error;
}

std::string Files::ReadText(const std::string& path) {
    auto content = Read(path);
    return content ? std::string(content->begin(), content->end()) : std::string();
}

bool Files::ReplaceText(const std::string& path, std::string_view text) {
    bool isWritten = Replace(path, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    if (!isWritten) Log::Warning("## Could not write " + path);
    return isWritten;
}
