#pragma once

#include <optional>

#include "engine/geometry/shapes.h"
#include "engine/time/frame_clock.h"
#include "sim/building/building_dao.h"
#include "view/building/building_site.h"
#include "view/building/farmland.h"
#include "view/building/wall_joints.h"
#include "view/building/worker_station.h"

class Scope;

// A building as it stands on the screen: itself, its ruin, or the site where it is built. It follows the match's record
// of it and changes nothing there.
class Building {
public:
    // One that stood there before the player looked is shown as it is, without any ado.
    Building(Scope& scene, const BuildingDao& record, bool wasThere);

    // Ten times a second.
    void Follow(const BuildingDao& record);

    TileIndex Tile() const { return _tile; }
    bool BelongsToSelf() const { return _belongsToSelf; }
    Box Collider() const;  // Around what is seen of it.

    // Somebody touched or entered it.
    void OnClick();

    // The player chose it: the view moves there.
    void OnSelection() const;

    // For as long as it stands. The run's store notes since when.
    void EnterCrazyMode();
    bool IsInCrazyMode() const { return _crazyMode; }

    // It is gone, and so are its workers.
    void OnRemoved() const;

    void Draw(ModelCrowd& crowd) const;
    void DrawFields(ModelCrowd& crowd) const;

private:
    void FollowLevel(const BuildingDao& record);
    void FollowWork(const BuildingDao& record);
    void FollowState(const BuildingDao& record);
    bool IsTowerAtLastLevel(const BuildingDao& record) const;
    void ChooseModel(const std::string& name);
    void SetOpen(bool open, const BuildingDao& record);
    void SetBuilder(bool wanted);
    void GiveOffSmoke(bool isSite);
    void PlayEffect(std::string_view key) const;
    Matrix4 PlaceOfEffects() const;
    double Now() const { return _clock.Time(); }

    Scope& _scene;
    const FrameClock& _clock;
    const TileIndex _tile;
    const int _width;
    const Vector3 _middle;
    const bool _belongsToSelf;
    bool _wasThere;  // Until it has been shown for the first time.

    const BuildingConfig* _config = nullptr;
    WallPiece _wall;
    bool _isFinal = false;  // A tower at its last level has a model of its own.
    const Model& _ruin;
    const Model* _model = nullptr;
    std::string_view _clip;
    Matrix4 _place;

    std::optional<BuildingSite> _site;
    bool _hasBuilder = false;
    bool _stands = false;      // The building itself is to be seen.
    bool _isOpen = false;      // Its own workers are there,
    bool _isFinished = false;  // and no others.
    bool _isDamaged = false;
    bool _crazyMode = false;

    // Chosen when it opens for the first time.
    std::optional<WorkerStation> _station;
    std::optional<Farmland> _farmland;

    // When it last rose from the ground and gave off smoke, and by the unscaled clock when it answered a touch.
    double _risen = -1e9, _smoked = -1e9, _touched = -1e9;

    // What comes out of it while it works, from one place after the other.
    struct Source {
        std::string_view effect;
        Vector3 position;
    };
    std::vector<Source> _sources;
    size_t _nextSource = 0;
};
