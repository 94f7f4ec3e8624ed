#pragma once
#include <string>
#include <vector>

// Whole numbers from one to another, which may be the lower one.
class NumberRange {
public:
    enum class ComparisonMethod { EqMinOnly, EqMaxOnly, EqNone, Eq };  // which end belongs to it

    NumberRange() : NumberRange(0, 1) {}
    NumberRange(int min, int max, std::string name = "unnamed");

    int GetMinimum() const { return _nrMin; }
    int GetMaximum() const { return _nrMax; }
    const std::string& GetName() const { return _name; }
    bool Verify(int nr, ComparisonMethod method = ComparisonMethod::Eq) const;
    std::vector<int> GetArray() const;  // upwards
    std::string ToString() const;

private:
    int _nrMin, _nrMax;
    std::string _name;
};
