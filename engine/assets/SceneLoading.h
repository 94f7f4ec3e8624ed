#pragma once
#include "engine/assets/ObjectReader.h"

// A scene that is read while the game goes on, some objects in each frame. It opens when all is there: beside
// the open scenes, or in place of all but Scene::Lasting.
class SceneLoading {
public:
    enum class Place { BesideOthers, InsteadOfOthers };
    // It goes on whether somebody keeps what this returns or not. Throws when the file can't be read.
    static std::shared_ptr<SceneLoading> Begin(std::string_view name, Place place = Place::BesideOthers);

    explicit SceneLoading(std::string_view name, Place place = Place::BesideOthers);
    float GetProgress() const;  // 0.9 as long as it only waits to be opened, 1 when it is
    bool IsDone() const { return isDone || !scene; }

    bool allowActivation = true;  // until then it stays closed

private:
    friend class Engine;
    friend class SceneFile;

    static void RunAll();
    void Run();
    bool ReadSome();  // false when there was nothing left
    void Open();

    std::vector<WrittenValue> objects;
    Ref<Scene> scene;
    Place place;
    std::size_t objectsRead = 0;
    ObjectReader reader;
    bool isRead = false, isDone = false;
};
