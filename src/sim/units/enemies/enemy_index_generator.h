#pragma once

#include <span>

#include "sim/math/vectord.h"

class GameTimer;
struct MapGrid;

// Returns the cells of an area in a fixed order, one for each enemy. Skips obstacles.
class BaseEnemyIndexGenerator {
public:
    explicit BaseEnemyIndexGenerator(const MapGrid& land) : _land(land) {}
    virtual ~BaseEnemyIndexGenerator() = default;

    virtual void Reset() = 0;
    virtual Vector3d Next() = 0;  // If it finds no free cell, returns the position of an obstacle.
    virtual int GetDayCount() const = 0;

protected:
    bool CheckCanSpawn(TileIndex cell) const;

    const MapGrid& _land;
};

// Cycles through the cells of one of the map's spawn groups.
class GameEnemyIndexGeneratorFromMap : public BaseEnemyIndexGenerator {
public:
    // `cells` must not be empty, and must outlive the generator.
    GameEnemyIndexGeneratorFromMap(const MapGrid& land, std::span<const TileIndex> cells, int dayCount)
        : BaseEnemyIndexGenerator(land), _cells(cells), _dayCount(dayCount) {}

    void Reset() override { _place = 0; }
    Vector3d Next() override;
    int GetDayCount() const override { return _dayCount; }

private:
    void Step() { _place = (_place + 1) % _cells.size(); }

    std::span<const TileIndex> _cells;
    int _dayCount;
    size_t _place = 0;
};

// Returns the cells of a band 19 cells wide, row by row from its start to the end of the map.
class GameEnemyIndexGenerator : public BaseEnemyIndexGenerator {
public:
    GameEnemyIndexGenerator(const MapGrid& land, TileIndex start, int dayCount)
        : BaseEnemyIndexGenerator(land), _start(start), _current(start), _dayCount(dayCount) {}

    void Reset() override { _current = _start; }
    Vector3d Next() override;
    int GetDayCount() const override { return _dayCount; }

private:
    bool Step();  // False at the end of the map.

    TileIndex _start, _current;
    int _dayCount;
};

// For lessons. Cycles through the cells of a rectangle, row by row.
class GuideEnemyIndexGenerator : public BaseEnemyIndexGenerator {
public:
    GuideEnemyIndexGenerator(const MapGrid& land, const GameTimer& timer, TileIndex start, TileIndex end);

    void Reset() override { _place = 0; }
    Vector3d Next() override;
    int GetDayCount() const override { return 0; }

private:
    TileIndex Current() const;
    void Step() { _place = (_place + 1) % (_width * _depth); }

    const GameTimer& _timer;
    TileIndex _start, _end;
    int _width, _depth;
    int _place = 0;
};
