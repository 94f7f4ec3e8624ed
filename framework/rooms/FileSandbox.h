#pragma once
#include <map>
#include <optional>
#include <string>

#include "serializer/StoredValues.h"

// Gathers the changes of a save, and then carries them out in an order in which a kill loses nothing: what
// moves from file to file is in the new one before it leaves the old one.
class FileSandbox {
public:
    enum class Step { Identifiers, Gains, Own, Losses, Deletions };

    // Files as they will be.
    std::optional<Bytes> Read(const std::string& path) const;  // none when there is none
    bool Exists(const std::string& path) const;

    void Write(const std::string& path, Bytes content, Step step = Step::Own);
    void Append(const std::string& path, std::span<const std::uint8_t> content);
    void Delete(const std::string& path);

    // False when the disk refused: what is left waits for the next time.
    bool MoveFiles();
    void ResetList() { changes.clear(); }

    // The old content stands until the new one is whole.
    static bool Replace(const std::string& path, std::span<const std::uint8_t> content);
    static std::optional<Bytes> ReadFile(const std::string& path);

    static inline void (*afterEachChange)() = nullptr;  // of a file on the disk; tests end the process there

private:
    using Change = std::optional<Bytes>;  // none: the file goes
    const Change* FindLast(const std::string& path) const;

    std::map<std::string, std::map<Step, Change>> changes;
};
